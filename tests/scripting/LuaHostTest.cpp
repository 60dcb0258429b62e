/*
 * Checks how C++ and the embedded Lua work together: how scripts are found and loaded, how the
 * game calls into them, and what they can reach through the global Types. A typical test adds
 * scripts by name, starts them or runs a snippet, then reads the outcome from Lua globals with
 * EvaluateLua, from Logged or from C++ objects. Steps hand results on through those globals and
 * the log, so their order inside a test matters.
 */
#include "data/helpers/TimeHelper.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTask.h"
#include "engine/lua/Lua.h"
#include "framework/ashgrove/config/Configure.h"
#include "framework/core/EventManager.h"
#include "framework/core/MonoEventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/time/TickTimer.h"
#include "scripting/lua/CallLuaSystem.h"
#include "scripting/lua/LuaEnvironment.h"
#include "scripting/lua/ScriptsManager.h"
#include "support/EngineTest.h"
#include "support/ScriptContent.h"

using namespace engine;
using Ashgrove::Scripts::Lua::LuaEnvironment;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::ThrowsMessage;

namespace {

class LuaHost : public GameTest {
 protected:
  LuaHost() { MonoEventManager::Instance(); }
  static void Run(const std::string& code) { LuaEnvironment::I()->DoString(code, "test", {}); }
  // The scripts have to be in place before Init, which loads main.lua and, where that script
  // defines a global Init function, calls it too.
  static CallLuaSystem& Main(const std::string& code) {
    AddLuaScripts({{"main.lua", code}});
    CallLuaSystem::Instance().Init();
    return CallLuaSystem::Instance();
  }
};

TEST_F(LuaHost, TheShippedScriptsRunFromTheirPackage) {
  CallLuaSystem::Instance().Init();
  EXPECT_THAT(Logged.TakeInfos(), testing::Contains(HasSubstr("main.lua")));
  LuaFunctionManager::I().ClickPopMain();
}

TEST_F(LuaHost, RequireTriesTheNameAndThenItsEndings) {
  AddLuaScripts({{"a", "return 1"},
                 {"a.lua", "return 2"},
                 {"b.lua", "return 3"},
                 {"b.lua.txt", "return 4"},
                 {"Deep/c.lua.txt", "return 5"}});
  // The digits show the order of the search. 'a' takes the exact name over a.lua and gives 1, 'b'
  // takes b.lua over b.lua.txt and gives 3, and 'Deep/c' is left with .lua.txt and gives 5.
  EXPECT_EQ(EvaluateLua("require 'a' .. require 'b' .. require 'Deep/c'"), "135");
  EXPECT_THAT([] { Run("require 'd'"); }, ThrowsMessage<LuaError>(HasSubstr("no script 'd'")));
  EXPECT_THAT([] { LuaEnvironment::I()->CreateLua("d.lua"); },
              ThrowsMessage<std::exception>(HasSubstr("Script d.lua not found")));
}

TEST_F(LuaHost, EachInstanceHasGlobalsOfItsOwn) {
  AddLuaScripts({{"Count.lua", "count = (count or 0) + 1"}});
  // The file holds the name of a script, not Lua code. The third instance below is made from its
  // path and must still end with count at 1.
  Files::Write(App.UserFolder() / "name", "Count.lua");
  Lua::Globals().Set("file", (App.UserFolder() / "name").string());
  // Were globals shared, the second run of Count.lua would find count at 1 and make it 2. rawget
  // skips metatables, so count has to sit in the instance itself, while print may come through a
  // normal lookup.
  Run(R"(
    local lua = Types.LuaEnvironment.I
    for _, instance in ipairs{lua:CreateLua("Count.lua"), lua:CreateLua("Count.lua", {}), lua:CreateLua(file, false, {}),
                              lua:CreateLua("count = 1", "chunk")} do
      assert(rawget(instance, "count") == 1 and instance.print)
    end)");
  EXPECT_EQ(EvaluateLua("count"), "nil");
}

TEST_F(LuaHost, APackageIsOpenedOnceItsFileExists) {
  struct Late : Ashgrove::Scripts::ScriptPackage {
    std::optional<std::string> PackagePath() const override { return File; }
    std::string File;
  } package;
  package.File = App.UserFolder() / "late.pack";
  // Asking too early must not be remembered as a failure: the same object finds the script once
  // the file is there, with no reload in between.
  EXPECT_FALSE(package.Scripts());
  EXPECT_THROW(package.Find("a"), FileError);
  Files::Write(package.File, Torvane::Support::IO::ScriptPackage::WritePackage({{"a", "b"}}));
  EXPECT_EQ(package.Get("a")->Content, "b");
  std::filesystem::remove(package.File);
  package.ForceReload();
  EXPECT_TRUE(package.IsLoaded());
}

TEST_F(LuaHost, AStartAfterARepairRunsTheRepairedScripts) {
  Application::Settings().StreamingAssetsPath = App.UserFolder();
  const std::string file = Ashgrove::Config::Configure::LUA_PACK_PATH();
  const auto start = [&](const std::string& package) {
    Files::Write(file, package);
    CallLuaSystem::Instance().Init();
  };
  const auto packed = [](const std::string& part) {
    return Torvane::Support::IO::ScriptPackage::WritePackage({{"main.lua", "require('Part')()"}, {"Part.lua", part}});
  };
  EXPECT_THAT([&] { start("damaged"); }, ThrowsMessage<FileError>(HasSubstr(file)));
  // This package can be read, but its Part fails when main.lua calls it. If require kept that
  // Part, the next start would raise 'slip' again instead of setting started.
  EXPECT_THAT([&] { start(packed("return function() error('slip') end")); },
              ThrowsMessage<LuaError>(HasSubstr("slip")));
  start(packed("return function() _G.started = true end"));
  EXPECT_EQ(EvaluateLua("started"), "true");
}

TEST_F(LuaHost, TheRegisterKeepsObjectsByName) {
  LuaEnvironment::I();
  // Drops whatever was logged while the environment came up, because the check below lists the
  // messages exactly.
  Logged.TakeInfos();
  Run(R"(
    local register, own = Types.LuaRegister, {}
    register.Push("a", 1); register.Push("a", own)
    assert(register.Get("a") == own and not pcall(register.Push, nil, 1))
    register.Delete("a")
    assert(register.Get("a") == nil))");
  EXPECT_THAT(Logged.TakeInfos(), ElementsAre("Key a has already been regist! Overwrited!", "Key a not exist"));
}

TEST_F(LuaHost, TheGameCallsTheEntryScriptByName) {
  CallLuaSystem::Instance().CallFunctionWithInt("AddBuffOne", 1);
  CallLuaSystem& lua = Main(R"(
    function AddActorBuff(actor, id, name, seconds, single, tick, args)
      _G.got = table.concat({tostring(actor), id, name, seconds, tostring(single), tick, args[1], args[2]}, " ")
      AddActorBuff = function() _G.got = "replaced" end
    end
    function SkillWarning(id, seconds, target, onEnd) onEnd(target) end
    function SkillUpdateAction(id, step) return ({run = Types.TaskStatus.Running, done = 2, odd = 7})[step] end
    function Fail() error("why") end)");
  const auto addBuff = [&] {
    lua.CallFunctionWithActorAddBuff("AddActorBuff", {}, 7, "slow", 1.5f, true, 2, {30, "x"});
  };
  addBuff();
  // The empty actor arrives as nil, tick is handed over as a float and so prints as 2.0, and args
  // is a table counted from 1. The first call also swaps the global function, so the second shows
  // that the name is looked up anew.
  EXPECT_EQ(EvaluateLua("got"), "nil 7 slow 1.5 true 2.0 30 x");
  addBuff();
  EXPECT_EQ(EvaluateLua("got"), "replaced");

  const Ref<SceneObject> target = SceneObject::Create("Target");
  Ref<SceneObject> warned;
  lua.CallFunctionWithStringFloatObjectAction("SkillWarning", "1", 1, target,
                                              [&](Ref<SceneObject> at) { warned = at; });
  EXPECT_EQ(warned, target);

  const auto status = [&](auto name, auto step) { return lua.CallFunctionWithStringString_TaskStatus(name, "", step); };
  // The step picks the script's return value: an enumerator comes back as itself, the plain number
  // 2 is read as Success, and 7 matches no status and raises an error. A function that isn't there
  // gives nullopt instead.
  EXPECT_EQ(status("SkillUpdateAction", "run"), TaskStatus::Running);
  EXPECT_EQ(status("SkillUpdateAction", "done"), TaskStatus::Success);
  EXPECT_EQ(status("Missing", "run"), std::nullopt);
  EXPECT_THROW(status("SkillUpdateAction", "odd"), LuaError);
  // Lines count from the one below the opening of the raw string, which makes Fail the seventh.
  // Adding a line above it in the script changes this number.
  EXPECT_THAT([&] { lua.CallFunctionWithNoParam("Fail"); }, ThrowsMessage<LuaError>("main.lua:7: why"));
}

TEST_F(LuaHost, WhatTheEntryScriptBeganEndsWithDispose) {
  Main(R"(
    local main = Types.CallLuaSystem.Instance
    _G.heard = ""
    local function note(text) return function() _G.heard = heard .. text end end
    function Init()
      main:Listen("GameEndEvent", function() error("slip") end)
      main:Listen("GameEndEvent", function(event) note(tostring(event.bWin))() end)
      main:Delay(0.2, function() Types.EventManager.QueueEvent(Types.GameEndEvent(true)) end)
      main:Delay(1, note "late")
      main:Run(function(wait) wait(0.1) note "waited " () wait(1) note "late" () end)
      main:Keep(note " undone")
      _G.answer = main:Own(note " answer")
    end)");
  // Half a second covers the wait of 0.1 and the event at 0.2, but neither 'late', due at 1 and
  // 1.1. The first listener's error is logged and the second still notes 'true'.
  Advance(0.5f);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("main.lua:5: slip")));
  Run("answer()");
  // Runs the function given to Keep, which adds ' undone', and cuts off the rest: answer does
  // nothing when called again, the event finds no listener, and the second that follows brings no
  // 'late'.
  CallLuaSystem::Instance().Dispose();
  Run("answer()");
  EXPECT_FALSE(EventManager::QueueEvent(GameEndEvent()));
  Advance(1);
  EXPECT_EQ(EvaluateLua("heard"), "waited true answer undone");
}

