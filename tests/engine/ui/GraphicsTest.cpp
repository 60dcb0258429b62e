#include "UiTest.h"
#include "engine/render/materials/Material.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"

using namespace engine;
using testing::ElementsAre;

class UiGraphicsTest : public UiTest {
 protected:
  // The area that the triangles cover, and their centre of gravity as x and y.
  Vector3 Weigh() {
    Vector3 sum;
    for (const CanvasBatch& batch : Screen->Batches()) {
      const auto corner = [&](size_t i) { return batch.Triangles.Vertices[batch.Triangles.Indices[i]].Position; };
      for (size_t i = 0; i < batch.Triangles.Indices.size(); i += 3) {
        const float area = Cross(corner(i + 1) - corner(i), corner(i + 2) - corner(i)).Magnitude() / 2;
        sum += ((corner(i) + corner(i + 1) + corner(i + 2)) / 3).WithZ(1) * area;
      }
    }
    return sum.z > 0 ? (sum / sum.z).WithZ(sum.z) : sum;
  }
  std::vector<std::string> Colours() {
    std::vector<std::string> colours;
    for (const CanvasBatch& batch : Screen->Batches()) {
      for (size_t i = 0; i < batch.Triangles.Vertices.size(); i += 4)
        colours.push_back(batch.Triangles.Vertices[i].Tint.ToHex(true));
    }
    return colours;
  }
};

TEST_F(UiGraphicsTest, FillsCoverTheirShare) {
  Show("  - {Name: A, Components: [Image]}");
  const struct {
    ImageKind Kind;
    Edge Origin;
    bool Clockwise;
    float Amount;
    Vector3 Weight;
  } cases[] = {{ImageKind::Filled, Edge::Left, true, 0.2f, {-40, 0, 2000}},
               {ImageKind::Filled, Edge::Top, true, 0.5f, {0, 25, 5000}},
               {ImageKind::Filled, Edge::Right, true, 7, {0, 0, 10000}},
               {ImageKind::Filled, Edge::Left, true, -1, {}},
               {ImageKind::Radial, Edge::Left, false, 0.25f, {-25, -25, 2500}},
               {ImageKind::Radial, Edge::Top, true, 0.5f, {25, 0, 5000}},
               {ImageKind::Radial, Edge::Bottom, true, 1, {0, 0, 10000}},
               {ImageKind::Empty, Edge::Left, true, 1, {}}};
  Image& image = Get<Image>("A");
  for (const auto& one : cases) {
    image.SetKind(one.Kind);
    image.SetFillOrigin(one.Origin);
    image.SetFillsClockwise(one.Clockwise);
    image.SetFillAmount(one.Amount);
    EXPECT_THAT(Weigh(), IsNear(one.Weight, 0.05f)) << &one - cases;
  }
}

TEST_F(UiGraphicsTest, SlicesKeepTheirBordersUntilThoseDoNotFit) {
  Show("  - {Name: A, Components: [Image: {Sprite: {Texture: {Width: 40, Height: 40}, Border: [10, 10, 10, 10]}}]}");
  const Vertex inner = Screen->Batches()[0].Triangles.Vertices[2];
  EXPECT_THAT(inner.Position, IsNear({-40, -40, 0}));
  EXPECT_EQ(inner.Uv, (Vector2{0.25f, 0.25f}));
  Get("A").SetSize({10, 100});
  EXPECT_THAT(Weigh(), IsNear({0, 0, 1000}));
  Get<Image>("A").SetNativeSize();
  EXPECT_EQ(Get("A").Size(), (Vector2{40, 40}));
}

TEST_F(UiGraphicsTest, BatchesFollowOrderGroupsMasksAndInnerCanvases) {
  Show(R"(
  - Name: Window
    Components: [RectMask, CanvasGroup]
    Children:
      - {Name: Red, Components: [Image: {Color: "#F00"}]}
      - {Name: Green, Components: [Image: {Color: "#0F0"}, Canvas]}
  - {Name: Blue, Components: [Image: {Color: "#00F"}]})");
  EXPECT_THAT(Colours(), ElementsAre("FF0000FF", "00FF00FF", "0000FFFF"));
  EXPECT_EQ(Screen->Batches()[0].Clip, (Rect{-50, -50, 100, 100}));
  Get("Window").SetSize({80, 100});
  EXPECT_EQ(Screen->Batches()[0].Clip, (Rect{-40, -50, 80, 100}));
  Get<CanvasGroup>("Window").SetAlpha(0.2f);
  Get("Window/Red").GetTransform().SetLocalPosition({200, 0, 0});
  EXPECT_THAT(Colours(), ElementsAre("00FF0033", "0000FFFF"));
  Get("Window/Red").SetAnchoredPosition({});
  Get("Blue").GetTransform().SetAsFirstSibling();
  EXPECT_THAT(Colours(), ElementsAre("0000FFFF", "FF000033", "00FF0033"));

  Canvas& inner = Get<Canvas>("Window/Green");
  inner.SetOverridesSorting(true);
  EXPECT_THAT(Colours(), ElementsAre("0000FFFF", "FF000033"));
  EXPECT_FLOAT_EQ(inner.Batches().at(0).Triangles.Vertices[0].Tint.a * inner.Placement().Alpha, 0.2f);
  EXPECT_FALSE(inner.Batches()[0].Clip);

  Get("Blue").GetTransform().SetParent(nullptr);
  Get("Window/Red").Owner().Destroy();
  Step();
  EXPECT_THAT(Colours(), ElementsAre());
}

