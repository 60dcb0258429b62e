/*
 * Keeps the one Lua state and runs script code in it for the host. The first Interpreter::Get on
 * the main thread creates the state, opens the libraries and confines what scripts can reach. A
 * HostCall makes stack room and pushes an error handler; the function and its arguments go on top,
 * and Run calls them. Anchors hold script values by registry reference and can outlive the state,
 * so their home is checked before use. The shutdown stage closes the state, and anchors dropped
 * meanwhile leave it alone.
 */
#include "engine/base/async/Threads.h"
#include "engine/lua/LuaMethod.h"
#include "engine/lua/binding/Binding.h"
#include "engine/scene/Application.h"

namespace engine::lua {
namespace {

// Begins with the line break that luaL_traceback puts between message and trace, so ThrowError can
// cut the two apart again.
constexpr std::string_view TraceHeading = "\nstack traceback:";
constexpr int HostRoom = 8;

// The pointer itself is never destroyed, so anchors that go during static destruction can still
// look at it. CloseInterpreter empties it.
std::shared_ptr<Interpreter>& current = *new std::shared_ptr<Interpreter>;
thread_local constinit lua_State* mainState = nullptr;  // none on every other thread

int AddTrace(lua_State* L) {
  // luaL_tolstring also makes text of error values that are no strings. Level 1 leaves this
  // handler out of the trace.
  luaL_traceback(L, L, luaL_tolstring(L, 1, nullptr), 1);
  return 1;
}

int Print(lua_State* L) {
  std::string line;
  for (int i = 1, count = lua_gettop(L); i <= count; ++i) {
    luaL_tolstring(L, i, nullptr);
    line.append(i > 1 ? "\t" : "").append(TextAt(L, -1));
    lua_pop(L, 1);
  }
  Log::Info(line);
  return 0;
}

int SearchLoaders(lua_State* L) {
  const std::string name = luaL_checkstring(L, 1);
  // Walks a copy, so a loader may change the list while it runs. The first loader to return code
  // wins.
  for (const auto loaders = current->Loaders; const auto& loader : loaders) {
    if (const std::optional<std::string> code = loader(name)) {
      LoadChunk(L, *code, name);
      return 1;
    }
  }
  // `require` adds the text that a searcher returns to its own error message.
  lua_pushfstring(L, "no script '%s'", name.c_str());
  return 1;
}

// Gets SearchLoaders as its argument. `load` is held to text chunks, as Lua doesn't verify binary
// ones. The reduced `os` and `debug` also go into package.loaded, or `require` would still hand
// out the full tables. The getinfo wrapper is a stack level itself, so it adds 1 to a numeric
// level.
constexpr std::string_view Confinement = R"(
  local searchLoaders = ...
  local load = load
  _G.load = function(chunk, name, _, ...) return load(chunk, name, "t", ...) end
  dofile, loadfile, string.dump = nil, nil, nil
  package.searchers = {package.searchers[1], searchLoaders}
  package.loadlib, package.searchpath, package.path, package.cpath = nil, nil, "", ""
  os = {clock = os.clock, date = os.date, difftime = os.difftime, time = os.time}
  debug = {traceback = debug.traceback, getinfo = debug.getinfo}
  package.loaded.os, package.loaded.debug = os, debug
  -- The binding's own functions trust their upvalues and callers, so scripts must not get hold of them.
  local getinfo = debug.getinfo
  debug.getinfo = function(level, ...)
    local info = getinfo(type(level) == "number" and level + 1 or level, ...)
    if info then info.func = nil end
    return info
  end
)";

void OpenLibraries() {
  // Takes the state from MainState, so `mainState` must be set by now.
  const HostCall call;
  lua_State* L = call.L;
  for (const auto& [name, open] : std::initializer_list<luaL_Reg>{{LUA_GNAME, luaopen_base},
                                                                  {LUA_LOADLIBNAME, luaopen_package},
                                                                  {LUA_COLIBNAME, luaopen_coroutine},
                                                                  {LUA_TABLIBNAME, luaopen_table},
                                                                  {LUA_STRLIBNAME, luaopen_string},
                                                                  {LUA_MATHLIBNAME, luaopen_math},
                                                                  {LUA_UTF8LIBNAME, luaopen_utf8},
                                                                  {LUA_OSLIBNAME, luaopen_os},
                                                                  {LUA_DBLIBNAME, luaopen_debug}}) {
    luaL_requiref(L, name, open, 1);
    lua_pop(L, 1);
  }
  lua_register(L, "print", &Entry<Print>);
  PushScope(L, "");
  lua_setglobal(L, "Types");
  LoadChunk(L, Confinement, "confinement");
  // Becomes the `...` of the chunk below it on the stack.
  lua_pushcfunction(L, &Entry<SearchLoaders>);
  call.Run(1, 0);
}

// Lua skips this mark only when it loads files itself, not when it is given a buffer.
std::string_view WithoutByteOrderMark(std::string_view code) {
  constexpr std::string_view Mark = "\xEF\xBB\xBF";
  return code.substr(code.starts_with(Mark) ? Mark.size() : 0);
}

// The quick way for the main thread once the state exists. Other threads have no `mainState` and
// end up in Get, which throws.
lua_State* MainState() { return mainState ? mainState : Interpreter::Get().Main; }

// An argument that the script sees live for the time of the call.
struct Loans {
  ~Loans() {
    // Runs on an exception from the call too, so a script that kept the box doesn't see the host's
    // value beyond the call.
    for (Box* box : Boxes) EndLoan(*box);
  }
  std::vector<Box*> Boxes;
};

void CallWithLoans(const HostCall& call, std::span<const Slot> arguments, int results) {
  Loans loans;
  for (const Slot& slot : arguments) {
    if (!slot.Type || slot.Kind != Kind::Record || !IsLive(*slot.Type)) {
      Push(call.L, slot);
      continue;
    }
    loans.Boxes.push_back(&PushBorrowed(call.L, slot.Type->Resolve(slot.Address)));
  }
  // Copies of the function and the arguments are called, so the boxes stay on the stack until the loans have ended.
  const int count = static_cast<int>(arguments.size());
  // The index stays the same because the stack grows by one each time. With 2 arguments, -3 is
  // first the function, then the first argument, then the second.
  for (int i = 0; i <= count; ++i) lua_pushvalue(call.L, -count - 1);
  call.Run(count, results);
}

}  // namespace

