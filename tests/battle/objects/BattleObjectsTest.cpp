/*
 * Plays the things that stand, fly or burn in a battle room against real prefabs or small objects
 * written as text, and checks whom they hurt, how often and when they go. Most victims are
 * HurtWitness actors, which record damage instead of losing health, so amounts and rhythm can be
 * compared exactly; real monsters and the player are used where health, movement or buffs matter.
 * The fixture first scales the room's monster health and attack, which runs through many of the
 * expected numbers. Buffs are handed to Lua, so some tests swap in a script that records the
 * calls. Time checks fall shortly before and after an expected moment and leave room for frame
 * steps.
 */
#include "battle/actors/attacks/DeathActions.h"
#include "battle/actors/attacks/GrowingAttacks.h"
#include "battle/actors/attacks/LinkBulletComponent.h"
#include "battle/actors/attacks/SilenceComponent.h"
#include "battle/actors/avatar/AnimationHelpers.h"
#include "battle/objects/BubbleBomb.h"
#include "battle/objects/ColorBlock.h"
#include "battle/objects/SteleStructure.h"
#include "battle/objects/TriggerZones.h"
#include "battle/objects/devices/BlizzardDevice.h"
#include "battle/objects/devices/DiamondIceBlade.h"
#include "battle/objects/devices/Loudspeaker.h"
#include "battle/objects/looks/MonsterInjuredInflation.h"
#include "battle/objects/parts/Around.h"
#include "battle/objects/traps/Trap.h"
#include "battle/objects/traps/TrapSystem.h"
#include "battle/weapons/bullets/Movers.h"
#include "battle/weapons/special/BeamParts.h"
#include "battle/weapons/special/EmissionRayCtrl.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/pool/ObjectPool.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "scripting/lua/CallLuaSystem.h"
#include "support/BattleTest.h"
#include "support/ScriptContent.h"

using namespace engine;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

// An actor that only notes what it is dealt.
class HurtWitness : public Actor {
 public:
  std::vector<float> Damages;
  DamageTagList Tags;
  std::string Name;

  // Amounts are collected, while the tags and the name are those of the latest blow only.
  void DirectDamage(float damage, const DamageTagList& tags, int, AttackType, const std::string& dmgName) override {
    Damages.push_back(damage);
    Tags = tags;
    Name = dmgName;
  }
  // Turns a contact into damage, so that both ways of being hurt end in the same list. The hitter
  // must carry an IDamage component, since it is used without a check.
  void OnHit(Ref<SceneObject> other, const DamageTagList& tags) override {
    DirectDamage(static_cast<float>(other->GetComponent<IDamage>()->GetHitDamage()), tags, 0, {}, "");
  }

 protected:
  // Left empty on purpose: the witness has none of the parts that a full actor's start might ask
  // for.
  void OnStart() override {}

  DESCRIBED(HurtWitness)
};
DESCRIBE(HurtWitness) { type.Inherits<Actor>(); }

namespace {

// These lie about 8.9 units apart, enough for a witness at one to be out of reach of a blast at
// the other.
constexpr Vector3 Spot{0, 0, 12}, Away{4, 0, 20};

class BattleObjects : public BattleTest {
 protected:
  void SetUp() override {
    BattleTest::SetUp();
    LevelOrderResData room = ChapterSystem::Instance().GetCurrentChapterLevelOrderData(1);
    room.monsterHpPercent = 150;
    room.monsterAtkPercent = 80;
    // The room was fetched as a copy, so the percentages count only once it is stored again. With
    // them a base attack of 40 becomes 32 and a base health of 60 becomes 90.
    ChapterSystem::Instance().SetCurrentChapterLevelOrderData(1, room);
  }

  template <class T>
  static Ref<T> Place(const std::string& name, Vector3 position = Spot) {
    // Looks through the children as well, because the wanted component need not sit on the
    // prefab's root.
    const auto original = Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/" + name + ".prefab");
    return Instantiate(original, position, Quaternion::Identity)->GetComponentInChildren<T>();
  }
  template <class T>
  Ref<T> Make(const std::string& yaml, Vector3 position = Spot) {
    // Each text gets an address of its own, so a second object made in the same test does not
    // replace or reuse the first.
    const std::string address = Format("Made/Made{0}.prefab", ++made_);
    Sandbox::AddContent({{address, yaml}});
    return Instantiate(Assets::Load<SceneObject>(address), position, Quaternion::Identity)->GetComponentInChildren<T>();
  }
  Ref<HurtWitness> Witness(const std::string& tag, Vector3 position = Spot) {
    return Make<HurtWitness>("{Tag: " + tag + ", Components: [HurtWitness, CapsuleCollider: {Center: [0, 1, 0]}]}",
                             position);
  }

