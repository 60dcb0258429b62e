#include "data/design/DataManager.h"
#include "data/design/items/SupplyTables.h"
#include "engine/assets/NamedParts.h"
#include "engine/base/text/Parse.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/resources/Resources.h"
#include "support/Layouts.h"
#include "ui/framework/screen/Notices.h"
#include "ui/screens/HomeTest.h"
#include "ui/screens/gacha/GachaActor.h"
#include "ui/screens/gacha/SupplyResultDlgs.h"
#include "ui/screens/gacha/UILotteryCtrl.h"
#include "ui/screens/gacha/UIProbabilityWindow.h"
#include "ui/screens/gacha/UISupplyView.h"
#include "ui/screens/tasks/RewardBoxes.h"
#include "ui/screens/tasks/TaskTabs.h"
#include "ui/screens/tasks/UIOverflowView.h"
#include "ui/screens/tasks/UISignView.h"
#include "ui/screens/tasks/UITaskView.h"
#include "ui/widgets/items/ItemDetailWindow.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/items/UIRewardView.h"
#include "ui/widgets/items/UIWeaponRewardView.h"
#include "ui/widgets/popups/HudPopHelper.h"
#include "ui/widgets/popups/UIHelpWindowView.h"

using namespace engine;
using namespace testing;
using namespace Internet::Data;
using namespace std::chrono_literals;
using Vantrel::Data::LocalData;
using Vantrel::Data::Model::VoucherCostData;

namespace {

using engine::Ref;

constexpr int Gold = 1, Stamina = 3, Diamonds = 4, ArmorVoucher = 205001, ChipVoucher = 305001;

class RewardPagesTest : public HomeTest {
 protected:
  void SetUp() override {
    HomeTest::SetUp();
    LevelUp();
  }

