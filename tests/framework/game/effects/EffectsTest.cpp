#include "../Staging.h"
#include "battle/core/IFireOption.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/effects/TrailRenderer.h"
#include "engine/lua/Lua.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/effects/EffectCtrl.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectQueue.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/effects/ParticleComponents.h"
#include "framework/game/effects/ProductSystem.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/CoroutineSystem.h"

using namespace engine;
using testing::ElementsAre;

class EffectTestGun : public Component, public IFireOption {
 public:
  bool Firing = false;
  void FireBegin(int, AttackType) override { Firing = true; }
  void FireShut() override { Firing = false; }
  DESCRIBED(EffectTestGun)
};
DESCRIBE(EffectTestGun) { type.Inherits<Component>().Implements<IFireOption>(); }

class EffectPlays : public GameTest {
 protected:
  static bool Sparks(Ref<SceneObject> effect) {
    return ChildOf(effect, "Sparks").GetComponent<ParticleSystem>()->IsPlaying();
  }

  EffectSystem& Effects = EffectSystem::Instance();
  Ref<SceneObject> Flare = TemplateFrom(R"(
Position: [1, 0, 0]
Components: [EffectTestGun, EffectCtrl, TrailRenderer]
Children: [{Name: Sparks, Active: false, Components: [ParticleSystem]}])");
  Ref<Transform> Carrier = Staged("Position: [0, 0, 5]")->GetTransform();
};

TEST_F(EffectPlays, ACopyPlaysAtTheTemplatesPlaceAndReturnsToThePool) {
  const auto copy = Effects.PlayFromPrefab(Flare, Carrier, 1);
  ProductSystem::Instance().InitAIProduct(1);
  ProductSystem::Instance().AddActorProduct(1, copy->GetComponent<Product>());
  GameHelper::BeginAllFire(copy, 1, AttackType::Other);
  EXPECT_THAT(copy->GetTransform().Position(), IsNear({1, 0, 0}));
  EXPECT_EQ(copy->GetTransform().Parent(), Carrier);
  Advance(0.9f);
  EXPECT_TRUE(Sparks(copy) && copy->GetComponent<EffectTestGun>()->Firing);

  Advance(0.2f);
  EXPECT_FALSE(copy->ActiveSelf() || copy->GetComponent<EffectTestGun>()->Firing);
  EXPECT_TRUE(ProductSystem::Instance().ProductsOf(1).empty());
  EXPECT_EQ(Effects.PlayFromPrefab(Flare, Carrier, 1, false), copy);
  EXPECT_TRUE(Sparks(copy) && copy->GetComponent<TrailRenderer>()->Enabled());
  EXPECT_FALSE(copy->GetTransform().Parent());
}

TEST_F(EffectPlays, TheEndOfAPlayThatWasCutShortSparesTheNextOne) {
  const auto copy = Effects.PlayFromPrefab(Flare, nullptr, 1);
  copy->GetComponent<Effect>()->OnRemove();
  EXPECT_TRUE(Effects.ListEffect().empty());
  ASSERT_EQ(Effects.PlayFromPrefab(Flare, nullptr, 0), copy);
  Advance(2);
  EXPECT_TRUE(Sparks(copy));
}

TEST_F(EffectPlays, APlayEndsWhoeverParksItsObject) {
  const auto copy = Effects.PlayFromPrefab(Flare, nullptr, 1);
  GameHelper::RecycleEffect(copy);
  ASSERT_EQ(GameHelper::CreatEffect(Flare, Carrier), copy);
  Advance(2);
  EXPECT_TRUE(Sparks(copy));

  ObjectPool::Instance().RecycleObj(Effects.PlayFromInstance(copy, 1));
  ASSERT_EQ(GameHelper::CreatEffect(Flare, Carrier), copy);
  Advance(2);
  EXPECT_TRUE(Sparks(copy));
}

TEST_F(EffectPlays, TheBattlesClearSparesPlaysBegunAfterIt) {
  EventManager::QueueEvent(BattleClearEvent());
  CoroutineSystem::Instance()->KillAll();
  const auto copy = Effects.PlayFromPrefab(Flare, nullptr, 1);
  const auto inPlace = Effects.PlayFromInstance(Instantiate(Flare), 1);
  EventManager::Instance().Drain();
  EXPECT_TRUE(Sparks(copy) && Sparks(inPlace));
  Advance(1.1f);
  EXPECT_FALSE(Sparks(copy) || Sparks(inPlace));
}

