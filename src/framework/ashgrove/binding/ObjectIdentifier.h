#pragma once
#include "engine/scene/Component.h"

namespace Ashgrove::Common {

// Lets code find a component of this object by an id that is unique in its scene; see IdentifierHelper.
//
//   - ObjectIdentifier: {id: MainGate, type: BoxCollider}
class ObjectIdentifier : public engine::Component {
 public:
  engine::Ref<engine::Component> Target;  // from waking on, the object's component of that type

  const std::string& Id() const { return id_; }
  const std::string& Type() const { return type_; }

  // The component T beside the target, also while the object has not woken yet.
  template <class T>
  engine::Ref<T> Get() const {
    const engine::Ref<engine::Component> target = HasWoken() || Target ? Target : FindTarget();
    return target ? target->GetComponent<T>() : nullptr;
  }

 protected:
  void OnWake() override { Target = FindTarget(); }

 private:
  engine::Ref<engine::Component> FindTarget() const { return Owner().GetComponentNamed(type_); }

  std::string id_;
  std::string type_;

  DESCRIBED(ObjectIdentifier)
};

}  // namespace Ashgrove::Common
