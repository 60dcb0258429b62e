// Emitters and their bullets against real monsters, in a room 11 wide and 22 long.
#include "battle/objects/traps/TrapSystem.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Summoned.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/WeaponParts.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "battle/weapons/bullets/BulletHitManager.h"
#include "battle/weapons/bullets/CurvedBullets.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scenes.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/Staging.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/pool/ObjectPool.h"
#include "support/BattleTest.h"

using namespace engine;
using testing::Contains, testing::Each, testing::ElementsAre, testing::FloatEq, testing::FloatNear, testing::HasSubstr,
    testing::IsEmpty, testing::IsFalse, testing::IsTrue, testing::Matcher, testing::Not, testing::SizeIs,
    testing::Truly, testing::UnorderedElementsAre, testing::UnorderedElementsAreArray;

namespace {

const std::string Shipped = "Assets/_Assets_HotFix/Prefab/";

class Shooting : public BattleTest {
 protected:
  // It faces up the room, and fires at 10 a second.
  static Ref<ShooterSystem> Emitter(const std::string& fields = "", const std::string& bullet = "PlayerBolt",
                                    Vector3 position = {0, 1, 5}) {
    const Ref<ShooterSystem> emitter =
        Staged("Components: [ShooterSystem: {" + fields + "}]")->GetComponent<ShooterSystem>();
    emitter->GetTransform().SetPosition(position);
    emitter->BulletPrefab = Assets::Load<SceneObject>(Shipped + "Bullet/" + bullet + ".prefab");
    emitter->mVelocity = 10;
    emitter->Acceleration = 0;
    return emitter;
  }
  static Ref<SceneObject> BoltWith(const std::string& hitFields) {
    return TemplateFrom("Template: " + Shipped + "Bullet/PlayerBolt.prefab\nComponents: [BulletHit: {" + hitFields +
                        "}]");
  }
  static Ref<Bullet> Fire(Ref<ShooterSystem> emitter, int creator = Mecha().ID) {
    emitter->FireShut();
    emitter->FireBegin(creator, AttackType::NormalAttack);
    return emitter->lastBullet ? emitter->lastBullet->GetComponent<Bullet>() : nullptr;
  }
  static std::vector<Ref<Bullet>> Flying() { return Scenes::FindAll<Bullet>(); }

  // One that survives, and whose hits are counted in Hits.
  Ref<AIActor> Target(float x, float z) {
    const Ref<AIActor> monster = PlaceMonster({x, 0, z});
    monster->Property.MaxHP = monster->BattleProperty.HP = 100000;
    monster->onHit.Add([this, index = Hits.size()](float) { ++Hits[index]; });
    Hits.push_back(0);
    return monster;
  }

