#include "engine/assets/Assets.h"
#include "engine/assets/NamedParts.h"
#include "engine/assets/Palette.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/render/textures/Texture.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "support/EngineTest.h"
#include "support/Layouts.h"
#include "support/Pointing.h"

using namespace engine;
using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::StartsWith;

namespace {

struct KitSampleView : Component {
  Ref<Button> btnBack, btnGo, btnSpare;
  Ref<Label> textName, textChosen;
  Ref<SceneObject> RedDot;
  std::vector<Ref<Toggle>> tabs;
  std::vector<Ref<Image>> star;

  DESCRIBED(KitSampleView)
};
DESCRIBE(KitSampleView) {
  using V = KitSampleView;
  type.Inherits<Component>()
      .Fields<&V::btnBack, &V::btnGo, &V::btnSpare, &V::textName, &V::textChosen, &V::RedDot, &V::tabs, &V::star>();
}

class UiKit : public EngineTest {
 protected:
  UiKit() {
    App.AddContent({{"View.prefab", R"(
Template: UI/Kit/Page
Title: 任务
Parts: {Back: btnBack}
Components: [KitSampleView: {ByName: true, textChosen: ./Header/Title}]
Children:
  - Name: tabs
    Template: UI/Kit/Tabs
    Children: [{Template: UI/Kit/Tab, Text: 每日, IsOn: true}, {Template: UI/Kit/Tab, Text: 每周}]
  - {Template: UI/Kit/Row, Children: [{Name: textName, Template: UI/Kit/Text, Text: far}]}
  - {Name: textName, Template: UI/Kit/Icon}
  - {Name: textName, Template: UI/Kit/Text, Text: near, Color: Gain 0.5}
  - {Name: textChosen, Template: UI/Kit/Text}
  - {Template: UI/Kit/Row, Children: [{Name: star, Template: UI/Kit/Icon}, {Name: star, Template: UI/Kit/Icon}]}
Footer:
  - {Name: btnGo, Template: UI/Kit/MainButton, Text: 领取, Glyph: gift, Children: [{Template: UI/Kit/RedDot}]}
)"}});
  }
  static KitSampleView& ShowView() { return *Layouts::Show("View.prefab")->GetComponent<KitSampleView>(); }
  template <class T>
  static T& PartOf(Component& whole, std::string_view name) {
    return *NamedParts::Nearest(whole.Owner(), name)->GetComponent<T>();
  }
};

// The cells of the columns that name pictures. Those that list item ids begin with a digit.
std::vector<std::string> PicturesOf(const std::string& table) {
  const auto lines = Text::Split(Assets::Load<TextAsset>(table)->Text, "\n");
  const auto columns = Text::Split(lines[0], "\t");
  std::vector<std::string> names;
  for (size_t row = 3; row < lines.size(); ++row) {
    const auto cells = Text::Split(lines[row], "\t");
    for (size_t i = 0; i < cells.size(); ++i) {
      const std::string column = Text::ToLower(columns[i]), cell(cells[i]);
      if (column == "chapter id" && table.ends_with("/ChapterConfig.tsv") && !cell.empty())
        names.push_back("chapter_" + cell);
      const bool namesPicture = column.ends_with("icon") || column.ends_with("ui") || column == "bannerpath";
      if (!namesPicture || cell.empty() || std::isdigit(cell[0])) continue;
      names.push_back(cell);
      if (cell.starts_with("Icon_Weapon_")) names.push_back(cell + "_A");
      if (table.ends_with("/instance_entrance.tsv")) names.push_back(cell + "_lock");
    }
  }
  return names;
}

}  // namespace

TEST_F(UiKit, ReferencesAreWiredByName) {
  const KitSampleView& view = ShowView();
  EXPECT_EQ(view.textName->GetText(), "near");
  EXPECT_EQ(view.textChosen->GetText(), "任务");
  EXPECT_EQ(view.tabs.size(), 2u);
  EXPECT_EQ(view.star.size(), 2u);
  EXPECT_FALSE(view.RedDot->ActiveInHierarchy());
  EXPECT_THAT(Layouts::UnsetReferences("View.prefab"), ElementsAre(StartsWith("KitSampleView.btnSpare")));
  EXPECT_THAT(Layouts::UnsetReferences("View.prefab", {"KitSampleView.btnSpare"}), IsEmpty());
}

TEST_F(UiKit, AParameterFillsAndShowsItsPartAndLeavesTheTemplateAlone) {
  const KitSampleView& view = ShowView();
  EXPECT_TRUE(PartOf<Image>(*view.btnGo, "Icon").IsActiveAndEnabled());
  EXPECT_EQ(PartOf<Image>(*view.btnGo, "Icon").GetSprite()->Name, "gift");
  EXPECT_FALSE(PartOf<Label>(*view.btnGo, "Caption").IsActiveAndEnabled());
  EXPECT_EQ(view.textName->GetColor(), Palette::Of("Gain").WithAlpha(0.5f));
  EXPECT_EQ(PartOf<Label>(*Assets::Load<Button>("UI/Kit/MainButton.prefab"), "Text").GetText(), "");
}

TEST_F(UiKit, MistakesAreReportedWithTheirPlace) {
  App.AddContent({{"Bad.prefab", "Template: UI/Kit/Text\nColor: Pinkish\nParts: {Nose: x}\nCaption: y\nText: 好"}});
  EXPECT_EQ(Assets::Load<Label>("Bad.prefab")->GetText(), "好");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("no part Nose"), HasSubstr("no Caption"),
                                               AllOf(HasSubstr("line 2"), HasSubstr("Pinkish"))));
  Assets::Load<Texture>("UI/Kit/Glyphs.asset#no-such-thing")->Pixels();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("no-such-thing")));
}

