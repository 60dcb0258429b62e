#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/SupplyTables.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "game/progress/GameDataHelper.h"
#include "game/progress/LoggedInTest.h"
#include "game/progress/reddots/StateCodeSystem.h"

using namespace engine;
using namespace testing;
using namespace GameDataHelper;
using enum Internet::Data::EQUIP_TYPE;
using Vantrel::Data::LocalData;
namespace Server = Internet::Data;

namespace {

using OfflineEquipmentTest = StartedGameTest;
using EquipmentTest = LoggedInTest;
using ChipsTest = LoggedInTest;
using UpgradesTest = LoggedInTest;

constexpr int rifle = 100001, laser = 100002, cannon = 100003, startingBody = 201001, gold = 1, alloy = 222001;

EquipSystem& Equipment() { return EquipSystem::Instance(); }
ChipSystem& Chips() { return ChipSystem::Instance(); }
float Attack() { return GamePropSystem::ValueOf(PropNameType::Attack); }
float Life() { return GamePropSystem::ValueOf(PropNameType::MaxHp); }
bool IsOn(StateCode code) { return StateCodeSystem::Instance().StateCodeArray().at(static_cast<size_t>(code)); }

struct Heard : std::vector<std::string> {
  Heard() {
    EventManager::AddListener<ActorRefreshEvent>([this](auto& event) { push_back(Format("actor {0}", event.ItemID)); });
    EventManager::AddListener<UIUpdateEvent>([this](auto& event) { push_back(ToString(event.type)); });
    EventManager::AddListener<NetworkEvent>([this](auto& event) { push_back(Format("ask {0}", event.equipId)); });
  }
};

TEST_F(OfflineEquipmentTest, AChangeShowsInPropertiesAndEffectiveness) {
  const Heard heard;
  Equipment().ResetEquip(PartType::Body, laser, false);
  Equipment().ResetEquip(PartType::Weapon, rifle, false);
  Equipment().ResetEquip(PartType::Weapon, laser, false);
  EXPECT_EQ(Attack(), 86);
  EXPECT_FLOAT_EQ(CalcPlayerCE(), 380);

  Equipment().ReplaceTempEquip(cannon, false, PartType::Weapon);
  EXPECT_EQ(Attack(), 94);
  EXPECT_EQ(Equipment().GetSamePartEquipped(rifle, false), laser);
  Step();
  EXPECT_THAT(heard, ElementsAre("actor 100002", "oEquipUpdate", "actor 100003"));

  EXPECT_THAT(Equipment().GetEquipResData(203004),
              FieldsAre("壁垒头盔", 2, 10, PartType::Headdress, EquipQuality::Blue, _));
  EXPECT_THAT(Equipment().GetEquipPropData(laser), FieldsAre("攻击", 26, "暴击率%", 2));
  EXPECT_FALSE(ShouldShowEquipReddot() || ShouldShowSupplyReddot());
  EXPECT_EQ(Equipment().GetEquipResData((int64_t{1} << 32) + laser).name, "");
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));
}

TEST_F(EquipmentTest, WornPiecesGrowWithTheirSlots) {
  EXPECT_EQ(Attack(), 50 + 5 * 25);
  EXPECT_THAT(Equipment().CurrentBag, SizeIs(7));
  EXPECT_EQ(Player().GetEquipedActorPartByType(PartType::Leg)->ItemID, Worn(LEG));
  EXPECT_THAT(Equipment().GetEquipPropData(Worn(LEG)), FieldsAre("生命", 12.5f, "生命", 12.5f));

  Bag().Weapons->At(Worn(WEAPON))->MainProps->back()->BreakthroughValue = 10;
  Slots().WeaponSlotStat->SlotLevel = 21;
  Slots().WeaponSlotStat->SlotBreakthroughLevel = 2;
  Equipment().ReplaceEquipData(PartType::Weapon, Worn(WEAPON), true);
  EXPECT_FLOAT_EQ(Attack(), 175 + 3 + 20);
  EXPECT_FLOAT_EQ(GetPlayerEquippedPropValue(PropNameType::Attack), 125 + 3);
  EXPECT_EQ(GetPlayerEquippedPropTypes(WEAPON).At(PropNameType::Attack), 100);
  EXPECT_EQ(GetEquipLevel(PartType::Weapon), 21);

  const Heard heard;
  Bag().Armors->Add(5, SamplePlayer::NewArmor(5, ARM));
  Equipment().ResetEquip(PartType::Arm, 5, true);
  Step();
  EXPECT_THAT(heard, Contains("ask 5"));
  EXPECT_EQ(GetEquippedEquipIdByType(PartType::Arm), Worn(ARM));
}

