#pragma once
#include "engine/tween/Tween.h"
#include "ui/framework/screen/HudView.h"

namespace engine {
class GridLayout;
}

class BattleSettingsDlg;
class UIBattleBuffTipView;
class UIBuffGuideWin;
class UICamerasetView;
class UIGetBuffView;
class UIGuideTip;
class UIPowerSkillGuideWin;
class UISkillView;
struct InsideCoinUpdateEvent;

class UIBattlePauseView : public HudView {
 public:
  engine::Ref<engine::Button> set, giveup, resume;
  engine::Ref<engine::Label> coin, levelText, nightmareTimeText, confirmText;  // the scripts fill them
  engine::Ref<engine::SceneObject> nightmareTime;                              // and show this one
  engine::Ref<engine::GridLayout> buff;
  engine::Ref<UIBattleBuffTipView> buffTipView;
  engine::Ref<BattleSettingsDlg> dlgSettings;
  engine::Ref<engine::SceneObject> dlgConfirm;
  engine::Ref<engine::Toggle> toggleNoConfirm;
  engine::Ref<engine::Button> btnConfirmCancel, btnConfirmOK;

  DESCRIBED(UIBattlePauseView)
};

// Whenever it is shown: how far the run has come, and its coins.
class UIBattleEndView : public HudView {
 public:
  engine::Ref<engine::Label> progress, coin;
  engine::Ref<engine::Button> result;

 protected:
  void OnEnable() override;

  DESCRIBED(UIBattleEndView)
};

// The widgets of the battle's canvas.
class UIBattleView : public HudView {
 public:
  engine::Ref<UIBattlePauseView> pauseView;
  engine::Ref<UIBattleEndView> endView;
  engine::Ref<UIGetBuffView> getBuffView;
  engine::Ref<UICamerasetView> camerasetView;
  engine::Ref<UISkillView> skillView;
  engine::Ref<UIBuffGuideWin> buffGuideView;
  engine::Ref<UIPowerSkillGuideWin> powerSkillGuideWin;
  engine::Ref<UIGuideTip> powerSkillGuideTip, PlotGuideTip_1, PlotGuideTip_2;
  engine::Ref<engine::Button> pause;
  engine::Ref<engine::Label> coin;
  engine::Ref<engine::SceneObject> buffTip, WaveTip, bossBar, skillTip, spBar;
  engine::Ref<engine::Label> buffName, buffDescribe;
  engine::Ref<engine::Image> skillIconName;
  engine::Ref<engine::Transform> skillNodeLeft, skillNodeRight;
  engine::Ref<engine::SceneObject> skillIcon, rushNode;

  // These are the scripts' to fill, show and listen to.
  engine::Ref<engine::Button> btnRush;
  engine::Ref<engine::Label> level;
  engine::Ref<engine::Image> expUnit;           // filled: the share of this level's experience
  engine::Ref<engine::SceneObject> bossBanner;  // closes itself
  engine::Ref<engine::Label> bossName;
  engine::Ref<engine::SceneObject> nightmareTime;
  engine::Ref<engine::Label> nightmareTimeText;

  // All that shows only at its moment: tips, guide windows, the countdown and the boss's bar.
  void HideTips();
  void OnCoinFlushHandle(const InsideCoinUpdateEvent&) { RefreshCoin(); }
  void RefreshCoin();
  // A cell for each buff that is held, copied from the grid's first child. A cell's children are the frame with the
  // icon in it, one of the layout's own, the name, and the weapon's mark.
  void RefreshBuff(engine::Ref<engine::GridLayout> grid, engine::Ref<UIBattleBuffTipView> tip);
  void RefreshPauseBuff() { RefreshBuff(pauseView->buff, pauseView->buffTipView); }
  // The active skill's name, if it has a picture of it.
  void ShowSkillTip();
  void ShowBuffTip(int buffId);

 private:
  struct Flash {
    engine::Tween Fade;
    engine::RoutineHandle Stay;
  };

  static void ShowBriefly(engine::Ref<engine::SceneObject> tip, Flash& flash);

  Flash skillFlash_, buffFlash_;

  DESCRIBED(UIBattleView)
};
