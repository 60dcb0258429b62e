/*
 * Three benchmarks of the scene's basic costs: a frame in which few components have anything to
 * do, reaching a component through Ref, and instantiating a tree of objects. Each is set against
 * plain C++ that does the same job. The hand-written types mirror the fields of Idle and of a
 * scene object, so that both sides copy similar data.
 */
#include <thread>

#include "Bench.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Loop.h"
#include "support/Sandbox.h"

using namespace engine;

namespace {

struct Ticking : Component {
  int Count = 0;
  void OnFrame() override { ++Count; }
};

// Overrides no hook, so in the frame benchmark it only adds to the number of components.
struct Idle : Component {
  float Speed = 1, Range = 2;
  int Level = 3;
  Vector3 Offset;
  Ref<Transform> Target;

  DESCRIBED(Idle)
};

DESCRIBE(Idle) {
  type.Inherits<Component>().Fields<&Idle::Speed, &Idle::Range, &Idle::Level, &Idle::Offset, &Idle::Target>();
}

// The same tree as one would write it without an engine.
struct HandComponent {
  virtual ~HandComponent() = default;
  // Virtual, because HandObject knows its components only through this base.
  virtual std::unique_ptr<HandComponent> Clone() const { return std::make_unique<HandComponent>(*this); }
  float Speed = 1, Range = 2;
  int Level = 3;
  Vector3 Offset;
  void* Target = nullptr;
};

struct HandObject {
  std::string Name = "Part", Tag = "Untagged";
  Vector3 Position, Scale;
  Quaternion Rotation;
  std::vector<std::unique_ptr<HandComponent>> Components;
  std::vector<std::unique_ptr<HandObject>> Children;

  // Copies the whole subtree by recursion. The vectors hold unique_ptr and cannot be copied as
  // they are, so the copy starts with the five plain values and empty lists, then clones each
  // component and child.
  std::unique_ptr<HandObject> Clone() const {
    auto copy = std::make_unique<HandObject>(Name, Tag, Position, Scale, Rotation);
    copy->Components.reserve(Components.size());
    for (const auto& component : Components) copy->Components.push_back(component->Clone());
    copy->Children.reserve(Children.size());
    for (const auto& child : Children) copy->Children.push_back(child->Clone());
    return copy;
  }
};

}  // namespace

BENCH(SceneFrame) {
  const Sandbox sandbox;
  // Through the base class, so that the calls stay virtual.
  struct Opened : Component {
    using Component::OnFrame;
  };
  std::vector<Component*> plain;
  for (int i = 0; i < 10'000; ++i) {
    const Ref<SceneObject> object = SceneObject::Create("Thing");
    plain.push_back(object->AddComponent<Ticking>().Get());
    // One Ticking and nine Idle on each of 10,000 objects make 100,000 components, of which only
    // the 10,000 Ticking override the hook.
    for (int j = 0; j < 9; ++j) object->AddComponent<Idle>();
  }
  bench::Compare("frame: 100,000 components, 10,000 hooks", {[] { Loop::Step(0.016f); }}, "10,000 virtual calls", {[&] {
                   // The member pointer has the type of Component's own OnFrame, so it applies to
                   // any Component and still dispatches to Ticking.
                   for (Component* component : plain) (component->*&Opened::OnFrame)();
                 }},
                 bench::AtMost(1.5));
}

BENCH(SceneRef) {
  const Sandbox sandbox;
  std::thread([] {}).join();  // a game has threads, and shared_ptr counts without atomics until there is one
  std::vector<Ref<Idle>> refs;
  std::vector<Idle*> pointers;
  std::vector<std::shared_ptr<HandComponent>> owners;
  std::vector<std::weak_ptr<HandComponent>> weak;
  for (int i = 0; i < 1000; ++i) {
    pointers.push_back(refs.emplace_back(SceneObject::Create("Thing")->AddComponent<Idle>()).Get());
    // The owners keep the objects alive. Without them every lock would give null, and the sum
    // would read through it.
    weak.push_back(owners.emplace_back(std::make_shared<HandComponent>()));
  }
  const auto sum = [](const auto& all, auto open) {
    return bench::Contender{[&all, open] {
      int total = 0;
      for (const auto& one : all) total += open(one)->Level;
      bench::DoNotOptimize(total);
    }};
  };
  // The return type is spelled out to give a reference. A plain auto would copy each Ref and add
  // that cost to the access.
  const auto asItIs = [](const auto& one) -> const auto& { return one; };
  bench::Compare("1,000 accesses through Ref", sum(refs, asItIs), "raw pointer", sum(pointers, asItIs),
                 bench::AtMost(3));
  // The shared_ptr from lock is a temporary that lives just long enough to read Level.
  bench::Compare("1,000 accesses through Ref", sum(refs, asItIs), "weak_ptr::lock",
                 sum(weak, [](const auto& one) { return one.lock(); }), bench::FasterBy(5));
}

BENCH(SceneInstantiate) {
  const Sandbox sandbox;
  std::vector<Ref<SceneObject>> objects{SceneObject::CreateTemplate("Part")};
  HandObject handRoot;
  std::vector<HandObject*> hands{&handRoot};
  // Gives each node up to four children: 1 to 4 hang under 0, 5 to 8 under 1, and 17 to 19 under
  // 4. The raw pointers in hands stay valid while the lists grow, because the objects themselves
  // are on the heap.
  for (size_t i = 1; i < 20; ++i) {
    objects.push_back(SceneObject::Create("Part", objects[(i - 1) / 4]->GetTransform()));
    hands.push_back(hands[(i - 1) / 4]->Children.emplace_back(std::make_unique<HandObject>()).get());
  }
  for (size_t i = 0; i < 40; ++i) {
    // Two components go on each object: 0 and 1 on the first, 38 and 39 on the last. Target points
    // at the root, which is inside the tree being copied.
    objects[i / 2]->AddComponent<Idle>()->Target = objects[0]->GetTransform();
    hands[i / 2]->Components.push_back(std::make_unique<HandComponent>());
  }

  Ref<SceneObject> copy;
  std::unique_ptr<HandObject> handCopy;
  // Removes the copy of each round, as the reset does on the other side, so that copies do not
  // pile up.
  const auto destroy = [&] {
    copy->DestroyNow();
    Object::CollectRetired();
  };
  bench::Compare("instantiate 20 objects with 40 components", {[&] { copy = Instantiate(objects[0]); }, destroy},
                 "copying by hand", {[&] { handCopy = handRoot.Clone(); }, [&] { handCopy.reset(); }},
                 bench::AtMost(4));
}
