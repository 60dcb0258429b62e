#pragma once
#include "engine/base/Dictionary.h"
#include "framework/ashgrove/interactive/InteractiveObject.h"

namespace Ashgrove::Interactive {

// On or below a moving object's collider: knows the interactive objects in whose triggers that is.
class InteractiveReceiver : public engine::Component {
 public:
  using Handler = engine::Ref<IInteractiveHandler>;

  // The one that input drives: whichever wakes while there is none.
  static inline engine::Ref<InteractiveReceiver> Current;

  engine::Signal<Handler> onInteractiveObjectDetect;
  engine::Signal<Handler> onInteractiveObjectLeave;
  Handler nearest;  // what Interact acts on; while it is not set, the nearest in range

  // Each scene object counts once.
  void AddInteractiveObject(Handler handler);
  void RemoveInteractiveObject(Handler handler);
  // None when nothing is in range.
  Handler GetNearest() const;
  void Interact();
  void SetToCurrent() { Current = this; }

 protected:
  void OnWake() override;

 private:
  engine::Dictionary<engine::Ref<engine::SceneObject>, Handler> handlers_;

  DESCRIBED(InteractiveReceiver)
};

}  // namespace Ashgrove::Interactive
