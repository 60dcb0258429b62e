#pragma once
#include "tools/rendering/QualityPPSetting.h"
#include "ui/framework/screen/Wired.h"

namespace engine {
class Dropdown;
class TextInput;
}  // namespace engine

class UIGMEnemy;
class UIGMPlayerPropertyView;

// The menu behind the access code: the ways to the two pages, which open only in a battle, and to any chapter.
class UIGMMainView : public Wired<> {
 public:
  engine::Ref<UIGMPlayerPropertyView> playerView;
  engine::Ref<UIGMEnemy> enemyView;
  engine::Ref<engine::Button> Btn_ShowPlayer, Btn_ShowEnemy, Btn_GoChapter;
  engine::Ref<engine::TextInput> Input_ChapterId;
  bool IsShow = false;

  // Shows itself in place of the pages.
  void Refresh();
  void OnClickShowPlayer();
  void OnClickShowEnemy();
  void OnPlayerBack();
  void OnEnemyBack();
  // Offline, the battle of the current chapter, whichever was typed.
  void OnClickGoChapter();

 protected:
  void OnWake() override;

  DESCRIBED(UIGMMainView)
};

// The GM panel, which stays across scenes. The guide, the picture's quality and the server's clock need no code.
class UIGMCanvasView : public Wired<> {
 public:
  engine::Ref<UIGMMainView> MainView;
  engine::Ref<engine::Button> Btn_CallGm;
  engine::Ref<engine::SceneObject> Root;
  engine::Ref<engine::Button> Btn_Auth;
  engine::Ref<engine::TextInput> Input_Auth;
  engine::Ref<engine::Toggle> guideToggle;
  engine::Ref<engine::Button> skipGuideBtn;
  engine::Ref<engine::SceneObject> Panel_Menu;
  engine::Ref<engine::SceneObject> Prefab_PPSettings, Root_PPSettings;
  engine::Ref<engine::Dropdown> Dropdown_Quality;  // the engine's levels
  engine::Ref<engine::Button> Btn_ConfirmQualityChange;
  std::vector<std::string> PPSettingNames;  // the post effects that get a switch
  engine::Ref<engine::Label> svrTime;

  std::vector<QualityPPSetting> m_PPSettings;
  bool IsShow = false;

  void Init();
  // Shows the menu when the typed text is the deployment's access code. An unset code never matches.
  void Auth();
  void InitQualitySetting();
  void OnClickShowGM();

 protected:
  void OnStart() override { Init(); }

 private:
  void ConfirmQuality();
  void ShowServerTime();

  DESCRIBED(UIGMCanvasView)
};
