#pragma once
// The inside of the binding. Only engine/lua includes this.
//
// Our own failures are C++ exceptions everywhere; Entry<> turns them into Lua errors where a script called us, and
// HostCall turns Lua errors into LuaError where we called a script.
#include <lauxlib.h>
#include <lualib.h>
#include <deque>
#include <map>

#include "engine/lua/LuaValues.h"

namespace engine::lua {

struct Overloads {
  const TypeInfo* Owner;
  std::string Name;
  std::vector<const MethodInfo*> Methods;  // the most derived class's last
};

// A field or a property.
struct Member {
  std::string Name;
  const FieldInfo* Field = nullptr;
  const PropertyInfo* Property = nullptr;
};

// What a class's closures and member tables point to.
struct Members {
  std::deque<Overloads> Methods;
  std::deque<Member> Values;
};

struct Interpreter {
  // Throws off the main thread.
  static Interpreter& Get();

  lua_State* Main = nullptr;
  bool Closing = false;
  std::vector<std::function<std::optional<std::string>(const std::string&)>> Loaders;
  std::map<const TypeInfo*, Members> MembersByClass;
  std::vector<const TypeInfo*> ClassesInUse;  // whose metatables the registry holds
};

struct Anchor {
  ~Anchor();

  std::weak_ptr<Interpreter> Home;
  int Reference;
  const void* Identity;
};
std::shared_ptr<const Anchor> NewAnchor(lua_State* L, int index);
// Throws for none, and for one of an interpreter that has ended.
void PushAnchored(lua_State* L, const Anchor* anchor);

// The identity of a callback into a script has this as its target, and the function as its function.
inline constexpr char scriptMark = 0;

// The host's use of the stack, which is as before when this ends.
class HostCall {
 public:
  explicit HostCall(int room = 0);
  // Begins with that function or value pushed.
  explicit HostCall(lua_CFunction function);
  explicit HostCall(const Anchor* anchor, int room = 0);
  ~HostCall() { lua_settop(L, base_); }
  HostCall(const HostCall&) = delete;

  // Calls what was pushed first.
  void Run(int arguments, int results) const {
    if (lua_pcall(L, arguments, results, base_ + 1) != LUA_OK) ThrowError(L);
  }
  Args RunForAll() const;
  [[noreturn]] static void ThrowError(lua_State* L);

  lua_State* const L;

 private:
  const int base_;
};

void CallScript(const Anchor& function, std::span<const Slot> arguments, const Slot* result);
void LoadChunk(lua_State* L, std::string_view code, std::string_view chunkName);
// Pushes a function that gives the chunk for the environment that it is called with. All of them share one compiled
// code, so a thousand components with the same script do not crowd the processor's cache.
void PushChunkMaker(lua_State* L, std::string_view code, std::string_view chunkName);

template <int (*Function)(lua_State*)>
int Entry(lua_State* L) {
  try {
    return Function(L);
  } catch (const std::exception& error) {
    luaL_where(L, 1);
    lua_pushstring(L, error.what());
    lua_concat(L, 2);
  }
  return lua_error(L);
}

template <class T>
const T& Upvalue(lua_State* L, int number = 1) {
  return *static_cast<const T*>(lua_touserdata(L, lua_upvalueindex(number)));
}
inline void PushPointer(lua_State* L, const void* pointer) { lua_pushlightuserdata(L, const_cast<void*>(pointer)); }
inline void PushText(lua_State* L, std::string_view text) { lua_pushlstring(L, text.data(), text.size()); }
// Empty for what is no string.
std::string_view TextAt(lua_State* L, int index);
// Pushes a table of the registry, made on first use.
void PushRegistryTable(lua_State* L, const char* name, bool weakValues);

// Box.cpp. Every userdata is a Box: scripts can make no other.
struct Box {
  // Throws when what it refers to is gone.
  void* Open() const { return Parent || Owner.WasDestroyed() || !Address ? OpenSlowly() : Address; }
  void* OpenSlowly() const;
  bool IsGone() const;
  // As Open, and throws for an item's copy and its parts, where a change would be lost.
  void* OpenForWriting() const;
  // Where the value is now, if it is not gone.
  void* Place() const { return OffsetInParent ? static_cast<char*>(Parent->Place()) + *OffsetInParent : Address; }

