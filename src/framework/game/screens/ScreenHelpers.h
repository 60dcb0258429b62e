#pragma once
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

namespace engine {
class Selectable;
}

namespace GameHelper {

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
