#include "game/progress/equipment/WeaponQueries.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/messages/equipment/WeaponMessages.h"

using namespace engine;
using namespace Vantrel::Data::Model;
using Internet::Data::Weapon;
using Vantrel::Data::LocalData;

namespace GameDataHelper {
namespace {

// Counting from 1.
std::string NameAt(std::initializer_list<const char*> names, int number) {
  return number >= 1 && number <= std::ssize(names) ? names.begin()[number - 1] : "";
}

std::optional<ItemCost> StarCost(int weaponId, int star, int starLevel) {
  const std::string text = GetWeaponStarData(weaponId, star, starLevel)->costText;
  return Text::Contains(text, ":") ? std::optional(ItemCost::Parse(text)) : std::nullopt;
}

}  // namespace

std::string GetWeaponTypeName(Internet::Data::WEAPON_TYPE type) {
  return NameAt({"突击步枪", "激光枪", "", "喷射器", "火炮"}, static_cast<int>(type));
}

std::string GetSkillTypeNameByTypeId(int skillType) { return NameAt({"主动技能", "蓄力技能", "被动技能"}, skillType); }

bool HaveWeapon(int weaponCode) {
  return std::ranges::any_of(RecordView::Current().Weapons(),
                             [&](const auto& entry) { return entry.second && entry.second->Code == weaponCode; });
}

// The price only asks for the next level's row, but this also for as many rows as levels.
bool CanWeaponSlotUpgrade() {
  constexpr auto Slot = Internet::Data::EQUIP_TYPE::WEAPON;
  const auto levels = RecordView::Current().LevelsOf(Slot);
  if (!PlayerModel::IsNet() || !levels || levels->Level >= LocalData().WeaponUpConfig->Count()) return false;
  const UpgradeRules rules = UpgradeRules::Current();
  return rules.CanPay(rules.SlotPrice(Slot));
}

bool CanWeaponStarUpgrade(int64_t weaponId) {
  const UpgradeRules rules = UpgradeRules::Current();
  const Shared<Weapon> weapon = RecordView::Current().Weapons().ValueOr(weaponId);
  return weapon && rules.CanPay(rules.StarPrice(*weapon));
}

Shared<WeaponStarData> GetWeaponStarData(int weaponId, int star, int starLevel) {
  return UpgradeRules::Current().StarStep(weaponId, star, starLevel);
}

Shared<WeaponStarData> GetNextLevelWeaponStarData(int weaponId, int star, int starLevel) {
  return UpgradeRules::Current().NextStarStep(weaponId, star, starLevel);
}

std::vector<Shared<WeaponStarData>> GetAllWeaponStarData(int weaponId) {
  return LocalData().WeaponStarConfig->FindAll([&](const WeaponStarData& row) { return row.weaponId == weaponId; });
}

int GetWeaponStarReqLevel(int star, int starLevel) { return UpgradeRules::Current().StarReqLevel(star, starLevel); }

Shared<ItemData> GetWeaponStarExpendItem(int weaponId, int star, int starLevel) {
  const std::optional<ItemCost> cost = StarCost(weaponId, star, starLevel);
  return cost ? LocalData().ItemConfig->GetInfo(cost->ItemId) : nullptr;
}

int GetWeaponStarExpendItemNum(int weaponId, int star, int starLevel) {
  const std::optional<ItemCost> cost = StarCost(weaponId, star, starLevel);
  return cost ? cost->Count : -1;
}

std::string GetSkillTypeNameBySkillId(int skillId) {
  return GetSkillTypeNameByTypeId(OrEmpty(LocalData().SkillConfig->GetInfo(skillId)).type);
}

int GetSkillLevelBySkillId(int skillId) {
  const Shared<SkillData> row = LocalData().SkillConfig->GetInfo(skillId);
  return row ? row->level : -1;
}

std::vector<SkillIdLevel> GetWeaponSkillList(const Weapon& weaponData) {
  std::vector<SkillIdLevel> skills;
  for (const auto& [kind, skill] : OrEmpty(weaponData.Skills)) {
    if (skill) skills.push_back({skill->Id, GetSkillLevelBySkillId(skill->Id)});
  }
  return skills;
}

std::vector<Shared<SkillData>> GetSameMainIdSkills(int skillId) {
  return LocalData().SkillConfig->FindAll([&](const SkillData& row) { return row.id / 10 == skillId / 10; });
}

DESCRIBE_NAMESPACE(GameDataHelper) {
  type.Methods<&GetWeaponTypeName, &GetSkillTypeNameByTypeId, &HaveWeapon, &CanWeaponSlotUpgrade, &CanWeaponStarUpgrade,
               &GetMaxWeaponStar, &GetLevelNumOfWeaponStar, &GetWeaponStarData, &GetNextLevelWeaponStarData,
               &GetAllWeaponStarData, &GetWeaponStarReqLevel, &GetWeaponStarExpendItem, &GetWeaponStarExpendItemNum,
               &GetSkillTypeNameBySkillId, &GetSkillLevelBySkillId, &GetWeaponSkillList, &GetSameMainIdSkills>();
}

}  // namespace GameDataHelper

DESCRIBE(SkillIdLevel) { type.Fields<&SkillIdLevel::id, &SkillIdLevel::level>(); }
