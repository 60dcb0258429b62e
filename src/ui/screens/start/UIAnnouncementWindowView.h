#pragma once
#include "engine/base/async/Task.h"
#include "ui/framework/screen/HudView.h"

namespace engine {
class RectTransform;
}

// The server's announcement. It opens once the text has come; a toast tells when it does not.
class UIAnnouncementWindowView : public HudView {
 public:
  engine::Ref<engine::RectTransform> Root_Scroll;
  engine::Ref<engine::Label> Text_Content;
  engine::Ref<engine::Button> Btn_Confirm;

  const std::string& Str_Content() const { return str_Content; }
  engine::Task<> GetLatestAnnouncement();
  void Refresh(const engine::Args& args) override;

 private:
  void Show(const std::string& text);
  void Close();

  std::string str_Content;

  DESCRIBED(UIAnnouncementWindowView)
};