  // Clicks the first that is shown of each name.
  void Tap(std::initializer_list<std::string_view> names) const {
    for (const std::string_view name : names) {
      const auto parts = Hub->GetComponentsInChildren<Transform>();
      const auto found = std::ranges::find_if(parts, [&](const auto& part) { return part->Owner().Name() == name; });
      ASSERT_NE(found, parts.end()) << name;
      Click(*found);
    }
  }
  static bool IsShown(const Ref<Component>& part) { return part->Owner().ActiveInHierarchy(); }
  // Its texts, which must be readable.
  static std::string Read(const Ref<Component>& shown) {
    EXPECT_TRUE(IsShown(shown)) << shown->Owner().Name();
    EXPECT_THAT(Layouts::TextFaults(shown->Owner()), IsEmpty()) << shown->Owner().Name();
    std::string all;
    for (const Ref<Label>& label : shown->GetComponentsInChildren<Label>()) all += label->GetText() + "|";
    return all;
  }
  // Reads the reward page, and closes it.
  static std::string TakeReward(const Ref<UIRewardView>& page) {
    Advance(0.6f);
    const std::string texts = Read(page);
    TapOutside();
    return texts;
  }
  static int Held(int item) { return Account().Record.PlayerBag->Items->ValueOr(item); }
  Ref<UISupplyView> OpenSupply() const {
    Tap({"btnDownSupply"});
    return View->supplyView;
  }
};

TEST_F(RewardPagesTest, ArmorIsDrawnForFreeThenForVouchersAndTheDiamondsThatWereNamed) {
  Hold(ArmorVoucher, 3);
  VoucherCostData& otherPool = *LocalData().VoucherCostConfig->GetInfo(1);
  otherPool.VoucherId = ArmorVoucher;  // at another price
  const auto page = OpenSupply();
  const size_t armors = RecordView::Current().Armors().size();
  EXPECT_THAT(Read(page), AllOf(HasSubstr("护甲补给|"), HasSubstr("|免费  FREE|")));
  Tap({"btnHelp"});
  EXPECT_THAT(Read(page->probabilityView), ContainsRegex("防具抽奖概率.*蓝色防具概率:20%.*壁垒胸甲.*绿色防具概率:80%"));
  for (const Ref<SupplyIconItem>& cell : page->probabilityView->GetComponentsInChildren<SupplyIconItem>()) {
    const int grade = cell->itemname->GetText().starts_with("壁垒") ? 2 : 1;
    EXPECT_EQ(cell->rankImg->GetSprite(), ItemLooks::GradeIcon(grade)) << cell->itemname->GetText();
    EXPECT_EQ(cell->locked->ActiveSelf(), grade == 2) << cell->itemname->GetText();
  }
  Tap({"btnBack", "btnSupplyOnce"});
  EXPECT_FALSE(IsShown(page->btnSupply5) || IsShown(page->btnSkipEffect) || IsShown(page->dlgResult1));
  Advance(3);
  EXPECT_THAT(Read(page->dlgResult1), ContainsRegex("(巡防|壁垒).*\\|1\\|"));
  EXPECT_EQ(Held(ArmorVoucher), 3);

  Tap({"btnGacha1Again"});
  TapOutside();
  EXPECT_EQ(Held(ArmorVoucher), 2);
  Tap({"btnBack"});
  EXPECT_THAT(Read(page), ContainsRegex("下次免费  NEXT FREE\\|[0-9]{2}:[0-9]{2}:[0-9]{2}\\|"));
  EXPECT_NE(page->textCountDownTime->GetText(), "00:00:00");
  EXPECT_EQ(page->textVoucherNum5->GetColor(), page->colorVoucherNotEnough);

  const int diamonds = Held(Diamonds);
  Tap({"btnSupply5"});
  EXPECT_THAT(Read(page->dlgNotice->GetTransform()), HasSubstr("可以用360钻石购买3 张补给券。"));
  Tap({"btnNoticeOK"});
  TapOutside();
  EXPECT_THAT(Read(page->dlgResult1), AllOf(HasSubstr("跳过"), Not(HasSubstr("再抽"))));
  Advance(1.5f);
  EXPECT_TRUE(IsShown(page->dlgCancelPlayingGachaEffect));
  Tap({"btnSkipEffect"});
  EXPECT_THAT(Read(page->dlgResult5), ContainsRegex("((巡防|壁垒)[^|]*\\|(Patrol|Bulwark)[^|]*\\|){5}.*x5\\|"));
  EXPECT_EQ(RecordView::Current().Armors().size(), armors + 7);
  EXPECT_EQ(Held(Diamonds), diamonds - 360);
  EXPECT_EQ(page->textDiamondNum->GetText(), ToString(diamonds - 360));
}

TEST_F(RewardPagesTest, SupplyTellsOfArmorThatThePlayerIsTooLowForBeforeAndAfterADraw) {
  const auto draws = [](std::initializer_list<std::pair<const char*, int>> armors) {
    GachaSpinResp drawn;
    drawn.GachaPool = GACHA_POOL_TYPE::ARMOR;
    for (const auto& [name, level] : armors) {
      const auto armor = Share(Armor());
      std::tie(armor->Name, armor->ReqLv, armor->Quality) = std::tuple(name, level, QUALITY::BLUE);
      drawn.Product.Ensure().emplace_back().Ensure().Armors.Ensure().push_back(armor);
    }
    return UIUpdateEvent::With<&UIUpdateEvent::gachaSpinResp>(UIEventType::OnGacha, Share(drawn));
  };
  const auto page = OpenSupply();
  EXPECT_THAT(Read(page), HasSubstr("|部分护甲要求10级|Some of it needs level 10|"));
  page->UIUpdateEventHandler(draws({{"壁垒胸甲", 10}}));
  Advance(0.5f);
  EXPECT_THAT(Read(page->dlgResult1), HasSubstr("|(要求：10级)|Needs level 10|"));
  page->HideGachaResult();
  page->UIUpdateEventHandler(
      draws({{"巡防胸甲", 1}, {"壁垒胸甲", 10}, {"壁垒臂甲", 10}, {"巡防头盔", 1}, {"壁垒腿甲", 10}}));
  Advance(0.5f);
  const std::string texts = Read(page->dlgResult5);
  EXPECT_EQ(Text::Split(texts, "Needs level 10").size(), 4u) << texts;
  page->HideGachaResult();

  ReachLevel(10);
  Tap({"btnArmorSupply"});
  EXPECT_THAT(Read(page), Not(HasSubstr("部分护甲要求")));
}

TEST_F(RewardPagesTest, SkipKeepsItsPlaceAndASecondClickOnItDrawsNoFiveMore) {
  Hold(ArmorVoucher, 10);
  const auto page = OpenSupply();
  Tap({"btnSupply5"});
  const Vector2 skip = Pointing::PixelOf(*page->btnSkipEffect);
  TapOutside();
  ASSERT_TRUE(IsShown(page->dlgResult1));
  EXPECT_LT(Distance(Pointing::PixelOf(*page->dlgResult1->btnSkipEffect), skip), 1);
  Pointing::Click(skip);
  ASSERT_TRUE(Sandbox::StepUntil([&] { return IsShown(page->dlgResult5); }, Sandbox::FrameTime));
  const Vector2 more = Pointing::PixelOf(*page->dlgResult5->btnGacha5Again);
  for (int click = 0; click < 3; ++click) {
    Pointing::Click(more);
    Advance(0.1f);
  }
  EXPECT_EQ(Held(ArmorVoucher), 5);
  Advance(0.5f);
  Pointing::Click(more);
  Advance(1);
  EXPECT_EQ(Held(ArmorVoucher), 0);
}

TEST_F(RewardPagesTest, ChipsShowWhatTheyBecameAndARefusalLeavesThePageWorking) {
  Hold(ChipVoucher, 5);
  Hold(Diamonds, 0);
  const auto page = OpenSupply();
  Tap({"btnChipSupply"});
  Read(page);
  for (int opening = 1; opening <= 2; ++opening) {
    Tap({"btnHelp"});
    EXPECT_THAT(Read(page->probabilityView),
                ContainsRegex("橙色芯片概率:5%.*紫色.*蓝色芯片概率:30%.*蓝色芯片碎片概率:35%"));
    Tap({"btnBack"});
  }
  Tap({"btnSupply5"});
  TapOutside();
  Tap({"btnSkipEffect"});
  Read(page->dlgResult5);
  EXPECT_EQ(Held(ChipVoucher), 0);
  Tap({"btnGacha5Again"});
  Pointing::Click(*page->btnNoticeOK);
  ASSERT_TRUE(Sandbox::StepUntil([&] { return page->errMsgDlg->ActiveSelf(); }));
  EXPECT_EQ(page->errMsgText->GetText(), "钻石不足");
  EXPECT_TRUE(IsShown(page->btnSupply5));
  Advance(1.5f);

  BioChip chip;
  chip.Code = 300002;
  chip.Name = "疾行回路";
  chip.Quality = QUALITY::PURPLE;
  chip.DebrisTransform = true;
  chip.DebrisId = 310002;
  chip.DebrisTransformNum = 10;
  GachaSpinResp answer;
  answer.GachaPool = GACHA_POOL_TYPE::BIOCHIP;
  answer.Product.Ensure().emplace_back().Ensure().BioChips.Ensure().push_back(Share(chip));
  const auto show = [&] {
    page->UIUpdateEventHandler(UIUpdateEvent::With<&UIUpdateEvent::gachaSpinResp>(UIEventType::OnGacha, Share(answer)));
    Advance(1);
  };
  show();
  EXPECT_THAT(Read(page->dlgResult1),
              HasSubstr("疾行回路|Sprint circuit|已拥有，转化为碎片|Owned already: turned into fragments|10|"));
  Tap({"btnBack"});
  answer.Product->emplace_back().Ensure().Weapons.Ensure().emplace_back().Ensure();
  show();
  EXPECT_THAT(Read(page->dlgResult5), ContainsRegex("\\|疾行回路碎片 x10\\|Sprint circuit fragment x10\\|+返回\\|"));
}

TEST_F(RewardPagesTest, ASecondPressBeforeTheAnswerPaysNothingButASecondUseIsMeant) {
  constexpr int Stimulant = 5;
  Hold(ArmorVoucher, 3);
  Hold(Stimulant, 3);
  const auto page = OpenSupply();
  using E = NetworkEvent;
  for (int press = 0; press < 2; ++press) {
    page->btnSupplyOnce->OnClick();
    EventManager::QueueEvent(E::With<&E::strParm, &E::intParam1>(NetworkEventType::UsingItem, ToString(Stimulant), 1));
  }
  Advance(5);
  EXPECT_EQ(Held(ArmorVoucher), 3) << "the first draw was free";
  EXPECT_EQ(Held(Stimulant), 1);
  TapOutside();
  Tap({"btnGacha1Again"});
  EXPECT_EQ(Held(ArmorVoucher), 2);
}

TEST_F(RewardPagesTest, ADrawUnderWayMakesNoOtherOneDearerThanItSaid) {
  Hold(Diamonds, 5000);
  const auto page = OpenSupply();
  Tap({"btnSupplyOnce"});  // the free one
  Advance(4);
  Tap({"btnBack"});
  Hold(ArmorVoucher, 3);
  Tap({"btnSupply5"});
  ASSERT_TRUE(IsShown(page->dlgNotice->GetTransform()));
  page->btnSupplyOnce->OnClick();  // takes one of the three
  page->btnNoticeOK->OnClick();
  page->btnSupply5->OnClick();
  Advance(5);
  EXPECT_EQ(Held(Diamonds), 5000);
  EXPECT_EQ(Held(ArmorVoucher), 2);
  EXPECT_FALSE(page->dlgNotice->ActiveSelf()) << "it names two vouchers, and three are missing now";
}

TEST_F(RewardPagesTest, AStrangeDrawHoldsNothingUp) {
  const auto page = OpenSupply();
  GachaSpinResp drawn;
  drawn.GachaPool = GACHA_POOL_TYPE::ARMOR;
  for (int i = 0; i < 2; ++i) {
    const auto armor = Share(Armor());
    armor->Name = "来客";
    drawn.Product.Ensure().emplace_back().Ensure().Armors.Ensure().push_back(armor);
  }
  EventManager::QueueEvent(UIUpdateEvent::With<&UIUpdateEvent::gachaSpinResp>(UIEventType::OnGacha, Share(drawn)));
  Advance(15);
  EXPECT_TRUE(page->GachaUINode->ActiveInHierarchy());
  EXPECT_THAT(Logged.TakeErrors(), Each("value is absent"));
}

TEST_F(RewardPagesTest, ADrawWhosePageIsDestroyedEndsWithoutAnError) {
  Hold(ArmorVoucher, 5);
  OpenSupply();
  Tap({"btnSupply5"});
  TapOutside();
  Hub->gachaViewObjs->Destroy();
  Hub->Owner().Destroy();
  Advance(6);
}

TEST_F(RewardPagesTest, TheScriptsLotteryTellsTheEndOfEachDrawThatIsNotSkipped) {
  const auto lottery = Instantiate(GameHelper::LoadUiSystemPrefab("P_Lottery"))->GetComponent<UILotteryCtrl>();
  lottery->Owner().SetActive(true);
  int completions = 0;
  Holdings held;
  held.Listen<UIUpdateEvent>([&](const auto& e) { completions += e.type == UIEventType::OnPlayLotteryAnimComplete; });
  const auto play = [](GACHA_POOL_TYPE pool, const char* index) {
    using E = UIUpdateEvent;
    EventManager::QueueEvent(E::With<&E::lotteryType, &E::intParam1, &E::longParam1, &E::strParm>(
        UIEventType::OnPlayLotteryAnim, pool, 4, 2, index));
    Advance(1);
  };
  const Ref<SceneObject> box = lottery->lotteryInfos[0].LotteryObj;
  for (int ended = 0; const char* index : {"0", "3", "4"}) {
    play(GACHA_POOL_TYPE::ARMOR, index);
    EXPECT_EQ(completions, ended);
    Advance(3);
    EXPECT_EQ(completions, ++ended);
    EXPECT_EQ(box->ActiveSelf(), ended < 3);
  }
  play(GACHA_POOL_TYPE::ARMOR, "0");
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::OnSkipLotteryAnim));
  Advance(4);
  EXPECT_FALSE(box->ActiveSelf());
  EXPECT_EQ(completions, 3);
  play(GACHA_POOL_TYPE::WEAPON, "0");
  EXPECT_EQ(completions, 4);
}