TEST_F(EffectPlays, OnlyItsOwnCopiesAreRecycled) {
  const auto other = GameHelper::CreatEffect(Flare, Carrier);
  EXPECT_THAT(other->GetTransform().Position(), IsNear({0, 0, 5}));
  Effects.RecycleInstance(other);
  EXPECT_TRUE(Sparks(other));
  std::vector<Ref<SceneObject>> list{nullptr, other};
  GameHelper::RecycleEffect(list);
  EXPECT_TRUE(list.empty() && !other->ActiveSelf());
}

TEST_F(EffectPlays, TheBattlesClearEndsTheTimedPlays) {
  const auto timed = Effects.PlayFromPrefab(Flare, nullptr, 5);
  const auto lasting = Effects.PlayFromPrefab(Flare, nullptr, 0);
  const auto inPlace = Effects.PlayFromInstance(Instantiate(Flare, Carrier), 5, false);
  Effects.PlayFromPrefab(Flare, nullptr, 5)->DestroyNow();
  EventManager::QueueEvent(BattleClearEvent());
  CoroutineSystem::Instance()->KillAll();
  EventManager::Instance().Drain();
  EXPECT_FALSE(Sparks(timed) || Sparks(inPlace));
  EXPECT_EQ(inPlace->GetTransform().Parent(), Carrier);
  EXPECT_TRUE(Sparks(lasting));
}

TEST_F(EffectPlays, ADetachedObjectIsPutBackAndAReplayStartsTheTimeAnew) {
  const auto effect = Effects.PlayFromInstance(Instantiate(Flare, Carrier), 1, false);
  Carrier->SetPosition({0, 0, 9});
  Advance(0.6f);
  EXPECT_THAT(effect->GetTransform().Position(), IsNear({1, 0, 5}));
  Effects.PlayFromInstance(effect, 1, false);
  Advance(0.6f);
  EXPECT_TRUE(Sparks(effect));
  Carrier->SetPosition({0, 0, 20});
  Advance(0.6f);
  EXPECT_FALSE(Sparks(effect));
  EXPECT_THAT(effect->GetTransform().Position(), IsNear({1, 0, 20}));
}

TEST_F(EffectPlays, ASweepEndsADetachedPlayAndLeavesTheObjectToItsParent) {
  const auto flash = Effects.PlayFromInstance(Instantiate(Flare, Carrier), 1, false);
  for (const float seconds : {0.5f, 2.0f}) {
    Effects.PlayFromInstance(flash, 1, false);
    Advance(seconds);
    ProductSystem::Instance().RemoveAllProducts();
    EXPECT_FALSE(Sparks(flash));
    EXPECT_EQ(flash->GetTransform().Parent(), Carrier);
  }
}

TEST_F(EffectPlays, ADetachedObjectGoesWithItsParent) {
  const auto flash = Effects.PlayFromInstance(Instantiate(Flare, Carrier), 1, false);
  Carrier->Owner().Destroy();
  Advance(0.5f);
  EXPECT_TRUE(flash);
  Advance(0.6f);
  EXPECT_FALSE(flash);
}

TEST_F(EffectPlays, AnObjectWithoutAParentKeepsItsPlacement) {
  const auto effect = Effects.PlayFromInstance(Instantiate(Flare), 0, false);
  effect->GetTransform().SetPosition({3, 0, 0});
  Effects.CloseInstance(effect);
  EXPECT_THAT(effect->GetTransform().Position(), IsNear({3, 0, 0}));
  EXPECT_THAT(effect->GetTransform().LocalScale(), IsNear(Vector3::One));
}

TEST_F(EffectPlays, AFilteredObjectRunsOn) {
  const auto effect = Staged(R"(
Children:
  - {Name: Sparks, Components: [ParticleSystem], Children: [{Name: Glow, Tag: EffectFillter, Components: [ParticleSystem]}]}
  - {Name: Smoke, Tag: EffectFillter, Components: [ParticleSystem]})");
  ExtensionMethods::StopAllEffect(effect);
  EXPECT_TRUE(!Sparks(effect) && ChildOf(effect, "Sparks").ActiveSelf());
  EXPECT_TRUE(ChildOf(effect, "Sparks/Glow").GetComponent<ParticleSystem>()->IsPlaying());
  ExtensionMethods::ShutAllEffect(effect);
  EXPECT_FALSE(ChildOf(effect, "Sparks").ActiveSelf());
  EXPECT_TRUE(ChildOf(effect, "Smoke").GetComponent<ParticleSystem>()->IsPlaying());
}

