/*
 * Sets up the early talents' screen: the controller refreshes its view, collects the groups below
 * it by level and lets each work out its own lock.
 */
#include "tools/prototypes/develop/DevelopCanvas.h"

#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"

using namespace engine;

namespace Prototype {

void DevelopUnitView::SetIcon(Ref<Sprite> sprite, int lv) {
  Widgets::SetSprite(ContentIcon, sprite);
  SetLv(lv);
}

void DevelopUnitCtrl::CalSetResPoint(int cost, int lv) {
  // Rounded up to whole points: a cost of 10 at level 2 gives 1.69 times 10, which is 16.9 and
  // becomes 17. At level 0 the factor is 1 and the cost stays.
  CurrentResPoint = CeilToInt(std::pow(1.3f, static_cast<float>(lv)) * static_cast<float>(cost));
  View().SetResCount(CurrentResPoint);
}

void DevelopGroupCtrl::Init() {
  // The group of level 0 needs nothing and starts open; the others need 5, so CheckLock masks
  // levels 1 and 2.
  UnLockCount = GroupLv == 0 ? 0 : 5;
  CheckLock();
}

void DevelopGroupCtrl::CheckLock() {
  if (GroupLv <= 2) SetLockState(UnLockCount > 0);
}

void DevelopCanvaCtrl::InitState() {
  View().Refresh({});
  InitDevelopGroup();
}

void DevelopCanvaCtrl::AddListeners() {
  wired_.OnClick(View().Back, [this] { ExitTo(HomeScene); });
}

void DevelopCanvaCtrl::InitDevelopGroup() {
  for (const Ref<DevelopGroupCtrl>& group : GetComponentsInChildren<DevelopGroupCtrl>()) {
    // A second group of the same level is left out of the map but is still initialised.
    MapLvToDevelopGroup.TryAdd(group->GroupLv, group);
    group->Init();
  }
}

DESCRIBE(DevelopUnitView) {
  using V = DevelopUnitView;
  type.Inherits<HudView>().Fields<&V::ContentIcon, &V::ResText, &V::LvText, &V::ContentBt>();
  type.Methods<&V::SetResCount, &V::SetIcon, &V::SetLv>();
}

DESCRIBE(DevelopUnitCtrl) {
  using T = DevelopUnitCtrl;
  type.Inherits<HudBase>().Fields<&T::TalentType, &T::Mask, &T::FCost>().State<&T::CurrentResPoint>();
  type.Methods<&T::SetLockState, &T::CalSetResPoint>();
}

DESCRIBE(DevelopGroupCtrl) {
  using T = DevelopGroupCtrl;
  type.Inherits<Component>().Fields<&T::GroupLv, &T::Mask>().State<&T::UnLockCount>();
  type.Methods<&T::CheckLock, &T::SetLockState>();
}

DESCRIBE(DevelopCanvasView) { type.Inherits<CanvasView>(); }

DESCRIBE(DevelopCanvaCtrl) { type.Inherits<HudBase>(); }

}  // namespace Prototype
