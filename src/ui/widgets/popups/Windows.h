#pragma once
// The small windows with a message and one or two buttons.
#include "engine/base/types/BindableEvent.h"
#include "ui/framework/screen/HudView.h"
#include "ui/framework/screen/Wired.h"

namespace engine {
class Canvas;
}

// A question. See HudHelper::ShowConfirmWindow.
class WindowView : public HudView {
 public:
  using WindowBtClickdEvent = engine::BindableEvent<bool>;

  engine::Ref<engine::Button> yes, no;  // either may be absent
  engine::Ref<engine::Label> content;
  WindowBtClickdEvent onClick;  // true for yes

  void Set(const std::string& text) { Widgets::SetText(content, text); }

 protected:
  void OnWake() override;

  DESCRIBED(WindowView)
};

// A warning to be confirmed. It hides itself when it wakes, so its layout has it active.
class UIWarnWindowView : public Wired<> {
 public:
  engine::Ref<engine::Label> Text_Title, Text_Content;
  engine::Ref<engine::Button> Btn_Confirm;
  engine::Callback<> OnConfirm;

  // An empty text leaves its label as it is.
  void Show(const std::string& content, const std::string& title, engine::Callback<> onConfirm);
  void OnClickConfirmHandler();

 protected:
  void OnWake() override;

  DESCRIBED(UIWarnWindowView)
};

// On a button that closes a panel.
class UIBtnClose : public Wired<> {
 public:
  engine::Ref<engine::SceneObject> TargetParent;  // without one, the button's parent
  engine::BindableEvent<> Action_Back;
  engine::Ref<engine::Button> Btn_Back;

  void OnClickBack();

 protected:
  void OnWake() override;
  void OnEnable() override { wired_.OnClick(Btn_Back, engine::On<&UIBtnClose::OnClickBack>(this)); }
  void OnDisable() override { wired_.Release(); }

  DESCRIBED(UIBtnClose)
};

namespace HudHelper {

// The answer hides the window and comes as one ConfirmCompleteEvent with that id. A question that the window still
// showed is dropped.
void ShowConfirmWindow(engine::Ref<engine::Canvas> canvas, engine::Ref<WindowView> window, int id = 0);

}  // namespace HudHelper
