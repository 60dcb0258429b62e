#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/PlayerControls.h"
#include "battle/actors/gauges/UIPowerBarCtrl.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/weapons/ArmedTest.h"
#include "battle/weapons/FireBase.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Assets.h"
#include "engine/input/InputFeed.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/account/GameSettings.h"
#include "scripting/lua/CallLuaSystem.h"
#include "support/Pointing.h"
#include "support/ScriptContent.h"

using namespace engine;
using enum PlayerBehaviorState;

namespace {

// The shipped mecha with its tree, in the empty room.
class PlayerTree : public ArmedTest {
 protected:
  void Play(int weaponId = Rifle) {
    Player().EquipPart(weaponId);
    MechaActs = true;
    EnterEmptyRoom();
    held_.Listen<FireBeginEvent>([this](const auto&) { Volleys.push_back(Time::Now()); });
    Advance(0.2f);
  }

  static void Push(Vector2 direction) {
    const Vector2 centre = Pointing::PixelOf(*Mecha().Joystick);
    Pointing::Press(centre);
    Pointing::MoveTo(centre + direction * 200);
  }
  static void Flick(Vector2 direction) {
    Push(direction);
    Pointing::Release();
  }
  static void Dash() {
    EventManager::QueueEvent(BattleRushButtonClickedEvent());
    ASSERT_TRUE(Becomes(Roll));
  }
  static Ref<SceneObject> PrefabOf(const std::string& name) {
    return Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/" + name + ".prefab");
  }
  static bool Becomes(PlayerBehaviorState state) {
    return PlayUntil([state] { return Mecha().BehaviorState == state; }, 1);
  }
  static Vector3 Place() { return Mecha().GetTransform().Position(); }
  static bool PassesThroughBullets() {
    return Physics::IsLayerCollisionIgnored(Layers::IndexOf("PlayerCharacter"), Layers::IndexOf("Bullets"));
  }
  void TearDown() override {
    held_.Release();
    ArmedTest::TearDown();
  }

  std::vector<float> Volleys;

