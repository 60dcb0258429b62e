#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "framework/ashgrove/exceptions/Exceptions.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "scripting/behaviours/LuaApi.h"
#include "scripting/behaviours/LuaBehaviour.h"
#include "scripting/behaviours/QuorlBehaviour.h"
#include "scripting/lua/LuaViewModel.h"
#include "support/EngineTest.h"
#include "support/Pointing.h"
#include "support/ScriptContent.h"

using namespace engine;
using namespace Ashgrove::Scripts::Lua;
using namespace Ashgrove::Scripts::Quorl;
using Ashgrove::Utility::TypeUtilities::ToInt;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace ScriptedBehaviours {

using Node = QuorlEventArg::Node;

struct Purse : LuaViewModel {
  int Gold = 5;
  std::string Title = "purse";
  int Hidden = 1;
  DESCRIBED(Purse)
};
DESCRIBE(Purse) {
  type.Inherits<LuaViewModel>().Fields<&Purse::Hidden, &Purse::Gold>().With(LuaInjectAttribute{"gold"});
  type.State<&Purse::Title>().With(LuaInjectAttribute{});
}

struct Walker : QuorlBehaviour {
  std::vector<std::string> Done;
  void Walk(Node arg) {
    Done.push_back(Format("{0}@{1}", ToInt(arg->Child("far")), Time::FrameCount()));
    arg->Finish();
  }
  void Twin(Node) { Done.push_back("twin"); }
  void Odd(int) { Done.push_back("odd"); }
  DESCRIBED(Walker)
};
DESCRIBE(Walker) {
  type.Inherits<QuorlBehaviour>();
  type.Methods<&Walker::Walk>().With(QuorlEventAttribute{"walk"});
  type.Methods<&Walker::Twin>().With(QuorlEventAttribute{"walk"});
  type.Methods<&Walker::Odd>().With(QuorlEventAttribute{"odd"});
}

struct Order : QuorlAgentModel<int> {
  using QuorlAgentModel::QuorlAgentModel;
  Node Whole;
  std::string X, Missing = "before";
  DESCRIBED(Order)
};
DESCRIBE(Order) {
  type.Inherits<QuorlModelBase>().State<&Order::Whole>().With(QuorlValueAttribute{});
  type.State<&Order::X>().With(QuorlValueAttribute{{"line", "x"}});
  type.State<&Order::Missing>().With(QuorlValueAttribute{{"none", "x"}});
}

class Behaviours : public GameTest {
 protected:
  static Ref<LuaBehaviour> Add(const std::string& file, Ref<SceneObject> object = SceneObject::Create("Scripted")) {
    return object->AddComponent<LuaBehaviour>([&](LuaBehaviour& made) { made.SetLuaScript(file); });
  }
  static void Run(std::string_view code) { Lua::Run(code, "test"); }
};

TEST_F(Behaviours, AScriptHearsItsObjectsEventsInOrder) {
  AddLuaScripts({{"Rooms/Door.lua", R"(
    _G.heard = {}
    Door = setmetatable({}, {__index = function(_, name)
      return function(self, argument)
        assert(self == Door and self.this.Owner.Name == "Scripted")
        heard[#heard + 1] = name .. (name == "OnTriggerEnter" and argument.Owner.Name or "")
      end
    end}))"}});
  const Ref<LuaBehaviour> door = Add("Rooms/Door.lua");
  Step();
  door->OnTriggerEnter(*SceneObject::Create("Ball")->AddComponent<SphereCollider>());
  door->OnCollisionExit({});
  PointerEvents::Send(door->Owner(), PointerEventKind::Up, {});
  door->OnMouseClick();
  door->OnParentChanged();
  door->OnDespawn();
  door->SetEnabled(false);
  Step();
  door->DestroyNow();
  EXPECT_EQ(EvaluateLua("table.concat(heard, ' ')"),
            "Awake OnEnable Start FixedUpdate Update LateUpdate OnTriggerEnterBall OnColliderExit OnPointerUp "
            "OnMouseUpAsButton OnTransformParentChanged OnDespawn OnDisable OnDestroy");
}

TEST_F(Behaviours, FailuresEndOnlyTheirCall) {
  AddLuaScripts({{"Nameless.lua", "Other = {}"}, {"Slip.lua", "Slip = {}\nfunction Slip:Update() error('why') end"}});
  EXPECT_FALSE(Add("Nameless.lua")->LuaInstance());
  Add("Gone.lua");
  Add("Slip.lua");
  Step(2);
  EXPECT_THAT(Logged.TakeErrors(),
              ElementsAre(HasSubstr("Class not found in Nameless.lua. Class name should be Nameless."),
                          HasSubstr("Script Gone.lua not found"), HasSubstr("Slip:2: why"), HasSubstr("Slip:2: why")));
}

TEST_F(Behaviours, AScriptMayDestroyItsObjectWhileItLoads) {
  AddLuaScripts({{"Rash.lua", "Types.Scenes.Find('Scripted'):DestroyNow() Rash = {Update = error}"}});
  Add("Rash.lua");
  Step(2);
  EXPECT_THAT(Scenes::FindAll<LuaBehaviour>(), testing::IsEmpty());
}

TEST_F(Behaviours, TheHelperFindsFunctionsAndClasses) {
  struct OnOpen : Function<int(int)> {};
  const LuaTable script = Lua::NewEnvironment();
  Lua::Run("Door = {} function OnOpen(n) return n + 1 end", "test", script);
  EXPECT_EQ(LuaHelper::GetLuaFunction<OnOpen>(script)(1), 2);
  EXPECT_FALSE(LuaHelper::GetFunction(script, "OnClose"));
  EXPECT_NE(LuaHelper::GetClass(script, "Door"), script);
  EXPECT_EQ(LuaHelper::GetClass(script, "Gate"), script);
}

TEST_F(Behaviours, ACopyChoosesItsStepsAnew) {
  AddLuaScripts(
      {{"Still.lua", "Still = {}"}, {"Busy.lua", "Busy = {Update = function() _G.frames = (frames or 0) + 1 end}"}});
  const Ref<LuaBehaviour> still = Add("Still.lua");
  still->SetLuaScript("Busy.lua");
  Instantiate(Ref(&still->Owner()), nullptr);
  Step(3);
  EXPECT_EQ(EvaluateLua("frames"), "3");
  EXPECT_EQ(Scenes::FindAll<LuaBehaviour>().size(), 2);
}

TEST_F(Behaviours, PresetsAndTheViewModelAreThereWhileTheChunkRuns) {
  AddLuaScripts({{"UI/Shop.lua", R"(
    assert(gold == 5 and Title == "purse" and not Gold and not Hidden)
    assert(Footer.Owner.Name == "Shop" and binder_Plain.Owner.Name == "Plain")
    Shop = {}
    function Shop:Awake() gold, Title = gold + 1, "changed"; self.this:Notify("gold") end
    function Shop:Title() return Title end)"}});
  Sandbox::AddContent({{"shop.scene", R"(
Objects:
  - Name: Shop
    Components:
      - PresetBinder: {pb_name: Footer}
      - Purse
      - LuaBehaviour: {lua_file: UI/Shop.lua, viewmodel: /Shop, presets: [/Shop, /Shop/Plain]}
    Children: [{Name: Plain, Components: [PresetBinder]}])"}});
  Scenes::Load("shop");
  Step(2);
  const Ref<Purse> purse = Scenes::FindFirst<Purse>();
  EXPECT_EQ(purse->Gold, 6);
  EXPECT_FALSE(purse->Notify("Gold"));
  purse->Rebind();
  EXPECT_EQ(EvaluateLua("Types.LuaComponent.GetLuaComponent(Types.Scenes.Find('Shop').Transform, 'UI/Shop'):Title()"),
            "purse");
  EXPECT_FALSE(LuaHelper::GetLuaComponent(purse->Owner(), "Shop"));
}

TEST_F(Behaviours, AHundredVisitsLeaveNothingInLua) {
  AddLuaScripts({{"Guest.lua", R"(
    Guest = {luggage = {}}
    for i = 1, 200 do Guest.luggage[i] = i end
    function Guest:Awake()
      local function touch() return self.luggage end
      self.this:Listen("GameStartEvent", touch)
      self.this:Tick(0, 1, touch)
      self.this:Delay(100, touch)
      self.this:Keep(Types.KeyboardListener.I.OnKeyDown:Add(touch))
      self.this:Run(function(wait) wait(100) touch() end)
      _G.answer = self.this:Own(touch)
    end
    function Guest:OnDestroy() if slips then error("slip") end end)"}});
  AddQuorlScripts({{"Idle.lua", "function step() return this end"}});
  Sandbox::AddContent({{"full.scene", R"(
Objects:
  - {Name: A, Components: [Purse, LuaBehaviour: {lua_file: Guest.lua, viewmodel: /A}]}
  - {Name: B, Components: [LuaBehaviour: {lua_file: Guest.lua}, Walker: {quorlName: Idle.lua}]})"},
                       {"empty.scene", "Objects: []"}});
  const auto visit = [](int times) {
    for (int i = 0; i < times; ++i) {
      Scenes::Load("full");
      Step(2);
      Scenes::FindFirst<Walker>()->Init();
      Scenes::Load("empty");
      Step(2);
      Lua::Collect(true);
    }
    Lua::Collect(true);
    return Lua::Run("return collectgarbage('count')", "test").at(0).As<float>();
  };
  const float kilobytes = visit(5);
  EXPECT_NEAR(visit(100), kilobytes, 1);
  Run("slips = true");
  visit(1);
  EXPECT_EQ(Logged.TakeErrors().size(), 2);
  EXPECT_FALSE(EventManager::QueueEvent(GameStartEvent()));
}

TEST_F(Behaviours, TheFacadesReachTheirServices) {
  Lua::Globals().Set("file", (App.UserFolder() / "notes.db").string());
  Run(R"lua(
    local run = Types.LuaSqlite.ExecuteNonQuery
    assert(run(file, "create table a (b)") == 0 and run(file, "insert into a values (1), (2)") == 2)
    assert(run(file, "nonsense") == -65535)
    assert(Types.LuaPrefabPool.CreatePrefabPool("Sparks", false) == Types.LuaPrefabPool.GetPrefabPool("Sparks"))
    assert(not Types.LuaAsset.IsLoaded("none"))
    assert(not Types.LuaInput.Space and not Types.LuaInput.CheckKey(Types.KeyCode.E))
    Types.LuaInput.RegistKeyUpEvent(function(key) released = key end)
    Types.LuaCoroutine.Create()
    local host = Types.LuaCoroutine.Instance
    Types.LuaCoroutine.Create()
    assert(host == Types.LuaCoroutine.Instance)
    Types.Time.Scale = 0
    host:Run(function(wait, waitReal) waitReal(0.1) waited = "real" wait(0.1) waited = "game" end))lua");
  Pointing::Tap(KeyCode::E);
  Advance(1);
  EXPECT_EQ(EvaluateLua("released .. waited"), "Ereal");
}

TEST_F(Behaviours, AQuorlScriptTakesOneStepAFrame) {
  AddQuorlScripts({{"Patterns/Walk.lua", R"(
    function preload() stride = 10 end
    function start() count = 0 end
    function step()
      count = count + 1
      if count > 3 then return end
      local arg = Types.QuorlEventArg.Create()
      arg:Append("far", count * stride)
      arg:Bind(this)
      for _, name in ipairs{"unknown", "odd", "walk"} do this:Call(name, arg) end
    end)"}});
  const Ref<Walker> walker = SceneObject::Create("Walker")->AddComponent<Walker>();
  walker->quorlName = "Patterns/Walk.lua";
  const auto begin = [&] {
    walker->Load();
    walker->Step();
  };
  walker->Init();
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("Duplicate quorl event key walk in ScriptedBehaviours.Walker!"));
  begin();
  Step(5);
  walker->quorl->Dispose();
  begin();
  Step();
  walker->Init();
  Step(2);
  EXPECT_THAT(walker->Done, ElementsAre("10@1", "20@2", "30@3", "10@6"));

  walker->quorlName = "None.lua";
  EXPECT_ANY_THROW(walker->Init());
  EXPECT_FALSE(walker->quorl);
}

TEST_F(Behaviours, AQuorlArgumentIsATree) {
  const auto arg = Lua::Run(R"(
    local Arg = Types.QuorlEventArg
    local arg, line = Arg.Create(), Arg.Create()
    line:Append("x", Types.QuorlVariable.Create(7))
    arg:Append("line", line); arg:Append("line", "ignored"); arg:Append("-", "a"); arg:Append("-", "b")
    assert(arg.Count == 3 and arg[2].Key == "-" and tostring(arg[2]) == "b" and #arg.Keys[2] == 36)
    assert(arg[0] == line and arg.line == line and not arg[3] and not arg[-1] and not arg.none)
    assert(arg[{}] == arg and not arg[{"none", "x"}] and Types.TypeUtilities.ToInt(arg[{"line", "x"}]) == 7)
    assert(tostring(arg) == "" and not pcall(arg.Set, arg, "line", line))
    arg:Finish()
    return arg)",
                            "test")
                       .at(0)
                       .As<Node>();
  const auto order = QuorlModelBase::Read<Order>(3, arg);
  EXPECT_EQ(order.Whole, arg);
  EXPECT_EQ(order.X, "7");
  EXPECT_EQ(order.Missing, "");
  EXPECT_THAT([] { QuorlVariable().Get<Ref<Purse>>(); },
              ThrowsMessage<std::exception>("QuorlVariable is not a ScriptedBehaviours.Purse"));
}

}  // namespace ScriptedBehaviours
