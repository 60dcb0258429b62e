/*
 * Describes the camera and input events by listing their base and fields.
 */
#include "framework/core/events/battle/ControlEvents.h"

#include "engine/base/types/Describe.h"

DESCRIBE(CameraShakeEvent) { type.Inherits<GameEvent>().Fields<&CameraShakeEvent::ShakeValue>(); }
DESCRIBE(UpdateCameraShakeEvent) { type.Inherits<GameEvent>().Fields<&UpdateCameraShakeEvent::shake>(); }
// The constructor's two floats are distance, then rotation, the reverse of the field list above
// it, so script arguments must follow the constructor.
DESCRIBE(UpdateCameraEvent) {
  type.Inherits<GameEvent>()
      .Fields<&UpdateCameraEvent::rotation, &UpdateCameraEvent::distance>()
      .Constructor<float, float>();
}
DESCRIBE(JoyStickUpEvent) { type.Inherits<GameEvent>().Fields<&JoyStickUpEvent::TouchTime>(); }
DESCRIBE(BattleRushButtonClickedEvent) { type.Inherits<GameEvent>(); }
DESCRIBE(BattleRushButtonStateEvent) { type.Inherits<GameEvent>().Fields<&BattleRushButtonStateEvent::IsEnable>(); }
