#include "battle/weapons/ArmedTest.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/special/AnnulusAtkSystem.h"
#include "battle/weapons/special/BeamParts.h"
#include "battle/weapons/special/DanmakuBase.h"
#include "battle/weapons/special/DeceitfulThunder.h"
#include "battle/weapons/special/EmissionEffectCtrl.h"
#include "battle/weapons/special/EmissionRayCtrl.h"
#include "battle/weapons/special/FlameParticleManager.h"
#include "battle/weapons/special/FlameSpraySystem.h"
#include "battle/weapons/special/MeleeAtkSystem.h"
#include "data/config/GameBaseData.h"
#include "engine/effects/LineRenderer.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/pool/ObjectPool.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "support/ScriptContent.h"

using namespace engine;
using testing::_, testing::AllOf, testing::ElementsAre, testing::FieldsAre, testing::FloatNear, testing::Ge,
    testing::HasSubstr, testing::Le, testing::UnorderedElementsAre;

namespace {

Ref<SceneObject> Shipped(const std::string& name) {
  return Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/" + name + ".prefab");
}

// Counts the hits on an object of the enemy's kind.
struct HitCounter : Component, IHit {
  int Hits = 0;
  void OnHit(Ref<SceneObject>, const DamageTagList&) override { ++Hits; }
};

Ref<HitCounter> Counter(Vector3 position) {
  const Ref<SceneObject> object = SceneObject::Create("Counter");
  object->SetTag("Enemy");
  object->GetTransform().SetPosition(position.WithY(1));
  object->AddComponent<CapsuleCollider>()->SetHeight(2);
  return object->AddComponent<HitCounter>();
}

// The shipped weapon's system, off the mecha's arm and level.
template <class T>
T& Mounted(Weapon& weapon, Vector3 position, float yaw = 0) {
  Transform& mount = weapon.Shooter->GetTransform();
  mount.SetParent(nullptr);
  mount.SetPosition(position.WithY(1));
  mount.SetEulerAngles({0, yaw, 0});
  return *weapon.Shooter.As<T>();
}

class Beam : public ArmedTest {
 protected:
  EmissionRayCtrl& Aim(float yaw) {
    EnterWith(Laser);
    return Mounted<EmissionRayCtrl>(Gun(), Mecha().GetTransform().Position(), yaw);
  }
  static void Fire(EmissionRayCtrl& beam) { beam.FireBegin(Mecha().ID, AttackType::NormalAttack); }
};

TEST_F(Beam, HitsTheFirstTargetAtItsIntervalAndAllOfThemWhenItPierces) {
  EmissionRayCtrl& beam = Aim(0);
  const Ref<HitCounter> near = Counter({0, 0, 6}), far = Counter({0, 0, 9}), aside = Counter({2, 0, 6});
  Fire(beam);
  Advance(1);
  EXPECT_THAT(near->Hits, AllOf(Ge(5), Le(6)));
  EXPECT_EQ(far->Hits, 0);
  EXPECT_THAT(beam.LineList[0]->GetPoint(1), IsNear({0, beam.RayHight, 5.5f}, 0.1f));

  beam.SetThroughCount(1);
  Advance(0.1f);
  EXPECT_EQ(far->Hits, 1);
  EXPECT_EQ(aside->Hits, 0);
}

TEST_F(Beam, HurtsAMonsterThroughTheWeapon) {
  Aim(0);
  const Ref<AIActor> monster = Dummy({0, 0, 6});
  Gun().FireBegin(true, AttackType::NormalAttack);
  Advance(1);
  Gun().FireShut();
  Advance(0.2f);
  const float loss = Loss(monster);
  EXPECT_GT(loss, 0);
  Advance(1);
  EXPECT_EQ(Loss(monster), loss);
  EXPECT_EQ(CountOf("Segment") + CountOf("Flare"), 0);
}

TEST_F(Beam, ReflectsWithLessDamageAndParksTheSegmentsItNoLongerNeeds) {
  EmissionRayCtrl& beam = Aim(70);
  Hub().GameBaseData->BattleConfig.reflexForctor = 0.2f;
  Hub().GameBaseData->BattleConfig.reflexMaxForctor = 0.5f;
  beam.SetDamage(1001, 0, 0, 0);
  beam.AddReflexCount(4);
  for (const int through : {0, 1}) {
    beam.SetThroughCount(through);
    Fire(beam);
    beam.SetDamage(1001, 0, 0, 0);
    Step();
    std::vector<int> damages;
    for (const auto& line : beam.LineList) damages.push_back(line->GetComponent<EmissionRay>()->Damage);
    EXPECT_THAT(damages, ElementsAre(1001, 800, 640, 512, 500));
    beam.FireShut();
  }

  beam.SetThroughCount(0);
  Fire(beam);
  Counter(beam.GetTransform().Position() + beam.GetTransform().Forward() * 2);
  Step(2);
  EXPECT_EQ(CountOf("Segment"), 1);
}

TEST_F(Beam, FadesAfterItsIntervalsAndThenCoolsDown) {
  EmissionRayCtrl& beam = Aim(0);
  beam.hitCount = 3;
  beam.CD = 1;
  int shuts = 0;
  Holdings held;
  held.Listen<EmissionShutEvent>([&](const EmissionShutEvent& event) { shuts += event.tar == &beam.Owner(); });
  Fire(beam);
  Advance(beam.LifeTime() - 0.05f);
  EXPECT_EQ(beam.LifeSate, EmissionLifeSate::Keep);
  Advance(0.5f);
  EXPECT_EQ(shuts, 1);
  Fire(beam);
  EXPECT_EQ(beam.State, FireState::Off);
  Advance(1);
  Fire(beam);
  EXPECT_EQ(beam.State, FireState::On);
}

TEST_F(Beam, WarnsUpToTheWallForAWhile) {
  EmissionRayCtrl& beam = Aim(90);
  beam.WarningPrefab = Shipped("Effect/AIWarningLine");
  beam.BeginWarn();
  EXPECT_THAT(beam.WarnInstance->GetPoint(1), IsNear({5.5f, 1, 2.5f}, 0.2f));
  Advance(beam.WarningContinueTime + 0.1f);
  EXPECT_EQ(CountOf("AIWarningLine"), 0);
}

using Flame = ArmedTest;

TEST_F(Flame, HitsAllInItsFanOncePerPassAlsoAfterManyRestarts) {
  EnterWith(Flamer);
  FlameSpraySystem& flame = Mounted<FlameSpraySystem>(Gun(), {0, 0, 5});
  const Ref<HitCounter> ahead = Counter({0, 0, 8}), edge = Counter({1.5f, 0, 9}), beyond = Counter({0, 0, 11.5f});
  const Ref<AIActor> monster = Dummy({-1, 0, 8});
  for (int round = 0; round < 3; ++round) {
    Gun().FireBegin(true, AttackType::NormalAttack);
    Advance(0.5f);
    ahead->Hits = edge->Hits = 0;
    Advance(5 * flame.DamageCD());
    EXPECT_THAT(ahead->Hits, AllOf(Ge(4), Le(5)));
    EXPECT_EQ(edge->Hits, ahead->Hits);
    Gun().FireShut();
    Step(2);
    EXPECT_EQ(CountOf("DetectorBox") + CountOf("FlameFan") + CountOf("Dynamic PathNode"), 0);
  }
  EXPECT_EQ(beyond->Hits, 0);
  EXPECT_GT(Loss(monster), 0);

  flame.FireBegin(0, AttackType::Other);
  flame.Owner().Destroy();
  Step(3);
  EXPECT_EQ(CountOf("DetectorBox"), 0);
}

using FlameParts = GameTest;

TEST_F(FlameParts, BoxesCoverTheFanFromTheMuzzleOutwards) {
  DynamicRangeDetector& detector = *SceneObject::Create("Detector")->AddComponent<DynamicRangeDetector>();
  const auto box = [](float width, float centre) {
    return FieldsAre(FloatNear(width, 0.002f), _, _, FloatNear(centre, 0.002f));
  };
  detector.InitConfig({"", 90, 1, 10, 1, 3, 2});
  detector.InitTriggerConfig();
  EXPECT_THAT(detector.TriggerConfigList, ElementsAre(box(6.071f, 2.012f), box(12.142f, 4.036f), box(18.213f, 6.059f),
                                                      box(14.142f, 7.803f), box(10.420f, 9.268f)));
  detector.InitConfig({"", 90, 1, 10, 1, 1, 0});
  detector.InitTriggerConfig();
  EXPECT_THAT(detector.TriggerConfigList, ElementsAre(box(14.142f, 4.036f)));
}

TEST_F(FlameParts, UnitsShareTheFansAngle) {
  FlameParticleManager& fan = *Instantiate(Shipped("Flame/FlameFan"))->GetComponent<FlameParticleManager>();
  fan.OriginUnitAngle = 30;
  using Units = std::vector<std::pair<int, int>>;  // angle and yaw
  for (const auto& [angle, expected] : {std::pair{90.f, Units{{30, 0}, {30, 30}, {30, 330}}},
                                        {60.f, Units{{30, 15}, {30, 345}}},
                                        {100.f, Units{{40, 0}, {30, 35}, {30, 325}}},
                                        {20.f, Units{{20, 0}}}}) {
    fan.CreatRangeFire(angle, fan.OriginUnitRadius);
    Units units;
    for (const Ref<Transform>& unit : fan.Root_Vfx->Children()) {
      units.emplace_back(RoundHalfEven(unit->LocalScale().x * 30), RoundHalfEven(unit->LocalEulerAngles().y));
    }
    EXPECT_EQ(units, expected) << angle;
  }
}

class MonsterAttack : public ArmedTest {
 protected:
  void SetUp() override {
    ArmedTest::SetUp();
    Enter();
    Monster = Dummy({0, 0, 8});
    Monster->BattleProperty.SetAtk(20);
    Advance(0.1f);
    HpBefore = Mecha().HP();
  }
  Ref<SceneObject> Part(Vector3 position) const {
    const Ref<SceneObject> part = SceneObject::Create("Part", Monster->GetTransform());
    part->GetTransform().SetPosition(position);
    return part;
  }
  bool IsHurt() const { return Mecha().HP() < HpBefore; }