TEST_F(EquipmentTest, AnEmptySlotShowsTheStartingPieceWithoutItsProperties) {
  *Slots().EquipSlots = {{WEAPON, -1}, {BODY, 0}, {ARM, Worn(ARM)}};
  Refresh();
  EXPECT_THAT(Player().ActorData.ActorParts, ElementsAre(0, rifle, startingBody, Worn(ARM), 201003, 201004));
  EXPECT_EQ(Attack(), 75);
  EXPECT_EQ(GetEquippedEquipResDataByType(PartType::Body)->name, "学徒胸甲");
  EXPECT_EQ(Equipment().GetPartType(startingBody, true), PartType::Body);
  EXPECT_EQ(Equipment().GetCurrentEquippedWeaponType(), Server::WEAPON_TYPE::RIFLE);
  Bag().Items->Set(gold, 0);
  EXPECT_FALSE(ShouldShowEquipReddot());
}

TEST_F(EquipmentTest, EachBadPieceIsOneLineAndTheRestIsRight) {
  Slots().EquipSlots->Set(BODY, 4041);
  Slots().ArmorSlotStats->Remove(LEG);
  Bag().Armors->At(Worn(ARM))->MainProps->front()->PropType = 4042;
  Bag().Armors->Add(4043, SamplePlayer::NewArmor(4043, ARM))->ArmorType = Server::EQUIP_TYPE{9};
  Bag().BioChips->Add(4044, SamplePlayer::NewBioChip(4044))->Code = 1;
  Bag().Weapons->Add(1, nullptr);
  *Slots().MainBioChipSlots = {4045};
  Refresh();
  EXPECT_THAT(Logged.TakeErrors(), UnorderedElementsAre(HasSubstr("4041"), HasSubstr("4042"), HasSubstr("4043"),
                                                        HasSubstr("4044"), HasSubstr("4045"), HasSubstr("LEG")));
  EXPECT_EQ(Attack(), 50 + 3 * 25);
  EXPECT_EQ(GetEquippedEquipIdByType(PartType::Body), startingBody);

  Record = Share(Server::PlayerInfo());
  Refresh();
  EXPECT_EQ(Attack(), 50);
  EXPECT_THAT(Player().GetEquipedActorParts(false), SizeIs(5));
  EXPECT_FALSE(ShouldShowEquipReddot() || ShouldShowSupplyReddot() || GetNextMainTask(1) ||
               GetEquipLevel(PartType::Arm));
}

TEST_F(EquipmentTest, ALentWeaponOutlastsAChangeOfTheBagButNotItsBattle) {
  const auto lent = SamplePlayer::NewWeapon(0);
  lent->WeaponType = Server::WEAPON_TYPE::CANNON;
  Player().EquipPart(Player().AddTempWeaponPartToBag(lent));
  Refresh();
  EXPECT_EQ(Player().GetEquipedActorPartByType(PartType::Weapon)->NetWeaponInfo(), lent);
  EXPECT_EQ(Equipment().GetCurrentEquippedWeaponType(), Server::WEAPON_TYPE::CANNON);
  EventManager::TriggerEvent(GameEndEvent(true));
  EXPECT_EQ(Player().ActorData.GetPart(PartType::Weapon), Worn(WEAPON));
  EXPECT_EQ(Equipment().GetCurrentEquippedWeaponType(), Server::WEAPON_TYPE::RIFLE);
}

TEST_F(EquipmentTest, ASavedRunsWeaponOutlastsAChangeOfTheBagButNotItsBattle) {
  constexpr int64_t Saved = 5;
  const float worn = Attack();
  Bag().Weapons->Add(Saved, SamplePlayer::NewWeapon(Saved))->MainProps->back()->BaseValue += 100;
  Refresh();
  Equipment().ReplaceTempEquip(Saved, true, PartType::Weapon);
  Equipment().UpdateEquipProps(true);
  EXPECT_EQ(Attack(), worn + 100) << "a slot's upgrade was answered late";
  Refresh();
  EXPECT_EQ(Player().ActorData.GetPart(PartType::Weapon), Saved);
  EXPECT_EQ(Attack(), worn + 100);
  EXPECT_EQ(GetEquippedEquipIdByType(PartType::Weapon), Worn(WEAPON));
  EventManager::TriggerEvent(GameEndEvent(false));
  EXPECT_EQ(Player().ActorData.GetPart(PartType::Weapon), Worn(WEAPON));
  EXPECT_EQ(Attack(), worn);
}

