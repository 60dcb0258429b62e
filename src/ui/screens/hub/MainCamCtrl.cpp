#include "ui/screens/hub/MainCamCtrl.h"

#include "battle/actors/avatar/MainMenuActor.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/animator/Animator.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/tween/LookTweens.h"
#include "framework/game/pool/ObjectPool.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;
using Widgets::SetActive;

namespace {

constexpr int Normal = 1, Hard = 2;

int Difficulty() {
  const auto& state = RecordView::Current()->ChapterState;
  return state ? static_cast<int>(state->CurrentMainChapterDifficulty) : Normal;
}

void Recycle(Ref<SceneObject>& model) {
  if (model) ObjectPool::Instance().RecycleObj(std::exchange(model, nullptr));
}

}  // namespace

Ref<Camera> MainCamCtrl::mainCam() { return Camera::Main(); }

Ref<Animator> MainCamCtrl::MainCamAniCtrl() {
  if (!m_MainCamAniCtrl) m_MainCamAniCtrl = mainCam()->GetComponent<Animator>();
  if (!m_MainCamAniCtrl)
    Log::Warning("[MainCamCtrl] Error : m_MainCamAniCtrl 当前主相机没有获取到Animator组件!无法对其操作");
  return m_MainCamAniCtrl;
}

std::vector<NightMareBossMenuPosConfig> MainCamCtrl::bossConfig() {
  return StaticDataUtils::Instance()->GameBaseData->BattleConfig.nightMareBossMenuPosConfig;
}

void MainCamCtrl::InitMain() {
  const std::pair<Object*, const char*> groups[] = {{&mainViewObjs, "P_MainViewObjs"},
                                                    {&mainScene_Normal, "P_Main_3D"},
                                                    {&mainScene_Hard, "P_Main_3D_Hard"},
                                                    {&mainSceneObj, "P_MainScene"},
                                                    {&menuActor, "P_MainMenuActor"},
                                                    {&charaterBackObj, "P_MainMenuActor_Back"},
                                                    {&chapterViewObjs, "P_ChapterViewObjs_New"},
                                                    {&nightMareViewObjs, "P_NightmareLeader"}};
  for (const auto& [group, name] : groups) {
    if (!*group) *group = Scenes::Find(name, Inactive::Include);
  }
  if (!lotteryViewObjs) lotteryViewObjs = Instantiate(GameHelper::LoadUiSystemPrefab("P_Lottery"));
  if (std::exchange(IsInit, true)) return;
  fov_main = mainCam()->FieldOfView;
  for (const Object* group : {&mainSceneObj, &charaterBackObj, &mainViewObjs, &nightMareViewObjs})
    SetActive(*group, false);
}

void MainCamCtrl::CameraToEquipView(Callback<>, float time) {
  Switch(fov_equip(), time, {menuActor, charaterBackObj, mainViewObjs}, true);
}

void MainCamCtrl::CameraToMainView(Callback<>, float time) {
  SetActive(mainScene_Normal, Difficulty() == Normal);
  SetActive(mainScene_Hard, Difficulty() == Hard);
  Switch(fov_main, time, {mainSceneObj, mainViewObjs});
}

void MainCamCtrl::CameraToChapterView(Callback<>, float time) { Switch(fov_chapter, time, {chapterViewObjs}); }
void MainCamCtrl::CameraToNightMareView(Callback<>, float time) {
  Switch(fov_NightMareMenu, time, {nightMareViewObjs});
}
void MainCamCtrl::CameraToLotteryView(Callback<>, float time) { Switch(fov_Lottery, time, {lotteryViewObjs}); }

