/*
 * Fills and clears the small views that the early screens have in common. A property line is a
 * pattern from which Clone makes siblings; the mark it sets on the copy lets OnDisable destroy
 * copies and leave the pattern alone.
 */
#include "tools/prototypes/SharedViews.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "ui/widgets/items/UpBoxView.h"

using namespace engine;

namespace Prototype {

void CanvasView::Refresh(const Args& args) {
  HudView::Refresh(args);
  if (Widgets::IsSet(UpBoxView)) UpBoxView->Refresh({});
}

void PropLineView::SetPropLine(const std::string& prop, float v) {
  Widgets::SetText(Key, prop);
  Widgets::SetText(Vaule, v);
}

Ref<PropLineView> PropLineView::Clone() {
  const Ref<PropLineView> copy = Instantiate(Ref<PropLineView>(this), GetTransform().Parent());
  copy->bCloned = true;
  return copy;
}

void PropLineView::OnDisable() {
  if (bCloned) Owner().Destroy();
}

void DestroyAll(std::vector<ObjectRef>& objects) {
  // The list is emptied before the first object goes, so code that runs during the destruction
  // finds no half-cleared list.
  for (const ObjectRef& object : std::exchange(objects, {})) {
    if (!object) continue;
    object->SetActive(false);
    object->Destroy();
  }
}

DESCRIBE(CanvasView) { type.Inherits<HudView>().Fields<&CanvasView::UpBoxView, &CanvasView::Back>(); }

DESCRIBE(PropLineView) {
  using V = PropLineView;
  type.Inherits<HudView>().Fields<&V::Key, &V::Vaule>().State<&V::bCloned>().Methods<&V::SetPropLine, &V::Clone>();
}

}  // namespace Prototype