TEST_F(RewardPagesTest, TasksAndTheirBoxesGiveWhatTheyShow) {
  Edit([](const Server::Turn& turn) { turn.Count(EVENT_TYPE::GACHA_SPIN_COUNT); });
  Tap({"btnOpenTask"});
  const auto page = View->taskView;
  EXPECT_THAT(Read(page),
              ContainsRegex("登录游戏\\|Log in\\|1/1\\|100\\|.*抽取1次补给.*挑战2次主线章节\\|Play 2 chapters\\|0/2"));
  EXPECT_TRUE(page->RedDot_Day->ActiveSelf());
  EXPECT_FALSE(page->RedDot_Week->ActiveSelf());
  const auto firstBox = page->tabDay->boxPoints.at(0);
  Click(firstBox->button);
  EXPECT_THAT(Read(firstBox), HasSubstr("200|"));
  TapOutside();
  Click(NamedParts::Nearest(page->tabDay->taskList->Owner(), "rewardList")
            ->GetTransform()
            .GetChild(1)
            .GetComponent<Button>());
  EXPECT_THAT(Read(page->itemDetail), HasSubstr("金币|"));
  TapOutside();

  const int gold = Held(Gold);
  Tap({"btnGet"});
  EXPECT_THAT(TakeReward(page->dlgReward), HasSubstr("100|"));
  EXPECT_THAT(Read(page), ContainsRegex("\\|20\\|活跃度.*抽取1次补给.*挑战2次主线章节.*登录游戏\\|Log in\\|已完成"));
  Click(firstBox->button);
  EXPECT_THAT(TakeReward(page->dlgReward), HasSubstr("200|"));
  EXPECT_TRUE(firstBox->boxOpen->ActiveSelf());
  EXPECT_EQ(Held(Gold), gold + 300);

  Tap({"btnWeek"});
  Click(page->tabWeek->boxPoints.at(1)->button);
  EXPECT_THAT(Read(page), ContainsRegex("[0-7]天\\|[0-7] d\\|[0-9:]{8}\\|.*通过60个房间"));
  TapOutside();
  Tap({"btnBack", "btnOpenTask"});
  EXPECT_TRUE(IsShown(page->tabDay) && !IsShown(page->tabWeek));
}

