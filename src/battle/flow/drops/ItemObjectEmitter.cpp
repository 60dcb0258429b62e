#include "battle/flow/drops/ItemObjectEmitter.h"

#include "battle/flow/drops/EmitterSystem.h"
#include "battle/flow/drops/HoleComponent.h"
#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "net/game/messages/equipment/BagMessages.h"

using namespace engine;
using Internet::Data::EQUIP_TYPE;

namespace {

constexpr int ShownAsIcon = 1, ShownAsModel = 2;

bool IsWorn(EQUIP_TYPE slot) {
  return slot == EQUIP_TYPE::BODY || slot == EQUIP_TYPE::ARM || slot == EQUIP_TYPE::LEG ||
         slot == EQUIP_TYPE::HEADDRESS;
}

void EmitItem(ItemObjectEmitter& emitter, int id, int amount, Vector3 origin) {
  const ItemObjectEmitter::Row item = Vantrel::Data::LocalData().ItemConfig->GetInfo(id);
  if (!item) return Log::Error("the item table lacks the dropped item {0}", id);
  if (item->ItemShow != 0 && (item->ShowType == ShownAsIcon || item->ShowType == ShownAsModel))
    emitter.Emitter(item, origin, amount, item->ShowType == ShownAsModel);
}

}  // namespace

// A drop that cannot be shown must not keep the room's door shut, so each is a boundary.
void ItemObjectEmitter::EmitterHandle(Shared<Internet::Data::ItemAddInfo> dropItem, Origin pos, int) {
  const Vector3 origin = pos.value_or(GetTransform().Position());
  for (const auto& armor : OrEmpty(OrEmpty(dropItem).Armors)) {
    if (armor && IsWorn(armor->ArmorType)) Guard([&] { ArmorEmitterSystem(*armor).Emitter(*this, origin, 1); });
  }
  for (const auto& entry : OrEmpty(OrEmpty(dropItem).Items))
    Guard([&] { EmitItem(*this, entry.first, entry.second, origin); });
}

void ItemObjectEmitter::Emitter(Row item, Origin pos, int count, bool isModelDrop) {
  const Vector3 origin = pos.value_or(GetTransform().Position());
  if (isModelDrop) {
    Item3DEmitterSystem(*item).Emitter(*this, origin, count);
  } else {
    Item2DEmitterSystem(*item).Emitter(*this, origin, count);
  }
}

Ref<HoleItem> ItemObjectEmitter::HoleEmitter(Row item, Origin pos, Shared<Hole> hole) {
  const auto pieces = Item2DEmitterSystem(*item).Emitter(*this, pos.value_or(GetTransform().Position()), 1);
  const Ref<HoleItem> pickup = pieces.at(0)->GetOrAddComponent<HoleItem>();
  pickup->hole = std::move(hole);
  return pickup;
}

DESCRIBE(EmitterRandConfig) { type.Fields<&EmitterRandConfig::Min_Value, &EmitterRandConfig::Max_Value>(); }

DESCRIBE(ItemObjectEmitter) {
  using T = ItemObjectEmitter;
  type.Inherits<Component>()
      .Fields<&T::Distance, &T::time, &T::height, &T::ease, &T::RandConfig>()
      .Methods<&T::EmitterHandle, &T::Emitter, &T::HoleEmitter>();
}
