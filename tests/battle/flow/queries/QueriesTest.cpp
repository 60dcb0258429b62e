/*
 * Checks the questions that battle code asks of the scene: what a ray or circle meets, who stands
 * in range, how much damage a blow deals, and where a summon may appear. The probe tests set out
 * plain boxes and compare hits by distance or identity, while the later tests use a battle room
 * with monsters and the player. Answers that come as a return value are checked at once; damage,
 * summons and events take effect over the following frames, so those tests advance time first.
 * Positions are chosen close to a limit, which makes small changes in reach or radius show up.
 */
#include "../Heard.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/DectectNearbyCollider.h"
#include "battle/flow/queries/Minions.h"
#include "battle/flow/queries/ObjFilterSystem.h"
#include "battle/flow/queries/Probes.h"
#include "battle/weapons/Summoned.h"
#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/Staging.h"
#include "framework/game/effects/EffectConfig.h"
#include "game/progress/properties/FloatCalculator.h"
#include "game/progress/properties/GamePropSystem.h"
#include "support/BattleTest.h"

using namespace engine;
using namespace GameHelper;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

Ref<SceneObject> Block(const std::string& tag, Vector3 position, const std::string& layer = "Default") {
  const Ref<SceneObject> block = Staged("Tag: " + tag + "\nLayer: " + layer + "\nComponents: [BoxCollider]");
  block->GetTransform().SetPosition(position);
  // The queries run right after this without a step between, so the physics side has to be told of
  // the move here.
  Physics::SyncTransforms();
  return block;
}

}  // namespace

using BattleProbes = GameTest;

TEST_F(BattleProbes, AFanIsAsWideAsAskedAndIsSortedOnlyOnRequest) {
  Block("Collider", {-1, 0, 9});
  Block("Collider", {0, 0, 3});
  Block("Collider", {1, 0, 6});
  // Stands nearest of the four but beside the fan: it begins at x 1.5, and a width of 2 puts the
  // outer rays at x -1 and 1. It would show up if the width were taken as the spacing.
  Block("Collider", {2, 0, 1});
  const auto at = [](float distance) {
    return testing::Field(&RaycastHit::Distance, testing::FloatNear(distance, .01));
  };
  // Unsorted hits come in ray order from left to right. Each distance is that of the box's front
  // face, so the box at z 9 is hit at 8.5.
  EXPECT_THAT(RaycastAll({}, false, 2, 3), ElementsAre(at(8.5), at(2.5), at(5.5)));
  EXPECT_THAT(RaycastAll({}, true, 2, 3), ElementsAre(at(2.5), at(5.5), at(8.5)));
  EXPECT_THAT(RaycastAll({}, true, 2, 1), ElementsAre(at(2.5)));
  // The last argument limits the length: 6 keeps the hits at 2.5 and 5.5 and loses the one at 8.5.
  EXPECT_THAT(RaycastAll({}, true, 2, 3, 6), ElementsAre(at(2.5), at(5.5)));
}

TEST_F(BattleProbes, WallsAreFoundBehindActorsAndBulletsTakeNoRoomInTheBuffer) {
  Block("Bullets", {0, 0, 2}, "Bullets");
  Block("Enemy", {0, 0, 4});
  const auto obstacle = Block("Collider", {0, 0, 6}), wall = Block("GroundBox", {0, 0, 8});
  const Vector3 ahead = Vector3::Forward;
  EXPECT_EQ(obstacle, &CheckCollider({}, ahead, 0, false, 1).value().Owner());
  EXPECT_EQ(wall, &CheckCollider({}, ahead, 0, true, 1).value().Owner());
  // The wall's front face is at 7.5, just out of reach of a length of 7.
  EXPECT_FALSE(CheckCollider({}, ahead, 0, true, 1, 7));
  EXPECT_TRUE(CheckRaycast({}, ahead, {ObjectType::Bullet}, 0, 1));
  // The enemy's box stands between this start and the obstacle, and RayCast does not look past it,
  // unlike CheckCollider above.
  EXPECT_FALSE(RayCast({0, 0, 3}, ahead, 20, {ObjectType::Collider}));
  EXPECT_TRUE(RayCast({}, ahead, 20, {ObjectType::Enemy}));

  // Two slots are enough for the enemy and the obstacle because the bullet is left out; if it took
  // a slot, the obstacle would be lost. The wall would need a third slot, so the second call finds
  // nothing.
  RaycastHit two[2];
  EXPECT_EQ(obstacle, &CheckColliderWithHits(two, {}, ahead, 0, false, 1).value().Owner());
  EXPECT_FALSE(CheckColliderWithHits(two, {}, ahead, 0, true, 1));
}

