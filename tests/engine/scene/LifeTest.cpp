#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/loop/Waits.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

std::string story;

struct ISpeaker {
  virtual ~ISpeaker() = default;
};

// Tells its hooks as "name.hook", and does what the test wants in each.
struct Teller : Component, ISpeaker {
  std::function<void(std::string_view)> Also;

  void Tell(const char* hook) {
    story += Owner().Name() + '.' + hook + ' ';
    if (Also) Also(hook);
  }
  void OnWake() override { Tell("wake"); }
  void OnEnable() override { Tell("enable"); }
  void OnStart() override { Tell("start"); }
  void OnFrame() override { Tell("frame"); }
  void OnDisable() override { Tell("disable"); }
  void OnDestroy() override { Tell("destroy"); }
  void OnBeforeParentChanged() override { Tell("leave"); }
  void OnRectChanged() override { Tell("rect"); }
  DESCRIBED(Teller)
};
DESCRIBE(Teller) { type.Inherits<Component>().Implements<ISpeaker>(); }

struct EarlyTeller : Teller {
  DESCRIBED(EarlyTeller)
};
DESCRIBE(EarlyTeller) { type.Inherits<Teller>().ExecutionOrder(-5); }

class Life : public EngineTest {
 protected:
  static std::string Told() { return std::exchange(story, {}); }
  template <class T = Teller>
  static Ref<Teller> Make(const char* name, Ref<Teller> parent = nullptr) {
    return SceneObject::Create(name, parent ? &parent->GetTransform() : nullptr)->AddComponent<T>();
  }
  template <class T>
  static std::string Names(const std::vector<Ref<T>>& components) {
    std::string names;
    for (const auto& component : components) names += component.template As<Component>()->Owner().Name();
    return names;
  }
};

TEST_F(Life, WakesOnceInsideTheCallAndStartsBeforeTheFirstStep) {
  const Ref<SceneObject> original = SceneObject::CreateTemplate("a");
  original->AddComponent<Teller>();
  SceneObject::Create("b", original->GetTransform())->AddComponent<Teller>();
  original->SetActive(false);
  const Ref<SceneObject> copy = Instantiate(original);
  EXPECT_EQ(Told(), "");

  copy->SetActive(true);
  copy->SetActive(false);
  Step();
  EXPECT_EQ(Told(), "a.wake a.enable b.wake b.enable a.disable b.disable ");
  copy->SetActive(true);
  Step();
  EXPECT_EQ(Told(), "a.enable b.enable a.start b.start a.frame b.frame ");
}

TEST_F(Life, ALowerExecutionOrderComesFirst) {
  Make("a");
  Make<EarlyTeller>("b");
  Told();
  Step();
  EXPECT_EQ(Told(), "b.start a.start b.frame a.frame ");
}

TEST_F(Life, DestructionWaitsForTheEndOfTheFrame) {
  const Ref<Teller> parent = Make("a");
  const Ref<Teller> child = Make("b", parent);
  const Ref<Teller> key = child;
  child->Also = [&](auto hook) { hook == "disable" ? child->Owner().DestroyNow() : child->Owner().Destroy(); };
  child->Owner().Destroy();
  EXPECT_EQ(Scenes::Find("a/b"), child->OwnerIfAny());
  Told();
  Step();
  EXPECT_EQ(Told(), "a.start b.start a.frame b.frame b.disable b.destroy ");
  EXPECT_EQ(parent->GetTransform().ChildCount(), 0);
  EXPECT_THROW(child->Enabled(), MissingObject);
  EXPECT_NE(Make("c"), key);
  EXPECT_FALSE(key);

  parent->Destroy(0.1f);
  Step(4);
  EXPECT_TRUE(parent);
  Step();
  EXPECT_FALSE(parent);
  EXPECT_TRUE(Scenes::Find("a"));
}

TEST_F(Life, HooksMayDestroyWhatIsBeingWorkedOn) {
  for (const std::string_view trigger : {"start", "frame", "disable", "destroy"}) {
    for (const bool wholeObject : {true, false}) {
      const Ref<Teller> parent = Make("a");
      const Ref<Teller> child = Make("b", parent);
      Make("c", parent);
      child->Also = [=](auto hook) {
        if (hook == trigger && parent) parent->Owner().DestroyNow();
      };
      Told();
      Step();
      if (child) wholeObject ? child->Owner().DestroyNow() : child->DestroyNow();
      Step();
      const std::string told = Told();
      for (const char* end : {"a.destroy", "b.destroy", "c.destroy"}) {
        EXPECT_TRUE(told.find(end) != told.npos && told.find(end) == told.rfind(end)) << trigger << ": " << told;
      }
      EXPECT_TRUE(Scenes::FindAll<Transform>(Inactive::Include).empty());
    }
  }
}

