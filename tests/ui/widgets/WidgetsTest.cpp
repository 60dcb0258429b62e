#include "data/design/DataManager.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/text/Parse.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/resources/Resources.h"
#include "game/progress/LoggedInTest.h"
#include "support/Layouts.h"
#include "support/Pointing.h"
#include "ui/widgets/armor/ArmorCells.h"
#include "ui/widgets/armor/ArmorDetailsInfo.h"
#include "ui/widgets/armor/ArmorListInfo.h"
#include "ui/widgets/items/IconView.h"
#include "ui/widgets/items/ItemDetailWindow.h"
#include "ui/widgets/items/ItemIconInfo.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/items/UIRewardView.h"
#include "ui/widgets/items/UIWeaponRewardView.h"
#include "ui/widgets/popups/HudPopHelper.h"
#include "ui/widgets/popups/ModalDialog.h"
#include "ui/widgets/popups/UIHelpWindowView.h"
#include "ui/widgets/popups/Windows.h"
#include "ui/widgets/weapons/SkillItem.h"
#include "ui/widgets/weapons/WeaponDetailsInfo.h"
#include "ui/widgets/weapons/WeaponListInfo.h"

using namespace engine;
using testing::AllOf, testing::ContainsRegex, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not,
    testing::SizeIs, testing::StartsWith;
using namespace Internet::Data;
using Vantrel::Data::LocalData;

namespace {

class WidgetsTest : public LoggedInTest {
 protected:
  template <class T>
  static T& Shown(const std::string& name) {
    return *Layouts::Show("UI/Widgets/" + name + ".prefab")->GetComponentInChildren<T>();
  }
  template <class T>
  static std::vector<Ref<T>> Rows(const Ref<Transform>& list) {
    Step();
    return list->GetComponentsInChildren<T>();
  }
  static std::string Texts(const Component& shown) {
    std::string all;
    for (const Ref<Label>& label : Rows<Label>(shown.GetTransform())) all += label->GetText() + "|";
    return all;
  }
  static void ExpectReadable(const Component& shown) {
    Advance(0.5f);
    EXPECT_THAT(Layouts::TextFaults(shown.Owner()), IsEmpty());
  }
  template <class Event>
  std::vector<Event>& Heard() {
    const auto events = std::make_shared<std::vector<Event>>();
    held_.Listen<Event>([events](const Event& event) { events->push_back(event); });
    return *events;
  }
  Shared<Weapon> NewLaser(int64_t id) {
    const Shared<Weapon> laser = SamplePlayer::NewWeapon(id);
    laser->Code = 100002;
    laser->Name = "棱光射线";
    laser->WeaponType = WEAPON_TYPE::LASER;
    return laser;
  }

 private:
  Holdings held_;
};

using ModalDialogTest = GameTest;

TEST_F(ModalDialogTest, EachShowingHasItsOwnAnswerAndTime) {
  const Ref<ModalDialog> dialog = Layouts::Show("UI/Kit/Popup.prefab")->AddComponent<ModalDialog>();
  const Task<int> first = dialog->Open(false, nullptr, 250);
  Advance(0.2f);
  dialog->Close(1);
  const Task<int> second = dialog->Open(true), again = dialog->Open(true);
  Advance(1);
  EXPECT_EQ(first.Result(), 1);
  ASSERT_FALSE(second.IsDone());
  Pointing::Click(*dialog);
  EXPECT_EQ(second.Result() + again.Result(), 0);

  const Task<int> timed = dialog->Open(false, nullptr, 250);
  Advance(0.27f);
  EXPECT_FALSE(timed.IsDone());
  Advance(0.06f);
  EXPECT_TRUE(timed.IsDone() && !dialog->Owner().ActiveSelf());

  const Task<int> orphan = dialog->Open(false, nullptr, 100);
  dialog->Owner().DestroyNow();
  EXPECT_TRUE(orphan.IsDone());
  Advance(0.2f);
}

TEST_F(WidgetsTest, OneTapAnswersOnlyTheLatestQuestion) {
  const auto& answers = Heard<ConfirmCompleteEvent>();
  WindowView& window = Shown<WindowView>("Confirm");
  HudHelper::ShowConfirmWindow(nullptr, &window, 1);
  HudHelper::ShowConfirmWindow(nullptr, &window, 2);
  Advance(0.5f);
  Pointing::Click(*window.yes);
  window.no->OnClick();
  Step();
  ASSERT_THAT(answers, SizeIs(1));
  EXPECT_TRUE(answers[0].ID == 2 && answers[0].bYes && !window.Owner().ActiveSelf());
}

TEST_F(WidgetsTest, AWarningThatComesBackAtOnceStays) {
  UIWarnWindowView& window = *Layouts::Show("UI/Start/WarnWindow.prefab")->GetComponent<UIWarnWindowView>();
  window.Show("one", "", [&] { window.Show("two", "", nullptr); });
  Advance(0.5f);
  Pointing::Click(*window.Btn_Confirm);
  Advance(0.5f);
  EXPECT_EQ(std::pair(window.Owner().ActiveSelf(), window.Text_Content->GetText()),
            std::pair(true, std::string("two")));
}

TEST_F(WidgetsTest, HelpShowsAllItsSectionsOrNothing) {
  HudPopHelper& pop = *HudPopHelper::Instance();
  pop.PopHelpWindow(std::vector<std::string>{"assist_biochips_zhongduan1", "nothing"});
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("错误的本地化字段ID  nothing")));
  EXPECT_FALSE(pop.helpWindowView->Owner().ActiveSelf());

  pop.PopHelpWindow(std::vector<std::string>{"assist_biochips_zhongduan1", "assist_biochips_zhongduan2"});
  EXPECT_THAT(Texts(*pop.helpWindowView), ContainsRegex("^芯片终端.*主槽位.*获取与升星"));
  ExpectReadable(*pop.helpWindowView);
  pop.PopHelpWindow("assist_endless_fuben");
  EXPECT_THAT(Texts(*pop.helpWindowView), AllOf(HasSubstr("每周按到达"), Not(HasSubstr("主槽位"))));
  Pointing::Click(*pop.helpWindowView->Btn_Back);
  Advance(0.5f);
  EXPECT_FALSE(pop.helpWindowView->Owner().ActiveSelf());
}

