#pragma once
#include "ui/framework/screen/HudView.h"

namespace engine {
class TextInput;
}

// Where the player chooses a name. The server judges it; the scripts close the window at RenameOverEvent. Whoever has a
// name may also leave it as it is. All that is typed goes into the field.
class UIRenameWindowView : public HudView {
 public:
  static constexpr size_t LongestName = 8;  // in UTF-16 units

  engine::Ref<engine::TextInput> Input_NamaField;
  engine::Ref<engine::Label> Text_Tip;
  engine::Ref<engine::Button> Btn_RandomName, Btn_Confirm, btnClose;
  bool IsGuideMode = false;

  // With a random proposal.
  void Show(bool isGuideMode);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIRenameWindowView::Show); }

  void GetRandomName();
  void OnInputNameChange(std::string name);
  void OnConfirmName();
  // Lets the player try again.
  void ShowWarnTips(const std::string& text);

 protected:
  void OnLateFrame() override;

 private:
  // Typing replaces a proposal.
  void EditName();
  // Until the server has judged a name, that one stays in sight. A blank one can't be confirmed.
  void AllowInput();
  void PressConfirm(const std::string&);
  void OnRenamed() const;
  void Close();

  bool isJudged_ = true;
  std::string proposal_;

  DESCRIBED(UIRenameWindowView)
};
