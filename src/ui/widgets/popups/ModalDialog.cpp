#include "ui/widgets/popups/ModalDialog.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "framework/game/time/CoroutineSystem.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

Task<int> ModalDialog::Open(bool bClickClose, Callback<> action, int autoCloseMilliSec) {
  if (!answer_) answer_.emplace();
  const Task<int> answer = answer_->GetTask();
  isOpened = true;
  Owner().SetActive(true);
  action();
  if (answer.IsDone()) return answer;

  if (bClickClose) {
    const Ref<Button> button = ExtensionMethods::PanelButton(Owner());
    button->OnClick.Clear();
    button->OnClick.Add({this, [this] { Close(0); }});
    showing_.OnRelease([button] {
      if (button) button->OnClick.Clear();
    });
  }
  // Not a routine of this object: the time runs on while a page above the dialog is hidden.
  if (autoCloseMilliSec > 0) {
    const int tenths = (autoCloseMilliSec - 1) / 100 + 1;
    showing_.Keep(CoroutineSystem::Instance()->StartRoutine(CloseAfter(static_cast<float>(tenths) / 10)));
  }
  return answer;
}

void ModalDialog::Close(int ret) {
  Owner().SetActive(false);
  retVal = ret;
  Answer(ret);
}

Routine ModalDialog::CloseAfter(float seconds) {
  const Ref<ModalDialog> self = this;
  co_await RealSeconds(seconds);
  if (self) Close(0);
}

void ModalDialog::Answer(int ret) {
  isOpened = false;
  const std::optional<TaskSource<int>> answer = std::exchange(answer_, std::nullopt);
  showing_.Release();
  if (answer) answer->SetResult(ret);
}

DESCRIBE(ModalDialog) {
  using T = ModalDialog;
  type.Inherits<Component>().State<&T::isOpened, &T::retVal>().Methods<&T::Close>();
  type.Methods<&T::Open>().Defaults({nullptr, 0});
}
