/*
 * Takes the early home screen to the battle scene at the press of its button, and hides the pause
 * screen at the start.
 */
#include "tools/prototypes/canvases/MainCanvas.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;

namespace Prototype {

void MainCanvasCtrl::AddListeners() {
  wired_.OnClick(View().Battle, [this] { ExitTo(BattleScene); });
}

// The window is hidden apart from the root, so that it does not come up with the root when that is
// shown later.
void PauseCanvasCtrl::InitState() {
  Widgets::SetActive(Root, false);
  Widgets::SetActive(View().WindowView, false);
}

DESCRIBE(MainCanvasView) {
  using V = MainCanvasView;
  type.Inherits<CanvasView>();
  type.Fields<&V::Battle, &V::Event, &V::Equip, &V::Research, &V::Strengthen, &V::Intercourse, &V::Shop>();
}

DESCRIBE(MainCanvasCtrl) { type.Inherits<HudBase>(); }

DESCRIBE(MainViewObj) { type.Inherits<Component>(); }

DESCRIBE(PauseCanvasView) {
  using V = PauseCanvasView;
  type.Inherits<HudView>().Fields<&V::WindowView, &V::Back, &V::Quit>();
}

DESCRIBE(PauseCanvasCtrl) { type.Inherits<HudBase>(); }

}  // namespace Prototype