  std::vector<int> Hits;
  Holdings Held;
};

TEST_F(Shooting, ABulletHurtsTheFirstMonsterAndReturnsToThePool) {
  ObjectPool::Instance().Clear();  // of the pre-cached shots
  const Ref<AIActor> near = Target(0, 9), far = Target(0, 12);
  const Ref<ShooterSystem> gun = Emitter("Damage: 100, DmgName: 测试");
  const Ref<Bullet> bullet = Fire(gun);
  Advance(1);
  EXPECT_THAT(Hits, ElementsAre(1, 0));
  EXPECT_LE(near->BattleProperty.HP, 99900);
  EXPECT_EQ(far->BattleProperty.HP, 100000);
  EXPECT_THAT(Flying(), IsEmpty());
  const std::string label = bullet->Label;
  EXPECT_EQ(Fire(gun), bullet);
  EXPECT_NE(bullet->Label, label);
}

TEST_F(Shooting, AVolleyKeepsItsRhythm) {
  const Ref<ShooterSystem> gun = Emitter("ConsecutiveCount: 3, mConsecutiveDur: 0.2, Count: 2, EachCountDur: 0.04");
  const float start = Time::Now();
  std::vector<int> times;
  const auto note = [&] { times.push_back(RoundHalfUp((Time::Now() - start) * 100)); };
  gun->CreatEvent.Add(note);
  gun->OnFireEnd.Add(note);
  int overs = 0;
  Held.Listen<FireOnceOverEvent>([&](auto&) { ++overs; });
  Fire(gun);
  gun->FireBegin(1, AttackType::Other);
  Advance(1.2f);
  EXPECT_THAT(times, ElementsAre(0, 4, 28, 32, 56, 60, 84));
  EXPECT_EQ(overs, 1);
}

TEST_F(Shooting, AnEmittersMuzzleFlashStaysWithIt) {
  const Ref<ShooterSystem> gun = Emitter();
  const Ref<SceneObject> flash = Staged("Components: [ParticleSystem]");
  flash->GetTransform().SetParent(gun->GetTransform());
  gun->fireEffect = flash;
  for (int volley = 0; volley < 2; ++volley) {
    Fire(gun);
    Advance(2.5f);
    EXPECT_EQ(flash->GetTransform().Parent(), Ref<Transform>(gun->GetTransform()));
  }
}

TEST_F(Shooting, AnEvenSpreadFansOutAndItsBulletsSpareEachOther) {
  Fire(Emitter("Count: 5, AngelRange: 60, bFixedAngel: true"));
  Step(3);
  std::vector<int> yaws;
  for (const Ref<Bullet>& bullet : Flying()) {
    yaws.push_back(RoundHalfUp(DeltaAngle(0, bullet->GetTransform().EulerAngles().y)));
  }
  EXPECT_THAT(yaws, ElementsAre(-30, -15, 0, 15, 30));
}

TEST_F(Shooting, ALoopRunsOnceAndObeysItsShut) {
  const Ref<ShooterSystem> gun = Emitter("bLoop: true, TimeCell: 0.4");
  int shots = 0;
  gun->CreatEvent.Add([&] { ++shots; });
  Fire(gun);
  Advance(0.3f);
  gun->FireBegin(1, AttackType::Other);
  Advance(0.7f);
  gun->FireShut();
  Advance(1);
  EXPECT_EQ(shots, 3);

  gun->SystemLifeTime = 2;
  gun->Delay = 0.5f;
  Fire(gun);
  Advance(3);
  EXPECT_EQ(shots, 6);
  EXPECT_THAT(Logged.TakeInfos(), Contains("loopCount:3"));
}

TEST_F(Shooting, ZeroesInATemplateNeitherHangNorSpoilAPosition) {
  for (const char* fields :
       {"bLoop: true, TimeCell: 0, mConsecutiveDur: 0", "bLoop: true, TimeCell: 0, SystemLifeTime: 1",
        "bLoop: true, Count: 0, ConsecutiveCount: 0", "Palstance: 90, mTargetPos: [0, 0, 9]",
        "TrajectoryType: Parabola, mTargetPos: [0, 0, 5]", "LifeTime: 0, MaxVelocity: 0",
        "TrajectoryType: Parabola, mTargetPos: [0, 0, 9], Gy: 0, heightRange: [0, 0]"}) {
    const Ref<ShooterSystem> gun = Emitter(fields);
    Fire(gun);
    Step(5);
    gun->FireShut();
    EXPECT_THAT(Logged.TakeErrors(), IsEmpty()) << fields;
    EXPECT_LT(Flying().size(), 30u) << fields;
  }
}

TEST_F(Shooting, APiercingBulletIsSpentByTheThirdMonster) {
  for (const float z : {8.f, 10.f, 12.f, 14.f}) Target(0, z);
  const Ref<ShooterSystem> gun = Emitter();
  gun->SetThroughCount(2);
  Fire(gun);
  Advance(1.5f);
  EXPECT_THAT(Hits, ElementsAre(1, 1, 1, 0));
}

TEST_F(Shooting, AWallReflectsItOnceAndDampsItsDamage) {
  const Ref<Bullet> bullet = Fire(Emitter("Direction: [0, 60], ReflexCount: 1, Damage: 100"));
  Advance(0.9f);
  EXPECT_THAT(bullet->GetTransform().Forward(), IsNear(Quaternion::Euler(0, -60, 0) * Vector3::Forward, 0.01f));
  EXPECT_EQ(bullet->Damage, 60);
  Advance(1.3f);
  EXPECT_THAT(Flying(), IsEmpty());
  EXPECT_EQ(bullet->DampingIndex, 0);
}

TEST_F(Shooting, ARicochetGoesOnToTheNextMonsterWeaker) {
  Target(0, 9), Target(2.5f, 9), Target(-4.5f, 9);
  Fire(Emitter("EjectCount: 1, Damage: 100, EjectRange: 6"));
  ASSERT_TRUE(PlayUntil([&] { return Hits[0] > 0; }, 1));
  ASSERT_EQ(Flying().size(), 1u);
  EXPECT_EQ(Flying()[0]->Damage, 60);
  Advance(1.5f);
  EXPECT_THAT(Hits, ElementsAre(1, 1, 0));
}

TEST_F(Shooting, AHomingBulletFindsAMonsterBesideItsWay) {
  Target(3.5f, 13);
  Fire(Emitter("Palstance: 180"));
  Advance(1.5f);
  EXPECT_THAT(Hits, ElementsAre(1));
}

TEST_F(Shooting, ARangeEndsTheFlight) {
  for (const char* range : {"bulletRange: 3.1", "bulletRange: 0.2"}) {
    Fire(Emitter(range));
    Advance(0.4f);
    EXPECT_THAT(Flying(), IsEmpty()) << range;
  }
}

TEST_F(Shooting, AShellFliesOverOneMonsterAndBurstsAmongOthers) {
  Target(0, 7), Target(0, 13), Target(2.2f, 13), Target(-3.5f, 13);
  std::vector<Vector3> landings;
  Held.Listen<AttackHitEvent>([&](const AttackHitEvent& hit) { landings.push_back(hit.hitPos); });
  const Ref<ShooterSystem> mortar = Emitter(
      "TrajectoryType: Parabola, DamageRange: 2, mTargetPos: [0, 0, 13], WarningType: DownPoint", "PlayerShell");
  mortar->BulletPrefab->GetComponent<BulletHit>()->trap = TemplateFrom("Components: [Trap]");
  const Ref<SceneObject> warning = Fire(mortar)->GetComponent<BulletHit>()->WarnEffect;
  EXPECT_THAT(warning->GetTransform().Position(), IsNear({0, 0.2f, 13}, 0.01f));
  Advance(1);
  EXPECT_THAT(Hits, ElementsAre(0, 1, 1, 0));
  EXPECT_THAT(landings, ElementsAre(IsNear({0, 0, 13}, 0.4f)));
  EXPECT_FALSE(warning->ActiveSelf());
  EXPECT_EQ(TrapSystem::Instance().current.size(), 1u);
}

TEST_F(Shooting, AnUnreachableTargetLeavesTheEmitterReady) {
  const Ref<ShooterSystem> mortar = Emitter("TrajectoryType: Parabola, mTargetPos: [0, 0, 20]", "PlayerShell");
  mortar->Acceleration = -10;
  mortar->FireBegin(1, AttackType::Other);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("该加速度配置无法到达目标点")));
  EXPECT_THAT(Flying(), IsEmpty());
  mortar->Acceleration = 0;
  mortar->FireBegin(1, AttackType::Other);
  EXPECT_EQ(Flying().size(), 1u);
}

