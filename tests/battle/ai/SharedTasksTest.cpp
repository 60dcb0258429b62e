#include "battle/actors/Shields.h"
#include "battle/ai/ActionHelper.h"
#include "battle/ai/TaskTest.h"
#include "data/config/StaticDataUtils.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/effects/LineRenderer.h"
#include "engine/physics/Physics.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/state/GameState.h"

using namespace engine;
using enum TaskStatus;

namespace {

class SharedTasks : public TaskTest {
 protected:
  ClipState& Clip() { return *Monster->GetComponent<ClipPlayer>()->State("Long"); }
};

TEST_F(SharedTasks, TasksEndAsAndWhenTheyShould) {
  const std::string clip = "targetGameObject: ., animationName: Long";
  const std::string sight = "{Class: CanTarget2See, useTag: true, otherTag: Player, ";
  const struct {
    std::string Root;
    TaskStatus Result;
    float Seconds;
  } cases[] = {
      {"{Class: AnimationPlayWhole, " + clip + "}", Success, 2},
      {"{Class: AnimationPlayWhole, AniTime: 0.5, " + clip + "}", Success, 0.5f},
      {"{Class: AnimationPlayWhole, targetGameObject: ., animationName: Other}", Failure, 0},
      {"{Class: AnimationPlayPart, StartFrame: 10, EndFrame: 40, isPlayBack: true, " + clip + "}", Success, 1},
      {"{Class: PlayAnimationWithTime, time: 0.3, " + clip + "}", Success, 0.3f},
      {"{Class: PlayAnimationWithTime, time: 0.3}", Failure, 0},
      {"{Class: PlayWithSpeedTest, animationName: Long, speed: 2}", Success, 0},
      {"{Class: SizeChange, Object: ./Model, deltaTime: 0.4}", Success, 0.4f},
      {"{Class: Sequence, Children: [{Class: RotateSelf, selfPart: ./Model, time: 0.2}, "
       "{Class: ResetForwardToUpParent, target: ./Model}]}",
       Success, 0.75f},
      {"{Class: Sequence, Children: [{Class: AIAttackEndAction}, {Class: AIAttackStartAction}]}", Success, 2},
      {"{Class: FirePosSetting, LeftFirePos: ./Model, Angle: 20}", Success, 0},
      {"{Class: PlayEffectWithPrefab}", Failure, 0},
      {"{Class: PlayEffectWithPrefab, targetPrefab: Assets/_Assets_HotFix/Prefab/Effect/AIBloom.prefab, isPlayerPos: "
       "true}",
       Success, 0},
      {"{Class: PlayByEffectSystem, 特效来自预制体: true, 特效: Assets/_Assets_HotFix/Prefab/Effect/AIBloom.prefab, "
       "坐标偏移: [0, 1, 0]}",
       Success, 0},
      {"{Class: AudioNodeInBehavior, 声音事件: 玩家冲刺}", Success, 0},
      {"{Class: IsExist, 存在: 所有元素}", Failure, 0},
      {"{Class: IsExist, 对于: [], 存在: 所有元素}", Success, 0},
      {"{Class: IsExist, 对于: []}", Failure, 0},
      {"{Class: IsExist, 对于: [null, ./Model]}", Success, 0},
      {"{Class: IsExist, 对于: [null, ./Model], 存在: 所有元素}", Failure, 0},
      {"{Class: IsAIOnDeadAction}", Failure, 0},
      {"{Class: ColliderMoveBack}", Failure, 0},
      {sight + "targetObjectTypes: [Player, Collider]}", Success, 0},
      {sight + "targetObjectTypes: []}", Failure, 0},
  };
  for (const auto& [root, result, seconds] : cases) {
    SCOPED_TRACE(root);
    Give(root);
    EXPECT_EQ(Outcome(), result);
    EXPECT_NEAR(Seconds, seconds, 0.09f);
  }
}

TEST_F(SharedTasks, TheTimerOfAnAbortedRunDoesNotEndTheNextAndTheSpeedRateAddsUp) {
  Give("{Class: AnimationPlayWhole, targetGameObject: ., animationName: Long, speedRate: 0.5, speed: 4}");
  Tree->Play();
  Advance(0.8f);
  EXPECT_EQ(Clip().Speed(), 2);
  EXPECT_EQ(Outcome(), Success);
  EXPECT_NEAR(Seconds, 2, 0.07f);
}

TEST_F(SharedTasks, ADefenceHealsUntilItsShieldBreaksAndTakesBackWhatIsLeft) {
  Give("{Class: AIIntoDefenseState}");
  Monster->BattleProperty.HP = 100;
  Tree->Play();
  Advance(2.5f);
  EXPECT_EQ(Monster->ShieldValue(), 800);
  EXPECT_EQ(Monster->BattleProperty.HP, 200);
  for (int hit = 0; hit < 8; ++hit) Monster->SetHp(200 - 100);
  Advance(3);
  EXPECT_EQ(Monster->ShieldValue(), 0);
  EXPECT_EQ(Monster->BattleProperty.HP, 200);
  EXPECT_EQ(Tree->Status(), Running);

  EXPECT_EQ(Outcome(), Success);
  EXPECT_EQ(Monster->ShieldValue(), 0);
  EXPECT_EQ(Monster->BattleProperty.HP, 450);
}

TEST_F(SharedTasks, ADefendersShieldQuiversInItsOwnSize) {
  StaticDataUtils::Instance()->EffectConfigData->aiHpShieldEffect->GetTransform().SetLocalScale(Vector3::One * 2);
  Give("{Class: AIIntoDefenseState}");
  Tree->Play();
  Advance(0.1f);
  const Ref<SceneObject> shield = EffectSystem::Instance().ListEffect().at(0);
  for (const auto& [seconds, least, most] : {std::tuple{0.1f, 2.01f, 2.3f}, {0.3f, 2.0f, 2.0f}}) {
    Monster->SetHp(Monster->BattleProperty.HP - 10);
    Advance(seconds);
    EXPECT_GE(shield->GetTransform().LocalScale().x, least);
    EXPECT_LE(shield->GetTransform().LocalScale().x, most);
  }
}

TEST_F(SharedTasks, LowHpLatchesAndAHitLastsUntilTheRecovery) {
  Give("{Class: IsHpLessCondition}");
  for (const auto& [hp, result] : {std::pair{310, Failure}, {290, Success}, {900, Success}}) {
    Monster->BattleProperty.HP = hp;
    EXPECT_EQ(Outcome(), result) << hp;
  }

  Give("{Class: Sequence, Children: [{Class: IsEnemyOnHit, bOnHit: $Hit}, {Class: HitRecover, bOnHit: $Hit}]}",
       "Hit: false");
  EXPECT_EQ(Outcome(), Failure);
  BulletHitEnemyEvent hit;
  hit.Actor = Monster;
  EventManager::QueueEvent(hit);
  EXPECT_EQ(Outcome(), Success);
  EXPECT_EQ(Outcome(), Failure);
}

TEST_F(SharedTasks, StatesStayAndADyingActionEndsInDeath) {
  Give(R"({Class: Sequence, Children: [{Class: Invincible, 无敌: true}, {Class: Invincible, 无敌: true},
      {Class: Invincible, 无敌: false}, {Class: FrontInvincible, 举盾: true}, {Class: SetAIDamageDown},
      {Class: ChangeAiState, State: SuperArmor}, {Class: AIAttackEndAction}, {Class: SetPierce, 设置穿透状态: true},
      {Class: AddCameraFocus, 对象集合: [., ., ./Model]}, {Class: RemoveCameraFocus, 对象集合: [./Model, ./Shadow]}]})");
  Logged.TakeWarnings();
  EXPECT_EQ(Outcome(), Success);
  EXPECT_EQ(Monster->AllImmune, 1);
  EXPECT_TRUE(Monster->isFrontAttackInvalid);
  EXPECT_FLOAT_EQ(Monster->DamageDownPercent(), 0.9f);
  EXPECT_EQ(Monster->CurAIState, ActorState::SuperArmor);
  EXPECT_EQ(std::ranges::count(GameHelper::CameraFocus, Ref(&Monster->Owner())), 1);
  EXPECT_THAT(Logged.TakeWarnings(), testing::ElementsAre("RemoveCameraFocus: 集合中找不到Shadow"));

  for (const char* root :
       {"{Class: Sequence, Children: [{Class: IsAIOnDeadAction, 碰撞对象们: [.]}, {Class: SetAIDead}]}",
        "{Class: BloomSlef}", "{Class: ImmediatelyDie, 目标集合: [null, .]}"}) {
    Give(root);
    Monster->hasDeadAction = true;
    Monster->BattleProperty.HP = AIActor::DyingHp;
    Tree->Play();
    EXPECT_TRUE(PlayUntil([&] { return !Monster; }, 3)) << root;
  }
}

