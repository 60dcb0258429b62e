#include "battle/flow/BattlePreCacheSystem.h"
#include "battle/flow/BattleStatAccess.h"
#include "battle/flow/DamageManager.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/flow/rooms/PortalTriggers.h"
#include "engine/assets/Assets.h"
#include "engine/base/system/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/Staging.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/time/GameSpeed.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "support/BattleTest.h"

using namespace engine;
using testing::Contains, testing::ElementsAre, testing::EndsWith, testing::FieldsAre, testing::HasSubstr,
    testing::IsEmpty, testing::Not;

class BattleWaves : public BattleRunTest {
 protected:
  static bool IsShown(int wave) {
    return std::ranges::all_of(Actors().WaveEnemyIns.at(wave), [](auto& actor) { return actor->Owner().ActiveSelf(); });
  }
  static AIActor& First(int wave) { return *Actors().WaveEnemyIns.at(wave).at(0).As<AIActor>(); }

  Holdings held_;
};

TEST_F(BattleWaves, AnEarlyWaveMovesTheRestOfTheSchedule) {
  std::vector<float> countdowns;
  std::vector<std::vector<int>> bosses;
  held_.Listen<ShowWaveDeclineEvent>([&](auto& event) { countdowns.push_back(event.duration); });
  held_.Listen<HideWaveDeclineEvent>([&](auto&) { countdowns.push_back(0); });
  held_.Listen<UIUpdateEvent>([&](auto& event) {
    if (event.type == UIEventType::OnBossSpawn) bosses.push_back(*event.intParams);
  });
  UseRoom("0|4|7", "30001;30001|10001|30001;30001", "-2,9;2,9|0,10|-2,12;2,12");
  StartBattle();
  Advance(1);
  EXPECT_TRUE(IsShown(0));
  EXPECT_FALSE(IsShown(1));

  for (const Ref<Actor>& boss : Actors().WaveEnemyIns[0]) boss.As<AIActor>()->SetHp(0, true);
  ASSERT_TRUE(PlayUntil([] { return Actors().CurrentWave == 1; }, 0.2f));
  EXPECT_THAT(Actors().GetCurrentActiveEnemy(), IsEmpty());
  Advance(2.9f);
  EXPECT_TRUE(IsShown(1) && First(1).HpBar);
  EXPECT_EQ(Actors().GetCurrentActiveEnemy().size(), 1u);
  EXPECT_EQ(Actors().CurrentWave, 1);
  Advance(0.5f);
  EXPECT_TRUE(IsShown(2));
  EXPECT_THAT(countdowns, ElementsAre(4, 3, 0));
  EXPECT_THAT(bosses, ElementsAre(ElementsAre(30001), ElementsAre(30001, 30001)));
}

TEST_F(BattleWaves, NoMonsterStaysHiddenBehindAnUnknownIdOrAWaveOfTheSameSecond) {
  UseRoom("0|1|1", "10001|777;10001|10001", "0,9|-2,10;2,10|0,12");
  StartBattle();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("怪物ID 777")));
  Advance(2);
  EXPECT_TRUE(IsShown(1) && IsShown(2));
  EXPECT_EQ(Actors().GetCurrentActiveEnemy().size(), 3u);
}

TEST_F(BattleWaves, ADyingMonsterIsNoTargetButHoldsTheRoom) {
  UseRoom("0", "10001", "1,9");
  StartBattle();
  const Ref<AIActor> monster = &First(0);
  monster->hasDeadAction = true;
  monster->BattleProperty.HP = 0.005f;
  Advance(0.5f);
  EXPECT_THAT(Actors().GetCurrentActiveEnemy(), IsEmpty());
  EXPECT_TRUE(Mecha().bClearRoom);
  EXPECT_EQ(Battle().GetCurrentFsmState(), "CheckResult");

  monster->BattleProperty.HP = 0;
  Advance(0.5f);
  EXPECT_FALSE(monster);
  EXPECT_EQ(Battle().GetCurrentFsmState(), "Door");
  EXPECT_THAT(*Actors().lastDeadEnemyPos, IsNear({1, 0, 9}));
}

