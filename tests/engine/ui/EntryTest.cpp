#include "UiTest.h"
#include "engine/base/text/Text.h"
#include "engine/input/Clipboard.h"
#include "engine/input/InputFeed.h"
#include "engine/ui/controls/entry/Dropdown.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"

using namespace engine;
using testing::ElementsAre;

class UiTextInputTest : public UiTest {
 protected:
  UiTextInputTest() {
    Show(R"(
  - Name: Name
    Components: [Image, TextInput: {Display: ./Text, Placeholder: ./Hint}]
    Children:
      - {Name: Text, Components: [Label: {FontSize: 20, Alignment: Left}]}
      - {Name: Hint, Components: [Label]})");
    Field = Get<TextInput>("Name");
  }
  std::string Shown() { return Field->Display->ShownLines().at(0); }

  // All within one frame.
  static void Chord(KeyCode modifier, KeyCode key) {
    InputFeed::KeyDown(modifier);
    InputFeed::KeyDown(key);
    if (modifier == KeyCode::LeftControl) InputFeed::Text("ф");  // as with the Russian layout
    InputFeed::KeyUp(modifier);
    InputFeed::KeyUp(key);
    Step();
  }

  Ref<TextInput> Field;
};

TEST_F(UiTextInputTest, KeysSelectCutAndPaste) {
  Field->SetText("ab机甲");
  Pointing::Click(Pointing::PixelOf(*Field, {0.95f, 0.5f}));
  std::vector<std::string> heard;
  Field->OnValueChanged.Add([&](std::string text) { heard.push_back(text); });
  Chord(KeyCode::LeftShift, KeyCode::LeftArrow);
  Chord(KeyCode::LeftShift, KeyCode::LeftArrow);
  Chord(KeyCode::LeftControl, KeyCode::X);
  Pointing::Tap(KeyCode::Home);
  Chord(KeyCode::LeftControl, KeyCode::V);
  Chord(KeyCode::LeftShift, KeyCode::End);
  Pointing::Tap(KeyCode::LeftArrow);
  Pointing::Tap(KeyCode::Backspace);
  Chord(KeyCode::LeftControl, KeyCode::A);
  Pointing::Type("z");
  EXPECT_THAT(heard, ElementsAre("ab", "机甲ab", "机ab", "z"));
}

TEST_F(UiTextInputTest, WhatIsPastedIsFilteredAndAPasswordIsNotCopied) {
  Field->Kind = InputKind::Integer;
  Field->CharacterLimit = 4;
  Field->SetText("9999");
  Pointing::Click(Pointing::PixelOf(*Field, {0.95f, 0.5f}));
  Chord(KeyCode::LeftControl, KeyCode::A);
  Pointing::Type("x");
  EXPECT_EQ(Field->SelectedText(), "9999");
  Clipboard::SetText(
      "1 2\n\xff"
      "345");
  Chord(KeyCode::LeftControl, KeyCode::V);
  EXPECT_EQ(Field->GetText(), "1234");

  Field->Kind = InputKind::Password;
  Clipboard::SetText("kept");
  for (const KeyCode key : {KeyCode::A, KeyCode::C, KeyCode::X}) Chord(KeyCode::LeftControl, key);
  EXPECT_EQ(Clipboard::GetText(), "kept");
}

TEST_F(UiTextInputTest, ADragSelectsAlsoBeyondTheEnd) {
  Field->SetText("一二三四五六七");
  Pointing::Drag(Pointing::PixelOf(*Field, {0.2f, 0.5f}), Pointing::PixelOf(*Field, {0.6f, 0.5f}));
  EXPECT_EQ(Field->SelectedText(), "二三");
  EXPECT_EQ(Get("Name/Text/Selection").Size().x, 40);
  EXPECT_GT(Get<Image>("Name/Text/Selection").RendererAlpha(), 0);
  Pointing::Drag(Pointing::PixelOf(*Field, {0.6f, 0.5f}), Pointing::PixelOf(*Field, {3, 0.5f}));
  EXPECT_EQ(Field->SelectedText(), "四五六七");
}

