/*
 * Helpers for screens: they lock and unlock the controls below an object, empty a parent of its
 * children, and split a number into digits. The flags that DisableAllUIInter returns are the only
 * record of the earlier states, so the caller has to keep them for ResumeAllUIInter.
 */
#include "framework/game/screens/ScreenHelpers.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/layout/Layout.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/values/CommonUtils.h"

using namespace engine;

namespace GameHelper {
namespace {

void FinishClearing(Ref<Transform> parent, const Callback<>& call) {
  // Only a parent with a RectTransform has a layout to rebuild.
  if (const Ref<RectTransform> rect = RectTransform::Of(*parent)) Layout::RebuildNow(*rect);
  call();
}

}  // namespace

InteractableFlags DisableAllUIInter(Ref<SceneObject> target) {
  InteractableFlags flags;
  for (const Ref<Selectable>& control : target->GetComponentsInChildren<Selectable>()) {
    // The state must be noted before the next line overwrites it.
    flags.Add(control, control->Interactable());
    control->SetInteractable(false);
  }
  return flags;
}

void ResumeAllUIInter(const InteractableFlags& flags) {
  for (const auto& [control, interactable] : flags) {
    // A control may have been destroyed since the flags were taken.
    if (control) control->SetInteractable(interactable);
  }
}

void ClearParentChilds(Ref<Transform> parent, Callback<> call) {
  ExtensionMethods::DestroyChildren(parent);
  FinishClearing(parent, call);
}

void ClearParentChildsImmediate(Ref<Transform> parent, Callback<> call) {
  CommonUtils::DestroyChildren(parent);
  FinishClearing(parent, call);
}

std::vector<int> GetPlaceNumber(int number) {
  std::vector<int> digits;
  // Goes through the decimal text, so 120 gives 1, 2, 0, and 0 gives a single 0.
  for (const char digit : ToString(number)) digits.push_back(Parse<int>({&digit, 1}));
  return digits;
}

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<&DisableAllUIInter, &ResumeAllUIInter, &GetPlaceNumber>();
  type.Methods<&ClearParentChilds>().Defaults({nullptr});
  type.Methods<&ClearParentChildsImmediate>().Defaults({nullptr});
}

}  // namespace GameHelper
