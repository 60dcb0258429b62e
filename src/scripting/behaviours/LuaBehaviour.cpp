/*
 * Runs one Lua script as a component. On waking it runs the script's content, takes the table
 * named like the script and looks up one function per event; from then on the engine's hooks call
 * those functions with the table as self. The three per-frame steps go through steps_, which holds
 * copies of function and table, so functions_ must be filled before SetLuaInstance runs. On
 * destruction the script hears of it first, while its table still stands, and then everything is
 * let go.
 */
#include "scripting/behaviours/LuaBehaviour.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/loop/StepChoice.h"
#include "framework/ashgrove/binding/PresetBinder.h"
#include "framework/ashgrove/pool/PrefabPool.h"
#include "scripting/lua/LuaEnvironment.h"
#include "scripting/lua/LuaViewModel.h"
#include "scripting/lua/ScriptsManager.h"

using namespace engine;

namespace Ashgrove::Scripts::Lua {

Shared<ScriptData> LuaBehaviour::LuaData() const { return LuaManager::I()->Get(lua_file); }

void LuaBehaviour::OnWake() {
  // A script that fails to load has no steps either.
  LeaveUnusedSteps();
  LoadScript();
  LeaveUnusedSteps();
  instance_.FindFunction("Awake").Call(instance_);
}

// Each name's place is its Event value, so a name moved here but not in the enum sends events to
// the wrong function. Update, LateUpdate and FixedUpdate must stay 0 to 2, as steps_ has only
// those places. Some names differ from the hooks: OnCollisionEnter reaches the script as
// OnColliderEnter, and OnMouseClick as OnMouseUpAsButton.
void LuaBehaviour::LoadScript() {
  // In the order of Event.
  // clang-format off
  static constexpr std::array<std::string_view, EventCount> Names = {
      "Update", "LateUpdate", "FixedUpdate", "Start", "OnEnable", "OnDisable", "OnDestroy", "OnBecameVisible",
      "OnBecameInvisible", "OnApplicationQuit", "OnColliderEnter", "OnColliderExit", "OnTriggerEnter", "OnTriggerExit",
      "OnPointerEnter", "OnPointerExit", "OnPointerDown", "OnPointerUp", "OnMouseDown", "OnMouseDrag", "OnMouseEnter",
      "OnMouseExit", "OnMouseOver", "OnMouseUp", "OnMouseUpAsButton", "OnBeforeTransformParentChanged",
      "OnCanvasGroupChanged", "OnCanvasHierarchyChanged", "OnTransformChildrenChanged", "OnTransformParentChanged",
      "OnSpawn", "OnDespawn"};
  // clang-format on
  const Shared<ScriptData> script = LuaData();
  root_ = LuaEnvironment::I()->CreateLua(script->Content, script->Name, viewmodel, presets);
  instance_ = root_.Get(script->Name).TryAs<LuaTable>().value_or(LuaTable());
  if (!instance_) throw Exceptions::LuaClassNotFoundException(script->Path, script->Name);
  instance_.Set("this", Ref(this));
  for (size_t event = 0; event < EventCount; ++event) functions_[event] = instance_.FindFunction(Names[event]);
  SetLuaInstance(instance_);
}

// The functions are not looked up again: those of the loaded script now run with the new table as
// self. steps_ must be refilled because it holds its own copies, while Forward reads instance_ at
// each call.
void LuaBehaviour::SetLuaInstance(LuaTable instance) {
  instance_ = std::move(instance);
  for (size_t step = 0; step < steps_.size(); ++step) steps_[step] = {functions_[step], instance_};
}

// A subclass may have work of its own in any of them.
void LuaBehaviour::LeaveUnusedSteps() {
  // For a plain LuaBehaviour whose script has only Update, Frame stays on while FixedStep and
  // LateFrame are turned off.
  if (typeid(*this) != typeid(LuaBehaviour)) return;
  const auto has = [this](Event event) { return static_cast<bool>(functions_[event]); };
  ChooseSteps(*this, {.FixedStep = has(FixedUpdate), .Frame = has(Update), .LateFrame = has(LateUpdate)});
}

void LuaBehaviour::OnDestroy() {
  Guard([this] { Forward(Destroyed); }, lua_file);
  ReleaseAll();
  // functions_ is emptied before SetLuaInstance, which copies from it; the other way round, steps_
  // would keep the old functions.
  functions_ = {};
  root_ = {};
  SetLuaInstance({});
  presets.clear();
  viewmodel = nullptr;
}

void LuaBehaviour::Notify(const std::string& name) { viewmodel->Notify(name); }
void LuaBehaviour::Despawn() { pool_->Despawn(Owner()); }

void LuaBehaviour::Forward(Event event) const { functions_[event].Call(instance_); }

void LuaBehaviour::OnCollisionEnter(const Collision& collision) {
  functions_[ColliderEnter].Call(instance_, collision);
}
void LuaBehaviour::OnCollisionExit(const Collision& collision) { functions_[ColliderExit].Call(instance_, collision); }
void LuaBehaviour::OnTriggerEnter(Collider& other) { functions_[TriggerEnter].Call(instance_, Ref(&other)); }
void LuaBehaviour::OnTriggerExit(Collider& other) { functions_[TriggerExit].Call(instance_, Ref(&other)); }
void LuaBehaviour::OnPointerEnter(const PointerEvent& event) { functions_[PointerEnter].Call(instance_, event); }
void LuaBehaviour::OnPointerExit(const PointerEvent& event) { functions_[PointerExit].Call(instance_, event); }
void LuaBehaviour::OnPointerDown(const PointerEvent& event) { functions_[PointerDown].Call(instance_, event); }
void LuaBehaviour::OnPointerUp(const PointerEvent& event) { functions_[PointerUp].Call(instance_, event); }

DESCRIBE(ILuaBehaviour) { type.Properties<&ILuaBehaviour::LuaInstance, &ILuaBehaviour::LuaData>(); }

DESCRIBE(LuaBehaviour) {
  using B = LuaBehaviour;
  type.Inherits<Component>()
      .Implements<ILuaBehaviour, ScriptOwner, Common::IPrefabPoolObject>()
      .Fields<&B::lua_file, &B::presets, &B::viewmodel>()
      .Property<&B::LuaInstance, &B::SetLuaInstance>()
      .Methods<&B::SetLuaScript, &B::Notify>();
}

}  // namespace Ashgrove::Scripts::Lua
