#include "battle/weapons/Summoned.h"

#include "engine/base/types/Describe.h"

using namespace engine;

void Summoned::Init(int masterId) { MasterId = masterId; }
void Summoned::TriggerAction(Callback<> onEnd) { onEnd(); }

bool Summoned::OnMasterDead() {
  if (isMasterDeadRemove) OnRemove();
  return isMasterDeadRemove;
}

void Summoned::OnRemove() {
  if (!IsAlive() || !OwnerIfAny()) return;
  SummonedSystem::Instance().RemoveSummoned(MasterId, this);
  Owner().Destroy();
}

void SummonedSystem::AddSummoned(int masterId, Ref<Summoned> summoned) {
  // The system outlives the battle: forget the masters whose summons went with their room.
  for (const int id : MapMasterIDtoSummoned.Keys()) {
    const auto exists = [](const Ref<Summoned>& known) { return bool(known); };
    if (std::ranges::none_of(MapMasterIDtoSummoned.At(id), exists)) MapMasterIDtoSummoned.Remove(id);
  }
  MapMasterIDtoSummoned[masterId].push_back(summoned);
  summoned->Init(masterId);
}

void SummonedSystem::RemoveSummoned(int masterId, Ref<Summoned> summoned) {
  if (std::vector<Ref<Summoned>>* summons = MapMasterIDtoSummoned.Find(masterId)) std::erase(*summons, summoned);
}

void SummonedSystem::RemoveFromMaster(int masterId) {
  bool anyWent = false;
  for (const Ref<Summoned>& summoned : MapMasterIDtoSummoned.ValueOr(masterId)) {
    if (summoned && summoned->OnMasterDead()) anyWent = true;
  }
  if (anyWent) MapMasterIDtoSummoned.Remove(masterId);
}

std::vector<Ref<Summoned>> SummonedSystem::GetSummonedsByName(int masterId, const std::string& name) const {
  std::vector<Ref<Summoned>> found = MapMasterIDtoSummoned.ValueOr(masterId);
  std::erase_if(found, [&](const Ref<Summoned>& summoned) {
    return !summoned || summoned->Owner().Name().find(name) == std::string::npos;
  });
  return found;
}

void SummonedSystem::TriggerActionWithName(int masterId, const std::string& name) {
  for (const Ref<Summoned>& summoned : GetSummonedsByName(masterId, name)) {
    if (summoned) summoned->TriggerAction(nullptr);
  }
}

void SummonedSystem::CheckAutoTrigger(int masterId, const std::string& name, int maxCount) {
  const std::vector<Ref<Summoned>> summons = GetSummonedsByName(masterId, name);
  if (summons.empty() || std::ssize(summons) <= maxCount) return;
  Log::Info("自动触发召唤物{0}！", name);
  summons.front()->TriggerAction(nullptr);
}

DESCRIBE(Summoned) {
  using T = Summoned;
  type.Inherits<Product>()
      .Implements<ISummoned>()
      .Fields<&T::isMasterDeadRemove>()
      .State<&T::MasterId>()
      .Methods<Overload<void(int), T>(&T::Init), &T::TriggerAction, &T::OnMasterDead>();
}

DESCRIBE(SummonedSystem) {
  using T = SummonedSystem;
  type.State<&T::MapMasterIDtoSummoned>()
      .Methods<&T::AddSummoned, &T::RemoveSummoned, &T::RemoveFromMaster, &T::GetSummonedsByName,
               &T::TriggerActionWithName, &T::CheckAutoTrigger>();
}
