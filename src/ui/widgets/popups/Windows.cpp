#include "ui/widgets/popups/Windows.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ScreenEvents.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

void WindowView::OnWake() {
  if (yes) wired_.OnClick(yes, [this] { onClick(true); });
  if (no) wired_.OnClick(no, [this] { onClick(false); });
}

void UIWarnWindowView::OnWake() {
  Owner().SetActive(false);
  wired_.OnClick(Btn_Confirm, On<&UIWarnWindowView::OnClickConfirmHandler>(this));
}

void UIWarnWindowView::Show(const std::string& content, const std::string& title, Callback<> onConfirm) {
  Owner().SetActive(true);
  // A window that woke only now has hidden itself again.
  Owner().SetActive(true);
  if (!content.empty()) Widgets::SetText(Text_Content, content);
  if (!title.empty()) Widgets::SetText(Text_Title, title);
  OnConfirm = std::move(onConfirm);
}

void UIWarnWindowView::OnClickConfirmHandler() {
  ExtensionMethods::ExitObj(Owner());
  OnConfirm();
}

void UIBtnClose::OnWake() { Btn_Back = GetComponent<Button>(); }

void UIBtnClose::OnClickBack() {
  if (!TargetParent) TargetParent = GetTransform().Parent()->Owner();
  ExtensionMethods::ExitObj(TargetParent);
  Action_Back();
}

namespace HudHelper {

void ShowConfirmWindow(Ref<Canvas> canvas, Ref<WindowView> window, int id) {
  window->Owner().SetActive(true);
  window->onClick.Clear();
  window->onClick.Add([=](bool answer) {
    SendEvent(canvas, ConfirmCompleteEvent(id, answer));
    window->onClick.Clear();
    window->Owner().SetActive(false);
  });
}

DESCRIBE_NAMESPACE(HudHelper) { type.Methods<&ShowConfirmWindow>().Defaults({0}); }

}  // namespace HudHelper

DESCRIBE(WindowView) {
  using V = WindowView;
  type.Inherits<HudView>().Fields<&V::yes, &V::no, &V::content, &V::onClick>().Methods<&V::Set>();
}

DESCRIBE(UIWarnWindowView) {
  using V = UIWarnWindowView;
  type.Inherits<Component>()
      .Fields<&V::Text_Title, &V::Text_Content, &V::Btn_Confirm>()
      .State<&V::OnConfirm>()
      .Methods<&V::Show, &V::OnClickConfirmHandler>();
}

DESCRIBE(UIBtnClose) {
  using T = UIBtnClose;
  type.Inherits<Component>().Fields<&T::TargetParent, &T::Action_Back>().State<&T::Btn_Back>();
  type.Methods<&T::OnClickBack>();
}
