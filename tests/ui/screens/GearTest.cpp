#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/assets/Palette.h"
#include "engine/base/text/Parse.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/account/SaveFlags.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/equipment/EquippedQueries.h"
#include "net/game/Data.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "support/Layouts.h"
#include "ui/framework/controls/DropDown.h"
#include "ui/screens/HomeTest.h"
#include "ui/screens/armor/ArmorLevelupActor.h"
#include "ui/screens/armor/UIArmorDecomposeWindow.h"
#include "ui/screens/armor/UIArmorLevelupView.h"
#include "ui/screens/armor/UIItemWindow.h"
#include "ui/screens/equipment/EquipCells.h"
#include "ui/screens/equipment/PlayerProps.h"
#include "ui/screens/equipment/UIEquipView.h"
#include "ui/screens/equipment/UIMasteryView.h"
#include "ui/screens/equipment/UIWeaponLevelupView.h"
#include "ui/widgets/armor/ArmorCells.h"
#include "ui/widgets/armor/ArmorDetailsInfo.h"
#include "ui/widgets/items/ItemIconInfo.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/upgrade/DlgArmorTuningConfirm.h"
#include "ui/widgets/upgrade/UpgradeEffects.h"

using namespace engine;
using testing::AllOf, testing::ContainsRegex, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not,
    testing::SizeIs, testing::StartsWith;
using namespace Internet::Data;

