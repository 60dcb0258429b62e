#pragma once
#include "engine/scene/Component.h"

// Lets an effect follow its parent's position without its turns and its scale, by moving it below a holder. Objects of
// one name share their holder.
class IsolateComponent : public engine::Component {
 public:
  bool bAuto = false;     // Init when it starts
  bool bForword = false;  // the holder also faces as the target does
  bool bForceReset = true;

  engine::Ref<engine::SceneObject> Target;  // its former parent
  engine::Ref<engine::SceneObject> Parent;  // the holder

  void Init();

 protected:
  void OnStart() override;
  void OnFrame() override;

  DESCRIBED(IsolateComponent)
};
