#include "framework/game/components/UIEventInfiltrate.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/controls/ScrollView.h"

using namespace engine;

void UIEventInfiltrate::AddScroll(Ref<ScrollView> scroll) {
  if (std::ranges::count(InfiltrateScrollList, scroll) == 0) InfiltrateScrollList.push_back(scroll);
}

void UIEventInfiltrate::PassOn(void (IDragHandler::*notice)(const PointerEvent&), const PointerEvent& event) const {
  for (const Ref<ScrollView>& scroll : InfiltrateScrollList) {
    if (scroll) ((*scroll).*notice)(event);
  }
}

DESCRIBE(UIEventInfiltrate) {
  type.Inherits<Component>()
      .Fields<&UIEventInfiltrate::InfiltrateScrollList>()
      .Methods<&UIEventInfiltrate::AddScroll>();
}
