/*
 * Checks which contact hooks are called, on whom and in what order. ContactDiary turns each hook
 * into a line such as "Door enter Player". All diaries in a test write to one list in the fixture,
 * so the order of calls across objects can be compared as well. Next steps the engine and hands
 * over the lines written since the last call, and a test changes the scene between two calls.
 */
#include "PhysicsFixture.h"

using namespace engine;
using namespace testing;

namespace {

using engine::Ref;

struct ContactDiary : Component {
  // Null until Listen sets it; a diary has to be added through Listen before a hook can write.
  std::vector<std::string>* Lines = nullptr;
  std::function<void()> OnEnter = [] {};
  Collision First;

  void Write(const char* what, const Collider& other) {
    Lines->push_back(Format("{0} {1} {2}", Owner().Name(), what, other.Owner().Name()));
  }
  void OnTriggerEnter(Collider& other) override {
    Write("enter", other);
    OnEnter();
  }
  void OnTriggerStay(Collider& other) override { Write("stay", other); }
  void OnTriggerExit(Collider& other) override { Write("exit", other); }
  // Each new hit overwrites First, so it holds the latest one.
  void OnCollisionEnter(const Collision& collision) override { Write("hit", *(First = collision).Other); }
  void OnCollisionStay(const Collision& collision) override { Write("press", *collision.Other); }
  void OnCollisionExit(const Collision& collision) override { Write("part", *collision.Other); }
};

class PhysicsContacts : public PhysicsFixture {
 protected:
  Ref<ContactDiary> Listen(Ref<Component> on) {
    // The pointer is set while the component is being added, so the diary is ready before a step
    // can call its hooks.
    return on->Owner().AddComponent<ContactDiary>([&](ContactDiary& diary) { diary.Lines = &lines_; });
  }
  template <class T = BoxCollider>
  Ref<T> Trigger(std::string_view name, Vector3 position = {}) {
    const Ref<T> collider = Place<T>(name, position);
    collider->SetTrigger(true);
    return collider;
  }
  std::vector<std::string> Next(int steps = 1) {
    Step(steps);
    // Takes the lines and leaves an empty list, so a line is never reported twice.
    return std::exchange(lines_, {});
  }

