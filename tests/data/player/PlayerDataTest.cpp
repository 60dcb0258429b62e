#include "app/StartedGameTest.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/player/ActorPartStaticData.h"
#include "data/player/PlayerTalentData.h"
#include "engine/base/system/Random.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "game/progress/equipment/EquipSystem.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using namespace testing;
namespace Server = Internet::Data;

namespace {

constexpr int64_t rifle = 100001, laser = 100002, body = 201001;

Shared<Server::Weapon> ServerWeapon(int64_t id, std::string name) {
  Server::Weapon weapon;
  weapon.Id = id;
  weapon.Name = std::move(name);
  return Share(weapon);
}

Shared<Server::Armor> ServerHelmet(int64_t id) {
  Server::Armor armor;
  armor.Id = id;
  armor.Name = "巡防头盔";
  armor.ArmorType = static_cast<Server::EQUIP_TYPE>(PartType::Headdress);
  return Share(armor);
}

std::vector<int64_t> IdsOf(const auto& items) {
  std::vector<int64_t> ids;
  for (const auto& item : items) ids.push_back(item->ItemID);
  return ids;
}

}  // namespace

using PlayerDataTest = StartedGameTest;

TEST_F(PlayerDataTest, SlotsFollowTheBag) {
  Player().EquipPart(laser);
  Player().EquipPart(42);
  EXPECT_THAT(IdsOf(Player().GetEquipedActorParts(false)), ElementsAre(laser, body, 201002, 201003, 201004));
  EXPECT_EQ(Player().GetActorAnimationName(), "Laser");

  Player().RemoveActorPartFromBag(body);
  EXPECT_THAT(IdsOf(Player().GetEquipedActorParts(true)), ElementsAre(201002, 201003, 201004));
  EXPECT_FALSE(Player().GetEquipedActorPartByType(PartType::Body));
  Player().RemoveActorPartFromBag(body);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("背包中未找到移除的装备物件ID 201001"));

  EXPECT_THROW(Player().AddActorPartToBag(rifle), DuplicateKey);
  EXPECT_THROW(Player().AddActorPartToBag(42), std::out_of_range);
  EXPECT_NE(Player().Bag.GetActorPart(rifle), Hub().ActorPartStaticData->GetActor(rifle));
}

TEST_F(PlayerDataTest, ALentWeaponLeavesWhenTheBattleEnds) {
  const Shared<Server::Weapon>& daily = EquipSystem::Instance().DailyWepaon;
  const int64_t first = Player().AddTempWeaponPartToBag(ServerWeapon(0, "棱光射线"));
  const int64_t second = Player().AddTempWeaponPartToBag(ServerWeapon(0, "落锤火炮"));
  Player().EquipPart(second);
  EXPECT_FALSE(Player().Bag.GetActorPart(first));
  EXPECT_EQ(daily->Id, second);
  EXPECT_EQ(Player().GetEquipedActorPartByType(PartType::Weapon)->NetWeaponInfo(), daily);
  EXPECT_EQ(Player().Bag.GetActorPart(second)->PrefabName, "Weapon_Cannon");

  EXPECT_TRUE(EventManager::QueueEvent(GameEndEvent(true)));
  Step();
  EXPECT_FALSE(Player().Bag.GetActorPart(second));
  EXPECT_FALSE(daily);
  EXPECT_EQ(Player().ActorData.GetPart(PartType::Weapon), rifle);
  EXPECT_FALSE(EventManager::HasLinstener(On<&PlayerBag::OnBattleEndTempActorUninstall>(&Player().Bag)));
}

TEST_F(PlayerDataTest, ABagThatGoesStopsListening) {
  std::make_unique<PlayerData>()->AddTempWeaponPartToBag(ServerWeapon(0, "棱光射线"));
  EXPECT_FALSE(EventManager::QueueEvent(GameEndEvent(true)));
}

TEST_F(PlayerDataTest, ANewIdIsNeitherAnEmptySlotNorInUse) {
  const Shared<ActorPart> owned = Share(ActorPart());
  owned->ItemID = 77;
  Player().AddActorPartToBag(owned);
  std::deque<double> draws{0, -1, rifle, 77, -5};
  Random::Replace([&] {
    const double id = draws.at(0);
    draws.pop_front();
    return (id + 0.5 - INT32_MIN) / UINT32_MAX;
  });
  EXPECT_EQ(StaticDataUtils::GetNewItemID(), -5);
}

