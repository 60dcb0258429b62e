#include "PhysicsFixture.h"
#include "engine/base/system/Random.h"
#include "engine/render/meshes/Mesh.h"

using namespace engine;

namespace {

struct TouchNotes : Component {
  std::vector<std::string>* Lines = nullptr;

  void Write(const char* what, const Collider& other) {
    Lines->push_back(Format("{0} {1} {2}", Owner().Name(), what, other.Owner().Name()));
  }
  void OnTriggerEnter(Collider& other) override { Write("enter", other); }
  void OnTriggerStay(Collider& other) override { Write("stay", other); }
  void OnTriggerExit(Collider& other) override { Write("exit", other); }
};

class Swarms : public PhysicsFixture {
 protected:
  static constexpr int Ours = 20, Theirs = 21;

  static Vector3 Anywhere() {
    return {Random::Range(-9.0f, 9.0f), Random::Range(0.0f, 1.0f), Random::Range(-9.0f, 9.0f)};
  }

  static Ref<Collider> Make(int number) {
    const std::string name = ToString(number);
    // Some stand where the grid's squares repeat, and one far out.
    const Vector3 place = Anywhere() + Vector3::Right * (number == 77 ? 5000 : number % 7 == 0 ? 128 : 0);
    if (number == 0) return Place<BoxCollider>(name, {}, {400, 0.2f, 3});
    if (number == 1) {
      const auto mesh = Place<MeshCollider>(name, {0, 0, 4}, {3, 3, 3});
      mesh->SetSharedMesh(Mesh::Of(MeshShape::Box));
      return mesh;
    }
    if (number % 5 == 0) return Place<CapsuleCollider>(name, place);
    return number % 5 == 1 ? Ref<Collider>(Place<BoxCollider>(name, place)) : Place<SphereCollider>(name, place);
  }

  static void Disturb(Collider& shot) {
    SceneObject& object = shot.Owner();
    switch (Random::Range(0, 30)) {
      case 0:
        return object.SetActive(!object.ActiveSelf());
      case 1:
        return object.SetLayer(Ours + Theirs - object.Layer());
      case 2:
        return object.GetTransform().SetLocalScale(Vector3::One * Random::Range(0.3f, 2.0f));
      case 3:
        return shot.SetCenter(Random::InsideUnitSphere());
      default:
        object.GetTransform().Rotate({0, 25, 5});
        object.GetTransform().Translate(Random::InsideUnitSphere());
    }
  }

  void CastRays() {
    for (int i = 0; i < 12; ++i) {
      const Ray ray{Anywhere(), Random::OnUnitSphere().WithY(0)};
      const LayerMask layers = i % 3 == 0 ? LayerMask{1u << Ours} : LayerMask::All;
      std::string& line = lines_.emplace_back("ray");
      for (const RaycastHit& hit : Physics::RaycastAll(ray, i % 2 ? 3 : Physics::Unlimited, layers))
        line += Format(" {0}@{1:F2}", hit.Owner().Name(), hit.Distance);
    }
  }

  // Plays the same scene each time, and gives what was met in it, except within one layer of shots.
  std::vector<std::string> Play(bool asSwarms) {
    App.Restart();
    for (const int layer : {Ours, Theirs}) Physics::IgnoreLayerCollision(layer, layer, asSwarms);
    std::vector<Ref<Collider>> shots;
    for (int number = 0; number < 220; ++number) {
      const Ref<Collider> collider = Make(number);
      collider->Owner().AddComponent<TouchNotes>()->Lines = &lines_;
      if (number < 20) continue;
      collider->SetTrigger(true);
      collider->Owner().SetLayer(number % 2 ? Ours : Theirs);
      if (number % 10 == 3) Launch(collider, {9, 0, 0});
      shots.push_back(collider);
    }
    for (int step = 0; step < 12; ++step) {
      for (const Ref<Collider>& shot : shots) Disturb(*shot);
      if (step % 2) {
        Physics::SyncTransforms();
        CastRays();
      }
      const size_t first = lines_.size();
      Step();
      const auto layerOf = [&](const std::string& name) {
        return std::stoi(name) < 20 ? -1 : shots[std::stoi(name) - 20]->Owner().Layer();
      };
      lines_.erase(std::remove_if(lines_.begin() + first, lines_.end(),
                                  [&](std::string& line) {
                                    const std::string own = line.substr(0, line.find(' ')),
                                                      other = line.substr(line.rfind(' ') + 1);
                                    if (layerOf(own) < 0 || layerOf(other) < 0) return false;
                                    // Between shots only the touch counts, since a change of layer begins or ends one
                                    // in only one of the runs.
                                    const bool isExit = line.find("exit") != line.npos;
                                    line = own + " touches " + other;
                                    return isExit || layerOf(own) == layerOf(other);
                                  }),
                   lines_.end());
      CastRays();
    }
    return std::exchange(lines_, {});
  }

 private:
  std::vector<std::string> lines_;
};

}  // namespace

TEST_F(Swarms, MeetAndAreHitLikeAnyOtherTriggers) {
  const std::vector<std::string> expected = Play(false), actual = Play(true);
  EXPECT_GT(expected.size(), 2000);
  const auto [wanted, got] = std::ranges::mismatch(expected, actual);
  EXPECT_EQ(got == actual.end() ? "the end" : *got, wanted == expected.end() ? "the end" : *wanted);
}

TEST_F(Swarms, AShotMayChangeItsLayerAndItsKindAtAnyTime) {
  Physics::IgnoreLayerCollision(Ours, Ours);
  const auto shot = Place<SphereCollider>("Shot", {0, 0, 5});
  const auto isHit = [](int layer) {
    return Physics::Raycast({{}, Vector3::Forward}, 9, LayerMask{1u << layer}).has_value();
  };
  shot->SetTrigger(true);
  shot->Owner().SetLayer(Ours);
  EXPECT_TRUE(isHit(Ours));
  shot->Owner().SetLayer(Theirs);
  EXPECT_TRUE(isHit(Theirs) && !isHit(Ours));
  Physics::IgnoreLayerCollision(Theirs, Theirs);
  Step();
  shot->GetTransform().SetPosition({3, 0, 5});
  EXPECT_TRUE(isHit(Theirs));
  Physics::SyncTransforms();
  EXPECT_FALSE(isHit(Theirs));

  Physics::SetRaysHitTriggers(false);
  shot->GetTransform().SetPosition({0, 0, 5});
  Step();
  EXPECT_FALSE(isHit(Theirs));
  shot->SetTrigger(false);
  EXPECT_TRUE(isHit(Theirs));
}