Interpreter& Interpreter::Get() {
  if (!MainThread::IsCurrent()) throw LuaError("scripts run on the main thread only");
  if (!current) {
    // `current` and `mainState` are set before OpenLibraries, whose HostCall asks for them.
    current = std::make_shared<Interpreter>(luaL_newstate());
    mainState = current->Main;
    OpenLibraries();
  }
  return *current;
}

// First, while the services that finalisers may call are still there.
AT_STAGE(CloseInterpreter, Stage::EngineShutdown, -200) {
  if (!current) return;
  // Anchors that go from here on must leave the state alone.
  current->Closing = true;
  // Runs the finalisers, which may drop anchors and so look at `current`; it is reset only
  // afterwards.
  lua_close(current->Main);
  mainState = nullptr;
  current.reset();
}

Anchor::~Anchor() {
  // Copies what it needs, since the anchor is gone by the time a posted release runs.
  const auto release = [home = Home, reference = Reference] {
    // An expired home is tested first, as `current` may be empty then.
    if (!home.expired() && !current->Closing) luaL_unref(current->Main, LUA_REGISTRYINDEX, reference);
  };
  // The last owner may let go on any thread, but the registry is touched on the main thread only.
  MainThread::IsCurrent() ? release() : MainThread::Post(release);
}

std::shared_ptr<const Anchor> NewAnchor(lua_State* L, int index) {
  const void* identity = lua_topointer(L, index);
  lua_pushvalue(L, index);
  return std::make_shared<Anchor>(current, luaL_ref(L, LUA_REGISTRYINDEX), identity);
}

void PushAnchored(lua_State* L, const Anchor* anchor) {
  if (!anchor || anchor->Home.expired()) [[unlikely]]
    throw LuaError("the script's value is absent");
  lua_rawgeti(L, LUA_REGISTRYINDEX, anchor->Reference);
}

HostCall::HostCall(int room) : L(MainState()), base_(lua_gettop(L)) {
  // Lua grants the first LUA_MINSTACK places unasked.
  const int needed = HostRoom + 2 * room;
  if (base_ + needed > LUA_MINSTACK && !lua_checkstack(L, needed)) throw LuaError("the script's stack is full");
  lua_pushcfunction(L, &AddTrace);
}

HostCall::HostCall(lua_CFunction function) : HostCall() { lua_pushcfunction(L, function); }
HostCall::HostCall(const Anchor* anchor, int room) : HostCall(room) { PushAnchored(L, anchor); }