 private:
  Holdings held_;
};

TEST_F(PlayerTree, RunsByStickAndKeysAndHoldsItsFireMeanwhile) {
  Play();
  Push({0, 1});
  Dummy({3, 0, 9});
  Advance(1);
  EXPECT_EQ(Mecha().BehaviorState, PlayerBehaviorState::Run);
  EXPECT_TRUE(Mecha().Animation->IsPlaying("ANI_Run_01"));
  EXPECT_THAT(Place(), IsNear({0, 0, 2.5f + Mecha().BattleProperty.MoveSpeed()}, 0.3f));
  EXPECT_THAT(Volleys, testing::IsEmpty());
  Pointing::Release();
  EXPECT_TRUE(Becomes(Shoot));

  PlayerCtrlKeyboard keys(Mecha().Joystick);
  InputFeed::KeyDown(KeyCode::A);
  for (int frame = 0; frame < 25; ++frame) {
    Step();
    keys.Update();
  }
  EXPECT_EQ(Mecha().BehaviorState, PlayerBehaviorState::Run);
  EXPECT_LT(Place().x, -1.5f);
}

TEST_F(PlayerTree, ShootsTheNearestAtTheWeaponsRhythmThenTheNextThenRests) {
  Play();
  const Ref<AIActor> near = Dummy({-3, 0, 6}), far = Dummy({3, 0, 9});
  ASSERT_TRUE(PlayUntil([&] { return Volleys.size() == 3; }));
  const ShooterProp rhythm = Gun().GetShooterProp();
  EXPECT_NEAR(Volleys[2] - Volleys[1], 2 * rhythm.consecutiveDur + rhythm.fireInterval, 0.03f);
  EXPECT_THAT(Actors().CurrentLookedOnEnemy, testing::ElementsAre(near->ID));
  EXPECT_GT(Loss(near), 0);
  EXPECT_EQ(Loss(far), 0);

  near->SetHp(0, true);
  EXPECT_TRUE(PlayUntil([&] { return Loss(far) > 0; }, 2));
  EXPECT_THAT(Actors().CurrentLookedOnEnemy, testing::ElementsAre(far->ID));
  far->GetTransform().SetPosition({0, 0, 20});
  EXPECT_TRUE(Becomes(Idle));
  EXPECT_TRUE(Mecha().shootRange->ActiveSelf());
  EXPECT_THAT(Actors().CurrentLookedOnEnemy, testing::IsEmpty());
}

// A battle's end clears it a moment before it is destroyed.
TEST_F(PlayerTree, AttacksNoMoreOnceItIsCleared) {
  Play();
  Dummy({0, 0, 9});
  ASSERT_TRUE(Becomes(Shoot));
  Mecha().Clear();
  Volleys.clear();
  Advance(1.5f);
  EXPECT_THAT(Volleys, testing::IsEmpty());
}

TEST_F(PlayerTree, LetsGoOfATargetWithoutALockEffectToo) {
  Play();
  Actors().AILookonEffct = nullptr;
  const Ref<AIActor> target = Dummy({0, 0, 7});
  ASSERT_TRUE(Becomes(Shoot));
  ASSERT_THAT(Actors().CurrentLookedOnEnemy, testing::ElementsAre(target->ID));
  target->GetTransform().SetPosition({0, 0, 20});
  EXPECT_TRUE(Becomes(Idle));
  Step(2);
  EXPECT_THAT(Actors().CurrentLookedOnEnemy, testing::IsEmpty());
}

TEST_F(PlayerTree, LeavesATargetBehindCoverForOneInTheOpen) {
  Play();
  const Ref<SceneObject> cover =
      Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/Level/Room/Cover.prefab"));
  cover->GetTransform().SetPosition({0, 0, 5});
  const Ref<AIActor> hidden = Dummy({0, 0, 7});
  ASSERT_TRUE(PlayUntil([&] { return Volleys.size() == 2; }));
  EXPECT_EQ(Loss(hidden), 0);
  const Ref<AIActor> open = Dummy({4, 0, 8});
  EXPECT_TRUE(PlayUntil([&] { return Loss(open) > 0; }, 2));
}

class PlayerTreeArmed : public PlayerTree, public testing::WithParamInterface<int> {};

TEST_P(PlayerTreeArmed, HitsAMonsterBehindItUsesAFullRingAndIsSilenced) {
  Play(GetParam());
  PlacePlayer({0, 0, 9});
  const Ref<AIActor> dummy = Dummy({2, 0, 6});
  Mecha().UIPowerBarCtrl->FillPowerBar();
  ASSERT_TRUE(PlayUntil([&] { return Loss(dummy) > 0 && !Volleys.empty(); }, 4));
  EXPECT_FALSE(Mecha().UIPowerBarCtrl->bFilled);

  EventManager::QueueEvent(PlayerChangeNegativeEvent(PlayerNegativeState::Silence));
  EXPECT_TRUE(Becomes(Idle));
  Volleys.clear();
  Advance(2);
  EXPECT_THAT(Volleys, testing::IsEmpty());
  EXPECT_EQ(Gun().Shooter->GetFireState(), FireState::Off);
}

INSTANTIATE_TEST_SUITE_P(Weapons, PlayerTreeArmed, testing::Values(100001, 100002, 100003, 100004));

TEST_F(PlayerTree, AFlickDashesThroughAMonsterForOnePointAlsoAfterARestart) {
  Play();
  GameSettings::Instance()->SetBattleRushButtonOn(false);
  Mecha().BehaviorTree->Restart();
  Dummy({0, 0, 4.5f});
  const float hp = Mecha().HP();
  Flick({0, 1});
  ASSERT_TRUE(Becomes(Roll));
  EXPECT_NEAR(Mecha().RollPoint(), 2, 0.1f);
  EXPECT_TRUE(PassesThroughBullets());
  ASSERT_TRUE(Becomes(Shoot));
  EXPECT_THAT(Place(), IsNear({0, 0, 6.5f}, 0.35f));
  EXPECT_EQ(Mecha().HP(), hp);
  EXPECT_FALSE(PassesThroughBullets());
}

TEST_F(PlayerTree, AFlickBetweenTwoFramesDashes) {
  Play();
  GameSettings::Instance()->SetBattleRushButtonOn(false);
  const Vector2 centre = Pointing::PixelOf(*Mecha().Joystick);
  Pointing::MoveTo(centre);
  InputFeed::MouseDown(centre);
  InputFeed::MouseMove(centre + Vector2(200, 0));
  InputFeed::MouseUp(centre + Vector2(200, 0));
  ASSERT_TRUE(Becomes(Roll));
  ASSERT_TRUE(Becomes(Idle));
  EXPECT_THAT(Place(), IsNear({4, 0, 2.5f}, 0.35f));
}

TEST_F(PlayerTree, NoDashFromASlowReleaseOrWithoutPointsOrWhileTheButtonIsOn) {
  Play();
  GameSettings::Instance()->SetBattleRushButtonOn(false);
  Push({0, 1});
  Advance(0.3f);
  Pointing::Release();
  EXPECT_FALSE(Becomes(Roll));

  GameSettings::Instance()->SetBattleRushSensitivity(0);
  Push({0, 1});
  Advance(0.1f);
  Pointing::Release();
  EXPECT_FALSE(Becomes(Roll));
  Flick({0, 1});
  EXPECT_TRUE(Becomes(Roll)) << "the slider's end leaves the quickest flicks";
  Advance(1);
  GameSettings::Instance()->SetBattleRushSensitivity(0.5f);
  Push({0, 1});
  Advance(0.1f);
  Pointing::Release();
  EXPECT_TRUE(Becomes(Roll)) << "each step of the slider counts";
  Advance(1);
  GameSettings::Instance()->SetBattleRushSensitivity(2);
  Push({0, 1});
  Advance(0.3f);
  Pointing::Release();
  EXPECT_TRUE(Becomes(Roll)) << "the slider allows slower flicks";
  Advance(1);

  Mecha().SetRollPoint(0);
  Flick({0, 1});
  EXPECT_FALSE(Becomes(Roll));
  EXPECT_THAT(Logged.TakeInfos(), testing::Contains("翻滚点数不够"));

  Mecha().SetRollPoint(3);
  GameSettings::Instance()->SetBattleRushButtonOn(true);
  Flick({0, 1});
  EXPECT_FALSE(Becomes(Roll));
  EventManager::QueueEvent(BattleRushButtonClickedEvent());
  EXPECT_TRUE(Becomes(Roll));
}

TEST_F(PlayerTree, ADashStaysInTheRoomAndLeavesNoLayerIgnoredWhenTheMechaGoes) {
  Play();
  PlacePlayer({4, 0, 5});
  Mecha().GetTransform().SetForward({1, 0, 1});
  EventManager::QueueEvent(BattleRushButtonClickedEvent());
  ASSERT_TRUE(Becomes(Roll));
  ASSERT_TRUE(Becomes(Idle));
  EXPECT_LT(Place().x, 5.5f);
  EXPECT_GT(Place().z, 6.5f);

  EventManager::QueueEvent(BattleRushButtonClickedEvent());
  ASSERT_TRUE(Becomes(Roll));
  Mecha().Owner().DestroyNow();
  EXPECT_FALSE(PassesThroughBullets());
}

TEST_F(PlayerTree, TheRushButtonDashesWhereTheMechaFaces) {
  Play();
  const Vector3 from = Place(), ahead = Vector3{1, 0, 1}.Normalized();
  Mecha().GetTransform().SetForward(ahead);
  EventManager::QueueEvent(BattleRushButtonClickedEvent());  // with the key and the button at once
  Dash();
  EXPECT_NEAR(Mecha().RollPoint(), 2, 0.1f);
  ASSERT_TRUE(Becomes(Idle));
  EXPECT_THAT((Place() - from).Normalized(), IsNear(ahead, 0.02f));
}

TEST_F(PlayerTree, TheRushButtonDashesWhereTheStickPointsBeforeTheMechaHasTurned) {
  Play();
  const Vector3 from = Place();
  PlayerCtrlKeyboard keys(Mecha().Joystick);
  InputFeed::KeyDown(KeyCode::D);
  Step();
  keys.Update();
  Dash();
  Advance(0.1f);
  EXPECT_THAT((Place() - from).Normalized(), IsNear(Vector3::Right, 0.05f));
}

TEST_F(PlayerTree, ADashPassesThroughTheMechasOwnDevices) {
  Play();
  for (const char* device : {"Device/ColorBlock", "Device/BubbleBomb", "Effect/ElementBall"}) {
    SCOPED_TRACE(device);
    PlacePlayer({0, 0, 2.5f});
    const Ref<SceneObject> object = Instantiate(PrefabOf(device), {0, 0.6f, 4.5f}, Quaternion::Identity);
    Dash();
    ASSERT_TRUE(Becomes(Idle));
    EXPECT_THAT(Place(), IsNear({0, 0, 6.5f}, 0.35f));
    object->Destroy();
  }
}

TEST_F(PlayerTree, ADashOverTheLineCountsAsCrossingIt) {
  Play();
  Instantiate(PrefabOf("Level/Room/Beacon"), {0, 0, 4.6f}, Quaternion::Identity);
  Advance(0.2f);
  ASSERT_TRUE(Actors().IsWait);
  Dash();
  ASSERT_TRUE(Becomes(Idle));
  Advance(0.1f);
  EXPECT_FALSE(Actors().IsWait);
}

// After a dash straight at its target it shoots before the buff has heard of the dash's end. The other boost ends with
// the second volley.
TEST_F(PlayerTree, ItFollowsTheRhythmThatABuffGivesItsWeaponAfterADash) {
  Play();
  CallLuaSystem::Instance().Init();
  Dummy({0, 0, 9});
  for (const auto& [buff, way, volleys] : {std::tuple{3004, Vector3{0, 0, 1}, 2u}, {4014, Vector3{1, 0, 0}, 3u}}) {
    SCOPED_TRACE(buff);
    PlacePlayer({0, 0, 2.5f});
    BuffSystem::Instance().AddBuff(buff);
    ASSERT_TRUE(Becomes(Shoot));
    Mecha().GetTransform().SetForward(way);
    Dash();
    ASSERT_TRUE(Becomes(Shoot));
    Volleys.clear();
    ASSERT_TRUE(PlayUntil([&] { return Volleys.size() == volleys; }, 3));
    const ShooterProp rhythm = Gun().GetShooterProp();
    EXPECT_NEAR(Volleys[volleys - 1] - Volleys[volleys - 2],
                (rhythm.consecutiveCount - 1) * rhythm.consecutiveDur + rhythm.fireInterval, 0.03f);
    BuffSystem::Instance().RemoveBuff(buff);
  }
}

TEST_F(PlayerTree, AnActiveSkillHoldsItAndThenItShootsAgain) {
  Play();
  Dummy({1, 0, 9});
  ASSERT_TRUE(Becomes(Shoot));
  ASSERT_TRUE(SkillSystem::Instance().ReleaseActiveSkill());
  ASSERT_TRUE(Becomes(Skill));
  const Vector3 place = Place();
  EventManager::QueueEvent(BattleRushButtonClickedEvent());
  Push({1, 0});
  Advance(0.3f);
  EXPECT_THAT(Place(), IsNear(place));
  EXPECT_EQ(Mecha().RollPoint(), 3) << "a dash that cannot begin costs nothing";
  EXPECT_TRUE(Becomes(PlayerBehaviorState::Run));
  Pointing::Release();
  EXPECT_TRUE(Becomes(Shoot));
}

TEST_F(PlayerTree, AScriptedSkillRunsUntilItsScriptSaysSoAndEndsEvenWhenThatFails) {
  AddLuaScripts({{"main.lua", R"(
    _G.Steps = ""
    function SkillAction(id, step) _G.Steps, _G.Left = Steps .. id .. step, 10 end
    function SkillUpdateAction(id, step)
      _G.Left = Left - 1
      if Left > 0 then return Types.TaskStatus.Running end
      _G.Steps = Steps .. step
      if id == "401" then return Types.TaskStatus.Success end
    end)"}});
  CallLuaSystem::Instance().Init();
  Play();
  for (const char* skill : {"401", "9"}) {
    Mecha().SetTreeSkill(skill);
    EXPECT_TRUE(Becomes(Skill));
    EXPECT_TRUE(Becomes(Idle));
    EXPECT_EQ(Mecha().BehaviorTree->Get<std::string>("CurSkillName"), "");
  }
  EXPECT_EQ(EvaluateLua("Steps"), "401StartUpdate9StartUpdate");
}

TEST_F(PlayerTree, ItClearsARoomRunsThroughTheDoorAndClearsTheNext) {
  UseRoom("0", "10001", "0,9");
  MechaActs = true;
  StartBattle();
  ASSERT_TRUE(PlayUntilState("Door", 20));
  Push({0, 1});
  ASSERT_TRUE(PlayUntilState("CheckResult")) << Place().ToString();
  Pointing::Release();
  EXPECT_EQ(Battle().CurRoundNum, 2);
  EXPECT_TRUE(PlayUntilState("Door", 20));
}

TEST_F(PlayerTree, ItIsFreeAgainAfterAPortal) {
  Play();
  EventManager::QueueEvent(PlayerChangeBehaviorEvent(Skill));
  ASSERT_TRUE(Becomes(Skill));
  EXPECT_TRUE(Becomes(Idle));
}

TEST_F(PlayerTree, TheOlderDashGoesAheadAndThenTurnsToTheMonster) {
  Play();
  Mecha().BehaviorTree->Stop();
  Dummy({4, 0, 4});
  Sandbox::AddContent({{"Roll.asset", R"(
Class: BehaviorTreeAsset
Variables: {Avatar: null}
Root: {Class: PlayerRoll, RollTime: 0.2, AnimationTar: $Avatar, AnimationName: ANI_Roll_01, LastAnimationName: ANI_Idle_01}
)"}});
  const Ref<BehaviorTree> tree = Mecha().Owner().AddComponent<BehaviorTree>();
  tree->Source = Assets::Load<BehaviorTreeAsset>("Roll.asset");
  tree->Repeats = false;
  tree->SetVariable("Avatar", Mecha().AvatarObject);
  ASSERT_TRUE(PlayUntil([&] { return tree->Status() == TaskStatus::Success; }, 0.4f));
  EXPECT_THAT(Place(), IsNear({0, 0, 2.5f + 0.2f * 8}, 0.2f));
  EXPECT_GT(Mecha().GetTransform().Forward().x, 0.8f);
  EXPECT_FALSE(PassesThroughBullets());
}

}  // namespace
