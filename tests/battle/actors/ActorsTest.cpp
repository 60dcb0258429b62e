#include "battle/actors/ActorOperations.h"
#include "battle/actors/ActorTest.h"
#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/NegativeBase.h"
#include "battle/actors/PlayerControls.h"
#include "battle/actors/Shields.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/buffs/DamageSystem.h"
#include "battle/flow/DamageManager.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/special/DamageRecord.h"
#include "engine/assets/Assets.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/input/InputFeed.h"
#include "engine/machine/StateMachine.h"
#include "engine/navigation/NavMesh.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Loop.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/config/AnimCurveObject.h"
#include "game/progress/properties/GamePropSystem.h"
#include "support/BattleTest.h"
#include "support/Pointing.h"
#include "support/ScriptContent.h"

using namespace engine;
using enum PropNameType;
using testing::ElementsAre;
using testing::Pair;

namespace {

const std::string Prefabs = "Assets/_Assets_HotFix/Prefab/";

struct TestShot : Component, DamageRecord {
  int SourceId = 0;
  int GetSourceId() const override { return SourceId; }
};

class Fighters : public BattleTest {
 protected:
  void SetUp() override {
    BattleTest::SetUp();
    if (HasFatalFailure()) return;
    for (const auto& [type, prop] : GamePropSystem::MapPropTypeToData) prop->baseValue = prop->outsideTempValue = 0;
    Mecha().SetMaxHp(1000);
    Mecha().BattleProperty.HP = 500;
    held.Listen<ShieldDamageEvent>(
        [this](const auto& event) { taken.emplace_back(event.ShieldValue, event.DamageValue); });
    Step();
  }

  static void Set(PropNameType type, float value) { GamePropSystem::Prop(type).baseValue = value; }

  static Ref<AIActor> Monster(float hp, Vector3 position = {0, 0, 10}) {
    const Ref<AIActor> monster = PlaceMonster(position);
    monster->Property.MaxHP = monster->BattleProperty.HP = hp;
    Step();
    return monster;
  }

  static Ref<TestShot> Shot(int damage, int sourceId, const char* tag = "Bullets") {
    const Ref<SceneObject> object = SceneObject::Create("Shot");
    object->SetTag(tag);
    const Ref<TestShot> shot = object->AddComponent<TestShot>();
    shot->Damage = damage;
    shot->SourceId = sourceId;
    shot->DmgName = "测试";
    return shot;
  }

  template <class Event>
  std::vector<Event>& Heard() {
    const auto events = std::make_shared<std::vector<Event>>();
    held.Listen<Event>([events](const Event& event) { events->push_back(event); });
    return *events;
  }

  std::vector<std::pair<int, int>> taken;  // by the shield, and by HP
  Holdings held;
};

TEST_F(Fighters, AHitOnAMonsterTakesEveryStepInOrder) {
  const Ref<AIActor> monster = Monster(1000);
  Mecha().MainWeapon()->Property.singleBulletDamageRate = 0.5f;
  Set(ForOrdinaryAtt, 20);
  Set(ForBossAtt, 999);
  Set(pCritDamage, 200);
  monster->CriteAdd = 2;
  monster->SetDamageDownPercent(0.25f);
  monster->DamageAdd = 0.5f;
  monster->DamagUpValue().AddValue(FloatType::value, 5);
  monster->DamagUpFactor().AddValue(FloatType::value, 10);
  DamageSystem::Instance().AddDamageTagFromPlayer(FloatType::value, {"火", 2});
  const auto& results = Heard<DamageEvent>();

  // 100 + 10, doubled, + 2, less a quarter (166.5 to even), + a half, + 5 + a tenth.
  monster->OnHit(Shot(100, Mecha().ID)->Owner(), {"火"});
  Step(2);
  EXPECT_EQ(monster->BattleProperty.HP, 1000);
  Step(2);
  EXPECT_EQ(monster->BattleProperty.HP, 1000 - 278);
  EXPECT_EQ(monster->HpBar->CurHP, 722);
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0].damgeType, DamgeType::Crit);
}