TEST_F(EffectPlays, AnEffectRecyclesItselfAlsoWhenItsParticlesAreOnItsRoot) {
  const auto effect = Staged("Components: [ParticleSystem, EffectCtrl]");
  const auto ctrl = effect->GetComponent<EffectCtrl>();
  int resets = 0;
  ctrl->StartRoutine(ctrl->AutoRecycle(-1, [&] { ++resets; }));
  Advance(0.9f);
  EXPECT_EQ(resets, 0);
  Advance(0.2f);
  EXPECT_EQ(resets, 1);
  EXPECT_EQ(ObjectPool::Instance().GetObj(effect->Name()), effect);
}

TEST_F(EffectPlays, ParticlesMoveThroughAPauseAndReportTheirEnd) {
  const auto effect = Staged(
      "Components: [ParticleSystem: {Loop: false, Duration: 0.2, StartLifetime: 0.2}, PauseToPlayParticle, "
      "ParticleSystemCallback]");
  int stops = 0;
  effect->GetComponent<ParticleSystemCallback>()->AddCallback([&] { ++stops; });
  Time::SetScale(0);
  Step(60);
  EXPECT_EQ(stops, 1);
}

TEST_F(EffectPlays, EveryStartOfAWatchedSystemIsReported) {
  const auto system = Staged("Components: [ParticleSystem: {PlayOnEnable: false}]")->GetComponent<ParticleSystem>();
  int starts = 0;
  CoroutineSystem::Instance()->Creat(ExtensionMethods::OnParticleSystemPlayed(system, [&] { ++starts; }));
  for (int run = 0; run < 2; ++run) {
    system->Play();
    Step(3);
    system->StopAndClear();
    Step(3);
  }
  EXPECT_EQ(starts, 2);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("音频节点播放！", "音频节点播放！"));
}

class ThreePartEffect : public GameTest {
 protected:
  std::string Shown() const {
    std::string shown;
    for (const auto& part : Queue->GetTransform().Children()) {
      if (part->Owner().ActiveSelf()) shown += part->Owner().Name();
    }
    return shown;
  }

  Ref<EffectQueue> Queue = Staged(R"(
Components: [EffectQueue: {startEffect: ./S, loopEffect: ./L, endEffect: ./E}]
Children: [{Name: S}, {Name: L}, {Name: E}])")
                               ->GetComponent<EffectQueue>();
  std::string Calls;
};

TEST_F(ThreePartEffect, ThePartsFollowEachOtherAndOnlyTheLastActionsRunOnce) {
  EXPECT_EQ(Shown(), "");
  Queue->Init(9, [&] { Calls += "old"; });
  Queue->Init(
      2, [&] { Calls += "e"; }, [&] { Calls += "l"; });
  Queue->onStartEffectPlayEnd.Add([&] { Calls += "s"; });
  const std::tuple<float, const char*, const char*> moments[] = {{0.46f, "S", ""}, {0.1f, "SL", "s"}, {0.3f, "L", "s"},
                                                                 {1.6f, "L", "s"}, {0.2f, "E", "sl"}, {0.8f, "E", "sl"},
                                                                 {0.2f, "", "sle"}};
  for (const auto& [seconds, shown, calls] : moments) {
    Advance(seconds);
    EXPECT_EQ(Shown() + '/' + Calls, std::string(shown) + '/' + calls);
  }
  Queue->Init(0);
  Advance(3);
  EXPECT_EQ(Calls, "sle");
}

TEST_F(ThreePartEffect, AForcedEndPlaysTheEndPartAndLeavesNothingBehind) {
  Queue->Init(60);
  Queue->ForceEnd();
  Advance(1);
  EXPECT_EQ(Queue->state, EffectQueueState::End);
  Advance(1);
  EXPECT_EQ(Shown(), "");
}

TEST_F(ThreePartEffect, AScriptsLoopFunctionCountsOnlyWithAnEndFunction) {
  Lua::Globals().Set("queue", Queue);
  Lua::Run("me = {calls = ''}; function note(self) self.calls = self.calls .. 'x' end; queue:InitLua(0, me, nil, note)",
           "t");
  Advance(2);
  Lua::Run("assert(me.calls == ''); queue:InitLua(0, me, note, note)", "t");
  Advance(2);
  Lua::Run("assert(me.calls == 'xx' and queue._state == Types.EffectQueueState.Stop)", "t");
}
