/*
 * Parks removed effects so that they can be used again: QueuePool takes the effect's changes back
 * and stores it, and Take hands out a parked one of the wanted kind, or null.
 */
#include "battle/buffs/BuffEffectPool.h"

#include "battle/buffs/BuffEffectBase.h"
#include "engine/base/types/Describe.h"

using namespace engine;

void BuffEffectPool::QueuePool(Shared<BuffEffectBase> effect) {
  effect->RemoveEffect();
  // An effect may be queued twice; a second entry would let two calls of Take hand out the same
  // object.
  if (std::find(parked_.begin(), parked_.end(), effect) == parked_.end()) parked_.push_back(std::move(effect));
}

Shared<BuffEffectBase> BuffEffectPool::Take(const TypeInfo& kind) {
  const auto found = std::ranges::find_if(parked_, [&](const auto& effect) { return effect->GetType().Is(kind); });
  if (found == parked_.end()) return nullptr;
  const Shared<BuffEffectBase> effect = *found;
  parked_.erase(found);
  return effect;
}

DESCRIBE(BuffEffectPool) { type.Methods<&BuffEffectPool::QueuePool, &BuffEffectPool::ResetPool>(); }
