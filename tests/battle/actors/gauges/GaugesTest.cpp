#include "battle/actors/ActorOperations.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/actors/gauges/CdCtrl.h"
#include "battle/actors/gauges/DemoUICtrl.h"
#include "battle/actors/gauges/PopupStateSystem.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/actors/gauges/UIRollBarCtrl.h"
#include "battle/actors/gauges/ValueDemo.h"
#include "battle/flow/BattleStatAccess.h"
#include "engine/assets/Assets.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/config/DemoConfig.h"
#include "support/BattleTest.h"
#include "support/Layouts.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

Ref<SceneObject> Make(const std::string& name) {
  return Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/Battle/" + name + ".prefab"));
}

using Gauges = StartedGameTest;
using BattleGauges = BattleTest;

TEST_F(Gauges, HpAndShieldShareTheBar) {
  ActorHpBar& bar = *Make("HpBar")->GetComponent<ActorHpBar>();
  bar.SetType(HpBarType::Player);
  struct Case {
    float Hp, Shield, HpShare, ShieldShare;
  };
  for (const Case& given : {Case{80, 40, 80 / 120.0f, 1}, {50, 20, 0.5f, 0.7f}, {99.9f, 0, 0.999f, 0}}) {
    bar.UpdateHp(given.Hp, 100);
    bar.UpdateShield(given.Shield);
    EXPECT_FLOAT_EQ(bar.PlayerHpSlider->GetValue(), given.HpShare);
    EXPECT_FLOAT_EQ(bar.PlayerShieldSlider->GetValue(), given.ShieldShare);
  }
  EXPECT_EQ(bar.HpText->GetText(), "99");

  bar.UpdateHp(29, 100);
  EXPECT_TRUE(bar.PlayerDangerSlider->IsActiveAndEnabled() && !bar.PlayerHpSlider->IsActiveAndEnabled());
  EXPECT_FLOAT_EQ(bar.PlayerDangerSlider->GetValue(), 0.29f);
  bar.UpdateHp(30, 100);
  EXPECT_TRUE(bar.PlayerHpSlider->IsActiveAndEnabled() && !bar.PlayerDangerSlider->IsActiveAndEnabled());

  bar.SetType(HpBarType::Elite);
  bar.bShowHpBarWhenFullHealth = true;
  bar.UpdateHp(100, 100);
  EXPECT_FALSE(bar.EliteHpSlider->Owner().ActiveInHierarchy());
  bar.UpdateHp(99, 100);
  EXPECT_TRUE(bar.EliteHpSlider->Owner().ActiveInHierarchy());
}

TEST_F(Gauges, TheCooldownRunsAtItsSpeed) {
  CdCtrl& cooldown = *SceneObject::Create("Player")->AddComponent<CdCtrl>();
  EXPECT_FALSE(cooldown.lastCd());
  cooldown.Init(3);
  EXPECT_FALSE(cooldown.IsComplete());
  Step(2);
  EXPECT_TRUE(cooldown.IsComplete());

  cooldown.AddCdSpeed(0.5f);
  cooldown.ResetCd();
  Advance(1);
  EXPECT_NEAR(*cooldown.lastCd(), 1.5f, 0.05f);
  Advance(1.1f);
  EXPECT_EQ(*cooldown.lastCd(), 0);
}

TEST_F(Gauges, TheChargeHintFadesAfterTheLastBounce) {
  const Ref<SceneObject> hint = Make("ChargeHint");
  const Color& color = hint->GetComponent<SpriteRenderer>()->Color;
  Step();
  EXPECT_FALSE(hint->ActiveSelf());
  for (int bounce = 0; bounce < 2; ++bounce) {
    EventManager::TriggerEvent(NormalAttackInvalidEvent());
    Advance(0.8f);
    EXPECT_EQ(color.a, 1);
  }
  Advance(0.8f);
  EXPECT_EQ(color.a, 0);
  EventManager::TriggerEvent(OnPowerAttack());
  EXPECT_FALSE(hint->ActiveSelf());
}

