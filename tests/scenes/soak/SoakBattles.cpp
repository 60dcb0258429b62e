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
  int Objects = 0, Listeners = 0, Waits = 0;
  double LuaKilobytes = 0, ProcessKilobytes = 0;

  static Census Take(int waits);
  std::string ToString() const {
    return Format("{0} objects, {1} listeners, {2} waits, {3:F0} KB in Lua, {4:F0} KB in all", Objects, Listeners,
                  Waits, LuaKilobytes, ProcessKilobytes);
  }
};

Census Census::Take(int waits) {
  Census census{.Waits = waits};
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

// The first chapter again and again. What the process holds in the hub is compared with what it held after the second
// battle. A later one may still be the first to need an icon, a template or a class in Lua, which are loaded once and
// kept; a leak shows by growing in most battles.
class SoakBattles : public Sorties {
 protected:
  Routine Play() override {
    if (Battles() < FewestBattles) throw std::runtime_error(Format("it takes {0} battles to tell", FewestBattles));
    co_await Arrive();
    const Plan plan{.Chapter = Chapters.front(), .Weapon = Weapons.front(), .Hp = 5};
    for (int battle = 1; battle <= Battles(); ++battle) {
      co_await Fly(plan);
      co_await TakeCensus();
      std::puts(Format("Battle {0}: {1}; {2}", battle, ThePilot->Last().ToString(), counts_.back().ToString()).c_str());
    }
    ExpectNoLeak();
  }

  std::string Summary() const override {
    return Format("{0} battles; since the second {1} more objects, Lua grew by {2:F1} % and the process by {3:F1} %",
                  Battles(), counts_.back().Objects - Second().Objects, Growth(&Census::LuaKilobytes),
                  Growth(&Census::ProcessKilobytes));
  }

 private:
  static constexpr int FewestBattles = 6;
  static constexpr float Rest = 60;  // seconds, in which the waits of stopped routines fall due
  static constexpr double MostGrowth = 5, MostGrowthInLua = 10;  // percent

  static int Battles() { return Count(20); }
  const Census& Second() const { return counts_[1]; }
  double Growth(double Census::*size) const { return 100 * (counts_.back().*size / Second().*size - 1); }

  // Of the waits it takes the fewest, as the hub's own come and go.
  Routine TakeCensus() {
    size_t waits = Loop::WaitCount();
    for (const float end = Time::RealNow() + Rest; Time::RealNow() < end;) {
      co_await NextFrame();
      waits = std::min(waits, Loop::WaitCount());
    }
    counts_.push_back(Census::Take(static_cast<int>(waits)));
  }

  int BattlesThatAdded(const std::string& className) {
    int battles = 0;
    for (size_t i = 2; i < counts_.size(); ++i)
      battles += counts_[i].ObjectsByClass[className] > counts_[i - 1].ObjectsByClass[className];
    return battles;
  }

  void ExpectNoLeak() {
    const Census last = counts_.back();
    for (const auto& [name, count] : last.ObjectsByClass) {
      if (BattlesThatAdded(name) * 2 > Battles() - 2)
        Log::Error("Most battles leave a {0} behind: {1} by now", name, count);
    }
    if (last.Listeners != Second().Listeners) Log::Error("The number of listeners has changed");
    if (last.Waits != Second().Waits) Log::Error("The number of waits has changed");
    if (Growth(&Census::LuaKilobytes) >= MostGrowthInLua) Log::Error("Lua's memory has grown too much");
    if (Growth(&Census::ProcessKilobytes) >= MostGrowth) Log::Error("The process has grown too much");
  }

  std::vector<Census> counts_;  // after each battle

  DESCRIBED(SoakBattles)
};

DESCRIBE(SoakBattles) { type.Inherits<Sorties>(); }
