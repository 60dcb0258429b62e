#include "battle/ai/TaskTest.h"
#include "battle/weapons/Summoned.h"
#include "engine/base/system/Random.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/Renderer.h"
#include "framework/game/pool/ObjectPool.h"
#include "game/progress/chapters/ChapterEnums.h"
#include "game/progress/properties/FloatCalculator.h"
#include "scripting/lua/CallLuaSystem.h"

using namespace engine;
using enum TaskStatus;

namespace {

const std::string Prefabs = "Assets/_Assets_HotFix/Prefab/";

// The player stands at (0, 0, 2.5), and the monster of speed 2.5 faces it from (0, 0, 10).
class MonsterTasks : public TaskTest {
 protected:
  Vector3 Place() const { return Monster->GetTransform().Position(); }
  void Remove() {
    Actors().DestroyAllEnemyWithClear();
    Advance(0.1f);
  }
  std::vector<Ref<Summoned>> Summons(const std::string& kind) const {
    return SummonedSystem::Instance().GetSummonedsByName(Monster->ID, kind);
  }
};

TEST_F(MonsterTasks, MovesEndWhereAndWhenTheyShould) {
  const struct {
    std::string Root;
    TaskStatus Result;
    Vector2 End;
    float Seconds;
  } cases[] = {
      {"{Class: NavWander, minDistance: 0.5, maxDistance: 0.5}", Failure, {0, 10}, 0},
      {"{Class: NavDisperse}", Failure, {0, 10}, 0},
      {"{Class: NavDisperse, disperseType: Player, freeRadius: 9, maxDistance: 3}", Success, {0, 12.45f}, 0.98f},
      {"{Class: NavRandomMove, toTargetPos: true, targetPos: [9, 0, 10]}", Success, {4.5f, 10}, 3},
      {"{Class: Sequence, Children: [{Class: NavSeek, 目标类型: 地图中心, ArriveDistance: 0}, {Class: NavStop}, "
       "{Class: NavJudge}, {Class: Wait}]}",
       Success,
       {0, 10},
       1},
      {"{Class: Sequence, Children: [{Class: NavSeek}, {Class: NavWithinDistance, ArriveDistance: 3}]}",
       Success,
       {0, 6.05f},
       1.6f},
      {"{Class: EnemySwoop, TargetPos: [2, 0, 10], moveTime: 0.5}", Success, {2, 10}, 0.5f},
      {"{Class: EnemySwoop, TargetPos: [5, 0, 10]}", Success, {4.2f, 10}, 1},
      {"{Class: UniformMotionAction, distance: 3, offse: 1, speed: 8}", Success, {0, 6}, 0.5f},
      {"{Class: PierceMove, FireRange: 3}", Success, {0, 5.7f}, 1.72f},
      {"{Class: MoveWithPos, TargetPos: [3, 0, 10], Speed: 7}", Success, {3, 10}, 0.43f},
      {"{Class: AIMoveToPlayer, Timer: 1, SpeedRate: 0.5}", Success, {0, 8.75f}, 1},
      {"{Class: FollowUp, time: 1, velocity: 4}", Success, {0, 6}, 1},
      {"{Class: Sequence, Children: [{Class: RotateReset, 旋转模式: 向右}, "
       "{Class: ReflectDash, Speed: 10, ReflectCount: 0, distance: 1.4}]}",
       Success,
       {4, 10},
       0.95f},
      {"{Class: Sequence, Children: [{Class: RotateReset, 旋转模式: 向右}, "
       "{Class: ReflectDash, Speed: 10, ReflectCount: 1, distance: 1.4}]}",
       Success,
       {-4, 10},
       1.75f},
      {"{Class: AITrunToTarget, minTime: 0.5}", Success, {0, 10}, 0.5f},
      {"{Class: Sequence, Children: [{Class: TransferAttack, Target: 地图中心, TransfTime: 0.5}, {Class: Wait}]}",
       Success,
       {0, 11},
       1},
      {"{Class: TrajectoryWarningAction}", Success, {0, 10}, 0.7f},
      {"{Class: TimeCircleWarning, time: 0.4}", Success, {0, 10}, 0.4f},
  };
  for (const auto& [root, result, end, seconds] : cases) {
    SCOPED_TRACE(root);
    Give(root);
    EXPECT_EQ(Outcome(), result);
    EXPECT_NEAR(Seconds, seconds, 0.15f);
    EXPECT_LT(Distance(Place().XZ(), end), 0.35f) << Place().ToString();
    Remove();
  }
}

TEST_F(MonsterTasks, AWanderBouncesOffAWallAndTurnsHomeFromAfar) {
  Give("{Class: NavWander, minDistance: 4.55, maxDistance: 4.55, wanderCenter: MapCenterPos, wanderRadius: 0.1}", "",
       {0, 0, 20});
  EXPECT_EQ(Outcome(), Success);
  EXPECT_LT(Angle(Place() - Vector3{0, 0, 20}, Vector3::Back), 46);
  Remove();

  Give("{Class: NavDisperse, disperseType: Player, freeRadius: 30, minDistance: 4.55, maxDistance: 4.55}", "",
       {0, 0, 21});
  EXPECT_EQ(Outcome(), Success);
  EXPECT_NEAR(Place().z, 22 - (4 - 1 - 0.55f), 0.05f);
}

TEST_F(MonsterTasks, AMonsterThatIsSlowedToAStandstillStaysWhereItIs) {
  for (const char* task : {"NavDisperse, disperseType: Player, freeRadius: 9", "EnemySwoop", "UniformMotionAction",
                           "DecelerateMotionAction", "ReflectDash", "PierceMove", "FollowUp, time: 0.2, velocity: 3"}) {
    SCOPED_TRACE(task);
    Give(std::string("{Class: ") + task + "}");
    Monster->BattleProperty.MoveSpeedCalculator()->SetValue(0);
    EXPECT_EQ(Outcome(), task == std::string("EnemySwoop") ? Failure : Success);
    EXPECT_EQ(Place(), (Vector3{0, 0, 10}));
    Remove();
  }
}

TEST_F(MonsterTasks, ValuesAreWorkedOutForLaterTasks) {
  const std::string line = "{Class: AIGetAttackLine, StartPos: [3, 0, 10], TargetPos: [3, 0, 14], Distance: $Number, ";
  const struct {
    std::string Root;
    float Number;
  } cases[] = {
      {"{Class: TrajectoryWarningAction, resultLength: $Number}", 8},
      {"{Class: TrajectoryWarningAction, resultLength: $Number, 固定距离: true}", 5},
      {"{Class: UniformMotionAction, distance: 2, speed: 8, time: $Number}", 0.25f},
      {line + "Length: 2}", 2},
      {line + "Length: 20}", 4},
      {line + "Length: 20, IsPierce: true, IgnoreTypes: [Undefined]}", 12},
  };
  for (const auto& [root, number] : cases) {
    SCOPED_TRACE(root);
    Give(root, "Number: 5.0");
    EXPECT_EQ(Outcome(), Success);
    EXPECT_NEAR(Tree->Get<float>("Number"), number, 0.01f);
    Remove();
  }

  Give("{Class: GetElevationAnimationFrame, angle: $Angle, resultFrame: $Frame}", "Angle: 0.0, Frame: 0");
  for (const auto& [angle, frame] : {std::pair{-10.f, 0}, {22.5f, 2}, {45, 5}, {81, 9}, {120, 10}}) {
    Tree->SetVariable("Angle", angle);
    Outcome();
    EXPECT_EQ(Tree->Get<int>("Frame"), frame) << angle;
  }
  Give("{Class: ListObjSelectOne, list: [., ./Model, ./Shadow], idx: $Index, isAutoAdd: true}", "Index: 7");
  EXPECT_EQ(Outcome(), Success);
  EXPECT_EQ(Tree->Get<int>("Index"), 3);
  Give("{Class: CalculateCenterPosition, 用于计算的点集合: [./Shadow], 计算结果储存为: $At}",
       "At: {Vector3: [0, 0, 0]}");
  Outcome();
  EXPECT_NEAR(Tree->Get<Vector3>("At").y, 0.02f, 0.001f);
}

TEST_F(MonsterTasks, AnAbortedStripeIsParkedOnceAndDecidesNoLaterRun) {
  Give("{Class: TrajectoryWarningAction}");
  Tree->Play();
  Advance(0.5f);
  EXPECT_EQ(Outcome(), Success);
  EXPECT_NEAR(Seconds, 0.7f, 0.09f);
  ObjectPool& pool = ObjectPool::Instance();
  const Ref<SceneObject> first = pool.GetObj("Trajectory"), second = pool.GetObj("Trajectory");
  EXPECT_NE(first, second);
  EXPECT_FALSE(pool.GetObj("Trajectory")->GetComponent<Renderer>());
}

TEST_F(MonsterTasks, AMarkGrowsTheSameWayEachTime) {
  Give("{Class: AISetAttackLine, StartPos: [0, 0, 9], EndPos: [0, 0, 3], Width: 1, Time: 0.5, Prefab: " + Prefabs +
       "EnemyUnit/Parts/LanceMark.prefab}");
  std::vector<float> arrows;
  for (int run = 0; run < 2; ++run) {
    Tree->Restart();
    Step(3);
    const Ref<Renderer> mark = Scenes::Find("LanceMark")->GetComponent<Renderer>();
    arrows.push_back(mark->OwnMaterial()->GetVector("_Tiling_Offset").y);
    Advance(1);
  }
  EXPECT_FLOAT_EQ(arrows[0], arrows[1]);
}

TEST_F(MonsterTasks, AnAbortedFlameGoesOutOnTimeWithoutEndingTheNextRun) {
  Give("{Class: ShootFlame, fx: ./Shadow, fxLifeTime: 1}");
  Tree->Play();
  Advance(0.6f);
  Tree->Restart();
  Advance(0.6f);
  EXPECT_FALSE(Monster->GetTransform().Find("Shadow")->Owner().ActiveInHierarchy());
  EXPECT_EQ(Tree->Status(), Running);
}

TEST_F(MonsterTasks, TheWardensFlameBurnsThePlayer) {
  PlaceMonster({0, 0, 8}, "Template: " + Prefabs +
                              "EnemyUnit/Monster_Warden.prefab\n"
                              "Components: [BehaviorTree: {Root: {Class: ShootFlame, fx: ./Flame}}]");
  EXPECT_TRUE(PlayUntil([] { return Mecha().HP() < Mecha().MaxHp(); }, 1));
}

TEST_F(MonsterTasks, CallsStopAtTheirLimitAndWhereThereIsNothingToCall) {
  Give("{Class: Repeat, Count: 3, Child: {Class: CallMinion, monsterResId: 20001, maxSummonedCount: 2, time: 0.5}}");
  EXPECT_EQ(Outcome(), Success);
  EXPECT_NEAR(Seconds, 1, 0.15f);
  EXPECT_EQ(Summons("Dummy").size(), 2u);
  Remove();

  for (const std::string& root :
       {std::string("{Class: CallMinion, monsterResId: 7}"), std::string("{Class: CircleSummonedBreathing}"),
        "{Class: CreatCircleSummoned, SummonedCount: 0, TargetSummonedPrefab: " + Prefabs + "Battle/Shadow.prefab}"}) {
    Give(root);
    EXPECT_EQ(Outcome(), Success) << root;
    EXPECT_TRUE(Summons("").empty());
    Remove();
  }
}

TEST_F(MonsterTasks, OneThatIsKilledWhileItDivesDiesInSightWhereItWas) {
  Give(R"({Class: Selector, Children: [
      {Class: Sequence, Children: [{Class: IsAIOnDeadAction}, {Class: Wait, Seconds: 2}]},
      {Class: Sequence, Children: [{Class: TransferAttack, Target: 地图中心, TransfTime: 0.5}, {Class: Wait, Seconds: 2}]}]})");
  Monster->hasDeadAction = true;
  Tree->Restart();
  Advance(0.2f);
  ASSERT_TRUE(Monster->Cloaking());
  EXPECT_FALSE(Monster->GetTransform().Find("Shadow")->Owner().ActiveSelf());
  Monster->SetHp(0, false);
  Advance(0.6f);
  EXPECT_FALSE(Monster->Cloaking());
  EXPECT_THAT(Place(), IsNear({0, 0, 10}, 0.1f));
}