TEST_F(WidgetsTest, APopUpClosesWithItsScene) {
  HudPopHelper& pop = *HudPopHelper::Instance();
  pop.PopItemDetail(1);
  Sandbox::AddContent({{"Next.scene", "Objects: [{Name: Next}]"}});
  Scenes::Load("Next");
  Step();
  EXPECT_FALSE(pop.itemDetailWindow->Owner().ActiveSelf());
}

TEST_F(WidgetsTest, ACellThatPreviewedAnArmorReportsItsNextItem) {
  RewardItemInfo& cell = Shown<RewardItemInfo>("RewardCell");
  std::vector<int> clicked;
  cell.clickHandler.Add([&](Ref<RewardItemInfo>, RewardItemClickData data) { clicked.push_back(data.itemCode); });
  cell.SetArmor(LocalData().ArmorConfig->GetInfo(203001), false);
  cell.btnClick->OnClick();
  EXPECT_THAT(Texts(*HudPopHelper::Instance()->armorDetails), HasSubstr("壁垒胸甲"));
  ExpectReadable(*HudPopHelper::Instance()->armorDetails);

  cell.SetItem(4, 20);
  cell.btnClick->OnClick();
  EXPECT_THAT(clicked, ElementsAre(4));
  EXPECT_EQ(Texts(cell), "20|");
  cell.SetItem(6, 1, false, false);
  EXPECT_EQ(Texts(cell), "");
  const Ref<RewardItemInfo> hidden = &cell;
  cell.SetItem(6, 1);
  Step();
  EXPECT_FALSE(hidden);
}

TEST_F(WidgetsTest, FragmentsCanBeUsedWhenEnoughAndTheirWholeIsNotOwned) {
  const auto& requests = Heard<NetworkEvent>();
  ItemIconInfo& cell = Shown<ItemIconInfo>("ItemCell");
  const auto ofLaser = LocalData().ItemConfig->GetInfo(110002), ofRifle = LocalData().ItemConfig->GetInfo(110001);
  const int needed = LocalData().ItemConfig->GetFragCount(110002);
  cell.SetItem(ofLaser, needed + 5);
  EXPECT_EQ(Texts(cell), Format("碎片|{0}/{1}|", needed + 5, needed));
  EXPECT_EQ(cell.Slider_FragProgress->GetValue(), 1);
  EXPECT_FALSE(cell.GetUseable(ofLaser, needed - 1) || cell.GetUseable(ofRifle, 999));
  cell.SetItem(ofRifle, 45);
  EXPECT_EQ(Texts(cell), "45|碎片|");

  ItemIconInfo& details = Shown<ItemIconInfo>("ItemDetails");
  details.SetItemDetails(ofLaser, needed);
  ExpectReadable(details);
  Pointing::Click(*details.use);
  ASSERT_THAT(requests, SizeIs(1));
  EXPECT_TRUE(*requests[0].strParm == "110002" && requests[0].intParam1 == 1);
  EXPECT_FALSE(details.IsActiveAndEnabled());
}

