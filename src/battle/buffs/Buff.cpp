/*
 * Creates buffs from their type descriptions and keeps account of what they have added. A class is
 * found through the id in its BuffInfoAttribute, and the new object carries that id. StackingBuff
 * then holds one Holdings for each stack, while StandingBuff has a single one and a Boost, and
 * empties both at any removal. The descriptions at the end also offer each section of the tuning
 * as a property.
 */
#include "battle/buffs/Buff.h"

#include "battle/actors/PlayerActor.h"
#include "battle/buffs/BuffConfig.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace {

const BuffInfoAttribute* InfoOf(const TypeInfo& kind) { return kind.Attributes.Find<BuffInfoAttribute>(); }

// Returns a reference into the config itself, not a copy.
template <auto Member>
auto& Category() {
  return Buff::Config().*Member;
}

}  // namespace

// Classes without the attribute, such as the shared bases, drop out, so InfoOf is never null for
// what is returned.
std::vector<const TypeInfo*> Buff::Kinds() {
  std::vector<const TypeInfo*> kinds = Types::DerivedFrom(StaticType());
  std::erase_if(kinds, [](const TypeInfo* kind) { return !InfoOf(*kind); });
  return kinds;
}

// `kind` must have a BuffInfoAttribute, as the result of InfoOf is used unchecked. The object
// comes as a void pointer, so CastTo finds its Buff part, and the Shared built from both owns the
// whole object through `made`.
Shared<Buff> Buff::Create(const TypeInfo& kind) {
  const std::shared_ptr<void> made = kind.NewShared();
  const Shared<Buff> buff(made, static_cast<Buff*>(kind.CastTo(StaticType(), made.get())));
  buff->ID = InfoOf(kind)->buffID;
  return buff;
}

Shared<Buff> Buff::CreateById(int buffID) {
  for (const TypeInfo* kind : Kinds()) {
    if (InfoOf(*kind)->buffID == buffID) return Create(*kind);
  }
  return nullptr;
}

Ref<PlayerActor> Buff::Player() { return GameHelper::Player(); }

BuffConfig& Buff::Config() { return *StaticDataUtils::Instance()->BuffConfigData; }

bool Buff::ReportIfHeld(std::string_view name) const {
  if (SuperpositionCount > 0) Log::Error("此Buff {" + std::string(name) + "} 不可叠加！ 现已重复获得！");
  return SuperpositionCount > 0;
}

void StackingBuff::OnAdd() {
  const auto stack = std::make_shared<Holdings>();
  Apply(*stack);
  stacks_.push_back(stack);
  SuperpositionCount = std::ssize(stacks_);
}

// Without a player every stack goes, even if only the latest was asked for. Of three stacks, a
// single removal keeps 2. The test for an empty list keeps size() - 1 from wrapping round to a
// huge number.
void StackingBuff::OnRemove(bool isAll) {
  const size_t kept = isAll || !Player() || stacks_.empty() ? 0 : stacks_.size() - 1;
  while (stacks_.size() > kept) {
    // The stack leaves the list and the count before its release, so whatever runs then already
    // sees the new number.
    const std::shared_ptr<Holdings> latest = std::move(stacks_.back());
    stacks_.pop_back();
    SuperpositionCount = std::ssize(stacks_);
    latest->Release();
  }
}

// What held_ keeps, listeners included, goes before the bonus ends, so that none of them can begin
// it again afterwards.
void StandingBuff::OnRemove(bool) {
  SuperpositionCount = 0;
  held_.Release();
  bonus_.End();
}

DESCRIBE(IBuff) { type.Methods<&IBuff::OnAdd, &IBuff::OnRemove>(); }

DESCRIBE(Buff) {
  type.Implements<IBuff>()
      .State<&Buff::ID, &Buff::SuperpositionCount, &Buff::AttackType>()
      .Properties<&Buff::Player>()
      .Property<&Category<&BuffConfig::commonBuff>>("CommonBuff")
      .Property<&Category<&BuffConfig::sprintBuff>>("SprintBuff")
      .Property<&Category<&BuffConfig::rifleBuff>>("RifleBuff")
      .Property<&Category<&BuffConfig::emissionBuff>>("EmissionBuff")
      .Property<&Category<&BuffConfig::artilleryBuff>>("ArtilleryBuff")
      .Property<&Category<&BuffConfig::dropBuff>>("DropBuff")
      .Property<&Category<&BuffConfig::obsoleteBuff>>("ObsoleteConfig")
      .Methods<&Buff::OnAdd, &Buff::OnRemove, &Buff::CreateById>();
}

DESCRIBE(StackingBuff) { type.Inherits<Buff>(); }

DESCRIBE(StandingBuff) { type.Inherits<Buff>(); }
