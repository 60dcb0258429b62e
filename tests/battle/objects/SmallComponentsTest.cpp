#include "battle/actors/attacks/ChainLightningComponent.h"
#include "battle/objects/looks/ActorEffectComponent.h"
#include "battle/objects/looks/BulletAmplification.h"
#include "battle/objects/looks/GodFX_DelayAndLife.h"
#include "battle/objects/parts/Turning.h"
#include "engine/assets/Assets.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/pool/ObjectPool.h"
#include "support/EngineTest.h"

using namespace engine;

namespace {

class SmallBattleComponents : public GameTest {
 protected:
  static Ref<SceneObject> Make(const std::string& yaml) {
    Sandbox::AddContent({{"Made.prefab", yaml}});
    return Instantiate(Assets::Load<SceneObject>("Made.prefab"));
  }
};

TEST_F(SmallBattleComponents, ADelayedEffectShowsAndHidesAgainAtEachEnabling) {
  const Ref<SceneObject> effect = Make("Components: [GodFX_DelayAndLife: {StartDelay: 1, life: 3}]");
  for (int round = 0; round < 2; ++round) {
    Advance(0.9f);
    EXPECT_FALSE(effect->ActiveSelf());
    Advance(2);
    EXPECT_TRUE(effect->ActiveSelf());
    Advance(0.2f);
    EXPECT_FALSE(effect->ActiveSelf());
    effect->SetActive(true);
  }
}

TEST_F(SmallBattleComponents, ASharedEffectIsParkedWithItsLastUser) {
  const Ref<SceneObject> original = SceneObject::CreateTemplate("Aura");
  const auto effects = SceneObject::Create("Actor")->AddComponent<ActorEffectComponent>();
  const Ref<SceneObject> aura = effects->AddEffectSingle(original);
  EXPECT_EQ(effects->AddEffectSingle(original), aura);
  effects->RemoveEffect(aura);
  EXPECT_TRUE(aura->ActiveSelf());
  effects->RemoveEffect(aura);
  EXPECT_TRUE(ObjectPool::Instance().Holds(*aura));
}

TEST_F(SmallBattleComponents, GrowthAndLifetimeEndWithTheFlight) {
  const Ref<SceneObject> bullet = Make("Components: [BulletAmplification]");
  const auto chain = SceneObject::Create("Chain")->AddComponent<ChainLightningComponent>();
  const Ref<SceneObject> start = SceneObject::Create("Start"), end = SceneObject::Create("End");
  end->GetTransform().SetPosition({3, 7, 4});
  chain->Init(start, end, 1);
  EXPECT_FLOAT_EQ(chain->GetTransform().LocalScale().z, 5);
  Advance(0.5f);
  EXPECT_GT(bullet->GetTransform().LocalScale().x, 2);

  for (const Ref<SceneObject>& object : {bullet, Ref(&chain->Owner())}) ObjectPool::Instance().RecycleObj(object);
  ObjectPool::Instance().GetObj("Chain");
  chain->Init(start, end, 1);
  end->Destroy();
  Advance(0.8f);
  EXPECT_THAT(bullet->GetTransform().LocalScale(), IsNear(Vector3::One));
  EXPECT_TRUE(chain->Owner().ActiveSelf());
  Advance(0.3f);
  EXPECT_FALSE(chain->Owner().ActiveSelf());
}

TEST_F(SmallBattleComponents, ATurretTurnsBackTheShorterWayAndAlsoEndsWithoutSpeed) {
  const auto turn = Make("Children: [{Name: Head, Rotation: [0, 270, 0], Components: [ResetToUpParent]}]")
                        ->GetComponentInChildren<ResetToUpParent>();
  int ends = 0;
  turn->Init(0, [&] { ++ends; });
  Step(2);
  turn->Init(0.5f, [&] { ++ends; });
  Advance(0.6f);
  EXPECT_EQ(ends, 2);
  EXPECT_THAT(turn->GetTransform().Forward(), IsNear(Vector3::Forward, 0.08f));
}

TEST_F(SmallBattleComponents, ContentReachesTheFieldsWithChineseNames) {
  const Ref<SceneObject> mecha = Make(R"(
Components: [LayerSetting: {Layer: 高}, MeshRenderer, SpawnDecoration: {在什么时候触发: 每次激活时}]
Children: [{Name: Drone, Components: [DecorationFloat: {偏移坐标: [0, 2, 0]}]}])");
  const Ref<Transform> drone = mecha->GetTransform().Find("Drone");
  EXPECT_EQ(mecha->GetComponent<MeshRenderer>()->SortingOrder, 1000);
  Step();
  EXPECT_THAT(drone->Position(), IsNear({0, 0.5f, 0}));
  mecha->Destroy();
  Step(2);
  EXPECT_FALSE(drone);
}

}  // namespace
