/*
 * Checks which mouse hooks a collider gets as the pointer moves, presses and releases. MouseDiary
 * collects the hooks as words, and the test feeds one input per step and compares the words of
 * that step, in order.
 */
#include "PhysicsFixture.h"
#include "engine/input/Input.h"
#include "engine/input/InputFeed.h"
#include "engine/render/cameras/Camera.h"

using namespace engine;

namespace {

struct MouseDiary : Component {
  std::string Text;

  void OnMouseEnter() override { Text += "enter "; }
  void OnMouseOver() override { Text += "over "; }
  void OnMouseExit() override { Text += "exit "; }
  void OnMouseDown() override { Text += "down "; }
  void OnMouseDrag() override { Text += "drag "; }
  void OnMouseUp() override { Text += "up "; }
  void OnMouseClick() override { Text += "click "; }
};

using PhysicsPointer = PhysicsFixture;

TEST_F(PhysicsPointer, ReachesTheColliderUnderItUnlessTheUiIsInTheWay) {
  const auto camera = Place<Camera>("Camera", {});
  camera->Owner().SetTag("MainCamera");
  const auto diary = Place<BoxCollider>("Node", {0, 0, 5})->Owner().AddComponent<MouseDiary>();
  // The centre of the picture looks straight ahead at the node, while a point near the corner
  // misses it.
  const Vector2 on = camera->PixelRect().Center(), off{5, 5};

  // Each entry continues from the one before. A press that leaves the node keeps dragging and ends
  // in up without a click. A press that began over the interface belongs to it, so its release
  // over the node gives neither click nor up.
  const std::pair<std::function<void()>, const char*> moves[] = {
      {[&] { InputFeed::MouseMove(on); }, "enter over "},
      {[&] { InputFeed::MouseDown(on); }, "over down "},
      {[&] { InputFeed::MouseUp(on); }, "over click up "},
      {[&] { InputFeed::MouseDown(on); }, "over down "},
      {[&] { InputFeed::MouseMove(off); }, "exit drag "},
      {[&] { InputFeed::MouseUp(off); }, "up "},
      {[&] { Input::SetUiProbe([](Vector2) { return true; }), InputFeed::MouseDown(on); }, ""},
      {[&] { Input::SetUiProbe([](Vector2) { return false; }), InputFeed::MouseUp(on); }, "enter over "},
      {[&] {
         // The node moves away under a resting pointer while time stands still, and the exit must
         // come all the same.
         Time::SetScale(0), diary->GetTransform().SetPosition({9, 0, 5});
       },
       "exit "},
  };
  for (const auto& move : moves) {
    move.first();
    Step();
    EXPECT_EQ(std::exchange(diary->Text, {}), move.second) << "move " << &move - moves;
  }
}

}  // namespace
