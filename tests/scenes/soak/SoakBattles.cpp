#include <malloc.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>
#include <map>

#include "Sorties.h"
#include "engine/assets/Asset.h"
#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/lua/Lua.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/loop/Loop.h"
#include "framework/game/resources/Resources.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/widgets/popups/ModalDialog.h"

using namespace engine;

namespace {

// An asset's name, or that of the template or the scene's object that the thing belongs to.
std::string OriginOf(const Object& object) {
  if (const auto* asset = dynamic_cast<const Asset*>(&object)) return asset->Name;
  const auto* component = dynamic_cast<const Component*>(&object);
  const auto* thing = component ? component->OwnerIfAny() : dynamic_cast<const SceneObject*>(&object);
  const std::string path = thing ? thing->Path() : "";
  return path.substr(0, path.find('/'));
}

// What the process holds.
struct Census {
  std::map<std::string, int> Objects;  // by class and origin
  int ObjectCount = 0, Listeners = 0, Waits = 0;
  double LuaKilobytes = 0, ProcessKilobytes = 0;

  static Census Take(int waits);
  std::string ToString() const {
    return Format("{0} objects, {1} listeners, {2} waits, {3:F2} KB in Lua, {4:F0} KB in all", ObjectCount, Listeners,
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
  malloc_trim(0);  // likewise, what has been freed is no growth
  double pages = 0, residentPages = 0;
  std::ifstream("/proc/self/statm") >> pages >> residentPages;
  census.ProcessKilobytes = residentPages * getpagesize() / 1024;
  for (const Object* object : detail::livingObjects) {
    if (!object) continue;
    const std::string origin = OriginOf(*object);
    if (origin == "_objectPool_") continue;  // what the hub has parked, such as another chapter's model, goes with it
    ++census.ObjectCount;
    ++census.Objects[Format("{0} \"{1}\"", object->GetType().Name, origin)];
  }
  return census;
}

// Lua's tables of its strings, of the classes in use and of what the game holds of it keep the size of their busiest
// moment. So they are given one that no battle exceeds; half of the strings stay, or the table would shrink at times.
void CrowdLua() {
  Lua::Run(R"(
    crowd = {}
    for i = 1, 6000 do crowd[i] = "word " .. i end
    for i = 3001, 6000 do crowd[i] = nil end
    function UseEnumerator(type, name)
      local scope = Types
      for part in type:gmatch("[^.]+") do scope = scope[part] end
      return scope[name] ~= nil
    end)",
           "crowd");
  for (const TypeInfo* type : Types::All()) {
    if (!type->Enumerators.empty()) Lua::Call<bool>("UseEnumerator", type->FullName, type->Enumerators.front().Name);
  }
  std::vector<LuaTable> held;
  while (held.size() < 2000) held.push_back(Lua::NewTable());
}

}  // namespace

// Battles over all chapters and weapons. What the process holds in the hub must be what it held after the second.
// Three things are kept from their first use on purpose, and so come first: the hub's models of the weapons, the
// service that runs the nightmare's patterns, and the glyphs that content shows.
class SoakBattles : public Sorties {
 protected:
  Routine Play() override {
    if (Battles() < 3) throw std::runtime_error("it takes three battles to tell");
    co_await Arrive();
    co_await OwnEverything();
    for (const int weapon : Weapons) co_await Wear(weapon);
    std::ranges::reverse(Chapters);
    Assets::Load<Sprite>("UI/Kit/Glyphs.asset#chevron-double-down");
    for (const int chapter : Chapters) GameHelper::LoadIconSprite(Format("chapter_{0}", chapter));
    CrowdLua();
    for (int battle = 0; battle < Battles(); ++battle) {
      const Plan plan{.Chapter = Chapters[battle % Chapters.size()],
                      .Weapon = Weapons[(battle + battle / Chapters.size()) % Weapons.size()],
                      .Attack = 3,
                      .Hp = 20};
      co_await Fly(plan);
      co_await TakeCensus();
      if (battle <= 1) second_ = last_;
      std::puts(Format("Battle {0}: {1}; {2}", battle + 1, ThePilot->Last().ToString(), last_.ToString()).c_str());
      if (battle > 1) Compare();
    }
  }

  std::string Summary() const override {
    return Format("{0} battles; since the second the process grew by {1:F1} %", Battles(), ProcessGrowth());
  }

 private:
  static constexpr float Rest = 60;               // seconds, in which the waits of stopped routines fall due
  static constexpr double MostProcessGrowth = 5;  // percent
  static constexpr double LuaSlack = 0.5;         // kilobytes: a few words that scripts have met by then

  static int Battles() { return Count(20); }
  double ProcessGrowth() const { return 100 * (last_.ProcessKilobytes / second_.ProcessKilobytes - 1); }

  Routine Wear(int weapon) {
    const Plan plan{.Weapon = weapon};
    return Equip(plan);
  }

  // The hub may tell of a chapter that has opened.
  static void ClickNewsAway() {
    const Transform& news = Scenes::FindFirst<UIMainCtrl>()->modalPromptNode->GetTransform();
    if (const Ref<ModalDialog> dialog = news.GetComponentInChildren<ModalDialog>()) dialog->Close(0);
  }

  // Of the waits it takes the fewest, as the hub's own come and go.
  Routine TakeCensus() {
    co_await Wear(Weapons.front());
    size_t waits = Loop::WaitCount();
    for (const float end = Time::RealNow() + Rest; Time::RealNow() < end;) {
      co_await NextFrame();
      ClickNewsAway();
      waits = std::min(waits, Loop::WaitCount());
    }
    last_ = Census::Take(static_cast<int>(waits));
  }

  void Compare() const {
    if (last_.ObjectCount != second_.ObjectCount) Log::Error("The number of objects has changed{0}", ChangedObjects());
    if (last_.Listeners != second_.Listeners) Log::Error("The number of listeners has changed");
    if (last_.Waits != second_.Waits) Log::Error("The number of waits has changed");
    if (last_.LuaKilobytes - second_.LuaKilobytes > LuaSlack) Log::Error("Lua's memory has grown");
    if (ProcessGrowth() >= MostProcessGrowth) Log::Error("The process has grown too much");
  }

  std::string ChangedObjects() const {
    std::map<std::string, int> changes = last_.Objects;
    for (const auto& [name, count] : second_.Objects) changes[name] -= count;
    std::string text;
    for (const auto& [name, change] : changes) {
      if (change != 0) text += Format("\n  {0}: {1}{2}", name, change > 0 ? "+" : "", change);
    }
    return text;
  }

  Census second_, last_;

  DESCRIBED(SoakBattles)
};

DESCRIBE(SoakBattles) { type.Inherits<Sorties>(); }