namespace {

constexpr int Gold = 1, Alloy = 122001, Parts = 222001;

class GearTest : public HomeTest {
 protected:
  // The last one that is shown, which lies on top.
  Ref<Transform> Named(const std::string& name) const {
    Ref<Transform> found;
    for (const Ref<Transform>& part : Hub->GetComponentsInChildren<Transform>()) {
      if (part->Owner().Name() == name) found = part;
    }
    return found ? found : throw std::runtime_error("nothing shows the name " + name);
  }
  void Tap(std::initializer_list<const char*> names) const {
    for (const char* name : names) Click(Named(name));
  }
  // Its texts, which must be readable.
  static std::string Read(SceneObject& shown) {
    EXPECT_THAT(Layouts::TextFaults(shown), IsEmpty()) << shown.Name();
    std::string all;
    for (const Ref<Label>& label : shown.GetComponentsInChildren<Label>()) all += label->GetText() + "|";
    return all;
  }
  static int Held(int item) { return RecordView::Current().ItemCount(item); }
  static void GiveArmors(int code, int count) {
    Edit([=](const Server::Turn& turn) {
      ItemAddInfo goods = turn.Goods("");
      turn.AddGoods(GOODS::ARMOR, code, count, goods);
      turn.Give(goods);
    });
  }
  static const Armor& Worn(PartType part) {
    return *RecordView::Current().Armors().At(GameDataHelper::GetEquippedEquipIdByType(part));
  }
  // The tab on which a worn armor can be tuned.
  Ref<UIArmorLevelupView> OpenTuning() const {
    GiveArmors(202001, 1);
    Tap({"character", "Slot_Body", "change", "equip", "Slot_Body", "btnOpenArmorLevelUp", "btnBottomReform",
         "btnReform", "btnReform", "btnReform", "btnReform", "btnBottomTuning"});
    return View->armorLevelupView;
  }
  std::string RolledName() const {
    const Transform& row = View->armorLevelupView->dlgTuningConfirm->propList->GetChild(1);
    return row.GetChild(3).GetComponent<Label>()->GetText();
  }
};

TEST_F(GearTest, TheGuideChangesAnArmorAndRaisesTheWeaponSlot) {
  GiveArmors(202001, 1);
  GiveArmors(203001, 5);  // better ones, which cannot be worn yet, fill the list's window
  Hub->_guideCtrl->SetCurrentIdx(1);
  Hub->_guideCtrl->ShowGuideByIdx(1, false);
  Advance(1);
  Tap({"character", "Slot_Body", "change", "equip", "guideBlank", "Slot_Weapon"});
  Pointing::Click(*Named("Btn_Upgrade"));
  HomeRoad::PlayUntil([&] { return Hub->guidePage->ActiveSelf() && !Hub->black->ActiveSelf(); });
  Click(Named("btnLevelUp"));
  EXPECT_EQ(GameDataHelper::GetEquipLevel(PartType::Weapon), 1) << "nobody has read yet what that costs";
  Advance(1);
  Tap({"btnLevelUp", "guideBlank"});
  EXPECT_EQ(Worn(PartType::Body).Code, 202001);
  EXPECT_EQ(GameDataHelper::GetEquipLevel(PartType::Weapon), 2);
  EXPECT_EQ(Hub->_guideCtrl->GetNetSave(), 10);
  EXPECT_FALSE(Hub->guidePage->ActiveSelf());
}

TEST_F(GearTest, TheGuideEndsAlsoWhereTheWeaponSlotIsAtItsLimit) {
  ReachLevel(2);
  Edit([](const Server::Turn& turn) { turn.Slots().WeaponSlotStat->SlotLevel = 4; });
  Hub->_guideCtrl->SetCurrentIdx(6);
  Tap({"character", "Slot_Weapon", "Btn_Upgrade", "guideBlank", "btnLevelUp", "guideBlank"});
  EXPECT_EQ(Hub->_guideCtrl->GetNetSave(), 10);
}

TEST_F(GearTest, TheGuideGoesOnWithWhatThePlayerHasNotDoneYet) {
  GiveArmors(202001, 1);
  LogInAgain();
  Advance(2);
  Tap({"character", "Slot_Body", "change", "equip"});
  ASSERT_EQ(Hub->_guideCtrl->GetNetSave(), 1) << "no checkpoint tells that the armor is worn";
  for (int times = 0; times < 2; ++times) {
    LogInAgain();
    Advance(2);
    ASSERT_TRUE(Hub->guidePage->ActiveSelf());
  }
  Tap({"character", "guideBlank", "Slot_Weapon", "Btn_Upgrade", "guideBlank", "btnLevelUp"});
  EXPECT_EQ(Worn(PartType::Body).Code, 202001);
  LogInAgain();
  Advance(2);
  EXPECT_FALSE(Hub->guidePage->ActiveSelf());
  EXPECT_EQ(Hub->_guideCtrl->GetNetSave(), 10);
}

TEST_F(GearTest, APressInTheFrameInWhichTheGuideBeginsDoesNotLeaveItWaiting) {
  GiveArmors(202001, 1);
  Tap({"character", "Slot_Body", "change", "equip"});
  LogInAgain();
  Pointing::Press(Pointing::PixelOf(*View->character));
  HomeRoad::PlayUntil([&] { return Hub->_guideCtrl->CurrentIdx() == 4; });
  Pointing::Release();
  Advance(1);
  Click(View->character);
  EXPECT_EQ(Hub->_guideCtrl->CurrentIdx(), 5);
  EXPECT_TRUE(Hub->guidePage->ActiveSelf());
}

TEST_F(GearTest, TheGuideSparesWhoHasDoneByHimselfWhatItShows) {
  GiveArmors(202001, 1);
  LogInAgain();
  Tap({"character", "Slot_Body", "change", "equip", "main"});
  Advance(2);
  EXPECT_EQ(Hub->_guideCtrl->CurrentIdx(), 4) << "only the weapon is left";
  LogInAgain();
  Tap({"character", "Slot_Weapon", "Btn_Upgrade", "btnLevelUp", "btnBack", "main"});
  Advance(2);
  EXPECT_FALSE(Hub->guidePage->ActiveSelf());
  EXPECT_EQ(Worn(PartType::Body).Code, 202001);
  EXPECT_EQ(Hub->_guideCtrl->GetNetSave(), 10);
}

TEST_F(GearTest, TheWeaponSlotAndStarCostWhatIsShownAndRefusalsAreTold) {
  const auto page = View->weaponLevelupView;
  const auto refusalOf = [&](const char* button) {
    Pointing::Click(*Named(button));
    const std::string text = page->errMsgDlg->ActiveSelf() ? page->errMsgText->GetText() : "";
    Advance(1.5f);
    return text;
  };
  Tap({"character"});
  EXPECT_THAT(Read(View->equipView->Owner()), HasSubstr("Lv.1"));
  Tap({"characterProp"});
  EXPECT_THAT(Read(Named("propBoard")->Owner()), ContainsRegex("攻击\\|Attack\\|[0-9]+\\.[0-9]\\|"));
  TapOutside();
  Tap({"Slot_Weapon"});
  Read(*Hub->weaponDetailInfoWindow);
  Tap({"Btn_Upgrade"});
  EXPECT_THAT(Read(page->Owner()), HasSubstr("20000/100|"));
  EXPECT_EQ(refusalOf("btnLevelUp"), "");
  EXPECT_EQ(Held(Gold), 19900);
  EXPECT_EQ(refusalOf("btnLevelUp"), "槽位等级不能超过角色等级的2倍");
  Tap({"btnBottomStarUp"});
  EXPECT_EQ(refusalOf("btnStarUp"), "升阶所需角色等级不足");

  LevelUp();
  Hold(Alloy, 2);
  Hold(Gold, 1);
  Tap({"btnBottomLevelUp"});
  EXPECT_EQ(refusalOf("btnLevelUp"), "突破材料不足");
  EXPECT_THAT(Read(page->Owner()), AllOf(HasSubstr("<color=#FF0000>2</color>/3|"), HasSubstr("突破|")));
  Tap({"btnBottomStarUp", "btnDetail"});
  EXPECT_THAT(Read(*page->starDetailDlg), HasSubstr("暴击伤害+10%\n主动技能升至2级"));
  TapOutside();
  EXPECT_THAT(Read(page->Owner()), HasSubstr("30/5|"));
  Tap({"btnStarUp"});
  Read(*page->starUpSuccessDlg);
  EXPECT_EQ(Held(110001), 25);
  TapOutside();
  Tap({"btnBack"});
  EXPECT_EQ(Hub->currentPage(), MainUIPage::Equip);
}

TEST_F(GearTest, AnUpgradePageThatFailsToShowItsPieceCanBeLeft) {
  Tap({"character", "Slot_Weapon"});
  const int64_t worn = GameDataHelper::GetEquippedEquipIdByType(PartType::Weapon);
  PlayerModel::ServerRecord()->PlayerBag->Weapons->At(worn)->Name.reset();
  Tap({"Btn_Upgrade", "btnBack", "main"});
  EXPECT_TRUE(View->battle->Owner().ActiveInHierarchy());
  EXPECT_THAT(Logged.TakeErrors(), Not(IsEmpty()));
}

TEST_F(GearTest, AnArmorIsReformedUntilItCanBeTuned) {
  const auto page = View->armorLevelupView;
  LevelUp();
  GiveArmors(202001, 1);
  Tap({"character", "Slot_Body", "change", "equip", "Slot_Body", "btnOpenArmorLevelUp"});
  EXPECT_FALSE(page->btnShiftLeft->Owner().ActiveSelf());
  Read(page->Owner());
  Pointing::Click(*page->btnBottomTuning);
  EXPECT_EQ(page->errMsgText->GetText(), "防具品质过低无法进行调校");
  Advance(1.5f);
  Tap({"btnLevelUp", "btnBottomReform", "btnReform", "btnReform", "btnReform"});
  EXPECT_EQ(GameDataHelper::GetEquipLevel(PartType::Body), 2);
  EXPECT_THAT(Read(*page->reformNode), HasSubstr("(随机属性)"));
  EXPECT_TRUE(page->reformProgress->imageQualityNext->Owner().ActiveSelf());
  Tap({"btnReform", "btnBottomTuning"});
  ASSERT_EQ(Worn(PartType::Body).Quality, QUALITY::BLUE);

  const std::string before = Read(page->tuningPropList->Owner());
  const int parts = Held(Parts), price = UpgradeRules::Current().TuningCost(Worn(PartType::Body)).Count;
  page->dlgTuningConfirm->propList->GetChild(0).GetChild(2).GetComponent<Label>()->SetText("now");
  Tap({"btnTuning", "btnGiveup"});
  EXPECT_EQ(Read(page->tuningPropList->Owner()), before);
  Tap({"btnTuning", "btnContinue"});
  const Transform& rolled = page->dlgTuningConfirm->propList->GetChild(1);
  EXPECT_EQ(rolled.GetChild(2).GetComponent<Label>()->GetText(), "now") << "that is the layout's own";
  const std::string name = RolledName();
  Read(page->dlgTuningConfirm->Owner());
  Tap({"btnConfirm"});
  EXPECT_THAT(Read(page->tuningPropList->Owner()), StartsWith(name + "|"));
  EXPECT_EQ(Held(Parts), parts - 3 * price);
  EXPECT_FALSE(page->dlgTuningConfirm->Owner().ActiveSelf());

  Tap({"btnBottomReform", "btnReform", "btnReform", "btnReform"});
  EXPECT_EQ(GameDataHelper::GetArmorReformExpend(Worn(PartType::Body).Id), ItemCost::NoSuchStep());
  EXPECT_THAT(Read(*page->reformNode), Not(HasSubstr("+-")));
  EXPECT_FALSE(page->reformProgress->imageQualityNext->Owner().ActiveSelf()) << "no armor is better";
}

TEST_F(GearTest, ATuningIsShownWithItsOwnArmorHoweverLateItComes) {
  LevelUp();
  const auto page = OpenTuning();
  const Ref<SceneObject> roll = page->dlgTuningConfirm->Owner();
  const int64_t tuned = page->GetCurrentArmorId();
  const Ref<ArmorLevelupActor> actor =
      Hub->weaponLevelupViewObjs->GetComponentInChildren<ArmorLevelupActor>(Inactive::Include);
  page->btnTuning->OnClick();
  actor->ShowArmor(Worn(PartType::Arm).Id, false);
  Advance(1);
  EXPECT_EQ(page->GetCurrentArmorId(), tuned);
  const std::string name = RolledName();
  Pointing::Click(*page->dlgTuningConfirm->btnConfirm);
  ASSERT_TRUE(Sandbox::StepUntil([&] { return !roll->ActiveSelf(); }));
  EXPECT_THAT(Read(page->tuningPropList->Owner()), StartsWith(name + "|"));
  EXPECT_FALSE(page->propUpEffectNode->GetComponentInChildren<PropUpEffect>()) << "it gains nothing";
  Advance(1);

  page->btnTuning->OnClick();
  page->Owner().SetActive(false);
  Advance(1);
  actor->ShowArmor(Worn(PartType::Arm).Id, true);
  EXPECT_FALSE(roll->ActiveSelf());
  actor->ShowArmor(tuned, true);
  EXPECT_TRUE(roll->ActiveSelf());
  Advance(1);
  Tap({"btnGiveup"});
  actor->ShowArmor(tuned, true);
  EXPECT_FALSE(roll->ActiveSelf());
}

TEST_F(GearTest, ATuningCannotBeKeptWhileTheNextOneIsUnderWay) {
  LevelUp();
  const auto page = OpenTuning();
  const Button& keep = *page->dlgTuningConfirm->btnConfirm;
  const auto fail = [&](const Quillet::QuilletError& error) {
    page->dlgTuningConfirm->btnContinue->OnClick();
    EXPECT_FALSE(keep.Interactable());
    page->UIUpdateEventHandler(UIUpdateEvent::Failed(UIEventType::OnArmorTuning, error.Code, error.what()));
  };
  Tap({"btnTuning"});
  fail(Data::ERR_NOT_ENOUGH_ITEM);
  EXPECT_TRUE(keep.Interactable());
  Advance(1);
  EXPECT_TRUE(keep.Interactable());
  fail(Quillet::QuilletGlobal::ERR_REQUEST_TIMEOUT);
  EXPECT_FALSE(page->dlgTuningConfirm->Owner().ActiveSelf()) << "the server has another one";
}

TEST_F(GearTest, WhileAnArmorIsReformedNoTuningIsPaidThatWouldBeAnother) {
  LevelUp();
  const auto page = OpenTuning();
  const int parts = Held(Parts), price = GameDataHelper::GetArmorReformExpend(page->GetCurrentArmorId()).Count;
  page->btnReform->OnClick();
  page->btnTuning->OnClick();
  Advance(1);
  EXPECT_EQ(Held(Parts), parts - price);
  EXPECT_FALSE(page->dlgTuningConfirm->Owner().ActiveSelf());
  Tap({"btnTuning"});
  EXPECT_TRUE(page->dlgTuningConfirm->Owner().ActiveSelf());
}

TEST_F(GearTest, ALateStarIsCelebratedWithItsOwnWeapon) {
  constexpr int LaserPiece = 110002;
  LevelUp();
  Hold(LaserPiece, 50);
  Edit([](const Server::Turn& turn) {
    turn.Give(turn.Goods("50:100002:1"));
    turn.Slots().WeaponSlotStat->SlotLevel = 3;
  });
  const auto page = View->weaponLevelupView;
  Tap({"character", "Slot_Weapon", "Btn_Upgrade", "btnBottomStarUp"});
  page->btnStarUp->OnClick();
  page->btnShiftRight->OnClick();
  EXPECT_TRUE(page->CheckDoStarUp()) << "as a press on the other weapon's star begins";
  Advance(1);
  EXPECT_THAT(Read(*page->starUpSuccessDlg), HasSubstr("攻击|Attack|40|44|"));
}

TEST_F(GearTest, AtTheLastLevelOfASlotNothingPromisesMore) {
  const int last = static_cast<int>(Vantrel::Data::LocalData().WeaponUpConfig->Count());
  ReachLevel((last + 1) / 2);
  Edit([last](const Server::Turn& turn) {
    turn.Player().PlayerSlots->WeaponSlotStat->SlotLevel = last;
    turn.Player().PlayerSlots->ArmorSlotStats->At(EQUIP_TYPE::BODY)->SlotLevel = last - 1;
  });
  Tap({"character", "Slot_Weapon", "Btn_Upgrade"});
  EXPECT_THAT(
      Read(*View->weaponLevelupView->levelUpNode),
      AllOf(HasSubstr(Format("{0}/{0}|", last)), Not(HasSubstr(Format("|{0}|", last + 1))), Not(HasSubstr("+"))));
  Tap({"btnBack", "Slot_Body", "btnOpenArmorLevelUp"});
  EXPECT_THAT(Read(*View->armorLevelupView->levelUpNode),
              AllOf(HasSubstr(Format("{0}/{1}|", last - 1, last)), HasSubstr(Format("|{0}|", last)), HasSubstr("+")));
}

TEST_F(GearTest, AnEmptySlotIsPassedOverWhereArmorIsImproved) {
  const auto page = View->armorLevelupView;
  Edit([](const Server::Turn& turn) { turn.Player().PlayerSlots->EquipSlots->Set(EQUIP_TYPE::ARM, 0); });
  GiveArmors(202001, 1);
  Tap({"character", "Slot_Body", "btnOpenArmorLevelUp"});
  ASSERT_EQ(Hub->currentPage(), MainUIPage::ArmorLevelup);
  Click(page->UIArmorItemArray[1]->btnClick);
  EXPECT_EQ(page->GetCurrentArmorType(), PartType::Body);
  Tap({"btnShiftRight"});
  EXPECT_EQ(page->GetCurrentArmorType(), PartType::Leg);
  Tap({"btnShiftLeft"});
  EXPECT_EQ(page->GetCurrentArmorType(), PartType::Body);
}

TEST_F(GearTest, AnArmorThatTheTablesLackCanBeImprovedToo) {
  Edit([](const Server::Turn& turn) {
    turn.Bag().Armors->At(turn.Slots().EquipSlots->At(EQUIP_TYPE::ARM))->Code = 290001;
  });
  Tap({"character", "Slot_Body", "btnOpenArmorLevelUp", "btnShiftRight"});
  EXPECT_EQ(View->armorLevelupView->GetCurrentArmorType(), PartType::Arm);
}

TEST_F(GearTest, AWeaponThatTheTablesLackHasItsOwnPageWithoutAModel) {
  Edit([](const Server::Turn& turn) {
    const auto weapon = Share(*turn.Bag().Weapons->begin()->second);
    weapon->Id = 99;
    weapon->Code = 100099;
    weapon->Name = "a newer one";
    turn.Bag().Weapons->Add(weapon->Id, weapon);
  });
  Tap({"character", "Slot_Weapon", "Btn_Upgrade"});
  for (const char* name : {"a newer one", "晨星步枪"}) {
    Tap({"btnShiftRight"});
    EXPECT_EQ(View->weaponLevelupView->weaponName->GetText(), name);
  }
  EXPECT_THAT(Logged.TakeErrors(), testing::Each(testing::HasSubstr("a newer one")));
}

TEST_F(GearTest, ACostWithoutAHolderHidesOnlyItself) {
  const auto page = View->armorLevelupView;
  page->reformMaterial->GetTransform().SetParent(page->reformNode->GetTransform());
  page->levelupMaterial->GetTransform().SetParent(page->levelupCoin->GetTransform().Parent());
  page->nodeCoinCondition->GetTransform().SetParent(page->levelUpNode->GetTransform());
  Tap({"character", "Slot_Body", "btnOpenArmorLevelUp", "btnBottomLevelUp"});
  EXPECT_FALSE(page->reformNode->ActiveSelf());
  EXPECT_TRUE(page->levelupCoin->IsActiveAndEnabled());
}

TEST_F(GearTest, AllChipCoinsAreUsedAtOnceAndAClosedBagStaysClosed) {
  constexpr int Coin = 9, Stimulant = 5;
  Hold(Coin, 30);
  Hold(Stimulant, 1);
  Tap({"playerBag", "9", "use"});
  EXPECT_EQ(Held(Coin), 0);
  TapOutside();
  Click(Named("5"));
  Named("use")->GetComponent<engine::Button>()->OnClick();
  View->itemView->Owner().SetActive(false);
  Advance(1);
  EXPECT_EQ(Held(Stimulant), 0);
  EXPECT_FALSE(View->itemView->Owner().ActiveSelf());
}

TEST_F(GearTest, FragmentsFromTheBagMakeAWeaponThatCanBeWorn) {
  const auto bag = View->itemView;
  Tap({"playerBag"});
  Read(bag->Owner());
  const auto cells = bag->list->GetComponentsInChildren<ItemIconInfo>();
  ASSERT_THAT(cells, SizeIs(30));
  Pointing::Click((Pointing::PixelOf(*cells[0]) + Pointing::PixelOf(*cells[1])) / 2);
  Advance(1);
  Tap({"Tab_Fragments"});
  Read(bag->Owner());
  Tap({"110002"});
  EXPECT_THAT(Read(*bag->details), HasSubstr("棱光射线碎片"));
  Tap({"use"});
  EXPECT_THAT(Read(Named("newWeaponDlg")->Owner()), HasSubstr("棱光射线"));
  TapOutside();
  TapOutside();
  Tap({"character", "Slot_Weapon", "Btn_Switch"});
  Read(Named("WeaponListWindow")->Owner());
  Tap({"equip"});
  EXPECT_EQ(EquipSystem::Instance().GetCurrentEquippedWeaponType(), WEAPON_TYPE::LASER);
}

TEST_F(GearTest, AHandThatClicksOnAfterItsChoiceWearsNothingElse) {
  GiveArmors(202001, 1);
  GiveArmors(202002, 6);  // for another part, which the bag shows below
  Tap({"character", "Slot_Body", "change", "btnCompare"});
  const Vector2 place = Pointing::PixelOf(*Named("btnPuton"), {0.75f, 0.85f});
  const auto clickOn = [&] {
    Pointing::Click(place);
    Advance(0.3f);
    return EquipSystem::Instance().CurrentEquipped.Values();
  };
  const auto chosen = clickOn();
  EXPECT_EQ(Worn(PartType::Body).Code, 202001);
  for (int i = 0; i < 4; ++i) EXPECT_EQ(clickOn(), chosen);
}

TEST_F(GearTest, AnOpenBagLosesWhatTheServerTakesUnasked) {
  GiveArmors(202003, 2);
  Tap({"playerBag", "Tab_Fragments"});
  Named("110002");
  Hold(110002, 0);
  EXPECT_THROW(Named("110002"), std::runtime_error);

  Tap({"Tab_Armor", "btnDecompose"});
  const auto window = Hub->GetComponentInChildren<UIArmorDecomposeWindow>();
  const auto listed = [&] {
    const auto cells = window->listArmor->GetComponentsInChildren<ArmorIconItemInBag>();
    return std::ranges::count_if(cells, [](const auto& cell) { return cell->armorId > 0; });
  };
  const auto before = listed();
  Edit([](const Server::Turn& turn) {
    const std::vector<int64_t> ids = turn.Bag().Armors->Keys();
    turn.Bag().Armors->Remove(std::ranges::max(ids));
  });
  EXPECT_EQ(listed(), before - 1);

  EXPECT_TRUE(View->RedDot_PlayerBagEntrance->ActiveSelf());
  Edit([](const Server::Turn& turn) {
    for (auto& [id, count] : *turn.Bag().Items) count = 0;
  });
  EXPECT_FALSE(View->RedDot_PlayerBagEntrance->ActiveSelf()) << "there is nothing to use";
}

TEST_F(GearTest, AnArmorThatCannotBeShownWholeHidesNothingElse) {
  GiveArmors(202001, 3);
  std::vector<int64_t> spare;
  Edit([&](const Server::Turn& turn) {
    for (const auto& [id, armor] : *turn.Bag().Armors) {
      armor->SubProps->insert(armor->SubProps->begin(), nullptr);
      if (armor->Code == 202001) spare.push_back(id);
    }
    turn.Bag().Armors->At(spare[0])->Quality = QUALITY{99};
    turn.Bag().Armors->At(spare[1])->Name = "a newer one";  // without a picture
  });
  Tap({"character", "Slot_Body"});
  Read(*Hub->armorDetailInfoWindow);
  TapOutside();
  EXPECT_FALSE(Hub->armorDetailInfoWindow->ActiveSelf());
  Tap({"Slot_Body", "btnOpenArmorLevelUp"});
  Read(View->armorLevelupView->Owner());
  Tap({"btnBack", "main", "playerBag", "Tab_Armor"});
  std::vector<int64_t> listed;
  for (const auto& cell : View->itemView->listArmor->GetComponentsInChildren<ArmorIconItemInBag>())
    listed.push_back(cell->armorId);
  EXPECT_THAT(listed, testing::IsSupersetOf({spare[1], spare[2]}));
  EXPECT_THAT(listed, Not(testing::Contains(spare[0])));
  const auto leavesOut = [](const char* list) { return HasSubstr(Format("{0}\" leaves out an entry", list)); };
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("不存在a newer one", leavesOut("equipBag"), leavesOut("listArmor")));
}