TEST_F(MonsterTasks, AMineThatLandsAfterItsThrowersDeathIsGone) {
  Give("{Class: ShootSummonedWithPos, TargetPos: [2, 0, 8], Time: 0.6, TargetSummonedPrefab: " + Prefabs +
       "EnemyUnit/Parts/Mine.prefab}");
  for (const bool dies : {false, true}) {
    Tree->Restart();
    Advance(0.2f);
    if (dies) Monster->SetHp(0, true);
    Advance(1);
    EXPECT_EQ(Scenes::FindAll<Summoned>().size(), dies ? 0 : 1);
  }
}

TEST_F(MonsterTasks, ARingReplacesTheLastBreathesAndComesBackToRest) {
  const std::string stele = "TargetSummonedPrefab: " + Prefabs + "EnemyUnit/Parts/Stele.prefab";
  const std::string ring = "{Class: CreatCircleSummoned, SummonedCount: 7, Radius: 1.45, Time: 0.1, " + stele + "}, ";
  Give("{Class: Sequence, Children: [" + ring + ring + "{Class: CircleSummonedBreathing, " + stele + "}]}");
  Tree->Play();
  Advance(1.25f);
  const std::vector<Ref<Summoned>> members = Summons("Stele");
  ASSERT_EQ(members.size(), 7u);
  const auto offset = [&](int index) { return (members[index]->GetTransform().Position() - Place()).WithY(0); };
  EXPECT_NEAR(offset(0).Magnitude(), 3, 0.05f);
  EXPECT_NEAR(Angle(offset(0), offset(6)), 360 - 306, 0.1f);
  Tree->Stop();
  Advance(0.3f);
  EXPECT_NEAR(offset(0).Magnitude(), 2, 0.01f);
}