TEST_F(PlayerDataTest, ExperienceIsTheServersAndZeroWithoutIt) {
  const Shared<Server::PlayerInfo> record = Share(Server::PlayerInfo());
  const PlayerData& player = Player();
  EXPECT_EQ(player.Exp(), 0);
  PlayerModel::SetIsNet(true);
  PlayerModel::SetServerRecord(record);
  EXPECT_EQ(player.Exp(), 0);
  record->PlayerBag.Ensure().Items.Ensure().Set(1, 5);
  EXPECT_EQ(player.Exp(), 0);
  record->PlayerBag->Items->Set(2, 340);
  EXPECT_EQ(player.Exp(), 340);
}

TEST_F(PlayerDataTest, ChipsAreFoundByTheCellsTheyCover) {
  const Shared<Chip> chip = Share(Chip());
  chip->ItemID = 7;
  Player().Bag.AddChip(chip);
  Player().Bag.MapIDToChipEquipPos = {{8, {{0, 0}}}, {7, {{1, 0}, {1, 1}}}};
  EXPECT_EQ(Player().Bag.GetChipByPos({1, 1}), chip);
  EXPECT_FALSE(Player().Bag.GetChipByPos({0, 0}));
  EXPECT_FALSE(Player().Bag.GetChipByPos({0, 1}));
  EXPECT_THAT(Player().GetEquipChipData(), ElementsAre(chip));
}

TEST_F(PlayerDataTest, TheCatalogueFollowsTheServerAndKeepsTheStartingParts) {
  Server::PlayerInfo info;
  info.PlayerBag.Ensure().Weapons.Ensure() = {{rifle, ServerWeapon(rifle, "落锤火炮")}, {6, ServerWeapon(6, "木棍")}};
  info.PlayerBag->Armors.Ensure().Add(5, ServerHelmet(5));
  Hub().UpdateNetInfo(info);
  const auto& parts = Hub().ActorPartStaticData->StaticActorPartDatas;
  EXPECT_THAT(IdsOf(parts), ElementsAre(5, rifle, 6));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("不存在木棍"));
  EXPECT_EQ(Hub().NewActorPart(5)->PartType, PartType::Headdress);
  EXPECT_EQ(Hub().NewActorPart(rifle)->PrefabName, "Weapon_Rifle");
  EXPECT_FALSE(Hub().NewActorPart(laser));

  Server::ItemAddInfo gain;
  gain.Weapons.Ensure() = {ServerWeapon(8, "木棍")};
  Hub().AddNetInfo(gain);
  Server::ItemRemoveInfo loss;
  loss.Armors.Ensure() = {5, 99};
  Hub().RemoveNetInfo(loss);
  EXPECT_THAT(IdsOf(parts), ElementsAre(rifle, 6, 8));

  EXPECT_THAT(Hub().NewActorPartByIdx(2)->ItemID, Ne(8));
  EXPECT_FALSE(Hub().NewActorPartByIdx(3));
  EXPECT_FALSE(Hub().NewActorPartByIdx(-1));
  info.PlayerBag = Share(Server::PlayerBag());
  Hub().UpdateNetInfo(info);
  EXPECT_FALSE(Hub().RandActorPart());
}

TEST_F(PlayerDataTest, ATableWeaponWithoutAResourceRowIsReported) {
  Vantrel::Data::LocalData().WeaponConfig->GetInfo(laser)->Name = "木棍";
  Hub().Check();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("资源列表中不存在木棍"));
  EXPECT_FALSE(Hub().NewActorPart(laser)->Prefab());
}

TEST(PlayerTalentDataTest, TalentsAreNumberedInAnOrderOfTheirOwn) {
  const PlayerTalentData talents{1, 2, 3, 4, 5, 6, 7, 8, 9};
  std::vector<int> points;
  for (int type = -1; type <= 9; ++type) points.push_back(talents.GetTalentByType(static_cast<TalentType>(type)));
  EXPECT_THAT(points, ElementsAre(-1, 1, 3, 4, 2, 5, 6, 7, 8, 9, -1));
}
