#include "tools/rendering/QualityPPSetting.h"

#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/text/Label.h"

using namespace engine;

void QualityPPSetting::Creat(Ref<SceneObject> pPrefab, Ref<SceneObject> pRoot) {
  if (!pPrefab || !pRoot) return;
  ToggleObj = Instantiate(pPrefab, pRoot->GetTransform());
  ToggleObj->SetActive(true);
  Toggle_IsOn = ToggleObj->GetComponentInChildren<Toggle>(Inactive::Include);
  ToggleObj->GetTransform().Find("Label")->GetComponent<Label>()->SetText(Name);
}

void QualityPPSetting::Destory() const {
  if (ToggleObj && Toggle_IsOn) ToggleObj->Destroy();
}
