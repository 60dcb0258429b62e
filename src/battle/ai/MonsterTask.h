#pragma once
#include "battle/ai/ActorTask.h"

class PTRoomCtrl;

// PlayerTransform follows the player; PlayerPos is where the player stood at the start.
DESCRIBED_ENUM(TargetPosType, MapCenterPos, PlayerTransform, PlayerPos, Random);

// What the monsters' moves and attacks ask about their surroundings.
class MonsterTask : public ActorTask {
 protected:
  static PTRoomCtrl& Room();
  // Once the player is gone, the monster's own place.
  engine::Vector3 PlayerPosition() const;
  static float PlayerRadius();
  engine::Vector3 SpawnPosition() const;
  // Of its capsule. None without a monster, and with an error when that has no capsule.
  std::optional<float> SizeRadius() const;

  // The speed rate at which its mover covers `speed`. None while a slow has brought it to a standstill.
  std::optional<float> RateFor(float speed) const;
  // So that the agent does not pull against a straight move.
  void HaltAgent() const;
  // Writes the tree's own object into a field that holds none.
  engine::SceneObject& FillWithOwner(engine::SharedObject& object) const;

  DESCRIBED(MonsterTask)
};
