#include "data/design/DataManager.h"
#include "data/design/properties/PropertyTables.h"
#include "engine/lua/Lua.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "game/GameData.h"
#include "game/progress/LoggedInTest.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "game/progress/properties/PlayerProp.h"

using namespace engine;
using namespace testing;
using namespace GameDataHelper;
using enum PropNameType;
using Internet::Data::BUSINESS_MOD;
using Internet::Data::EQUIP_TYPE;
using Vantrel::Data::LocalData;

namespace {

using FloatCalculatorTest = EngineTest;
using PropertiesTest = StartedGameTest;
using RoleAttributesTest = LoggedInTest;
using CombatEffectivenessTest = LoggedInTest;

GamePropSystem& Props() { return GamePropSystem::Instance(); }
GameProp& Prop(PropNameType type) { return GamePropSystem::Prop(type); }

TEST_F(FloatCalculatorTest, ARemovalReplaysTheRestInSlotOrder) {
  FloatCalculator stat(10, 0, FloatCalculator::Unbounded);
  EXPECT_EQ(stat.AddValue(FloatType::value, 1), 1);
  EXPECT_EQ(stat.AddValue(FloatType::value, 10), 2);
  EXPECT_TRUE(stat.RemoveValue(1));
  EXPECT_EQ(stat.AddValue(FloatType::factor, 0.5f), 1);
  EXPECT_EQ(stat.Value(), 30);
  EXPECT_TRUE(stat.RemoveValue(stat.AddValue(FloatType{7}, 99)));
  EXPECT_EQ(stat.Value(), 25);  // the factor has taken the first slot
  EXPECT_EQ(stat[1], 5);

  EXPECT_FALSE(stat.RemoveValue(7));
  EXPECT_EQ(stat[7], 0);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("增益列表中无该增益id项！"));
  EXPECT_THROW(stat.SetItem(7, 1), KeyNotFound);
}

TEST_F(FloatCalculatorTest, OnlyModifiersKeepToBothBounds) {
  FloatCalculator stat(50, 5, 20);
  EXPECT_EQ(stat.Value(), 50);
  const int nothing = stat.AddValue(FloatType::value, 0);
  const int drain = stat.AddValue(FloatType::value, -40);
  EXPECT_THAT((std::array{stat[nothing], stat[drain], stat.Value()}), ElementsAre(-30, -15, 5));
  stat.SetValue(3);
  EXPECT_EQ(stat.Value(), 5);
  stat.SetValue(70);
  EXPECT_EQ(stat.Value(), 70);
  stat.RemoveValue(nothing);
  EXPECT_THAT((std::array{stat[drain], stat.Value()}), ElementsAre(-40, 10));
  stat.RemoveAllValue();
  EXPECT_EQ(stat.Value(), 50);
}

TEST_F(PropertiesTest, LayersAddButReductionsMultiplyAndOnlyTheFullValueIsLimited) {
  for (const auto& [type, outside, full] :
       {std::tuple{pDamageUp, 70.f, 145.f}, {pDamageDown, 60.f, 80.f}, {pMissRate, 70.f, 60.f}}) {
    Prop(type).baseValue = 20;
    Prop(type).outsideTempValue = 50;
    Prop(type).InsideTempCalculator.AddValue(FloatType::value, 75);
    EXPECT_FLOAT_EQ(Prop(type).OutsideValue(), outside);
    EXPECT_FLOAT_EQ(GamePropSystem::ValueOf(type), full);
  }
  EXPECT_ANY_THROW(Prop(PropNameType{0}));
  EXPECT_ANY_THROW(Prop(PropNameType{73}));
}

TEST_F(PropertiesTest, WritersChangeTheirOwnLayer) {
  EXPECT_FLOAT_EQ(Props().AddOutsideProp(Attack, 10, 50), 50 + 60);
  for (int i = 0; i < 2; ++i) EXPECT_FLOAT_EQ(Props().SetOutsideEquipProp(Attack, 40, 5, true, 10, 5), 50 + 30 + 110);

  EXPECT_FLOAT_EQ(Props().SetpDamageDownProp(pBulletDamageDown, PropCalType::PlayerSelf, {20, 99}), 20);
  EXPECT_FLOAT_EQ(Props().SetpDamageDownProp(pBulletDamageDown, PropCalType::Equip, {25}), 40);
  Props().SetpDamageDownProp(pBulletDamageDown, PropCalType::Battle, {20});
  EXPECT_FLOAT_EQ(Props().SetpDamageDownProp(pBulletDamageDown, PropCalType::Battle, {25}), 64);
  EXPECT_THAT([] { Props().SetpDamageDownProp(pDamageUp, PropCalType::Equip, {1}); },
              ThrowsMessage<std::exception>("传递的属性类型不符合减伤算法！请检查！"));
  EXPECT_ANY_THROW(Props().SetpDamageDownProp(pDamageDown, PropCalType::Equip, {}));

  Player().PlayerProp->SetBaseProp(2);
  Player().PlayerProp->SetBaseProp(999);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("999")));
  EXPECT_EQ(Prop(MaxHp).OutsideValue(), 640 + 120);
}

