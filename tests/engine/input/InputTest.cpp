/*
 * Feeds raw mouse, touch and key events through InputFeed and checks what Input reports. Fed
 * events wait until the next loop step, which applies them and sets the edges for that frame, so
 * most tests feed first, then step, then read. Stick is driven directly and needs the loop just
 * for its held time.
 */
#include "engine/input/Input.h"

#include "engine/input/InputFeed.h"
#include "engine/input/Stick.h"
#include "engine/scene/loop/Loop.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;

class InputTest : public EngineTest {};

TEST_F(InputTest, AnEdgeLastsOneWholeFrameWithItsFixedSteps) {
  int seenInFixedSteps = 0;
  Loop::Add(Loop::Phase::Physics, [&] { seenInFixedSteps += Input::KeyWentDown(KeyCode::RightShift); });
  InputFeed::KeyDown(KeyCode(303));
  // The key is fed but not yet applied, as no frame has begun.
  EXPECT_FALSE(Input::Shift());
  Loop::Step(0.06f);
  // A frame of 0.06 seconds holds three fixed steps of 0.02, and the edge shows in all of them.
  EXPECT_EQ(seenInFixedSteps, 3);
  Step();
  EXPECT_EQ(seenInFixedSteps, 3);
  EXPECT_TRUE(Input::Shift());
}

TEST_F(InputTest, TheMouseIsTouchZeroAndAQuickClickShowsEveryPhase) {
  InputFeed::MouseDown({10, 20});
  // Press and release come within one frame. They are spread over two, so that a game that polls
  // once a frame misses neither.
  InputFeed::MouseUp({30, 20});
  Step();
  EXPECT_EQ(Input::GetTouch(0).Phase, TouchPhase::Began);
  EXPECT_EQ(Input::GetTouch(0).Position, (Vector2{10, 20}));
  EXPECT_TRUE(Input::ButtonWentDown());
  Step();
  EXPECT_EQ(Input::GetTouch(0).Phase, TouchPhase::Ended);
  // The 20 pixels of movement are scaled by 0.1.
  EXPECT_FLOAT_EQ(Input::Axis("Mouse X"), 2);
  Step();
  EXPECT_EQ(Input::TouchCount(), 0);
}

TEST_F(InputTest, FingersGetTheLowestFreeIdAndAreCanceledWithTheFocus) {
  InputFeed::TouchDown(77, {1, 1});
  InputFeed::TouchDown(55, {2, 2});
  InputFeed::TouchUp(77, {1, 1});
  InputFeed::TouchDown(99, {3, 3});
  // Finger 77 takes id 0 and 55 takes id 1. The lift of 77 frees 0 for 99, but its tap is shown
  // first, so 99 begins in the third frame.
  Step(3);
  ASSERT_EQ(Input::TouchCount(), 2);
  // Touches are listed by age, so the index differs from the finger id.
  EXPECT_EQ(Input::GetTouch(0).FingerId, 1);
  EXPECT_EQ(Input::GetTouch(0).Phase, TouchPhase::Stationary);
  EXPECT_EQ(Input::GetTouch(1).FingerId, 0);
  EXPECT_TRUE(Input::ButtonWentDown());
  EXPECT_EQ(Input::PointerPosition(), (Vector2{3, 3}));

  Input::SetUiProbe([](Vector2 place) { return place.x == 2; });
  // The argument is a finger id: 1 is the finger at (2, 2). Without one, the pointer at (3, 3) is
  // asked about.
  EXPECT_TRUE(Input::IsPointerOverUi(1));
  EXPECT_FALSE(Input::IsPointerOverUi());

  InputFeed::ReleaseAll();
  Step();
  EXPECT_EQ(Input::GetTouch(0).Phase, TouchPhase::Canceled);
}

TEST_F(InputTest, ListenersHearOneEventForEachPressFromTheTopLeft) {
  std::vector<std::string> heard;
  Input::Events().Add([&](const InputEvent& event) {
    heard.push_back(Format("{0} {1} {2} {3}", int(event.Kind), int(event.Key), event.Position.y, event.Delta.y));
  });
  InputFeed::MouseDown({0, 1200});
  InputFeed::MouseMove({0, 1210});
  InputFeed::KeyDown(KeyCode::Tab);
  InputFeed::KeyDown(KeyCode::Tab);
  InputFeed::KeyUp(KeyCode::Tab);
  Step(2);
  // Fed y counts from the bottom and event y from the top of a screen 1280 high: 1280 - 1200 = 80.
  // The second Tab without a release is passed on as a repeat.
  EXPECT_THAT(heard, ElementsAre("0 0 80 0", "3 0 70 -10", "4 9 70 0", "4 9 70 0", "5 9 70 0"));
  EXPECT_EQ(Input::Keystrokes().size(), 2u);
}

TEST_F(InputTest, KeyAxesRampUp) {
  InputFeed::KeyDown(KeyCode::A);
  Step(5);
  EXPECT_EQ(Input::RawAxis("Horizontal"), -1);
  // Five steps make 0.1 seconds, so the axis moves by 3 a second while RawAxis jumps at once.
  EXPECT_NEAR(Input::Axis("Horizontal"), -0.3f, 1e-4f);
}

TEST_F(InputTest, NonsenseIsRefused) {
  InputFeed::MouseDown({NAN, 0});
  InputFeed::MouseDown({0, 0}, 7);
  InputFeed::KeyDown(KeyCode(-4));
  EXPECT_EQ(Input::Axis("Sideways"), 0);
  Step();
  EXPECT_EQ(Logged.TakeErrors().size(), 4u);
  EXPECT_TRUE(Input::Pointers().empty());
}

TEST_F(InputTest, AStickFollowsThePointerBeforeTheKeys) {
  Stick stick;
  stick.DeadZone = 0.2f;
  stick.SetKey(KeyCode::W, true);
  EXPECT_EQ(stick.Direction(), Vector2::Up);
  Step(10);
  stick.Press({500, 500});
  stick.Drag({510, 500});
  // The pointer is within the dead zone but already overrules the held key, so the result is zero
  // and not up.
  EXPECT_EQ(stick.Direction(), Vector2::Zero);
  stick.Drag({900, 500});
  EXPECT_EQ(stick.Direction(), Vector2::Right);
  Step(10);
  // Ten steps of 0.02 seconds; the ten before, held by the key, are not added.
  EXPECT_NEAR(stick.HeldTime(), 0.2f, 1e-4f);
  stick.Release();
  EXPECT_EQ(stick.Direction(), Vector2::Up);
  stick.ReleaseKeys();
  EXPECT_EQ(stick.Direction(), Vector2::Zero);
}
