/*
 * Runs Lua code against described C++ types and checks both sides of the binding: what scripts can
 * read, call and change, which mistakes raise a LuaError, and how long values stay reachable.
 * Cargo, Truck, Ledger and Pages exist to be described, each with members that exercise a certain
 * conversion. The fixture puts a live Truck into the global `truck`; tests change it from a script
 * and look at it from C++, or the other way round. Globals set by one Run stay for the following
 * Run and Evaluate calls of the same test.
 */
#include "engine/lua/Lua.h"

#include "engine/base/async/Threads.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/base/types/Describe.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace Scripted {

// Null is an ordinary value here, 3, that scripts must be able to use as a key like the others.
DESCRIBED_ENUM(Fuel, Coal = 1, Oil, Null);

// Scripts build it from the described fields in their order, so Cargo(9, {4}) sets Id and Slots.
// Crates is not described and can be reached through FirstCrate alone.
struct Cargo {
  int64_t Id = 0;
  std::vector<int> Slots;
  std::vector<std::vector<int>> Crates;
  std::vector<int>& FirstCrate() { return Crates.at(0); }
  DESCRIBED(Cargo)
};
DESCRIBE(Cargo) { type.Fields<&Cargo::Id, &Cargo::Slots>().Methods<&Cargo::FirstCrate>(); }

// Holds one member for each way of storing a value: plain, shared, by value in a list, nested
// lists, a raw pointer, callbacks and a task.
struct Truck : Component {
  static inline int Built = 0;
  uint8_t Wheels = 4;
  Vector3 Aim;
  Shared<Cargo> Load;
  Dictionary<Fuel, float> Tanks;
  BindableEvent<const Cargo&> Loaded;
  Function<int(int)> Formula;
  Value Note;
  std::vector<Ref<SceneObject>> Trailers;
  std::vector<Cargo> Stock;
  Dictionary<int, std::vector<int>> Routes;
  Cargo* favourite = nullptr;
  TaskSource<Shared<Cargo>> Delivery;

  // The overloads return the name of the form that was chosen, so a test can see how a Lua value
  // was matched to a parameter type.
  static std::string Take(int) { return "int"; }
  static std::string Take(float) { return "float"; }
  static std::string Take(int64_t) { return "long"; }
  static std::string Take(Fuel) { return "fuel"; }
  static std::string Take(const std::string&) { return "text"; }
  static std::string Take(const std::vector<int>&) { return "ints"; }
  static std::string Take(const std::vector<std::string>&) { return "texts"; }
  // `rest` comes back to a script as a second result: Split(7) gives false and 7 % 4 = 3.
  bool Split(int amount, int& rest) const { return (rest = amount % Wheels) == 0; }
  // Returns the very list it was given, which lets a test check that a script gets its own table
  // back.
  std::vector<int>& AddWheels(std::vector<int>& counts) const {
    counts.push_back(Wheels);
    return counts;
  }
  float Drive(float seconds, float speed) {
    return speed < 0 ? throw std::runtime_error("no reverse") : seconds * speed;
  }
  Cargo* Favourite() const { return favourite; }
  void SetFavourite(Cargo* cargo) { favourite = cargo; }
  Task<Shared<Cargo>> Deliver() { return Delivery.GetTask(); }
  DESCRIBED(Truck)
};
DESCRIBE(Truck) {
  using Text = std::string;
  // Defaults fills the last parameters of the method named last, so Drive must stay at the end of
  // its list for its speed to be 10.
  type.Inherits<Component>()
      .Fields<&Truck::Wheels, &Truck::Aim, &Truck::Load, &Truck::Tanks, &Truck::Loaded>()
      .State<&Truck::Built, &Truck::Formula, &Truck::Note, &Truck::Trailers, &Truck::Stock, &Truck::Routes>()
      .Methods<Overload<Text(int)>(&Truck::Take), Overload<Text(float)>(&Truck::Take),
               Overload<Text(int64_t)>(&Truck::Take), Overload<Text(Fuel)>(&Truck::Take),
               Overload<Text(const Text&)>(&Truck::Take), Overload<Text(const std::vector<int>&)>(&Truck::Take),
               Overload<Text(const std::vector<Text>&)>(&Truck::Take)>()
      .Property<&Truck::Favourite, &Truck::SetFavourite>()
      .Methods<&Truck::Split, &Truck::AddWheels, &Truck::Deliver, &Truck::Drive>()
      .Defaults({10});
}

