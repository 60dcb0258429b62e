#include "battle/actors/Shields.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffConfig.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/buffs/ChipScript.h"
#include "battle/buffs/PlayerInsideGrowCtrl.h"
#include "battle/buffs/catalogue/Catalogue.h"
#include "battle/buffs/chips/ChipEffects.h"
#include "battle/flow/drops/HoleComponent.h"
#include "battle/weapons/ArmedTest.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/special/EmissionRayCtrl.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/tween/Tweens.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/ChipSystem.h"
#include "game/progress/properties/GamePropSystem.h"
#include "scripting/lua/CallLuaSystem.h"

using namespace engine;
using enum PlayerBehaviorState;
using enum PropNameType;
using testing::IsEmpty;

namespace {

using Stats = std::map<std::string, float>;
constexpr PlayerBehaviorState Running = Run;

float InBattle(PropNameType property) { return GamePropSystem::Prop(property).insideTempValue(); }

// The names of those that differ, in their order.
std::string Differences(const Stats& before, const Stats& after) {
  std::string names;
  for (const auto& [name, value] : before) {
    if (std::abs(after.at(name) - value) > 0.002f) names += (names.empty() ? "" : " ") + name;
  }
  return names;
}

template <class Event>
void Raise(Event event) {
  EventManager::TriggerEvent(std::move(event));
}

void Become(std::initializer_list<PlayerBehaviorState> states) {
  for (const PlayerBehaviorState state : states) Raise(PlayerChangeBehaviorEvent(state));
}

class BuffCatalogue : public ArmedTest {
 protected:
  void Arm(int weaponId) {
    EnterWith(weaponId);
    CallLuaSystem::Instance().Init();
    Mecha().BehaviorTree->SetVariable("RollDistance", 4.0f);
    Mecha().BattleProperty.AtkRate = 10;
    Target = Dummy(TargetPlace);
  }

  static Stats Measure() {
    PlayerActor& mecha = Mecha();
    FireBase& gun = *Gun().Shooter;
    Stats stats = {{"attack", mecha.BattleProperty.Atk()},
                   {"atkRate", mecha.BattleProperty.AtkRate},
                   {"speed", mecha.BattleProperty.MoveSpeed()},
                   {"maxHp", mecha.MaxHp()},
                   {"cure", mecha.CureRate()},
                   {"dashes", mecha.maxRollPoint},
                   {"dashRate", mecha.rollPointSecAddPoint},
                   {"ring", mecha.UIPowerBarCtrl->StartRate()},
                   {"damage", InBattle(pDamageUp)},
                   {"armor", InBattle(pDamageDown)},
                   {"crit", InBattle(pCritRate)},
                   {"critDamage", InBattle(pCritDamage)},
                   {"dodge", InBattle(pMissRate)},
                   {"repel", InBattle(pRepel) + InBattle(Repel)},
                   {"rate", Gun().AttackRate()},
                   {"range", Gun().Property.attackRange()},
                   {"count", gun.GetBulletCount()},
                   {"fan", gun.GetRangeAngle()},
                   {"spread", gun.GetRandomAngleValue()},
                   {"homing", gun.GetPalstance()},
                   {"through", gun.GetThroughCount()},
                   {"shotSpeed", gun.GetInitSpeedValue()}};
    if (const Ref<ShooterSystem> emitter = Gun().Shooter.As<ShooterSystem>()) {
      stats.insert({{"bounce", emitter->ReflexCount},
                    {"eject", emitter->EjectCount},
                    {"ejectRange", emitter->EjectRange},
                    {"blast", emitter->DamageRange},
                    {"size", std::max(emitter->BulletSize, 1.0f)},
                    {"child", emitter->bChildShooter}});
    } else if (const Ref<EmissionRayCtrl> beam = Gun().Shooter.As<EmissionRayCtrl>()) {
      stats.insert({{"bounce", beam->maxReflexCount}, {"width", beam->MaxRayWidth}});
    }
    return stats;
  }

