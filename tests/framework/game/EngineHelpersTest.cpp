#include "engine/assets/Assets.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/extensions/Components.h"
#include "framework/game/time/ClipPlayback.h"
#include "framework/game/time/GameSpeed.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace ExtensionMethods;

using EngineHelpersTest = EngineTest;

TEST_F(EngineHelpersTest, AClipPlaysByRealTimeInAPause) {
  App.AddContent({{"Slide.anim.asset",
                   "{Class: AnimationClip, Tracks: [[Leaf, Position.x, {Keys: [[0, 0, 4, 4], [1, 4, 4, 4]]}]]}"},
                  {"Door.prefab", "{Components: [ClipPlayer: {Clips: [Slide.anim]}], Children: [{Name: Leaf}]}"}});
  const Ref<ClipPlayer> door = Instantiate(Assets::Load<ClipPlayer>("Door.prefab"));
  const Ref<Transform> leaf = door->GetTransform().Find("Leaf");
  int completed = 0;
  GameHelper::GamePause();
  for (const bool scaled : {true, false})
    door->StartRoutine(GameHelper::Play(door, "Slide", scaled, [&] { ++completed; }));
  Advance(0.5f);
  EXPECT_NEAR(leaf->Position().x, 2, 0.1f);
  EXPECT_EQ(completed, 0);
  Advance(0.6f);
  EXPECT_NEAR(leaf->Position().x, 4, 0.001f);
  EXPECT_EQ(completed, 1);
}

TEST_F(EngineHelpersTest, ATriggerReportsWhatComesNearAtAnyHeight) {
  std::string reports;
  const auto note = [&](char mark) { return [&reports, mark](Ref<Collider>) { reports += mark; }; };
  AddTrigger(SceneObject::Create("Zone"), 2, note('>'), note('<'));
  Transform& visitor = SceneObject::Create("Visitor")->AddComponent<SphereCollider>()->GetTransform();
  for (const float x : {9.0f, 2.0f, 9.0f}) {
    visitor.SetPosition({x, 50, 0});
    Step(2);
  }
  EXPECT_EQ(reports, "><");

  Transform& eye = SceneObject::Create("Eye")->GetTransform();
  eye.SetPosition({9, 50, -3});
  EXPECT_THAT(GetHitPoint(eye, 5), IsNear({9, 50, -0.5f}, 0.01f));
  EXPECT_THAT(GetHitPoint(eye, 2), IsNear({-1, -1, -1}));
}

TEST_F(EngineHelpersTest, AMaterialIsAddedOnceAndGivenAsTheRenderersOwn) {
  App.AddContent({{"Glow.asset", "Class: Material"}});
  const Ref<Material> glow = Assets::Load<Material>("Glow.asset");
  const Ref<MeshRenderer> renderer = SceneObject::Create("Hull")->AddComponent<MeshRenderer>();
  renderer->SetSharedMaterial(glow);
  EXPECT_EQ(AddMaterial(renderer, glow)->Name, "Glow (Instance)");
  EXPECT_EQ(AddMaterial(renderer, glow), renderer->SharedMaterial());
  EXPECT_EQ(renderer->SharedMaterials.size(), 1);
}
