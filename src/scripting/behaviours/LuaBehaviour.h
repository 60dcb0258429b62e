#pragma once
#include <array>

#include "engine/lua/LuaMethod.h"
#include "engine/ui/pointer/PointerEvent.h"
#include "framework/ashgrove/pool/PrefabPoolObject.h"
#include "scripting/lua/ScriptOwner.h"

namespace Ashgrove::Common {
class PresetBinder;
}
namespace Torvane::Support::IO::ScriptPackage {
struct ScriptData;
}

namespace Ashgrove::Scripts::Lua {

class LuaViewModel;

inline namespace Api {

class ILuaBehaviour {
 public:
  virtual ~ILuaBehaviour() = default;

  // The script's class table; empty until the component has woken, and when that failed.
  virtual engine::LuaTable LuaInstance() const = 0;
  virtual engine::Shared<Torvane::Support::IO::ScriptPackage::ScriptData> LuaData() const = 0;

  DESCRIBED(ILuaBehaviour)
};

}  // namespace Api

// Lets a script of the Lua package drive an object. The script makes a table named like its file, whose methods are
// called for the object's events and whose field `this` is the component:
//
//   Door = {}                                      -- LuaBehaviour: {lua_file: Rooms/Door.lua}
//   function Door:OnTriggerEnter(other) self.this.Owner:SetActive(false) end
//
// The methods are looked up once, on waking. A subclass that overrides a hook calls the base's.
class LuaBehaviour : public engine::Component,
                     public ILuaBehaviour,
                     public ScriptOwner,
                     public Common::IPrefabPoolObject,
                     public engine::IPointerEnterHandler,
                     public engine::IPointerExitHandler,
                     public engine::IPointerDownHandler,
                     public engine::IPointerUpHandler {
 public:
  std::string lua_file;
  std::vector<engine::Ref<Common::PresetBinder>> presets;
  engine::Ref<LuaViewModel> viewmodel;

  // Only of use before the component wakes.
  void SetLuaScript(const std::string& luaFile) { lua_file = luaFile; }
  engine::LuaTable LuaInstance() const override { return instance_; }
  void SetLuaInstance(engine::LuaTable instance);
  engine::Shared<Torvane::Support::IO::ScriptPackage::ScriptData> LuaData() const override;
  // Copies the script's value of that name back into the view model.
  void Notify(const std::string& name);

  engine::Ref<Common::PrefabPool> NativePoolBase() const override { return pool_; }
  void SetNativePoolBase(engine::Ref<Common::PrefabPool> pool) override { pool_ = pool; }
  void Despawn() override;
  void OnSpawn() override { Forward(Spawn); }
  void OnDespawn() override { Forward(Despawned); }

  void OnBecameVisible() override { Forward(BecameVisible); }
  void OnBecameInvisible() override { Forward(BecameInvisible); }
  void OnApplicationQuit() override { Forward(ApplicationQuit); }
  void OnCollisionEnter(const engine::Collision& collision) override;
  void OnCollisionExit(const engine::Collision& collision) override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnPointerEnter(const engine::PointerEvent& event) override;
  void OnPointerExit(const engine::PointerEvent& event) override;
  void OnPointerDown(const engine::PointerEvent& event) override;
  void OnPointerUp(const engine::PointerEvent& event) override;
  void OnMouseDown() override { Forward(MouseDown); }
  void OnMouseDrag() override { Forward(MouseDrag); }
  void OnMouseEnter() override { Forward(MouseEnter); }
  void OnMouseExit() override { Forward(MouseExit); }
  void OnMouseOver() override { Forward(MouseOver); }
  void OnMouseUp() override { Forward(MouseUp); }
  void OnMouseClick() override { Forward(MouseUpAsButton); }
  void OnBeforeParentChanged() override { Forward(BeforeParentChanged); }
  void OnCanvasGroupChanged() override { Forward(CanvasGroupChanged); }
  void OnCanvasChanged() override { Forward(CanvasChanged); }
  void OnChildrenChanged() override { Forward(ChildrenChanged); }
  void OnParentChanged() override { Forward(ParentChanged); }

 protected:
  void OnWake() override;
  void OnEnable() override { Forward(Enable); }
  void OnStart() override { Forward(Start); }
  void OnFixedStep() override { steps_[FixedUpdate](); }
  void OnFrame() override { steps_[Update](); }
  void OnLateFrame() override { steps_[LateUpdate](); }
  void OnDisable() override { Forward(Disable); }
  void OnDestroy() override;

 private:
  // clang-format off
  enum Event {
    Update, LateUpdate, FixedUpdate, Start, Enable, Disable, Destroyed, BecameVisible, BecameInvisible, ApplicationQuit,
    ColliderEnter, ColliderExit, TriggerEnter, TriggerExit, PointerEnter, PointerExit, PointerDown, PointerUp,
    MouseDown, MouseDrag, MouseEnter, MouseExit, MouseOver, MouseUp, MouseUpAsButton,
    BeforeParentChanged, CanvasGroupChanged, CanvasChanged, ChildrenChanged, ParentChanged, Spawn, Despawned, EventCount
  };
  // clang-format on

  void LoadScript();
  void LeaveUnusedSteps();
  void Forward(Event event) const;

  std::array<engine::LuaMethod, FixedUpdate + 1> steps_;
  engine::LuaTable instance_;
  std::array<engine::LuaFunction, EventCount> functions_;
  engine::LuaTable root_;
  engine::Ref<Common::PrefabPool> pool_;

  DESCRIBED(LuaBehaviour)
};

}  // namespace Ashgrove::Scripts::Lua