// The shipped monsters, against a player who only stands and cannot die.
class Bestiary : public BattleTest, public testing::WithParamInterface<int> {};

TEST_P(Bestiary, HurtsAPlayerWhoStandsAndCanBeKilled) {
  CallLuaSystem::Instance().Init();
  UseShippedMonsters();
  Random::Seed(1);
  PlacePlayer({0, 0, 7});
  const Ref<AIActor> monster = PlaceMonster({1, 0, 13}, GetParam());
  const bool hasPhases = monster->type != MonsterType::Normal;
  if (hasPhases) monster->BattleProperty.HP *= 0.45f;

  int hits = 0;
  const auto mend = [&] {
    hits += std::exchange(Mecha().BattleProperty.HP, Mecha().MaxHp()) < Mecha().MaxHp();
    return false;
  };
  (void)PlayUntil(mend, monster->isBoss ? 60 : 15);
  EXPECT_GT(hits, 0);

  if (!monster) return;
  ASSERT_TRUE(PlayUntil([&] { return monster->AllImmune == 0; }));
  monster->SetHp(0);
  EXPECT_TRUE(PlayUntil([&] { return mend() || !monster; }, 3));
  Advance(1);
}

TEST_F(BattleTest, TheTurretFiresOnlyAtWhomTheFirstRifleReaches) {
  constexpr int Turret = 10002;
  UseShippedMonsters();
  PlaceMonster({0, 0, 19}, Turret);
  const auto isHurt = [] { return Mecha().BattleProperty.HP < Mecha().MaxHp(); };
  PlacePlayer({0, 0, 6});
  EXPECT_FALSE(PlayUntil(isHurt, 6));
  PlacePlayer({0, 0, 8});
  EXPECT_TRUE(PlayUntil(isHurt, 6));
}

INSTANTIATE_TEST_SUITE_P(Shipped, Bestiary,
                         testing::Values(10001, 10002, 10003, 10004, 10005, 10007, 20001, 30001, 30002, 30003),
                         testing::PrintToStringParamName());

}  // namespace