TEST_F(BattleWaves, TheRewardFallsWhereTheLastMonsterDid) {
  Vector3 place;
  held_.Listen<RoomClearEvent>([&](auto&) { place = Actors().lastDeadEnemyPos.value_or(Vector3::Zero); });
  UseRoom("0", "10001", "1,9");
  StartBattle();
  First(0).SetHp(0, true);
  ASSERT_TRUE(PlayUntilState("Door"));
  EXPECT_THAT(place, IsNear({1, 0, 9}));
}

TEST_F(BattleWaves, AnEventRoomWithNobodyToVisitIsClear) {
  UseRoom("0", "777", "0,9");
  for (LevelOrderResData& room : *ChapterSystem::MapChapterIdToData.At(1101)->levelOrderData)
    room.levelType = LevelType::Event;
  LoadBattle();
  EXPECT_TRUE(PlayUntilState("Door"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("怪物ID 777")));
}

class BattleRoom : public BattleTest {
 protected:
  static PTRoomCtrl& Floor() { return *Battle().CurRoomCtrl; }
  static Ref<SceneObject> PlaceCover(Vector3 position) {
    return Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/Level/Room/Cover.prefab"), position, {});
  }
};

TEST_F(BattleRoom, WhatClimbsOutOfTheLastMonstersWreckCanHurt) {
  const Ref<AIActor> wreck = PlaceMonster({0, 0, 9}, R"(
Template: Assets/_Assets_HotFix/Prefab/Battle/Monster.prefab
Components: [AIActor: {hasDeadAction: true}, CallMinionComponent: {monsterIdList: [10002]}])");
  Actors().IsWait = false;
  wreck->BattleProperty.HP = 0.005f;
  Advance(0.2f);
  wreck->BattleProperty.HP = 0;
  ASSERT_TRUE(PlayUntil([] { return !Actors().GetCurrentActiveEnemy().empty(); }, 1));
  const float hp = Mecha().HP();
  Mecha().SetHP(hp - 10);
  EXPECT_EQ(Mecha().HP(), hp - 10);
}

// A monster could press it into such a gap.
TEST_F(BattleRoom, NoGapBesideAnObstacleIsTooNarrowForTheMecha) {
  constexpr float MechaWidth = 0.9f, Contact = 0.01f;
  const auto isGap = [](float from, float to) { return to - from > Contact && to - from < MechaWidth; };
  const auto overlap = [](float from, float to, float otherFrom, float otherTo) {
    return std::min(to, otherTo) - std::max(from, otherFrom) > Contact;
  };
  for (const auto kind :
       {ResourceType::LevelPrefab, ResourceType::LevelPrefabEndless, ResourceType::LevelPrefabWeapon}) {
    for (const Ref<SceneObject>& map : GameHelper::LoadAllResource<SceneObject>(kind)) {
      const Ref<SceneObject> room = Instantiate(map);
      std::vector<Ref<Collider>> solids = room->GetComponentsInChildren<Collider>();
      std::erase_if(solids, [](const Ref<Collider>& collider) { return collider->IsTrigger(); });
      ASSERT_GT(solids.size(), 4u);
      for (const Ref<Collider>& solid : solids) {
        for (const Ref<Collider>& other : solids) {
          const Vector3 least = solid->WorldBounds().Min(), most = solid->WorldBounds().Max();
          const Vector3 otherLeast = other->WorldBounds().Min(), otherMost = other->WorldBounds().Max();
          EXPECT_FALSE(isGap(most.x, otherLeast.x) && overlap(least.z, most.z, otherLeast.z, otherMost.z))
              << solid->Owner().Path() << " and " << other->Owner().Path();
          EXPECT_FALSE(isGap(most.z, otherLeast.z) && overlap(least.x, most.x, otherLeast.x, otherMost.x))
              << solid->Owner().Path() << " and " << other->Owner().Path();
        }
      }
      room->DestroyNow();
    }
  }
}