TEST_F(UiGraphicsTest, AWorldCanvasMovesWithoutNewGeometryAndAnOwnMaterialGoesWithItsGraphic) {
  Show("  - {Name: A, Components: [Image]}");
  Screen->SetMode(CanvasMode::World);
  const Ref<Material> material = Get<Image>("A").OwnMaterial();
  EXPECT_EQ(Screen->Batches()[0].Material, material);
  const uint64_t version = Screen->Joined().Geometry.Stamp;
  Screen->GetTransform().Rotate({10, 20, 30});
  Step();
  Screen->Batches();
  EXPECT_EQ(Screen->Joined().Geometry.Stamp, version);
  Screen->Owner().Destroy();
  Step(2);
  EXPECT_FALSE(material);
}

TEST_F(UiGraphicsTest, LabelsBreakAndCutTheirLines) {
  Show("  - {Name: A, Components: [Label: {FontSize: 20}, RectTransform: {Size: [80, 55]}]}");
  Label& label = Get<Label>("A");
  const std::pair<const char*, std::vector<std::string>> cases[] = {{"", {""}},
                                                                    {"one two three", {"one two", "three"}},
                                                                    {"a\n\nb\n", {"a", "", "b", ""}},
                                                                    {"一二三四五", {"一二三四", "五"}},
                                                                    {"一二三四。五", {"一二三", "四。五"}},
                                                                    {"一二三《四》", {"一二三", "《四》"}},
                                                                    {"0000000000", {"0000000", "000"}},
                                                                    {"<color=#FF0000>a<B>b</b></color>", {"ab"}},
                                                                    {"1<2 </i>", {"1<2 </i>"}},
                                                                    {"<size=x>", {"<size=x>"}}};
  for (const auto& [text, lines] : cases) {
    label.SetText(text);
    EXPECT_EQ(label.ShownLines(), lines);
  }
  label.SetText("一二三四五六七八九");
  EXPECT_NEAR(label.PreferredWidth(), 180, 0.01f);
  label.SetOverflow(TextOverflow::Truncate);
  EXPECT_THAT(label.ShownLines(), ElementsAre("一二三四", "五六七八"));
  label.SetWraps(false);
  EXPECT_THAT(label.ShownLines(), ElementsAre("一二三四"));
}

TEST_F(UiGraphicsTest, MarkupColoursLettersAndTheOutlineLiesBelowThemAll) {
  Show(R"(  - {Name: A, Components: [Label: {Text: "a<color=#FF0000>b</color> c", Color: "#00FF0033"}]})");
  Label& label = Get<Label>("A");
  EXPECT_THAT(Colours(), ElementsAre("00FF0033", "FF000033", "00FF0033"));
  label.SetText("ab");
  label.SetOutlineWidth(2);
  EXPECT_THAT(Colours(), ElementsAre("00000033", "00000033", "00FF0033", "00FF0033"));
  label.SetAlignment(Alignment::BottomRight);
  EXPECT_GT(Weigh().x, 25);
  EXPECT_LT(Weigh().y, -25);
}

TEST_F(UiGraphicsTest, AnyNumberOfTagsIsReadAtOnce) {
  Show("  - {Name: A, Components: [Label: {}]}");
  std::string tags;
  while (tags.size() < 1'000'000) tags += "<b><i>";
  Get<Label>("A").SetText(tags + "a");
  EXPECT_THAT(Get<Label>("A").ShownLines(), ElementsAre("a"));
}

TEST_F(UiGraphicsTest, NonsenseInContentIsReportedOnceAndGivesWayToTheDefault) {
  Show(R"(
  - Name: A
    Components: [Image: {Color: [NaN, 0, 0], Kind: Filled, FillAmount: NaN}, CanvasGroup: {Alpha: NaN},
                 RectTransform: {Position: [Infinity, 0]}]
  - {Name: B, Components: [Label: {FontSize: -3}]})");
  Step(3);
  EXPECT_THAT(Weigh(), IsNear({0, 0, 10000}));
  EXPECT_THAT(Colours(), ElementsAre("FFFFFFFF"));
  EXPECT_EQ(Logged.TakeErrors().size(), 5u);
}
