#pragma once
#include "engine/scene/Component.h"

struct RoomClearEvent;

// Destroys its object when the room's last wave is beaten.
class AutoDestroyComponent : public engine::Component {
 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  void OnRoomClear(const RoomClearEvent&);

  DESCRIBED(AutoDestroyComponent)
};
