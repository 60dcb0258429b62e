#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/scene/loop/Time.h"

namespace engine {

class Camera;
class Collider;
struct Collision;

namespace detail {
struct ComponentClass;
}

// A piece of a scene object's behaviour. A subclass overrides the hooks it needs; those it doesn't cost nothing.
// An exception in a hook is logged and ends only that call.
class Component : public Object, public ComponentLookups<Component> {
 public:
  // Both throw MissingObject once the component is destroyed.
  SceneObject& Owner() const { return *owner_; }
  Transform& GetTransform() const { return Owner().GetTransform(); }
  SceneObject* OwnerIfAny() const { return owner_.Get(); }

  // The component's own switch.
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const { return running_; }
  bool HasWoken() const { return awake_; }

  // Runs the first step now. The routine stops when the object is deactivated or this component is destroyed; on an
  // inactive object it does not start, and an error is logged.
  RoutineHandle StartRoutine(Routine routine);
  void StopRoutines();

  // Calls a described method after that much game time, also when the object is inactive by then.
  void CallLater(std::string_view method, float seconds);
  // Without a name, all of them.
  void CancelCalls(std::string_view method = {});
  bool HasPendingCall(std::string_view method) const;

  // Only this component: at the end of the frame or after that much game time, or at once.
  void Destroy(float delay = 0);
  void DestroyNow();

  // The hooks that services raise through SceneObject::Notify. They reach disabled components too.
  virtual void OnApplicationQuit() {}
  virtual void OnApplicationPause(bool /*paused*/) {}
  // SetActive was called on the object, whatever it asks for, and has not acted yet.
  virtual void OnSetActive() {}
  // Both also when it is an ancestor that gets another parent.
  virtual void OnBeforeParentChanged() {}
  virtual void OnParentChanged() {}
  // A child came, went or changed its place among its siblings.
  virtual void OnChildrenChanged() {}
  virtual void OnCanvasChanged() {}
  // A group on this object or above it was switched, or changed its alpha or whether it is interactable.
  virtual void OnCanvasGroupChanged() {}
  virtual void OnRectChanged() {}
  virtual void OnBecameVisible() {}
  virtual void OnBecameInvisible() {}
  virtual void OnWillRender(Camera&) {}
  virtual void OnTriggerEnter(Collider& /*other*/) {}
  virtual void OnTriggerStay(Collider& /*other*/) {}
  virtual void OnTriggerExit(Collider& /*other*/) {}
  virtual void OnCollisionEnter(const Collision&) {}
  virtual void OnCollisionStay(const Collision&) {}
  virtual void OnCollisionExit(const Collision&) {}
  virtual void OnParticlesStopped() {}
  virtual void OnParticleCollision(SceneObject& /*other*/) {}
  // The pointer on the object's collider. The UI's pointer events have interfaces of their own.
  virtual void OnMouseEnter() {}
  virtual void OnMouseOver() {}
  virtual void OnMouseExit() {}
  virtual void OnMouseDown() {}
  virtual void OnMouseDrag() {}
  virtual void OnMouseUp() {}
  virtual void OnMouseClick() {}
  // A message by name; false when this component has no use for it. Calls the described method of that name.
  virtual bool OnMessage(std::string_view method, const Value& argument);

 protected:
  Component() = default;

  // Once, when the object is first active; the fields are filled and the children exist.
  virtual void OnWake() {}
  virtual void OnEnable() {}
  // Once, before the first of the three steps below.
  virtual void OnStart() {}
  virtual void OnFixedStep() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnDisable() {}
  // Only for a component that has woken.
  virtual void OnDestroy() {}

 private:
  friend class ComponentLookups<Component>;
  friend class SceneObject;
  friend class detail::Hooks;

  const SceneObject& Searched() const { return Owner(); }
  // Raises whichever of wake, enable and disable is due.
  void Sync();
  // The two halves of destruction: the hooks, then the leaving.
  void Finish();
  void Release();

  Ref<SceneObject> owner_;
  detail::ComponentClass* class_ = nullptr;
  uint32_t instanceIndex_ = 0;
  uint32_t hookIndex_[3] = {};
  bool enabled_ = true;
  bool awake_ = false;
  bool waking_ = false;  // enabling waits until the wake hook has returned
  bool running_ = false;
  bool started_ = false;
  bool dying_ = false;
  bool finished_ = false;

  DESCRIBED(Component)
};

}  // namespace engine

// Hardly any component does without it.
#include "engine/scene/Transform.h"