TEST_F(PropertiesTest, TheLaterOfTwoTwinsIsPairedUnlessItIsSpecial) {
  const auto paired = GamePropSystem::MapPrcentPropToValueProp.Keys();
  EXPECT_THAT(paired, IsSupersetOf({pMaxHp, pAttack, AtkSpeed}));
  EXPECT_THAT(paired, Each(Not(AnyOf(MaxHp, pAttackSpeed, pDamageDown, pCritRate))));

  Prop(pMoveSpeed).baseValue = Prop(AtkSpeed).baseValue = 5;
  EquipSystem::Instance().MapEquipPropTypeToValue = {{pMoveSpeed, 2}, {AtkSpeed, 2}, {pCritRate, 2}};
  EquipSystem::Instance().SetEquipProp();
  EXPECT_EQ(Prop(pMoveSpeed).OutsideValue(), 12);
  EXPECT_EQ(Prop(AtkSpeed).OutsideValue(), 7);
  EXPECT_EQ(Prop(pCritRate).OutsideValue(), 7);
  EXPECT_EQ(Prop(Attack).OutsideValue(), 50);
}

TEST_F(PropertiesTest, FormulasGiveTheirDamageAndLogOnlyWhenAsked) {
  Logged.TakeInfos();
  EXPECT_FLOAT_EQ(Props().SetPlayerBulletDamage(50, 10, 20, 0.5f, 25, 15, 60, 30), 45);
  EXPECT_FLOAT_EQ(Props().SetPlayerSkillDamage(50, 10, 25, 3, 20), 300);
  EXPECT_FLOAT_EQ(Props().SetEnemyHitDamage(100, 5, 10, 15, 40, 2), 80);
  EXPECT_FLOAT_EQ(Props().CalBulletDamageCorrect(3, 0.1f, 1, 2), 0.2f);
  EXPECT_THAT(Logged.TakeInfos(), IsEmpty());

  GamePropSystem::LogFormulas = true;
  EXPECT_FLOAT_EQ(Props().SetEnemyBulletDamage(100, 90, 10, 30, 40, 1), 10);
  EXPECT_THAT(Logged.TakeInfos(), ElementsAre(HasSubstr("[结果]-10 = ([基础伤害]100 - [减伤]90 - [子弹减伤]30)")));
}

TEST_F(PropertiesTest, ScriptsReachPropertiesAndQueries) {
  Lua::Run(R"(
    local attack = Types.GamePropSystem.MapPropTypeToData[Types.PropNameType.Attack]
    local id = attack.InsideTempCalculator:AddValue(Types.FloatType.value, 7)
    assert(attack.Value == 87 and attack.InsideTempCalculator[id] == 7)
    assert(Types.FloatCalculator(3, 0, 9).Value == 3)
    assert(Types.GameDataHelper.CalcCE(Types.GameDataHelper.GetPropDictionary(Types.PropNameType.Attack, 4), false) == 8)
    assert(Types.GameDataHelper.GetArmorDecomposeItemNum(1, 2).Count == 6)
    assert(Types.GameDataHelper.GetEquippedEquipResDataByType(Types.PartType.Arm).name == "学徒臂甲")
    assert(Types.EquipSystem.Instance.CurrentEquipped[Types.PartType.Weapon] == 100001)
  )",
           "test");
  EXPECT_EQ(GamePropSystem::ValueOf(Attack), 87);
}

TEST_F(RoleAttributesTest, BonusesCountOnceAlsoAfterASecondLogin) {
  const float bare = Prop(MaxHp).OutsideValue();
  LocalData().RoleTechnologyConfig->GetRoleTechnologyConfig(1)->Mainpropslift = 2.5f;
  Record->PlayerRecharge->Level = 2;
  *Record->PlayerGift->Gifts = {{1, 4}, {2, 0}};
  Slots().EquipSlotLevelResonance->CurResonanceEquipSlotLevel = 5;
  auto& armor = *Slots().ArmorEquipResonance;
  std::tie(armor.CurResonanceOnArmorMinGrade, armor.CurResonanceOnArmorMinQuality, armor.CurResonanceOnArmorSlotNum) =
      std::tuple{1, 2, 4};
  *Slots().SubBioChipSlots = {Bag().BioChips->Keys()[0]};
  const float expected = bare + 80 + 67 + 100 + 80 + 12.5f;
  Refresh();
  Refresh();
  EXPECT_EQ(Prop(MaxHp).OutsideValue(), expected);

  Props().ClearData();
  EquipSystem::Instance().ClearData();
  ChipSystem::Instance().ClearData();
  RoleAttributes::Instance().ClearData();
  PlayerModel::SetServerRecord(nullptr);
  Hub().Check();
  ChapterSystem::Instance().ClearData();
  GameData::BuildModels();
  EXPECT_EQ(Prop(MaxHp).OutsideValue(), 720);
  EXPECT_FLOAT_EQ(CalcPlayerCE(), 368);
  Refresh();
  EXPECT_EQ(Prop(MaxHp).OutsideValue(), expected);
}

