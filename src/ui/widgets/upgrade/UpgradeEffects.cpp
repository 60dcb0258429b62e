#include "ui/widgets/upgrade/UpgradeEffects.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/layout/LineLayout.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/effects/EffectOperations.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;

void PropUpEffect::Show(Ref<SceneObject> prefab, Ref<SceneObject> node, float CE, float deltaCE) {
  for (const Ref<PropUpEffect>& earlier : node->GetComponentsInChildren<PropUpEffect>(Inactive::Include)) {
    earlier->Owner().Destroy();
  }
  PropUpEffect& label = *Instantiate(prefab, node->GetTransform())->GetComponent<PropUpEffect>();
  label.UpdateData(CE, deltaCE);
  if (label.delta > 0) label.Owner().Destroy(1 / label.delta);
}

void PropUpEffect::UpdateData(float CE, float deltaCE) {
  Widgets::SetText(textCE, CE > 0 ? Format("{0:F0}", CE) : "");
  Widgets::SetText(textDeltaCE, Format("{0:F0}", deltaCE));
}

void PropUpEffect::OnEnable() {
  canvasGroup = Owner().GetOrAddComponent<CanvasGroup>();
  canvasGroup->SetAlpha(1);
  time = 0;
}

void PropUpEffect::OnFrame() {
  time += Time::Delta();
  alpha = std::max(1 - time * delta, 0.0f);
  canvasGroup->SetAlpha(alpha);
}

void LevelUpEffectActor::OnStart() { held_.Listen(On<&LevelUpEffectActor::UIUpdateEventHandler>(this)); }

void LevelUpEffectActor::UIUpdateEventHandler(const UIUpdateEvent& e) {
  const bool upgraded = e.type == UIEventType::OnUpgradeSlot || e.type == UIEventType::OnUpgradeWeaponStar;
  if (upgraded && e.errCode == 0) ExtensionMethods::StartAllEffect(e.boolParam1 ? effectBreak : effect);
}

DESCRIBE(PropUpEffect) {
  using T = PropUpEffect;
  type.Inherits<Component>()
      .Fields<&T::textCE, &T::textDeltaCE, &T::laytoutGroup, &T::delta>()
      .State<&T::canvasGroup, &T::alpha, &T::time>()
      .Methods<&T::UpdateData>();
}

DESCRIBE(LevelUpEffectActor) {
  type.Inherits<Component>().Fields<&LevelUpEffectActor::effect, &LevelUpEffectActor::effectBreak>();
}