TEST_F(ChipsTest, InstalledChipsCountOnceAndFollowTheirStar) {
  const float bare = Life();
  const std::vector<int64_t> ids = Bag().BioChips->Keys();
  *Slots().MainBioChipSlots = {ids[0], -1};
  *Slots().SubBioChipSlots = {ids[1], ids[0]};
  Refresh();
  EXPECT_EQ(Life(), bare + 25);
  EXPECT_THAT(Chips().MapSlotLockData.Values(), ElementsAre(ids[0], -1, 0, 0, 0));

  for (const int64_t id : {ids[1], ids[2]}) {
    Bag().BioChips->Set(id, SamplePlayer::NewBioChip(id))->Props->front()->BaseValue = 100;
    Chips().UpdateChip(id);
  }
  EXPECT_EQ(Life(), bare + 112.5f);
  EXPECT_EQ(Chips().mPropNameTypeList.At(PropNameType::MaxHp), 112.5f);
  Slots().SubBioChipSlots->clear();
  Refresh();
  EXPECT_EQ(Life(), bare + 12.5f);
}

TEST_F(ChipsTest, DotsNeedAFreeChipOrLevelAndCost) {
  for (const int onSlot : {0, 1}) {
    for (const auto& [id, chip] : *Bag().BioChips) chip->OnSlot = onSlot;
    Slots().MainBioChipSlots->assign(1, -1);
    *Record->HintState->BioChipMainSlotHintState->Data = {false, onSlot == 1};
    Refresh();
    Chips().StateCodeUpdateMainSlotInstallable();
    Chips().StateCodeUpdateChipMainSlotAccessable();
    EXPECT_EQ(IsOn(StateCode::SystemAvailable_Chip_Terminal_Slot_Installable), onSlot == 0);
    EXPECT_EQ(IsOn(StateCode::SystemAccess_Chip_Terminal_Slot), onSlot == 1);
  }

  const auto isUpgradeable = [&](int level, const char* cost) {
    Player().lv = level;
    LocalData().ChipStarDatas->GetChipStarData(300001, 2)->Expend = cost;
    Chips().StateCodeUpdateChipUpgradeable();
    return IsOn(StateCode::SystemAvailable_Chip_Upgradeable);
  };
  EXPECT_TRUE(isUpgradeable(7, "1:5000|4:300"));
  EXPECT_FALSE(isUpgradeable(6, "1:5000|4:300"));
  EXPECT_FALSE(isUpgradeable(7, "1:5000|4:301"));
  for (const char* broken : {"", "1:x", "1:1|4", "987:0"}) {
    EXPECT_FALSE(isUpgradeable(7, broken));
    EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("300001")));
  }
}

TEST_F(ChipsTest, MasteriesFillSlotsAndClashByType) {
  MasterySystem& masteries = MasterySystem::Instance();
  for (const int64_t uid : {1, 2}) Bag().BioChips->Add(uid, SamplePlayer::NewBioChip(uid))->Code = 300002;
  Refresh();
  const std::vector<int64_t> others = Bag().BioChips->Keys();
  for (const int64_t uid : {others[0], int64_t{1}, int64_t{1}}) masteries.Install(uid);
  EXPECT_TRUE(masteries.IsMasteryClashedWithEquipped(2));
  EXPECT_FALSE(masteries.IsMasteryClashedWithEquipped(others[1]));
  EXPECT_THAT(masteries.GetSameTypeMasteryPos(2), ElementsAre(1));
  EXPECT_EQ(masteries.GetMasteryResData(2, 3).description, "冲刺恢复速度提高12%。");

  for (MasterySlot& slot : masteries.CurrentEquipped) slot.Key = slot.Value < 0 ? 2 : 1;
  EXPECT_FALSE(masteries.IsHaveUnlockedNullEquipped());
  masteries.Reset(0, 2);
  masteries.Remove(1);
  EXPECT_TRUE(masteries.IsHaveUnlockedNullEquipped());
  EXPECT_THAT(masteries.GetSameTypeMasteryPos(1), ElementsAre(0));
}