TEST_F(Fighters, ListenersChangeAHitEvenInASlowFrame) {
  const Ref<AIActor> monster = Monster(100);
  held.Listen<FixDamageEvent>([](const auto& event) { event.Action(event.Damage / 4.0f); });
  monster->DirectDamage(50, {}, 0, AttackType::Other, "测试");
  Mecha().DirectDamage(50, {}, 0, AttackType::Other, "测试");
  Loop::Step(0.2f);
  Step(3);
  EXPECT_EQ(monster->BattleProperty.HP, 88);
  EXPECT_EQ(Mecha().HP(), 488);
}

TEST_F(Fighters, AKillIsCreditedToTheShotAsItWasWhenItHit) {
  Set(KillHpCure, 7);
  Set(pKillHpCure, 1);
  const Ref<AIActor> monster = Monster(50);
  const Ref<TestShot> shot = Shot(50, Mecha().ID);
  monster->OnHit(shot->Owner(), {});
  shot->SourceId = 1;
  shot->DmgName = "别的";
  ASSERT_TRUE(PlayUntil([&] { return !monster; }));
  EXPECT_EQ(Mecha().HP(), 517);
  EXPECT_EQ(BattleUtils::DamageMgr->MapNameToUnit.At("测试")->AllDamage, 50);
}

TEST_F(Fighters, AMonstersShieldAndImmunityHoldUnlessTheHitIsLethal) {
  struct Case {
    float shield, damage;
    bool immune;
    float hp, shieldLeft;
  };
  for (const Case c :
       {Case{30, 50, false, 80, 0}, {60, 50, false, 100, 10}, {0, 50, true, 100, 0}, {500, 100, true, 0, 500}}) {
    const Ref<AIActor> monster = Monster(100);
    if (c.shield > 0) monster->Shield()->AddShield(c.shield, 0);
    monster->DmgImmune = c.immune;
    monster->SetHp(100 - c.damage);
    EXPECT_EQ(monster->BattleProperty.HP, c.hp);
    EXPECT_EQ(monster->ShieldValue(), c.shieldLeft);
  }
  Step();
  EXPECT_THAT(taken, ElementsAre(Pair(30, 20), Pair(50, 0), Pair(0, 100)));
}

TEST_F(Fighters, ArmorStopsOnlyPlainBullets) {
  const Ref<AIActor> monster = Monster(100);
  monster->isNormalAttackInvalid = true;
  monster->OnHit(Shot(1, Mecha().ID)->Owner(), {});
  monster->OnHit(Shot(10, Mecha().ID, "Flame")->Owner(), {});
  Step(4);
  EXPECT_EQ(monster->BattleProperty.HP, 90);
}

TEST_F(Fighters, ALateHitDoesNotBringBackAMonsterThatHasDied) {
  const Ref<AIActor> monster = Monster(10);
  monster->hasDeadAction = true;
  monster->SetHp(0);
  EXPECT_EQ(monster->BattleProperty.HP, AIActor::DyingHp);
  monster->SetHp(0, true);
  monster->SetHp(-5);
  EXPECT_EQ(monster->BattleProperty.HP, 0);
}

TEST_F(Fighters, AKnockBackPausesTheTreeAndEndsAtTheWall) {
  const Ref<AIActor> monster =
      PlaceMonster({0, 0, 10}, "{Template: " + Prefabs +
                                   "Battle/Monster.prefab, Components: [BehaviorTree: {Root: {Class: Idle}}]}");
  Step();
  monster->OnHitReAction(Vector3::Forward, 50);
  EXPECT_TRUE(monster->Tree->IsPaused());
  Advance(0.5f);
  EXPECT_TRUE(monster->Tree->IsPlaying());
  EXPECT_NEAR(monster->GetTransform().Position().z, 11.55f, 0.06f);

  monster->OnHitReAction(Vector3::Right, 500);
  Advance(0.5f);
  EXPECT_THAT(monster->GetTransform().Position().x, testing::AllOf(testing::Gt(3.5f), testing::Lt(5.5f)));

  monster->CurAIState = ActorState::SuperArmor;
  monster->OnHitReAction(Vector3::Left, 500);
  EXPECT_FALSE(monster->bOnHit);
}