TEST_F(BattleProbes, TheCircleIsProbedInEqualSteps) {
  Block("Collider", {-3, 0, 0});
  Transform& center = SceneObject::Create("Center")->GetTransform();
  // Four rays stand 90 degrees apart and one of them points at the box on the left. Two rays run
  // front and back, three are 120 degrees apart and pass it by, and a count of zero must simply
  // find nothing.
  for (const auto& [count, finds] : {std::pair{0, false}, {2, false}, {3, false}, {4, true}})
    EXPECT_EQ(CircleRayCheck(center, 3, count, {ObjectType::Collider}), finds) << count;
}

TEST_F(BattleProbes, TheFilterRefreshesOnlyWhatIsAskedFor) {
  const auto filter = Staged("Components: [ObjFilterSystem]")->GetComponent<ObjFilterSystem>();
  const auto hidden = Block("Collider", {9, 0, 0}), shown = Block("Collider", {5, 0, 0}), enemy = Block("Enemy", {});
  hidden->SetActive(false);
  Block("Enemy", {})->SetActive(false);
  // An enemy nested under another block must not be listed, nor the inactive one above, whereas
  // the inactive Collider block is.
  Block("Enemy", {})->GetTransform().SetParent(shown->GetTransform());
  Step();
  EXPECT_FALSE(filter->GetAnyPool({}));
  // A step has gone by, but nobody has asked for this tag yet, so its pool exists and is still
  // empty.
  EXPECT_THAT(*filter->GetAnyPool({"Enemy"}), IsEmpty());
  EXPECT_THAT(*Await(filter->WholeAction({"Collider", "Enemy"}), Sandbox::FrameTime),
              ElementsAre(enemy, hidden, shown));
  // The request is used up by the refresh, so the tags have to be asked for again next time.
  EXPECT_THAT(filter->tagRequest, IsEmpty());
  filter->tagRequest = {"Enemy", "Enemy"};
  filter->RemoveTags({"Enemy", "Player"});
  // Removing takes out one entry for each tag given, so a second request for the same tag
  // survives; a tag that was not requested is ignored.
  EXPECT_THAT(filter->tagRequest, ElementsAre("Enemy"));

  // Both boxes are one unit wide, so they overlap while their centres are less than 1 apart: 5.9
  // meets the block at 5 and 6.1 does not. At 9 stands the hidden block, which must not count.
  for (const auto& [x, overlaps] : {std::pair{5.9f, true}, {6.1f, false}, {9.0f, false}})
    EXPECT_EQ(Await(IsTargetInColliderZone({{x, 0, 0}, Vector3::One}), Sandbox::FrameTime), overlaps) << x;
}

using BattleQueries = BattleTest;

TEST_F(BattleQueries, DamageFollowsThePlayersNumbers) {
  Mecha().BattleProperty.SetAtk(100);
  const auto raiseTo = [](PropNameType type, float value) {
    // Adds the difference to the present value, so the property ends at the requested number
    // wherever it started.
    GamePropSystem::Prop(type).InsideTempCalculator.AddValue(FloatType::value, value - GamePropSystem::ValueOf(type));
  };
  raiseTo(PropNameType::DamageUp, 10);
  raiseTo(PropNameType::pDamageUp, 50);
  raiseTo(PropNameType::AccumulateDamAtt, 30);
  raiseTo(PropNameType::ActiveskillDamAtt, 90);
  Mecha().AtkDmgUp().SetValue(50);
  // The numbers fit 100 attack x 2 x 1.5 x 1.1 = 330. The 30 and the 90 join the 10 for their own
  // kind of skill, giving factors of 1.4 and 2.0, hence 420 and 600.
  EXPECT_NEAR(GetSkillDamage(2), 330, 0.01);
  EXPECT_NEAR(GetSkillDamage(2, SkillType::PowerSkill), 420, 0.01);
  EXPECT_NEAR(GetSkillDamage(2, SkillType::ActiveSkill), 600, 0.01);
  // Here both bonuses of 50 count, added to each other: 100 x 2 x 2.0 x 1.1 = 440.
  EXPECT_NEAR(GetInsideBaseDamage(2), 440, 0.01);

  BattleConfig& config = StaticDataUtils::Instance()->GameBaseData->BattleConfig;
  config.reflexForctor = 0.2f;
  config.reflexMaxForctor = 0.5f;
  // Each reflection keeps 80 percent, so two leave 64. Four would leave about 41, but no more than
  // half may be lost, so 50 remains; a negative count takes nothing away.
  for (const auto& [reflections, left] : {std::pair{-1, 100}, {1, 80}, {2, 64}, {4, 50}})
    EXPECT_NEAR(GetReflexDampingDamage(100, reflections), left, 0.01) << reflections;
}

