#include "RenderTest.h"
#include "engine/render/Graphics.h"
#include "engine/render/device/RecordingDevice.h"
#include "engine/render/materials/Material.h"
#include "engine/render/post/Volume.h"
#include "engine/render/renderers/DrawQueue.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/graphics/Graphic.h"

using namespace engine;
using testing::AllOf, testing::Contains, testing::ElementsAre, testing::Gt, testing::HasSubstr, testing::IsEmpty,
    testing::Lt, testing::UnorderedElementsAre;

namespace {

struct SightWitness : Component {
  std::vector<std::string> Heard;
  Callback<> WillRender;

  void OnBecameVisible() override { Heard.emplace_back("visible"); }
  void OnBecameInvisible() override { Heard.emplace_back("invisible"); }
  void OnWillRender(Camera& camera) override {
    Heard.push_back(camera.Owner().Name());
    WillRender();
  }
};

class Frames : public RenderTest {
 protected:
  // Of the next frame: each call's material and number of instances.
  std::vector<std::string> NextCalls() {
    Step();
    std::vector<std::string> calls;
    for (const auto& call : Device.Calls()) calls.push_back(Format("{0} x{1}", call.Material->Name, call.Instances));
    return calls;
  }

  RecordingDevice& Device = RecordingDevice::Install();
};

}  // namespace

TEST_F(Frames, WhatIsSeenAndAlikeIsOneCall) {
  Eye->CullingMask = ~LayerMask::Of({"Hidden"});
  Add(R"(
- {Name: A, Components: [MeshRenderer: {Color: red}]}
- {Name: B, Components: [MeshRenderer]}
- {Name: AtTheEdge, Position: [5.6, 0, 0], Rotation: [0, 0, 45], Components: [MeshRenderer]}
- {Position: [5.6, 0, 0], Components: [MeshRenderer]}
- {Position: [0, -6, 0], Components: [MeshRenderer]}
- {Position: [0, 0, -11], Components: [MeshRenderer]}
- {Position: [0, 0, 11], Components: [MeshRenderer]}
- {Layer: Hidden, Components: [MeshRenderer]}
- {Components: [MeshRenderer: {Enabled: false}]})");
  const Ref<Material> own = Get<Renderer>("B").OwnMaterial();
  EXPECT_THAT(NextCalls(), ElementsAre("Lit x3"));
  own->SetColor("_Emission", Color::Red);
  EXPECT_THAT(NextCalls(), UnorderedElementsAre("Lit x2", "Lit (Instance) x1"));
}

TEST_F(Frames, BlendedThingsFollowTheSolidOnesByLayerOrderAndDistance) {
  Sandbox::AddContent({{"Red.asset", "{Class: Material, Shader: Sprite, Values: {_Color: red}}"},
                       {"Blue.asset", "{Class: Material, Shader: Sprite, Values: {_Color: blue}}"}});
  Add(R"(
- {Position: [0, 0, 9], Components: [MeshRenderer: {Materials: [Red.asset], SortingLayer: Pop, SortingOrder: -5}]}
- {Position: [0, 0, 9], Components: [MeshRenderer: {Materials: [Blue.asset], SortingOrder: 1}]}
- {Position: [0, 0, 1], Components: [MeshRenderer: {Materials: [Red.asset]}]}
- {Position: [0, 0, 4], Components: [MeshRenderer: {Materials: [Red.asset]}]}
- {Position: [0, 0, 3], Components: [MeshRenderer: {Materials: [Blue.asset]}]}
- {Position: [0, 0, 2], Components: [MeshRenderer: {Materials: [Red.asset]}]}
- {Components: [MeshRenderer]})");
  EXPECT_THAT(NextCalls(), ElementsAre("Lit x1", "Red x1", "Blue x1", "Red x2", "Blue x1", "Red x1"));
}

TEST_F(Frames, TheStackIsDrawnInItsOrderOverItsOwner) {
  Add(R"(
- {Name: First, Components: [Camera: {IsOverlay: true, Depth: 5}]}
- {Name: Second, Components: [Camera]}
- {Name: Unstacked, Components: [Camera: {IsOverlay: true}]}
- {Name: Early, Components: [Camera: {Depth: -1, Target: {Width: 8, Height: 8}}]})");
  for (const char* name : {"First", "Second", "First"}) Eye->AddToStack(Get<Camera>(name));
  std::vector<std::string> order;
  for (const Ref<Camera>& camera : Camera::All())
    camera->BeforeRender.Add([&, camera] { order.push_back(camera->Owner().Name()); });
  Step();

  EXPECT_THAT(order, ElementsAre("Early", "Eye", "First", "Second"));
  EXPECT_EQ(Device.LastFrame[0].Target, Get<Camera>("Early").Target);
  EXPECT_TRUE(Device.LastFrame[1].ClearColor);
  EXPECT_FALSE(Device.LastFrame[2].ClearColor);
  EXPECT_TRUE(Device.LastFrame[2].ClearDepth);
}

