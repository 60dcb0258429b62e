#pragma once
#include <array>

#include "engine/base/types/TypeInfo.h"

namespace engine {

class SceneObject;

// What a track moves: "Position", "Rotation" (degrees) or "Scale", all local; "Active"; or "Class.Member" for a
// component's described float, int, bool, vector or colour. A last name picks one part ("Position.y", "Image.Color.a");
// without it all parts get the value. A switch is on from 0.5.
class AnimatedProperty {
 public:
  using Numbers = std::array<float, 4>;

  static std::optional<AnimatedProperty> Parse(std::string_view text);

  // The object that has the property, or none.
  Ref<Object> HolderOn(SceneObject& object) const;
  Numbers Read(Object& holder) const;
  void Write(Object& holder, Numbers numbers) const;

  bool Covers(size_t part) const { return !part_ || part == part_; }
  bool IsRotation() const { return isRotation_; }
  // Whichever parts the two mean.
  bool IsSameMember(const AnimatedProperty& other) const { return field_ == other.field_ && getter_ == other.getter_; }

 private:
  bool FindMember(std::string_view name);
  bool PickPart(std::string_view name);
  void* Address(Object& holder) const;

  const TypeInfo* class_ = nullptr;  // none for "Active"
  const TypeInfo* type_ = nullptr;
  const FieldInfo* field_ = nullptr;
  const MethodInfo *getter_ = nullptr, *setter_ = nullptr;
  std::optional<size_t> part_;
  bool isRotation_ = false;
};

}  // namespace engine
