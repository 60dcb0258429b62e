#include "battle/weapons/bullets/Movers.h"

#include "battle/weapons/MoveProduct.h"
#include "engine/render/materials/Material.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/Staging.h"
#include "support/EngineTest.h"

using namespace engine;

namespace {

using Movers = GameTest;

TEST_F(Movers, APlanetFollowsAtOnceAndSpinsAfterItsDelay) {
  const Ref<SceneObject> sun = Staged("Position: [1, 0, 2]");
  const Ref<PlanetComponent> planet =
      Staged("Components: [PlanetComponent: {Delay: 1}]")->GetComponent<PlanetComponent>();
  planet->Set(sun, 90);
  sun->GetTransform().SetPosition({3, 0, 4});
  Advance(1.5f);
  EXPECT_THAT(planet->GetTransform().Position(), IsNear({3, 0, 4}));
  EXPECT_NEAR(planet->GetTransform().EulerAngles().y, 45, 2);
}

TEST_F(Movers, ATurnEndsExactlyAsAsked) {
  const Ref<RotateComponent> turn = Staged("Components: [RotateComponent]")->GetComponent<RotateComponent>();
  turn->ToForword({2, 0, 0}, Pi);
  Advance(0.2f);
  EXPECT_NEAR(turn->GetTransform().EulerAngles().y, 36, 0.1f);
  Advance(0.4f);
  EXPECT_THAT(turn->GetTransform().Forward(), IsNear(Vector3::Right));
  EXPECT_EQ(turn->TargetForword, Vector3::Zero);
}

TEST_F(Movers, TheRangeRingBlinksOnceUntilItIsClosed) {
  const Ref<ShootRangeComponent> ring = Staged(R"(
Children:
  - Components: [ShootRangeComponent: {FlickerTime: 0.5, FlickerSpeed: 0.09}]
    Children: [Components: [MeshRenderer: {Shape: Quad, Color: white}]])")
                                            ->GetComponentInChildren<ShootRangeComponent>();
  Step();
  const auto blinks = [&] {
    ring->SetFlicker();
    bool wasHidden = false;
    for (int frame = 0; frame < 40; ++frame, Step()) wasHidden |= ring->Mat->MainColor().a == 0;
    return wasHidden;
  };
  EXPECT_TRUE(blinks());
  EXPECT_FALSE(blinks());
  ring->CloseFilcker();
  EXPECT_TRUE(blinks());
}

TEST_F(Movers, AMovingProductTicksUntilTheRoomIsLeft) {
  const Ref<MoveProduct> product = Staged("Components: [MoveProduct]")->GetComponent<MoveProduct>();
  int ticks = 0;
  product->Init(2, 0.45f, [&] { ++ticks; });
  Advance(1);
  EXPECT_EQ(ticks, 2);
  EXPECT_THAT(product->GetTransform().Position(), IsNear({0, 0, 2}));
  EventManager::TriggerEvent(EnterRoomEvent());
  EXPECT_FALSE(product->Owner().ActiveSelf());
}

}  // namespace
