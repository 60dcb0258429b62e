/*
 * Feeds raw key, mouse and touch input and checks what the listeners and the joystick make of it.
 * The listener tests record their events as text, which shows order, values and repeats together.
 * The joystick tests build a whole canvas from a template, push with finger 0 and read back the
 * offset, the knob and the base. Input is only queued by the feed, so each check comes after some
 * Steps.
 */
#include "KitTest.h"
#include "engine/input/InputFeed.h"
#include "engine/ui/graphics/Image.h"
#include "framework/ashgrove/input/Joystick.h"
#include "framework/ashgrove/input/KeyboardListener.h"
#include "framework/ashgrove/input/MouseListener.h"

using namespace engine;
using Ashgrove::Input::KeyboardListener;
using Ashgrove::Input::MouseListener;
using Ashgrove::UI::Control::Joystick;
using testing::ElementsAre;

namespace {

using KitListenersTest = KitTest;

TEST_F(KitListenersTest, ARepeatedKeyGoesDownOnce) {
  const Ref<KeyboardListener> keys = KeyboardListener::I();
  keys->OnKeyDown.Add([&](KeyCode) { Heard.push_back(keys->Shift() ? "down with shift" : "down"); });
  keys->OnKeyUp.Add([&](KeyCode) { Heard.push_back(keys->Shift() ? "up with shift" : "up"); });
  keys->OnKeyAction.Add(
      [&](KeyCode key, InputEventKind kind) { Heard.push_back(Format("{0} {1}", int(key), int(kind))); });
  InputFeed::KeyDown(KeyCode::RightShift);
  // The repeat reaches OnKeyAction as a second 303 4, but not OnKeyDown. Shift() is already up to
  // date inside the handlers: on when the key goes down, off when it comes up.
  InputFeed::KeyDown(KeyCode::RightShift);
  InputFeed::KeyUp(KeyCode::RightShift);
  Step();
  EXPECT_THAT(Heard, ElementsAre("down with shift", "303 4", "303 4", "up", "303 5"));
}

TEST_F(KitListenersTest, TheMouseIsHeardFromTheTopLeft) {
  const Ref<MouseListener> mouse = MouseListener::I();
  const auto note = [&](const char* what) {
    return [this, what](int button, Vector2 v) { Heard.push_back(Format("{0} {1} {2} {3}", what, button, v.x, v.y)); };
  };
  mouse->OnMouseDown.Add(note("down"));
  mouse->OnMouseDrag.Add(note("drag"));
  mouse->OnMouseUp.Add(note("up"));
  mouse->OnMouseScroll.Add([&](Vector2 delta) { note("scroll")(0, delta); });
  InputFeed::MouseMove({1, 1});
  // The feed counts y from the bottom and the listener from the top, so on a screen 1280 high 1200
  // becomes 80. A drag is a difference, so +10 becomes -10, and the wheel changes its sign as
  // well.
  InputFeed::MouseDown({10, 1200}, 1);
  InputFeed::MouseUp({15, 1210}, 1);
  InputFeed::Wheel({0, 2});
  Step(3);
  EXPECT_THAT(Heard, ElementsAre("down 1 10 80", "drag 1 5 -10", "up 1 15 70", "scroll 0 0 -2"));
}

class JoystickTest : public KitTest {
 protected:
  static constexpr Vector2 Centre{300, 300};