TEST_F(RewardPagesTest, MainTasksShowOneStepOfTheirChainAndOneBoxUntilAllAreTaken) {
  Edit([](const Server::Turn& turn) {
    for (const int id : {1001, 1002, 1003}) {
      Mission& task = *turn.Player().MissionState->Missions->At(id);
      task.Finish = true;
      task.Targets->front()->Value = task.TargetNum;
    }
  });
  Tap({"btnOpenTask", "btnAchievement"});
  const auto page = View->taskView;
  const int vouchers = Held(ChipVoucher);
  for (const auto& [step, box] :
       {std::pair("通过3个房间", "达成20"), {"击败熔炉看守", "达成50"}, {"完成2次主线章节", "达成100"}}) {
    EXPECT_THAT(Read(page), AllOf(HasSubstr(step), HasSubstr(box)));
    EXPECT_EQ(page->tabMain->taskList->ChildCount(), 1);
    for (const char* claim : {"btnGet", "btnBox"}) {
      Tap({claim});
      TakeReward(page->dlgReward);
    }
  }
  EXPECT_THAT(Read(page), AllOf(HasSubstr("100/100|"), HasSubstr("完成2次主线章节|Win 2 chapters|已完成")));
  EXPECT_TRUE(page->tabMain->boxOpen->ActiveSelf());
  EXPECT_EQ(Held(ChipVoucher), vouchers + 3);
}

