#pragma once
#include "framework/core/MonoSingleton.h"

namespace engine {
class Animator;
class Camera;
}  // namespace engine
struct NightMareBossMenuPosConfig;

// The home scene's 3D set-ups, for screens that are written in Lua. A switch shows one and tweens the field of view;
// its `completeAction` is never called.
class MainCamCtrl : public MonoSingleton<MainCamCtrl> {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  static constexpr float fov_chapter = 46, fov_NightMareMenu = 30, fov_Lottery = 40;

  Object mainViewObjs, mainSceneObj, mainScene_Normal, mainScene_Hard, menuActor, charaterBackObj, chapterViewObjs,
      nightMareViewObjs, lotteryViewObjs;
  float fov_main = 0;
  bool IsInit = false;
  Object m_NightMareBossIns, m_HomeMenuChapterIns;

  static engine::Ref<engine::Camera> mainCam();
  engine::Ref<engine::Animator> MainCamAniCtrl();
  float fov_equip() const { return fov_main; }
  static std::vector<NightMareBossMenuPosConfig> bossConfig();

  // Finds by name the groups that it lacks. The first time it also hides them.
  void InitMain();

  void CameraToEquipView(engine::Callback<> completeAction, float time);
  void CameraToMainView(engine::Callback<> completeAction, float time);
  void CameraToChapterView(engine::Callback<> completeAction, float time);
  void CameraToNightMareView(engine::Callback<> completeAction, float time);
  void CameraToLotteryView(engine::Callback<> completeAction, float time);

  void CreateNightMareBoss(int bossId);
  void RecycleNightMareBoss();
  void CreateHomeMenuChapterModel(int chapterId);
  void RecycleHomeMenuChapterModel();

 private:
  void Switch(float fieldOfView, float time, std::initializer_list<Object> shown, bool avatarTurns = false);

  engine::Ref<engine::Animator> m_MainCamAniCtrl;

  DESCRIBED(MainCamCtrl)
};