TEST_F(Gauges, TheTuningPanelStoresNumbersOnly) {
  const Ref<ValueDemo> panel = Make("ValueDemo")->GetComponent<ValueDemo>();
  Step();
  panel->OnClickShowHide();
  Step(2);
  EXPECT_THAT(Layouts::TextFaults(panel->Owner()), IsEmpty());
  for (const char* text : {"12.5", "-", ""}) panel->RollDistance->SetText(text);
  EXPECT_EQ(DemoDataProperty::RollSpeed, 12.5f);
  panel->Owner().DestroyNow();
  EXPECT_FALSE(BattleUtils::ValueDemoMgr);
}

TEST_F(BattleGauges, AMarkerSitsOnTheNearestEdge) {
  DemoUICtrl& markers = *BattleUtils::ValueDemoMgr->GetComponent<DemoUICtrl>();
  const Ref<AIActor> monster = PlaceMonster({0, 0, 20});
  const Ref<RectTransform> marker = monster->AIImage;
  const auto check = [&](Vector2 share) {
    monster->GetTransform().SetPosition(Camera::Main()->ViewportToWorldPoint({share.x, share.y, 20}));
    markers.CheckObjOutLeftRight(monster->Owner(), marker);
  };
  struct Case {
    Vector2 Share, Place, Pointing;
  };
  for (const Case& given : {Case{{-0.2f, 1.1f}, {32, 1888}, {-1, 1}},
                            {{1.2f, -1}, {1048, 32}, {1, -1}},
                            {{1.2f, 0.25f}, {1048, 480}, {1, 0}},
                            {{0.5f, -0.1f}, {540, 32}, {0, -1}}}) {
    check(given.Share);
    EXPECT_TRUE(marker->Owner().ActiveSelf());
    EXPECT_LT((marker->AnchoredPosition() - given.Place).Magnitude(), 0.1f);
    EXPECT_THAT(marker->GetTransform().LocalRotation() * Vector3::Up,
                IsNear(Vector3(given.Pointing.x, given.Pointing.y, 0).Normalized()));
  }
  check({0.01f, 0.99f});
  EXPECT_FALSE(marker->Owner().ActiveSelf());
}

TEST_F(BattleGauges, RunningChargesTheRingAndALongStopEmptiesIt) {
  UIPowerBarCtrl& ring = *Mecha().UIPowerBarCtrl;
  const auto behave = [&](PlayerBehaviorState state, float seconds) {
    ring.PlayerChangeBehaviorHandler(PlayerChangeBehaviorEvent(state));
    Advance(seconds);
  };
  using enum PlayerBehaviorState;
  ring.Owner().SetActive(true);
  ring.ResetPowerBar();
  behave(Run, 2);
  behave(Idle, 0.6f);
  EXPECT_EQ(ring.powerBar->FillAmount(), UIPowerBarCtrl::startValue);

  const float charge = 1 / ring.PowerBarFillSpeed();
  behave(Run, charge / 2);
  behave(Idle, 0.3f);
  behave(Run, charge / 2 - 0.1f);
  EXPECT_FALSE(ring.bFilled);
  Advance(0.2f);
  EXPECT_TRUE(ring.bFilled);

  ring.ResetPowerBar();
  behave(Idle, 0.1f);
  ring.SetPlayerPowerEventHandler({});
  Advance(1);
  EXPECT_TRUE(ring.bFilled);
}

