#include "ui/battle/readouts/UIHpBarCtrl.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/helpers/ConfiguredEffects.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/LineLayout.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/config/NumberFontData.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;

namespace {

constexpr float TrailSeconds = 0.3f;
constexpr float DeadHp = 0.1f;

float Share(float part, float whole) { return whole == 0 ? 0 : part / whole; }

void ShowIfPresent(const Ref<Component>& part, bool shown) {
  if (part) part->Owner().SetActive(shown);
}

void DrawNumber(const Ref<HorizontalLayout>& group, NumberFontType font, int number) {
  std::vector<Ref<Sprite>> pictures = GameHelper::GetNumber(font, Truncate(std::abs(static_cast<double>(number))));
  if (number < 0) pictures.insert(pictures.begin(), GameHelper::GetNumberFontSign(font));
  Widgets::FillRows<Image>(group, pictures, [](Image& digit, Ref<Sprite> picture) { digit.SetSprite(picture); });
}

void UpdateOwnBar(const Ref<Actor>& actor) {
  if (actor && actor->HpBar) actor->HpBar->UpdateHp(actor->BattleProperty.HP, actor->Property.MaxHP);
}

}  // namespace

void UIHpBarCtrl::OnWake() {
  InitData();
  ShowIfPresent(hpNumberGroup, !(bShowHpText && type_ == HpBarType::Enemy));
  ShowIfPresent(unitNameText, bShowUnitNameText);
  ShowIfPresent(hpChangeBar, bShowHpChangeBar);
  if (wholeShieldBar && currentShieldValue <= 0) wholeShieldBar->SetActive(false);
  SetSilence(false);
}

void UIHpBarCtrl::OnStart() {
  held_.Listen(On<&UIHpBarCtrl::DamageEventHandler>(this));
  held_.Listen(On<&UIHpBarCtrl::AIActorDeadHandler>(this));
}

void UIHpBarCtrl::SetType(HpBarType type) {
  type_ = type;
  SetTypeData();
}

void UIHpBarCtrl::InitData() {
  for (const UIHpBarData& entry : data) {
    if (!MapTypeToData.Find(entry.type)) MapTypeToData.Add(entry.type, entry);
  }
  SetTypeData();
}

void UIHpBarCtrl::SetTypeData() {
  if (const UIHpBarData* entry = MapTypeToData.Find(type_)) Widgets::SetSprite(hpBar, entry->hpBarSprite);
}

void UIHpBarCtrl::UpdateHp(float curHp, float maxHp) {
  if (curHp == currentHpValue && maxHp == currentMaxHpValue) return;
  const bool isEnemy = type_ == HpBarType::Enemy;
  const bool shown = curHp < maxHp || bShowHpBarWhenFullHealth || !isEnemy;
  Widgets::SetActive(wholeHpBar, shown);
  ShowIfPresent(hpNumberGroup, shown);
  hpBar->SetFillAmount(Share(curHp, maxHp));
  if (hpNumberGroup && (bShowHpText || !isEnemy))
    DrawNumber(hpNumberGroup, NumberFontType::WhiteHp, RoundHalfEven(curHp));
  if (hpChangeBar && bShowHpChangeBar) Tweens::Fill(hpChangeBar, hpBar->FillAmount(), TrailSeconds);
  currentHpValue = curHp;
  currentMaxHpValue = maxHp;
}

void UIHpBarCtrl::UpdateShield(float shield) {
  if (wholeShieldBar) wholeShieldBar->SetActive(shield > 0);
  if (shield <= 0 || shield == currentShieldValue) return;
  const float share = Share(shield, currentMaxHpValue);
  if (bottomImage) bottomImage->SetSprite(share <= 1 ? blue1Sprite : blue3Sprite);
  if (shieldBar) {
    shieldBar->SetSprite(share <= 1 ? blue2Sprite : blue4Sprite);
    shieldBar->SetFillAmount(share);
  }
  const int whole = RoundHalfEven(shield);
  if (shieldNumberGroup && type_ == HpBarType::Player && whole > 0)
    DrawNumber(shieldNumberGroup, NumberFontType::Blue, whole);
  currentShieldValue = shield;
}

void UIHpBarCtrl::SetSilence(bool silenced) { ShowIfPresent(stateImg, silenced); }

void UIHpBarCtrl::DamageEventHandler(const DamageEvent& event) {
  if (type_ == HpBarType::Boss) FollowBoss(event.Actor);
  if (type_ == HpBarType::Player && event.bPlayer) UpdateOwnBar(GameHelper::Player());
  if (type_ == HpBarType::Enemy && !event.bPlayer) UpdateOwnBar(event.Actor);
}

void UIHpBarCtrl::AIActorDeadHandler(const AIActorDeadEvent& event) {
  if (type_ == HpBarType::Boss) FollowBoss(event.actor);
}

void UIHpBarCtrl::FollowBoss(Ref<Actor> actor) {
  if (!actor || !actor->isBoss) return;
  UpdateHp(actor->BattleProperty.HP, actor->Property.MaxHP);
  if (actor->BattleProperty.HP <= DeadHp) Owner().SetActive(false);
}

DESCRIBE(UIHpBarData) { type.Fields<&UIHpBarData::type, &UIHpBarData::hpBarSprite>(); }

DESCRIBE(UIHpBarCtrl) {
  using B = UIHpBarCtrl;
  type.Inherits<Component>()
      .Fields<&B::bShowHpBarWhenFullHealth, &B::bShowHpText, &B::bShowUnitNameText, &B::bShowHpChangeBar>()
      .Field<&B::type_>("m_type")
      .Fields<&B::wholeHpBar, &B::hpBar, &B::hpChangeBar, &B::hpNumberGroup, &B::wholeShieldBar, &B::shieldBar,
              &B::bottomImage, &B::blue1Sprite, &B::blue2Sprite, &B::blue3Sprite, &B::blue4Sprite,
              &B::shieldNumberGroup, &B::stateImg, &B::unitNameText, &B::data>()
      .State<&B::MapTypeToData, &B::currentHpValue, &B::currentMaxHpValue, &B::currentShieldValue>()
      .Property<&B::type, &B::SetType>()
      .Methods<&B::InitData, &B::SetTypeData, &B::UpdateHp, &B::UpdateShield, &B::SetSilence, &B::DamageEventHandler,
               &B::AIActorDeadHandler>();
}

DESCRIBE(UIShieldBarCtrl) { type.Inherits<Component>(); }