TEST_F(Shooting, EveryFallingRockLandsOnItsMarkHoweverFast) {
  std::vector<Vector3> landings;
  Held.Listen<AttackHitEvent>([&](const AttackHitEvent& hit) { landings.push_back(hit.hitPos.WithY(0.2f)); });
  const Ref<ShooterSystem> sky = Emitter(
      "TrajectoryType: Fall, Count: 4, fallRange: 2, DamageRange: 1, mTargetPos: [0, 0, 14], WarningType: ampDownPoint",
      "EnemyRock");
  sky->mVelocity = 150;
  Fire(sky, 0);
  std::vector<Matcher<Vector3>> onMarks;
  for (const Ref<Bullet>& rock : Flying()) {
    onMarks.push_back(IsNear(rock->GetComponent<BulletHit>()->WarnEffect->GetTransform().Position(), 0.02f));
  }
  Advance(0.3f);
  EXPECT_EQ(landings.size(), 4u);
  EXPECT_THAT(landings, UnorderedElementsAreArray(onMarks));
  EXPECT_THAT(EffectSystem::Instance().ListEffect(),
              Each(Not(Truly([](Ref<SceneObject> effect) { return effect->Name() == "MoveCircle"; }))));
}

TEST_F(Shooting, ABoomerangReturnsAndTurnsOnlyInItsOwnFlight) {
  const Ref<ShooterSystem> arm = Emitter("TrajectoryType: Boomerang, LifeTime: 6", "EnemyBoomerang");
  const Ref<BoomerangBullet> blade = Fire(arm, 0).As<BoomerangBullet>();
  Advance(0.8f);
  blade->Recycle();
  ASSERT_EQ(Fire(arm, 0), blade);
  Advance(0.8f);
  EXPECT_EQ(blade->moveType, BoomerangBullet::MoveType::Forwarding);
  ASSERT_TRUE(PlayUntil([] { return Flying().empty(); }, 2));
  EXPECT_THAT(blade->GetTransform().Position().WithY(0), IsNear({0, 0, 5}, 0.7f));
}

