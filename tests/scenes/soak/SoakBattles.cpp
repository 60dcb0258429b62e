#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <map>

#include "Sorties.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/scene/loop/Loop.h"

using namespace engine;

namespace {

// What the process holds.
struct Census {
  std::map<std::string, int> ObjectsByClass;
  size_t Objects = 0, Listeners = 0, Waits = 0;
  double LuaKilobytes = 0, ProcessKilobytes = 0;

  static Census Take();
  std::string ToString() const {
    return Format("{0} objects, {1} listeners, {2} waits, {3:F0} KB in Lua, {4:F0} KB in all", Objects, Listeners,
                  Waits, LuaKilobytes, ProcessKilobytes);
  }
};

Census Census::Take() {
  Census census{.Waits = Loop::WaitCount()};
  census.Listeners = Lua::Run("return Types.EventManager.ListenerCount()", "census").at(0).As<int>();
  // What has a finalizer goes only in the second collection.
  Lua::Collect(true);
  Lua::Collect(true);
  census.LuaKilobytes = Lua::Call<double>("collectgarbage", "count");
  for (const Object* object : detail::livingObjects) {
    if (object) ++census.Objects, ++census.ObjectsByClass[object->GetType().FullName];
  }
  double pages = 0, residentPages = 0;
  std::ifstream("/proc/self/statm") >> pages >> residentPages;
  census.ProcessKilobytes = residentPages * getpagesize() / 1024;
  return census;
}

}  // namespace

// The first chapter again and again. In the hub, the process must hold no more than it did after the second battle.
class SoakBattles : public Sorties {
 protected:
  Routine Play() override {
    if (Battles() < 3) throw std::runtime_error("it takes three battles to compare");
    co_await Arrive();
    const Plan plan{.Chapter = Chapters.front(), .Weapon = Weapons.front(), .Hp = 5};
    for (int battle = 1; battle <= Battles(); ++battle) {
      co_await Fly(plan);
      co_await RealSeconds(Rest);
      last_ = Census::Take();
      if (battle == 2) second_ = last_;
      std::puts(Format("Battle {0}: {1}; {2}", battle, ThePilot->Last().ToString(), last_.ToString()).c_str());
    }
    Compare();
  }

  std::string Summary() const override {
    return Format("{0} battles, {1}, grown by {2:F1} % since the second", Battles(), last_.ToString(), Growth());
  }

 private:
  static constexpr float Rest = 10;
  static constexpr double MostGrowth = 5;  // percent

  static int Battles() { return Count(20); }
  double Growth() const { return 100 * (last_.ProcessKilobytes / second_.ProcessKilobytes - 1); }

  void Compare() {
    const auto expectNoMore = [](const std::string& what, double before, double now) {
      if (now > before) Log::Error("{0}: {1:F0} after the second battle, and {2:F0} now", what, before, now);
    };
    for (const auto& [name, count] : last_.ObjectsByClass) expectNoMore(name, second_.ObjectsByClass[name], count);
    expectNoMore("Listeners", second_.Listeners, last_.Listeners);
    expectNoMore("Waits", second_.Waits, last_.Waits);
    expectNoMore("Lua's kilobytes", second_.LuaKilobytes, last_.LuaKilobytes);
    if (Growth() >= MostGrowth) Log::Error("The process has grown by {0:F1} %", Growth());
  }

  Census second_, last_;

  DESCRIBED(SoakBattles)
};

DESCRIBE(SoakBattles) { type.Inherits<Sorties>(); }