TEST_F(LuaHost, AnOwnerLeavesListenersAloneThatGotItsIdsLater) {
  // The variable second is a global so that its owner can't be collected once the chunk ends.
  // RemoveAll clears the listeners without telling first, so the ids first still holds may now
  // belong to second.
  Run(R"(
    local first = Types.ScriptOwner()
    second = Types.ScriptOwner()
    first:Listen("GameStartEvent", print)
    Types.EventManager.RemoveAll()
    second:Listen("GameStartEvent", function() end)
    first:ReleaseAll())");
  EXPECT_TRUE(EventManager::QueueEvent(GameStartEvent()));
}

TEST_F(LuaHost, TheErrorFileHasTheLineAndTheStack) {
  Main(
      "local function inner() error('why') end\n"
      "function Init() Types.CallLuaSystem.Instance:Delay(0, function() inner() end) end");
  EXPECT_EQ(Logged.TakeErrors().size(), 1);
  std::string written;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(App.UserFolder() / "Logs")) {
    if (entry.is_regular_file()) written += Files::Read(entry.path());
  }
  EXPECT_THAT(written, AllOf(HasSubstr("main.lua:1: why"), HasSubstr("stack traceback"), HasSubstr("main.lua:2:")));
}

TEST_F(LuaHost, TickTimersCountRealTime) {
  auto& timers = TimeHelper::TimerUtility();
  Time::SetScale(0);
  std::vector<int> ticks, delays, pausable;
  const int begin = Time::FrameCount();
  const auto note = [&](std::vector<int>& frames) {
    return [&frames, begin] { frames.push_back(Time::FrameCount() - begin); };
  };
  EXPECT_EQ(timers.Tick(1, 0.5f, note(ticks))->Index, 1);
  EXPECT_EQ(timers.Delay(0.5f, note(delays))->Index, 2);
  const auto endless = timers.Tick(-1, 1, note(pausable));
  endless->SetTimeScale(true);
  Advance(2);
  // A frame lasts 0.02 seconds, so half a second is 25 frames. Both plain timers run although the
  // scale is 0: one second in steps of 0.5 ticks at 0, 25 and 50. The endless timer follows the
  // scale after its first tick and is the one left in the map.
  EXPECT_THAT(ticks, ElementsAre(0, 25, 50));
  EXPECT_THAT(delays, ElementsAre(25));
  EXPECT_EQ(timers.MapTickTimer.size(), 1);

  Time::SetScale(1);
  Advance(1);
  endless->ShutDownTick();
  Advance(2);
  // The scale was 0 for the first 100 frames, so the second tick comes one scaled second later, at
  // 150. The shutdown stops the tick due at 200.
  EXPECT_THAT(pausable, ElementsAre(0, 150));
  EXPECT_THAT(timers.MapTickTimer, IsEmpty());
  EXPECT_EQ(EvaluateLua("Types.GameHelper.TimeHelper.TimerUtility:Delay(1, print).Index"), "4");
}

