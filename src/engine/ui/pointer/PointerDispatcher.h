#pragma once
#include "engine/scene/Component.h"

namespace engine {

// The UI hears pointers and typing only while an enabled one of these is in a scene, and the switch for all of them is
// on. Presses and drags that are under way when that ends are ended in the next frame, without a click.
class PointerDispatcher : public Component {
 public:
  // The one that was enabled last, of those that still are.
  static Ref<PointerDispatcher> Current();

  static bool InputEnabled();
  static void SetInputEnabled(bool enabled);
  static bool IsDispatching() { return InputEnabled() && Current(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(PointerDispatcher)
};

}  // namespace engine
