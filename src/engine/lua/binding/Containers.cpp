// What scripts can do with live lists and maps, and with events, functions and tasks.
#include "engine/lua/binding/Binding.h"

namespace engine::lua {
namespace {

// For methods that a script could call with another object.
const Box& SelfOfKind(lua_State* L, Kind kind) {
  // Self gives the Box at index 1. A script can take `Add` from one event and call it on a list,
  // so the kind is compared before an operation table such as Signal or Task is used.
  const Box& box = Self(L);
  return box.Type->Kind == kind ? box : throw LuaError("the object is of the wrong kind; call with ':'");
}

// Reads into storage that the caller has already constructed. A misfit leaves by exception, so the
// callers here read their arguments before the first change to the container.
void ReadArgument(lua_State* L, int index, const TypeInfo& type, void* value, std::string_view what) {
  if (!Read(L, index, type, value)) throw Misfit(L, index, type, what);
}

int ListLength(lua_State* L) {
  lua_pushinteger(L, static_cast<lua_Integer>(Self(L).Type->List->Size(Self(L).Open())));
  return 1;
}

// Turns a 1-based index into a 0-based place. Index 0 wraps to the largest size_t, so a single
// comparison with the size also turns down zero and negative indices. A key that is no integer
// raises a Lua error.
size_t PlaceInList(lua_State* L) { return static_cast<size_t>(luaL_checkinteger(L, 2)) - 1; }

// Where the list can give an item's address through At, the item is pushed from that address;
// other lists go through PushItem with the place.
void PushLiveItem(lua_State* L, const Box& list, size_t place) {
  const TypeInfo& type = *list.Type;
  type.List->At ? PushElement(L, *type.Element, type.List->At(list.Open(), place))
                : PushItem(L, type, list.Open(), place);
}

int IndexList(lua_State* L) {
  const Box& box = Self(L);
  const size_t place = PlaceInList(L);
  // No results mean nil to the script, so reading past the end is no error, just as with a plain
  // table.
  if (place >= box.Type->List->Size(box.Open())) return 0;
  PushLiveItem(L, box, place);
  return 1;
}

// Writing behind the last item appends, and nil in the last one's place removes it: so table.insert and remove work.
int AssignToList(lua_State* L) {
  const Box& box = Self(L);
  const ListOperations& operations = *box.Type->List;
  const size_t place = PlaceInList(L);
  const size_t size = operations.Size(box.OpenForWriting());
  // With 3 items, index 4 has place 3 and appends, if the list can be resized; index 5 has place 4
  // and is refused, and so is index 0, which has wrapped.
  if (place > size || (place == size && !operations.Resize)) throw LuaError(Format("the list has {0} items", size));
  // With 3 items, nil at index 3 has place 2 and shrinks the list to 2; nil at index 4 resizes it
  // to the 3 it has. Nil in an earlier place goes on to be read as an item.
  if (lua_isnil(L, 3) && place + 1 >= size && operations.Resize) {
    operations.Resize(box.Open(), place);
    return 0;
  }
  const Temporary item(*box.Type->Element);
  ReadArgument(L, 3, *box.Type->Element, item.Get(), "the item");
  // Grows only once the item has been read, so a misfit leaves the length as it was.
  if (place == size) operations.Resize(box.Open(), size + 1);
  operations.Set(box.Open(), place, item.Get());
  return 0;
}

// Passes over items that are nil to a script, such as destroyed objects, where ipairs would stop.
int NextOfList(lua_State* L) {
  const Box& box = SelfOfKind(L, Kind::List);
  // The key is the index visited last: 0 at the start gives place 0, and 1 gives place 1. The size
  // is asked again at each step, as the loop's body may change the list.
  for (size_t place = PlaceInList(L) + 1; place < box.Type->List->Size(box.Open()); ++place) {
    lua_pushinteger(L, static_cast<lua_Integer>(place + 1));
    PushLiveItem(L, box, place);
    if (!lua_isnil(L, -1)) return 2;
    // Drops the index and the nil together, so the stack doesn't grow however many items are
    // passed over.
    lua_pop(L, 2);
  }
  return 0;
}

// Gives the generic `for` its iterator, the list and the start 0. The position lives in the loop's
// control variable, so the iterator keeps no state of its own.
int PairsOfList(lua_State* L) {
  lua_pushcfunction(L, &Entry<NextOfList>);
  lua_pushvalue(L, 1);
  lua_pushinteger(L, 0);
  return 3;
}

int MapLength(lua_State* L) {
  lua_pushinteger(L, static_cast<lua_Integer>(Self(L).Type->Map->Size(Self(L).Open())));
  return 1;
}

int IndexMap(lua_State* L) {
  const Box& box = Self(L);
  const Temporary key(*box.Type->Key);
  ReadArgument(L, 2, *box.Type->Key, key.Get(), "the key");
  const void* value = box.Type->Map->Find(box.Open(), key.Get());
  if (value) PushElement(L, *box.Type->Element, value);
  // The truth value is the number of results: 1 with the value pushed, 0 for a missing key, which
  // reads as nil.
  return value != nullptr;
}

int AssignToMap(lua_State* L) {
  const Box& box = Self(L);
  const TypeInfo& type = *box.Type;
  const Temporary key(*type.Key), value(*type.Element);
  ReadArgument(L, 2, *type.Key, key.Get(), "the key");
  // Nil removes the entry, as in a Lua table, so a script cannot store nil as a value here.
  if (lua_isnil(L, 3)) {
    type.Map->Remove(box.OpenForWriting(), key.Get());
  } else {
    // Read before FindOrAdd runs, or a misfitting value would leave a new, empty entry behind.
    ReadArgument(L, 3, *type.Element, value.Get(), "the value");
    type.Element->Assign(type.Map->FindOrAdd(box.OpenForWriting(), key.Get()), value.Get());
  }
  return 0;
}

// The upvalues are the map, its keys as they were when the walk began, and how many of them are done.
int NextOfMap(lua_State* L) {
  lua_Integer done = lua_tointeger(L, lua_upvalueindex(3));
  // The key list has no gaps, so the first nil in it is its end.
  while (lua_rawgeti(L, lua_upvalueindex(2), ++done) != LUA_TNIL) {
    lua_pushvalue(L, -1);
    // Goes through the map's own `__index`, so the value is the present one. A key removed since
    // the walk began gives nil and is skipped; keys added since are not visited.
    if (lua_gettable(L, lua_upvalueindex(1)) != LUA_TNIL) {
      lua_pushinteger(L, done);
      // Progress is kept in the closure and not in the loop's control variable, so one closure
      // serves one walk.
      lua_replace(L, lua_upvalueindex(3));
      return 2;
    }
    lua_pop(L, 2);
  }
  return 0;
}

int PairsOfMap(lua_State* L) {
  const Box& box = Self(L);
  // Leaves the map alone at index 1, so the key table lands at 2. Together with the 0 pushed at
  // the end they become the three upvalues of NextOfMap, in that order.
  lua_settop(L, 1);
  lua_newtable(L);
  lua_Integer count = 0;
  box.Type->ForEachEntry(box.Open(), [&](const void* key, const void*) {
    Push(L, *box.Type->Key, key);
    // Keys that are nil to a script are dropped without counting; a gap would end the walk early.
    lua_isnil(L, -1) ? lua_pop(L, 1) : lua_rawseti(L, 2, ++count);
  });
  lua_pushinteger(L, 0);
  lua_pushcclosure(L, &NextOfMap, 3);
  return 1;
}

// Add and Remove differ only in the operation called, which is chosen at compile time by a member
// pointer.
template <auto SignalOperations::*Change>
int ChangeListeners(lua_State* L) {
  const Box& box = SelfOfKind(L, Kind::Signal);
  const Temporary listener(*box.Type->Element);
  ReadArgument(L, 2, *box.Type->Element, listener.Get(), "the listener");
  (box.Type->Signal->*Change)(box.Open(), listener.Get());
  return 0;
}

// The upvalues are the event and the listener.
int UndoAdding(lua_State* L) {
  // Whatever the script passed is dropped, so that the event and the listener stand at 1 and 2,
  // where ChangeListeners expects them.
  lua_settop(L, 0);
  lua_pushvalue(L, lua_upvalueindex(1));
  lua_pushvalue(L, lua_upvalueindex(2));
  // Undoing after the event's object has gone does nothing instead of raising an error.
  return Self(L).IsGone() ? 0 : ChangeListeners<&SignalOperations::Remove>(L);
}

int AddListener(lua_State* L) {
  // Exactly the event and the listener must remain, since these two become the upvalues of the
  // returned undo function.
  lua_settop(L, 2);
  ChangeListeners<&SignalOperations::Add>(L);
  lua_pushcclosure(L, &Entry<UndoAdding>, 2);
  return 1;
}

int ClearListeners(lua_State* L) {
  const Box& box = SelfOfKind(L, Kind::Signal);
  box.Type->Signal->Clear(box.Open());
  return 0;
}

int IsDone(lua_State* L) {
  const Box& box = SelfOfKind(L, Kind::Task);
  lua_pushboolean(L, box.Type->Task->IsDone(box.Open()));
  return 1;
}

// The function gets the result, or nil and the failure's text.
int Then(lua_State* L) {
  const Box& box = SelfOfKind(L, Kind::Task);
  luaL_checktype(L, 2, LUA_TFUNCTION);
  box.Type->Task->Then(
      box.Open(), [next = NewAnchor(L, 2), type = box.Type->Element](const void* result, std::exception_ptr error) {
        // The interpreter may have been closed before the task finished; the function went with
        // it.
        if (next->Home.expired()) return;
        const HostCall call(next.get());
        // Two values are pushed in either case, to match Run(2, 0): the result and nil, or nil and
        // the text. A task without a result has no type and gives nil for it.
        type && !error ? Push(call.L, *type, result) : lua_pushnil(call.L);
        error ? PushText(call.L, MessageOf(error)) : lua_pushnil(call.L);
        call.Run(2, 0);
      });
  return 0;
}

// Then may call back at once for a finished task; `waiting` is still false then, so the running
// coroutine isn't resumed. The loop yields again if something else resumes the coroutine too
// early. An error after resuming would end in coroutine.resume, so it is raised again with the
// coroutine's trace.
constexpr std::string_view AwaitSource = R"(
  local task = ...
  local thread, isMain = coroutine.running()
  if isMain and not task:IsDone() then error("Await needs a coroutine", 2) end
  local done, waiting, result, failure
  task:Then(function(...)
    done, result, failure = true, ...
    if not waiting or coroutine.status(thread) == "dead" then return end
    local fine, problem = coroutine.resume(thread)
    if not fine then error(debug.traceback(thread, problem), 0) end
  end)
  waiting = true
  while not done do coroutine.yield() end
  if failure then error(failure, 2) end
  return result
)";

// Expects the table that receives the functions on top of the stack and leaves it there.
void SetFunctions(lua_State* L, std::initializer_list<luaL_Reg> functions) {
  for (const auto& [name, function] : functions) {
    lua_pushcfunction(L, function);
    lua_setfield(L, -2, name);
  }
}

}  // namespace

