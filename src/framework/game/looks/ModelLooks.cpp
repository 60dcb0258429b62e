/*
 * Changes shader values on all the mesh materials of a model, at once or over time. The setters
 * gather the materials through MaterialsOf on each call and keep nothing between calls.
 * SetShaderPropertyAnimation lets a tween drive SetShaderProperty, while ShowSolidColor starts the
 * flash components below an object.
 */
#include "framework/game/looks/ModelLooks.h"

#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/tween/Tweens.h"
#include "framework/game/looks/SolidTransparentCtrl.h"
#include "framework/game/values/Colors.h"

using namespace engine;

namespace GameHelper {
namespace {

std::vector<Ref<Material>> MaterialsOf(Ref<Transform> model) {
  std::vector<Ref<Material>> materials;
  for (const Ref<Renderer>& renderer : model->GetComponentsInChildren<Renderer>()) {
    // Tested before OwnMaterials, so that it is not called on other kinds of renderer.
    if (!renderer.As<MeshRenderer>() && !renderer.As<SkinnedMeshRenderer>()) continue;
    std::ranges::copy(renderer->OwnMaterials(), std::back_inserter(materials));
  }
  return materials;
}

}  // namespace

void SetShaderProperty(Ref<Transform> model, const std::string& name, float value) {
  for (const Ref<Material>& material : MaterialsOf(model)) material->SetFloat(name, value);
}

void SetAvatarOutline(Ref<Transform> model, float value) { SetShaderProperty(model, "_OutlineWidth", value); }

void SetShaderIntensity(Ref<Transform> model, const std::string& name, float value) {
  for (const Ref<Material>& material : MaterialsOf(model)) {
    // Reads the present colour and writes the result back: 1 followed by 1 gives four times the
    // colour, and 1 followed by -1 restores it. The test keeps GetColor from being asked for a
    // property that the material lacks.
    if (material->HasProperty(name)) material->SetColor(name, HDRColorIntensity(material->GetColor(name), value));
  }
}

void SetAvatarIntensity(Ref<Transform> model, float value) { SetShaderIntensity(model, "_Emission", value); }

// Each step of the tween goes through SetShaderProperty and so gathers the materials anew; a
// renderer added to the model meanwhile joins in from the next step.
void SetShaderPropertyAnimation(Ref<Transform> model, const std::string& name, float from, float to, float time,
                                Callback<> onEnd) {
  SetShaderProperty(model, name, from);
  // The object is the target, so that killing the transform's moves leaves this one alone.
  Tweens::Between(from, to, time, std::bind_front(SetShaderProperty, model, name), model->Owner())
      .OnComplete(std::move(onEnd));
}

void ShowSolidColor(Ref<SceneObject> other) {
  for (const Ref<SolidTransparentCtrl>& flash : other->GetComponentsInChildren<SolidTransparentCtrl>()) {
    // With a rest of 0.3 seconds, hits at 0, 0.1, 0.2 and 0.35 start flashes at 0 and 0.35 only.
    if (!flash->Owner().ActiveInHierarchy() || flash->IsResting()) continue;
    // The fade-out is the completion of the fade-in, so the coat begins to vanish only after its
    // full colour is reached.
    flash->FadeIn({flash.Get(), [flash] { flash->FadeOut(); }});
  }
}

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<&SetShaderProperty, &SetAvatarOutline, &SetShaderIntensity, &SetAvatarIntensity, &ShowSolidColor>();
  type.Methods<&SetShaderPropertyAnimation>().Defaults({nullptr});
}

}  // namespace GameHelper
