/*
 * Decides which proxies may meet, by layer, kind, owner and ignored pair; the two setters return
 * whether they changed anything.
 */
#include "engine/physics/world/PairFilter.h"

namespace engine::physics {

bool PairFilter::IgnoreLayers(int layer, int otherLayer, bool ignore) {
  if (ignoredLayers_[layer].Contains(otherLayer) == ignore) return false;
  ignoredLayers_[layer].Bits ^= 1u << otherLayer;
  // CanMeet looks up one direction only, so both are kept equal. For a layer with itself, a second
  // flip would undo the first.
  if (layer != otherLayer) ignoredLayers_[otherLayer].Bits ^= 1u << layer;
  return true;
}

bool PairFilter::IgnorePair(const Collider& a, const Collider& b, bool ignore) {
  std::erase_if(ignoredPairs_, [](const Pair& pair) { return !pair.first || !pair.second; });
  return ignore ? ignoredPairs_.insert(PairOf(a, b)).second : ignoredPairs_.erase(PairOf(a, b)) > 0;
}

bool PairFilter::CanMeet(const Proxy& a, const Proxy& b) const {
  if (ignoredLayers_[a.Layer].Contains(b.Layer)) return false;
  if (!a.IsTrigger && !b.IsTrigger && !a.IsDynamic && !b.IsDynamic) return false;
  if (&a.Owner == &b.Owner || (a.Body && a.Body == b.Body)) return false;
  return ignoredPairs_.empty() || !IsPairIgnored(a.Source, b.Source);
}

}  // namespace engine::physics
