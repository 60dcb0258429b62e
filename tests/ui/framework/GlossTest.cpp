#include "ScreenTest.h"
#include "content/services/Localization.h"
#include "data/design/DataManager.h"
#include "data/design/buffs/BuffTables.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/equipment/EquipTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/design/progress/TaskTables.h"
#include "data/design/properties/PropertyTables.h"
#include "data/design/settings/SettingTables.h"
#include "engine/assets/NamedParts.h"
#include "engine/base/text/Text.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Label.h"
#include "framework/game/screens/GameUIHelper.h"
#include "support/Layouts.h"
#include "ui/framework/controls/Gloss.h"
#include "ui/framework/screen/CustomFormater.h"

using namespace engine;
using namespace Ashgrove::Data::I18n;
using testing::IsEmpty;

class GlossTest : public ScreenTest {
 protected:
  GlossTest() { Await(Localization::Reload()); }
};

TEST_F(GlossTest, FollowsTheTextBeforeItAndTakesNoRoomWithoutARow) {
  Stage(R"(
  - Name: Words
    Template: UI/Kit/Column
    Spacing: 10
    Children:
      - {Name: Effect, Template: UI/Kit/Text}
      - {Name: Gloss, Template: UI/Kit/Gloss}
      - {Name: Next, Template: UI/Kit/Text, Text: next})");
  Label &effect = At<Label>("Words/Effect"), &gloss = At<Label>("Words/Gloss");
  const auto gap = [&] {
    Step(2);
    return At("Words/Effect").GetTransform().LocalPosition().y - At("Words/Next").GetTransform().LocalPosition().y;
  };
  effect.SetText("只有中文");
  const float without = gap();
  EXPECT_EQ(gloss.GetText(), "");

  effect.SetText("冲刺后<color=Gain>2.5</color>秒内，攻击速度<color=Gain>+50%</color>");
  EXPECT_GT(gap(), without + 20);
  EXPECT_EQ(gloss.GetText(), "Attack speed <color=#46E08A>+50%</color> for <color=#46E08A>2.5</color> s after a dash");
  effect.SetText("只有中文\n伤害+8%\n暴击率-1%");
  Step();
  EXPECT_EQ(gloss.GetText(), "Damage +8%\nCrit chance -1%");
  effect.SetText("伤害+8%（解锁：神话）");
  Step();
  EXPECT_EQ(gloss.GetText(), "Damage +8%. From Mythic on");
  effect.Owner().SetActive(false);
  Step();
  EXPECT_EQ(gloss.GetText(), "");
  effect.Owner().SetActive(true);
  Localization::SetLanguage("fr");
  EXPECT_FLOAT_EQ(gap(), without);
}

TEST_F(GlossTest, AsAFirstChildItExplainsTheLabelThatItHangsOn) {
  Stage(R"(
  - {Name: Before, Template: UI/Kit/Text, Text: 攻击}
  - {Name: Health, Template: UI/Kit/Text, Text: 生命, Children: [{Name: Gloss, Template: UI/Kit/Aside}]})");
  Step();
  EXPECT_EQ(At<Label>("Health/Gloss").GetText(), "Health");
}

TEST_F(GlossTest, LooksLikeTheTextThatItExplains) {
  Stage(R"(
  - {Name: Price, Template: UI/Kit/Heading, Color: Danger, Text: 金币不足}
  - {Name: Gloss, Template: UI/Kit/Gloss}
  - {Template: UI/Kit/MainButton, Text: 装入, Caption: INSTALL, Parts: {Caption: {Components: [Gloss]}}})");
  Label &price = At<Label>("Price"), &gloss = At<Label>("Gloss");
  Step();
  EXPECT_EQ(gloss.FontSize(), price.FontSize());
  EXPECT_EQ(gloss.GetColor(), price.GetColor());
  price.SetColor(Color::White);
  Step();
  EXPECT_EQ(gloss.GetColor(), Color::White);
  EXPECT_LT(At<Label>("MainButton/Words/Caption").FontSize(), At<Label>("MainButton/Words/Text").FontSize());

  price.SetText("<color=#FF0000>活性装甲碎片 x10</color>");
  Step();
  EXPECT_EQ(gloss.GetText(), "<color=#FF0000>Active armor fragment x10</color>");
}

TEST_F(GlossTest, SaysNothingOfAHiddenGroup) {
  Stage(R"(
  - {Name: Group, Template: UI/Kit/Row, Children: [{Template: UI/Kit/Text, Text: 生命}]}
  - {Name: Gloss, Template: UI/Kit/Gloss})");
  for (const bool isShown : {true, false}) {
    At("Group").SetActive(isShown);
    Step(2);
    EXPECT_EQ(At<Label>("Gloss").GetText(), isShown ? "Health" : "");
  }
}

TEST_F(GlossTest, WhatTheTablesTellAPlayerHasARowForEachLine) {
  Await(Vantrel::Data::DataManager::AutoReader());
  const auto& tables = Vantrel::Data::LocalData();
  std::vector<std::string> texts;
  for (const auto& buff : *tables.BuffBaseConfig) {
    if (buff->BaseWeight == 0) continue;
    texts.push_back(buff->Name);
    texts.push_back(CustomFormater::Instance().Format(buff->Description, buff->Param));
  }
  for (const auto& skill : *tables.SkillConfig) {
    texts.push_back(skill->name);
    texts.push_back(Text::Replace(skill->desc1, "|", "\n"));
    if (skill->level > 1)
      texts.push_back(skill->desc2 + "(武器达到 " + GameDataHelper::GetStarNameByStarType(skill->reqStar) + ")");
  }
  for (const auto& item : *tables.ItemConfig) {
    texts.push_back(item->ItemName);
    texts.push_back(item->ItemDescription);
  }
  for (const auto& weapon : *tables.WeaponConfig) texts.push_back(weapon->Desc);
  for (const auto& piece : *tables.ResourceConfig) texts.push_back(piece->Name);
  for (const auto& chapter : *tables.ChapterConfig) {
    texts.push_back(chapter->Name);
    texts.push_back("01." + chapter->Name);
  }
  for (const auto& property : *tables.PropTypeConfig)
    texts.push_back(property->Name.substr(0, property->Name.find('%')));
  for (const auto& task : *tables.TaskConfig) texts.push_back(task->Name);
  for (const auto& help : *tables.LocalizationConfig) texts.push_back(help->Content);

  std::vector<std::string> lacking;
  for (const std::string& text : texts) {
    for (const std::string& line : Text::Split(text, "\n")) {
      if (Gloss::Of(line).empty()) lacking.push_back(line);
    }
  }
  EXPECT_THAT(lacking, IsEmpty());
}

TEST_F(GlossTest, EveryBuffFitsItsCard) {
  Await(Vantrel::Data::DataManager::AutoReader());
  SceneObject& card = *Layouts::Show("UI/Run/BuffCard.prefab");
  card.GetComponent<RectTransform>()->SetSize({960, 400});
  const auto part = [&](const char* name) { return NamedParts::Nearest(card, name)->GetComponent<Label>(); };
  part("Text")->SetText("传说");
  part("Held")->SetText("已有 ×10");
  for (const auto& buff : *Vantrel::Data::LocalData().BuffBaseConfig) {
    if (buff->BaseWeight == 0) continue;
    part("Name")->SetText(buff->Name);
    part("Effect")->SetText(CustomFormater::Instance().Format(buff->Description, buff->Param));
    Step(2);
    EXPECT_THAT(Layouts::TextFaults(card), IsEmpty());
  }
}