 private:
  // GoogleTest builds a new fixture for each test, so the numbering begins again at 1 every time.
  int made_ = 0;
};

TEST_F(BattleObjects, AVentBurnsOnlyThePlayerAndOnlyWhileItsFireIsUp) {
  const auto vent = Place<Trap>("Trap/Vent");
  const auto player = Witness("Player"), monster = Witness("Enemy");
  // The first burn falls between 1.4 and 1.8 seconds after the vent is placed.
  Advance(1.4f);
  EXPECT_THAT(player->Damages, IsEmpty());
  Advance(0.4f);
  EXPECT_THAT(player->Damages, ElementsAre(32));
  EXPECT_THAT(player->Tags, ElementsAre("火焰"));
  EXPECT_EQ(player->Name, "陷阱伤害");

  Advance(1.3f);
  const size_t ofOneBurn = player->Damages.size();
  EXPECT_EQ(ofOneBurn, 2);
  // The fire is down from 3.1 to 4.7 seconds, so standing on the vent adds nothing; half a second
  // later the next burst has begun.
  Advance(1.6f);
  EXPECT_EQ(player->Damages.size(), ofOneBurn);
  Advance(0.5f);
  EXPECT_EQ(player->Damages.size(), ofOneBurn + 1);
  EXPECT_THAT(monster->Damages, IsEmpty());

  // The vent was never added by hand, so loading has to find it in the scene before closing can
  // switch it off.
  TrapSystem::Instance().LoadTraps();
  TrapSystem::Instance().CloseTraps();
  EXPECT_FALSE(vent->Owner().ActiveSelf());
}

TEST_F(BattleObjects, AFenceWarnsFiresAgainAndAgainAndStaysOffOnceClosed) {
  const auto beam = Place<EmissionRayCtrl>("Trap/LaserFence", {0, 0, 8});
  const auto early = Place<EmissionRayCtrl>("Trap/LaserFence", {3, 0, 8});
  const auto player = Witness("Player");
  int shots = 0, earlyShots = 0;
  beam->OnFireStart.Add([&] { ++shots; });
  early->OnFireStart.Add([&] { ++earlyShots; });
  Advance(0.5f);
  // Closed while still warning: the shot that was already under way must be called off too, which
  // the zero at the end confirms.
  early->GetComponent<Trap>()->OnClose();
  Advance(1);
  EXPECT_TRUE(beam->WarnInstance);
  EXPECT_THAT(player->Damages, IsEmpty());

  ASSERT_TRUE(PlayUntil([&] { return shots == 2; }));
  EXPECT_THAT(player->Damages, testing::AllOf(testing::Not(IsEmpty()), Each(24)));
  // Closed after its second shot, the fence must not start another round in the next 5 seconds.
  beam->GetComponent<Trap>()->OnClose();
  Advance(5);
  EXPECT_EQ(shots, 2);
  EXPECT_EQ(earlyShots, 0);
}

TEST_F(BattleObjects, DroppedTrapsHurtInTheirRhythmAndEndByThemselves) {
  const auto fire = Place<Trap>("Trap/FirePatch"), ball = Place<Trap>("Effect/ElementBall");
  const auto player = Witness("Player"), monster = Witness("Enemy");
  fire->Init(7, 9, 99);
  ball->Init(5, 1, 1.2f);
  // The ball is added twice on purpose; the system must keep it once, so its list holds two traps
  // and not three.
  for (const Ref<Trap>& trap : {fire, ball, ball}) TrapSystem::Instance().AddTrap(trap);
  EXPECT_EQ(TrapSystem::Instance().current.size(), 2);
  Advance(4.2f);
  // The patch hurts only the player and the ball only the monster, although both witnesses stand
  // in the same place.
  EXPECT_THAT(player->Damages, ElementsAre(7, 7, 7, 7, 7, 7));
  EXPECT_THAT(monster->Damages, ElementsAre(5, 5, 5));
  EXPECT_THAT(monster->Tags, ElementsAre("冰冻"));
  // A Ref tests false once its object is destroyed, so this means that both traps have ended on
  // their own. Closing afterwards must cope with traps that are already gone.
  EXPECT_FALSE(fire || ball);
  TrapSystem::Instance().CloseTraps();
}

// Notes the buffs that the battle asks the scripts for.
void RecordActorBuffs() {
  // The running scripts have to go first, so that Init starts from the recording ones added below.
  CallLuaSystem::Instance().Dispose();
  // Each request is appended to one string, with a plus for adding and a minus for removing, so a
  // test compares kinds, order and number in a single step.
  AddLuaScripts({{"main.lua", R"(
    _G.asked = ""
    function Init() end
    function AddActorBuff(actor, id, name) _G.asked = _G.asked .. "+" .. name end
    function RemoveActorOneBuff(actor, name) _G.asked = _G.asked .. "-" .. name end)"}});
  CallLuaSystem::Instance().Init();
}

TEST_F(BattleObjects, TarLetsGoOfWhoeverLeavesItOrIsInsideWhenItCloses) {
  RecordActorBuffs();
  const auto tar = Place<Trap>("Trap/TarPatch");
  // In, out and in again. The pause after each move lets the physics notice it; the last stay is
  // ended by closing the tar, which must take the buff away just as leaving does.
  for (const Vector3 place : {Spot, Away, Spot}) {
    PlacePlayer(place);
    Advance(0.1f);
  }
  tar->OnClose();
  EXPECT_EQ(EvaluateLua("asked"), "+TrapSlowDown-TrapSlowDown+TrapSlowDown-TrapSlowDown");
}

TEST_F(BattleObjects, TarDriesUpUnderWhoeverStaysInIt) {
  RecordActorBuffs();
  const auto tar = Place<Trap>("Trap/TarPatch");
  TrapSystem::Instance().AddTrap(tar);
  PlacePlayer(Spot);
  Advance(4);
  EXPECT_FALSE(tar);
  // The player never moves, so the single minus comes from the tar ending by itself. Without it
  // the slowdown would outlive its cause.
  EXPECT_EQ(EvaluateLua("asked"), "+TrapSlowDown-TrapSlowDown");
}

TEST_F(BattleObjects, TheBarrierSinksWithTheTriggerMonstersAndTheBoardThrowsThePlayer) {
  const auto gate = Place<Trap>("Trap/Barrier", Away);
  Place<Transform>("Trap/BouncingBoard");
  Advance(1.5f);
  // The barrier holds its place until the event arrives; time alone does not lower it.
  EXPECT_THAT(gate->GetTransform().Position(), IsNear(Away));
  EventManager::QueueEvent(MonsterGroupDeadTriggerEvent());
  PlacePlayer(Spot);
  Advance(0.3f);
  EXPECT_GT(Mecha().GetTransform().Position().y, 2);
  Advance(1);
  EXPECT_THAT(gate->GetTransform().Position(), IsNear(Away.WithY(-2.3f)));
  // The throw carries the player 5 units forward, from z 12 to z 17, and back down to the floor.
  EXPECT_THAT(Mecha().GetTransform().Position(), IsNear({0, 0, 17}, 0.1f));
}

TEST_F(BattleObjects, ABarrelTakesEachHitterAtItsRate) {
  // The second number is the health lost from a hit of 50. A bullet or flame aimed at monsters
  // counts for all or half, one aimed elsewhere for a tenth or a twentieth, and a ray for a fifth.
  // Without a damage component, or with a tag that is no weapon's, nothing is lost.
  const std::pair<std::string, float> cases[] = {
      {"{Tag: Bullets, Components: [Bullet: {Damage: 50}, BulletHit: {IgnoreTypes: [Player]}]}", 50},
      {"{Tag: Bullets, Components: [Bullet: {Damage: 50}, BulletHit: {IgnoreTypes: [Enemy]}]}", 5},
      {"{Tag: Emission, Components: [EmissionRay: {Damage: 50}]}", 10},
      {"{Tag: Flame, Components: [FlameSpraySystem: {Damage: 50, TargetDamageType: [Enemy]}]}", 25},
      {"{Tag: Flame, Components: [FlameSpraySystem: {Damage: 50}]}", 2.5f},
      {"{Tag: Bullets}", 0},
      {"{Tag: Enemy, Components: [EmissionRay: {Damage: 50}]}", 0}};
  for (const auto& [hitter, loss] : cases) {
    // A new barrel for each case, so that losses do not add up. The hitter is made far away and
    // handed over directly, which keeps real contacts out of the result.
    const auto barrel = Place<DestructibleObj>("Trap/Barrel");
    barrel->OnHit(Make<Transform>(hitter, Away)->Owner(), {});
    EXPECT_FLOAT_EQ(barrel->Hp(), 90 - loss) << hitter;
  }
}

TEST_F(BattleObjects, ABarrelWarnsThenHurtsBothSidesAndOtherBarrelsOnce) {
  const auto barrel = Place<DestructibleObj>("Trap/Barrel"), next = Place<DestructibleObj>("Trap/Barrel", {0, 0, 14});
  const auto player = Witness("Player", {2, 0, 12}), monster = Witness("Enemy", {-2, 0, 12}),
             far = Witness("Enemy", Away);
  std::vector<std::string> gone;
  Holdings held;
  held.Listen<DestructibleObjDestoryEvent>([&](const auto& event) { gone.push_back(event.id); });
  // Kept now, because the barrel no longer exists when the event is compared.
  const std::string id = barrel->Id();
  barrel->SetHp(0);
  // A second blow while the fuse burns must not start another blast; the single hits and the
  // single event below depend on that.
  barrel->SetHp(-5);
  Advance(0.9f);
  EXPECT_THAT(player->Damages, IsEmpty());
  Advance(0.7f);
  EXPECT_THAT(player->Damages, ElementsAre(64));
  EXPECT_THAT(monster->Damages, ElementsAre(64));
  EXPECT_THAT(far->Damages, IsEmpty());
  // The neighbour loses 64 of its 90 and survives with 26, so it sends no event of its own.
  EXPECT_EQ(next->Hp(), 90 - 64);
  EXPECT_THAT(gone, ElementsAre(id));
}

TEST_F(BattleObjects, ABubbleBouncesBurstsOnTheEighthHitAndFadesOnTheSeventh) {
  const Ref<AIActor> monster = PlaceMonster({1.5f, 0, 12});
  const auto grown = Place<BubbleBomb>("Device/BubbleBomb"), shrunk = Place<BubbleBomb>("Device/BubbleBomb", Away);
  const auto shot = Make<EmissionRay>("{Tag: Emission, Components: [EmissionRay]}");
  grown->Init(0, 0.05f, 0.05f, 0.6f, 1, 0.25f, {}, AttackType::Other);
  grown->SetDamage(9.9f);
  // The shooter matters: hits that carry the bubble's own source drive it towards bursting, and
  // hits from another creator, set further down, make it fade.
  shot->creatorID = grown->SourceId = Mecha().ID;
  for (int hit = 1; hit <= 8; ++hit) {
    EXPECT_FALSE(grown->bBoom);
    // The same shot is handed over each time, so the bubble must count hits and not different
    // hitters.
    grown->OnHit(shot->Owner(), {});
  }
  EXPECT_TRUE(grown->bBoom);

  shrunk->Init(6, 0.05f, 0.05f, 0.6f, 1, 0.25f, {}, AttackType::Other);
  Advance(1.1f);
  EXPECT_FALSE(grown);
  EXPECT_LT(monster->BattleProperty.HP, monster->Property.MaxHP);
  // It was made facing forward, so looking back now means that it has bounced off something on its
  // way.
  EXPECT_THAT(shrunk->Forward(), IsNear(Vector3::Back, 0.01f));
  shot->creatorID = monster->ID;
  for (int hit = 1; hit <= 7; ++hit) {
    // Checked before each hit, so fading must come with the seventh and not sooner.
    EXPECT_FALSE(shrunk->Owner().IsDoomed());
    shrunk->OnHit(shot->Owner(), {});
  }
  EXPECT_TRUE(shrunk->Owner().IsDoomed());
}

TEST_F(BattleObjects, ABlockHitsOneMonsterAnIntervalAndWearsAwayWithoutExploding) {
  const auto block = Place<ColorBlock>("Device/ColorBlock");
  const auto first = Witness("Enemy"), second = Witness("Enemy"), player = Witness("Player");
  block->Damage = 3;
  block->damageDur = 0.5f;
  block->Init(0.5f, 0, 1, {}, AttackType::Other);
  Advance(1.3f);
  // Three hits fit the moments 0, 0.5 and 1.0. Both monsters are summed because the block strikes
  // one at a time and the test does not care which.
  EXPECT_EQ(first->Damages.size() + second->Damages.size(), 3);
  Advance(1.2f);
  // The block is gone by 2.5 seconds, and the player standing in it has felt neither the contact
  // nor a blast.
  EXPECT_FALSE(block);
  EXPECT_THAT(player->Damages, IsEmpty());
}

TEST_F(BattleObjects, ALoudspeakerIsRemovedOnceAndItsOldLifetimeSparesItsNextUse) {
  const auto speaker = Make<Loudspeaker>(
      "{Components: [Loudspeaker: {Fire: ./Head, RotateParent: ./Head}], Children: [{Name: Head, Components: "
      "[FlameSpraySystem]}]}");
  int removals = 0;
  speaker->Init(1, 90);
  speaker->OnRemove = [&] { ++removals; };
  Step();
  EventManager::TriggerEvent(EnterRoomEvent());
  // Entering a room twice must not remove it twice, since the callback would run again for an
  // object that is already in the pool.
  EventManager::TriggerEvent(EnterRoomEvent());
  EXPECT_EQ(removals, 1);

  // The pool hands back the very same object, so a timer left over from its first life of 1 second
  // could still hit it. Initialised for 2 now, it must still be turning after 1.5.
  ASSERT_EQ(ObjectPool::Instance().GetObj(speaker->Owner().Name()), &speaker->Owner());
  speaker->Init(2, 90);
  speaker->AttackStart();
  speaker->SetTarget(Witness("Enemy", {3, 0, 12})->Owner());
  Advance(1.5f);
  EXPECT_THAT(speaker->RotateParent->Forward(), IsNear(Vector3::Right, 0.06f));
  Advance(0.6f);
  EXPECT_TRUE(ObjectPool::Instance().Holds(speaker->Owner()));
  // The first user's callback must not run when the second life ends.
  EXPECT_EQ(removals, 1);
}

TEST_F(BattleObjects, TheBlizzardAndTheBladesHurtMonstersUntilTheyGo) {
  const auto blizzard = Place<BlizzardDevice>("Effect/BlizzardDevice");
  const auto chilled = Witness("Enemy", {-2, 0, 12}), cut = Witness("Enemy", {1.5f, 0, 2.5f});
  blizzard->SetFlameConfig(3, 40, 3, 10);
  EXPECT_EQ(blizzard->FlameList.size(), 2);
  blizzard->SetDamage(4.5f);
  blizzard->Launch(2, 0.1f, 1.8f);
  const auto ring = Place<DiamondIceBlade>("Device/DiamondIceBlade");
  ring->Init(ring->BladePref, Mecha().Owner(), 180, 7, 1.5f);
  // A copy, because the blades are to be checked after the ring has given up its own list.
  const std::vector<Ref<SceneObject>> blades = ring->ItemList;
  // The seven blades stand in whole-degree steps: 360 / 7 gives 51, six steps reach 306, and 54
  // degrees are left between the last and the first.
  EXPECT_NEAR(Angle(blades.back()->GetTransform().Forward(), blades.front()->GetTransform().Forward()), 54, 0.01f);
  Advance(2.3f);
  // Damage arrives in whole numbers, so the 4.5 set above is felt as 4.
  EXPECT_THAT(chilled->Damages, testing::AllOf(testing::Not(IsEmpty()), Each(4)));
  // At 180 degrees a second the ring turns 414 degrees in 2.3 seconds, more than a full round, so
  // each of the seven blades passes the witness at least once.
  EXPECT_GE(cut->Damages.size(), 7);
  EXPECT_FALSE(blizzard);
  ring->RemoveSelf();
  Step();
  for (const Ref<SceneObject>& blade : blades) EXPECT_TRUE(ObjectPool::Instance().Holds(*blade));
}

TEST_F(BattleObjects, AZoneHoldsTheRoomUntilThePlayerEntersAndTheBeaconGoesWithThat) {
  const auto zone = Make<BattleClearTriggerDetect>(
      "Components: [BoxCollider: {IsTrigger: true}, BattleClearTriggerDetect: {fillterTypes: [Player]}]");
  const auto beacon = Place<BattleClearTriggerDetect>("Level/Room/Beacon");
  PlaceMonster(Spot);
  // Cleared by hand, so that the true value found below must have been set by a zone. The monster
  // on the same spot is no player and must not release it.
  Actors().IsWait = false;
  Advance(0.2f);
  EXPECT_TRUE(Actors().IsWait);
  EXPECT_TRUE(beacon->IsActiveAndEnabled());
  PlacePlayer(Spot);
  Advance(0.1f);
  EXPECT_FALSE(Actors().IsWait);
  EXPECT_TRUE(zone->IsActiveAndEnabled());
  // Both have let the room go on, but only the beacon disappears with it; the plain zone stays.
  EXPECT_FALSE(beacon->IsActiveAndEnabled());
}

TEST_F(BattleObjects, AGuideZoneMovesThePlayerEachTimeAndTellsOnce) {
  Make<GuideTriggerDetect>(R"(Components: [BoxCollider: {IsTrigger: true}, GuideTriggerDetect: {guideId: 3,
      fillterTypes: [Player], TargetTpPos: [4, 0, 20], TargetTpForward: [1, 0, 0]}])");
  std::vector<std::pair<int, bool>> told;
  Holdings held;
  held.Listen<GuideTriggerEvent>([&](const auto& event) { told.emplace_back(event.GuideId, event.isEnter); });
  for (int entry = 0; entry < 2; ++entry) {
    PlacePlayer(Spot);
    // The move takes the player out of the zone, so the second round is a real new entry.
    Advance(0.2f);
    EXPECT_THAT(Mecha().GetTransform().Position(), IsNear(Away, 0.1f));
    EXPECT_THAT(Mecha().GetTransform().Forward(), IsNear(Vector3::Right));
  }
  // Both entries move the player, yet only the first one is told, once for going in and once for
  // coming out.
  EXPECT_THAT(told, ElementsAre(testing::Pair(3, true), testing::Pair(3, false)));
}

TEST_F(BattleObjects, APiercingObjectPassesTheObstaclesButNotTheWalls) {
  Make<Transform>("{Tag: Collider, Components: [BoxCollider]}", {2, 0.5f, 12});
  const auto stone = Make<PierceMoveComponent>(
      "Components: [SphereCollider, PierceMoveComponent, RigidBody: {UseGravity: false}]", {0, 0.5f, 12});
  Step();
  for (int frame = 0; frame < 60; ++frame) {
    // Set anew before each frame, as a collision would otherwise use up the speed and the stone
    // could stop for the wrong reason.
    stone->GetComponent<RigidBody>()->SetVelocity(Vector3::Right * 10);
    Step();
  }
  // Beyond 4 it has passed the obstacle, which ends at x 2.5, and below 5.6 it has been held by
  // the room's wall.
  EXPECT_THAT(stone->GetTransform().Position().x, testing::AllOf(testing::Gt(4), testing::Lt(5.6f)));
}

TEST_F(BattleObjects, AWeaponsOwnClipsTakeTheStandardOnesPlaces) {
  const Ref<ClipPlayer> clips = Mecha().Animation;
  const Ref<AnimationClip> idle = clips->GetClip("ANI_Idle_01");
  Make<WeaponAnimation>("Components: [WeaponAnimation: {runAnim: {Name: Stride, Duration: 7}}]");
  Step();
  EXPECT_EQ(clips->GetClip("ANI_Run_01")->Name, "Stride");
  // The weapon names no idle clip, so the standard one must remain instead of being replaced by
  // nothing.
  EXPECT_EQ(clips->GetClip("ANI_Idle_01"), idle);
}

TEST_F(BattleObjects, ASteleGoesWithItsShieldOrFliesOffAsASword) {
  const std::string yaml = R"(
Components: [SteleStructure: {lightShield: ./Shield, lightSword: ./Sword, 出剑时间: 0.5, atkDamageFactor: 2}, BoxCollider]
Children: [{Name: Shield, Components: [DestructibleObj]}, {Name: Sword, Active: false}])";
  const Ref<AIActor> master = PlaceMonster({0, 0, 14});
  const auto broken = Make<SteleStructure>(yaml, {3, 1, 14}), hurled = Make<SteleStructure>(yaml, {0, 1, 12});
  const auto player = Witness("Player", {0, 0, 8});
  for (const auto& stele : {broken, hurled}) SummonedSystem::Instance().AddSummoned(master->ID, stele);
  // Breaking the shield must take the whole stele along, not only the child that carries the
  // health.
  broken->lightShield->GetComponent<DestructibleObj>()->SetHp(0);
  hurled->Damage = 11;
  int calls = 0;
  // Triggered twice, but there must be one flight and one callback.
  for (int twice = 0; twice < 2; ++twice) hurled->TriggerAction([&] { ++calls; });
  Advance(0.4f);
  EXPECT_FALSE(broken);
  // At 0.4 seconds the set delay of 0.5 has not passed, so the stele has not left its place.
  EXPECT_THAT(hurled->GetTransform().Position(), IsNear({0, 1, 12}));
  Advance(1.5f);
  EXPECT_FALSE(hurled);
  // Its damage of 11 times the factor 2 gives 22, and the flying sword may strike the player only
  // once.
  EXPECT_THAT(player->Damages, testing::Contains(22).Times(1));
  EXPECT_EQ(calls, 1);
}

