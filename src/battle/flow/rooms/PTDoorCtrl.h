#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class ClipPlayer;
}

DESCRIBED_ENUM(DoorState, Opened, Closed);

// Doors and portals know the player by the object of its collider.
bool IsPlayerAvatar(const engine::Collider& collider);

// A room's exit. Its child "Quad" is shown once it is open, and "Green" takes the sign that tells what comes next.
class PTDoorCtrl : public engine::Component {
 public:
  static inline const std::string ANI_Gate_Open = "ANI_Gate_Open", ANI_Gate_Closed = "ANI_Gate_Closed";

  DoorState CurDoorState = DoorState::Closed;
  engine::Ref<engine::ClipPlayer> Ani;
  engine::Ref<engine::Transform> Quad;

  void OpenDoor();

 protected:
  void OnWake() override;

  DESCRIBED(PTDoorCtrl)
};

// Takes the player who touches it to the next room. It does not ask whether the door is open, so it belongs below the
// door's "Quad".
class DoorTrigger : public Holder<> {
 public:
  bool HasInvoke = false;
  bool IsLock = false;  // the player is still growing

  void OnTriggerEnter(engine::Collider& other) override { Touch(other); }
  void OnTriggerStay(engine::Collider& other) override { Touch(other); }

 protected:
  void OnWake() override;
  void OnEnable() override { HasInvoke = false; }
  void OnDisable() override { HasInvoke = true; }

 private:
  void Touch(const engine::Collider& other);

  DESCRIBED(DoorTrigger)
};