// Expects the class's metatable on top. PushNewMetatable calls this last, so the `__index` and
// `__newindex` set here replace the general ones of objects.
void AddContainerMethods(lua_State* L, const TypeInfo& type) {
  switch (type.Kind) {
    case Kind::List:
      return SetFunctions(L, {{"__index", &Entry<IndexList>},
                              {"__newindex", &Entry<AssignToList>},
                              {"__len", &Entry<ListLength>},
                              {"__pairs", &PairsOfList}});
    case Kind::Map:
      return SetFunctions(L, {{"__index", &Entry<IndexMap>},
                              {"__newindex", &Entry<AssignToMap>},
                              {"__len", &Entry<MapLength>},
                              {"__pairs", &Entry<PairsOfMap>}});
    case Kind::Function:
      return SetFunctions(L, {{"__call", &Entry<CallFunctionBox>}});
    case Kind::Signal:
      SetFunctions(L, {{"__call", &Entry<RaiseSignalBox>}});
      lua_newtable(L);
      // These sit in a plain table as `__index`, so they don't know which object they were taken
      // from; hence the kind check in the methods.
      SetFunctions(L, {{"Add", &Entry<AddListener>},
                       {"Remove", &Entry<ChangeListeners<&SignalOperations::Remove>>},
                       {"Clear", &Entry<ClearListeners>}});
      return lua_setfield(L, -2, "__index");
    case Kind::Task:
      lua_newtable(L);
      SetFunctions(L, {{"IsDone", &Entry<IsDone>}, {"Then", &Entry<Then>}});
      // The compiled chunk itself is the method: `task:Await()` passes the task as its `...`.
      LoadChunk(L, AwaitSource, "Await");
      lua_setfield(L, -2, "Await");
      return lua_setfield(L, -2, "__index");
    default:
      return;
  }
}

}  // namespace engine::lua
