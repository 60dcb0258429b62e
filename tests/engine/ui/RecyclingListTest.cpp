/*
 * Checks that a long list makes do with a few cells, handing them new indices as it scrolls, and
 * that it survives being changed from its own callback. The fixture builds an empty list, and its
 * OnShowCell listener records the indices shown and names the cells after them. Tests set the
 * count, step, and then find a cell by its index in a path.
 */
#include "engine/ui/controls/RecyclingList.h"

#include "UiTest.h"
#include "engine/ui/controls/ScrollView.h"

using namespace engine;
using testing::ElementsAre;

class UiRecyclingListTest : public UiTest {
 protected:
  UiRecyclingListTest() {
    // Has to come before Show(), whose list names this prefab as its template.
    Sandbox::AddContent({{"Cell.prefab", "Components: [Image]"}});
    Show(R"(
  - Name: List
    Components:
      - RectTransform: {Anchors: BottomLeft, Pivot: [0, 0], Size: [150, 100]}
      - ScrollView: {Content: ./Cells}
      - RecyclingList: {Template: Cell.prefab, CellSize: 40, Spacing: 5}
    Children: [{Name: Cells, Components: [RectTransform: {Anchors: Stretch, Pivot: [0, 1]}]}])");
    List = Get<RecyclingList>("List");
    List->OnShowCell.Add([this](Ref<SceneObject> cell, int index) {
      cell->SetName(ToString(index));
      Shown.push_back(index);
    });
  }

  Ref<RecyclingList> List;
  std::vector<int> Shown;
};

TEST_F(UiRecyclingListTest, AThousandEntriesTakeAsManyCellsAsTheWindowShows) {
  List->SetCount(1000);
  Step(2);
  // Cells follow each other every 40 + 5 = 45. Cell 1 ends 85 below the top of a window 100 high,
  // so at y = 15.
  EXPECT_EQ(BoxOf("List/Cells/1"), "0 15 150 40");
  Get<ScrollView>("List").SetVerticalPosition(0);
  Step();
  // Positions 0, 45 and 90 begin within the window, so three cells suffice. Jumping to the end
  // shows the last three without passing through those between.
  EXPECT_THAT(Shown, ElementsAre(0, 1, 2, 997, 998, 999));
  EXPECT_EQ(BoxOf("List/Cells/998"), "0 45 150 40");
  EXPECT_EQ(Get("List/Cells").GetTransform().ChildCount(), 3);

  List->SetCount(1);
  Advance(2);
  EXPECT_EQ(Shown.back(), 0);
  // The two are the Cells rectangle itself and the one cell still in use.
  EXPECT_EQ(Get("List/Cells").GetComponentsInChildren<RectTransform>().size(), 2);
}

TEST_F(UiRecyclingListTest, ItRunsSidewaysAndAListenerMayShortenIt) {
  Get<ScrollView>("List").Vertical = false;
  Get("List/Cells").SetSizeDelta({});
  List->OnShowCell.Add([&](Ref<SceneObject>, int index) {
    if (index == 2) List->SetCount(2);
  });
  List->SetCount(50);
  Step(2);
  // A width of 150 has room for a fourth cell at 135, but shortening the list at index 2 breaks
  // off that round, and the list is filled anew with two.
  EXPECT_THAT(Shown, ElementsAre(0, 1, 2, 0, 1));
  EXPECT_EQ(BoxOf("List/Cells/1"), "45 0 40 100");
  EXPECT_FALSE(List->CellOf(2));
}