TEST_F(BattleRoom, TheNearestEnemyInSightIsTheTarget) {
  const Ref<AIActor> covered = PlaceMonster({0, 0, 6.5f}), seen = PlaceMonster({4, 0, 6});
  PlaceMonster({-4, 0, 20});
  PlaceCover({0, 0, 5});
  PTBattleActorMgr::Actors candidates = Actors().GetCurrentActiveEnemy();
  EXPECT_EQ(Actors().FindLatestEnemyFromPlayer(&candidates), Ref<SceneObject>(seen->Owner()));
  EXPECT_THAT(candidates, Not(Contains(covered)));
  EXPECT_EQ(Actors().FindLatestEnemyFromPlayer(nullptr, true), Ref<SceneObject>(covered->Owner()));

  seen->SetCloaking(true);
  EXPECT_EQ(Actors().FindLatestEnemyFromPlayer(), Ref<SceneObject>(covered->Owner()));
  EXPECT_FALSE(Actors().FindLatestEnemyFromPoint({0, 0, 3.5f}, 4));
  EXPECT_EQ(Actors().FindLatestEnemyFromPoint({0, 3, 9}, 4), Ref<SceneObject>(covered->Owner()));
  EXPECT_FALSE(Actors().FindLatestEnemyFromPoint({0, 0, 9}, 4, covered->Owner()));
  EXPECT_THAT(Actors().FindRangeEnemysFromPlayer(), ElementsAre(covered));
}

TEST_F(BattleRoom, ShotsAndTrapsHideNoEnemy) {
  const Ref<AIActor> monster = PlaceMonster({0, 0, 8});
  for (const std::string passing : {"Tag: Bullets\nLayer: Bullets", "Tag: Trap"}) {
    const Ref<SceneObject> object = Staged(passing + "\nComponents: [BoxCollider: {IsTrigger: true, Size: [2, 3, 1]}]");
    object->GetTransform().SetPosition({0, 1, 5});
  }
  Physics::SyncTransforms();
  EXPECT_FALSE(Actors().IsEnemyOcclused(monster->Owner(), {0, 0, 2.5f}));
}

TEST_F(BattleRoom, AChainJumpsToTheNearestAndOnATieToTheLater) {
  const Ref<AIActor> start = PlaceMonster({0, 0, 10}), left = PlaceMonster({-2, 0, 10}),
                     right = PlaceMonster({2, 0, 10});
  const Ref<AIActor> beyond = PlaceMonster({2, 0, 12.2f});
  EXPECT_THAT(Actors().FindEnemysToLink(start, 2), ElementsAre(start, right, beyond));
  start->BattleProperty.HP = 1;
  EXPECT_EQ(Actors().FindHpMaxEnemy(), left);
}

TEST_F(BattleRoom, SummonsTakeAllDropsButTheLast) {
  const PTBattleActorMgr::Drops drops{Share(Internet::Data::ItemAddInfo()), Share(Internet::Data::ItemAddInfo())};
  Actors().SetSummonMonsterDrops(drops);
  EXPECT_EQ(PlaceMonster({0, 0, 10})->DropItem, drops[0]);
  EXPECT_FALSE(PlaceMonster({2, 0, 10})->DropItem);
}

TEST_F(BattleRoom, ItsEdgesDifferByTheQuestion) {
  EXPECT_THAT(Floor().GetLegalWithMap({6, 1, -2}, 1), IsNear({4.5f, 1, 0}));
  EXPECT_THAT(Floor().GetLegalWithMap({-6, 0, 40}, 1), IsNear({-4.5f, 0, 40}));
  EXPECT_TRUE(Floor().CheckPointIsOnMap(0, 0, 1) && Floor().CheckIsOverGround(0, 0, 1));
  EXPECT_TRUE(Floor().CheckIsOnMap(6.5f, 23) && !Floor().CheckIsOnMap(-6.6f, 5));
  EXPECT_TRUE(Floor().CheckIsOnMap(0, -1.5f, 0, 1) && !Floor().CheckIsOnMap(0, -1.6f, 0, 1));
  EXPECT_THAT(Floor().GetPosOnMeshWithRay({0, 0, 5}, {9, 0, 5}), IsNear({5, 0, 5}, 0.3f));
}

TEST_F(BattleRoom, RandomPointsAvoidObstaclesAndGiveUpAtTheCentre) {
  PlaceCover({0, 0, 11})->GetTransform().SetLocalScale({3, 1, 12});
  Physics::SyncTransforms();
  for (int i = 0; i < 20; ++i) {
    const Vector3 point = Await(Floor().RandonPosOnMap(1), 0.05f);
    EXPECT_FALSE(std::abs(point.x) < 3 && std::abs(point.z - 11) < 6);
  }
  Random::Replace([] { return 0.0; });
  EXPECT_THAT(Await(Floor().RandonPosOnMap(-50), 0.1f), IsNear({0, 0, 11}));
  EXPECT_THAT(Floor().GetPosOnMap(-50), IsNear({0, 0, 11}));
}

