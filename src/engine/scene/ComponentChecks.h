#pragma once
#include <cmath>
#include <string_view>

#include "engine/base/math/Vector.h"
#include "engine/scene/Component.h"

// What components check before they take a call.
namespace engine {

// Enabled on an active object. Unlike IsActiveAndEnabled it holds from the start of the object's activation, so also
// for the hooks of the components that are woken first.
inline bool IsSwitchedOn(const Component& component) {
  return component.Enabled() && component.OwnerIfAny() && component.Owner().ActiveInHierarchy();
}

// Gives `isSound`, and logs an error when it is false: if (Accepts(*this, IsSize(mass), "mass")) mass_ = mass;
bool Accepts(const Component& component, bool isSound, std::string_view what);

inline bool IsFinite(Vector2 vector) { return std::isfinite(vector.x) && std::isfinite(vector.y); }
// Finite, and not below 0.
inline bool IsSize(float size) { return size >= 0 && std::isfinite(size); }
inline bool IsSize(Vector2 size) { return IsSize(size.x) && IsSize(size.y); }
inline bool IsSize(Vector3 size) { return IsSize(size.XY()) && IsSize(size.z); }

}  // namespace engine