// A record of sums, with operators and with functions that need no object.
struct Ledger {
  int Total = 0;
  Dictionary<std::string, int> Sums;

  static int Fee() { return 3; }
  static int Tax(int sum, int percent) { return sum * percent / 100; }
  static int TotalOf(const Ledger& ledger) { return ledger.Total; }
  // Both parameters are ledgers, so a call on an object must put that object first and the given
  // argument second.
  static int Less(const Ledger& a, const Ledger& b) { return a.Total - b.Total; }
  // Takes no Ledger, so the object that it is called on must not be passed as an argument.
  static bool IsEmpty(Shared<Cargo> cargo) { return !cargo; }
  std::string Title() const { return "own"; }
  static std::string Title(int page) { return "page " + ToString(page); }

  int SumOf(const std::string& name) const { return Sums.ValueOr(name); }
  void SetSum(const std::string& name, int sum) { Sums.Set(name, sum); }
  Dictionary<std::string, int>& GetEnumerator() { return Sums; }
  Ledger operator+(int sum) const { return {Total + sum, {}}; }
  Ledger operator+(const Ledger& other) const { return {Total + other.Total, {}}; }
  int operator-(const Ledger& other) const { return Total - other.Total; }
  DESCRIBED(Ledger)
};
DESCRIBE(Ledger) {
  using L = Ledger;
  // Tax ends the list to receive the default of 10 percent. The names Indexer, SetIndexer and the
  // operators are what maps the methods to Lua's indexing and arithmetic; GetEnumerator serves
  // pairs.
  type.Fields<&L::Total>()
      .Methods<&L::Fee, &L::TotalOf, &L::Less, &L::IsEmpty, Overload<std::string() const>(&L::Title),
               Overload<std::string(int)>(&L::Title), &L::GetEnumerator, &L::Tax>()
      .Defaults({10})
      .Method<&L::SumOf>("Indexer")
      .Method<&L::SetSum>("SetIndexer")
      .Method<Overload<L(int) const>(&L::operator+)>("operator+")
      .Method<Overload<L(const L&) const>(&L::operator+)>("operator+")
      .Method<&L::operator- >("operator-");
}

int Pages(const Ledger& ledger) { return ledger.Total / 10; }
// Describing a free function that takes a Ledger as a property adds it to ledgers: `a.Pages` reads
// it, and without a setter it cannot be written.
DESCRIBE_NAMESPACE(Scripted::Printing) { type.Properties<&Pages>(); }

class Scripts : public EngineTest {
 protected:
  // The member below is initialized before this body runs, so the truck exists when it is handed
  // over.
  Scripts() { Lua::Globals().Set("truck", truck); }
  static void Run(std::string_view code) { Lua::Run(code, "test"); }
  static std::string Evaluate(const std::string& expression) {
    // tostring passes on one value, so a call with several results needs select to show a later
    // one.
    return Lua::Run("return tostring(" + expression + ')', "test").at(0).ToString();
  }

  Ref<Truck> truck = SceneObject::Create("Truck")->AddComponent<Truck>();
};

