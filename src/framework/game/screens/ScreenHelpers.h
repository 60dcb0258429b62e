#pragma once
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

namespace engine {
class Canvas;
class Selectable;
}  // namespace engine

// What the helpers ask of the root of the script-driven UI, which is a component.
class IUISystem {
 public:
  virtual ~IUISystem() = default;
  // The tutorial's paths begin here.
  virtual engine::Ref<engine::Canvas> UiCanvas() const = 0;
  // Fits the UI camera to the present main camera.
  virtual void RefreshUICam() = 0;

  DESCRIBED(IUISystem)
};

namespace GameHelper {

// The root registers itself when it wakes. Getting it while there is none logs an error.
extern engine::Ref<IUISystem> m_UISystem;
void SetUISystem(engine::Ref<IUISystem> system);
engine::Ref<IUISystem> GetUISystem();

using InteractableFlags = engine::Dictionary<engine::Ref<engine::Selectable>, bool>;
// Makes the active controls at and below the object non-interactive, and gives what they were.
InteractableFlags DisableAllUIInter(engine::Ref<engine::SceneObject> target);
void ResumeAllUIInter(const InteractableFlags& flags);

// Destroys the children, at the end of the frame or at once; then rebuilds the layout and calls `call`.
void ClearParentChilds(engine::Ref<engine::Transform> parent, engine::Callback<> call = nullptr);
void ClearParentChildsImmediate(engine::Ref<engine::Transform> parent, engine::Callback<> call = nullptr);

// The decimal digits, the most significant first. Throws FormatError for a negative number.
std::vector<int> GetPlaceNumber(int number);

}  // namespace GameHelper
