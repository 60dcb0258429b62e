#pragma once
// The one interpreter. It begins with its first use and ends with the application; it runs on the main thread only.
//
// Scripts find everything that has a description in the global `Types`, by short or full name:
//
//   local bar = Types.Scenes.Find("Boss"):GetComponent("ActorHpBar")
//   bar.HideDelay = 3; bar:Show(5, 10)
//   bar.Transform.Position = Types.Vector3(1, 0, 2) * 2           -- or {1, 0, 2}, or {x = 1, z = 2}
//   if hit.Kind == Types.AttackType.PowerAttack then ... end      -- an enumerator has a Name and a Value
//   button.OnClick:Add(function() ... end)                        -- gives its undoing; Remove, Clear; a call raises it
//   request:Then(function(answer, failure) ... end)               -- or request:Await() inside a coroutine
//
// Calling a class makes one: by the constructor that fits, or from its stored fields in their order. Objects and shared
// records keep their identity, and nil stands for what is absent or destroyed. Vectors, colours and the like are
// values. A list or map in a field is live and counts from 1; one that a function returns is a plain table. An item
// that is not shared comes as a copy that cannot be written: change `Types.Class(item)` and put that back. Parameters
// that a function writes to come back as further results, and a table that stands for such a list is changed itself. A
// wrong name, count or type is a Lua error.
// What a function gives by pointer or reference is the host's own value: as in C++, it must not be kept while the
// container that holds it changes.
//
// Reading `object[key]` with a key that names no member calls `object:Indexer(key)`, and writing it
// `object:SetIndexer(key, value)`, where the description has methods of those names. A text key that may be a member's
// name needs that call spelled out. Likewise "operator+" and "operator-" serve + and -, and a GetEnumerator that gives
// a list or a map serves `pairs(object)`. A static method may also be called with ':' on an object of its class.
//
// Scripts are the game's own content and are trusted: nothing bounds their time or memory, or the paths that they give
// to the game's functions. A slip in one is an error and no crash. Lua's own files, processes and binary chunks are
// taken away; `print` writes to the log.
#include <optional>

#include "engine/lua/LuaValues.h"

namespace engine::Lua {

LuaTable Globals();
LuaTable NewTable();
// A new table whose missing entries are read from the globals: a place for a chunk's own globals.
LuaTable NewEnvironment();

// Runs a chunk in the globals or in `environment`, and gives what it returns. Throws LuaError.
Args Run(std::string_view code, std::string_view chunkName, const LuaTable& environment = {});

// Calls a global function; a missing one is skipped.
template <class R = void, class... Arguments>
R Call(std::string_view name, const Arguments&... arguments) {
  return Globals().FindFunction(name).Call<R>(arguments...);
}

// All that `require` can find: each loader in turn is asked for the module's text.
void AddLoader(std::function<std::optional<std::string>(const std::string& name)> loader);

// A step of garbage collection, or all of it. The interpreter also collects by itself.
void Collect(bool full = false);

// Whether a callback runs a script's function, and so must stay on the main thread.
bool IsScripted(const CallbackIdentity& callback);

}  // namespace engine::Lua