 private:
  std::vector<std::string> lines_;
};

TEST_F(PhysicsContacts, TriggersReachBothSidesOnEveryStepEvenDisabledComponents) {
  const auto door = Trigger("Door");
  const auto player = Place<CapsuleCollider>("Player", {5, 0, 0});
  Launch(player, {});
  // A disabled component must still get its contact hooks.
  Listen(door)->SetEnabled(false);
  Listen(player);
  EXPECT_THAT(Next(), IsEmpty());
  // The box and the capsule each reach 0.5 along x, so they overlap below a distance of 1: 0.9
  // enters and 1.01 exits.
  player->GetTransform().SetPosition({0.9f, 0, 0});
  EXPECT_THAT(Next(), ElementsAre("Door enter Player", "Player enter Door"));
  // Two lines per step for 200 steps; the contact must not fall silent when nothing moves.
  EXPECT_THAT(Next(200), AllOf(SizeIs(400), Each(HasSubstr("stay"))));
  player->GetTransform().SetPosition({1.01f, 0, 0});
  EXPECT_THAT(Next(), ElementsAre("Door exit Player", "Player exit Door"));
  EXPECT_THAT(Next(), IsEmpty());
}

TEST_F(PhysicsContacts, FollowEveryChangeOfAVolumeAtRest) {
  const auto zone = Trigger<SphereCollider>("Zone");
  const auto post = Place<BoxCollider>("Post", {2, 0, 0});
  Listen(zone);
  const int bullets = Layers::IndexOf("Bullets");
  // The post's near face is at x = 1.5, so radius 1.6 reaches it and 1.4 does not. Scale 2 makes
  // the radius 2.8, and it also doubles the centre's offset to -6, which takes the zone away
  // again. Neither object has a rigid body, so each change has to be noticed without any movement.
  const std::pair<std::function<void()>, const char*> changes[] = {
      {[&] { zone->SetRadius(1.6f); }, "enter"},
      {[&] { zone->SetRadius(1.4f); }, "exit"},
      {[&] {
         zone->GetTransform().SetLocalScale({2, 2, 2});
       },
       "enter"},
      {[&] {
         zone->SetCenter({-3, 0, 0});
       },
       "exit"},
      {[&] { zone->SetCenter({}); }, "enter"},
      {[&] { zone->SetEnabled(false), zone->SetEnabled(true); }, "enter"},
      {[&] { Physics::IgnoreLayerCollision(bullets, 0); }, "stay"},
      {[&] { post->Owner().SetLayer(bullets); }, "exit"},
      {[&] { Physics::IgnoreLayerCollision(0, bullets, false); }, "enter"},
      {[&] { Physics::IgnoreCollision(*zone, *post); }, "exit"},
      {[&] { Physics::IgnoreCollision(*post, *zone, false); }, "enter"},
      {[&] { zone->SetTrigger(false); }, "exit"},
      {[&] { post->SetTrigger(true); }, "enter"},
  };
  for (const auto& entry : changes) {
    entry.first();
    EXPECT_THAT(Next(), ElementsAre(Format("Zone {0} Post", entry.second))) << "change " << &entry - changes;
  }
  // Destroying the post ends the contact without an exit line.
  post->Owner().DestroyNow();
  EXPECT_THAT(Next(), IsEmpty());
}

TEST_F(PhysicsContacts, ASphereMeetsTheShapeAndNotItsBounds) {
  Place<BoxCollider>("Box", {})->GetTransform().SetEulerAngles({0, 45, 0});
  Place<CapsuleCollider>("Capsule", {10, 0, 0})->SetDirection(CapsuleAxis::X);
  const auto shot = Trigger<SphereCollider>("Shot");
  Listen(shot);
  // The turned box has a face 0.5 from its centre along the diagonal, so the sphere touches below
  // a distance of 1: 0.69 on both axes gives 0.976 and 0.72 gives 1.018. The round end of the
  // capsule is centred at x = 10.5, where offsets of 0.7 and 0.72 give 0.99 and 1.018. The bounds
  // still overlap in both exit cases.
  const std::pair<Vector3, const char*> places[] = {{{0.69f, 0, 0.69f}, "Shot enter Box"},
                                                    {{0.72f, 0, 0.72f}, "Shot exit Box"},
                                                    {{11.2f, 0.7f, 0}, "Shot enter Capsule"},
                                                    {{11.22f, 0.72f, 0}, "Shot exit Capsule"}};
  for (const auto& [place, line] : places) {
    shot->GetTransform().SetPosition(place);
    EXPECT_THAT(Next(), ElementsAre(line));
  }
}

TEST_F(PhysicsContacts, ACapsuleMeetsTheShapeAndNotItsBounds) {
  Place<BoxCollider>("Box", {})->GetTransform().SetEulerAngles({0, 45, 0});
  Place<CapsuleCollider>("Capsule", {10, 0, 0})->SetDirection(CapsuleAxis::X);
  const auto shot = Trigger<CapsuleCollider>("Shot");
  Listen(shot);
  const Vector3 upright, lying{0, 0, 90};
  // The edge of the turned box is at 0.707. An upright capsule adds its radius of 0.5 and touches
  // up to 1.207, while a lying one adds its half length of 1 and touches up to 1.707. From above,
  // 0.5 and 1 give 1.5. The lying capsule ends at x = 11, so the upright shot touches it up to
  // 11.5.
  const std::tuple<Vector3, Vector3, const char*> places[] = {{{1.2f, 0, 0}, upright, "Shot enter Box"},
                                                              {{1.21f, 0, 0}, upright, "Shot exit Box"},
                                                              {{0, 1.49f, 0}, upright, "Shot enter Box"},
                                                              {{0, 1.51f, 0}, upright, "Shot exit Box"},
                                                              {{1.7f, 0, 0}, lying, "Shot enter Box"},
                                                              {{1.71f, 0, 0}, lying, "Shot exit Box"},
                                                              {{11.49f, 0.3f, 0}, upright, "Shot enter Capsule"},
                                                              {{11.51f, 0.3f, 0}, upright, "Shot exit Capsule"}};
  for (const auto& [place, turn, line] : places) {
    shot->GetTransform().SetPosition(place);
    shot->GetTransform().SetEulerAngles(turn);
    EXPECT_THAT(Next(), ElementsAre(line));
  }
}

TEST_F(PhysicsContacts, ASpentBulletIsHeardByItsFirstTargetOnly) {
  for (const char* name : {"A", "B"}) Listen(Place<BoxCollider>(name, {}));
  const auto bullet = Trigger("Bullet");
  for (const char* name : {"C", "D"}) Listen(Place<BoxCollider>(name, {}));
  int hits = 0;
  // The third hit switches the bullet off. C is still told, since its contact had already begun to
  // be reported, but D hears nothing and no exits follow. Within a pair, the object created first
  // is told first.
  Listen(bullet)->OnEnter = [&] { bullet->Owner().SetActive(++hits < 3); };
  EXPECT_THAT(Next(2), ElementsAre("A enter Bullet", "Bullet enter A", "B enter Bullet", "Bullet enter B",
                                   "Bullet enter C", "C enter Bullet"));
}

TEST_F(PhysicsContacts, AHookMayDestroyWhatIsTouching) {
  const auto zone = Trigger("Zone");
  Listen(Place<BoxCollider>("A", {}));
  Listen(Place<BoxCollider>("B", {}));
  // Unlike a bullet that is only switched off, a destroyed zone is not reported to A, the other
  // side of the same contact.
  Listen(zone)->OnEnter = [&] { zone->Owner().DestroyNow(); };
  EXPECT_THAT(Next(2), ElementsAre("Zone enter A"));
}

TEST_F(PhysicsContacts, ABodyHearsOfTheCollidersItCarries) {
  const auto actor = Place<CapsuleCollider>("Actor", {});
  const auto shield = Trigger("Shield", {0, 0, 0.8f});
  shield->GetTransform().SetParent(actor->GetTransform());
  Launch(actor, {})->SetKinematic(true);
  Listen(actor);
  Listen(shield);
  Place<SphereCollider>("Rock", {0, 0, 1.5f});
  // The shield reaches z = 1.3 and the rock begins at 1, while the actor itself ends at 0.5. The
  // actor hears of the rock because its body carries the shield. The shield also overlaps the
  // actor, but colliders of one body do not report each other.
  EXPECT_THAT(Next(), ElementsAre("Shield enter Rock", "Actor enter Rock"));
}

TEST_F(PhysicsContacts, ABallBouncesOffAWall) {
  Listen(Place<BoxCollider>("Wall", {0, 0, 3}, {10, 10, 1}));
  const auto ball = Place<SphereCollider>("Ball", {});
  ball->Bounciness = 1;
  const auto body = Launch(ball, {0, 0, 6});
  const auto diary = Listen(ball);
  std::vector<std::string> lines = Next(50);
  // How many steps the contact lasts is not what is tested, so the press lines are left out.
  std::erase_if(lines, [](const std::string& line) { return line.find("press") != std::string::npos; });
  EXPECT_THAT(lines, ElementsAre("Wall hit Ball", "Ball hit Wall", "Wall part Ball", "Ball part Wall"));
  EXPECT_THAT(body->Velocity(), IsNear({0, 0, -6}, 0.05f));
  EXPECT_THAT(diary->First.Normal, IsNear(Vector3::Back, 0.01f));
  EXPECT_THAT(diary->First.Point, IsNear({0, 0, 2.5f}, 0.15f));
  // Seen from the ball, the wall comes towards it: 0 - 6 = -6 along z.
  EXPECT_THAT(diary->First.RelativeVelocity, IsNear({0, 0, -6}));
}

TEST_F(PhysicsContacts, ABodyAtRestKeepsPressing) {
  Place<BoxCollider>("Floor", {0, -0.5f, 0}, {20, 1, 20});
  const auto crate = Place<BoxCollider>("Crate", {0, 2, 0});
  // Added directly and not through Launch, since the crate needs gravity to fall.
  crate->Owner().AddComponent<RigidBody>();
  Listen(crate);
  // Gives the crate three seconds to fall and settle; these lines, with the first hit among them,
  // are dropped.
  Next(150);
  // One line for each step shows that a body at rest is still reported.
  EXPECT_THAT(Next(100), AllOf(SizeIs(100), Each("Crate press Floor")));
  EXPECT_THAT(crate->GetTransform().Position(), IsNear({0, 0.5f, 0}, 0.03f));
}

}  // namespace