TEST_F(UiTextInputTest, ItIsEditedOnlyWhileItHasTheFocus) {
  std::vector<std::string> heard;
  Field->OnValueChanged.Add([&](std::string text) { heard.push_back(text); });
  Field->OnEndEdit.Add([&](std::string text) { heard.push_back("end " + text); });
  Field->OnSubmit.Add([&](std::string text) { heard.push_back("submit " + text); });
  Pointing::Type("x");
  Pointing::Click(*Field);
  Pointing::Tap(KeyCode::Backspace);
  Pointing::Type("机甲");
  EXPECT_FALSE(Field->Placeholder->Enabled());
  Pointing::Click(Pointing::PixelOf(*Field, {0.22f, 0.5f}));
  Pointing::Type("a");
  Pointing::Tap(KeyCode::Delete);
  Field->SetText("机a");
  Pointing::Tap(KeyCode::Return);
  Pointing::Type("x");
  EXPECT_THAT(heard, ElementsAre("机", "机甲", "机a甲", "机a", "end 机a", "submit 机a"));
}

TEST_F(UiTextInputTest, AListenerMayCutTheText) {
  Field->OnValueChanged.Add([&](std::string text) { Field->SetText(Text::Substring(text, 0, 3)); });
  Field->SetFocused(true);
  Pointing::Type("<b>xyz");
  EXPECT_EQ(Shown(), "<b>");
  EXPECT_EQ(Field->Caret(), 3);
}

TEST_F(UiTextInputTest, KindsAndTheLimitFilterWhatIsTyped) {
  const std::tuple<InputKind, int, const char*> cases[] = {{InputKind::Integer, 0, "-1234"},
                                                           {InputKind::Decimal, 0, "-1.234"},
                                                           {InputKind::Any, 4, "-1.a"},
                                                           {InputKind::Password, 3, "***"}};
  Field->SetFocused(true);
  for (const auto& [kind, limit, shown] : cases) {
    Field->Kind = kind;
    Field->CharacterLimit = limit;
    Field->SetText("");
    Pointing::Type("-1.\na2-3.4");
    EXPECT_EQ(Shown(), shown);
  }
}

TEST_F(UiTextInputTest, ALongTextScrollsWithTheCaret) {
  Field->SetFocused(true);
  Pointing::Type("一二三四五六七八");
  EXPECT_EQ(Shown(), "五六七八");
  Pointing::Tap(KeyCode::Backspace);
  EXPECT_EQ(Shown(), "四五六七");
  Pointing::Tap(KeyCode::Home);
  EXPECT_THAT(Shown(), testing::StartsWith("一二三四"));
}

class UiDropdownTest : public UiTest {};

TEST_F(UiDropdownTest, ItsListLiesOverEverythingAndStaysOnTheScreen) {
  Show(R"(
  - Name: Pick
    Components: [Image, Dropdown: {Caption: ./Text, Options: [a, b, c]},
                 RectTransform: {Anchors: BottomLeft, Pivot: [0, 0], Size: [100, 40]}]
    Children: [{Name: Text, Components: [Label: {TakesPointer: false}]}]
  - {Name: Cover, Components: [Image, RectTransform: {Anchors: BottomLeft, Position: [50, 100]}]})");
  Dropdown& pick = Get<Dropdown>("Pick");
  std::vector<int> heard;
  pick.OnValueChanged.Add([&](int index) { heard.push_back(index); });
  Pointing::Click(pick);
  EXPECT_EQ(BoxOf("Pick/Popup/List"), "0 40 100 120");
  Pointing::Click(Get("Pick/Popup/List/Rows/1"));
  EXPECT_EQ(pick.Caption->GetText(), "b");
  EXPECT_FALSE(pick.IsOpen());

  Pointing::Click(pick);
  Pointing::Click({700, 700});
  EXPECT_FALSE(pick.IsOpen());
  for (const int index : {1, 9, 2}) pick.SetIndex(index);
  pick.SetOptions({"x"});
  EXPECT_EQ(pick.Caption->GetText(), "x");
  EXPECT_THAT(heard, ElementsAre(1, 2));
}
