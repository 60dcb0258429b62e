/*
 * Records what happens to a set of actors, partly from events and partly by polling. Hits and
 * deaths arrive through listeners set up in the constructor, while shield, health, push and
 * flashing are read by Look(). Total() and the counts are worked out afresh from the victims on
 * each call.
 */
#include "Tally.h"

#include "battle/actors/AIActor.h"
#include "engine/render/materials/Material.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/looks/SolidTransparentCtrl.h"

using namespace engine;

namespace {

bool IsFlashing(Actor& actor) {
  return std::ranges::any_of(actor.GetComponentsInChildren<SolidTransparentCtrl>(), [](const auto& coat) {
    return coat->instanceMat && coat->instanceMat->MainColor().a > 0;
  });
}

}  // namespace

Tally::Tally(const std::vector<Ref<Actor>>& actors, std::optional<AttackType> kind) {
  for (const Ref<Actor>& actor : actors) {
    victims_.push_back({actor, actor->GetTransform().Position(), actor->ShieldValue(), actor->BattleProperty.HP});
  }
  // The handlers keep the address of this tally, so it must stay where it was built.
  held_.Listen<FixDamageEvent>([this, kind](const FixDamageEvent& hit) {
    for (Victim& victim : victims_) victim.Hits += victim.Actor == hit.Actor && (!kind || hit.AttackType == *kind);
  });
  held_.Listen<AIActorDeadEvent>([this](const AIActorDeadEvent& death) {
    // Deaths marked IsClear are not counted.
    for (Victim& victim : victims_) victim.HasDied |= !death.IsClear && victim.Actor == Ref<Actor>(death.actor);
  });
}

void Tally::Look() {
  for (Victim& victim : victims_) {
    // A victim that is gone keeps its last figures.
    if (!victim.Actor) continue;
    Actor& actor = *victim.Actor;
    const float shield = actor.ShieldValue(), hp = actor.BattleProperty.HP;
    // Only drops add up, and a refill does not offset them: a shield going 20, 5, 20, 10 has lost
    // 25.
    victim.ShieldLost += std::max(std::exchange(victim.Shield, shield) - shield, 0.0f);
    victim.HpLost += std::max(std::exchange(victim.Hp, hp) - hp, 0.0f);
    // The farthest distance from the start, with height ignored.
    victim.Push = std::max(victim.Push, Distance(victim.Start.WithY(0), actor.GetTransform().Position().WithY(0)));
    victim.HasFlashed |= IsFlashing(actor);
    // Set once, at the first victim seen without health.
    if (hp <= 0 && !spared_) spared_ = Untouched();
  }
}

Tally::Victim Tally::Total() const {
  Victim total;
  total.HasFlashed = std::ranges::all_of(victims_, &Victim::HasFlashed);
  for (const Victim& victim : victims_) {
    total.Hits += victim.Hits;
    total.ShieldLost += victim.ShieldLost;
    total.HpLost += victim.HpLost;
    total.Push = std::max(total.Push, victim.Push);
  }
  return total;
}

int Tally::Deaths() const { return static_cast<int>(std::ranges::count(victims_, true, &Victim::HasDied)); }
int Tally::Untouched() const { return static_cast<int>(std::ranges::count(victims_, 0, &Victim::Hits)); }

std::string Tally::ToString() const {
  const Victim total = Total();
  return Format("{0} hits, {1}, pushed {2:F2}, shield -{3:F0}, HP -{4:F0}, {5} of {6} dead", total.Hits,
                total.HasFlashed ? "flashed" : "no flash", total.Push, total.ShieldLost, total.HpLost, Deaths(),
                victims_.size());
}
