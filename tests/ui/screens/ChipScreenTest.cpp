#include "app/StartedGameTest.h"
#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/chips/FragmentTables.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "support/Layouts.h"
#include "ui/framework/screen/Notices.h"
#include "ui/screens/HomeTest.h"
#include "ui/screens/chips/ChipCanvas.h"
#include "ui/screens/chips/ChipDetailUIView.h"
#include "ui/screens/chips/ChipResultViews.h"
#include "ui/screens/chips/ChipTerminalUIView.h"
#include "ui/screens/chips/ChipUpgradeUIView.h"
#include "ui/screens/chips/UIChipItem.h"
#include "ui/widgets/popups/UIHelpWindowView.h"
#include "ui/widgets/upgrade/UpgradeEffects.h"

using namespace engine;
using testing::AllOf, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;
using namespace Internet::Data;

namespace {

constexpr int Gold = 1, Plating = 300001, Siphon = 300003, RedSiphon = 300013, SiphonPiece = 310003;

class ChipScreenTest : public HomeTest {
 protected:
  void SetUp() override {
    HomeTest::SetUp();
    ReachLevel(3);
    Screen = View->chipView;
    Terminal = Screen->chipTerminalUIView;
    Upgrade = Screen->chipUpgradeUIView;
    Next = Upgrade->chipUpgradeDetailUIView;
  }

  // Its texts, which must be readable.
  template <class Part>
  static std::string Read(const Ref<Part>& shown) {
    EXPECT_TRUE(shown->IsActiveAndEnabled()) << shown->Owner().Name();
    EXPECT_THAT(Layouts::TextFaults(shown->Owner()), IsEmpty()) << shown->Owner().Name();
    std::string all;
    for (const Ref<Label>& label : shown->template GetComponentsInChildren<Label>()) all += label->GetText() + "|";
    return all;
  }
  template <class Part>
  static Ref<Transform> Named(const Ref<Part>& top, const std::string& name) {
    for (const Ref<Transform>& part : top->template GetComponentsInChildren<Transform>()) {
      if (part->Owner().Name() == name) return part;
    }
    throw std::runtime_error("nothing shows the name " + name);
  }
  Ref<UIChipItem> Slot(int index) const {
    return Terminal->Root_MainChip_List[index]->GetComponentInChildren<UIChipItem>();
  }
  template <class Widget>
  static std::string WarningOf(const Ref<Widget>& clicked, const Ref<UIPopWarnView>& toast) {
    Pointing::Click(*clicked);
    const std::string text = toast->IsActiveAndEnabled() ? toast->mWarnText->GetText() : "";
    Advance(1.5f);
    return text;
  }
  void Open() const { Click(View->mastery); }
  bool ShowsGain() const { return static_cast<bool>(Screen->GetComponentInChildren<PropUpEffect>()); }

  static void GiveChip(int code) {
    Edit([=](const Server::Turn& turn) { turn.Give(turn.Goods(Format("70:{0}:1", code))); });
  }
  static void Hold(int item, int count) {
    Edit([=](const Server::Turn& turn) { turn.Bag().Items->Set(item, count); });
  }
  static Shared<BioChip> Owned(int code) {
    for (const auto& [id, chip] : RecordView::Current().Chips()) {
      if (chip->Code == code) return chip;
    }
    throw std::runtime_error("no such chip");
  }