  void Attack(float seconds) {
    Mecha().GetTransform().LookAt(Target->GetTransform().Position());
    Gun().Shooter->GetTransform().SetForward(Mecha().GetTransform().Forward());  // the arm hangs without a tree
    Gun().Shooter->SetTarget(Target->Owner());
    Gun().FireBegin(true, AttackType::NormalAttack);
    Advance(seconds);
    Gun().FireShut();
  }

  // All that buffs react to: a room begins, the mecha is hit, dashes, stops, locks on and shoots.
  void Fight() {
    Raise(EnterRoomEvent());
    Mecha().ForceChangeHp(Mecha().MaxHp() / 2);
    Raise(DamageEvent(1, Mecha(), true, Target->ID, DamgeType::Default, nullptr, nullptr));
    Become({Running, Roll, Idle, Shoot});
    Raise(PlayerPowerFilledEvent());
    Raise(PlayerAttackLockEvent(Target->Owner()));
    Attack(0.7f);
  }

  // Each buff of the list, with the stats that it has changed after a fight, and those that it leaves changed.
  struct Case {
    int Id;
    std::string Changes, Leaves = "";
  };
  void Check(const std::vector<Case>& cases) {
    for (const Case& buff : cases) {
      SCOPED_TRACE(buff.Id);
      const Stats before = Measure();
      BuffSystem::Instance().AddBuff(buff.Id);
      Fight();
      EXPECT_EQ(Differences(before, Measure()), buff.Changes);
      BuffSystem::Instance().RemoveBuff(buff.Id);
      std::ignore = PlayUntil([&] { return Differences(before, Measure()) == buff.Leaves; }, 4);
      EXPECT_EQ(Differences(before, Measure()), buff.Leaves);
      EXPECT_THAT(Logged.TakeErrors(), IsEmpty());
      Raise(BattleClearEvent());
      Target->GetTransform().SetPosition(TargetPlace);
    }
  }

  // What the target loses while the buff is held and `act` runs.
  float DamageWith(int id, const std::function<void()>& act) {
    Target->GetTransform().SetPosition(TargetPlace);
    const float before = Loss(Target);
    BuffSystem::Instance().AddBuff(id);
    act();
    BuffSystem::Instance().RemoveBuff(id);
    return Loss(Target) - before;
  }
  static Shared<Buff> Added(int id, int stacks = 1) {
    const Shared<Buff> buff = Buff::CreateById(id);
    for (int i = 0; i < stacks; ++i) buff->OnAdd();
    return buff;
  }