TEST_F(Shooting, ADelayedExplosionBelongsToItsFlight) {
  Target(0, 7);
  const Ref<ShooterSystem> gun = Emitter("DamageRange: 1, LifeTime: 0.9");
  gun->BulletPrefab = BoltWith("DelayExplodeTime: 1");
  Fire(gun);
  Advance(1);
  EXPECT_THAT(Hits, ElementsAre(0));
  Advance(0.5f);
  EXPECT_THAT(Hits, ElementsAre(1));

  const Ref<Bullet> cutShort = Fire(gun);
  Advance(0.5f);
  ProductSystem::Instance().RemoveAllBullets();
  gun->Direction.y = 30;
  ASSERT_EQ(Fire(gun), cutShort);
  Advance(0.8f);
  EXPECT_THAT(Hits, ElementsAre(1));
  EXPECT_NEAR(cutShort->GetTransform().Position().x, 4, 0.2f);
  EXPECT_TRUE(cutShort->GetComponent<Collider>()->Enabled());

  gun->Direction.y = 0;
  gun->BulletPrefab = BoltWith("BulletType: Missile, DelayExplodeTime: 0.2");
  const Ref<Bullet> missile = Fire(gun);
  Advance(1.5f);
  EXPECT_THAT(Hits, ElementsAre(2));
  EXPECT_FALSE(missile->Owner().ActiveSelf());
}

TEST_F(Shooting, AMissileLingersAndComesBackWhole) {
  Target(0, 7);
  const Ref<ShooterSystem> rack = Emitter("", "PlayerMissile");
  const Ref<Bullet> missile = Fire(rack);
  Advance(1);
  EXPECT_THAT(Hits, ElementsAre(1));
  EXPECT_TRUE(missile->Owner().ActiveSelf() && !ChildOf(missile->Owner(), "Body").ActiveSelf());
  Advance(1.5f);
  ASSERT_EQ(Fire(rack), missile);
  EXPECT_TRUE(ChildOf(missile->Owner(), "Body").ActiveInHierarchy());
  Advance(0.5f);
  EXPECT_THAT(Hits, ElementsAre(2));
}

TEST_F(Shooting, AReturningBulletFliesHomeFromTheWall) {
  const Ref<ShooterSystem> gun = Emitter("Direction: [0, 90]");
  gun->BulletPrefab = BoltWith("BulletType: Back");
  const Ref<Bullet> bullet = Fire(gun);
  Advance(1.5f);
  EXPECT_THAT(Flying(), IsEmpty());
  EXPECT_THAT(bullet->GetTransform().Position(), IsNear({0, 1, 5}, 0.3f));
  EXPECT_FALSE(bullet->GetComponent<BulletHit>()->Ignores(ObjectType::Collider));

  const Ref<ShooterSystem> fast = Emitter("Direction: [0, 90]");
  fast->BulletPrefab = gun->BulletPrefab;
  fast->mVelocity = 30;
  Fire(fast);
  fast->GetTransform().SetPosition({0.3f, 1, 5});
  Advance(0.6f);
  EXPECT_THAT(Flying(), IsEmpty()) << "it has come home between two frames";
}

TEST_F(Shooting, AnUnknownHitSoundDoesNotStopTheHit) {
  Target(0, 7);
  const Ref<ShooterSystem> gun = Emitter();
  gun->BulletPrefab = BoltWith("HitAudio: Nothing");
  Fire(gun);
  Advance(0.5f);
  EXPECT_THAT(Hits, ElementsAre(1));
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
}

TEST_F(Shooting, AChildEmitterFiresAtTheWallNearTheTargetOrAllTheWay) {
  const Ref<ShooterSystem> gun = Emitter("DamageRate: 1.25, Direction: [0, 90], mTargetPos: [4, 0, 5]");
  const Ref<ShooterSystem> child = Emitter("LifeTime: 0.1, TimeCell: 0.2", "EnemyPellet", {0, 1, 20});
  std::vector<float> firedAt;
  child->OnFireEnd.Add([&] { firedAt.push_back(child->GetTransform().Position().x); });
  gun->SetChildShooter(child->Owner(), true, 0.5f);
  gun->SetDamage(100);
  EXPECT_EQ(gun->Damage, 125);
  EXPECT_EQ(child->Damage, 62);
  Fire(gun);
  Advance(1);
  gun->bHitTriggerChild = false;
  gun->bDistanceSplitChild = true;
  Fire(gun);
  Advance(1);
  EXPECT_THAT(firedAt, ElementsAre(FloatNear(5.3f, 0.4f), FloatNear(1.1f, 0.2f)));

  int shots = 0;
  child->CreatEvent.Add([&] { ++shots; });
  child->bLoop = true;
  gun->bDistanceSplitChild = false;
  Fire(gun);
  Advance(2);
  EXPECT_EQ(shots, 3) << "only until its carrier meets the wall";
}