TEST_F(BattleObjects, ARingHitsAndHoldsOnlyOnItsBand) {
  RecordActorBuffs();
  PlaceMonster(Away);
  const auto ring = Make<AnnulusAtkComponent>(R"({Tag: Emission, Components: [ParticleSystem,
      AnnulusAtkComponent: {actorId: 10001, effect: ., lifeTime: 9, immTime: 1, curve: {Keys: [[0, 1]]}}]})");
  // Both distances are 0.65 away from the ring's radius of 8.75, one inside and one outside, so
  // the open middle and the outside are both shown to be harmless.
  for (const float distance : {8.1f, 9.4f}) {
    PlacePlayer({0, 0, 12 - distance});
    Advance(0.6f);
  }
  EXPECT_FLOAT_EQ(ring->realR, 8.75f);
  EXPECT_EQ(Mecha().HP(), Mecha().MaxHp());
  // This puts the player 8.8 from the centre, only 0.05 off the radius and so within the band.
  PlacePlayer({0, 0, 3.2f});
  Advance(0.2f);
  EXPECT_LT(Mecha().HP(), Mecha().MaxHp());
  EXPECT_THAT(EvaluateLua("asked"), testing::StartsWith("+PlayerImmoBilize+PlayerImmoBilizeState"));
}

TEST_F(BattleObjects, ASphereHitsOnceItHasReachedThePlayer) {
  Make<SphereAtkComponent>(R"(Components: [SphereCollider: {IsTrigger: true},
      SphereAtkComponent: {r: 3, timeAtk: 1, curve: {Keys: [[0, 0], [1, 1]]}}])");
  const auto player = Witness("Player", {3, 0, 12}), monster = Witness("Enemy");
  // The sphere grows from nothing to a radius of 3 in one second, and halfway it has not yet
  // reached the player, who is 3 units away.
  Advance(0.5f);
  EXPECT_THAT(player->Damages, IsEmpty());
  Advance(0.45f);
  EXPECT_EQ(player->Damages.size(), 4);
  // The monster stands at the very centre and is inside from the start, but only the player is a
  // target.
  EXPECT_THAT(monster->Damages, IsEmpty());
}

