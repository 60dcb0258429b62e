#include "ui/battle/UIBattleView.h"

#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/GridLayout.h"
#include "engine/ui/text/Label.h"
#include "framework/game/time/TimedCallbacks.h"
#include "ui/battle/BattleSettingsDlg.h"
#include "ui/battle/BuffCells.h"
#include "ui/battle/GuideWindows.h"
#include "ui/battle/UICamerasetView.h"
#include "ui/battle/UIGetBuffView.h"
#include "ui/battle/UISkillView.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;
using Widgets::SetActive;
using Widgets::SetText;

namespace {

constexpr float TipSeconds = 1;

PlayerInsideGrowCtrl& Growth() { return PlayerInsideGrowCtrl::Instance(); }

}  // namespace

void UIBattleEndView::OnEnable() {
  const PTBattleMgr& battle = *BattleUtils::BattleMgr;
  SetText(progress, UIDataHelper::GetChapterCount(battle.CurRoundNum, battle.LevelLength));
  SetText(coin, Growth().iCoin);
}

void UIBattleView::HideTips() {
  for (const Ref<SceneObject>* tip : {&buffTip, &skillTip, &WaveTip, &bossBar}) SetActive(*tip, false);
  SetActive(buffGuideView, false);
  SetActive(powerSkillGuideWin, false);
  for (const Ref<UIGuideTip>* tip : {&powerSkillGuideTip, &PlotGuideTip_1, &PlotGuideTip_2}) SetActive(*tip, false);
}

void UIBattleView::RefreshCoin() {
  if (coin) SetText(coin, Growth().iCoin);
}

void UIBattleView::RefreshBuff(Ref<GridLayout> grid, Ref<UIBattleBuffTipView> tip) {
  Log::Warning("RefreshBuff:" + grid->Owner().Name());
  SetActive(tip, false);  // a cell that goes while it is pressed hears of no release
  Widgets::FillRows<UIBattleBuffIconView>(
      grid, BuffSystem::Instance().currentBuff,
      [&](UIBattleBuffIconView& cell, int id) { cell.Show(id, getBuffView->SkillIcons.At(id), tip); });
}

void UIBattleView::ShowSkillTip() {
  const Ref<Sprite> name = SkillSystem::Instance().PlayerSkillRes.ValueOr(SkillType::ActiveSkill).skillName;
  if (!name) return;
  Widgets::SetSprite(skillIconName, name);
  ShowBriefly(skillTip, skillFlash_);
}

void UIBattleView::ShowBuffTip(int buffId) {
  SetText(buffName, Growth().GetGrowBuffName(buffId));
  SetText(buffDescribe, Growth().GetGrowBuffDescribe(buffId));
  ShowBriefly(buffTip, buffFlash_);
}

// The fade ends with the tip, which goes with this view.
void UIBattleView::ShowBriefly(Ref<SceneObject> tip, Flash& flash) {
  flash.Fade.Kill();
  flash.Stay.Stop();
  tip->SetActive(true);
  flash.Fade = HudHelper::FadeIn(tip, [tip, &flash] {
    flash.Stay = GameHelper::WaitSingle(TipSeconds, {tip.Get(), [tip] { HudHelper::Hide(tip); }});
  });
}

DESCRIBE(UIBattlePauseView) {
  using V = UIBattlePauseView;
  type.Inherits<HudView>()
      .Fields<&V::set, &V::giveup, &V::resume, &V::coin, &V::levelText, &V::nightmareTime, &V::nightmareTimeText,
              &V::buff, &V::buffTipView, &V::dlgSettings, &V::dlgConfirm, &V::confirmText, &V::toggleNoConfirm,
              &V::btnConfirmCancel, &V::btnConfirmOK>();
}

DESCRIBE(UIBattleEndView) {
  using V = UIBattleEndView;
  type.Inherits<HudView>().Fields<&V::progress, &V::coin, &V::result>();
}

DESCRIBE(UIBattleView) {
  using V = UIBattleView;
  type.Inherits<HudView>()
      .Fields<&V::pauseView, &V::endView, &V::getBuffView, &V::camerasetView, &V::skillView, &V::buffGuideView,
              &V::powerSkillGuideWin, &V::powerSkillGuideTip, &V::PlotGuideTip_1, &V::PlotGuideTip_2, &V::pause,
              &V::coin, &V::buffTip, &V::WaveTip, &V::bossBar, &V::skillTip, &V::spBar, &V::buffName, &V::buffDescribe,
              &V::skillIconName, &V::skillNodeLeft, &V::skillNodeRight, &V::skillIcon, &V::rushNode, &V::btnRush,
              &V::level, &V::expUnit, &V::bossBanner, &V::bossName, &V::nightmareTime, &V::nightmareTimeText>()
      .Methods<&V::RefreshCoin, &V::RefreshBuff, &V::RefreshPauseBuff, &V::ShowSkillTip, &V::ShowBuffTip>();
}
