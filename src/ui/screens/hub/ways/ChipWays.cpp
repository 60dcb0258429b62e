#include "engine/scene/Scenes.h"
#include "ui/screens/chips/ChipCanvas.h"
#include "ui/screens/chips/ChipTerminalUIView.h"
#include "ui/screens/hub/ways/Ways.h"

using namespace engine;

namespace {

// The canvas takes the place of the hub's root, and the current page stays what it is.
void OpenChips(UIMainCtrl& hub) {
  hub.UpdateView(hub.view->chipView);
  hub.Shift(hub.Root, hub.P_ChipCanvas->Root, [&hub] { hub.AskUnmasked(NetworkEventType::RequestSetBioChipHinsate); });
}

}  // namespace

void ChipWays::Init(UIMainCtrl& hub) {
  const Ref<SceneObject> canvas = Scenes::Find("P_ChipCanvas");
  hub.P_ChipCanvas = canvas->GetComponent<ChipCanvasCtrl>();
  hub.view->chipView = canvas->GetComponent<ChipCanvasView>();
  Widgets::SetActive(hub.P_ChipCanvas->Root, false);
}

void ChipWays::Wire(UIMainCtrl& hub, Wiring& wired) {
  wired.OnClick(hub.view->mastery, [&hub] { OpenChips(hub); });
  wired.OnClick(hub.view->chipView->chipTerminalUIView->Btn_Back, On<&UIMainCtrl::OnMainClicked>(&hub));
}