TEST_F(Shooting, EmittersThatAreEachOthersChildrenFireOnce) {
  const Ref<ShooterSystem> gun = Emitter(), other = Emitter("", "EnemyPellet", {3, 1, 5});
  int shots = 0;
  for (const Ref<ShooterSystem>& emitter : {gun, other}) emitter->CreatEvent.Add([&] { ++shots; });
  for (const Ref<ShooterSystem>& child : {gun, other}) {
    gun->SetChildShooter(child->Owner(), false, 1);
    other->SetChildShooter(gun->Owner(), false, 1);
    gun->SetDamage(100);
    Fire(gun);
    EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("without end")));
  }
  EXPECT_EQ(shots, 2);
}

TEST_F(Shooting, ACheckThatParksItsBulletDelaysTheNextOne) {
  const Ref<ShooterSystem> mortar =
      Emitter("TrajectoryType: Parabola, Count: 3, mTargetPos: [0, 0, 10]", "PlayerShell");
  Fire(mortar);
  const std::vector<Ref<Bullet>> shells = Flying();
  ASSERT_TRUE(PlayUntil([] { return Flying().size() < 3; }, 1));
  EXPECT_THAT(Flying(), ElementsAre(shells[1]));
  Step();
  EXPECT_THAT(BulletHitManager::Instance()->TargetBulletHits(), IsEmpty());
}

TEST_F(Shooting, AMonstersBulletsGoWithItButNotThoseThatAnotherUsesNow) {
  ProductSystem& products = ProductSystem::Instance();
  for (const int id : {-1, -2, -3}) products.InitAIProduct(id);
  const Ref<ShooterSystem> gun = Emitter("", "EnemyPellet");
  const Ref<Bullet> reused = Fire(gun, -1);
  reused->OnRemove();
  ASSERT_EQ(Fire(gun, -2), reused);
  Fire(gun, -1);
  const Ref<Bullet> rattle = Fire(gun, -1);
  rattle->type = ProductType::Deathrattle;
  products.RemoveAIProducts(-1);
  EXPECT_THAT(Flying(), UnorderedElementsAre(reused, rattle));

  products.RemoveAIProducts(-3);
  reused->type = ProductType::Deathrattle;
  products.RemoveAIProducts(-2);
  EXPECT_THAT(Flying(), ElementsAre(rattle));

  const Ref<Summoned> stele = Staged("Components: [Summoned]")->GetComponent<Summoned>();
  products.RemoveAllBullets();
  Step();
  EXPECT_TRUE(Flying().empty() && stele);
  products.RemoveAllProducts();
  Step();
  EXPECT_FALSE(stele);
}

TEST_F(Shooting, SummonsGoWithTheirMasterOnlyWhenTheyShould) {
  SummonedSystem& system = SummonedSystem::Instance();
  std::vector<Ref<Summoned>> summons;
  for (const bool goes : {true, false, true}) {
    summons.push_back(SceneObject::Create("Stele")->AddComponent<Summoned>());
    summons.back()->isMasterDeadRemove = goes;
    system.AddSummoned(7, summons.back());
  }
  system.CheckAutoTrigger(7, "tel", 2);
  EXPECT_THAT(Logged.TakeInfos(), Contains("自动触发召唤物tel！"));
  system.RemoveFromMaster(7);
  Step();
  EXPECT_THAT(summons, ElementsAre(IsFalse(), IsTrue(), IsFalse()));
  EXPECT_FALSE(system.MapMasterIDtoSummoned.Contains(7));
}

