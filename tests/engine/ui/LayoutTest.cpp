/*
 * Checks how lists, rows and grids place their children and fit their own size, by comparing boxes
 * in pixels. A test loads a small hierarchy from YAML with Show(), which steps once so that a
 * first layout is done, then changes a widget, lays out again through Step() or
 * Layout::RebuildNow(), and reads the result with BoxOf() or Size(). Boxes count from the lower
 * left corner of the 720 x 1280 screen, so a list hung from the top grows by lowering its bottom
 * edge. Many expected numbers rest on a widget without a stated size being 100 x 100.
 */
#include "UiTest.h"
#include "engine/ui/layout/GridLayout.h"
#include "engine/ui/layout/LayoutItem.h"
#include "engine/ui/text/Label.h"

using namespace engine;

class UiLayoutTest : public UiTest {};

TEST_F(UiLayoutTest, AListClosesUpOverHiddenAndDoomedRows) {
  Show(R"(
  - Name: List
    Components:
      - RectTransform: {Anchors: TopLeft, Pivot: [0, 1], Size: [300, 0]}
      - VerticalLayout: {Spacing: 10, Padding: [5, 5, 20, 0], ChildWidth: Expanded}
      - ContentFitter: {Vertical: Preferred}
    Children:
      - {Name: A, Components: [RectTransform]}
      - {Name: B, Components: [RectTransform]}
      - {Name: Badge, Components: [LayoutItem: {Ignored: true}]}
      - {Name: C, Components: [RectTransform: {Size: [10, 50]}]})");
  // The height is 20 of top padding, rows of 100, 100 and 50, and two gaps of 10, so 290, and the
  // bottom edge lies at 1280 - 290 = 990. The ignored Badge adds neither a row nor a gap.
  EXPECT_EQ(BoxOf("List"), "0 990 300 290");
  EXPECT_EQ(BoxOf("List/C"), "5 990 290 50");

  Get("List/A").Owner().Destroy();
  // No step runs between Destroy() and this rebuild, yet A's row must already be closed: B's
  // bottom edge is at 1280 - 20 - 100 = 1160.
  Layout::RebuildNow(Screen->GetRectTransform());
  EXPECT_EQ(BoxOf("List/B"), "5 1160 290 100");
  Get("List/C").GetTransform().SetAsFirstSibling();
  Step(2);
  EXPECT_EQ(BoxOf("List/C"), "5 1210 290 50");
  Get("List/B").Owner().SetActive(false);
  Step();
  // One row is left, so 20 + 50 = 70; the hidden B leaves no gap behind.
  EXPECT_EQ(BoxOf("List"), "0 1210 300 70");
}

TEST_F(UiLayoutTest, ARowSharesItsRoomByWishes) {
  Show(R"(
  - Name: Row
    Components:
      - RectTransform: {Anchors: BottomLeft, Pivot: [0, 0], Size: [400, 120]}
      - HorizontalLayout: {ChildWidth: Wished, Alignment: Center}
    Children:
      - {Name: A, Components: [LayoutItem: {MinSize: [50, 0], PreferredSize: [100, 0]}]}
      - {Name: B, Components: [LayoutItem: {PreferredSize: [100, 0], Flexible: [1, 0]}]})");
  // The wishes add up to 200 of 400. B alone is flexible and takes the other 200, so it is 300
  // wide from x = 100. The height of 100 is centred in 120, hence y = 10.
  EXPECT_EQ(BoxOf("Row/B"), "100 10 300 100");
  Get("Row").SetSize({110, 100});
  Step();
  // Below the wished 200, widths lie between minimum and wish. The minimums take 50 of 110, and
  // the remaining 60 cover 60 / 150 = 0.4 of what is still wished: A gets 50 + 20 = 70, B gets 40.
  EXPECT_EQ(BoxOf("Row/B"), "70 0 40 100");
}

TEST_F(UiLayoutTest, AGridFillsRowsOrColumns) {
  Show(R"(
  - Name: Grid
    Components:
      - RectTransform: {Anchors: BottomLeft, Pivot: [0, 0], Size: [210, 0]}
      - GridLayout: {Spacing: [10, 20]}
      - ContentFitter: {Vertical: Preferred}
    Children: [{Name: A, Components: [Image]}, {Name: B, Components: [Image]}, {Name: C, Components: [Image]}])");
  // Two cells and a gap, 100 + 10 + 100, just fill the width of 210, so C wraps. The fitted height
  // is 100 + 20 + 100 = 220, which puts the upper row at y = 120.
  EXPECT_EQ(BoxOf("Grid/B"), "110 120 100 100");
  EXPECT_EQ(BoxOf("Grid/C"), "0 0 100 100");
  Get<GridLayout>("Grid").SetAlignment(Alignment::Top);
  Step();
  EXPECT_EQ(BoxOf("Grid/B"), "110 120 100 100");
  // Top centres the unfilled row by itself: (210 - 100) / 2 = 55. The full row above stays where
  // it was.
  EXPECT_EQ(BoxOf("Grid/C"), "55 0 100 100");
  Get<GridLayout>("Grid").SetAlignment(Alignment::TopLeft);
  Get<GridLayout>("Grid").SetRows(2);
  Step();
  // A fixed number of rows turns the filling order: B goes below A, and C opens the second column.
  EXPECT_EQ(BoxOf("Grid/B"), "0 0 100 100");
  EXPECT_EQ(BoxOf("Grid/C"), "110 120 100 100");
}