TEST_F(GearTest, ScrollingReachesTheLastArmorOfALargeBag) {
  GiveArmors(202003, 230);
  Tap({"playerBag", "Tab_Armor"});
  const Ref<Transform> grid = View->itemView->listArmor;
  const auto cells = [&] { return grid->GetComponentsInChildren<ArmorIconItemInBag>(); };
  EXPECT_LT(cells().size(), 230u);
  for (int pull = 0; pull < 4; ++pull) {
    grid->GetComponentInParent<ScrollView>()->SetVerticalPosition(0);
    Step(2);
  }
  ASSERT_THAT(cells(), SizeIs(RecordView::Current().Armors().size()));
  Click(cells().back());
  EXPECT_TRUE(View->itemView->armorDetail->IsActiveAndEnabled());
}

TEST_F(GearTest, TheEquipmentPageMakesItsCellsOnlyWhereThePlayerLooks) {
  GiveArmors(202003, 230);
  const Ref<Transform> grid = View->equipView->equipBag;
  const auto update = [] {
    EventManager::QueueEvent(UIUpdateEvent(UIEventType::oEquipUpdate));
    Step(2);
  };
  update();
  EXPECT_EQ(grid->ChildCount(), 1) << "the page is hidden";

  Tap({"character"});
  EXPECT_LT(grid->ChildCount(), 100);
  const Ref<ScrollView> view = grid->GetComponentInParent<ScrollView>();
  for (int pull = 0; pull < 6; ++pull) {
    view->SetVerticalPosition(0);
    Step(2);
  }
  const size_t pieces = EquipSystem::Instance().CurrentBag.size();
  ASSERT_THAT(grid->GetComponentsInChildren<EquipIconItem>(), SizeIs(pieces));
  update();
  EXPECT_NEAR(view->VerticalPosition(), 0, 0.01f) << "what the player looked at is still there";
  Click(grid->GetComponentsInChildren<EquipIconItem>().back());
  EXPECT_TRUE(View->equipView->equipedInfoObj->ActiveInHierarchy()) << "the last piece is worn";
}

