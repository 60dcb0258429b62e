#include "battle/flow/drops/HoleComponent.h"

#include <map>

#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/drops/ItemObjectEmitter.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using BattleUtils::BattleMgr;

namespace {

constexpr float RoomEntryDelay = 0.3f;

Hole::Row RowOf(int itemId) {
  const Hole::Row row = Vantrel::Data::LocalData().ItemConfig->GetInfo(itemId);
  if (!row) throw std::invalid_argument(Format("there is no item {0} for a timed pickup", itemId));
  return row;
}

}  // namespace

Hole::Hole(Row data, float cd, UseAction action, Value self)
    : Data(std::move(data)), Action(std::move(action)), Self(std::move(self)), CD(cd), CDtemp(cd) {}

void Hole::Reset() {
  CDtemp = 0;
  bHave = false;
}

void Hole::Clear() {
  bHave = true;
  CDtemp = CD;
}

void HoleItem::OnWake() { held_.Listen(On<&HoleItem::Kill>(this)); }

void HoleItem::OnFrame() {
  timer += Time::Delta();
  if (LifeTime > 0 && timer >= LifeTime) OnRemove();
}

void HoleItem::OnRemove() {
  timer = 0;
  if (hole) hole->bHave = false;
  Owner().Destroy();
}

void HoleItem::TakeEffect() {
  if (!hole) return;
  hole->bHave = false;
  hole->Action(hole->Self);
}

void HoleComponent::OnWake() {
  held_.Listen<EnterRoomEvent>(
      [this](const EnterRoomEvent&) { GameHelper::Wait(RoomEntryDelay, On<&HoleComponent::ResetAllHole>(this)); });
  held_.Listen<RoomClearEvent>([this](const RoomClearEvent&) { ClearAllHole(); });
}

void HoleComponent::OnDestroy() {
  Holder::OnDestroy();
  holeList.clear();
}

void HoleComponent::OnFrame() {
  if (holeList.empty() || !BattleMgr || !BattleMgr->CurRoomCtrl || !GameHelper::Player()) return;
  for (const Shared<Hole>& hole : holeList) {
    if (hole->bHave || (hole->CDtemp -= Time::Delta()) > 0) continue;
    hole->Clear();
    UpdateOneHole(hole);
  }
}

void HoleComponent::AddOneHole(int itemId, float cd, Hole::UseAction action, Value self) {
  holeList.push_back(Share(Hole(RowOf(itemId), cd, std::move(action), std::move(self))));
}

Shared<Hole> HoleComponent::SetOneHole(int itemId, Hole::UseAction action, Value self) const {
  return Share(Hole(RowOf(itemId), 0, std::move(action), std::move(self)));
}

Shared<Hole> HoleComponent::GetOneHole(int itemId) const {
  const auto found = std::ranges::find(holeList, itemId, [](const Shared<Hole>& hole) { return hole->Data->ItemID; });
  return found == holeList.end() ? nullptr : *found;
}

void HoleComponent::RemoveOneHole(int itemId) { std::erase(holeList, GetOneHole(itemId)); }

void HoleComponent::ChangeHoleQuality(int itemId, const std::string& quality) {
  if (const Shared<Hole> hole = GetOneHole(itemId)) hole->Data->ItemQuality = quality;
}

void HoleComponent::ClearAllHole() { std::ranges::for_each(holeList, &Hole::Clear); }
void HoleComponent::ResetAllHole() { std::ranges::for_each(holeList, &Hole::Reset); }

Ref<HoleItem> HoleComponent::UpdateOneHole(Shared<Hole> hole) {
  return BattleUtils::ActorMgr->dropEmitter->HoleEmitter(hole->Data, GetHolePos(randomCount, offce), hole);
}

Vector3 HoleComponent::GetHolePos(int count, float margin) const {
  const Vector2 player = GameHelper::Player()->GetTransform().Position().XZ();
  std::map<float, Vector3> byDistance;
  for (int drawn = 0; drawn < std::max(count, 1); ++drawn) {
    const Vector3 place = BattleMgr->CurRoomCtrl->GetPosOnMap(margin);
    byDistance[Distance(place.XZ(), player)] = place;
  }
  return std::next(byDistance.begin(), byDistance.size() > 1)->second;
}

DESCRIBE(Hole) {
  type.State<&Hole::Data, &Hole::Action, &Hole::Self, &Hole::CD, &Hole::CDtemp, &Hole::bHave>()
      .Constructor<Row, float, UseAction, Value>()
      .Methods<&Hole::Reset, &Hole::Clear>();
}

DESCRIBE(HoleItem) {
  using T = HoleItem;
  type.Inherits<Component>()
      .Implements<InsideItem>()
      .Fields<&T::LifeTime>()
      .State<&T::hole, &T::timer>()
      .Methods<&T::SetLifeTime, &T::OnRemove, &T::Kill>();
}

DESCRIBE(HoleComponent) {
  using T = HoleComponent;
  type.Inherits<Component>()
      .Fields<&T::randomCount, &T::offce>()
      .State<&T::holeList>()
      .Methods<&T::AddOneHole, &T::SetOneHole, &T::RemoveOneHole, &T::ChangeHoleQuality, &T::GetOneHole, &T::GetAllHole,
               &T::ClearAllHole, &T::ResetAllHole, &T::UpdateOneHole, &T::GetHolePos>();
}