TEST_F(RoleAttributesTest, OldBonusesStayWhenTheModuleClosesOrATableIsWrong) {
  RoleAttributes& role = RoleAttributes::Instance();
  int updates = 0;
  EventManager::AddListener<UIUpdateEvent>([&](auto& event) { updates += event.type == UIEventType::OnOutSideUpdate; });
  const float bare = Prop(Attack).OutsideValue(), bareCE = CalcPlayerCE();
  *Record->PlayerGift->Gifts = {{77, 1}, {2, 1}};
  role.UpdateRoleTechnologyAttributes();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("77")));
  EXPECT_FLOAT_EQ(CalcPlayerCE(), bareCE + 12);

  *Record->PlayerGift->Gifts = {{2, 3}, {3, 1}};
  LocalData().RoleTechnologyConfig->GetRoleTechnologyConfig(3)->MainProps = "运气";
  EXPECT_THAT([&] { role.UpdateRoleTechnologyAttributes(); },
              ThrowsMessage<std::exception>("属性类型表中不包含运气属性"));
  Record->BusinessModControl->BusinessModNotFlag->Set(BUSINESS_MOD::TECH, true);
  role.UpdateRoleTechnologyAttributes();
  Step();
  EXPECT_EQ(Prop(Attack).OutsideValue(), bare + 6);
  EXPECT_FLOAT_EQ(CalcPlayerCE(), bareCE);
  EXPECT_EQ(updates, 1);
}

TEST_F(CombatEffectivenessTest, OnlyCountedPropertiesWeighAndRelatedOnesRaiseThem) {
  EXPECT_EQ(CalcCE({{MoveSpeed, 9}, {pCritDamage, 150}, {PropNameType{99}, 1}}, false), 0);
  EXPECT_EQ(CalcCE({{pCritDamage, 150}}, true), 300);
  EXPECT_EQ(CalcCE({{Attack, 10}, {pAttack, 50}}, false), 30);
}

TEST_F(CombatEffectivenessTest, PiecesAreMeasuredAgainstTheEmptySlot) {
  const auto weapon = Bag().Weapons->At(Worn(EQUIP_TYPE::WEAPON));
  Slots().WeaponSlotStat->SlotLevel = 11;
  Slots().WeaponSlotStat->SlotBreakthroughLevel = 2;
  weapon->MainProps->back()->BreakthroughValue = 100;
  EXPECT_NEAR(CalcWeaponCE(*weapon), 14 * 0.2f + 26.5f * 2, 1e-3f);

  const auto other = Bag().Weapons->Add(7, SamplePlayer::NewWeapon(7));
  EXPECT_FALSE(HasMorePowerfulWeapon(weapon->Id));
  other->InnerProps = other->MainProps;
  EXPECT_TRUE(HasMorePowerfulWeapon(weapon->Id));
  EXPECT_FALSE(HasMorePowerfulWeapon(7) || HasMorePowerfulWeapon(8));

  const auto leg = Bag().Armors->Add(9, SamplePlayer::NewArmor(9, EQUIP_TYPE::LEG));
  leg->SubProps->back()->BaseValue = 99;
  leg->Grade = 2;
  EXPECT_FALSE(HasMorePowerfulArmorToPuton(Worn(EQUIP_TYPE::LEG)));
  Record->PlayerBase->Level = 10;
  EXPECT_TRUE(HasMorePowerfulArmorToPuton(Worn(EQUIP_TYPE::LEG)));
  EXPECT_FALSE(HasMorePowerfulArmorToPuton(Worn(EQUIP_TYPE::ARM)));
}

TEST_F(CombatEffectivenessTest, MainAndSubChipsAreToldApart) {
  const std::vector<int64_t> ids = Bag().BioChips->Keys();
  *Slots().MainBioChipSlots = {ids[0], ids[1]};
  *Slots().SubBioChipSlots = {-1, ids[2]};
  Refresh();
  EXPECT_NEAR(CalcChipCE(*Bag().BioChips->At(ids[0])), 2.5f, 1e-3f);
  EXPECT_NEAR(CalcChipTerminalCE(), 5, 1e-3f);
  EXPECT_NEAR(CalcChipShapeCE(), 2.5f, 1e-3f);
}

}  // namespace
