#pragma once
// What the host holds of a script's values. All of it belongs to the main thread, but may be dropped on any.
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/types/Value.h"

namespace engine {

class LuaError : public std::runtime_error, public Traced {
 public:
  explicit LuaError(const std::string& message, std::string trace = {})
      : std::runtime_error(message), trace_(std::move(trace)) {}
  std::string Trace() const override { return trace_; }

 private:
  std::string trace_;
};

namespace lua {

// A value on its way in or out. Numbers need no description, which keeps the commonest calls short.
struct Slot {
  engine::Kind Kind;
  const TypeInfo* Type;
  void* Address;
};

template <class T>
Slot SlotOf(const T& value) {
  void* address = const_cast<T*>(&value);
  if constexpr (std::same_as<T, float>) {
    return {Kind::Float, nullptr, address};
  } else if constexpr (std::same_as<T, int32_t>) {
    return {Kind::Int32, nullptr, address};
  } else {
    detail::LoadTypes();
    const TypeInfo& type = detail::HeldType<T>();
    return {type.Kind, &type, address};
  }
}

// Lets a literal stand for a text, and nullptr for nil.
template <class T>
const T& Passable(const T& value) {
  return value;
}
template <size_t N>
std::string_view Passable(const char (&text)[N]) {
  return text;
}
inline Value Passable(std::nullptr_t) { return {}; }

// Keeps a value of the interpreter alive.
struct Anchor;

}  // namespace lua

class LuaFunction {
 public:
  LuaFunction() = default;
  explicit LuaFunction(std::shared_ptr<const lua::Anchor> anchor) : anchor_(std::move(anchor)) {}

  explicit operator bool() const { return anchor_ != nullptr; }
  bool operator==(const LuaFunction& other) const;

  // Takes whatever has a description. Throws LuaError when the script fails or its result is no R. An empty function
  // does nothing and gives R's default.
  template <class R = void, class... Arguments>
  R Call(const Arguments&... arguments) const {
    if constexpr (std::is_void_v<R>) {
      CallWith({lua::SlotOf(lua::Passable(arguments))...}, nullptr);
    } else {
      R result{};
      const lua::Slot slot = lua::SlotOf(result);
      CallWith({lua::SlotOf(lua::Passable(arguments))...}, &slot);
      return result;
    }
  }
  // With any number of arguments and results.
  Args CallUntyped(std::span<const Value> arguments) const;

  const lua::Anchor* GetAnchor() const { return anchor_.get(); }

 private:
  void CallWith(std::initializer_list<lua::Slot> arguments, const lua::Slot* result) const;

  std::shared_ptr<const lua::Anchor> anchor_;

  DESCRIBED(LuaFunction)
};

// Using an empty one throws LuaError.
class LuaTable {
 public:
  LuaTable() = default;
  explicit LuaTable(std::shared_ptr<const lua::Anchor> anchor) : anchor_(std::move(anchor)) {}

  explicit operator bool() const { return anchor_ != nullptr; }
  bool operator==(const LuaTable& other) const;

  // As a script reads and writes, through metatables. Nil is T's default; anything else that is no T throws LuaError.
  template <class T = Value, class Key>
  T Get(const Key& key) const {
    T value{};
    Fetch(lua::SlotOf(lua::Passable(key)), lua::SlotOf(value));
    return value;
  }
  template <class Key, class T>
  void Set(const Key& key, const T& value) const {
    Store(lua::SlotOf(lua::Passable(key)), lua::SlotOf(lua::Passable(value)));
  }
  // The same for a value whose type is known only at run time. False for nil.
  bool GetInto(std::string_view key, const TypeInfo& type, void* value) const;
  void SetFrom(std::string_view key, const TypeInfo& type, const void* value) const;

  // Empty when the entry is no function, so `table.FindFunction("OnHit").Call(3)` skips a missing one silently.
  LuaFunction FindFunction(std::string_view name) const;
  size_t Length() const;
  // Its own entries, in no order.
  std::vector<std::pair<Value, Value>> Entries() const;
  void SetMetatable(const LuaTable& metatable) const;

  const lua::Anchor* GetAnchor() const { return anchor_.get(); }

 private:
  bool Fetch(const lua::Slot& key, const lua::Slot& value) const;
  void Store(const lua::Slot& key, const lua::Slot& value) const;

  std::shared_ptr<const lua::Anchor> anchor_;

  DESCRIBED(LuaTable)
};

}  // namespace engine
