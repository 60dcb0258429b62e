/*
 * Tries out three script systems, Lua, Quorl and Rumbel, each with a small script of its own.
 * ScriptsTrial packs and mounts the scripts as it wakes, then starts the systems, clicks a button
 * bound to a Lua view model and answers a custom Rumbel keyword. SquareWalker carries out the
 * "walk" events of its Quorl script. Results appear on labels, in movement and in the log.
 */
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/core/MonoEventManager.h"
#include "scripting/behaviours/QuorlBehaviour.h"
#include "scripting/lua/CallLuaSystem.h"
#include "scripting/lua/LuaViewModel.h"
#include "scripting/lua/ScriptsManager.h"
#include "scripting/rumbel/RumbelEnvironment.h"

using namespace engine;
using namespace Ashgrove::Scripts;
using namespace Ashgrove::Utility::TypeUtilities;

namespace {

// Packs one of this scene's folders, as the build does with the game's.
Shared<ScriptReader> Pack(const std::string& folder) {
  Dictionary<std::string, std::string> scripts;
  // Looks only at the top level of the folder; each script is stored under its bare file name.
  for (const auto& file :
       std::filesystem::directory_iterator(Application::ProgramFolder() / "trial-content/scripts" / folder))
    scripts.Add(file.path().filename(), Files::Read(file));
  const std::filesystem::path package = Application::Settings().PersistentDataPath / "Trial" / (folder + ".pack");
  // The package must be on disk before the reader is given its path.
  Files::Write(package, Torvane::Support::IO::ScriptPackage::WritePackage(scripts));
  return std::make_shared<ScriptReader>(package);
}

struct CounterModel : Ashgrove::Scripts::Lua::LuaViewModel {
  Ref<Button> Trigger;
  Ref<Label> Readout;
  // Nothing in this class changes it, so a count above zero comes from the script.
  int Clicks = 0;

  DESCRIBED(CounterModel)
};

DESCRIBE(CounterModel) {
  using Inject = Ashgrove::Scripts::Lua::LuaInjectAttribute;
  type.Inherits<LuaViewModel>();
  // The strings are the names the script uses for these fields, so both sides have to be changed
  // together.
  type.Fields<&CounterModel::Trigger>().With(Inject{"button"});
  type.Fields<&CounterModel::Readout>().With(Inject{"label"});
  type.Fields<&CounterModel::Clicks>().With(Inject{"clicks"});
}

class SquareWalker : public Quorl::QuorlBehaviour {
 protected:
  void OnStart() override {
    Init();
    Load();
    Step();
  }

 private:
  // Bound to the event "walk" by the description below. It returns at once, and the routine
  // reports the end through Finish().
  void DoWalk(Quorl::QuorlEventArg::Node arg) { StartRoutine(Walk(arg)); }
  Routine Walk(Quorl::QuorlEventArg::Node arg) {
    constexpr float Duration = 0.5f;
    // The x and y are an offset from the present place, not a target.
    const Vector3 from = GetTransform().LocalPosition(), way{ToFloat(arg->Child("x")), ToFloat(arg->Child("y")), 0};
    for (float share = 0; share < 1;) {
      co_await NextFrame();
      // Capped at 1 so that the walk ends exactly at its goal: frames of 0.2 seconds give 0.4, 0.8
      // and then 1 instead of 1.2.
      share = std::min(share + Time::Delta() / Duration, 1.0f);
      GetTransform().SetLocalPosition(from + way * share);
    }
    arg->Finish();
  }

  DESCRIBED(SquareWalker)
};

DESCRIBE(SquareWalker) {
  type.Inherits<QuorlBehaviour>().Methods<&SquareWalker::DoWalk>().With(Quorl::QuorlEventAttribute{"walk"});
}

class ScriptsTrial : public Component {
 public:
  Ref<Button> Clicked;
  Ref<Label> Gate;

 protected:
  void OnWake() override {
    Ashgrove::Scripts::Lua::LuaManager::I()->Mount(Pack("Lua"));
    Quorl::QuorlManager::I()->Mount(Pack("Quorl"));
    Rumbel::RumbelManager::I()->Mount(Pack("Rumbel"));
  }

  void OnStart() override {
    MonoEventManager::Instance()->Init();
    CallLuaSystem::Instance().Init();
    // Set before the script is created, since the script may reach the keyword as soon as it runs.
    // The handler is static and keeps `this`, so the component must outlive its use. Other
    // keywords get nullptr, meaning no action from here.
    Rumbel::RumbelEnv::OnCustomKeyword = [this](const std::string& keyword) -> Rumbel::RumbelAction {
      if (keyword != "Announce") return nullptr;
      return {this, [this](const Shared<Rumbel::RumbelEventArg>& arg) { StartRoutine(Announce(arg)); }};
    };
    Rumbel::RumbelEnvironment::I()->CreateRumbel("Gate.rumbel");
    StartRoutine(Click());
  }

 private:
  Routine Click() {
    co_await Seconds(0.5f);
    PointerEvents::Send(Clicked->Owner(), PointerEventKind::Click, {});
    // Read straight after the event is sent, so it shows only clicks handled within Send().
    Log::Info("The view model counts {0} click", Clicked->GetComponentInParent<CounterModel>()->Clicks);
  }

  Routine Announce(Shared<Rumbel::RumbelEventArg> arg) {
    Gate->SetText("Rumbel: " + arg->Value);
    Log::Info("Rumbel: " + arg->Value);
    co_await Seconds(0.5f);
    // Lets the script go on, half a second after its text was shown.
    arg->script()->AllowMoveNext();
  }

  DESCRIBED(ScriptsTrial)
};

DESCRIBE(ScriptsTrial) {
  // The negative order puts the mounting in OnWake() ahead of components with the default order,
  // whose scripts come from those packs.
  type.Inherits<Component>().Fields<&ScriptsTrial::Clicked, &ScriptsTrial::Gate>().ExecutionOrder(-1);
}

}  // namespace
