#pragma once
#include <stdexcept>

#include "engine/base/types/TypeOf.h"

namespace engine {

struct InvalidCast : std::runtime_error {
  InvalidCast(const TypeInfo* from, const TypeInfo& to);
};

// Any one value, or none. Types count exactly: a 64-bit id is not an int. Only references follow their object's class.
class Value {
 public:
  Value() = default;
  Value(std::nullptr_t) {}
  Value(const char* text) : Value(std::string(text)) {}
  Value(std::string_view text) : Value(std::string(text)) {}

  template <class T>
  requires(std::is_class_v<T> || std::is_arithmetic_v<T> || std::is_enum_v<T>) &&
      (!std::same_as<T, Value>)&&(!std::is_base_of_v<Object, T>)Value(T value)
      : type_(&Held<T>()),
  data_(std::make_shared<T>(std::move(value))) {}

  template <std::derived_from<Object> T>
  Value(T* object) : Value(Ref<T>(object)) {}

  // A copy of a value whose type is known only at run time.
  static Value Copy(const TypeInfo& type, const void* value);
  // Takes a value over without copying it.
  static Value Adopt(const TypeInfo& type, std::shared_ptr<void> value);

  // Also true of an empty reference and of a Ref whose object is gone.
  bool IsNone() const;
  const TypeInfo* Type() const { return type_; }
  const void* Data() const { return data_.get(); }

  // The value when it is exactly a T.
  template <class T>
  const T* Find() const {
    return type_ == &Held<T>() ? static_cast<const T*>(data_.get()) : nullptr;
  }
  template <class T>
  std::optional<T> TryAs() const {
    T value{};
    return AssignTo(Held<T>(), &value) ? std::optional<T>(std::move(value)) : std::nullopt;
  }
  template <class T>
  bool Is() const {
    return !IsNone() && TryAs<T>().has_value();
  }
  // Throws InvalidCast. None is any reference's, any optional's and a function's empty value.
  template <class T>
  T As() const {
    T value{};
    if (!AssignTo(Held<T>(), &value)) throw InvalidCast(type_, Held<T>());
    return value;
  }

  bool AssignTo(const TypeInfo& type, void* target) const;
  // As AssignTo, but numbers and enumerations also convert where nothing but a float's precision is lost.
  bool ConvertTo(const TypeInfo& type, void* target) const;
  // The record that this value is or points to.
  Instance Target() const;
  std::string ToString() const;

 private:
  template <class T>
  static const TypeInfo& Held() {
    detail::LoadTypes();
    return detail::HeldType<T>();
  }

  const TypeInfo* type_ = nullptr;
  std::shared_ptr<void> data_;
};

// A screen's or a call's arguments.
using Args = std::vector<Value>;

// Whether `Call` would take these arguments.
bool Accepts(const MethodInfo& method, std::span<const Value> arguments);
// Calls a described method; `self` points to an object of the class that lists it. Throws when the arguments don't fit.
Value Call(const MethodInfo& method, void* self, std::span<const Value> arguments);
// The method of that name that takes these arguments, the most derived class's first.
const MethodInfo* FindMethod(const TypeInfo& type, std::string_view name, std::span<const Value> arguments);
// Calls an object's method by name, with the argument when the method takes one. False when there is no such method.
bool CallByName(Object& target, std::string_view name, const Value& argument = {});

}  // namespace engine
