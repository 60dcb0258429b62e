#pragma once
#include "framework/core/Holder.h"

struct RoomClearEvent;

// Destroys its object when the room's last wave is beaten.
class AutoDestroyComponent : public Holder<> {
 protected:
  void OnWake() override;

 private:
  void OnRoomClear(const RoomClearEvent&);

  DESCRIBED(AutoDestroyComponent)
};