TEST_F(SharedTasks, AWatchedWallThrowsTheMonsterBackOnce) {
  Give("{Class: Selector, Children: [{Class: ColliderMoveBack}, {Class: Idle}]}", "", {3, 0, 10});
  Monster->GetTransform().SetForward(Vector3::Right);
  Tree->Play();
  Step(2);
  const float wall = Physics::Raycast({{4, 0.5f, 10}, Vector3::Right})->Point.x;
  Monster->GetTransform().SetPosition({wall - 0.6f, 0, 10});
  Advance(0.7f);
  EXPECT_EQ(Tree->Status(), Success);
  EXPECT_THAT(Monster->GetTransform().Position(), IsNear({wall - 2.6f, 0, 10}, 0.01f));
  EXPECT_THAT(Logged.TakeInfos(), testing::Contains(testing::HasSubstr("即将执行回弹")).Times(1));
}

TEST_F(SharedTasks, AStripeGrowsAlongItsWayAndOneParkedEarlyCallsNobody) {
  const Ref<SceneObject> prefab = SceneObject::CreateTemplate("Stripe");
  EXPECT_THROW(ActionHelper::CreatTrajectoryWarning(prefab, {}, {}, 1, 1), std::runtime_error);
  prefab->AddComponent<SpriteRenderer>();
  int calls = 0;
  const auto warn = [&] {
    return ActionHelper::CreatTrajectoryWarning(prefab, Mecha().GetTransform(), 2, 5, Vector3::Left, 1,
                                                [&] { ++calls; });
  };
  const Ref<SceneObject> whole = warn(), early = warn();
  EXPECT_THAT(-whole->GetTransform().Up(), IsNear(Vector3::Left));
  Advance(0.3f);
  ObjectPool::Instance().RecycleObj(early);
  const Ref<SceneObject> reused = ActionHelper::CreatTrajectoryWarning(prefab, {1, 5, 1}, {1, 0, 4}, 1, 1);
  Advance(1);
  EXPECT_EQ(calls, 1);
  EXPECT_TRUE(ObjectPool::Instance().Holds(*whole));
  EXPECT_EQ(reused, early);
  EXPECT_TRUE(reused->ActiveSelf());
  EXPECT_EQ(reused->GetComponent<SpriteRenderer>()->Size, (Vector2{1, 3}));
  EXPECT_THAT(-reused->GetTransform().Up(), IsNear(Vector3::Forward));
}

TEST_F(SharedTasks, AWarningLinePassesOtherMonstersAndEndsAtThePlayer) {
  PlaceMonster({0, 0, 7});
  Give("{Class: AIAttackLineList, Time: 1}");
  Monster->GetTransform().SetPosition({0, 1, 10});
  Tree->Restart();
  Step(2);
  const Ref<LineRenderer> line = Monster->GetComponentInChildren<LineRenderer>();
  ASSERT_TRUE(line);
  EXPECT_THAT(line->GetPoint(1).WithY(0), IsNear(Mecha().GetTransform().Position().WithY(0), 1));
}

TEST_F(SharedTasks, AnAimingLineBouncesBetweenTheWalls) {
  const Ref<LineRenderer> line = SceneObject::Create("Line")->AddComponent<LineRenderer>();
  const Vector3 direction = Vector3{1, 0, 0.1f}.Normalized();
  const RaycastHit first = *Physics::Raycast({{0, 0.5f, 10}, direction});
  ActionHelper::AICheckReflx(line, first, direction, 3, 1);
  ASSERT_EQ(line->PointCount(), 5);
  EXPECT_NEAR(line->GetPoint(4).x, -first.Point.x, 0.01f);
}

}  // namespace