TEST_F(BattleQueries, ACapsuleThatTouchesTheCircleIsHurtButNotListed) {
  // With a capsule radius of 0.5 and a circle of 2 around z 10, the first monster is 2.5 away and
  // just touches, the second is 3 away and does not, and the third is well inside.
  const auto touching = PlaceMonster({0, 0, 12.5}), beyond = PlaceMonster({3, 0, 10}), inside = PlaceMonster({0, 0, 9});
  for (const auto& monster : {touching, beyond, inside})
    monster->GetComponentInChildren<CapsuleCollider>()->SetRadius(0.5f);
  inside->InitAIState = ActorState::SuperArmor;
  // This goes by the monster's position and not its capsule, so the touching one is missing. The
  // centre's height of 5 plays no part. With true as the last argument, the monster in SuperArmor
  // is left out.
  EXPECT_THAT(GetAIWithInRange({0, 5, 10}, 2, false), ElementsAre(inside));
  EXPECT_THAT(GetAIWithInRange({0, 5, 10}, 2, true), IsEmpty());

  const float full = beyond->BattleProperty.HP, players = Mecha().HP();
  RangeDamage({ObjectType::Enemy, ObjectType::Player}, 2, 5, {0, 5, 10}, Mecha().ID, {}, AttackType::Other, "blast");
  Advance(0.2f);
  EXPECT_LT(touching->BattleProperty.HP, full);
  EXPECT_LT(inside->BattleProperty.HP, full);
  EXPECT_EQ(beyond->BattleProperty.HP, full);
  EXPECT_EQ(Mecha().HP(), players);
}

TEST_F(BattleQueries, ALineReachesOnlyAsFarAsAsked) {
  const auto near = PlaceMonster({0, 0, 8}), far = PlaceMonster({0, 0, 16});
  const float full = far->BattleProperty.HP;
  PlayerToTarget(far->Owner());
  // From z 2.5 a length of 8 ends at 10.5, which takes in the monster at 8 and not the one at 16.
  EXPECT_THAT(GetPlayerLineEnemy(8, {0, 1, 2.5}, Vector3::Forward), ElementsAre(near));
  PlayerLineAttck(8, 5, {"Enemy"}, {}, "line");
  Advance(0.2f);
  EXPECT_LT(near->BattleProperty.HP, full);
  EXPECT_EQ(far->BattleProperty.HP, full);
}

TEST_F(BattleQueries, TheNextEnemyIsTheFirstOfTheNearest) {
  const auto from = PlaceMonster({0, 0, 10}), left = PlaceMonster({-2, 0, 10});
  PlaceMonster({2, 0, 10});
  // Both neighbours are exactly 2 away, so the range includes its limit and a tie goes to the
  // monster placed first.
  EXPECT_EQ(FindNextEnemy(from->Owner(), 2), &left->Owner());
  // The monster standing exactly on the given point is passed over, so the answer matches the
  // search that starts from its object.
  EXPECT_EQ(FindNextEnemy({0, 0, 10}, SkillType::PowerSkill, 2), &left->Owner());

  const Heard<BattleFindActiveEnemyEvent> misses;
  EXPECT_FALSE(FindNextEnemy({0, 0, 10}, SkillType::PowerSkill, 1.9f));
  Step();
  // The monsters still stand in the room, but the search goes through this list and finds none
  // once it is empty.
  Actors().CallEnemyIns.clear();
  EXPECT_FALSE(FindNextEnemy({0, 0, 10}, SkillType::ActiveSkill, 9));
  Step();
  ASSERT_EQ(misses.size(), 2u);
  EXPECT_FALSE(misses[0].bExist);
  EXPECT_TRUE(misses[1].bExist);
}

TEST_F(BattleQueries, OnlyABosssWarningCircleMoves) {
  const int boss = PlaceMonster({0, 0, 15}, Warden)->ID, other = PlaceMonster({3, 0, 15})->ID;
  const EffectConfig& effects = *StaticDataUtils::Instance()->EffectConfigData;
  EXPECT_EQ(GetPointDownEffectPrefab(boss, WarningEffectType::CrossEffect), effects.rangeCrossEffect);
  // Moving circles belong to the boss alone; its cross is the same one that stays in place for
  // others.
  EXPECT_EQ(GetPointDownEffectPrefab(boss, WarningEffectType::CircleEffect), effects.moveCircleEffect);
  EXPECT_EQ(GetPointDownEffectPrefab(other, WarningEffectType::CircleEffect), effects.rangeCircleEffect);
}