TEST_F(UiKit, TabsShareTheirParentsGroupAndControlsShowTheirState) {
  const KitSampleView& view = ShowView();
  Pointing::Click(*view.tabs[1]);
  EXPECT_FALSE(view.tabs[0]->IsOn());
  EXPECT_EQ(PartOf<Image>(*view.tabs[0], "Lit").Tint().a, 0);
  EXPECT_EQ(PartOf<Image>(*view.tabs[1], "Lit").Tint().a, 1);

  Pointing::Press(Pointing::PixelOf(*view.btnGo));
  EXPECT_EQ(view.btnGo->GetComponent<Image>()->ShownSprite()->Name, "MainPressed");
  Pointing::Release();
  view.btnGo->SetInteractable(false);
  EXPECT_LT(PartOf<Label>(*view.btnGo, "Text").Tint().a, 1);
}

TEST_F(UiKit, TextThatIsCutOrOverlapsIsFound) {
  EXPECT_THAT(Layouts::TextFaults(ShowView().Owner()), IsEmpty());
  App.AddContent({{"Bad.prefab", R"(
Template: UI/Kit/Layer
Children:
  - {Template: UI/Kit/Text, Text: 一二三四五六, Size: [100, 50], Offset: [0, 400]}
  - {Template: UI/Kit/Text, Text: under}
  - {Template: UI/Kit/Text, Text: over, Offset: [20, 10]}
  - {Template: UI/Kit/Text, Text: outside, Offset: [-400, -400]}
)"}});
  EXPECT_THAT(Layouts::TextFaults(*Layouts::Show("Bad.prefab")),
              ElementsAre(HasSubstr("does not fit"), HasSubstr("lies over"), HasSubstr("leaves the screen")));
}

TEST_F(UiKit, EveryTemplateLoadsAndTheSheetsAreReadable) {
  for (const std::string& address : Assets::List("UI/Kit")) EXPECT_TRUE(Assets::Load<Object>(address)) << address;
  Assets::Mount(AssetSource::OpenFolder(Application::ProgramFolder() / "trial-content"));
  for (const std::string sheet : {"Controls", "SampleHub", "SampleDialog"})
    EXPECT_THAT(Layouts::TextFaults(*Layouts::Show("screens/" + sheet + ".prefab")), IsEmpty());
}

TEST_F(UiKit, EveryPictureThatATableNamesLoads) {
  int count = 0;
  for (const std::string& table : Assets::List("tables")) {
    if (!table.ends_with(".tsv")) continue;
    for (const std::string& name : PicturesOf(table)) {
      ++count;
      EXPECT_TRUE(Assets::Load<Sprite>("Assets/_Assets_HotFix/2DAssets/Icon/" + name + ".png"))
          << table << ": " << name;
    }
  }
  EXPECT_GT(count, 100);
}
