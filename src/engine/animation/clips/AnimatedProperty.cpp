/*
 * Resolves a property's text to a described member once, then reads and writes it as four floats.
 * Parse finds the class, the member and perhaps one part of it; an object without a class stands
 * for "Active". For the other calls, HolderOn supplies the object, and Address turns it into the
 * pointer that the member's accessors expect. Read and Write must be given a holder from HolderOn,
 * because they cast it unchecked.
 */
#include "engine/animation/clips/AnimatedProperty.h"

#include <cstring>

#include "engine/base/math/Color.h"
#include "engine/base/text/Text.h"
#include "engine/scene/Component.h"

namespace engine {
namespace {

constexpr std::pair<std::string_view, const char*> PoseNames[] = {
    {"Position", "LocalPosition"}, {"Rotation", "LocalEulerAngles"}, {"Scale", "LocalScale"}};

template <class... Kinds>
bool IsOneOf(const TypeInfo* type) {
  return ((type == &TypeOf<Kinds>()) || ...);
}

}  // namespace

std::optional<AnimatedProperty> AnimatedProperty::Parse(std::string_view text) {
  AnimatedProperty property;
  if (text == "Active") return property;

  // "Position.y" becomes "Transform.LocalPosition.y". Without a dot, find gives npos and the whole
  // text is compared.
  std::string longForm(text);
  for (const auto& [shortName, member] : PoseNames) {
    if (text.substr(0, text.find('.')) == shortName)
      longForm = Format("Transform.{0}{1}", member, text.substr(shortName.size()));
  }
  const std::vector<std::string> names = Text::Split(longForm, ".");
  if (names.size() < 2 || names.size() > 3) return std::nullopt;
  property.class_ = Types::Find(names[0]);
  if (!property.class_ || !property.class_->Is(TypeOf<Component>())) return std::nullopt;
  if (!property.FindMember(names[1]) || (names.size() == 3 && !property.PickPart(names[2]))) return std::nullopt;
  property.isRotation_ = property.class_ == &TypeOf<Transform>() && names[1].ends_with("EulerAngles");
  return property;
}

bool AnimatedProperty::FindMember(std::string_view name) {
  // Read-only fields are passed over. A property with a setter, looked up afterwards, takes
  // precedence over a field of that name.
  for (const auto* fields : {&class_->Fields, &class_->State}) {
    const auto field = std::ranges::find(*fields, name, &FieldInfo::Name);
    if (field == fields->end() || field->IsReadOnly) continue;
    field_ = &*field;
    type_ = field->Type;
    if (field->Setter) setter_ = &*field->Setter;
  }
  const auto property = std::ranges::find(class_->Properties, name, &PropertyInfo::Name);
  if (property != class_->Properties.end() && property->Setter) {
    getter_ = &property->Getter;
    setter_ = &*property->Setter;
    type_ = getter_->Result;
  }
  // Write passes a pointer to one value of type_ and takes no result, so a setter of any other
  // shape is refused.
  if (setter_ && (setter_->Result || setter_->Parameters.size() != 1 || setter_->Parameters[0].Type != type_))
    return false;
  // When no member was found, type_ is still null and matches none of these. A type added here
  // must fit into Numbers, since Read copies its bytes there.
  return IsOneOf<float, int32_t, bool, Vector2, Vector3, Vector4, Color>(type_);
}

bool AnimatedProperty::PickPart(std::string_view name) {
  // The byte offset becomes an index into Numbers: a part 8 bytes in is number 2.
  if (const FieldInfo* part = type_->FindField(name)) part_ = part->Offset / sizeof(float);
  return part_.has_value();
}

Ref<Object> AnimatedProperty::HolderOn(SceneObject& object) const {
  if (!class_) return object;
  // Searches this object alone, and finds the component even when it is inactive.
  return object.FindFirst({.Where = detail::Reach::Self, .WithInactive = Inactive::Include, .Type = class_});
}

void* AnimatedProperty::Address(Object& holder) const {
  // Goes by way of the object's actual type, because the class_ part of it may lie at another
  // address than its Object part.
  const Instance whole = Object::StaticType().Resolve(&holder);
  return whole.Type->CastTo(*class_, whole.Address);
}

AnimatedProperty::Numbers AnimatedProperty::Read(Object& holder) const {
  if (!class_) return {static_cast<float>(static_cast<SceneObject&>(holder).ActiveSelf())};
  // Zeroed, because a bool fills only one byte of the first float and the test below looks at all
  // four.
  Numbers numbers{};
  if (getter_) {
    getter_->Invoke(Address(holder), nullptr, &numbers);
  } else {
    std::memcpy(&numbers, field_->At(Address(holder)), type_->Size);
  }
  if (type_->Kind == Kind::Bool) return {std::bit_cast<int32_t>(numbers[0]) ? 1.0f : 0.0f};
  if (type_->Kind == Kind::Int32) return {static_cast<float>(std::bit_cast<int32_t>(numbers[0]))};
  return numbers;
}

// Stores the whole member and ignores part_, so the caller has to fill the other parts with their
// present values.
void AnimatedProperty::Write(Object& holder, Numbers numbers) const {
  bool on = numbers[0] >= 0.5f;
  if (!class_) return static_cast<SceneObject&>(holder).SetActive(on);
  int32_t whole = RoundHalfUp(numbers[0]);
  // Points at the form that type_ needs: the floats as they are, the switch or the rounded
  // integer.
  void* value = &numbers;
  if (type_->Kind == Kind::Bool) value = &on;
  if (type_->Kind == Kind::Int32) value = &whole;
  if (!setter_) return type_->Assign(field_->At(Address(holder)), value);
  setter_->Invoke(Address(holder), &value, nullptr);
}

}  // namespace engine
