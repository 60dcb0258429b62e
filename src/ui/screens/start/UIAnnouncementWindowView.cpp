#include "ui/screens/start/UIAnnouncementWindowView.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/layout/Layout.h"
#include "net/game/connection/Client.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

void UIAnnouncementWindowView::Refresh(const Args& args) {
  HudView::Refresh(args);
  GetLatestAnnouncement().Detach();
}

Task<> UIAnnouncementWindowView::GetLatestAnnouncement() {
  try {
    const std::string text = co_await Net::Client::Instance()->GetLatestAnnouncement();
    if (IsAlive()) Show(text);
  } catch (const std::exception& error) {
    Log::Warning("The announcement did not come: {0}", error.what());
    HudHelper::PopWarnWindow("公告获取失败");
  }
}

void UIAnnouncementWindowView::Show(const std::string& text) {
  // So that no line breaks at a space.
  str_Content = Text::Replace(text, " ", "\u3000");
  Owner().SetActive(true);
  wired_.OnClick(Btn_Confirm, On<&UIAnnouncementWindowView::Close>(this));
  Widgets::SetText(Text_Content, str_Content);
  if (Widgets::IsSet(Root_Scroll)) Layout::RebuildNow(*Root_Scroll);
}

void UIAnnouncementWindowView::Close() { ExtensionMethods::ExitObj(Owner()); }

DESCRIBE(UIAnnouncementWindowView) {
  using V = UIAnnouncementWindowView;
  type.Inherits<HudView>()
      .Fields<&V::Root_Scroll, &V::Text_Content, &V::Btn_Confirm>()
      .Properties<&V::Str_Content>()
      .Methods<&V::GetLatestAnnouncement>();
}