TEST_F(WidgetsTest, RewardsGroupArmorsAndPresentEachWeapon) {
  const Shared<ItemAddInfo> gains = Share(Blank<ItemAddInfo>());
  *gains->Items = {{1, 500}};
  for (int i = 0; i < 4; ++i) gains->Armors->push_back(SamplePlayer::NewArmor(i, EQUIP_TYPE::BODY));
  gains->Armors->at(1)->Quality = QUALITY::BLUE;
  *gains->Weapons = {SamplePlayer::NewWeapon(71), NewLaser(72), NewLaser(73)};
  *gains->BioChips = {SamplePlayer::NewBioChip(74)};
  const auto wasOwned = [](auto& piece) {
    piece.DebrisTransform = true;
    piece.DebrisId = 110002;
    piece.DebrisTransformNum = 10;
  };
  wasOwned(*gains->Weapons->back());
  wasOwned(*gains->BioChips->back());
  HudPopHelper& pop = *HudPopHelper::Instance();
  pop.PopRewardPageNormal(gains);

  for (const char* name : {"晨星步枪|", "棱光射线|"}) {
    Advance(1.4f);
    EXPECT_FALSE(pop.weaponRewardView->resultNode->ActiveSelf());
    Advance(0.2f);
    EXPECT_THAT(Texts(*pop.weaponRewardView), HasSubstr(name));
    Pointing::Click(*pop.weaponRewardView->resultBack);
  }
  EXPECT_THAT(Rows<RewardItemInfo>(pop.rewardView->Root_Reward), SizeIs(6));
  EXPECT_EQ(Texts(*pop.rewardView->Root_Reward), "500|20|3|");
  ExpectReadable(*pop.rewardView);
  pop.rewardView->GetComponent<PointerRaycaster>()->Destroy();
  Step();
  pop.rewardView->Refresh({7});
  EXPECT_THAT(Rows<RewardItemInfo>(pop.rewardView->Root_Reward), IsEmpty());
  Advance(1);
  Pointing::Click(Vector2{8, 600});
  Advance(1);
  EXPECT_FALSE(pop.rewardView->IsActiveAndEnabled()) << "a layout may leave the canvas to the page";
}

TEST_F(WidgetsTest, OnlyOneIconIsSelectedAndACopyLivesUntilDisabled) {
  IconView& first = Shown<IconView>("IconCell");
  const Ref<IconView> copy = first.Clone();
  std::vector<bool> heard;
  copy->AddBtListener([&](bool selected) { heard.push_back(selected); });
  first.SetSelect();
  copy->Button->OnClick();
  EXPECT_TRUE(IconView::CurSelectIcon == copy && !first.SelectIcon->ActiveSelf());
  copy->Button->OnClick();
  EXPECT_THAT(heard, ElementsAre(true, false));
  copy->Owner().SetActive(false);
  Step();
  EXPECT_FALSE(copy || IconView::CurSelectIcon);
}

TEST_F(WidgetsTest, AnArmorIsChangedThroughListAndComparison) {
  const auto& requests = Heard<NetworkEvent>();
  Slots().ArmorSlotStats->At(EQUIP_TYPE::LEG)->SlotLevel = 11;
  for (const auto& [id, life, level] : {std::tuple{51, 5.0f, 1}, {52, 900.0f, 9}, {53, 1234.6f, 1}}) {
    Armor& armor = *Bag().Armors->Add(id, SamplePlayer::NewArmor(id, EQUIP_TYPE::LEG));
    armor.MainProps->front()->BaseValue = life;
    armor.ReqLv = level;
  }
  Refresh();
  ArmorListInfo& list = Shown<ArmorListInfo>("ArmorList");
  ArmorCompare& compare = Shown<ArmorCompare>("ArmorCompare");
  ArmorDetailsInfo& details = Shown<ArmorDetailsInfo>("ArmorDetails");
  compare.Owner().SetActive(false);
  list.Owner().SetActive(false);
  details.armorList = compare.armorList = list.Owner();
  list.armorCompare = compare.Owner();

  details.Set(Worn(EQUIP_TYPE::LEG));
  EXPECT_TRUE(details.redDotChange->Owner().ActiveSelf());
  ExpectReadable(details);
  Pointing::Click(*details.change);
  const auto rows = Rows<ArmorBaseInfo>(list.list);
  ASSERT_THAT(rows, SizeIs(3));
  EXPECT_THAT((std::array{rows[0]->id, rows[1]->id, rows[2]->id}), ElementsAre(53, 52, 51));
  EXPECT_TRUE(!rows[1]->equip->Interactable() && rows[1]->reqLv->GetText() == "(要求：9级)");
  ExpectReadable(list);
  rows[1]->score->SetText("9999");
  EXPECT_LT(Pointing::PixelOf(*rows[1]->equip, {1, 0}).x, Pointing::PixelOf(*list.list, {1, 0}).x) << "is cut";

  Pointing::Click(*rows[1]->btnCompare);
  EXPECT_FALSE(compare.btnPuton->Interactable());
  EXPECT_TRUE(compare.armorInfoToCompare->baseInfo->reqLv->IsActiveAndEnabled());
  ExpectReadable(compare);
  compare.Owner().SetActive(false);

  Pointing::Click(*rows[0]->btnCompare);
  EXPECT_FALSE(compare.armorInfoToCompare->baseInfo->reqLv->IsActiveAndEnabled());
  EXPECT_EQ(Texts(*compare.armorInfoToCompare->mainPropInfo), "生命||1236|");
  EXPECT_THAT(Rows<Image>(compare.armorInfoToCompare->mainPropInfo->parent), SizeIs(2)) << "the mark and an arrow";
  ExpectReadable(compare);
  compare.btnPuton->OnClick();
  Step();
  ASSERT_THAT(requests, SizeIs(1));
  EXPECT_EQ(requests[0].equipId, 53);
  EXPECT_FALSE(list.Owner().ActiveSelf() || compare.Owner().ActiveSelf());

  const PropText percent(static_cast<int>(PropNameType::pCritRate), 0.126f);
  EXPECT_TRUE(percent.Value == "0.13%" && percent.Label.find('%') == std::string::npos);
}

