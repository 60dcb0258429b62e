#include "engine/lua/LuaValues.h"

#include "engine/base/types/Describe.h"
#include "engine/lua/binding/Binding.h"

namespace engine {
namespace {

using namespace lua;

bool Same(const Anchor* a, const Anchor* b) { return a == b || (a && b && a->Identity == b->Identity); }

int Index(lua_State* L) {
  lua_gettable(L, 1);
  return 1;
}

int Assign(lua_State* L) {
  lua_settable(L, 1);
  return 0;
}

}  // namespace

bool LuaFunction::operator==(const LuaFunction& other) const { return Same(anchor_.get(), other.anchor_.get()); }
bool LuaTable::operator==(const LuaTable& other) const { return Same(anchor_.get(), other.anchor_.get()); }

void LuaFunction::CallWith(std::initializer_list<Slot> arguments, const Slot* result) const {
  if (anchor_) CallScript(*anchor_, arguments, result);
}

Args LuaFunction::CallUntyped(std::span<const Value> arguments) const {
  if (!anchor_) return {};
  const HostCall call(anchor_.get(), static_cast<int>(arguments.size()));
  for (const Value& argument : arguments) Push(call.L, TypeOf<Value>(), &argument);
  return call.RunForAll();
}

bool LuaTable::Fetch(const Slot& key, const Slot& value) const {
  const HostCall call(&Index);
  PushAnchored(call.L, anchor_.get());
  Push(call.L, key);
  call.Run(2, 1);
  if (lua_isnil(call.L, -1)) return false;
  ReadOrThrow(call.L, -1, value);
  return true;
}

void LuaTable::Store(const Slot& key, const Slot& value) const {
  const HostCall call(&Assign);
  PushAnchored(call.L, anchor_.get());
  Push(call.L, key);
  Push(call.L, value);
  call.Run(3, 0);
}

bool LuaTable::GetInto(std::string_view key, const TypeInfo& type, void* value) const {
  return Fetch(SlotOf(key), {type.Kind, &type, value});
}

void LuaTable::SetFrom(std::string_view key, const TypeInfo& type, const void* value) const {
  Store(SlotOf(key), {type.Kind, &type, const_cast<void*>(value)});
}

LuaFunction LuaTable::FindFunction(std::string_view name) const {
  return Get(name).TryAs<LuaFunction>().value_or(LuaFunction());
}

size_t LuaTable::Length() const {
  const HostCall call(anchor_.get());
  return lua_rawlen(call.L, -1);
}

std::vector<std::pair<Value, Value>> LuaTable::Entries() const {
  const HostCall call(anchor_.get());
  std::vector<std::pair<Value, Value>> entries;
  for (lua_pushnil(call.L); lua_next(call.L, -2); lua_pop(call.L, 1))
    entries.emplace_back(ReadAny(call.L, -2), ReadAny(call.L, -1));
  return entries;
}

void LuaTable::SetMetatable(const LuaTable& metatable) const {
  const HostCall call(anchor_.get());
  Push(call.L, SlotOf(metatable));
  lua_setmetatable(call.L, -2);
}

DESCRIBE(LuaFunction) {}
DESCRIBE(LuaTable) {}

}  // namespace engine
