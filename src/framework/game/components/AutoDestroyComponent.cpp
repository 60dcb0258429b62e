#include "framework/game/components/AutoDestroyComponent.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/Tweens.h"
#include "framework/core/events/battle/FlowEvents.h"

using namespace engine;

void AutoDestroyComponent::OnWake() { held_.Listen(On<&AutoDestroyComponent::OnRoomClear>(this)); }

void AutoDestroyComponent::OnRoomClear(const RoomClearEvent&) {
  Tweens::Kill(GetTransform());
  Owner().Destroy();
}

DESCRIBE(AutoDestroyComponent) { type.Inherits<Component>(); }