TEST_F(Fighters, AWalkArrivesOnceAndNeverPassesItsWaypoint) {
  const Ref<AnimCurveObject> steep = New<AnimCurveObject>();
  steep->animationCurve.Keys = {{0, 30}, {1, 30}};
  for (const MoveType way : {MoveType::DirectMove, MoveType::SeekMove}) {
    for (const Ref<AnimCurveObject> curve : {Ref<AnimCurveObject>(), steep}) {
      const Ref<AIActor> monster = Monster(100);
      int arrivals = 0;
      float furthest = 0;
      monster->Mover()->SetCurve(curve);
      monster->Mover()->Move({3, 5, 10}, way, [&] { ++arrivals; });
      for (int frame = 0; frame < 80; ++frame) {
        Step();
        furthest = std::max(furthest, monster->GetTransform().Position().x);
      }
      EXPECT_EQ(arrivals, 1);
      EXPECT_LE(furthest, 3.001f);
      EXPECT_THAT(monster->GetTransform().Position(), IsNear({3, 0, 10}, 0.06f));
    }
  }
}

TEST_F(Fighters, NumbersOfZeroMoveNothing) {
  const Ref<AIActor> monster = Monster(100);
  monster->ActorProperty.mass = 0;
  monster->BattleProperty.MoveSpeedCalculator()->SetValue(0);
  monster->Mover()->Move({3, 0, 10}, MoveType::DirectMove);
  monster->Mover()->ParalMove(Vector3::Right, 0, 1);
  monster->OnHitReAction(Vector3::Right, 50);
  Advance(0.5f);
  EXPECT_THAT(monster->GetTransform().Position(), IsNear({0, 0, 10}));
}

TEST_F(Fighters, OffTheMapAMonsterDiesAndThePlayerIsPutBack) {
  const Ref<AIActor> monster = Monster(100);
  monster->SetInvincible(true);
  monster->GetTransform().SetPosition({30, 0, 10});
  Mecha().GetTransform().SetPosition({30, 0, 2});
  ASSERT_TRUE(PlayUntil([&] { return !monster; }, 1));
  EXPECT_THAT(Mecha().GetTransform().Position(), IsNear({0, 0, 2.5f}));
}

TEST_F(Fighters, APlayerPressedBetweenWallAndObstacleIsFreedDuringTheFight) {
  const Vector3 cover{4.5f, 0, 8};
  Instantiate(Assets::Load<SceneObject>(Prefabs + "Level/Room/Cover.prefab"), cover, {});
  ASSERT_TRUE(PlayUntil([&] { return !NavMesh::SamplePosition(cover, 0.3f).IsFinite(); }));
  const Transform& mecha = Mecha().GetTransform();
  const auto isFree = [&] { return NavMesh::SamplePosition(mecha.Position(), 0.3f).IsFinite(); };
  Mecha().GetTransform().SetPosition({5.4f, 0, 8});
  EXPECT_TRUE(PlayUntil(isFree, 2)) << mecha.Position().ToString();
}

TEST_F(Fighters, AMonsterLeftWithATraceOfHpDies) {
  const Ref<AIActor> monster = Monster(100);
  monster->SetHp(0.00003f);
  EXPECT_TRUE(PlayUntil([&] { return !monster; }, 1));
}

TEST_F(Fighters, APlayerLeftBehindAWallWhenTheFightEndsIsBroughtBack) {
  Actors().isLevelPassed = true;
  Mecha().GetTransform().SetPosition({7, 0, 10});
  Advance(0.2f);
  EXPECT_THAT(Mecha().GetTransform().Position().x, testing::AllOf(testing::Gt(4), testing::Lt(5.5f)));
}

