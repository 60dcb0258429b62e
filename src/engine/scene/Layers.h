#pragma once
#include <optional>
#include <string>

#include "engine/base/types/Described.h"

namespace engine {

// Up to 32 named layers. A name gets its number when it is first used; "Default" is 0.
namespace Layers {

inline constexpr int Count = 32;

// Throws std::length_error when all numbers are taken.
int IndexOf(std::string_view name);
// Empty for a number that has no name.
std::string NameOf(int layer);

}  // namespace Layers

// A set of layers. Content writes "Collider, Bullets", or "~Bullets" for all but those.
struct LayerMask {
  uint32_t Bits = ~0u;

  static const LayerMask All, Nothing;

  static LayerMask Of(std::initializer_list<std::string_view> names);
  static std::optional<LayerMask> TryParse(std::string_view text);

  bool Contains(int layer) const { return layer >= 0 && layer < Layers::Count && (Bits >> layer & 1); }
  LayerMask operator~() const { return {~Bits}; }
  LayerMask operator|(LayerMask other) const { return {Bits | other.Bits}; }
  bool operator==(const LayerMask&) const = default;

  DESCRIBED(LayerMask)
};
inline constexpr LayerMask LayerMask::All{~0u}, LayerMask::Nothing{0};

}  // namespace engine
