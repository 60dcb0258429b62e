#include "ui/framework/screen/Notices.h"

#include "engine/base/types/Describe.h"
#include "framework/game/time/TimedCallbacks.h"
#include "ui/framework/tween/ExitObj.h"

using namespace engine;

namespace {

constexpr float WarningTime = 0.8f;

}

void UIPopWarnView::Show(const std::string& text) {
  Widgets::SetText(mWarnText, text);
  Owner().SetActive(true);
  const auto close = [this] {
    if (Owner().ActiveSelf()) ExtensionMethods::ExitObj(Owner(), OnClosed);
  };
  GameHelper::WaitSingle(WarningTime, {this, close});
}

DESCRIBE(UIPopWarnView) {
  type.Inherits<HudView>().Fields<&UIPopWarnView::mWarnText>().Methods<&UIPopWarnView::Show>();
}

DESCRIBE(UINormalText) { type.Inherits<HudView>().Fields<&UINormalText::text>().Methods<&UINormalText::Set>(); }