TEST_F(RewardPagesTest, SigningGivesTheDayOnceAndOpensItsBox) {
  Tap({"btnOpenSign"});
  const auto page = View->signView;
  Read(page);
  Click(page->content->GetChild(7).GetComponent<Button>());
  EXPECT_THAT(Read(page->itemDetail), HasSubstr("棱光射线|"));
  TapOutside();
  const int gold = Held(Gold), diamonds = Held(Diamonds);
  Tap({"btnSign"});
  EXPECT_FALSE(page->btnSign->Interactable());
  EXPECT_THAT(TakeReward(page->dlgReward), HasSubstr("300|"));
  Advance(1);
  Read(page);
  Click(page->rewardBoxes.at(0)->button);
  EXPECT_THAT(TakeReward(page->dlgReward), HasSubstr("20|"));
  EXPECT_EQ(Held(Gold), gold + 300);
  EXPECT_EQ(Held(Diamonds), diamonds + 20);
  Tap({"btnBack", "btnOpenSign"});
  EXPECT_FALSE(page->btnSign->Interactable());

  const auto signSeventhDay = [&] {
    Edit([](const Server::Turn& turn) {
      turn.Player().SignState->Signed = false;
      turn.Player().SignState->DayCount = 6;
    });
    Tap({"btnSign"});
  };
  signSeventhDay();
  Advance(2);
  const auto weaponPage = HudPopHelper::Instance()->weaponRewardView;
  EXPECT_THAT(Read(weaponPage), HasSubstr("棱光射线|"));
  Click(weaponPage->resultBack);
  EXPECT_THAT(Read(page), HasSubstr("7|"));
  EXPECT_TRUE(page->rewardBoxes.at(2)->boxEnable->ActiveInHierarchy());

  signSeventhDay();
  EXPECT_THAT(TakeReward(page->dlgReward), HasSubstr("10|")) << "fragments, since the weapon is there already";
}

