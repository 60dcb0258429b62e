// From the host to scripts.
#include "engine/lua/binding/Binding.h"

namespace engine::lua {
namespace {

// These two records stand for values that already live in Lua, so they are pushed as the table or
// function itself and not put in a box.
bool IsScriptValue(const TypeInfo& type) { return &type == &TypeOf<LuaTable>() || &type == &TypeOf<LuaFunction>(); }

void PushCopy(lua_State* L, const TypeInfo& type, const void* value) {
  // This check comes before the stack is touched, so a refused type leaves no half-made box
  // behind.
  if (!type.Construct || !type.Assign) throw LuaError("a " + type.Name + " cannot be handed to a script");
  void* copy = PushEmptyBox(L, type);
  // Assign needs a constructed target, so Construct runs first. Filled comes between the two, and
  // so has already been called should Assign throw.
  type.Construct(copy);
  Filled(*BoxAt(L, -1));
  type.Assign(copy, value);
}

void PushRecord(lua_State* L, const TypeInfo& type, const void* value) {
  // The cast matters because the Object part of a derived type need not begin at the same address
  // as the whole.
  if (type.IsObject)
    return PushObject(L, static_cast<Object*>(type.CastTo(Object::StaticType(), const_cast<void*>(value))));
  if (!IsScriptValue(type)) return PushCopy(L, type, value);
  const Anchor* anchor = &type == &TypeOf<LuaTable>() ? static_cast<const LuaTable*>(value)->GetAnchor()
                                                      : static_cast<const LuaFunction*>(value)->GetAnchor();
  anchor ? PushAnchored(L, anchor) : lua_pushnil(L);
}

void PushList(lua_State* L, const TypeInfo& type, const void* list) {
  const size_t size = type.List->Size(list);
  // The size is only a hint that spares the table from growing step by step. Host places count
  // from 0 and Lua's from 1, so item 0 is stored at 1.
  lua_createtable(L, static_cast<int>(size), 0);
  for (size_t i = 0; i < size; ++i) {
    PushItem(L, type, list, i);
    lua_rawseti(L, -2, static_cast<lua_Integer>(i + 1));
  }
}

// The pairs are set raw, so no metamethod runs. A value that is pushed as nil leaves its key out
// of the table.
void PushMap(lua_State* L, const TypeInfo& type, const void* map) {
  lua_newtable(L);
  type.ForEachEntry(map, [&](const void* key, const void* value) {
    Push(L, *type.Key, key);
    Push(L, *type.Element, value);
    // A key whose object is gone cannot be a table's.
    lua_isnil(L, -2) ? lua_pop(L, 2) : lua_rawset(L, -3);
  });
}

void PushAny(lua_State* L, const Value& value) {
  if (!value.Type()) return lua_pushnil(L);
  const TypeInfo& type = *value.Type();
  // Whatever is not a live record goes the ordinary way. A live record is boxed by PushShared
  // together with a Value of the box's own, so the box does not lean on the caller's.
  if (type.Kind != Kind::Record || !IsLive(type)) return Push(L, type, value.Data());
  PushShared(L, value.Target(), std::make_shared<Value>(value));
}

}  // namespace

// Enum is not counted here although PushEnumerator does put its numbers in boxes, so IsLive is
// false for enumerators.
bool IsBoxed(const TypeInfo& type) {
  return type.Kind == Kind::Opaque || type.Kind == Kind::Task || type.Kind == Kind::Signal ||
         (type.Kind == Kind::Record && !type.IsObject && !IsScriptValue(type));
}

// Tells whether a script should work on the host's own value instead of a copy. Push asks this of
// what a pointer leads to: a live target is shared or borrowed, while others are pushed by value.
bool IsLive(const TypeInfo& type) {
  if (type.Kind == Kind::List || type.Kind == Kind::Map) return true;
  return IsBoxed(type) && type.Kind != Kind::Task && !IsValueLike(type);
}

bool IsValueLike(const TypeInfo& type) {
  // Small plain engine types act like numbers: Equal compares their contents and Push copies them.
  // A plain one of 16 bytes qualifies, one of 40 does not unless it has a ToText.
  return type.ToText || (type.IsPlain && type.Size <= 32 && type.FullName.starts_with("engine."));
}

// Unlike Push, this puts even a list or map in a box of its own instead of turning it into a
// table. The mark tells that changes to the box do not reach the original.
void PushElement(lua_State* L, const TypeInfo& type, const void* value) {
  if (!IsLive(type)) return Push(L, type, value);
  PushCopy(L, type, value);
  BoxAt(L, -1)->IsItemCopy = true;
}

void PushItem(lua_State* L, const TypeInfo& type, const void* list, size_t index) {
  // A list without At cannot give the address of an item, as with the packed bits of
  // std::vector<bool>, so its item is fetched into a local flag.
  if (type.List->At) return Push(L, *type.Element, type.List->At(const_cast<void*>(list), index));
  bool flag = false;
  type.List->Get(list, index, &flag);
  lua_pushboolean(L, flag);
}

// One box for each number, so that enumerators are equal and can be keys.
void PushEnumerator(lua_State* L, const TypeInfo& type, int32_t number) {
  luaL_checkstack(L, 12, nullptr);
  PushMetatable(L, type);
  // The metatable doubles as the cache: boxes lie under integer keys, which cannot clash with
  // names such as __index. On a miss the nil is dropped, and the new box is doubled so that one
  // stays after the other is stored.
  if (lua_rawgeti(L, -1, number) == LUA_TNIL) {
    lua_pop(L, 1);
    PushCopy(L, type, &number);
    lua_pushvalue(L, -1);
    lua_rawseti(L, -3, number);
  }
  // Takes the metatable from under the box, so the net effect is one pushed value.
  lua_remove(L, -2);
}

// Pushes exactly one value. Simple kinds are settled by the first switch; those that may nest
// reserve stack space at each level before going on. A parent of 0 means that there is none.
void Push(lua_State* L, const TypeInfo& type, const void* value, int parent) {
  switch (type.Kind) {
    case Kind::Bool:
      return lua_pushboolean(L, *static_cast<const bool*>(value));
    case Kind::Int32:
      return lua_pushinteger(L, *static_cast<const int32_t*>(value));
    case Kind::Float:
      return lua_pushnumber(L, *static_cast<const float*>(value));
    case Kind::Double:
      return lua_pushnumber(L, *static_cast<const double*>(value));
    case Kind::Text:
      return PushText(L, *static_cast<const std::string*>(value));
    case Kind::TextView:
      return PushText(L, *static_cast<const std::string_view*>(value));
    case Kind::Enum:
      return PushEnumerator(L, type, static_cast<int32_t>(type.LoadInteger(value)));
    default:
      if (type.IsInteger()) return lua_pushinteger(L, type.LoadInteger(value));
  }

  luaL_checkstack(L, 12, nullptr);
  switch (type.Kind) {
    case Kind::Record:
      return PushRecord(L, type, value);
    case Kind::List:
      return PushList(L, type, value);
    case Kind::Map:
      return PushMap(L, type, value);
    case Kind::Any:
      return PushAny(L, *static_cast<const Value*>(value));
    case Kind::Function:
      return type.Function->IsSet(value) ? PushCopy(L, type, value) : lua_pushnil(L);
    case Kind::Ref:
    case Kind::Optional:
    case Kind::Shared:
    case Kind::Pointer: {
      const Instance target = type.Target(value);
      if (!target) return lua_pushnil(L);
      // An optional's content is always pushed by its own type, never borrowed, even if it is
      // live.
      if (type.Kind == Kind::Optional || !IsLive(*target.Type)) return Push(L, *target.Type, target.Address);
      // A shared target keeps its ownership in the box; a bare pointer falls through to
      // PushBorrowed, which is given the parent.
      if (type.Kind == Kind::Shared) return PushShared(L, target, type.Holder->Share(value));
      // A method that gives its own object back, for chaining.
      if (const Box* self = parent ? BoxAt(L, parent) : nullptr;
          self && self->Type == target.Type && self->Open() == target.Address)
        return lua_pushvalue(L, parent);
      PushBorrowed(L, target, parent);
      return;
    }
    default:
      return PushCopy(L, type, value);
  }
}

}  // namespace engine::lua
