#include "ui/framework/overlay/GuideMask.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/render/materials/Material.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/time/TimedCallbacks.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;

namespace GameHelper {
namespace {

Ref<Transform> FindElement(const std::string& path) { return GetUISystem()->m_uiCanvas->GetTransform().Find(path); }

// A copy, so that the material that other masks share stays as it is.
Ref<Material> MaskOf(Ref<SceneObject> obj) {
  const Ref<Image> image = obj->GetComponent<Image>();
  return image && image->GetMaterial() ? image->OwnMaterial() : nullptr;
}

void CenterHole(Material& mask, Ref<SceneObject> marker, const Transform& element, Vector2 shift) {
  marker->GetTransform().SetPosition(element.Position());
  const Vector2 center = marker->GetTransform().LocalPosition().XY() + shift;
  mask.SetVector("_Center", {center.x, center.y, 0, 0});
}

}  // namespace

void SetMaskSizePosition(Ref<SceneObject> obj, Ref<SceneObject> posObj, const std::string& clickObj, float size,
                         Vector2 pos, const std::string& delayTime) {
  const auto open = [=] {
    const Ref<Material> mask = MaskOf(obj);
    if (!mask) return;
    mask->SetFloat("_Silder", size);
    if (const Ref<Transform> element = FindElement(clickObj)) CenterHole(*mask, posObj, *element, pos);
  };
  Wait(Parse<float>(delayTime), {&*obj, open});
}

void SetMaskSizePosition(Ref<SceneObject> obj, Ref<SceneObject> posObj, const std::string& clickObj, Vector2 size,
                         Vector2 pos, const std::string& delayTime) {
  const auto open = [=] {
    const Ref<Transform> element = FindElement(clickObj);
    const Ref<Material> mask = element ? MaskOf(obj) : nullptr;
    if (!mask) return;
    const Vector2 reach = pos + RectTransform::Of(*element)->Size() / 2;
    mask->SetFloat("_Width", reach.x);
    mask->SetFloat("_Height", reach.y);
    CenterHole(*mask, posObj, *element, size);
  };
  Wait(Parse<float>(delayTime), {&*obj, open});
}

void SetGuideMaskPos(Ref<SceneObject> posObj, const std::string& clickObj, float time) {
  const auto move = [=] {
    if (const Ref<Transform> element = FindElement(clickObj)) posObj->GetTransform().SetPosition(element->Position());
  };
  Wait(time, {&*posObj, move});
}

void ClearGuideMask(Ref<SceneObject> obj) {
  const Ref<Material> mask = MaskOf(obj);
  if (!mask) return;
  for (const char* name : {"_Silder", "_Width", "_Height"}) mask->SetFloat(name, 0);
}

template <class Size>
using MaskSetter = void(Ref<SceneObject>, Ref<SceneObject>, const std::string&, Size, Vector2, const std::string&);

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<Overload<MaskSetter<float>>(&SetMaskSizePosition), Overload<MaskSetter<Vector2>>(&SetMaskSizePosition),
               &SetGuideMaskPos, &ClearGuideMask>();
}

}  // namespace GameHelper
