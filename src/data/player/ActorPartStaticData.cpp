#include "data/player/ActorPartStaticData.h"

#include "data/design/DataManager.h"
#include "data/design/UnknownWord.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/EquipTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"
#include "framework/game/values/Cells.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using Vantrel::Data::LocalData;
using Vantrel::Data::Table::UnknownWord;
namespace Server = Internet::Data;

namespace {

// The errors for a part without a resource row.
constexpr std::string_view missingRow = "不存在{0}", missingWeaponRow = "资源列表中不存在{0}", unreported;

Shared<ActorPart> NewPart(int64_t id, const std::string& name, PartType type, std::string_view error) {
  ActorPart part;
  part.ItemID = id;
  part.Name = name;
  part.PartType = type;
  if (const auto resource = LocalData().ResourceConfig->GetInfo(name)) {
    part.PrefabName = resource->ModelName;
  } else if (!error.empty()) {
    Log::Error(error, name);
  }
  return Share(std::move(part));
}

Shared<ActorPart> NewPart(const Server::Armor& armor, std::string_view error) {
  return NewPart(armor.Id, armor.Name.value_or(""), static_cast<PartType>(armor.ArmorType), error);
}

bool HasSlot(const Shared<Server::Armor>& armor) {
  return armor && armor->ArmorType >= Server::EQUIP_TYPE::BODY && armor->ArmorType <= Server::EQUIP_TYPE::HEADDRESS;
}

Shared<ActorPart> NewPart(const Shared<Server::Weapon>& weapon, std::string_view error) {
  const Shared<ActorPart> part = NewPart(weapon->Id, weapon->Name.value_or(""), PartType::Weapon, error);
  part->weaponInfo = weapon;
  return part;
}

}  // namespace

void ActorPartStaticData::Load() {
  InitialStaticActorPartDatas.clear();
  const auto add = [this](const Shared<ActorPart>& part, bool isInitial) {
    part->IsInitialEquip = isInitial;
    if (isInitial) InitialStaticActorPartDatas.push_back(part);
    StaticActorPartDatas.push_back(part);
  };
  const auto& armors = *LocalData().ArmorConfig;
  for (const auto& row : armors) {
    const PartType* const type = GameHelper::MapNameToType().Find(row->Part);
    if (!type) throw UnknownWord(armors, *row, row->Part);
    add(NewPart(row->Id, row->Name, *type, missingRow), armors.IsInitEquipped(row->Id));
  }
  const auto& weapons = *LocalData().WeaponConfig;
  for (const auto& row : weapons) {
    add(NewPart(row->Id, row->Name, PartType::Weapon, missingWeaponRow), weapons.IsInitEquipped(row->Id));
  }
}

void ActorPartStaticData::ReLoad(const Server::PlayerInfo& info) {
  std::vector<Shared<ActorPart>> parts;
  for (const auto& [id, armor] : RecordView(info).Armors()) {
    if (HasSlot(armor)) parts.push_back(NewPart(*armor, missingRow));
  }
  for (const auto& [id, weapon] : RecordView(info).Weapons()) {
    if (weapon) parts.push_back(NewPart(weapon, missingRow));
  }
  StaticActorPartDatas = std::move(parts);
}

void ActorPartStaticData::AddInfo(const Server::ItemAddInfo& info) {
  for (const auto& armor : OrEmpty(info.Armors)) {
    if (HasSlot(armor)) StaticActorPartDatas.push_back(NewPart(*armor, unreported));
  }
  for (const auto& weapon : OrEmpty(info.Weapons)) StaticActorPartDatas.push_back(NewPart(weapon, unreported));
}

void ActorPartStaticData::RemoveInfo(const Server::ItemRemoveInfo& info) {
  for (const auto& ids : {info.Armors, info.Weapons}) {
    for (const int64_t id : OrEmpty(ids)) std::erase(StaticActorPartDatas, GetActor(id));
  }
}

Shared<ActorPart> ActorPartStaticData::GetActor(int64_t id) const {
  for (const auto* parts : {&InitialStaticActorPartDatas, &StaticActorPartDatas}) {
    for (const Shared<ActorPart>& part : *parts) {
      if (part->ItemID == id) return part;
    }
  }
  return nullptr;
}

Dictionary<int64_t, Shared<ActorPart>> ActorPartStaticData::ById() const {
  Dictionary<int64_t, Shared<ActorPart>> byId;
  for (const auto* parts : {&InitialStaticActorPartDatas, &StaticActorPartDatas}) {
    for (const Shared<ActorPart>& part : *parts) byId.TryAdd(part->ItemID, part);
  }
  return byId;
}

Shared<ActorPart> ActorPartStaticData::GetActorByIdx(int idx) const {
  return idx >= 0 && idx < std::ssize(StaticActorPartDatas) ? StaticActorPartDatas[idx] : nullptr;
}

DESCRIBE(ActorPartStaticData) {
  using T = ActorPartStaticData;
  type.Fields<&T::StaticActorPartDatas, &T::InitialStaticActorPartDatas>()
      .Methods<&T::Load, &T::ReLoad, &T::AddInfo, &T::RemoveInfo, &T::GetActor, &T::GetActorByIdx>();
}