TEST_F(BattleObjects, ALinkHurtsInItsRhythmAndGoesWithABulletOrItsParent) {
  const auto pair = Make<LinkBulletComponent>(R"(
Components: [LinkBulletComponent: {mDamageCD: 0.5, LinkPref: Assets/_Assets_HotFix/Prefab/Trap/Parts/FenceBeam.prefab}]
Children: [{Name: A, Position: [-3, 1, 0], Components: [EmissionRay: {Damage: 6}]}, {Name: B, Position: [3, 1, 0]}])");
  const auto player = Witness("Player"), monster = Witness("Enemy", {-1.5f, 0, 12});
  Advance(0.8f);
  // Two hits fit the moments 0 and 0.5, with the next due at 1.0. The amount comes from the ray on
  // the first end. The monster stands on the same line and is spared.
  EXPECT_THAT(player->Damages, ElementsAre(6, 6));
  EXPECT_THAT(monster->Damages, IsEmpty());

  const Ref<SceneObject> first = pair->linkIns;
  // Switching the parent off must destroy the link, and switching it on must build a new one, so
  // the old reference ends while the new one lives.
  for (const bool active : {false, true}) pair->Owner().SetActive(active);
  Step(2);
  const Ref<SceneObject> second = pair->linkIns;
  EXPECT_TRUE(second && !first);
  // A link cannot go on with one end missing, so it must go together with that bullet.
  pair->endObj->Destroy();
  Step(2);
  EXPECT_FALSE(second);
}