TEST_F(Scripts, ReachWhatIsDescribed) {
  Run("Truck, Fuel, V = Types.Truck, Types.Scripted.Fuel, Types.engine.Vector3");
  // 1 << 40 does not fit 32 bits and picks the long form, and the string 'Oil' stays text although
  // an enum has that name. The large Id is 2^53 + 1, which a double cannot hold, so it must travel
  // as an integer. 90061 seconds are a day, an hour, a minute and a second, hence an Hours part of
  // 1.
  const std::pair<const char*, const char*> cases[] = {
      {"truck:Drive(2, 1.5) .. ' ' .. truck:Drive(2)", "3.0 20.0"},
      {"Truck.Take(1) .. Truck.Take(1.5) .. Truck.Take(1 << 40) .. Truck.Take(Fuel.Oil) .. Truck.Take('Oil')",
       "intfloatlongfueltext"},
      {"Truck.Take({1}) .. Truck.Take({'a'})", "intstexts"},
      {"select(2, truck:Split(7))", "3"},
      {"Fuel.Oil .. Fuel.Oil.Value .. tostring(Fuel(2) == Fuel.Oil and Fuel.Coal < Fuel.Oil)", "Oil2true"},
      {"Types.KeyCode.D == Types.KeyCode.Space", "false"},
      {"2 * V(1, 2, 3) - V.Up == V(2, 3, 6)", "true"},
      {"Types.Quaternion.Euler(0, 90, 0) * V.Forward", "(1.00, 0.00, 0.00)"},
      {"rawequal(Types.Scenes.Find('Truck'):GetComponent('Truck'), truck)", "true"},
      {"truck.Transform:GetComponentInParent('Truck').Owner.Name", "Truck"},
      {"Types.Cargo(9007199254740993, {4}).Id .. Types.Cargo{Id = 5}.Id", "90071992547409935"},
      {"Types.TimeSpan.FromSeconds(90061):Hours()", "1"},
      {"Types.Bounds{Size = {1, 2, 3}}.Size.y .. Types.Bounds{x = 4}.Center.x", "2.04.0"},
      {"truck.Load", "nil"}};
  for (const auto& [expression, expected] : cases) EXPECT_EQ(Evaluate(expression), expected) << expression;
}

TEST_F(Scripts, ChangeFieldsAndLiveContainers) {
  // Plain values such as Aim are read as copies, while shared objects and containers are live, so
  // inserting into cargo.Slots changes the truck's load. Entries of Tanks may be removed while
  // pairs walks over them.
  Run(R"(
    Types.Truck.Built = 3
    truck.Aim = {1, 2, 3}
    truck.Aim.x = 9  -- a copy
    local cargo = Types.Cargo()
    truck.Load = cargo
    assert(rawequal(truck.Load, cargo))
    for i = 1, 3 do table.insert(cargo.Slots, i * 10) end
    table.remove(truck.Load.Slots, 1)
    truck.Tanks.Oil, truck.Tanks[Types.Fuel.Coal], truck.Tanks[3] = 1, 2, 3
    order = ""
    for fuel in pairs(truck.Tanks) do order = order .. fuel; truck.Tanks[fuel] = nil end
    local own = {}
    truck.Note = own
    assert(truck.Note == own))");
  EXPECT_EQ(Truck::Built, 3);
  EXPECT_EQ(truck->Aim, (Vector3{1, 2, 3}));
  EXPECT_THAT(truck->Load->Slots, ElementsAre(20, 30));
  // Lua carries out this multiple assignment from the last target to the first, so the key 3,
  // Null, goes in first, and the dictionary walks in order of insertion.
  EXPECT_EQ(Evaluate("order"), "NullCoalOil");
  EXPECT_TRUE(truck->Tanks.empty());
}

TEST_F(Scripts, AStaticMethodGetsTheObjectThatItIsCalledOnOnlyWhenItTakesOne) {
  Run("a, b = Types.Ledger(50), Types.Ledger(20)");
  // With `a:TotalOf()` the object fills the ledger parameter; with `a:TotalOf(b)` the argument
  // already does, and the result is 20. Tax takes numbers, so the object is left out and 200 * 10
  // / 100 gives 20.
  const std::pair<const char*, const char*> cases[] = {
      {"a:Fee()", "3"},
      {"a:Tax(200) .. ' ' .. a:Tax(200, 5)", "20 10"},
      {"a:TotalOf() .. ' ' .. a:TotalOf(b)", "50 20"},
      {"a:Less(b) .. ' ' .. Types.Ledger.Less(b, a)", "30 -30"},
      {"a:IsEmpty(nil)", "true"},
      {"a:Title() .. ' ' .. a:Title(2)", "own page 2"}};
  for (const auto& [expression, expected] : cases) EXPECT_EQ(Evaluate(expression), expected) << expression;
  // The arguments are numbered as the script wrote them, without the object before the colon.
  EXPECT_THAT([&] { Run("a:Tax('much')"); }, ThrowsMessage<LuaError>(HasSubstr("argument 1 of Tax: int32 expected")));
}

