#pragma once
// Components that only say what their object is.
#include "engine/scene/Component.h"

// A SkillBullet flies on beyond the player's range. The death of a room's TriggerMonsters moves its barriers.
DESCRIBED_ENUM(MarkType, SkillBullet, TriggerMonster, MainScenePlayer);

class Mark : public engine::Component {
 public:
  MarkType type = MarkType::SkillBullet;

  MarkType Type() const { return type; }
  void SetType(MarkType markType) { type = markType; }

  DESCRIBED(Mark)
};

// A missile's body, which vanishes at the hit while its trail lingers.
class Missile : public engine::Component {
  DESCRIBED(Missile)
};