TEST_F(UpgradesTest, ASlotNeedsLevelGoldAndMaterial) {
  const int last = static_cast<int>(LocalData().WeaponUpConfig->Count());
  for (const auto& [slotLevel, level, coins, material, weapon, armor] : {std::tuple{1, 2, 100, 0, true, true},
                                                                         {2, 1, 200, 3, false, false},
                                                                         {1, 2, 99, 0, false, true},
                                                                         {2, 3, 200, 2, false, true},
                                                                         {2, 3, 200, 3, true, true},
                                                                         {last, 99, 99999, 999, false, false}}) {
    Slots().WeaponSlotStat->SlotLevel = Slots().ArmorSlotStats->At(ARM)->SlotLevel = slotLevel;
    Record->PlayerBase->Level = level;
    *Bag().Items = {{gold, coins}, {122001, material}};
    EXPECT_EQ(CanWeaponSlotUpgrade(), weapon) << coins;
    EXPECT_EQ(CanArmorSlotUpgrade(ARM), armor) << coins;
  }

  // No step leads to level 1, so a table may leave it out. The weapon's last level then has a price, but no dot.
  LocalData().WeaponUpConfig->RemoveInfo(1);
  Slots().WeaponSlotStat->SlotLevel = last - 1;
  EXPECT_TRUE(UpgradeRules::Current().SlotPrice(Internet::Data::EQUIP_TYPE::WEAPON));
  EXPECT_FALSE(CanWeaponSlotUpgrade());
}

TEST_F(UpgradesTest, TheRulesPriceForAnyRecord) {
  Server::PlayerInfo other = SamplePlayer::NewPlayer();
  other.PlayerSlots->WeaponSlotStat->SlotLevel = 2;
  PlayerModel::SetServerRecord(nullptr);
  const UpgradeRules rules(LocalData(), other);
  EXPECT_THAT(rules.SlotPrice(WEAPON).value(), FieldsAre(2, ElementsAre(ItemCost{gold, 200}, ItemCost{122001, 3})));
  EXPECT_TRUE(rules.CanPay(ItemCost{gold, 5000}));
}

TEST_F(UpgradesTest, StarStepsEndWithTheirWeapon) {
  EXPECT_EQ(GetNextLevelWeaponStarData(rifle, 0, 0), GetWeaponStarData(rifle, 1, 1));
  EXPECT_FALSE(GetNextLevelWeaponStarData(rifle, 3, 3));
  Bag().Weapons->At(Worn(WEAPON))->StarLevel = 0;
  const auto canGainStar = [&](int level, int fragments) {
    Record->PlayerBase->Level = level;
    *Bag().Items = {{110001, fragments}};
    EXPECT_EQ(ShouldShowEquipReddot(), CanWeaponStarUpgrade(Worn(WEAPON)));
    return CanWeaponStarUpgrade(Worn(WEAPON));
  };
  EXPECT_TRUE(canGainStar(2, 5));
  EXPECT_FALSE(canGainStar(1, 5) || canGainStar(2, 4));
  GetWeaponStarData(rifle, 1, 1)->costText = "";
  EXPECT_TRUE(canGainStar(2, 0));
  EXPECT_EQ(GetWeaponStarExpendItemNum(rifle, 1, 1), -1);
  EXPECT_EQ(GetWeaponStarExpendItem(rifle, 2, 2)->ItemID, 110001);

  EXPECT_THAT(GetSameMainIdSkills(1013), ElementsAre(LocalData().SkillConfig->GetInfo(1011), Pointee(_)));
  EXPECT_THAT(GetWeaponSkillList(*SamplePlayer::NewWeapon(1)), ElementsAre(FieldsAre(1011, 1), _, FieldsAre(1031, 1)));
  EXPECT_EQ(GetSkillTypeNameBySkillId(1021) + GetSkillTypeNameBySkillId(5), "蓄力技能");
}

TEST_F(UpgradesTest, AChipsLastStarHasNoPrice) {
  constexpr int Last = 15;
  Server::BioChip chip;
  chip.Code = 300001;
  chip.StarNum = Last;
  Vantrel::Data::Table::ChipStarTable& stars = *LocalData().ChipStarDatas;
  const auto row = stars.MapIDToData[{chip.Code, Last}] = stars.GetChipStarData(chip.Code, 3);
  row->BiochipsStar = Last;
  EXPECT_FALSE(UpgradeRules::Current().StarPrice(chip));
}

