#pragma once
#include "ui/framework/screen/HudView.h"

// A toast with one line of warning. Each warning closes it 0.8 s of game time later, whatever it shows by then.
class UIPopWarnView : public HudView {
 public:
  engine::Ref<engine::Label> mWarnText;
  engine::Callback<> OnClosed;

  void Show(const std::string& text);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIPopWarnView::Show); }

  DESCRIBED(UIPopWarnView)
};

// A plain line of text.
class UINormalText : public HudView {
 public:
  engine::Ref<engine::Label> text;

  void Set(const std::string& content) { Widgets::SetText(text, content); }

  DESCRIBED(UINormalText)
};