TEST_F(WidgetsTest, ReformProgressColoursTheStepsThatAreDone) {
  ArmorReformProgress& progress = Shown<ArmorReformProgress>("ReformProgress");
  Armor armor;
  armor.Quality = QUALITY::PURPLE;
  armor.QualityLevel = 2;
  progress.UpdateData(armor);
  const auto picture = [](const std::string& name) {
    return GameHelper::LoadIconSprite("armor_reform_progress_" + name);
  };
  EXPECT_EQ(progress.listLine.at(1)->GetSprite(), picture("line_purple"));
  EXPECT_EQ(progress.listLine.at(2)->GetSprite(), picture("line_gray"));
  EXPECT_EQ(progress.listDot.at(2)->GetSprite(), picture("dot_purple"));
  EXPECT_EQ(progress.listDot.at(3)->GetSprite(), picture("dot_gray"));
  armor.Quality = QUALITY::RED;
  progress.UpdateData(armor);
  EXPECT_FALSE(progress.imageQualityNext->Owner().ActiveSelf());
}

TEST_F(WidgetsTest, TheWeaponListFiltersAndNeverListsTheWornOne) {
  Bag().Weapons->Add(72, NewLaser(72));
  Refresh();
  WeaponListInfo& list = Shown<WeaponListInfo>("WeaponList");
  WeaponSelectBt& filter = *list.GetComponentInChildren<WeaponSelectBt>();
  list.SetEquipped();
  list.SetSameType();
  EXPECT_THAT(Texts(*list.list), AllOf(HasSubstr("棱光射线"), Not(HasSubstr("晨星步枪"))));
  ExpectReadable(list);
  Pointing::Click(*filter.rifle);
  EXPECT_TRUE(Rows<WeaponBaseInfo>(list.list).empty() && list.objNull->ActiveSelf());
  Pointing::Click(*filter.laser);
  EXPECT_THAT(Rows<WeaponBaseInfo>(list.list), SizeIs(1));
}

TEST_F(WidgetsTest, AWeaponShowsItsFiguresAndExplainsItsSkills) {
  WeaponDetailsInfo& details = Shown<WeaponDetailsInfo>("WeaponDetails");
  details.Set(Worn(EQUIP_TYPE::WEAPON));
  EXPECT_EQ(details.baseInfo->qualityText->GetText(), "精良+1");
  EXPECT_GT(Parse<float>(details.textAtkSpeed->GetText()), 0);
  ExpectReadable(details);
  const auto skills = Rows<SkillItem>(details.GetTransform());
  ASSERT_THAT(skills, SizeIs(2)) << "the passive one is hidden";
  Pointing::Click(*skills[0]);
  EXPECT_THAT(Texts(*details.skillInfoDlg), ContainsRegex("主动技能.*等级2:.*武器达到 <color=#FF8A0D>史诗"));
  ExpectReadable(*details.skillInfoDlg);

  WeaponCompare& compare = Shown<WeaponCompare>("WeaponCompare");
  compare.Init(Worn(EQUIP_TYPE::WEAPON), Worn(EQUIP_TYPE::WEAPON));
  ExpectReadable(compare);

  constexpr int64_t Foreign = 5;
  Bag().Weapons->Add(Foreign, SamplePlayer::NewWeapon(Foreign))->Name = "no table knows it";
  details.Set(Foreign);
  for (const auto* figure :
       {&details.textAtkSpeed, &details.textAtkRange, &details.textRangeAngle, &details.textBulletCount})
    EXPECT_EQ((*figure)->GetText(), "--") << "not those of the former weapon";
}

}  // namespace