  const TypeInfo* Type;
  void* Address = nullptr;
  Ref<Object> Owner;
  std::shared_ptr<void> Share;  // of a shared value
  const Box* Parent = nullptr;  // what it was reached through, and lives no longer than
  std::optional<ptrdiff_t> OffsetInParent;
  const void* ParentPlace = nullptr;  // when this was reached
  bool HoldsValue = false;            // in the bytes behind the box
  bool IsItemCopy = false;
};
inline Box* BoxAt(lua_State* L, int index) {
  return lua_type(L, index) == LUA_TUSERDATA ? static_cast<Box*>(lua_touserdata(L, index)) : nullptr;
}
// The box of a metamethod's first argument.
Box& Self(lua_State* L);
void PushObject(lua_State* L, Object* object);
void PushShared(lua_State* L, Instance target, std::shared_ptr<void> share);
// `parent` is the index of a box, or 0.
Box& PushBorrowed(lua_State* L, Instance target, int parent = 0);
// A box with room for a value; it holds one once the caller has constructed it there and called Filled.
void* PushEmptyBox(lua_State* L, const TypeInfo& type);
void Filled(Box& box);
// What a script may have kept of a borrowed value becomes a copy, or unusable.
void EndLoan(Box& box);
int CollectBox(lua_State* L);

// Push.cpp
void Push(lua_State* L, const TypeInfo& type, const void* value, int parent = 0);
inline void Push(lua_State* L, const Slot& slot) {
  if (slot.Kind == Kind::Float) return lua_pushnumber(L, *static_cast<const float*>(slot.Address));
  if (slot.Kind == Kind::Int32) return lua_pushinteger(L, *static_cast<const int32_t*>(slot.Address));
  Push(L, *slot.Type, slot.Address);
}
// What a live list or map holds.
void PushElement(lua_State* L, const TypeInfo& type, const void* value);
void PushItem(lua_State* L, const TypeInfo& listType, const void* list, size_t index);
void PushEnumerator(lua_State* L, const TypeInfo& type, int32_t number);
// Whether scripts see a value of this type as a box of its own.
bool IsBoxed(const TypeInfo& type);
// Whether a field or an argument of this type is shown live, not copied.
bool IsLive(const TypeInfo& type);
// Vectors, colours, dates and the like: always copied, and equal by their contents.
bool IsValueLike(const TypeInfo& type);

// Read.cpp
enum class Fit { None, Loose, Close, Exact };
Fit FitOf(lua_State* L, int index, const TypeInfo& type);
// False when it does not fit; `value` may be partly filled then.
bool Read(lua_State* L, int index, const TypeInfo& type, void* value);
void ReadSlowly(lua_State* L, int index, const Slot& slot);
// Nil leaves the slot as it is.
inline void ReadOrThrow(lua_State* L, int index, const Slot& slot) {
  int isNumber = 0;
  const double number = slot.Kind == Kind::Float ? lua_tonumberx(L, index, &isNumber) : 0;
  if (!isNumber || number != number) return ReadSlowly(L, index, slot);
  *static_cast<float*>(slot.Address) = static_cast<float>(number);
}
Value ReadAny(lua_State* L, int index);
LuaError Misfit(lua_State* L, int index, const TypeInfo& type, std::string_view what);

// Calls.cpp. `first` is the index of the first argument, behind the object if there is one.
int CallMethod(lua_State* L, const MethodInfo& method, void* self, int first, int selfIndex);
int CallOverloads(lua_State* L);
int Construct(lua_State* L);
int CallFunctionBox(lua_State* L);
int RaiseSignalBox(lua_State* L);

// Members.cpp, Containers.cpp and Operators.cpp fill the metatable on top of the stack.
void PushMetatable(lua_State* L, const TypeInfo& type);
// Before a full collection. The tables of classes, scopes and enumerators are kept from their first use; from now on
// those go that no script holds, nor any value of theirs, unless they are used before it.
void PrepareCollection(lua_State* L);
void AddContainerMethods(lua_State* L, const TypeInfo& type);
void AddOperators(lua_State* L, const TypeInfo& type);
// The table of a class, an enumeration or a namespace; "" is `Types`.
void PushScope(lua_State* L, const std::string& fullName);

}  // namespace engine::lua
