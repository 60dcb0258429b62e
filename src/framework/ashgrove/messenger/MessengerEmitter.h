#pragma once
#include "engine/ui/pointer/PointerEvent.h"

namespace Ashgrove::Common {

inline namespace Internal {
// The physics has three dimensions only, so the 2D occasions never come.
DESCRIBED_ENUM(EmitTrigger, Start, Destroy, Enable, Disable, Click, PointerEnter, PointerExit, PointerDown, PointerUp,
               BecameVisible, BecameInvisible, TriggerEnter2D, TriggerEnter, TriggerExit2D, TriggerExit,
               ColliderEnter2D, ColliderEnter, ColliderExit2D, ColliderExit);
}  // namespace Internal

// Calls a messenger event when something happens to its object. The one argument is the pointer event, the other
// collider or the collision, and else the emitter itself.
class MessengerEmitter : public engine::Component, public engine::IPointerListener {
 public:
  std::string eventName;
  std::string collisionTag;  // that the other object of a contact must carry
  EmitTrigger trigger = EmitTrigger::Start;

  void RaiseEvent(const engine::Args& arguments) const;

  bool Wants(engine::PointerEventKind kind) const override;
  void OnPointerEvent(engine::PointerEventKind kind, const engine::PointerEvent& event) override;
  void OnBecameVisible() override { Raise(EmitTrigger::BecameVisible); }
  void OnBecameInvisible() override { Raise(EmitTrigger::BecameInvisible); }
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  void OnCollisionEnter(const engine::Collision& collision) override;
  void OnCollisionExit(const engine::Collision& collision) override;

 protected:
  void OnStart() override { Raise(EmitTrigger::Start); }
  void OnDestroy() override { Raise(EmitTrigger::Destroy); }
  void OnEnable() override { Raise(EmitTrigger::Enable); }
  void OnDisable() override { Raise(EmitTrigger::Disable); }

 private:
  void Raise(EmitTrigger occasion);
  void RaiseContact(EmitTrigger occasion, engine::Ref<engine::Collider> other, const engine::Value& argument) const;

  DESCRIBED(MessengerEmitter)
};

}  // namespace Ashgrove::Common