  // The texts are pasted inside the braces of Joystick and Canvas, so they have to be entries of a
  // YAML map.
  void Build(const std::string& settings = "", const std::string& canvas = "") {
    Stick = Make<Joystick>(R"(
Children:
  - {Name: Camera, Position: [3, 4, -10], Components: [Camera, PointerDispatcher]}
  - Components: [Canvas: {)" +
                           canvas + R"(}, PointerRaycaster]
    Children:
      - Components:
          - RectTransform: {Anchors: BottomLeft, Position: [300, 300], Size: [600, 600]}
          - Image
          - Joystick: {joystick: ./Base, handle: ./Base/Knob, )" +
                           settings + R"(}
        Children:
          - Name: Base
            Components: [RectTransform]
            Children: [{Name: Knob, Components: [Image]}, {Name: Arrow, Components: [JoystickArrow]}])");
    Step();
  }

  void Push(Vector2 from, Vector2 way) {
    InputFeed::TouchDown(0, from);
    InputFeed::TouchMove(0, from + way);
    Step(3);
  }

  void Lift() {
    InputFeed::TouchUp(0, Centre);
    Step(2);
  }

  Ref<Joystick> Stick;
};

TEST_F(JoystickTest, TheKnobFollowsUpToTheRimAndTheArrowPointsItsWay) {
  Build();
  const Ref<Transform> arrow = Stick->joystick->Find("Arrow");
  const struct {
    Vector2 Way;
    // The rim is 100 from the centre: (30, 40) gives (0.3, 0.4), while (0, -250) is cut to (0,
    // -1).
    Vector3 Offset;
  } cases[] = {{{30, 40}, {0.3f, 0.4f}}, {{0, -250}, {0, -1}}, {{-100, 0}, {-1, 0}}};
  for (const auto& [way, offset] : cases) {
    EXPECT_FALSE(arrow->Owner().ActiveSelf());
    Push(Centre, way);
    EXPECT_THAT(Stick->Offset(), IsNear(offset));
    EXPECT_TRUE(arrow->Owner().ActiveSelf());
    EXPECT_THAT(arrow->Right(), IsNear(offset.Normalized()));
    Lift();
    EXPECT_THAT(Stick->Offset(), IsNear({}));
  }
}

TEST_F(JoystickTest, OnlyTheFirstFingerAndThePrimaryButtonCount) {
  Build();
  InputFeed::MouseDown(Centre, 1);
  Step(2);
  EXPECT_FALSE(Stick->IsInputing());
  Push(Centre, {50, 0});
  // The second finger neither moves the knob nor ends the push by lifting, so the offset stays 50
  // / 100.
  InputFeed::TouchDown(1, Centre);
  InputFeed::TouchMove(1, Centre + Vector2{0, 90});
  InputFeed::TouchUp(1, Centre);
  Step(4);
  EXPECT_THAT(Stick->Offset(), IsNear({0.5f, 0}));
  // Disabling in the middle of a push ends the input and centres the knob.
  Stick->SetEnabled(false);
  EXPECT_FALSE(Stick->IsInputing());
  EXPECT_THAT(Stick->handle->LocalPosition(), IsNear({}));
}

TEST_F(JoystickTest, NothingIsRaisedInsideTheDeadZoneOrAlongALockedAxis) {
  Build("activatedAxis: Horizontal, deadZone: 0.3");
  int updates = 0;
  Stick->OnUpdate.Add([&](Vector2) { ++updates; });
  // The locked axis drops the 90. The remaining 25 moves the knob, but 0.25 is below the dead zone
  // of 0.3, so the offset stays zero and no update is raised.
  Push(Centre, {25, 90});
  EXPECT_THAT(Stick->handle->LocalPosition(), IsNear({25, 0}));
  EXPECT_THAT(Stick->Offset(), IsNear({}));
  Lift();
  EXPECT_EQ(updates, 0);
  // Without a dead zone OnUpdate comes once a Step, even for a stick at rest.
  Stick->deadZone = 0;
  Step(3);
  EXPECT_EQ(updates, 3);
}

TEST_F(JoystickTest, AFloatingBaseComesToThePressOnEveryKindOfCanvas) {
  for (const char* canvas : {"", "Mode: Camera, Camera: ../Camera"}) {
    Build("", canvas);
    Stick->SetFloating(true);
    EXPECT_FALSE(Stick->handle->GetComponent<Image>()->TakesPointer);
    // The press is 200 left of the centre and 150 below it, so the base moves by (-200, -150) and
    // the knob is measured from there.
    Push({100, 150}, {0, 60});
    EXPECT_THAT(Stick->joystick->LocalPosition(), IsNear({-200, -150}, 0.1f)) << canvas;
    EXPECT_THAT(Stick->Offset(), IsNear({0, 0.6f}));
    Lift();
    EXPECT_THAT(Stick->joystick->LocalPosition(), IsNear({}, 0.1f));
    // Clears away the whole made tree before the next canvas is built.
    Stick->GetTransform().Root().Owner().DestroyNow();
  }
}

TEST_F(JoystickTest, AStickyKnobJumpsTowardsThePressAndItsBaseStays) {
  Build();
  // Sticky turns floating on as well, but the base stays and the knob jumps: 250 to the right is
  // cut to the rim.
  Stick->SetSticky(true);
  EXPECT_TRUE(Stick->Floating());
  Push({550, 300}, {});
  EXPECT_THAT(Stick->Offset(), IsNear({1, 0}));
  EXPECT_THAT(Stick->joystick->LocalPosition(), IsNear({}));
}

}  // namespace