Args HostCall::RunForAll() const {
  // The handler is at base + 1 and the function at base + 2, so the rest are arguments: with base
  // 0 and a top of 4 there are 2. The results then start where the function was.
  Run(lua_gettop(L) - base_ - 2, LUA_MULTRET);
  // With LUA_MULTRET Lua makes room for the results but not for anything pushed after them.
  if (!lua_checkstack(L, HostRoom)) throw LuaError("the script's stack is full");
  Args results;
  for (int i = base_ + 2; i <= lua_gettop(L); ++i) results.push_back(ReadAny(L, i));
  return results;
}

void HostCall::ThrowError(lua_State* L) {
  const std::string text(TextAt(L, -1));
  // The last heading is the one that counts, as the message may carry an earlier trace. The line
  // break before the heading is left out of both parts.
  const size_t trace = text.rfind(TraceHeading);
  throw LuaError(text.substr(0, trace), trace == std::string::npos ? "" : text.substr(trace + 1));
}

void CallScript(const Anchor& function, std::span<const Slot> arguments, const Slot* result) {
  const int count = static_cast<int>(arguments.size());
  const HostCall call(&function, count);
  // Only records may need a loan; calls without them skip its cost.
  if (std::ranges::any_of(arguments, [](const Slot& slot) { return slot.Kind == Kind::Record; })) {
    CallWithLoans(call, arguments, result != nullptr);
  } else {
    for (const Slot& slot : arguments) Push(call.L, slot);
    call.Run(count, result != nullptr);
  }
  if (result) ReadOrThrow(call.L, -1, *result);
}

void LoadChunk(lua_State* L, std::string_view code, std::string_view chunkName) {
  code = WithoutByteOrderMark(code);
  // The `@` makes Lua show the name as a file name in messages. "t" refuses binary chunks.
  if (luaL_loadbufferx(L, code.data(), code.size(), ('@' + std::string(chunkName)).c_str(), "t") != LUA_OK)
    HostCall::ThrowError(L);
}

void PushChunkMaker(lua_State* L, std::string_view code, std::string_view chunkName) {
  // The code is part of the key, so changed code under the same name gets a maker of its own.
  const std::string key = Format("{0}\n{1}", chunkName, code);
  PushRegistryTable(L, "chunkMakers", true);
  PushText(L, key);
  if (lua_rawget(L, -2) == LUA_TNIL) {
    lua_pop(L, 1);
    // By itself first, so that a mistake in it is reported as it stands there.
    LoadChunk(L, code, chunkName);
    lua_pop(L, 1);
    // The maker takes an environment and returns the chunk bound to it. The code starts on the
    // first line, so line numbers stay right, and `end` gets its own line, so a closing comment in
    // the code can't swallow it.
    LoadChunk(L, Format("local _ENV = ... return function(...) {0}\nend", WithoutByteOrderMark(code)), chunkName);
    PushText(L, key);
    lua_pushvalue(L, -2);
    lua_rawset(L, -4);
  }
  lua_remove(L, -2);
}

std::string_view TextAt(lua_State* L, int index) {
  size_t size = 0;
  // The type is checked first because lua_tolstring would turn a number on the stack into a string
  // in place. The view lasts only while Lua keeps the string.
  const char* text = lua_type(L, index) == LUA_TSTRING ? lua_tolstring(L, index, &size) : "";
  return {text, size};
}

void PushRegistryTable(lua_State* L, const char* name, bool weakValues) {
  // An existing table already has its mode; only a new one goes on to get the metatable.
  if (luaL_getsubtable(L, LUA_REGISTRYINDEX, name) || !weakValues) return;
  lua_newtable(L);
  lua_pushliteral(L, "v");
  lua_setfield(L, -2, "__mode");
  lua_setmetatable(L, -2);
}

}  // namespace engine::lua

namespace engine {

LuaMethod::LuaMethod(LuaFunction function, LuaTable self) : function_(std::move(function)), self_(std::move(self)) {
  // Without a function or an object `home_` stays empty, which counts as expired, so calling does
  // nothing.
  if (!function_ || !self_) return;
  // The references stay valid because `function_` and `self_` keep their anchors.
  functionReference_ = function_.GetAnchor()->Reference;
  selfReference_ = self_.GetAnchor()->Reference;
  home_ = function_.GetAnchor()->Home;
}

void LuaMethod::operator()() const {
  if (home_.expired()) return;
  const lua::HostCall call;
  lua_rawgeti(call.L, LUA_REGISTRYINDEX, functionReference_);
  lua_rawgeti(call.L, LUA_REGISTRYINDEX, selfReference_);
  call.Run(1, 0);
}

}  // namespace engine