TEST_F(UpgradesTest, AReformCostsTheNextStepAndATuningItsOwn) {
  Server::Armor& armor = *Bag().Armors->At(Worn(BODY));
  armor.QualityLevel = 3;
  Bag().Items->Set(alloy, 3);
  EXPECT_EQ(GetArmorReformExpend(armor.Id), (ItemCost{alloy, 4}));
  EXPECT_EQ(GetArmorTuningExpend(armor.Id), (ItemCost{alloy, 2}));
  EXPECT_EQ(GetArmorDecomposeItemNum(armor), (ItemCost{alloy, 3}));
  EXPECT_TRUE(CanArmorTuning(armor.Id) && !CanArmorReform(armor.Id));
  EXPECT_THAT(GetNextQualityLevelArmorMainPropValue(1, 1, 3, 2, PropNameType::MaxHp), FieldsAre(240, 60, 30));
  EXPECT_THAT(GetNextQualityLevelArmorMainPropValue(1, 1, 3, 2, PropNameType::Attack), FieldsAre(0, 0, 0));
  EXPECT_EQ(GetArmorSubPropUpgradeValue(armor, "生命"), 5);
  LocalData().ArmorSubPropConfig->GetInfo(5)->PropText = "攻击:4";
  EXPECT_EQ(GetArmorSubPropUpgradeValue(armor, "生命"), 0);
  GetArmorNextQualityLevelExpendData(1, 1, 3)->Expend = "";
  EXPECT_TRUE(CanArmorReform(armor.Id));

  armor.Quality = Server::QUALITY::BLUE;
  EXPECT_EQ(GetArmorReformExpend(armor.Id), ItemCost::NoSuchStep());
  EXPECT_FALSE(CanArmorReform(armor.Id) || CanArmorReform(404) || GetNextQualityLevelArmorMainPropData(1, 3, 3, 2));
}

TEST_F(UpgradesTest, APreviewHasAsManySubPropertiesAsItsQuality) {
  const Shared<Server::Armor> green = GetPreviewArmor(*LocalData().ArmorConfig->GetInfo(202001));
  EXPECT_THAT(std::tie(green->Id, green->Quality, green->ArmorType), FieldsAre(-1, Server::QUALITY::GREEN, BODY));
  ASSERT_THAT(*green->MainProps, SizeIs(1));
  EXPECT_EQ(FindPropFromList(*green->MainProps, PropNameType::MaxHp)->UpgradeValue, 60);
  ASSERT_THAT(*green->SubProps, SizeIs(1));
  EXPECT_EQ(FindPropFromList(*green->SubProps, PropNameType::pCritRate)->BaseValue, 1);
  Vantrel::Data::Model::ArmorData blue = *LocalData().ArmorConfig->GetInfo(203001);
  blue.SubProps2 = "";
  EXPECT_THAT(GetPropInfoList(blue, false), ElementsAre(NotNull(), IsNull()));
}

TEST_F(UpgradesTest, SupplyAndTasksFollowTheRecord) {
  using Pool = Server::GACHA_POOL_TYPE;
  Bag().Items->Set(205001, 4);
  EXPECT_EQ(GetOwnVoucherNum(Pool::ARMOR), 4);
  LocalData().VoucherCostConfig->GetInfo(1)->GachaPoolType = 3;
  EXPECT_EQ(GetGachaArmorBoxTitle(), "护甲补给");
  for (const Pool pool : {Pool::WEAPON, Pool::BIOCHIP, Pool::ARMOR}) {
    *Record->PlayerGacha->ValidFreeGachaSpinCount = {{pool, 1}};
    EXPECT_EQ(ShouldShowSupplyReddot(), pool != Pool::WEAPON);
  }
  EXPECT_TRUE(HaveChip(GetChipIdFromChipFragmentId(310001)) && !HaveChip(300002));
  EXPECT_TRUE(HaveWeapon(GetWeaponFragmentDataByFragmentId(110001)->WeaponId) && !HaveWeapon(laser));

  Server::MissionState& tasks = *Record->MissionState;
  *tasks.MainMissions = {{1001, 7}, {1002, 8}};
  for (const auto& [key, id] : *tasks.MainMissions) (*tasks.Missions)[id].Ensure().Key = key;
  EXPECT_EQ(GetNextMainTask(7), tasks.Missions->At(8));
  EXPECT_FALSE(GetNextMainTask(8) || GetNextMainTask(9));
}

}  // namespace