TEST_F(Fighters, ShieldUnitsGoOldestFirstAndExpire) {
  const auto& removals = Heard<ActorShieldRemoveEvent>();
  const Ref<ActorShield> shield = Mecha().Shield();
  shield->AddShield(10, 0);
  shield->AddShield(50, 2);
  shield->Deduct(25);
  EXPECT_EQ(shield->Count(), 1);
  EXPECT_EQ(Mecha().HpBar->CurShield, 35);
  Advance(1.5f);
  EXPECT_TRUE(shield->Effect->hintEffect->ActiveSelf());
  Advance(0.6f);
  EXPECT_EQ(shield->Value(), 0);
  EXPECT_FALSE(shield->Effect->hintEffect->ActiveSelf() || shield->Effect->breakEffect->ActiveSelf());
  ASSERT_EQ(removals.size(), 1u);
  EXPECT_TRUE(removals[0].bPlayer);

  shield->AddShield(10, 0);
  shield->Deduct(10);
  EXPECT_FALSE(shield->Effect->shieldEffect->ActiveSelf());
}

TEST_F(Fighters, WhatThePlayerLosesToABullet) {
  const std::tuple<const char*, std::function<void()>, float> cases[] = {
      {"plain", [] {}, 100},
      {"cool-down", [] { Mecha().PlayerHitCD = 1; }, 0},
      {"invincible", [] { Mecha().SetInvincible(true), Mecha().InvincibleTime = 0.1f; }, 0},
      {"rolling", [] { Mecha().BehaviorState = PlayerBehaviorState::Roll; }, 0},
      {"dodged", [] { Set(pMissRate, 100), GamePropSystem::Prop(pMissRate).upperlimit = 0; }, 0},
      {"armored", [] { Set(DamageDown, 200); }, 10},
      {"cure rate", [] { Mecha().SetCureRate(1.5f); }, 150},
      {"shielded", [] { Mecha().SetCureRate(1.5f), Mecha().Shield()->AddShield(20, 0); }, 80},
      {"cloaked", [] { Mecha().SetCloaking(true); }, 0},
      {"room clear", [] { Mecha().bClearRoom = true; }, 0}};
  for (const auto& [name, prepare, loss] : cases) {
    Mecha().BattleProperty.HP = 500;
    prepare();
    Mecha().OnHit(Shot(100, 1)->Owner(), {});
    Advance(1.1f);
    EXPECT_EQ(Mecha().HP(), 500 - loss) << name;
    Set(pMissRate, 0), Set(DamageDown, 0);
    Mecha().SetCureRate(1), Mecha().SetCloaking(false);
    Mecha().BehaviorState = PlayerBehaviorState::Idle;
  }
  EXPECT_EQ(BattleUtils::DamageMgr->AllTakeDamage, 100 + 10 + 150 + 100);
}

TEST_F(Fighters, NeitherCureRateNorShieldChangesTheHpOfAResumedRun) {
  Mecha().BattleProperty.HP = 300;
  Mecha().RecordPlayerHpRate();
  for (const float hp : {1000, 100}) {
    Mecha().BattleProperty.HP = hp;
    Mecha().SetCureRate(2);
    Mecha().Shield()->AddShield(50, 0);
    Mecha().SetPlayerHpRate();
    EXPECT_FLOAT_EQ(Mecha().HP(), 300);
  }
  EXPECT_GE(Mecha().Shield()->Value(), 50);
  EXPECT_EQ(Mecha().HpBar->CurHP, 300);
}