TEST_F(Life, AnExceptionEndsOnlyItsHook) {
  Make("a")->Also = [](auto hook) { hook == "frame" ? throw std::runtime_error("boom") : 0; };
  Make("b");
  Step();
  EXPECT_THAT(Told(), HasSubstr("b.frame"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("boom"));
}

TEST_F(Life, LookUpsFollowTheHierarchy) {
  const Ref<Teller> d = Make("d");
  const Ref<Teller> a = Make("a");
  const Ref<Teller> c = Make<EarlyTeller>("c", a);
  const Ref<Teller> b = Make("b", a);
  const Ref<Teller> hidden = Make("h", b);
  hidden->Owner().SetActive(false);
  b->GetTransform().SetAsFirstSibling();
  d->GetTransform().SetAsLastSibling();
  SceneObject::CreateTemplate("a")->AddComponent<Teller>();

  EXPECT_EQ(Names(Scenes::FindAll<ISpeaker>()), "abcd");
  EXPECT_EQ(Names(Scenes::FindAll<Teller>(Inactive::Include)), "abhcd");
  EXPECT_EQ(Names(a->GetComponentsInChildren<ISpeaker>()), "abc");
  EXPECT_EQ(Names(hidden->GetComponentsInParent<Teller>()), "hba");
  EXPECT_EQ(c->Owner().GetComponentNamed("ISpeaker"), c);
  d->Owner().SetTag("Enemy");
  c->Owner().SetTag("Enemy");
  c->Owner().SetName("renamed");
  EXPECT_EQ(Scenes::FindWithTag("Enemy"), Scenes::Find("renamed"));
  EXPECT_FALSE(Scenes::Find("c"));
}

TEST_F(Life, TransformsKeepThePoseThatWasAskedFor) {
  Transform& parent = SceneObject::Create("parent")->GetTransform();
  parent.SetPosition({10, 0, 0});
  parent.SetEulerAngles({0, 90, 0});
  parent.SetLocalScale({2, 2, 2});
  Transform& child = SceneObject::Create("child")->GetTransform();
  child.SetPosition({12, 0, 0});
  child.SetParent(parent);
  EXPECT_THAT(child.LocalPosition(), IsNear({0, 0, 1}));
  EXPECT_THAT(child.Forward(), IsNear(Vector3::Forward));

  const uint32_t version = child.WorldVersion();
  parent.Translate({0, 0, 1});
  EXPECT_THAT(child.Position(), IsNear({13, 0, 0}));
  EXPECT_NE(child.WorldVersion(), version);

  child.SetPosition({NAN, 0, 0});
  parent.SetParent(child);
  EXPECT_EQ(Logged.TakeErrors().size(), 2u);
  EXPECT_THAT(child.Position(), IsNear({13, 0, 0}));
}

TEST_F(Life, AStoppedRoutineMayChangeTheHierarchyAsItUnwinds) {
  const auto borrow = [](Ref<SceneObject> object) -> Routine {
    const std::shared_ptr<void> giveBack(nullptr, [object](void*) { object->GetTransform().SetParent(nullptr); });
    co_await Seconds(1);
  };
  const Ref<Teller> a = Make("a"), b = Make("b", a);
  Make("c", a);
  Make("d", a);
  b->StartRoutine(borrow(b->Owner()));
  Told();
  a->Owner().SetActive(false);
  EXPECT_EQ(Told(), "b.leave a.disable c.disable d.disable ");
  EXPECT_TRUE(b->IsActiveAndEnabled());
}

TEST_F(Life, ATreeIsToldBeforeItMovesAndMayForestallIt) {
  const Ref<Teller> a = Make("a"), b = Make("b", a), c = Make("c");
  b->Also = [&](std::string_view) { story += b->Owner().Path(); };
  Told();
  a->GetTransform().SetParent(c->GetTransform());
  EXPECT_EQ(Told(), "a.leave b.leave a/b");

  b->Also = [&](std::string_view) { a->Owner().DestroyNow(); };
  a->GetTransform().SetParent(nullptr);
  EXPECT_FALSE(a || b);
  EXPECT_EQ(Scenes::Active().Roots().size(), 1u);
}

TEST_F(Life, NoHookFollowsTheDestroyHook) {
  const Ref<Teller> a = Make("a");
  a->Owner().AddComponent<Teller>()->Also = [&](std::string_view hook) {
    if (hook == "destroy") a->Owner().Notify(&Component::OnRectChanged);
  };
  Told();
  a->Owner().DestroyNow();
  EXPECT_EQ(Told(), "a.disable a.disable a.destroy a.destroy ");
}

struct ShortLived : Component {
  void OnWake() override { DestroyNow(); }
  DESCRIBED(ShortLived)
};
DESCRIBE(ShortLived) { type.Inherits<Component>(); }

TEST_F(Life, TheCounterpartIsFoundWhateverWakingRemoves) {
  const Ref<SceneObject> original = SceneObject::CreateTemplate("a");
  original->AddComponent<ShortLived>();
  const Ref<Teller> first = original->AddComponent<Teller>();
  original->AddComponent<Teller>();
  const Ref<Teller> copy = Instantiate(first);
  EXPECT_EQ(copy, copy->GetComponent<Teller>());
}

}  // namespace
