#pragma once
// How panels close.
#include "engine/scene/Component.h"
#include "engine/ui/pointer/Sight.h"

namespace engine {
class Button;
}

// Beside the button of a panel that any click on it closes. For a moment after the panel has come into sight, the button
// is locked: a click was meant for what stood there before, and the player has read nothing yet.
class CloseGuard : public engine::Component {
 public:
  float Seconds = engine::Sight::TimeToSee;

  // For what else may have hidden the panel until now.
  void Begin();

 protected:
  void OnEnable() override { Begin(); }
  void OnDisable() override;
  void OnFrame() override;

 private:
  void Lock(bool lock);

  double seenSince_ = 0;
  bool isLocked_ = false;

  DESCRIBED(CloseGuard)
};

namespace ExtensionMethods {

inline constexpr std::string_view ExitManagerTag = "ExitManager";
inline constexpr std::string_view ExitCollectorTag = "ExitCollector";

// By its tag: through its UIDotweenManager, through its first exit editor, or else at once. So the call may come
// inside this one, later, or with an exit that cannot end never. Whoever shows or hides the object during its exit ends
// that first, so what is opened again stays open.
void ExitObj(engine::Ref<engine::SceneObject> obj, engine::Callback<> pExitEndCall = nullptr);

// The button that takes the clicks on a whole panel, behind a CloseGuard. One that has to be added does not darken
// under the pointer.
engine::Ref<engine::Button> PanelButton(engine::SceneObject& panel);

// Opens a pop-up that a click on itself closes. Its button, added when there is none, loses its other listeners.
void OpenObjClickedClose(engine::Ref<engine::SceneObject> obj, engine::Callback<> afterOpenAction = nullptr,
                         engine::Callback<> closeClickedAction = nullptr);

}  // namespace ExtensionMethods