TEST_F(BattleRoom, APortalDoesNotSendThePlayerStraightBack) {
  const Ref<SceneObject> pair =
      Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/Level/Room/Portals.prefab"));
  const Vector3 a = pair->GetTransform().Find("A")->Position(), b = pair->GetTransform().Find("B")->Position();
  const auto standsAt = [](Vector3 place) { return Distance(Mecha().GetTransform().Position(), place) < 0.1f; };
  Step();
  PlacePlayer(a);
  EXPECT_FALSE(PlayUntil([&] { return standsAt(b); }, 0.3f));
  ASSERT_TRUE(PlayUntil([&] { return standsAt(b); }, 0.5f));
  EXPECT_FALSE(PlayUntil([&] { return standsAt(a); }, 2));
  EXPECT_TRUE(PlayUntil([&] { return standsAt(a); }, 1));
}

class BattleRecords : public GameTest {};

TEST_F(BattleRecords, DamageIsCountedOnceAndCreditedToEverySource) {
  DamageManager& log = *SceneObject::Create("Log")->AddComponent<DamageManager>();
  log.LogDamage("a,b", 10.5f);
  log.LogDamage("b", 1);
  log.LogDamage("", 1);
  EXPECT_EQ(log.AllDamage, 12);
  ASSERT_EQ(log.DamageList.size(), 2u);
  EXPECT_THAT(*log.DamageList[1], FieldsAre("b", 11.5f, 1));

  log.LogTakeDamage("陷阱伤害", 7);
  log.LogTakeDamage("护盾承伤", 3);
  EXPECT_EQ(log.AllTakeDamage, 3);
  log.LogCure("box", 2.9f);
  EXPECT_THAT(*log.CureList.at(0), FieldsAre("box", 2, 2));
}

TEST_F(BattleRecords, AStatIsAddedOnlyByAWrite) {
  BattleStatMap stats;
  stats.Ensure();
  GameHelper::GetMapFromBattleStat(stats, "key")->Count = 5;
  EXPECT_EQ(GameHelper::GetStringFromBattleStat(stats, "key"), "");
  EXPECT_TRUE(stats->empty());
  GameHelper::SetIntFromBattleStat(stats, "key", 3);
  GameHelper::SetFloatFromBattleStat(stats, "key", 0.5f);
  EXPECT_EQ(GameHelper::GetIntFromBattleStat(stats, "key"), 3);
  EXPECT_FALSE(stats->At("key")->CustomStr);
}

TEST_F(BattleRecords, PacksAreCachedOneAtATimeDuringAPause) {
  using namespace Morrowgate::Battle;
  BattlePreCacheSystem& cache = BattlePreCacheSystem::Instance();
  cache.cacheData = New<BattleResCacheData>();
  cache.MaxSum = 5;
  for (const auto& [name, sum] : {std::pair{"a", 3}, {"b", -5}, {"c", 500}}) {
    cache.cacheData->BattlePreCacheResList.push_back({name, SceneObject::CreateTemplate(name), sum});
  }
  const auto parked = [](std::string_view name) {
    return std::ranges::count(Scenes::Find("_objectPool_")->GetTransform().Children(), name,
                              [](auto& child) { return child->Owner().Name(); });
  };
  GameHelper::GamePause();
  const Task<> all = cache.PreCacheResList("a , b ,, c");
  EXPECT_TRUE(cache.PreCacheRes("b").IsDone());
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre(EndsWith("Trying Id b")));
  Await(all, 0.02f);
  EXPECT_THAT((std::array{parked("a"), parked("b"), parked("c")}), ElementsAre(4, 1, 6));

  const Task<> cut = cache.PreCacheResList("c,a");
  cache.CutShort();
  Await(cut, 0.02f);
  EXPECT_EQ(parked("a") + parked("c"), 11);
  EXPECT_EQ(cache.PreloadState, PreCacheState::Idle);
}