TEST_F(Frames, ObjectsHearWhenTheyAreSeen) {
  Add("- {Name: A, Components: [MeshRenderer]}");
  const Ref<SightWitness> witness = Get("A").Owner().AddComponent<SightWitness>();
  Step(2);
  EXPECT_TRUE(Get<Renderer>("A").IsVisible());
  Get("A").SetPosition({50, 0, 0});
  Step(2);
  EXPECT_FALSE(Get<Renderer>("A").IsVisible());
  EXPECT_THAT(witness->Heard, ElementsAre("visible", "Eye", "Eye", "invisible"));
}

TEST_F(Frames, HooksMayDrawAndDestroyInTheMidstOfAFrame) {
  Add(R"(
- {Name: A, Components: [MeshRenderer]}
- {Name: B, Components: [MeshRenderer: {Shape: Sphere}]}
- {Name: Mirror, Rotation: [0, 180, 0], Position: [0, 0, -5], Components: [Camera: {Enabled: false}]})");
  Get("A").Owner().AddComponent<SightWitness>()->WillRender = [&] {
    Get<Camera>("Mirror").Render();
    Eye->Render();
    Get("B").Owner().DestroyNow();
    Eye->Owner().DestroyNow();
  };
  EXPECT_THAT(NextCalls(), Contains("Lit x1"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("is being drawn already")));
  EXPECT_THAT(NextCalls(), IsEmpty());
}

TEST_F(Frames, EffectsCostPassesOnlyWhileTheyAreWanted) {
  Add("- {Name: Look, Components: [Volume: {Effects: [{Class: Bloom}, {Class: Vignette, Active: false}]}]}");
  const size_t best = NextCalls().size();
  Graphics::SetQualityLevel(0);
  EXPECT_THAT(NextCalls().size(), AllOf(Gt(0), Lt(best)));
  Eye->PostProcessing = false;
  EXPECT_THAT(NextCalls(), IsEmpty());
  Eye->PostProcessing = true;
  Get<Volume>("Look").Find("Bloom")->Active = false;
  EXPECT_THAT(NextCalls(), IsEmpty());
}

TEST_F(Frames, WithoutADeviceNothingIsDrawnAndNothingFails) {
  Graphics::SetDevice(nullptr);
  Add("- {Name: A, Components: [MeshRenderer]}");
  Step();
  Eye->Render();
  Graphics::Blit(nullptr, nullptr);
  EXPECT_FALSE(Get<Renderer>("A").IsVisible());
  EXPECT_EQ(Graphics::GrabScreen({10, 10, 20, 30}).At(19, 29), Color::Black);
}

TEST_F(Frames, ARendererThatThrowsCostsOnlyItself) {
  struct Faulty : Renderer {
    Bounds WorldBounds() const override { return {{}, Vector3::One}; }
    void Draw(DrawQueue& queue) override {
      queue.AddTriangles(MaterialAt(0)).Indices = {7, 8, 9};
      throw std::runtime_error("boom");
    }
  };
  SceneObject::Create("Faulty")->AddComponent<Faulty>();
  Add("- Components: [MeshRenderer: {Shape: Pellet}]");
  Step();
  EXPECT_THAT(Device.Calls(), ElementsAre(testing::Field(&RecordingDevice::Call::Triangles, 12)));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("boom"));
}

TEST_F(Frames, CanvasesInTheWorldShareACallAndFadeWithoutBeingRepainted) {
  for (int i = 0; i < 30; ++i) {
    Add("- {Name: Bar, Scale: [0.01, 0.01, 1], Components: [Canvas: {Mode: World}, CanvasGroup],\n"
        "   Children: [Components: [Image], Components: [Label: {Text: '42'}]]}");
  }
  EXPECT_EQ(NextCalls().size(), 1);
  const size_t triangles = Device.Calls()[0].Triangles;
  const uint64_t painted = Get<Canvas>("Bar").Joined().Geometry.Stamp;
  Get<CanvasGroup>("Bar").SetAlpha(0.5f);
  Step();
  EXPECT_EQ(Get<Canvas>("Bar").Joined().Geometry.Stamp, painted);
  Get<CanvasGroup>("Bar").SetAlpha(0);
  Step();
  EXPECT_EQ(Device.Calls()[0].Triangles, triangles / 30 * 29);
}

TEST_F(Frames, ACopyKeepsItsLookWhenTheOriginalGoes) {
  Add("- {Name: Cell, Active: false, Components: [MeshRenderer], Children: [Components: [Image]]}");
  const Ref<SceneObject> original = Get("Cell").Owner();
  const auto widgetOf = [](Ref<SceneObject> cell) { return cell->GetComponentInChildren<Graphic>(Inactive::Include); };
  original->GetComponent<Renderer>()->OwnMaterial()->SetMainColor(Color::Red);
  widgetOf(original)->OwnMaterial()->SetMainColor(Color::Green);
  const Ref<SceneObject> copy = Instantiate(original);
  original->Destroy();
  Step(2);
  copy->SetActive(true);
  EXPECT_EQ(copy->GetComponent<Renderer>()->SharedMaterial()->MainColor(), Color::Red);
  const Ref<Material> material = widgetOf(copy)->GetMaterial();
  EXPECT_EQ(material->MainColor(), Color::Green);
  copy->Destroy();
  Step(2);
  EXPECT_FALSE(material);
}