TEST_F(Shooting, TuningKeepsToItsFloorsAndIsTakenBack) {
  const Ref<ShooterSystem> gun = Emitter("Count: 3, DamageRange: 2");
  gun->AddBulletCount(-5);
  gun->AddRangeAngle(400, true);
  gun->AddExplosionRangeValue(-10);
  gun->AddBulletSizeValue(0.1f);
  gun->DownConsecutiveDurFactor(0.99f);
  EXPECT_THAT(
      (std::vector<float>{1.f * gun->Count, gun->AngelRange, gun->DamageRange, gun->BulletSize, gun->ConsecutiveDur()}),
      ElementsAre(1, 360, 0, 1, FloatEq(Time::FixedStep)));
  const int faster = gun->AddInitSpeedFactor(0.5f);
  gun->ChangeAttackType(AttackType::PowerAttack);
  const Ref<Bullet> bullet = Fire(gun);
  gun->RemoveSpeedValue(faster);
  gun->AddDanamgeTag("燃烧");
  gun->AddDanamgeTag("燃烧");
  EXPECT_EQ(bullet->Velocity, 15);
  EXPECT_EQ(bullet->AttackType, AttackType::PowerAttack);
  EXPECT_THAT(bullet->GetComponent<BulletHit>()->damageTags, ElementsAre("燃烧"));
  EXPECT_EQ(gun->Velocity(), 10);
}

TEST_F(Shooting, AReloadTakesItsBulletsInTurn) {
  const Ref<ShooterSystem> gun = Emitter("Count: 3");
  const Ref<Reload> reload = gun->Owner().AddComponent<Reload>();
  reload->changeType = Reload::切换类型::顺序切换;
  reload->Projectiles = {gun->BulletPrefab, Assets::Load<SceneObject>(Shipped + "Bullet/EnemySting.prefab")};
  Step();
  Fire(gun);
  std::vector<std::string> names;
  for (const Ref<Bullet>& bullet : Flying()) names.push_back(bullet->Owner().Name());
  EXPECT_THAT(names, ElementsAre("PlayerBolt", "EnemySting", "PlayerBolt"));
}

TEST_F(Shooting, AttackSpeedShortensBothIntervalsButNotABulletsShare) {
  const Ref<Weapon> weapon =
      Staged("Components: [ShooterSystem: {ConsecutiveCount: 3}, Weapon: {Shooter: ., Property: {fireInterval: 0.5}}]")
          ->GetComponent<Weapon>();
  weapon->Init();
  EXPECT_EQ(weapon->GetWeaponCoefficient(), 100);
  const Weapon::AtkSpeedIds bonus = weapon->AddAtkSpeed(0.25f);
  EXPECT_FLOAT_EQ(weapon->GetShooterProp().fireInterval, 0.4f);
  EXPECT_FLOAT_EQ(weapon->animationAtkSpeed(), 1.25f);
  EXPECT_FLOAT_EQ(weapon->GetSingelBulletDamageRate(), 0.7f / 3);
  weapon->RemoveAtkSpeed(bonus);
  weapon->RemoveAtkSpeed(bonus);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("移除攻速失败！"));
  weapon->AddAtkSpeed(-1);
  EXPECT_FLOAT_EQ(weapon->AtkSpeed(), 3 / 0.7f);
}

TEST_F(Shooting, TheMechasRecoilDoesNotSpoilItsAim) {
  Target(0, 11);
  Mecha().Animation->Play("ANI_Attack_01");
  Step();
  Mecha().MainWeapon()->FireBegin(true, AttackType::NormalAttack);
  Advance(0.7f);
  EXPECT_THAT(Hits, ElementsAre(3));
}

TEST_F(Shooting, TheShippedRifleAndCannonHitAMonsterAhead) {
  for (const auto& [name, hits] : {std::pair{"Rifle", 3}, {"Cannon", 1}}) {
    const Ref<AIActor> monster = Target(0, 10);
    const Ref<SceneObject> model = Assets::Load<SceneObject>(Shipped + "PlayerPart/Weapon_" + name + ".prefab");
    const Ref<Weapon> weapon = Instantiate(model, {0, 1.5f, 3}, Quaternion::Identity)->GetComponent<Weapon>();
    Mecha().CurWeapons = {weapon};
    weapon->Init();
    weapon->Shooter->SetTarget(monster->Owner());
    weapon->FireBegin(true, AttackType::NormalAttack);
    Advance(1.2f);
    weapon->FireShut();
    EXPECT_EQ(Hits.back(), hits) << name;
    EXPECT_LT(monster->BattleProperty.HP, 100000) << name;
    monster->GetTransform().SetPosition({4, 0, 20});
  }
}

}  // namespace