TEST_F(GearTest, APieceOfTheBagTellsInRedThatItNeedsAHigherLevel) {
  GiveArmors(203001, 1);
  Tap({"character"});
  for (const Ref<EquipIconItem>& cell : View->equipView->equipBag->GetComponentsInChildren<EquipIconItem>()) {
    const auto armor = RecordView::Current().Armors().ValueOr(cell->iconData.id);
    if (armor && armor->Code == 203001) Click(cell);
  }
  EXPECT_THAT(Read(*View->equipView->bagItemInfoObj),
              HasSubstr("壁垒胸甲|Bulwark chest|超凡|Superb|身躯|Body|二阶|Grade 2|要求等级：10|Needs level 10|"));
  const auto& boards = View->equipView->bagItemInfo;
  EXPECT_EQ(boards[0]->reqLv->GetColor(), Palette::Of("Lesser"));
  EXPECT_EQ(boards[1]->reqLv->GetColor(), Palette::Of("Danger"));
}

TEST_F(GearTest, AtMostFiftyArmorsAreScrappedForWhatThePreviewSays) {
  LevelUp();
  GiveArmors(202003, 60);
  Tap({"playerBag", "Tab_Armor"});
  Read(View->itemView->Owner());
  Tap({"btnDecompose"});
  const auto window = Hub->GetComponentInChildren<UIArmorDecomposeWindow>();
  EXPECT_FALSE(window->btnDecompose->Interactable());
  Click(window->dropDownQuality);
  Read(*window->dropDownQuality->menu);
  Click(window->dropDownQuality->GetMenuItem(1));
  EXPECT_EQ(window->textSelectedNum->GetText(), "50/50");
  const auto cells = window->listArmor->GetComponentsInChildren<ArmorIconItemInBag>();
  ASSERT_THAT(cells, SizeIs(61));
  window->OnClickArmorItem(cells.back());
  EXPECT_EQ(window->errMsgText->GetText(), "本次分解数量已达上限");
  Advance(1.5f);

  Read(window->Owner());
  const int parts = Held(Parts), gain = Parse<int>(Named("gainInfo")->Find("Count")->GetComponent<Label>()->GetText());
  Tap({"btnDecompose", "toggleNoConfirm", "btnConfirmOK"});
  EXPECT_EQ(Held(Parts), parts + gain);
  EXPECT_THAT(Read(Named("dlgReward")->Owner()), HasSubstr(ToString(gain)));
  TapOutside();
  Click(window->listArmor->GetComponentInChildren<ArmorIconItemInBag>());
  Tap({"btnDecompose"});
  EXPECT_EQ(RecordView::Current().Armors().size(), 4 + 10) << "it does not ask again today";
  TapOutside();
  Click(window->listArmor->GetComponentsInChildren<ArmorIconItemInBag>()[0]);
  window->DoDecompose();
  window->OnClickArmorItem(window->listArmor->GetComponentsInChildren<ArmorIconItemInBag>()[3]);
  Advance(1);
  EXPECT_EQ(window->textSelectedNum->GetText(), "1/50") << "it was ticked before the answer";
  TapOutside();
  Tap({"btnBack"});
  EXPECT_TRUE(View->itemView->armorNode->ActiveInHierarchy());
}