TEST_F(UiLayoutTest, ATextsHeightFollowsTheWidthItIsGiven) {
  Show(R"(
  - Name: Bubble
    Components: [RectTransform: {Size: [100, 0]}, VerticalLayout: {ChildWidth: Expanded, ChildHeight: Wished},
                 ContentFitter: {Vertical: Preferred}]
    Children: [{Name: Text, Components: [Label: {Text: 一二三四, FontSize: 20}]}])");
  // Four characters of size 20 fit into the width of 100, so this is the height of a single line.
  const float line = Get("Bubble").Size().y;
  EXPECT_GT(line, 20);
  Get<Label>("Bubble/Text").SetText("一二三四五六七八九十一");
  Step();
  // At five characters a line, eleven need three lines. The width has to be settled before the
  // height is asked for, or the bubble would keep the height of one line.
  EXPECT_NEAR(Get("Bubble").Size().y, 3 * line, 0.01f);
}

TEST_F(UiLayoutTest, AScrolledListIsAsHighAsItsContentUpToALimit) {
  Show(R"(
  - Name: Window
    Components: [RectTransform: {Size: [100, 0]}, VerticalLayout: {ChildWidth: Expanded, ChildHeight: Wished},
                 ContentFitter: {Vertical: Preferred}]
    Children:
      - Name: List
        Components: [RectTransform, ScrollView: {Content: ./Items}, ScrollFitter: {MostHeight: 250}]
        Children:
          - Name: Items
            Components:
              - RectTransform: {Anchors: StretchTop, Pivot: [0.5, 1], Size: [0, 0]}
              - VerticalLayout: {ChildWidth: Expanded}
              - ContentFitter: {Vertical: Preferred}
            Children: [{Name: A, Components: [RectTransform]}, {Name: B, Active: false, Components: [RectTransform]},
                       {Name: C, Active: false, Components: [RectTransform]}])");
  EXPECT_EQ(Get("Window").Size().y, 100);
  // The first pair is spelled out because the loop takes its element type from it; the braces
  // after it convert to that type.
  for (const auto& [item, height] : {std::pair("B", 200), {"C", 250}}) {
    Get(std::string("Window/List/Items/") + item).Owner().SetActive(true);
    Step();
    EXPECT_EQ(Get("Window").Size().y, height);
  }
  // The limit of 250 holds for the window onto the list, while the content keeps its full three
  // rows and can be scrolled.
  EXPECT_EQ(Get("Window/List/Items").Size().y, 300);
}

TEST_F(UiLayoutTest, AnUnchangedCanvasOf500WidgetsCostsNoLayoutAndNoGeometry) {
  std::string content = "  - Name: Grid\n    Components: [GridLayout]\n    Children:\n";
  for (int i = 0; i < 250; ++i) {
    content += "      - {Name: Cell, Components: [Image, Button, VerticalLayout], Children: [{Name: Text, Components: ";
    content += "[Label: {Text: Go}]}]}\n";
  }
  Show(content);
  // Each of the 250 cells draws one image and one text.
  EXPECT_EQ(Screen->Batches().size(), 500u);
  const int64_t arranged = Layout::ArrangeCount();
  const uint64_t version = Screen->Joined().Geometry.Stamp;
  EXPECT_GT(arranged, 0);

  Get<Label>("Grid/Cell/Text").SetText("Go");
  Step(5);
  // Batches() is called before the stamp is read, so that geometry rebuilt on demand would show up
  // in the comparison.
  Screen->Batches();
  EXPECT_EQ(Layout::ArrangeCount(), arranged);
  EXPECT_EQ(Screen->Joined().Geometry.Stamp, version);

  Get<Label>("Grid/Cell/Text").SetText("Stop");
  Step();
  Screen->Batches();
  EXPECT_GT(Layout::ArrangeCount(), arranged);
  EXPECT_NE(Screen->Joined().Geometry.Stamp, version);
}

TEST_F(UiLayoutTest, AListMakesRoomForRowsThatFitThemselves) {
  Show(R"(
  - Name: List
    Components:
      - RectTransform: {Anchors: TopLeft, Pivot: [0, 1]}
      - VerticalLayout
      - ContentFitter: {Vertical: Preferred}
    Children:
      - Name: Group
        Components: [VerticalLayout, ContentFitter: {Vertical: Preferred}]
        Children:
          - {Name: Row, Components: [LayoutItem: {PreferredSize: [0, 30]}, ContentFitter: {Vertical: Preferred}]}
          - {Name: Plain, Components: [RectTransform]}
      - {Name: Last, Components: [RectTransform]})");
  // Group is 30 + 100 = 130 high and Last is 100, so the list is 230 high and ends at 1050.
  EXPECT_EQ(BoxOf("List/Last"), "0 1050 100 100");
  Get<LayoutItem>("List/Group/Row").SetPreferredSize({0, 80});
  // A single rebuild from the outer list has to settle Row, then Group, then List. Were the outer
  // list arranged first, Last would be placed by Group's old height of 130 instead of 180.
  Layout::RebuildNow(Get("List"));
  EXPECT_EQ(BoxOf("List/Last"), "0 1000 100 100");
  EXPECT_EQ(BoxOf("List"), "0 1000 100 280");
}

TEST_F(UiLayoutTest, AGridRefusesCellsThatCannotBe) {
  Show("  - {Name: Grid, Components: [GridLayout: {CellSize: [-5, 10]}], Children: [{Name: A, Components: [Image]}]}");
  Get<GridLayout>("Grid").SetCellSize({10, NAN});
  Step();
  // One error comes from the negative size in the YAML, the other from NAN in the setter. Neither
  // value is taken over, so the cell stays 100 x 100.
  EXPECT_THAT(Logged.TakeErrors(), testing::SizeIs(2));
  EXPECT_EQ(Get("Grid/A").Size(), Vector2(100, 100));
}
