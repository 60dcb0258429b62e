#pragma once
// Triggers in a room that the player walks into.
#include "battle/core/BattleEnums.h"
#include "engine/scene/Component.h"

class PlayerZone : public engine::Component {
 public:
  std::vector<ObjectType> fillterTypes;  // without Player it reacts to nothing

 protected:
  PlayerZone() = default;

  bool Counts(const engine::Collider& other) const;

  DESCRIBED(PlayerZone)
};

// Keeps its room from being cleared, from its third fixed step until the player enters it.
class BattleClearTriggerDetect : public PlayerZone {
 public:
  bool IsInit = false;  // it has set the hold
  float timeCounter = 0;

  void OnTriggerEnter(engine::Collider& other) override;

 protected:
  void OnEnable() override { Rearm(); }
  void OnDisable() override { Rearm(); }
  void OnFixedStep() override;

 private:
  void Rearm();

  DESCRIBED(BattleClearTriggerDetect)
};

// Puts the player on a spot at every entry, and tells the tutorial of the first entry and the first exit.
class GuideTriggerDetect : public PlayerZone {
 public:
  int guideId = 0;
  bool IsNeedTeleport = false;  // it teleports either way
  engine::Vector3 TargetTpPos, TargetTpForward;
  bool hasEnter = false, hasExit = false;

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

  DESCRIBED(GuideTriggerDetect)
};