TEST_F(LuaHost, AKeptTimerWhoseShutdownFailsEndsOnlyThat) {
  Run(R"(
    local owner = Types.ScriptOwner()
    local timers = Types.GameHelper.TimeHelper.TimerUtility
    for _ = 1, 2 do owner:Keep(Types.TickTimer(7, function() error("no end") end)) end
    owner:Delay(9, print)
    owner:ReleaseAll())");
  // Two errors show that the first failing shutdown didn't stop the second, and the empty map
  // shows that the delay was ended too.
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("no end"), HasSubstr("no end")));
  EXPECT_THAT(TimeHelper::TimerUtility().MapTickTimer, IsEmpty());
}

// The events, tables, messages, modifiers and services that scripts rely on are among these, now and when more come.
TEST_F(LuaHost, ScriptsReachEveryDescribedClassWithItsMembers) {
  const auto reach = Lua::Run(R"(
    return function(fullName, members)
      local scope = Types
      for name in fullName:gmatch("[^.]+") do scope = scope[name] end
      assert(getmetatable(scope) == fullName, fullName .. " is hidden")
      for _, member in ipairs(members) do assert(scope[member]) end
    end)",
                              "reach")
                         .at(0)
                         .As<LuaFunction>();
  int reached = 0;
  for (const TypeInfo* type : Types::All()) {
    // A template's instance has no name to be asked for.
    if (type->FullName.find('<') != std::string::npos) continue;
    ++reached;
    std::vector<std::string> members;
    for (const MethodInfo& method : type->Methods) {
      // A name shared with a field is left out: reading it could give the field's value, and the
      // assert takes nil or false for a missing member.
      if (!type->FindField(method.Name)) members.push_back(method.Name);
    }
    for (const Enumerator& enumerator : type->Enumerators) members.push_back(enumerator.Name);
    EXPECT_TRUE(Guard([&] { reach.Call(type->FullName, members); }, type->FullName));

    // A record that scripts can make also shows them each of its fields.
    if (type->Kind != Kind::Record || !type->NewShared || type->IsObject || type->Fields.empty()) continue;
    const Value record = Value::Adopt(*type, type->NewShared());
    const auto read = Lua::Run("return function(record, name) local _ = record[name] end", "read")[0].As<LuaFunction>();
    for (const FieldInfo& field : type->Fields)
      EXPECT_TRUE(Guard([&] { read.Call(record, field.Name); }, type->FullName + '.' + field.Name));
  }
  // Keeps the loop from passing on an empty or nearly empty registry.
  EXPECT_GT(reached, 400);
}

}  // namespace
