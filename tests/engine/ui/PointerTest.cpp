/*
 * Checks which widgets lie under a pointer and which events they get when it presses, moves, drags
 * and lets go. Show() builds the widgets, Listen() makes them write their events into one string,
 * Pointing or InputFeed supplies the input, and Heard() returns the string for comparison. The
 * order of events is therefore part of what is tested.
 */
#include "UiTest.h"
#include "engine/input/Input.h"
#include "engine/input/InputFeed.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/pointer/EventTrigger.h"
#include "engine/ui/pointer/PointerDispatcher.h"
#include "engine/ui/pointer/PointerRaycaster.h"

using namespace engine;

class UiPointerTest : public UiTest {
 protected:
  using enum PointerEventKind;
  static constexpr Vector2 Middle{360, 640};

  void Listen(std::string path, std::initializer_list<PointerEventKind> kinds) {
    for (const PointerEventKind kind : kinds) {
      // The recorder outlives this call, so path and kind are captured by value. A star marks
      // events sent while a drag is on.
      Get(path).Owner().GetOrAddComponent<EventTrigger>()->EntryOf(kind).Add([=, this](const PointerEvent& event) {
        heard_ += Format("{0}:{1}{2} ", path, kind, event.Dragging ? "*" : "");
      });
    }
  }
  // Reading also empties the record, so an expectation covers just what came since the previous
  // one.
  std::string Heard() { return std::exchange(heard_, {}); }
  static std::string HitsAt(Vector2 pixel) {
    std::string names;
    for (const PointerHit& hit : PointerRaycaster::HitsAt(pixel)) names += hit.Target->Name();
    return names;
  }

 private:
  std::string heard_;
};

TEST_F(UiPointerTest, HitsComeNearestFirstAndHeedMasksGroupsAndRaycasters) {
  Show(R"(
  - {Name: P, Components: [Image, Canvas: {OverridesSorting: true, SortingLayer: Pop}, PointerRaycaster]}
  - {Name: X, Components: [Image, Canvas: {OverridesSorting: true, SortingOrder: 5}]}
  - {Name: A, Components: [Image: {Kind: Empty}], Children: [{Name: Y, Components: [Image: {TakesPointer: false}]}]}
  - Name: Window
    Components: [RectMask, CanvasGroup, RectTransform: {Size: [20, 20]}]
    Children: [{Name: B, Components: [Image]}])");
  // P is nearest through its sorting layer. X has a canvas of its own but no raycaster, so it is
  // not hit; Y takes no pointer. A is hit although its image is of the Empty kind.
  EXPECT_EQ(HitsAt(Middle), "PBA");
  // Window is 20 wide and masks B to 10 pixels either side of the middle, so 20 to the right
  // misses B but still meets the 100 wide A.
  EXPECT_EQ(HitsAt(Middle + Vector2{20, 0}), "PA");
  Get<CanvasGroup>("Window").BlocksPointer = false;
  Get<PointerRaycaster>("P").SetEnabled(false);
  EXPECT_EQ(HitsAt(Middle), "A");

  Pointing::Press(Middle);
  EXPECT_TRUE(Input::IsPointerOverUi(0));
  Get<PointerRaycaster>("P").SetEnabled(true);
  // P's own raycaster is on again, but its canvas lies within Screen and must stop taking the
  // pointer along with it.
  Screen->SetEnabled(false);
  EXPECT_FALSE(Input::IsPointerOverUi());
}

TEST_F(UiPointerTest, AClickNeedsPressAndReleaseOnOneHandler) {
  Show("  - {Name: A, Components: [RectTransform], Children: [{Name: Icon, Components: [Image]}]}");
  Listen("A", {Enter, Exit, Down, Up, Click});
  Pointing::Click(Middle);
  // The icon is what gets hit; A has no picture and receives the events as its ancestor.
  EXPECT_EQ(Heard(), "A:Enter A:Down A:Up A:Click ");
  Pointing::Drag(Middle, {0, 0});
  // No second Enter, since the pointer had stayed over A. Up still goes to the handler that was
  // pressed, but a release elsewhere is no click.
  EXPECT_EQ(Heard(), "A:Down A:Exit A:Up ");

  InputFeed::TouchDown(4, Middle);
  InputFeed::TouchUp(4, Middle);
  Step(2);
  // Unlike the mouse, a finger is gone once lifted, so Exit follows the click.
  EXPECT_EQ(Heard(), "A:Enter A:Down A:Up A:Click A:Exit ");
}

TEST_F(UiPointerTest, TwoFingersOnOneHandlerAreOneClick) {
  Show("  - {Name: A, Components: [Image]}\n  - {Name: Events, Components: [PointerDispatcher]}");
  Listen("A", {Click});
  for (const int finger : {1, 2}) InputFeed::TouchDown(finger, Middle);
  for (const int finger : {1, 2}) InputFeed::TouchUp(finger, Middle);
  Step(3);
  EXPECT_EQ(Heard(), "A:Click ");
}

TEST_F(UiPointerTest, AnAncestorsDragTakesThePressAway) {
  Show("  - {Name: A, Components: [RectTransform], Children: [{Name: B, Components: [Image]}]}");
  Listen("A", {BeginDrag, Drag, EndDrag});
  Listen("A/B", {Down, Up, Click});
  Pointing::Press(Middle);
  Pointing::MoveTo(Middle + Vector2{5, 0});
  // Five pixels are too little to begin a drag, so the press still belongs to B.
  EXPECT_EQ(Heard(), "A/B:Down ");
  Pointing::MoveTo(Middle + Vector2{15, 0});
  Pointing::Release();
  // B gets its Up as soon as A's drag begins, not at the release, and no Click follows.
  EXPECT_EQ(Heard(), "A:BeginDrag* A/B:Up* A:Drag* A:EndDrag* ");
}

TEST_F(UiPointerTest, SwitchingOffEndsAPressWithoutAClick) {
  Show("  - {Name: A, Components: [Image]}\n  - {Name: Events, Components: [PointerDispatcher]}");
  Listen("A", {Down, Up, Click});
  Pointing::Press(Middle);
  PointerDispatcher::SetInputEnabled(false);
  Step();
  PointerDispatcher::SetInputEnabled(true);
  // The press ended while input was off, so this release finds nothing to finish and adds neither
  // Up nor Click.
  Pointing::Release();
  EXPECT_EQ(Heard(), "A:Down A:Up ");
  PointerDispatcher::Current()->Owner().SetActive(false);
  Pointing::Click(Middle);
  EXPECT_EQ(Heard(), "");
}

TEST_F(UiPointerTest, AHandlerMayDestroyWhatIsPressed) {
  Show("  - {Name: A, Components: [Image]}");
  Listen("A", {Down, Up, Click, Drag, Exit});
  // Added after the recorder from Listen(), and it destroys the whole canvas in the middle of
  // dispatch. The rest of the drag must cope with a pressed widget that is gone.
  Get<EventTrigger>("A").OnDown.Add([&](const PointerEvent&) { Screen->Owner().DestroyNow(); });
  Pointing::Drag(Middle, Middle + Vector2{30, 0});
  EXPECT_EQ(Heard(), "A:Down ");
}
