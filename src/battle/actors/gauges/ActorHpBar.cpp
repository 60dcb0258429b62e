#include "battle/actors/gauges/ActorHpBar.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/Shields.h"
#include "battle/actors/gauges/UIRollBarCtrl.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/text/Label.h"
#include "framework/game/account/SaveFlags.h"

using namespace engine;

namespace {

constexpr float Danger = 0.3f;  // of the maximum HP

}  // namespace

void ActorHpBar::OnWake() {
  for (const Ref<SceneObject>& layout : {PlayerUI, EnemyUI, EliteUI}) layout->SetActive(false);
  HpText->Owner().SetActive(false);
  if (SliderSpine) SliderSpine->SetActive(false);
  PlayerPowerSlider->Owner().SetActive(GameHelper::PassBattleGuide());
}

void ActorHpBar::SetType(HpBarType type) {
  type_ = type;
  PlayerUI->SetActive(type == HpBarType::Player);
  EnemyUI->SetActive(type == HpBarType::Enemy);
  EliteUI->SetActive(type == HpBarType::Elite);
  switch (type) {
    case HpBarType::Enemy:
      HpBar = EnemyHpSlider;
      break;
    case HpBarType::Elite:
      HpBar = EliteHpSlider;
      break;
    case HpBarType::Player:
      HpBar = PlayerHpSlider;
      PlayerShieldSlider->SetValue(0);
      PlayerPowerSlider->SetValue(0);
      HpText->Owner().SetActive(true);
      break;
    case HpBarType::Boss:
      HpBar = nullptr;
      break;
  }
  if (HpBar) HpBar->SetValue(0);
}

float ActorHpBar::ShareOf(float hp) const { return CurMaxHP > 0 ? hp / CurMaxHP : 0; }

void ActorHpBar::UpdateHp(float curHp, float curMaxHp) {
  if (!HpBar) return;
  CurHP = curHp;
  CurMaxHP = curMaxHp;
  const bool isPlayer = type_ == HpBarType::Player;
  if (isPlayer) ChoosePlayerBar();
  const bool showsText = isPlayer || bShowHpText;
  HpBar->Owner().SetActive(isPlayer || !bShowHpBarWhenFullHealth || curHp < curMaxHp);
  HpBar->SetValue(ShareOf(curHp));
  HpText->Owner().SetActive(showsText);
  if (showsText) HpText->SetText(ToString(Truncate(curHp)));
  if (!isPlayer || CurShield <= 0) return;
  if (const Ref<PlayerActor> player = GameHelper::Player()) UpdateShield(player->Shield()->Value());
}

void ActorHpBar::ChoosePlayerBar() {
  if (!PlayerDangerSlider) return;
  const bool isInDanger = ShareOf(CurHP) < Danger;
  PlayerDangerSlider->Owner().SetActive(isInDanger);
  PlayerHpSlider->Owner().SetActive(!isInDanger);
  HpBar = isInDanger ? PlayerDangerSlider : PlayerHpSlider;
}

void ActorHpBar::UpdateShield(float curShield) {
  if (!HpBar) return;
  if (curShield <= 0) {
    PlayerShieldSlider->SetValue(0);
    HpBar->SetValue(ShareOf(CurHP));
    CurShield = CurShieldMax = 0;
    return;
  }
  if (curShield > CurShield) CurShieldMax = curShield;
  const float total = CurHP + curShield;
  HpBar->SetValue(ShareOf(total > CurMaxHP ? CurMaxHP * CurHP / total : CurHP));
  PlayerShieldSlider->SetValue(ShareOf(std::min(CurMaxHP, total)));
  CurShield = curShield;
}

void ActorHpBar::SetRollBar(Ref<RectTransform> rollBar) {
  if (!rollBar || !rollBar->GetComponent<UIRollBarCtrl>()) return;
  rollBar->GetTransform().SetParent(RollBar->GetTransform(), Keep::LocalPose);
  rollBar->GetTransform().SetLocalPosition(Vector3::Zero);
}

DESCRIBE(ActorHpBar) {
  using T = ActorHpBar;
  type.Inherits<Component>()
      .Fields<&T::bShowHpBarWhenFullHealth, &T::bShowHpText, &T::bShowUnitNameText, &T::PlayerUI, &T::EnemyUI,
              &T::EliteUI, &T::PlayerHpSlider, &T::PlayerShieldSlider, &T::PlayerPowerSlider, &T::PlayerDangerSlider,
              &T::HpText, &T::EnemyHpSlider, &T::EliteHpSlider, &T::RollBar, &T::SliderSpine>()
      .State<&T::HpBar, &T::CurHP, &T::CurMaxHP, &T::CurShield, &T::CurShieldMax>()
      .Property<&T::type, &T::SetType>()
      .Methods<&T::UpdateHp, &T::UpdateShield, &T::SetRollBar>();
}