TEST_F(BattleObjects, ASilenceOutlastsItsBulletAndEnds) {
  RecordActorBuffs();
  const auto silence = Make<SilenceComponent>("Components: [SilenceComponent]");
  silence->OnHit(Mecha());
  // The bullet goes at once, so the silence cannot depend on the bullet's own updates to end.
  silence->Owner().DestroyNow();
  Advance(1.8f);
  EXPECT_EQ(Mecha().NegativeState, PlayerNegativeState::Silence);
  EXPECT_TRUE(Mecha().HasBuff(ActorBuffType::Silence));
  Advance(0.4f);
  // State and buff must end together, between 1.8 and 2.2 seconds after the hit.
  EXPECT_EQ(Mecha().NegativeState, PlayerNegativeState::Normal);
  EXPECT_FALSE(Mecha().HasBuff(ActorBuffType::Silence));
}

TEST_F(BattleObjects, AMonsterSwellsThenBurstsAndLeavesMinions) {
  const Ref<AIActor> monster = PlaceMonster({0, 0, 4}, R"(
Template: Assets/_Assets_HotFix/Prefab/Battle/Monster.prefab
Components: [MonsterInjuredInflation, BloomComponent: {bloomRange: 2}, CallMinionComponent: {monsterIdList: [10002, 10003]}])");
  Advance(1);
  // Read before the monster is hurt, since the swelling changes the speed that is compared
  // against.
  const float speed = monster->BattleProperty.MoveSpeed();
  monster->SetHp(monster->Property.MaxHP / 2);
  EXPECT_THAT(monster->GetTransform().LocalScale(), IsNear(Vector3::One * 1.5f));
  // Half health brings one and a half times the size and 2.25 times the speed.
  EXPECT_FLOAT_EQ(monster->BattleProperty.MoveSpeed(), 2.25f * speed);
  monster->SetHp(0);
  Advance(1);
  EXPECT_LT(Mecha().HP(), Mecha().MaxHp());
  // The dead monster no longer counts, which leaves its two minions.
  EXPECT_EQ(Actors().GetCurrentActiveEnemy().size(), 2);
}

TEST_F(BattleObjects, AnOrbiterDartsAtTheNearestMonsterAndReturns) {
  const auto orbit =
      Make<Around>(R"(Children: [{Name: Spark, Components: [Around: {AutoTargetObj: true, angularSpeed: 0},
      AroundTrace: {legalObjectTypes: [Enemy], moveTime: 0.5}]}])");
  PlaceMonster({3, 0, 13});
  const Ref<AIActor> nearest = PlaceMonster({-2, 0, 13});
  // The radius shrinks below 1 during the dart and grows again on the way back, so waiting for
  // both proves the full trip. The target at x -2 is about 2.2 from the centre, the other monster
  // about 3.2.
  ASSERT_TRUE(PlayUntil([&] { return orbit->radius < 1; }, 1));
  EXPECT_EQ(orbit->TargetObj, &nearest->Owner());
  ASSERT_TRUE(PlayUntil([&] { return orbit->radius > 1; }, 1));
  Step();
  EXPECT_THAT(orbit->GetTransform().Position(), IsNear({0, 1, 13.5f}));
}

}  // namespace