TEST_F(BattleGauges, TheDashBarShowsEachPoint) {
  UIRollBarCtrl& bar = *Mecha().RollBar;
  const auto cells = [&](float points) {
    Mecha().SetRollPoint(points);
    bar.UpdateBar();
    std::vector<float> fills;
    for (int cell = 1; cell < bar.GetTransform().ChildCount(); ++cell) {
      const Image& fill = *bar.GetTransform().GetChild(cell).GetChild(0).GetComponent<Image>();
      fills.push_back(fill.Owner().ActiveSelf() ? fill.FillAmount() : -1);
    }
    return fills;
  };
  EXPECT_THAT(cells(1.5f), ElementsAre(1, 0.5f, -1));
  Mecha().maxRollPoint = 4;
  bar.InitBar();
  EXPECT_THAT(cells(0.25f), ElementsAre(0.25f, -1, -1, -1));

  bar.SetNotEnoughAction();
  EXPECT_FALSE(bar.canShake);
  Advance(2);
  EXPECT_TRUE(bar.canShake);
  EXPECT_THAT(bar.GetTransform().LocalPosition(), IsNear(Vector3::Zero));
}

TEST_F(BattleGauges, EnergyCountsInWholePointsUpToItsCap) {
  SpCtrl& store = *Mecha().SpCtrl;
  store.AddSp(FloatType::value, 500);
  store.AddSp(FloatType::value, -2.7f);
  EXPECT_EQ(store.CurSp(), 98);
  EXPECT_EQ(GameHelper::GetFloatFromBattleStat(Battle().CurrentBattleStatus, "InsideSp"), 98);
}

TEST_F(BattleGauges, StatesOfOneActorPopOneAfterTheOtherAndAreNamedTheFirstTime) {
  const Ref<AIActor> monster = PlaceMonster({0, 0, 20});
  const Transform& pops = *Actors().PopManager->Root();
  for (const bool isFirst : {true, false}) {
    for (const char* state : {"定身", "减速", "未知"}) EventManager::TriggerEvent(ActorAddStateEvent(monster, state));
    EventManager::TriggerEvent(ActorAddStateEvent(Mecha(), "闪避"));
    EXPECT_EQ(pops.ChildCount(), 2);
    Advance(0.3f);
    EXPECT_EQ(pops.ChildCount(), 3);
    Advance(0.2f);
    EXPECT_EQ(pops.ChildCount(), 4);
    const auto labels = pops.GetComponentsInChildren<Label>();
    EXPECT_EQ(!labels.empty() && labels[0]->GetText() == "定身", isFirst);
    Advance(isFirst ? 2.7f : 1.2f);
    EXPECT_EQ(pops.ChildCount(), 0);
  }
}

TEST_F(BattleGauges, AStateHasOnePopThatGoesWithItsActorAndEndsWithTheState) {
  const Ref<AIActor> monster = PlaceMonster({0, 0, 12});
  const Transform& pops = *Actors().PopManager->Root();
  const auto begin = [&] { ExtensionMethods::AddActorBuffState(monster, ActorBuffType::SlowDown); };
  const auto end = [&] { ExtensionMethods::RemoveActorBuffState(monster, ActorBuffType::SlowDown); };
  begin();
  Advance(0.2f);
  end();
  begin();
  Advance(0.8f);
  ASSERT_EQ(pops.ChildCount(), 1);

  const Vector3 side = pops.GetChild(0).Position() - monster->GetTransform().Position();
  monster->GetTransform().SetPosition({-2, 0, 9});
  Step();
  EXPECT_THAT(pops.GetChild(0).Position() - monster->GetTransform().Position(), IsNear(side, 0.01f));
  end();
  Advance(0.5f);
  EXPECT_EQ(pops.ChildCount(), 0);
}

TEST_F(BattleGauges, EachDodgePopsAndStaysOnItsSideOfTheMecha) {
  const Transform& pops = *Actors().PopManager->Root();
  const auto dodge = [] { EventManager::TriggerEvent(ActorAddStateEvent(Mecha(), "闪避")); };
  PlacePlayer({0, 0, 8});
  dodge();
  Advance(0.5f);
  dodge();
  ASSERT_EQ(pops.ChildCount(), 2);
  const auto distance = [&] { return pops.GetChild(0).Position().x - Mecha().GetTransform().Position().x; };
  const float before = distance();
  PlacePlayer({5, 0, 8});
  Step();
  EXPECT_NEAR(distance(), before, 0.01f);
}

}  // namespace