TEST_F(Fighters, ThePlayersDeathEndsTheBattleOnce) {
  Sandbox::AddContent({{"Counter.prefab", R"(
Components:
  - StateMachine:
      States: [{Name: Never, Transitions: {END: Once}}, {Name: Once, Transitions: {END: Twice}}, {Name: Twice}])"}});
  Battle().FSM = Instantiate(Assets::Load<SceneObject>("Counter.prefab"))->GetComponent<StateMachine>();
  for (int hit = 0; hit < 3; ++hit) Mecha().BeInjured(600, 0, "测试", {});
  Advance(0.2f);
  EXPECT_EQ(Battle().GetCurrentFsmState(), "Once");
}

TEST_F(Fighters, KeysRunThePlayerIntoAMonsterWhichHurtsAndPushes) {
  PlayerCtrlKeyboard keyboard(Mecha().Joystick);
  const Ref<AIActor> monster = Monster(100, {0, 0, 5});
  const auto& pushes = Heard<PlayerOnHitEvent>();
  const auto& flicks = Heard<JoyStickUpEvent>();
  EventManager::QueueEvent(PlayerChangeBehaviorEvent(PlayerBehaviorState::Run));
  InputFeed::KeyDown(KeyCode::W);
  ASSERT_TRUE(PlayUntil([&] { return keyboard.Update(), !pushes.empty(); }, 2));
  InputFeed::KeyUp(KeyCode::W);
  ASSERT_TRUE(PlayUntil([&] { return keyboard.Update(), pushes.size() == 2; }, 1));
  EXPECT_EQ(Mecha().HP(), 500 - monster->Damage);
  EXPECT_LT(Mecha().GetTransform().Position().z, 4.05f);
  EXPECT_EQ(Mecha().Joystick->Direction(), Vector2::Zero);
  EXPECT_TRUE(flicks.empty());
}

TEST_F(Fighters, AHeldKeySteersAgainWhenTheStickIsBack) {
  PlayerCtrlKeyboard keyboard(Mecha().Joystick);
  InputFeed::KeyDown(KeyCode::UpArrow);
  for (const bool shown : {true, false, true}) {
    Mecha().Joystick->Owner().SetActive(shown);
    Step();
    keyboard.Update();
  }
  EXPECT_EQ(Mecha().Joystick->Direction(), Vector2(0, 1));
  InputFeed::KeyUp(KeyCode::UpArrow);
  Step();
  keyboard.Update();
  EXPECT_EQ(Mecha().Joystick->Direction(), Vector2::Zero);
}

TEST_F(Fighters, TheStickSteersUpToTheWallAndTellsItsRelease) {
  const Ref<FloatingJoystick> stick = Mecha().Joystick;
  const auto& releases = Heard<JoyStickUpEvent>();
  Mecha().BehaviorState = PlayerBehaviorState::Run;
  const Vector2 start = Pointing::PixelOf(*stick, {0.3f, 0.3f});
  Pointing::Press(start);
  Pointing::MoveTo(Pointing::PixelOf(*stick, {0.9f, 0.3f}));
  EXPECT_NEAR(stick->Horizontal(), 1, 1e-4f);
  Advance(3);
  EXPECT_THAT(Mecha().GetTransform().Position(), IsNear({5.05f, 0, 2.5f}, 0.15f));
  Pointing::Release();
  Step();
  ASSERT_EQ(releases.size(), 1u);
  EXPECT_NEAR(releases[0].TouchTime, 3, 0.2f);
  EXPECT_EQ(stick->Direction(), Vector2::Zero);
}

TEST_F(Fighters, AHoldStopsARunAtOnce) {
  Mecha().BehaviorState = PlayerBehaviorState::Run;
  const Vector2 centre = Pointing::PixelOf(*Mecha().Joystick);
  Pointing::Press(centre);
  Pointing::MoveTo(centre + Vector2(0, 200));
  Advance(0.2f);
  EventManager::QueueEvent(PlayerChangeNegativeEvent(PlayerNegativeState::AllAstrict));
  Advance(0.1f);
  const Vector3 place = Mecha().GetTransform().Position();
  ASSERT_GT(place.z, 3);
  Advance(0.5f);
  EXPECT_THAT(Mecha().GetTransform().Position(), IsNear(place));
}

TEST_F(Fighters, RollPointsComeBackAndTheTrailIsLeftBehind) {
  const auto& states = Heard<BattleRushButtonStateEvent>();
  Mecha().SetRollPoint(0);
  Mecha().PlayRollEffect(Vector3::Forward, 0.3f);
  Mecha().DeTouchRollEffect();
  EXPECT_FALSE(Mecha().rollEffect->GetTransform().Parent());
  Advance(2.1f);
  EXPECT_FALSE(Mecha().rollEffect->ActiveSelf());
  ASSERT_EQ(states.size(), 2u);
  EXPECT_TRUE(states[1].IsEnable);
  Mecha().SetRollPoint(5);
  Mecha().isExRoll = true;
  Mecha().SetRollPoint(2);
  EXPECT_EQ(Mecha().RollPoint(), 3);
}

TEST_F(Fighters, BuffStatesAreLayers) {
  const auto& states = Heard<ActorAddStateEvent>();
  const Ref<AIActor> monster = Monster(100);
  using enum ActorBuffType;
  for (const ActorBuffType type : {Null, Burn, Burn}) ExtensionMethods::AddActorBuffState(monster, type);
  ExtensionMethods::RemoveActorBuffState(monster, Burn);
  Step();
  EXPECT_THAT(ExtensionMethods::GetActorBuffTypeList(monster), ElementsAre(Burn));
  ASSERT_EQ(states.size(), 1u);
  EXPECT_EQ(states[0].StateName, "燃烧");
}

TEST_F(Fighters, ANegativeStateEndsWithItsLastTier) {
  NegativeBase poison;
  int ends = 0;
  poison.MaxCount = 2;
  poison.OnEnd = [&] { ++ends; };
  for (const float time : {1, 1, 2, 9}) poison.AddTier(time, 5);
  EXPECT_EQ(poison.Count(), 3);
  Advance(1.1f);
  EXPECT_EQ(poison.Count(), 1);
  Advance(1);
  EXPECT_EQ(ends, 1);
}

TEST_F(Fighters, ScriptsChangeTheRealStats) {
  const float attack = Mecha().BattleProperty.Atk();
  EvaluateLua(R"((function()
    local player = Types.GameHelper.Player
    player.BattleProperty.AtkCalculator:AddValue(Types.FloatType.value, 5)
    player.HP = player.HP + 20
    player:AddDmgImmune()
    return Types.GamePropSystem.Instance:SetDamageFormEnemyType(3, Types.MonsterType.NPC)
  end)())");
  EXPECT_EQ(Mecha().BattleProperty.Atk(), attack + 5);
  EXPECT_EQ(Mecha().HP(), 520);
  EXPECT_EQ(Mecha().DmgImmune, 1);
}

TEST_F(Fighters, ATestScenesMechaIsThePlayerWhileItLives) {
  Sandbox::AddContent({{"Sparring.prefab", Format(R"(
Template: {0}Battle/Player.prefab
Components:
  - PlayerActor: {{bDebug: true}}
  - ActorTest: {{TestParts: [{0}PlayerPart/Armor_Patrol_Body.prefab], Property: {{HP: 7, mAtk: 9}}}}
Children: [{{Name: Partner, Position: [3, 0, 9], Components: [AITest: {{TestAITarget: {0}Battle/Monster.prefab}}]}}]
)",
                                                  Prefabs)}});
  const Ref<PlayerActor> tester =
      Instantiate(Assets::Load<SceneObject>("Sparring.prefab"))->GetComponent<PlayerActor>();
  tester->Init();
  Step();
  EXPECT_EQ(GameHelper::Player(), tester);
  EXPECT_EQ(tester->HP(), 7);
  tester->Owner().DestroyNow();
  EXPECT_EQ(GameHelper::Player().Get(), &Mecha());
}

}  // namespace