  Ref<AIActor> Monster;
  float HpBefore = 0;
};

TEST_F(MonsterAttack, AMeleeVolumeHurtsThePlayerWhoEntersIt) {
  const Ref<SceneObject> claw = Part({0, 1, 6});
  claw->AddComponent<CapsuleCollider>()->SetTrigger(true);
  const Ref<MeleeAtkSystem> melee = claw->AddComponent<MeleeAtkSystem>();
  Advance(0.2f);
  EXPECT_EQ(melee->Damage, 20);
  EXPECT_FALSE(IsHurt());
  PlacePlayer({0, 0, 6});
  Advance(0.2f);
  EXPECT_TRUE(IsHurt());
}

TEST_F(MonsterAttack, ARingHurtsOnlyWhileItsBandCoversThePlayer) {
  const Ref<SceneObject> ring = Part({0, 0, 7.5f});
  ring->SetTag("Emission");
  ring->AddComponent<AnnulusAtkSystem>([](AnnulusAtkSystem& system) {
    system.actorId = Crawler;
    system.curve = Curve::Linear(0, 0, 1, 1);
    system.lifeTime = system.width = 2;
    system.startRadius = 10;
    system.delay = 0.5f;
  });
  Advance(1.2f);
  EXPECT_FALSE(IsHurt());
  Advance(0.4f);
  EXPECT_TRUE(IsHurt());
}

TEST_F(MonsterAttack, ALanceHurtsAlongItsLine) {
  const Ref<EmissionEffectCtrl> lance = Part({0, 1, 7})->AddComponent<EmissionEffectCtrl>();
  lance->Prefab = SceneObject::CreateTemplate("Lance");
  lance->GetTransform().SetForward(Vector3::Right);
  lance->FireBegin(0, AttackType::Other);
  Advance(0.2f);
  EXPECT_FALSE(IsHurt());
  lance->GetTransform().SetForward(Vector3::Back);
  Advance(0.2f);
  EXPECT_TRUE(IsHurt());
}

TEST_F(MonsterAttack, AMineWarnsBeforeItStrikes) {
  const Ref<SceneObject> object = SceneObject::Create("Mine");
  object->GetTransform().SetPosition(Mecha().GetTransform().Position());
  object->AddComponent<CapsuleCollider>();
  const Ref<DeceitfulThunder> mine = object->AddComponent<DeceitfulThunder>();
  Advance(0.2f);
  EXPECT_FALSE(mine->isOnWarning);
  mine->Init(Monster->ID);
  Advance(0.9f);
  EXPECT_FALSE(IsHurt());
  Advance(0.4f);
  EXPECT_TRUE(IsHurt());
  EXPECT_FALSE(object);
}

class Curtain : public ArmedTest {
 protected:
  void SetUp() override {
    ArmedTest::SetUp();
    Enter();
    PlacePlayer({5, 0, 1});
  }
  static DanmakuBase& Scripted(const std::string& body) {
    AddQuorlScripts({{"Test.lua", "start, step = require('Curtain')(function() return this end, function(call) " +
                                      body + " end)"}});
    const Ref<SceneObject> object = SceneObject::Create("Pattern");
    object->GetTransform().SetPosition({0, 1, 12});
    return *object->AddComponent<DanmakuBase>([](DanmakuBase& pattern) { pattern.quorlName = "Test.lua"; });
  }
  static Ref<SceneObject> Spawn(const std::string& name) {
    const Ref<SceneObject> pattern =
        ObjectPool::Instance().GetObj(Hub().GameBaseData->GetPoolPrefabByName(name), nullptr);
    pattern->GetTransform().SetPosition({0, 1, 12});
    pattern->GetTransform().SetForward(Vector3::Back);
    return pattern;
  }
  static int Pellets() { return CountOf("CurtainPellet"); }
};

TEST_F(Curtain, ARingCarriesTheMonstersScaledAttack) {
  ChapterSystem::MapMonsterIdToData.At(10007).atk = 20;
  LevelOrderResData room = ChapterSystem::Instance().GetCurrentChapterLevelOrderData(1);
  room.monsterAtkPercent = 150;
  ChapterSystem::Instance().SetCurrentChapterLevelOrderData(1, room);
  Scripted("call('setDamage', {factor = 1.5}) call('emitCircle', {name = 'CurtainPellet', rot = 45}) call('kill')")
      .FireBegin(0, AttackType::Other);
  Advance(0.2f);
  std::vector<int> yaws;
  for (const Ref<Bullet>& bullet : Scenes::FindAll<Bullet>()) {
    EXPECT_EQ(bullet->Damage, 45);
    yaws.push_back(RoundHalfEven(bullet->GetTransform().EulerAngles().y));
  }
  EXPECT_THAT(yaws, UnorderedElementsAre(0, 45, 90, 135, 180, 225, 270, 315));
  EXPECT_EQ(CountOf("Pattern"), 0);
}

TEST_F(Curtain, AShutOrRestartedScriptLeavesNoWaitBehind) {
  DanmakuBase& pattern = Scripted("while true do call('wait', 0.5) call('emit', {name = 'CurtainPellet'}) end");
  pattern.FireBegin(0, AttackType::Other);
  Advance(0.3f);
  pattern.FireShut();
  pattern.FireBegin(0, AttackType::Other);
  pattern.FireBegin(0, AttackType::Other);
  Advance(0.4f);
  EXPECT_EQ(Pellets(), 0);
  Advance(0.3f);
  EXPECT_EQ(Pellets(), 1);
  ObjectPool::Instance().RecycleObj(pattern.Owner());
  Advance(0.6f);
  EXPECT_EQ(Pellets(), 1);
}

TEST_F(Curtain, ARingWithoutAStepIsRefused) {
  Scripted("call('emitCircle', {name = 'CurtainPellet', rot = 0})").FireBegin(0, AttackType::Other);
  Step(3);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("positive \"rot\"")));
  EXPECT_EQ(Pellets(), 0);
}

TEST_F(Curtain, OneMadeWhileTheRoomLoadsStartsAtItsNextUse) {
  Battle().SetFsmState(FSMBattleState::LevelLoading);
  const Ref<SceneObject> spiral = Spawn("Spiral");
  Battle().SetFsmState(FSMBattleState::LevelLoadEnd);
  Advance(0.5f);
  EXPECT_EQ(Pellets(), 0);
  ObjectPool::Instance().RecycleObj(spiral);
  EXPECT_EQ(Spawn("Spiral"), spiral);
  Advance(1);
  EXPECT_GT(Pellets(), 10);
  EXPECT_TRUE(PlayUntil([&] { return !spiral->ActiveSelf(); }));
}

TEST_F(Curtain, APairHurtsBetweenItsPelletsAndEndsEmpty) {
  PlacePlayer({0, 0, 4});
  const float before = Mecha().HP();
  const Ref<SceneObject> pair = Spawn("Pair");
  EXPECT_TRUE(PlayUntil([&] { return !pair->ActiveSelf(); }));
  EXPECT_LT(Mecha().HP(), before);
  EXPECT_EQ(pair->GetTransform().ChildCount(), 0);
}

}  // namespace