  static constexpr Vector3 TargetPlace{0, 0, 9};
  Ref<AIActor> Target;
};

TEST_F(BuffCatalogue, EachChangesItsOwnStatsAndGivesThemBack) {
  Arm(Rifle);
  Check({{0, ""},
         {100000, ""},
         {2001, "speed"},
         {2002, "damage"},
         {2003, "dodge"},
         {2004, "crit"},
         {2005, "maxHp"},
         {2006, "dodge"},
         {2007, "armor"},
         {2008, "rate"},
         {2009, "critDamage"},
         {2010, ""},
         {2011, ""},
         {2012, "rate"},
         {2013, ""},
         {2014, "dashRate"},
         {2015, "dashes"},
         {2016, ""},
         {8001, ""}});
  Check({{3001, ""},
         {3002, ""},
         {3003, "dodge speed"},
         {3004, "rate"},
         {3005, "range"},
         {3006, ""},
         {3008, ""},
         {7, ""}});
  Check({{4010, "count damage fan"},
         {4011, "bounce shotSpeed"},
         {4012, "homing"},
         {4013, "range spread"},
         {4014, "rate", "rate"},
         {4015, ""},
         {4016, ""},
         {4017, "eject"},
         {4018, "eject ejectRange"},
         {4019, "eject"},
         {4020, ""},
         {4021, "rate shotSpeed", "rate shotSpeed"},
         {4022, "count damage fan"}});
  Check({{1, "bounce"},
         {2, "speed"},
         {3, "attack size"},
         {4, ""},
         {5, "atkRate attack rate"},
         {6, "count damage fan"},
         {8, "through"},
         {9, "homing"},
         {11, "attack"},
         {12, "rate"},
         {13, "maxHp"},
         {14, "repel"},
         {15, "attack"},
         {16, "dodge"},
         {17, ""},
         {10001, ""},
         {10002, ""},
         {10003, "armor"},
         {10004, ""},
         {20001, "size through"},
         {20002, "dodge speed"},
         {30001, ""},
         {30002, "count fan"}});

  for (const TypeInfo* kind : Buff::Kinds()) {
    const int id = Buff::Create(*kind)->ID;
    EXPECT_TRUE(id < 0 || Vantrel::Data::LocalData().BuffBaseConfig->CheckKey(id)) << id;
  }
  for (const int id : {10005, 10006, 10007}) EXPECT_THROW(Added(id), std::logic_error);
}

TEST_F(BuffCatalogue, AShieldIsShownAsLongAsItProtects) {
  Arm(Rifle);
  Catalogue::Protect(0);
  EXPECT_FALSE(Mecha().InvincibleShield()->InvincibleEffect);
  Catalogue::Protect(5);
  Advance(0.5f);
  Catalogue::Protect(1);
  Advance(1.5f);
  EXPECT_TRUE(Mecha().Invincible());
  EXPECT_TRUE(Mecha().InvincibleShield()->InvincibleEffect->ActiveSelf());
}

TEST_F(BuffCatalogue, DashesAndHitsSetOffTheirAttacks) {
  Arm(Rifle);
  const auto dashFrom = [&](float z) {
    return [=, this] {
      PlacePlayer({0, 0, z});
      Mecha().GetTransform().SetForward(Vector3::Forward);
      Become({Roll, Idle});
      Advance(2.1f);
    };
  };
  EXPECT_GT(DamageWith(3006, dashFrom(5.5f)), 0);
  EXPECT_GT(DamageWith(3006, dashFrom(5.5f)), 0) << "a second trail";
  EXPECT_EQ(DamageWith(3006, dashFrom(4)), 0);
  EXPECT_GT(DamageWith(3001, dashFrom(5.5f)), 0);
  EXPECT_GT(DamageWith(3008, dashFrom(5.1f)), 0);
  EXPECT_EQ(DamageWith(3008, dashFrom(4.9f)), 0);

  const float speed = Target->BattleProperty.MoveSpeed();
  DamageWith(3002, [&] {
    for (int field = 0; field < 2; ++field) {
      PlacePlayer({0, 0, 7.8f});
      Become({Roll, Idle});
      Advance(0.3f);
      EXPECT_FLOAT_EQ(Target->BattleProperty.MoveSpeed(), speed / 2);
      Advance(2);
      EXPECT_FLOAT_EQ(Target->BattleProperty.MoveSpeed(), speed);
    }
  });

  PlacePlayer({0, 0, 2.5f});
  const auto burst = [&] {
    Attack(0.4f);
    Advance(1.2f);
  };
  EXPECT_GT(DamageWith(4015, burst), DamageWith(7, burst) + 1);

  Random::Replace([] { return 0.0; });  // every hit is critical
  const Ref<ShooterSystem> missiles = Mecha().buffShooters[1]->GetComponent<ShooterSystem>();
  DamageWith(4020, [&] {
    Raise(BulletHitEnemyEvent(Target, true, nullptr));
    for (int crit = 0; crit < 2; ++crit)
      Raise(DamageEvent(1, Target, false, Mecha().ID, DamgeType::Crit, nullptr, nullptr));
    EXPECT_GE(CountOf("PlayerMissile"), 4);
    Advance(0.1f);
    EXPECT_EQ(missiles->Count, 1);
  });
  DamageWith(4019, [&] {
    Gun().Shooter.As<ShooterSystem>()->ConsecutiveCount = 1;
    GamePropSystem::Prop(pCritRate).InsideTempCalculator.AddValue(FloatType::value, 100);
    Attack(0.1f);
    EXPECT_TRUE(PlayUntil([] { return CountOf("PlayerBolt") == 2; }, 1));
  });
  BuffSystem::Instance().AddBuff(2013);
  burst();
  EXPECT_TRUE(!Target || Target->bOnDead());
}

TEST_F(BuffCatalogue, StacksTimersAndShieldsKeepTheirRules) {
  Arm(Rifle);
  const Stats before = Measure();
  const float reach = Gun().Property.attackRange();
  const Shared<Buff> range = Added(4013, 2);
  EXPECT_FLOAT_EQ(Gun().Property.attackRange(), reach * 1.44f);
  range->OnRemove(false);
  EXPECT_FLOAT_EQ(Gun().Property.attackRange(), reach * 1.2f);
  range->OnRemove(true);

  const Shared<Buff> alert = Added(2003, 2);
  EXPECT_THAT(Logged.TakeErrors(), testing::ElementsAre("此Buff {红色警戒} 不可叠加！ 现已重复获得！"));
  Raise(PlayerHPChangeEvent(10, 100));
  EXPECT_FLOAT_EQ(InBattle(pMissRate), 40);
  alert->OnRemove(false);

  // The first dash's timer ends the second one's boost, even when the buff's object is gone.
  Shared<Buff> ghost = Added(3003);
  Become({Roll, Idle});
  Advance(1);
  Become({Roll, Idle});
  ghost->OnRemove(true);
  ghost = nullptr;
  Advance(0.9f);
  EXPECT_FLOAT_EQ(InBattle(pMissRate), 50);
  Advance(0.2f);
  EXPECT_EQ(Differences(before, Measure()), "");

  for (const int id : {12, 4021}) {
    const Shared<Buff> twice = Added(id, 2);
    for (int room = 0; room < 2; ++room) Raise(EnterRoomEvent());
    Raise(RoomClearEvent());
    twice->OnRemove(false);
    EXPECT_EQ(Differences(before, Measure()), "") << id;
  }

  const Shared<Buff> sturdy = Added(2005);
  Mecha().bClearRoom = false;
  Mecha().ForceChangeHp(5);
  sturdy->OnRemove(true);
  EXPECT_EQ(Mecha().HP(), 1);

  Mecha().ForceChangeHp(100);
  const Shared<Buff> shield = Added(2011);
  Mecha().DirectDamage(30, {}, Target->ID, AttackType::NormalAttack, "");
  Advance(3.2f);
  EXPECT_EQ(Mecha().HP(), 100);
  EXPECT_FALSE(Mecha().Invincible());
  shield->OnAdd();
  Advance(15);
  EXPECT_FALSE(Mecha().Invincible()) << "the first one's cycle goes on beside the second's";
}

TEST_F(BuffCatalogue, TheBeamsBuffsRewardStandingStill) {
  Arm(Laser);
  Check({{5013, "through"},
         {5014, "bounce"},
         {5015, "damage width"},
         {5016, ""},
         {5020, ""},
         {5021, "damage"},
         {5022, ""},
         {5023, "damage width"},
         {5024, "repel"},
         {5025, "bounce"},
         {5026, ""}});
  const Stats before = Measure();
  Advance(2);
  EXPECT_EQ(Differences(before, Measure()), "") << "no timer outlives its buff";

  DamageWith(5023, [&] {
    Become({Idle});
    Advance(5);
    Become({Running});
    EXPECT_NEAR(InBattle(pCritRate), 60, 0.01f);
    EXPECT_NEAR(InBattle(pDamageUp), before.at("damage") + 50, 0.01f);
    Become({Idle});
    EXPECT_EQ(Differences(before, Measure()), "");
  });
  const auto stand = [&] {
    PlacePlayer({0, 0, 5});
    Become({Running, Idle});
    Advance(3.5f);
  };
  EXPECT_GT(DamageWith(5016, stand), 0);
  EXPECT_EQ(CountOf("RayDevice"), 0);
  DamageWith(5026, stand);
  EXPECT_GT(Target->GetTransform().Position().z, TargetPlace.z + 0.1f);
}

TEST_F(BuffCatalogue, TheCannonsBuffsShapeItsBlasts) {
  Arm(Cannon);
  Check({{6016, "blast size"},
         {6017, "blast damage size"},
         {6018, "damage shotSpeed"},
         {6019, "child shotSpeed"},
         {6020, "damage range"},
         {6021, "damage shotSpeed"},
         {6022, ""},
         {6023, ""},
         {6024, ""},
         {6025, ""},
         {6026, ""},
         {6027, ""}});
  Advance(1.5f);
  Random::Replace([] { return 0.5; });  // no hit is critical
  const auto shell = [&] {
    Attack(0.1f);
    Advance(2);
  };
  const float plain = DamageWith(7, shell);
  EXPECT_GT(DamageWith(6025, shell), plain * 1.2f);
  EXPECT_GT(DamageWith(6019, shell), plain * 1.2f);
  EXPECT_GT(DamageWith(6023,
                       [&] {
                         Mecha().GetTransform().SetForward(Vector3::Forward);
                         Raise(RangeAttackMissAIEvent({0, 0, 6}, nullptr));
                         Advance(0.5f);
                       }),
            0);

  Buff::Config().artilleryBuff.pressBomb.randomValue = 1;
  DamageWith(6022, [&] {
    Raise(BulletHitEnemyEvent(Target, true, nullptr));
    Target->OnHitReAction(Vector3::Forward, 50);
    Advance(0.9f);
    EXPECT_NEAR(Target->GetTransform().Position().z, TargetPlace.z, 0.01f);
    Advance(0.2f);
    EXPECT_FALSE(Target->IsSelfStatic());

    const auto leap = [this](float height) {
      Target->GetTransform().SetPosition(Target->GetTransform().Position().WithY(height));
    };
    Tweens::Between(1, 0, 0.3f, leap, Target);
    Step();
    Raise(BulletHitEnemyEvent(Target, true, nullptr));
    Advance(1.1f);
    EXPECT_NEAR(Target->GetTransform().Position().y, 0, 0.01f) << "it hangs in the air";

    Target->SetCloaking(true);
    Raise(BulletHitEnemyEvent(Target, true, nullptr));
    EXPECT_FALSE(Target->IsSelfStatic()) << "it is on its way to its mark";
    Target->SetCloaking(false);
    Target->Owner().SetActive(false);
    Raise(BulletHitEnemyEvent(Target, true, nullptr));
    EXPECT_FALSE(Target->IsSelfStatic()) << "it has left the field";
    Target->Owner().SetActive(true);
  });
  DamageWith(6026, [] {
    for (const int count : {1, 3, 1}) {
      Raise(FireBeginEvent());
      EXPECT_EQ(Gun().Shooter->GetBulletCount(), count);
    }
  });
}

TEST_F(BuffCatalogue, TheFlamesScriptedBuffsHurtAndLeaveNothingBehind) {
  Arm(Flamer);
  for (const auto& [id, device] : {std::pair{7001, "IceBlade"}, {7002, "BlizzardDevice"}, {7004, "ColorBlock"}}) {
    PlacePlayer({0, 0, 7});
    EXPECT_GT(DamageWith(id, [&] { Advance(1.5f); }), 0) << id;
    Advance(0.2f);
    EXPECT_EQ(CountOf(device), 0) << id;
  }
  const auto spray = [&] { Attack(3); };
  PlacePlayer({0, 0, 5});
  EXPECT_GT(DamageWith(7003, spray), DamageWith(7, spray) + Mecha().BattleProperty.Atk());

  EXPECT_GT(DamageWith(7005,
                       [&] {
                         PlacePlayer({0, 0, 7.8f});
                         Become({Roll, Idle});
                         Advance(0.5f);
                       }),
            0);
  Advance(5);
  EXPECT_GT(DamageWith(7006,
                       [&] {
                         ASSERT_TRUE(PlayUntil([] { return !!Scenes::FindFirst<HoleItem>(); }));
                         Advance(1);
                         if (const Ref<HoleItem> core = Scenes::FindFirst<HoleItem>())
                           PlacePlayer(core->GetTransform().Position().WithY(0));
                         Advance(2);
                       }),
            0);
  EXPECT_THAT(Actors().holeManager->holeList, IsEmpty());
}

TEST_F(BuffCatalogue, AllAtOnceLeaveNothingInThePlayersPropertiesAfterTheBattle) {
  MechaActs = true;
  EnterEmptyRoom();
  CallLuaSystem::Instance().Init();
  Target = Dummy(TargetPlace);
  const auto properties = [] {
    Stats stats;
    for (const PropNameType type : {pDamageUp, pDamageDown, pCritRate, pCritDamage, pMissRate, pRepel}) {
      stats[std::to_string(static_cast<int>(type))] = InBattle(type);
    }
    return stats;
  };
  const Stats before = properties();
  for (const auto& row : *Vantrel::Data::LocalData().BuffBaseConfig) {
    const bool needsFlame = row->Id == 7004, kills = row->Id == 2013;
    if (row->BaseWeight > 0 && !needsFlame && !kills) BuffSystem::Instance().AddBuff(row->Id);
  }
  Target->Property.MaxHP = Target->BattleProperty.HP = 1e7f;
  Advance(2.5f);
  Fight();
  EXPECT_NE(Differences(before, properties()), "");
  Battle().BattleClear();
  Advance(3);
  EXPECT_EQ(Differences(before, properties()), "");
  FloatCalculator& layer = GamePropSystem::Prop(pDamageUp).InsideTempCalculator;
  const int firstFreeId = layer.AddValue(FloatType::value, 0);
  EXPECT_EQ(firstFreeId, 1) << "modifiers that cancel each other are left";
  layer.RemoveValue(firstFreeId);
}

TEST_F(BuffCatalogue, ChipsActFromTheFirstRoomUntilTheBattleIsCleared) {
  Arm(Rifle);
  Raise(BattleClearEvent());
  const auto rewritten = [](Ref<Actor> victim, int from) {
    float damage = 100;
    Raise(FixDamageEvent(100, victim, victim == &Mecha(), from, DamgeType::Default,
                         [&](float value) { damage = value; }, nullptr, {}));
    return damage;
  };
  const Ref<AIActor> elite = PlaceMonster({3, 0, 9}, Guard);
  const auto measure = [&] {
    Stats stats = Measure();
    stats.insert({{"taken", rewritten(Mecha(), Target->ID)},
                  {"onNormal", rewritten(Target, Mecha().ID)},
                  {"onElite", rewritten(elite, Mecha().ID)}});
    return stats;
  };
  const Stats before = measure();

  for (const int id : {300001, 300002, 300003, 300004, 300005}) InitChipCustom(ChipSystem::Instance(), id, 0, 0);
  Raise(EnterRoomEvent());
  EXPECT_EQ(Differences(before, measure()), "dashRate ring taken");
  EXPECT_FLOAT_EQ(measure().at("taken"), 96);
  const auto& running = Battle().ChipsList;
  const auto sekiro = std::ranges::find_if(running, [](auto& chip) { return chip->GetType().Name == "ChipSekiro"; });
  ASSERT_NE(sekiro, running.end());
  EXPECT_EQ(dynamic_cast<ChipSekiro&>(**sekiro).bEBattleRDRRConfig->mCount, 1);
  Raise(BattleClearEvent());

  ChipBuffEffectConfig& chips = *StaticDataUtils::Instance()->ChipBuffEffectConfig;
  const std::tuple<Shared<ChipBuffEffectBase>, std::string, Stats> cases[] = {
      {chips.ChipGiantKiller, "2|0.5", {{"onNormal", 50}, {"onElite", 200}}},
      {chips.ChipGroundSlaughter, "1.5", {{"onNormal", 150}}},
      {chips.ChipEnergyIncrease, "no number", {{"onNormal", 0}, {"onElite", 0}}},
      {chips.ChipHeavyShot, "2", {{"onNormal", 200}, {"onElite", 200}}},
      {chips.ChipSwiftShot, "1|1", {{"rate", before.at("rate") * 2}}},
      {chips.ChipLifeCell, "0.5", {{"cure", 1.5f}}},
      {chips.ChipAssassinsCreed, "1|0.5|0.5", {{"speed", before.at("speed") * 1.5f}}}};
  const Ref<SceneObject> cover = SceneObject::Create("Cover");
  cover->SetTag("Collider");
  cover->GetTransform().SetPosition({1.3f, 0, 2.5f});
  cover->AddComponent<BoxCollider>()->SetCenter({0, 1, 0});
  for (auto [chip, parameters, expected] : cases) {
    expected.insert(before.begin(), before.end());
    for (int start = 0; start < 2; ++start) chip->InitChip(parameters);
    Raise(EnterRoomEvent());
    Advance(0.2f);
    EXPECT_EQ(Differences(expected, measure()), "") << parameters;
    Raise(BattleClearEvent());
    EXPECT_EQ(Differences(before, measure()), "") << parameters;
  }

  const int experience = PlayerInsideGrowCtrl::Instance().iGrowExp;
  chips.ChipGeneFactor->InitChip("3");
  Raise(EnterRoomEvent());
  for (int room = 0; room < 2; ++room) Raise(EnemyAISpawnEvent());
  EXPECT_EQ(PlayerInsideGrowCtrl::Instance().iGrowExp, experience + 3);

  ChapterSystem::Instance().curChapter()->levelOrderData->at(3).levelType = LevelType::Boss;
  Mecha().ForceChangeHp(40);
  chips.ChipCrazyDiamond->InitChip("0.5");
  for (const int room : {1, 2, 3}) {
    Battle().CurRoundNum = room;
    Raise(EnterRoomEvent());
    EXPECT_EQ(Mecha().HP(), room == 3 ? 60 : 40) << room;
  }
  Raise(BattleClearEvent());

  Battle().CurRoundNum = 2;
  chips.ChipLifeCell->InitChip("0.5");
  Raise(EnterRoomEvent());
  EXPECT_EQ(Mecha().CureRate(), 1);
}

TEST_F(BuffCatalogue, ARingWithAHeadStartIsFullEarlier) {
  Arm(Rifle);
  UIPowerBarCtrl& ring = *Mecha().UIPowerBarCtrl;
  const float usual = 1 / ring.PowerBarFillSpeed();
  InitChipCustom(ChipSystem::Instance(), 300013, 0, 0);  // a fifth of the ring
  Raise(EnterRoomEvent());
  ring.ResetPowerBar();
  ring.PlayerChangeBehaviorHandler(PlayerChangeBehaviorEvent(PlayerBehaviorState::Run));
  Advance(usual * 0.75f);
  EXPECT_FALSE(ring.bFilled);
  Advance(usual * 0.1f);
  EXPECT_TRUE(ring.bFilled);
  Raise(BattleClearEvent());
  EXPECT_EQ(1 / ring.PowerBarFillSpeed(), usual);
}

TEST_F(BuffCatalogue, ChipsOfOneKindActTogetherAndTheStrongestArmorDecides) {
  Arm(Rifle);
  const Stats before = Measure();
  std::vector<std::pair<int, int>> chips = {{300001, 0}, {300011, 3}, {300002, 0},
                                            {300002, 3}, {300003, 0}, {300003, 3}};
  for (int order = 0; order < 2; ++order) {
    Battle().ChipsList.clear();
    for (const auto& [id, star] : chips) InitChipCustom(ChipSystem::Instance(), id, star, 0);
    std::ranges::reverse(chips);
    Raise(EnterRoomEvent());
    const Stats after = Measure();
    EXPECT_FLOAT_EQ(after.at("ring") - before.at("ring"), 0.1f + 0.175f);
    EXPECT_FLOAT_EQ(after.at("dashRate") / before.at("dashRate"), 1.08f * 1.14f);
    float taken = 0;
    Raise(FixDamageEvent(100, &Mecha(), true, Target->ID, DamgeType::Default, [&](float value) { taken = value; },
                         nullptr, {}));
    EXPECT_FLOAT_EQ(taken, 89);
    Raise(BattleClearEvent());
    EXPECT_EQ(Differences(before, Measure()), "");
  }
}

}  // namespace