TEST_F(Scripts, UseTheOperatorsThatAClassDescribes) {
  // Ledger has no members called rent or food, so these writes go to SetSum and the reads to
  // SumOf.
  Run(R"(
    a, b = Types.Ledger(50), Types.Ledger(20)
    a.rent = 7
    a.food = 8
    all = ""
    for name, sum in pairs(a) do all = all .. name .. sum end)");
  EXPECT_EQ(Evaluate("all .. a.food"), "rent7food88");
  EXPECT_EQ(Evaluate("(a + 1).Total .. ' ' .. (a + b).Total .. ' ' .. a - b"), "51 70 30");
  EXPECT_EQ(Evaluate("a.Pages"), "5");
  // Fee and Pages are described members, so writing them fails and does not fall through to
  // SetSum. No operator is described for a number on the left or for subtracting one.
  for (const char* code : {"a.Fee = 1", "return 1 + a", "return a - 1", "a.Pages = 1"}) EXPECT_THROW(Run(code), LuaError);
}

TEST_F(Scripts, HaveTheirOwnListExtended) {
  // AddWheels takes and returns the same list, so a script sees one result and not two, and it is
  // its own table. Two calls on {7} leave {7, 4, 4}. A list that is left out starts empty, and a
  // live list is extended in place.
  Run(R"(
    local own = {7}
    assert(select("#", truck:AddWheels(own)) == 1 and rawequal(truck:AddWheels(own), own))
    assert(#own == 3 and own[1] == 7 and own[3] == 4)
    assert(#truck:AddWheels() == 1)
    truck.Load = Types.Cargo()
    assert(#truck:AddWheels(truck.Load.Slots) == 1 and truck.Load.Slots[1] == 4))");
}

TEST_F(Scripts, MistakesAreErrorsThatChangeNothing) {
  truck->Load = Share(Cargo{.Slots = {1}});
  truck->Stock = {Cargo{.Slots = {1}}};
  truck->Routes = {{1, {1}}};
  // Items of Stock and Routes are handed out as copies, so a change inside one would be lost and
  // is refused instead. The table with keys up to 1 << 30 has gaps, and its length in Lua can be
  // any border, so it must not be taken for a huge list. '\27Lua' begins precompiled code, which
  // is not loaded as text.
  const std::pair<const char*, const char*> cases[] = {
      {"truck.Wheels = 300", "Wheels: uint8 expected, got 300"},
      {"truck.Wings = 2", "Truck has no member Wings"},
      {"truck:Drive()", "argument 1 of Drive: float expected"},
      {"truck:Drive(1, 2, 3)", "at most 2 arguments"},
      {"truck:Drive(0/0)", "got NaN"},
      {"truck.Drive(1, 2)", "call it with ':'"},
      {"truck:Drive(1, -1)", "test:1: no reverse"},
      {"Types.Truck.Take(true)", "no form of Truck.Take"},
      {"return Types.Lorry", "Types has no member Lorry"},
      {"truck.Load.Slots = {5, 'six'}", "Slots: list of int32 expected"},
      {"truck.Load.Slots[5] = 1", "the list has 1 items"},
      {"truck.Transform.Position = {math.huge, 0, 0}", "must be finite"},
      {"Types.Vector3.Up = {}", "cannot be written"},
      {"truck.Loaded.Add(truck, print)", "wrong kind"},
      {"return Types.Truck.Wheels", "belongs to an object"},
      {"local t = {}; t.Slots = t; truck.Load = t", "Cargo expected"},
      {"truck.Stock[1].Slots = {5}", "copy of an item"},
      {"truck.Stock[1].Slots[1] = 5", "copy of an item"},
      {"table.insert(truck.Routes[1], 5)", "copy of an item"},
      {"local t = {}; for i = 30, 0, -1 do t[1 << i] = 1 end; t[3] = 1; truck.Load.Slots = t", "list of int32"},
      {"Types.EffectSystem()", "use EffectSystem.Instance"},
      {"Types.Truck()", "no constructor"},
      {"require 'io'", "no script 'io'"},
      {"assert(load('\\27Lua'))", "binary chunk"},
      {"os.execute('true')", "nil value"},
      {"x = = 1", "test:1:"}};
  for (const auto& [code, message] : cases)
    EXPECT_THAT([&] { Run(code); }, ThrowsMessage<LuaError>(HasSubstr(message))) << code;
  EXPECT_EQ(truck->Wheels, 4);
  // The list {5, 'six'} failed at its second item, yet the first was not stored: a list is
  // converted as a whole before it replaces the old one.
  EXPECT_THAT(truck->Load->Slots, ElementsAre(1));
}

TEST_F(Scripts, ReplaceAnItemByAChangedCopy) {
  truck->Stock = {Cargo{2}, Cargo{1}};
  // Sorting works because items are read as copies and written back whole; if they were views of
  // their places, a swap would write one item over both. A change to an item follows the same way:
  // copy, change, assign.
  Run(R"(
    table.sort(truck.Stock, function(a, b) return a.Id < b.Id end)
    local changed = Types.Cargo(truck.Stock[1])
    changed.Slots = {5}
    truck.Stock[1] = changed)");
  EXPECT_EQ(truck->Stock[0].Id, 1);
  EXPECT_THAT(truck->Stock[0].Slots, ElementsAre(5));
  EXPECT_EQ(truck->Stock[1].Id, 2);
}

TEST_F(Scripts, ASetterKeepsNoPointerToAScriptsValue) {
  // The property stores a bare pointer, and Lua may collect the cargo at any time after the call,
  // so the value is refused before the setter can keep it.
  EXPECT_THAT([] { Run("truck.Favourite = Types.Cargo()"); }, ThrowsMessage<LuaError>(HasSubstr("cannot keep")));
  EXPECT_EQ(truck->Favourite(), nullptr);
}

TEST_F(Scripts, ATaskThatContainsItselfFails) {
  Run(R"(
    circle = Types.engine.Tasks.Sequence()
    circle.Children = {Types.engine.Tasks.Invert(circle), circle}
    local tree = truck.Owner:AddComponent("BehaviorTree")
    tree.Root = circle
    tree:Play())");
  Step();
  EXPECT_THAT(Logged.TakeErrors(), testing::Contains(HasSubstr("contains itself")));
  // Breaks the circle, as tasks that hold each other would otherwise keep each other alive.
  Run("circle.Children = {}");
}

TEST_F(Scripts, CannotReachWhatIsGone) {
  Run("tanks = truck.Tanks; truck.Loaded:Add(function(cargo) kept, slots = cargo, cargo.Slots end)");
  // The record lives for the length of this call. What the listener kept of it, the cargo and its
  // Slots, must still be readable after the full collection below.
  truck->Loaded(Cargo{7, {1, 2}});
  truck->Owner().DestroyNow();
  Step();
  Lua::Collect(true);
  // Id 7 and two slots survive, and IsAlive may still be asked of a destroyed object, unlike its
  // fields.
  EXPECT_EQ(Evaluate("kept.Id .. #slots .. tostring(truck:IsAlive())"), "72false");
  // The view of Tanks belongs to the truck and ends with it, though the script holds the view
  // itself.
  for (const char* code : {"return truck.Wheels", "return #tanks"}) {
    EXPECT_THAT([&] { Run(code); }, ThrowsMessage<LuaError>(HasSubstr("no longer exists")));
  }
}

TEST_F(Scripts, AFullCollectionForgetsOnlyTheClassesThatNothingUses) {
  // The script holds on to an enum value as a table key, an object and a class table. If a
  // collection dropped and rebuilt one of them, the lookup or a comparison would fail.
  Run("names = {[Types.Fuel.Oil] = 'oil'}; sameTruck = truck; cargo = Types.Cargo");
  for (int round = 0; round < 3; ++round) {
    Lua::Collect(true);
    EXPECT_EQ(Evaluate("names[Types.Fuel.Oil] .. tostring(sameTruck == truck) .. tostring(cargo == Types.Cargo)"),
              "oiltruetrue");
  }
}

TEST_F(Scripts, CallbacksKeepTheirIdentityAndStayOnTheMainThread) {
  Run(R"(
    heard = 0
    local function listener() heard = heard + 1 end
    truck.Loaded:Add(listener); truck.Loaded:Add(listener)
    truck.Loaded(Types.Cargo())
    truck.Loaded:Remove(listener)
    truck.Loaded(Types.Cargo())
    truck.Formula = function(n) return n * 2 end)");
  Lua::Collect(true);
  // The listener was added twice but heard once, and no more after Remove: the same Lua function
  // must give the same identity each time it is passed. That makes 1, followed by 4 * 2 = 8.
  EXPECT_EQ(Evaluate("heard .. truck.Formula(4)"), "18");
  EXPECT_TRUE(Lua::IsScripted(truck->Formula.Identity()));
  // A Lua state must not be entered by two threads at once, so a call from a background thread
  // raises an error instead of running the script.
  EXPECT_THROW(Await(InBackground([formula = truck->Formula] { return formula(1); })), LuaError);

  const Function<int(int)> outliving = truck->Formula;
  App.Restart();
  // The copy outlives the Lua state that it came from and then returns the default of its result
  // type.
  EXPECT_EQ(outliving(4), 0);
}

TEST_F(Scripts, AWalkPassesOverDestroyedItems) {
  truck->Trailers = {SceneObject::Create("a"), SceneObject::Create("b"), SceneObject::Create("c")};
  truck->Trailers[1]->DestroyNow();
  Run("seen = ''; for place, trailer in pairs(truck.Trailers) do seen = seen .. place .. trailer.Name end");
  // The destroyed item is skipped but keeps its place, so c is still third.
  EXPECT_EQ(Evaluate("seen"), "1a3c");
}

TEST_F(Scripts, AClosedCoroutineNoLongerAwaits) {
  Run(R"(
    local waiting = coroutine.create(function() awaited = truck:Deliver():Await() end)
    coroutine.resume(waiting)
    coroutine.close(waiting))");
  truck->Delivery.SetResult(Share(Cargo{}));
  EXPECT_EQ(Evaluate("awaited"), "nil");
}

TEST_F(Scripts, ALoanedRecordTakesWhatItLentAlong) {
  // FirstCrate returns a reference into the loaned record. It is good during the call, but unlike
  // a field such as Slots it is not kept for the script once the record goes.
  Run("truck.Loaded:Add(function(cargo) first = cargo:FirstCrate(); assert(#first == 2) end)");
  truck->Loaded(Cargo{.Crates = {{1, 2}}});
  EXPECT_THAT([] { Run("return #first"); }, ThrowsMessage<LuaError>(HasSubstr("no longer exists")));
}

TEST_F(Scripts, AwaitTasks) {
  // The coroutine runs up to Await and pauses there; setting the result resumes it, with no step
  // of the loop needed.
  Run("coroutine.wrap(function() awaited = truck:Deliver():Await().Id end)()");
  truck->Delivery.SetResult(Share(Cargo{.Id = 8}));
  EXPECT_EQ(Evaluate("awaited"), "8");
  // The first source already has its result, so the failure needs a new one.
  truck->Delivery = {};
  truck->Delivery.SetError(std::make_exception_ptr(std::runtime_error("lost")));
  // The task has failed before Then is called, and the callback is still told, with the error's
  // text as its second argument.
  Run("truck:Deliver():Then(function(cargo, failure) told = failure end)");
  EXPECT_EQ(Evaluate("told"), "lost");
}

TEST_F(Scripts, ChunksKeepTheirGlobalsAndModulesDoNot) {
  Lua::AddLoader([](const std::string& name) {
    return name == "tools" ? std::optional<std::string>("shared = 1") : std::nullopt;
  });
  const LuaTable own = Lua::NewEnvironment();
  own.Set("given", 5);
  Lua::Run(
      "require 'tools'\nfunction Sum(a, text) return a + given + shared + #text end\nfunction Fail() error('why') end",
      "own", own);
  // 10 + 5 + 1 + 2 = 18: `given` comes from the chunk's own environment, while `shared` was set by
  // the module and is found in the globals.
  EXPECT_EQ(own.FindFunction("Sum").Call<int>(10, "ab"), 18);
  // Sum was defined in the chunk's environment, so the globals have no such function and the call
  // gives the default 0.
  EXPECT_EQ(Lua::Call<int>("Sum", 10, "ab"), 0);
  EXPECT_EQ(Lua::Globals().Get<int>("shared"), 1);
  try {
    own.FindFunction("Fail").Call();
    FAIL();
  } catch (const LuaError& error) {
    EXPECT_STREQ(error.what(), "own:3: why");
    EXPECT_THAT(error.Trace(), HasSubstr("stack traceback"));
  }
}

// They share one compiled code.
TEST_F(Scripts, EnvironmentsOfOneChunkDoNotMeet) {
  // The text opens with a UTF-8 byte order mark, which must be skipped, and ends in a comment that
  // must not swallow anything placed after the code. No arguments are passed, so `...` adds
  // nothing and one value is returned.
  constexpr const char* Counter =
      "\xEF\xBB\xBF count = 0\nfunction Next() count = count + 1 return count end\nreturn 5, ... -- end";
  const LuaTable first = Lua::NewEnvironment(), second = Lua::NewEnvironment();
  // The loop copies the table handles, yet `Next` is found through the originals, as a copy refers
  // to the same Lua table.
  for (const LuaTable& each : {first, second}) EXPECT_EQ(Lua::Run(Counter, "own", each).size(), 1u);
  EXPECT_EQ(first.FindFunction("Next").Call<int>(), 1);
  EXPECT_EQ(first.FindFunction("Next").Call<int>(), 2);
  EXPECT_EQ(second.FindFunction("Next").Call<int>(), 1);

  // These texts would close, or leave open, a function wrapped around the chunk. They must be
  // reported as if the chunk stood alone, with its own line numbers.
  const std::pair<std::string, std::string> mistakes[] = {{"a = 1\nend", "own:2: <eof> expected near 'end'"},
                                                          {"a = 1\ndo", "own:2: 'end' expected near <eof>"},
                                                          {"end, function()", "own:1: <eof> expected near 'end'"}};
  for (const auto& [code, message] : mistakes)
    EXPECT_THAT([&] { Lua::Run(code, "own", first); }, testing::ThrowsMessage<LuaError>(message));
}

// Finds descriptions that scripts could not use: a default that does not fit its parameter.
TEST_F(Scripts, EveryDefaultFitsItsParameter) {
  for (const TypeInfo* type : Types::All()) {
    for (const auto* methods : {&type->Methods, &type->Constructors}) {
      for (const MethodInfo& method : *methods) {
        for (size_t i = 0; i < method.Defaults.size(); ++i) {
          // Defaults belong to the last parameters. Drive has two parameters and one default, so
          // default 0 goes with parameter 2 - 1 + 0 = 1, the speed.
          const TypeInfo& parameter = *method.Parameters[method.Parameters.size() - method.Defaults.size() + i].Type;
          EXPECT_TRUE(method.Defaults[i].ConvertTo(parameter, Temporary(parameter).Get()))
              << type->Name << '.' << method.Name;
        }
      }
    }
  }
}

}  // namespace Scripted