TEST_F(RewardPagesTest, IdleRewardsGiveTheAmountsShownAndAreThenLocked) {
  Edit([](const Server::Turn& turn) { turn.Player().YieldStat->PersistOriginTime = turn.Now - 80h; });
  Tap({"Btn_Overflow"});
  const auto page = View->overflowView;
  EXPECT_THAT(Read(page), AllOf(HasSubstr("72 : 00 : 00|"), HasSubstr("</color>/分钟|"), HasSubstr("|10/")));
  const int shown = Parse<int>(page->Root_Reward->GetComponentsInChildren<Label>().at(0)->GetText());
  const int gold = Held(Gold), stamina = Held(Stamina);
  Pointing::Click(*page->Btn_RecieveTime);
  ASSERT_TRUE(Sandbox::StepUntil([&] { return page->Effect_Obj->ActiveSelf(); }));
  Advance(0.55f);
  EXPECT_THAT(page->Effect_Obj->GetTransform().Position(), IsNear(page->Root_TargetEffectEnd->Position(), 1));
  Advance(0.5f);
  EXPECT_THAT(TakeReward(HudPopHelper::Instance()->rewardView), HasSubstr(Format("{0}|", shown)));
  EXPECT_EQ(Held(Gold), gold + shown);
  Tap({"Btn_RecieveEnergy"});
  TakeReward(HudPopHelper::Instance()->rewardView);
  EXPECT_EQ(Held(Stamina), stamina + 10);
  EXPECT_THAT(Read(page), HasSubstr("|0|00 : 00 : "));

  for (const auto& [lock, why] : {std::pair(page->Btn_RecieveTimeLock, "累计时间不足1小时，无法领取"),
                                  {page->Btn_RecieveEnergyLock, "体力不足5，无法领取"}}) {
    Pointing::Click(*lock);
    Advance(0.3f);
    EXPECT_EQ(page->mWarnView->mWarnText->GetText(), why);
    Advance(1);
  }
  Tap({"Btn_Help_Energy"});
  EXPECT_THAT(Read(page->Panel_Help), HasSubstr("超出上限的体力"));
  Click(page->Panel_Help->Btn_Back);
  Click(page->Btn_Back);
  EXPECT_FALSE(IsShown(page));
}

}  // namespace
