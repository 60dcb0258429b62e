/*
 * Describes the tutorial guide's events to the type system, each with GameEvent as its base and
 * its data members as fields. Member names differ in case between events, such as GuideId and
 * guideId, and are listed as declared.
 */
#include "framework/core/events/GuideEvents.h"

#include "engine/base/types/Describe.h"

using namespace engine;

DESCRIBE(StartUIGuide) { type.Inherits<GameEvent>().Fields<&StartUIGuide::GuideId>(); }
DESCRIBE(EndUIGuide) { type.Inherits<GameEvent>().Fields<&EndUIGuide::GuideId>(); }
DESCRIBE(CheckUIGuide) { type.Inherits<GameEvent>().Fields<&CheckUIGuide::className>(); }
DESCRIBE(CheckUIGuideById) { type.Inherits<GameEvent>().Fields<&CheckUIGuideById::guideId>(); }
DESCRIBE(GuideTriggerEvent) {
  type.Inherits<GameEvent>().Fields<&GuideTriggerEvent::GuideId, &GuideTriggerEvent::isEnter>();
}
DESCRIBE(GuideVideoCompleteEvent) { type.Inherits<GameEvent>().Fields<&GuideVideoCompleteEvent::GuideId>(); }
DESCRIBE(GuideSetBtnRush) { type.Inherits<GameEvent>().Fields<&GuideSetBtnRush::state>(); }
DESCRIBE(GuideBuffSelectEvent) { type.Inherits<GameEvent>().Fields<&GuideBuffSelectEvent::buffId>(); }
DESCRIBE(IfGuideInGame) { type.Inherits<GameEvent>().Fields<&IfGuideInGame::isGuide>(); }
// The constructor takes the step, then autoNext, then the image, which is not the order of the
// fields. Arguments follow the constructor's order.
DESCRIBE(ShowMainSceneGuide) {
  type.Inherits<GameEvent>()
      .Fields<&ShowMainSceneGuide::idx, &ShowMainSceneGuide::target, &ShowMainSceneGuide::autoNext>()
      .Constructor<int, bool, Ref<Image>>();
}
