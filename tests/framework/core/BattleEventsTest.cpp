/*
 * Checks that battle events copy positions and directions out of the objects they are made from.
 */
#include "engine/scene/Component.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "support/EngineTest.h"

using namespace engine;

class BattleEventsTest : public EngineTest {
 protected:
  // Events know an actor only as a component, so any component can stand in for one.
  static Ref<Actor> ActorAt(Vector3 position) {
    // bit_cast needs both Ref types to be trivially copyable and of one size. The object is a
    // Transform, so nothing that only an Actor has may be used through it.
    const Ref<Transform> transform = SceneObject::Create("Actor")->GetTransform();
    transform->SetPosition(position);
    return std::bit_cast<Ref<Actor>>(transform);
  }
};

TEST_F(BattleEventsTest, TheyTakePlacesAndDirectionsWhenTheyAreMade) {
  const Ref<Actor> actor = ActorAt({1, 2, 3});
  const Ref<SceneObject> bullet = SceneObject::Create("Bullet");
  bullet->GetTransform().SetForward(Vector3::Left);
  EXPECT_THAT(DamageMissEvent(actor).WorldPos, IsNear({1, 2, 3}));
  // The place is the actor's, not that of the bullet.
  EXPECT_THAT(DamageEvent(5, actor, false, 7, DamgeType::Crit, nullptr, bullet).WorldPos, IsNear({1, 2, 3}));
  EXPECT_THAT(BulletHitEnemyEvent(actor, true, bullet).DamageDir, IsNear(Vector3::Left));
  EXPECT_THAT(BulletHitEnemyEvent(actor, true, nullptr).DamageDir, IsNear({}));
}
