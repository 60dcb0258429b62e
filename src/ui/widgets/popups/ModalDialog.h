#pragma once
#include <optional>

#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"
#include "framework/core/Holdings.h"

// Makes a dialog of its panel, whose answer can be awaited.
//
//   const engine::Task<int> answered = dialog->Open(true);
//   co_await answered;
class ModalDialog : public engine::Component {
 public:
  bool isOpened = false;
  int retVal = 0;  // of the last Close

  // The answer is 0 after a click, after the time (real, rounded up to tenths of a second), and when the dialog is
  // destroyed. Opening it again while it is open gives the same answer.
  engine::Task<int> Open(bool bClickClose, engine::Callback<> action = nullptr, int autoCloseMilliSec = 0);
  void Close(int ret);

 protected:
  void OnDestroy() override { Answer(0); }

 private:
  engine::Routine CloseAfter(float seconds);
  void Answer(int ret);

  std::optional<engine::TaskSource<int>> answer_;
  Holdings showing_;

  DESCRIBED(ModalDialog)
};
