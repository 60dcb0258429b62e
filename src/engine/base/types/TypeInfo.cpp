#include "engine/base/types/TypeInfo.h"

#include <cstring>
#include <utility>

#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Value.h"

namespace engine {
namespace {

// Calls `visit` with the value as the integer type that its kind stands for.
template <class Visitor>
auto AsInteger(Kind kind, void* value, Visitor visit) {
  switch (kind) {
    case Kind::Int8:
      return visit(*static_cast<int8_t*>(value));
    case Kind::UInt8:
      return visit(*static_cast<uint8_t*>(value));
    case Kind::Int16:
      return visit(*static_cast<int16_t*>(value));
    case Kind::UInt16:
      return visit(*static_cast<uint16_t*>(value));
    case Kind::Int32:
      return visit(*static_cast<int32_t*>(value));
    case Kind::UInt32:
      return visit(*static_cast<uint32_t*>(value));
    case Kind::Int64:
      return visit(*static_cast<int64_t*>(value));
    case Kind::UInt64:
      return visit(*static_cast<uint64_t*>(value));
    default:
      throw std::logic_error("not an integer type");
  }
}

template <class T>
bool ParseInto(std::string_view text, void* value) {
  const std::optional<T> parsed = TryParse<T>(text);
  if (parsed) *static_cast<T*>(value) = *parsed;
  return parsed.has_value();
}

}  // namespace

bool TypeInfo::Is(const TypeInfo& other) const {
  return this == &other || std::ranges::find(Ancestors, &other, &BaseInfo::Type) != Ancestors.end();
}

void* TypeInfo::CastTo(const TypeInfo& target, void* object) const {
  if (this == &target || !object) return object;
  for (const BaseInfo& ancestor : Ancestors) {
    if (ancestor.Type == &target) return static_cast<char*>(object) + ancestor.Offset;
  }
  return nullptr;
}

Instance TypeInfo::Resolve(void* object) const {
  return object && MostDerived ? MostDerived(object) : Instance{this, object};
}

Instance TypeInfo::Target(const void* holder) const {
  switch (Kind) {
    case Kind::Ref:
      return Object::StaticType().Resolve(static_cast<const detail::RefData*>(holder)->GetObject());
    case Kind::Pointer:
      return Element->Resolve(*static_cast<void* const*>(holder));
    case Kind::Shared:
    case Kind::Optional:
      return Element->Resolve(Holder->Get(holder));
    default:
      return {};
  }
}

bool TypeInfo::SetRef(void* ref, Object* object) const {
  const Ref<Object> plain = object;
  auto data = std::bit_cast<detail::RefData>(plain);
  if (object) {
    const Instance instance = Object::StaticType().Resolve(object);
    data.Pointer = instance.Type->CastTo(*Element, instance.Address);
    if (!data.Pointer) return false;
  }
  std::memcpy(ref, &data, sizeof data);
  return true;
}

const FieldInfo* TypeInfo::FindField(std::string_view name) const {
  const auto found =
      std::find_if(Fields.rbegin(), Fields.rend(), [&](const auto& field) { return field.Name == name; });
  return found == Fields.rend() ? nullptr : &*found;
}

const FieldInfo* TypeInfo::KeyField() const {
  const auto found = std::ranges::find(Fields, true, &FieldInfo::IsKey);
  return found == Fields.end() ? nullptr : &*found;
}

const MethodInfo* TypeInfo::FindMethod(std::string_view name) const {
  const auto found = std::find_if(Methods.rbegin(), Methods.rend(), [&](const auto& one) { return one.Name == name; });
  return found == Methods.rend() ? nullptr : &*found;
}

const Enumerator* TypeInfo::FindEnumerator(std::string_view name, bool ignoreCase) const {
  auto found = std::ranges::find(Enumerators, name, &Enumerator::Name);
  if (found == Enumerators.end() && ignoreCase) {
    found =
        std::ranges::find_if(Enumerators, [&](const auto& one) { return Text::EqualsIgnoringCase(one.Name, name); });
  }
  return found == Enumerators.end() ? nullptr : &*found;
}

const Enumerator* TypeInfo::FindEnumerator(int32_t number) const {
  const auto found = std::ranges::find(Enumerators, number, &Enumerator::Number);
  return found == Enumerators.end() ? nullptr : &*found;
}

int64_t TypeInfo::LoadInteger(const void* value) const {
  if (Kind == Kind::Enum) {
    int32_t number;
    std::memcpy(&number, value, sizeof number);
    return number;
  }
  return AsInteger(Kind, const_cast<void*>(value), [](auto number) { return static_cast<int64_t>(number); });
}

bool TypeInfo::StoreInteger(void* value, int64_t number) const {
  if (Kind == Kind::Enum) {
    const auto narrow = static_cast<int32_t>(number);
    if (narrow == number) std::memcpy(value, &narrow, sizeof narrow);
    return narrow == number;
  }
  return AsInteger(Kind, value, [number]<class T>(T& target) {
    if (std::in_range<T>(number)) target = static_cast<T>(number);
    return std::in_range<T>(number);
  });
}

bool TypeInfo::Parse(std::string_view text, void* value) const {
  switch (Kind) {
    case Kind::Bool:
      return ParseInto<bool>(text, value);
    case Kind::UInt64:
      return ParseInto<uint64_t>(text, value);
    case Kind::Float:
      return ParseInto<float>(text, value);
    case Kind::Double:
      return ParseInto<double>(text, value);
    case Kind::Text:
      *static_cast<std::string*>(value) = text;
      return true;
    case Kind::Record:
      return FromText && FromText(text, value);
    case Kind::Enum:
      if (const Enumerator* enumerator = FindEnumerator(text, true)) return StoreInteger(value, enumerator->Number);
      break;
    default:
      if (!IsInteger()) return false;
  }
  const std::optional<int64_t> number = TryParse<int64_t>(text);
  return number && StoreInteger(value, *number);
}

std::string TypeInfo::Print(const void* value) const {
  switch (Kind) {
    case Kind::Bool:
      return ToString(*static_cast<const bool*>(value));
    case Kind::UInt64:
      return ToString(*static_cast<const uint64_t*>(value));
    case Kind::Float:
      return ToString(*static_cast<const float*>(value));
    case Kind::Double:
      return ToString(*static_cast<const double*>(value));
    case Kind::Text:
      return *static_cast<const std::string*>(value);
    case Kind::TextView:
      return std::string(*static_cast<const std::string_view*>(value));
    case Kind::Any:
      return static_cast<const Value*>(value)->ToString();
    case Kind::Enum:
      return detail::EnumName(*this, static_cast<int32_t>(LoadInteger(value)));
    case Kind::Ref:
    case Kind::Pointer:
    case Kind::Shared:
    case Kind::Optional: {
      const Instance target = Target(value);
      return target ? target.Type->Print(target.Address) : std::string();
    }
    default:
      return IsInteger() ? ToString(LoadInteger(value)) : ToText ? ToText(value) : FullName;
  }
}

std::string detail::EnumName(const TypeInfo& type, int32_t number) {
  LoadTypes();
  const Enumerator* enumerator = type.FindEnumerator(number);
  return enumerator ? enumerator->Name : ToString(number);
}

Temporary::Temporary(const TypeInfo& type) : type_(type), value_(small_) {
  if (!type.Construct) throw std::invalid_argument("a value of type " + type.FullName + " cannot be made");
  if (type.Size > sizeof small_) {
    large_ = std::make_unique<char[]>(type.Size);
    value_ = large_.get();
  }
  type.Construct(value_);
}

Temporary::~Temporary() {
  if (type_.Destruct) type_.Destruct(value_);
}

}  // namespace engine
