/*
 * Runs a Quorl script in turns with a component. The script's step names an event, Call queues it
 * for the end of the frame, and the event's method on the container finishes its argument, which
 * runs step again. Because Call waits, an event that finishes at once does not nest deeper on the
 * stack. Bind must have filled actions_ before a queued event is looked up.
 */
#include "scripting/behaviours/QuorlBehaviour.h"

#include "engine/base/types/Describe.h"
#include "scripting/lua/LuaEnvironment.h"
#include "scripting/lua/LuaViewModel.h"
#include "scripting/lua/ScriptsManager.h"

using namespace engine;

namespace Ashgrove::Scripts::Quorl {

Ref<QuorlScript> QuorlScript::Create(const std::string& path, Ref<Object> container, Ref<Lua::LuaViewModel> viewmodel) {
  const Ref<QuorlScript> script = new QuorlScript(container, viewmodel);
  try {
    script->CreateQuorl(path);
    script->Bind();
    script->preload_.Call();
  } catch (...) {
    // preload can already have called Destroy, which scripts reach through `this`, so the script
    // is checked first.
    if (script) script->Destroy();
    throw;
  }
  return script;
}

void QuorlScript::CreateQuorl(const std::string& path) {
  const Shared<ScriptData> script = QuorlManager::I()->Get(path);
  instance_ = Lua::LuaEnvironment::I()->CreateLua(script->Content, "Quorl." + script->Name, viewmodel_);
  instance_.Set("this", Ref(this));
  step_ = instance_.FindFunction("step");
  start_ = instance_.FindFunction("start");
  preload_ = instance_.FindFunction("preload");
}

void QuorlScript::Bind() {
  const TypeInfo& type = container_->GetType();
  for (const MethodInfo& method : type.Methods) {
    const auto* event = method.Attributes.Find<QuorlEventAttribute>();
    if (!event || method.IsStatic) continue;
    if (method.Result)
      throw std::logic_error(Format("{0}.{1} returns a value and is no event", type.Name, method.Name));
    // An event needs exactly one Node parameter. A method of another shape still takes its name,
    // with none stored, so calling it does nothing.
    const bool fits = method.Parameters.size() == 1 && method.Parameters[0].Type == &TypeOf<QuorlEventArg::Node>();
    if (!actions_.TryAdd(event->Name, fits ? &method : nullptr))
      Log::Warning("Duplicate quorl event key {0} in {1}!", event->Name, type.FullName);
  }
}

void QuorlScript::Call(const std::string& name, QuorlEventArg::Node arg) {
  RoutineHandle::Start(CallAtEndOfFrame(this, name, std::move(arg)));
}

// The parameters are copies, as the caller's may be gone when the wait ends. An event queued in
// round 0 is dropped if CancelCalls has made it 1 by then.
Routine QuorlScript::CallAtEndOfFrame(Ref<QuorlScript> script, std::string name, QuorlEventArg::Node arg) {
  const uint32_t round = script->round_;
  co_await EndOfFrame();
  if (!script || !script->container_ || script->round_ != round) co_return;
  const MethodInfo* action = script->actions_.ValueOr(name);
  if (!action) co_return;
  // Invoke takes a list of pointers to the arguments, here with a single entry.
  void* const argument = &arg;
  action->Invoke(Object::StaticType().Resolve(script->container_.Get()).Address, &argument, nullptr);
}

void QuorlScript::Notify(const std::string& name) { viewmodel_->Notify(name); }

void QuorlScript::Destroy() {
  Dispose();
  step_ = start_ = preload_ = {};
  Retire();
}

void QuorlBehaviour::Init() {
  DropScript();
  quorl = QuorlScript::Create(quorlName, this, viewModel);
}

void QuorlBehaviour::Load() {
  if (quorl) quorl->Load();
}

void QuorlBehaviour::Step() {
  if (quorl) quorl->Step();
}

void QuorlBehaviour::DropScript() {
  if (quorl) quorl->Destroy();
}

DESCRIBE(QuorlScript) {
  using S = QuorlScript;
  type.Inherits<Object>()
      .Makers<&S::Create>()
      .Properties<&S::LuaInstance>()
      .Methods<&S::Call, &S::Load, &S::Step, &S::Notify, &S::Dispose, &S::Destroy>();
}

DESCRIBE(QuorlBehaviour) {
  using B = QuorlBehaviour;
  type.Inherits<Component>()
      .Fields<&B::quorlName, &B::viewModel>()
      .State<&B::quorl>()
      .Methods<&B::Init, &B::Load, &B::Step>();
}

}  // namespace Ashgrove::Scripts::Quorl
