#pragma once
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"

namespace Ashgrove::Interactive {

// Something that an InteractiveReceiver can act on.
class IInteractiveHandler {
 public:
  virtual ~IInteractiveHandler() = default;

  virtual engine::Ref<engine::SceneObject> GetSceneObject() const = 0;
  virtual engine::Transform& GetTransform() const = 0;
  virtual engine::Vector3 GetPosition() const = 0;
  virtual void OnInteract() = 0;

  DESCRIBED(IInteractiveHandler)
};

// Makes itself known to the receivers that are inside its trigger. Its object needs at least one collider, and all of
// them must be triggers; otherwise it disables itself on waking, and throws.
class InteractiveObject : public engine::Component, public IInteractiveHandler {
 public:
  // For whatever comes and goes, receiver or not. They carry this object, not the other.
  engine::BindableEvent<engine::Ref<engine::SceneObject>> onEnterInteractiveArea;
  engine::BindableEvent<engine::Ref<engine::SceneObject>> onLeaveInteractiveArea;
  engine::BindableEvent<> onInteract;

  engine::Ref<engine::SceneObject> GetSceneObject() const override { return OwnerIfAny(); }
  engine::Transform& GetTransform() const override { return Component::GetTransform(); }
  engine::Vector3 GetPosition() const override { return GetTransform().Position(); }
  void OnInteract() override { onInteract(); }

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 protected:
  void OnWake() override;

  DESCRIBED(InteractiveObject)
};

}  // namespace Ashgrove::Interactive
