#include "ui/framework/screen/HudView.h"

#include "engine/base/types/Describe.h"

using namespace engine;

void HudView::Refresh(const Args&) {
  if (!IsInitRedDotListener) AddRedDotInvokeCall();
}

void HudView::RefreshActive(const Args& args) {
  Owner().SetActive(true);
  Refresh(args);
}

void HudView::OnWake() {
  if (!IsInitRedDotListener) AddRedDotInvokeCall();
}

void HudView::OnDestroy() {
  Wired::OnDestroy();
  if (IsInitRedDotListener) RemoveRedDotInvokeCall();
}

DESCRIBE(HudView) {
  using V = HudView;
  type.Inherits<Component>()
      .State<&V::IsInitRedDotListener>()
      .Methods<&V::Init, &V::AddRedDotInvokeCall, &V::RemoveRedDotInvokeCall, &V::StateCodeUpdate>();
  type.Methods<&V::Refresh>().Defaults({Args{}});
  type.Methods<&V::RefreshActive>().Defaults({Args{}});
}