TEST_F(GearTest, OfflineAMasteryIsInstalledReplacedAndRemoved) {
  const auto page = Hub->masteryPage->GetComponent<UIMasteryView>();
  const MasterySlot& first = MasterySystem::Instance().CurrentEquipped[0];
  PlayerModel::SetIsNet(false);
  page->RefreshActive({});
  Advance(1);
  Click(page->characterMastery[0]);
  Click(page->masteryBag->GetComponentInChildren<MasteryIconItem>());
  const int64_t id = first.Value;
  ASSERT_NE(id, MasterySlot::Empty);
  EXPECT_THAT(Read(page->Owner()), HasSubstr("1级"));
  page->OnClickedReplaceMastery(id);
  Advance(1);
  Read(*page->maskbgObj);
  Click(page->characterMastery[0]);
  EXPECT_FALSE(page->maskbgObj->ActiveSelf());
  Click(page->characterMastery[0]);
  EXPECT_THAT(Read(*page->masteryInfoObj), HasSubstr("卸下"));
  Tap({"installReplace"});
  EXPECT_EQ(first.Value, MasterySlot::Empty);
}

TEST(PlayerPropBoardTest, AValueIsWrittenByItsKind) {
  using enum PropNameType;
  const std::pair<PropValues, const char*> cases[] = {
      {{{MaxHp, 1000}, {pMaxHp, 20}}, "1200.0"},
      {{{AtkSpeed, 2}, {pAttackSpeed, 50}}, "3.0"},
      {{{BulletDamageDown, 10}, {DamageDown, 5}}, "10.0<color=#2BC65F>(+5.0)</color>"},
      {{{ItemHPCure, 50}, {pItemHPCure, 10}}, "10.0%+50.0"},
      {{{pCritRate, 5}, {pCritDamage, 150}}, "5.0%"},
      {{{pMaxHp, 20}}, ""}};
  for (const auto& [totals, text] : cases) {
    EXPECT_EQ(PlayerPropBoard::GetPropFinalValueText(totals.begin()->first, totals), text);
  }
}

TEST_F(GearTest, AnArmorPageWithoutCellsCanBeRefreshed) {
  View->armorLevelupView->UIArmorItemArray.clear();
  View->armorLevelupView->RefreshUI();
  EXPECT_FALSE(View->armorLevelupView->btnShiftLeft->Owner().ActiveSelf());
}

}  // namespace