TEST_F(BattleQueries, APlaceOnACircleIsOneThatTheRoomAccepts) {
  Vector3 place;
  EXPECT_FALSE(ExtensionMethods::RandomPointOnXZCircle({50, 0, 10}, 2, place, 1));
  ASSERT_TRUE(ExtensionMethods::RandomPointOnXZCircle({5.5, 7, 10}, 2, place, 1));
  EXPECT_NEAR(Distance(place, {5.5, 0, 10}), 2, 1e-4);
  // The circle reaches from x 3.5 to 7.5, but only its part up to 4.5 is accepted. The height of 7
  // given with the centre is dropped, as the distance check against the floor shows.
  EXPECT_LE(place.x, 4.5);
}

TEST_F(BattleQueries, MinionsAppearAfterTheCallAndStopAtTheLimit) {
  const int caller = PlaceMonster({4, 0, 18})->ID;
  const auto call = [&](const std::vector<int>& ids, Vector3 around, float height) {
    EnemyCallMinionList(ids, caller, around, 2, 1, 1, height, 2, 1, ReachMaxSummonedCountAction::GiveUpSummoned);
  };
  // A reference, so it follows the list as later calls add to it.
  const auto& called = Actors().CallEnemyIns;
  call({Crawler, 404}, {90, 0, 90}, 0);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("404")));
  call({Crawler}, {0, 0, 12}, 1);
  ASSERT_EQ(called.size(), 2u);
  EXPECT_THAT(SummonedSystem::Instance().GetSummonedsByName(caller, "Dummy"), IsEmpty());

  call({Crawler, Crawler, Crawler, Warden}, {0, 0, 12}, 0);
  // Four are asked for and two are added; the rest are given up instead of waiting for room.
  ASSERT_EQ(called.size(), 4u);
  EXPECT_FALSE(called[3]->Owner().ActiveSelf());
  // A minion is in the list before it is switched on, so code that walks the list can meet
  // inactive ones during this delay.
  ASSERT_TRUE(PlayUntil([&] { return called[3]->Owner().ActiveSelf(); }, Actors().AICallDelay + 0.1f));
  EXPECT_THAT(called[3]->GetTransform().Position(), IsNear({0, 0, 12}, 0.1f));
}

TEST_F(BattleQueries, AThrownSummonFliesInAnArc) {
  const auto thrown = CallOneSummoned(TemplateFrom("Name: Mine"), {0, 0, 10}, {4, 9, 10}, 2, 1, 7);
  Advance(0.3f);
  EXPECT_GT(thrown->GetTransform().Position().y, 1);
  Advance(1);
  // The target's height of 9 is ignored: the summon comes down close to the floor at the target's
  // x and z.
  EXPECT_THAT(thrown->GetTransform().Position(), IsNear({4, 0.3f, 10}));
  EXPECT_EQ(thrown->GetComponent<Summoned>()->MasterId, 7);
}

TEST_F(BattleQueries, ADetectorReportsChangesAlsoWhenAMonsterDiesInsideIt) {
  const Heard<DetectColliderChange> changes;
  AddDetector("Crowd", 4, {ObjectType::Enemy}, 2);
  PlaceMonster({2, 0, 4});
  Step(3);
  // One monster is below the asked number of 2, so no change is reported yet.
  EXPECT_THAT(changes, IsEmpty());
  const auto second = PlaceMonster({-2, 0, 4});
  Step(3);
  // A destroyed monster never walks out of the zone, so the detector has to notice the loss in
  // another way and report that the crowd is gone.
  second->Owner().Destroy();
  Step(3);
  ASSERT_EQ(changes.size(), 2u);
  EXPECT_TRUE(changes[0].IsDectectCollider);
  EXPECT_FALSE(changes[1].IsDectectCollider);

  Scenes::Find("Crowd")->DestroyNow();
  // Adding a detector under a name already in use must not create a second one.
  for (int twice = 0; twice < 2; ++twice) AddDetector("Crowd", 4, {}, 1);
  EXPECT_EQ(Scenes::FindAll<DectectNearbyCollider>().size(), 1u);
  RemoveDetector("Crowd");
  Step();
  EXPECT_FALSE(Scenes::Find("Crowd"));
}
