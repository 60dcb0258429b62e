#pragma once
// A component whose script says what it does next. The script's "step" calls one of the component's events, and the
// event finishes its argument when it is done, which runs "step" again:
//
//   function step()
//     local arg = Types.QuorlEventArg.Create()
//     arg:Set("seconds", 2); arg:Bind(this); this:Call("wait", arg)
//   end
//
//   type.Methods<&Fuse::DoWait>().With(QuorlEventAttribute{"wait"});
#include "engine/lua/LuaValues.h"
#include "engine/scene/Component.h"
#include "scripting/behaviours/QuorlEventArg.h"

namespace Ashgrove::Scripts::Lua {
class LuaViewModel;
}

namespace Ashgrove::Scripts::Quorl {

inline namespace Attribute {

// On a method that takes a QuorlEventArg::Node and returns nothing.
struct QuorlEventAttribute {
  std::string Name;
};

}  // namespace Attribute

// One instance of a script of the Quorl package, which knows it as `this`. It lives until it is destroyed.
class QuorlScript : public engine::Object {
 public:
  // Runs the script, binds the container's events and calls "preload". Leaves nothing behind when that throws.
  static engine::Ref<QuorlScript> Create(const std::string& path, engine::Ref<engine::Object> container,
                                         engine::Ref<Lua::LuaViewModel> viewmodel);

  engine::LuaTable LuaInstance() const { return instance_; }
  // Runs the event at the end of the frame. An unknown name does nothing.
  void Call(const std::string& name, QuorlEventArg::Node arg);
  // Drops the events that are still due.
  void CancelCalls() { ++round_; }
  // The script's "start" and "step".
  void Load() const { start_.Call(); }
  void Step() const { step_.Call(); }
  // Copies the script's value of that name back into the view model.
  void Notify(const std::string& name);

  // Lets go of the script's table. Its functions stay, so a pooled object can start it again.
  void Dispose() { instance_ = {}; }
  // Also drops the events that are still due.
  void Destroy();

 private:
  QuorlScript(engine::Ref<engine::Object> container, engine::Ref<Lua::LuaViewModel> viewmodel)
      : container_(container), viewmodel_(viewmodel) {}

  void CreateQuorl(const std::string& path);
  void Bind();
  static engine::Routine CallAtEndOfFrame(engine::Ref<QuorlScript> script, std::string name, QuorlEventArg::Node arg);

  engine::Dictionary<std::string, const engine::MethodInfo*> actions_;  // none for a method of the wrong shape
  engine::LuaTable instance_;
  engine::LuaFunction step_, start_, preload_;
  engine::Ref<engine::Object> container_;
  engine::Ref<Lua::LuaViewModel> viewmodel_;
  uint32_t round_ = 0;

  DESCRIBED(QuorlScript)
};

// A subclass offers the events, and decides when to Init, Load and take the first Step.
class QuorlBehaviour : public engine::Component {
 public:
  std::string quorlName;
  engine::Ref<Lua::LuaViewModel> viewModel;
  engine::Ref<QuorlScript> quorl;

  ~QuorlBehaviour() override { DropScript(); }

  // Begins with a fresh instance of the script.
  virtual void Init();
  virtual void Load();
  virtual void Step();

 protected:
  void OnDestroy() override { DropScript(); }

 private:
  void DropScript();

  DESCRIBED(QuorlBehaviour)
};

}  // namespace Ashgrove::Scripts::Quorl