  Ref<ChipCanvasView> Screen;
  Ref<ChipTerminalUIView> Terminal;
  Ref<ChipUpgradeUIView> Upgrade;
  Ref<ChipUpgradeDetailUIView> Next;
};

TEST_F(ChipScreenTest, InstallingAndChangingAChipFillsTheSlotThatWasClicked) {
  const auto bag = Screen->chipBagUIView;
  const auto detail = Screen->chipDetailUIView;
  GiveChip(Plating);
  ReachLevel(4);
  Open();
  EXPECT_FALSE(Hub->Root->ActiveSelf());
  EXPECT_THAT(Read(Terminal), AllOf(HasSubstr("7级\n解锁|"), HasSubstr("还没有装入芯片"), Not(HasSubstr("4级"))));
  EXPECT_TRUE(Slot(1)->RedDot->ActiveSelf());
  EXPECT_FALSE(Slot(2)->RedDot->ActiveSelf());
  EXPECT_EQ(WarningOf(Slot(2), Terminal->PopView), "当前槽位7级解锁");

  Click(Slot(0));
  Read(bag);
  Click(Named(bag, "300001"));
  EXPECT_THAT(Read(detail), AllOf(HasSubstr("|受到的伤害降低4%。|"), HasSubstr("|等级2：|"), HasSubstr("|等级4：|"),
                                  HasSubstr("|受到的伤害降低8%（解锁：史诗）|"),
                                  HasSubstr("|受到的伤害降低16%（解锁：神话）|")));
  Click(detail->Btn_Install);
  EXPECT_THAT(*Account().Record.PlayerSlots->MainBioChipSlots, ElementsAre(Owned(Plating)->Id, -1));
  EXPECT_EQ(Owned(Plating)->OnSlot, static_cast<int>(BIO_CHIP_SLOT_TYPE::MAIN));
  EXPECT_FALSE(bag->IsActiveAndEnabled() || detail->IsActiveAndEnabled());
  EXPECT_TRUE(ShowsGain());
  Advance(2);
  EXPECT_THAT(Read(Terminal), HasSubstr("生命  HP|40|攻击  ATK|4|减伤  DEF|1|"));

  Click(Slot(1));
  Click(Named(bag, "300001"));
  EXPECT_THAT(Read(detail), AllOf(HasSubstr("已装入"), Not(HasSubstr("|装入|")), Not(HasSubstr("更换"))));
  Click(Named(detail, "Btn_Back"));
  Click(Named(bag, "Btn_Back"));

  Click(Slot(0));
  Click(detail->Btn_Switch);
  Click(Named(bag, "300003"));
  Click(detail->Btn_Install);
  EXPECT_THAT(*Account().Record.PlayerSlots->MainBioChipSlots, ElementsAre(Owned(Siphon)->Id, -1));
  Advance(2);
  EXPECT_THAT(Read(Terminal), HasSubstr("能量虹吸|Energy siphon|蓄力环的初始进度提高10%。|"));
  Click(Terminal->Btn_Help);
  EXPECT_THAT(Read(Terminal->helpWindowView), HasSubstr("主槽位|"));
}

TEST_F(ChipScreenTest, UpgradesCostWhatIsShownUpToTheTop) {
  Hold(SiphonPiece, 200);
  Open();
  EXPECT_TRUE(Screen->RedDot_Btn_Upgrade->ActiveSelf());
  Click(Screen->Btn_Upgrade);
  Read(Upgrade);
  const Ref<UIChipItem> cell = Upgrade->MapIdToChipItem.At(Owned(Siphon)->Id);
  EXPECT_TRUE(cell->RedDot->ActiveSelf());
  Click(cell);
  EXPECT_TRUE(cell->Toggle_Select->IsOn());
  EXPECT_THAT(Read(Next), AllOf(HasSubstr("生命|Health|80|+  80|"), HasSubstr("20000/500|"), HasSubstr("200/5|")));
  Click(Next->Btn_Upgrade);
  EXPECT_TRUE(Upgrade->MapIdToChipItem.At(Owned(Siphon)->Id)->Toggle_Select->IsOn());
  EXPECT_TRUE(ShowsGain());
  EXPECT_THAT(Read(Next), AllOf(HasSubstr("生命|Health|160|+  80|"), HasSubstr("19500/1000|"), HasSubstr("195/10|")));
  Click(Next->Btn_Upgrade);
  Click(Next->Btn_Upgrade);
  Advance(2);
  EXPECT_THAT(Read(Next), HasSubstr("等级4:</color>|<color=#F54952>Level 4</color>|蓄力环的初始进度提高20%（解锁:神话）|"
                                    "The power ring starts 20% full. From Mythic on|"));
  EXPECT_EQ(Next->Root_QualityStar_Next->ChildCount(), 0);

  const auto celebrated = [&] { return Next->rankUpView->GetComponentInChildren<UIChipItem>()->chipData->Quality; };
  Pointing::Click(*Next->Btn_UpRank);
  Advance(0.7f);
  EXPECT_EQ(celebrated(), QUALITY::ORANGE);
  Advance(1);
  EXPECT_EQ(celebrated(), QUALITY::RED);
  EXPECT_THAT(Read(Next->rankUpView), HasSubstr("蓄力环的初始进度提高20%。"));
  const int pieces = RecordView::Current().ItemCount(SiphonPiece);
  const Vector2 ok = Pointing::PixelOf(*Named(Next->rankUpView, "Btn_Back")->GetComponent<Button>(), {0.3f, 0.85f});
  for (int click = 0; click < 4; ++click) {
    Pointing::Click(ok);
    Advance(0.15f);
  }
  EXPECT_TRUE(ScreenPoints::IsInside(Next->Btn_Upgrade->GetRectTransform(), ok, Canvas::Of(*Next)->EventCamera()))
      << "the window lay over it";
  Advance(1);
  EXPECT_EQ(RecordView::Current().ItemCount(SiphonPiece), pieces);

  const auto result = Upgrade->chipUpgradeResultUIView;
  result->Refresh({Upgrade->CurSelectId});
  Advance(1);
  EXPECT_THAT(Read(result), HasSubstr("品质提升|"));
  Click(Named(result, "Btn_Back"));

  for (int star = 1; star <= 3; ++star) Click(Next->Btn_Upgrade);
  EXPECT_EQ(Account().Record.PlayerBag->BioChips->At(Owned(RedSiphon)->Id)->StarNum, 3);
  EXPECT_FALSE(Next->IsActiveAndEnabled());
  EXPECT_THAT(Read(Upgrade->chipUpgradeFullUIView), AllOf(HasSubstr("蓄力环的初始进度提高27.5%。"), HasSubstr("|60|")));
  result->Refresh({Upgrade->CurSelectId});
  Advance(1);
  EXPECT_THAT(Read(result), AllOf(HasSubstr("星级提升|"), HasSubstr("生命|Health|640|+  80|")));
}

TEST_F(ChipScreenTest, ALateUpgradeLeavesTheChipThatWasSelectedSince) {
  GiveChip(Plating);
  Hold(SiphonPiece, 200);
  Open();
  Click(Screen->Btn_Upgrade);
  const int64_t upgraded = Owned(Siphon)->Id, selected = Owned(Plating)->Id;
  Upgrade->SelectChip(upgraded);
  Next->Btn_Upgrade->OnClick();
  Upgrade->SelectChip(selected);
  Advance(1);
  EXPECT_EQ(Owned(Siphon)->StarNum, 1);
  EXPECT_EQ(Next->CurChipId, selected);
  EXPECT_TRUE(Upgrade->MapIdToChipItem.At(selected)->Toggle_Select->IsOn());
  EXPECT_THAT(Read(Next), HasSubstr("19500/"));
}

TEST_F(ChipScreenTest, RefusalsAreToldAndTheScreenReopensAtTheTerminal) {
  const auto select = [&] {
    Open();
    EXPECT_TRUE(Terminal->IsActiveAndEnabled());
    Click(Screen->Btn_Upgrade);
    EXPECT_FALSE(Next->IsActiveAndEnabled());
    Click(Named(Upgrade, "300001"));
  };
  GiveChip(Plating);
  Hold(Gold, 499);
  Click(View->character);
  select();
  EXPECT_THAT(Read(Next), HasSubstr("499/<color=#FF0000>500</color>"));
  EXPECT_EQ(WarningOf(Next->Btn_Upgrade, Next->mWarnView), "需要玩家等级达到4级");
  Click(Terminal->Btn_Back);
  EXPECT_TRUE(Hub->Root->ActiveSelf());
  EXPECT_EQ(Hub->currentPage(), MainUIPage::Main);

  ReachLevel(4);
  select();
  EXPECT_EQ(WarningOf(Next->Btn_Upgrade, Next->mWarnView), "当前材料不足");
  Hold(Gold, 500);
  Hold(310001, 5);
  Click(Next->Btn_Upgrade);
  EXPECT_EQ(Owned(Plating)->StarNum, 1);
  EXPECT_EQ(RecordView::Current().ItemCount(Gold), 0);
  Click(Named(Next, "Btn_Back"));
  Click(Upgrade->Btn_Help);
  EXPECT_THAT(Read(Upgrade->helpWindowView), HasSubstr("芯片升星|"));
}

TEST_F(ChipScreenTest, ADrawnChipHasItsQualitysEffectAndAStrangeQualityNone) {
  const std::pair<QUALITY, const char*> cases[] = {
      {QUALITY::BLUE, "HaloBlue"}, {QUALITY::RED, "HaloRed"}, {QUALITY::GREEN, ""}, {QUALITY{9}, ""}};
  for (const auto& [quality, effect] : cases) {
    const auto chip = Share(BioChip(*Owned(Siphon)));
    chip->Quality = quality;
    chip->StarNum = 3;
    const auto cell = Layouts::Show("UI/Chips/Cell.prefab")->GetComponent<UIChipItem>();
    cell->Refresh({chip, ChipItemShowType::Gacha});
    EXPECT_EQ(cell->Root_Effect->ChildCount() > 0 ? cell->Root_Effect->GetChild(0).Owner().Name() : "", effect);
    EXPECT_EQ(cell->Root_Star->ChildCount(), 3);
    EXPECT_EQ(std::pair(cell->Index, cell->slotType), std::pair(1, ChipSlotType::None));

    const auto small = Layouts::Show("UI/Chips/PuzzleCell.prefab")->GetComponent<UIChipPuzzleItem>();
    small->Refresh({chip});
    EXPECT_EQ(small->RankBg->Enabled(), *effect != 0);
  }
  EXPECT_THAT(Layouts::UnsetReferences("UI/Pages/ChipCanvas.prefab"), IsEmpty());
}

using ChipStepTest = StartedGameTest;

TEST_F(ChipStepTest, EveryChipCanRiseToTheTop) {
  const auto& tables = Vantrel::Data::LocalData();
  for (const auto& row : *tables.ChipDatas) {
    BioChip chip;
    chip.Code = row->Id;
    chip.StarNum = ChipStep::StarsToARank;
    const ChipStep step = ChipStep::Ahead(chip);
    EXPECT_TRUE(tables.ChipPuzzleDatas->GetInfo(row->Id)) << row->Id;
    EXPECT_EQ(step.LeadsNowhere(), row->Quality == "红") << row->Id;
    if (step.LeadsNowhere()) continue;
    EXPECT_TRUE(step.IsRankUp()) << row->Id;
    const auto risen = tables.ChipStarDatas->GetChipStarData(row->Id + 10, 0);
    EXPECT_EQ(std::tie(risen->BiochipsQuality, risen->Mainpropslift1, risen->EffectParam),
              std::tie(step.To.BiochipsQuality, step.To.Mainpropslift1, step.To.EffectParam));
  }
}

}  // namespace
