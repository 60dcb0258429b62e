/*
 * Builds a battle with a user interface on a recording device, then checks two things: how many
 * draw calls a frame takes, and how long Frame::Draw needs compared with merely copying the matrix
 * of everything shown. The device must be installed and two steps run before the calls are
 * counted. After that, each frame is preceded or followed by a small change to the scene, the same
 * for both contenders.
 */
#include "Bench.h"
#include "engine/assets/Assets.h"
#include "engine/base/system/Random.h"
#include "engine/render/device/RecordingDevice.h"
#include "engine/render/frame/Frame.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/graphics/Graphic.h"
#include "support/Sandbox.h"

using namespace engine;

namespace {

// Widgets come in pairs, an Image and a Label in each cell, so 500 of them make 250 cells.
constexpr int Bullets = 3000, Actors = 200, Widgets = 500, Icons = 24;

// The camera looks down at 63 degrees from a height of 60, so its axis meets the ground near z =
// -30 + 60 / tan 63 = 0.6, about the middle of the battle.
constexpr const char* Stage = R"(
Children:
  - {Position: [0, 60, -30], Rotation: [63, 0, 0], Components: [Camera]}
  - {Scale: [5, 1, 5], Components: [MeshRenderer: {Shape: Plane}]}
  - {Name: Screen, Components: [Canvas, CanvasScaler]})";
constexpr const char* Bullet = R"(
Scale: [0.2, 0.2, 0.6]
Components: [MeshRenderer: {Shape: Sphere, Materials: [{Shader: Unlit, Values: {_Color: [3, 2, 0]}}]}])";
constexpr const char* Actor = R"(
Components: [MeshRenderer: {Shape: Capsule, Materials: [{Values: {_OutlineWidth: 2}}]}]
Children:
  - {Position: [0, 1.2, 0], Components: [MeshRenderer: {Shape: Sphere}]}
  - {Position: [0.6, 0.4, 0.3], Components: [MeshRenderer: {Shape: Box, Color: gray}]}
  - {Position: [-0.6, 0.4, 0.3], Components: [MeshRenderer: {Shape: Cylinder, Color: gray}]})";

// A masked cell of two widgets, whose textures differ.
std::string Cell(int icon) {
  // The width tells the textures apart: icon 0 gives 8 and icon 23 gives 31.
  return "Components: [RectTransform: {Size: [60, 40]}, RectMask, Image: {Sprite: {Texture: {Width: " +
         ToString(icon + 8) + "}}}]\nChildren: [Components: [Label: {Text: 机甲 42, FontSize: 18, OutlineWidth: 1}]]";
}

// Content is registered only the first time an address is used. Later calls load what is already
// there and ignore their content, so one address must always come with the same text.
Ref<SceneObject> Make(const std::string& address, const std::string& content, Ref<Transform> parent = nullptr) {
  if (!Assets::Contains(address)) Sandbox::AddContent({{address, content}});
  return Instantiate(Assets::Load<SceneObject>(address), parent);
}

// Gives what moves. Each actor has materials of its own, as those do that can flash.
std::vector<Ref<Transform>> BuildBattle() {
  Make("Stage.prefab", Stage);
  std::vector<Ref<Transform>> moving;
  for (int i = 0; i < Bullets + Actors; ++i) {
    const Ref<SceneObject> object = i < Bullets ? Make("Bullet.prefab", Bullet) : Make("Actor.prefab", Actor);
    object->GetTransform().SetPosition({Random::Range(-15.0f, 15.0f), 1, Random::Range(-20.0f, 20.0f)});
    moving.emplace_back(object->GetTransform());
    // An actor has four renderers, its own and those of three children, and each gets a material
    // of its own. Bullets keep the one from their prefab.
    for (const Ref<Renderer>& part : object->GetComponentsInChildren<Renderer>()) {
      if (i >= Bullets) part->OwnMaterial();
    }
  }
  for (int i = 0; i < Widgets / 2; ++i) {
    // Lays the cells out in rows of ten. The row comes from integer division: cell 0 lands at
    // (-315, -600) and cell 249 at (315, 600).
    Make(Format("Cell{0}.prefab", i % Icons), Cell(i % Icons), Scenes::Find("Screen")->GetTransform())
        ->GetComponent<RectTransform>()
        ->SetAnchoredPosition({i % 10 * 70.0f - 315, i / 10 * 50.0f - 600});
  }
  return moving;
}

}  // namespace

BENCH(Render) {
  const Sandbox sandbox;
  RecordingDevice& device = RecordingDevice::Install();
  const std::vector<Ref<Transform>> moving = BuildBattle();
  Sandbox::Step(2);

  std::vector<Component*> shown;
  // A renderer out of view would make the frame cheaper than the title says, so the benchmark
  // refuses to go on. The list comes to 3,000 bullets, 800 actor parts and the floor, before the
  // widgets are added.
  for (const Ref<Renderer>& renderer : Scenes::FindAll<Renderer>()) {
    if (!renderer->IsVisible()) throw std::logic_error("the camera must see the whole battle");
    shown.push_back(renderer.Get());
  }
  for (const Ref<Graphic>& widget : Scenes::FindAll<Graphic>()) shown.push_back(widget.Get());
  // The second figure is a fixed limit, not something measured.
  bench::Report("draw calls for 3,000 bullets, 200 actors and 500 widgets", static_cast<double>(device.Calls().size()),
                "allowed", 150, bench::AtMost(1), "calls");

  // Between two frames every bullet and actor moves, and one widget changes.
  const Ref<Graphic> widget = Scenes::FindFirst<Graphic>();
  const auto play = [&, step = 0.01f]() mutable {
    // The sign flips on each call, so everything swings between two places 0.01 apart and stays in
    // view however many rounds are run.
    step = -step;
    for (const Ref<Transform>& transform : moving) transform->Translate({step, 0, 0}, Space::World);
    widget->SetAlpha(widget->Alpha() < 1 ? 1 : 0.5f);
    // Dropping the recorded passes keeps them from piling up over the rounds.
    device.Passes.clear();
  };
  std::vector<Matrix4> matrices(shown.size());
  const auto copy = [&] {
    for (size_t i = 0; i < shown.size(); ++i) matrices[i] = shown[i]->GetTransform().LocalToWorld();
    bench::DoNotOptimize(matrices.data());
  };
  bench::Compare("preparing that frame", {Frame::Draw, play}, "copying the matrices", {copy, play}, bench::AtMost(3));
}