void MainCamCtrl::Switch(float fieldOfView, float time, std::initializer_list<Object> shown, bool avatarTurns) {
  Tweens::FieldOfView(mainCam(), fieldOfView, time);
  for (const Object* group : {&mainViewObjs, &mainSceneObj, &menuActor, &charaterBackObj, &chapterViewObjs,
                              &nightMareViewObjs, &lotteryViewObjs})
    SetActive(*group, std::ranges::count(shown, *group) > 0);

  const Ref<MainMenuActor> avatar = mainViewObjs->GetComponentInChildren<MainMenuActor>(Inactive::Include);
  if (!avatar) return;
  avatar->EnableDragRotate(avatarTurns);
  if (!avatarTurns) avatar->ResetAvatarTransform();
  avatar->ReactivateAnimation();
}

void MainCamCtrl::CreateNightMareBoss(int bossId) {
  RecycleNightMareBoss();
  const MonsterResData* boss = ChapterSystem::MapMonsterIdToData.Find(bossId);
  if (!boss) return Log::Error("当前噩梦首领看板BOSS 不存在:{0}", bossId);
  const Object model = GameHelper::LoadResource<SceneObject>(ResourceType::AIPrefab, boss->aiPrefab->Name() + "_Show");
  m_NightMareBossIns = ObjectPool::Instance().GetObj(model, nightMareViewObjs->GetTransform());

  const std::vector<NightMareBossMenuPosConfig> poses = bossConfig();
  const auto pose = std::ranges::find(poses, model->Name(), &NightMareBossMenuPosConfig::Name);
  if (pose == poses.end()) return;
  GameHelper::SetLocalPRS(m_NightMareBossIns->GetTransform(), pose->trans);
  if (const Ref<ClipPlayer> player = m_NightMareBossIns->GetComponentInChildren<ClipPlayer>(Inactive::Include))
    player->Play(pose->animName);
}

void MainCamCtrl::CreateHomeMenuChapterModel(int chapterId) {
  InitMain();
  RecycleHomeMenuChapterModel();
  const Shared<ChapterResData> chapter = ChapterSystem::MapChapterIdToData.ValueOr(chapterId);
  if (!chapter) return Log::Error("当前主界面显示章节不存在:{0}", chapterId);
  const Object model =
      GameHelper::LoadResource<SceneObject>(ResourceType::LevelPrefabShow, "Main/" + chapter->modelName);
  const Object stage = Difficulty() == Normal ? mainScene_Normal : mainScene_Hard;
  m_HomeMenuChapterIns = ObjectPool::Instance().GetObj(model, stage->GetTransform());
  GameHelper::SetLocalPRS(m_HomeMenuChapterIns->GetTransform(), {Vector3::Zero, Quaternion::Identity, Vector3::One});
  m_HomeMenuChapterIns->SetActive(true);
}

void MainCamCtrl::RecycleNightMareBoss() { Recycle(m_NightMareBossIns); }
void MainCamCtrl::RecycleHomeMenuChapterModel() { Recycle(m_HomeMenuChapterIns); }

DESCRIBE(MainCamCtrl) {
  using M = MainCamCtrl;
  type.Fields<&M::mainViewObjs, &M::mainSceneObj, &M::mainScene_Normal, &M::mainScene_Hard, &M::menuActor,
              &M::charaterBackObj, &M::chapterViewObjs, &M::nightMareViewObjs, &M::lotteryViewObjs>()
      .State<&M::fov_chapter, &M::fov_NightMareMenu, &M::fov_Lottery, &M::fov_main, &M::IsInit, &M::m_NightMareBossIns,
             &M::m_HomeMenuChapterIns>()
      .Properties<&M::mainCam, &M::MainCamAniCtrl, &M::fov_equip, &M::bossConfig>()
      .Methods<&M::InitMain, &M::CameraToEquipView, &M::CameraToMainView, &M::CameraToChapterView,
               &M::CameraToNightMareView, &M::CameraToLotteryView, &M::CreateNightMareBoss, &M::RecycleNightMareBoss,
               &M::CreateHomeMenuChapterModel, &M::RecycleHomeMenuChapterModel>();
}

DESCRIBE_NAMESPACE(GameHelper) { type.Property<&MainCamCtrl::Instance>("MainCamCtrl"); }
