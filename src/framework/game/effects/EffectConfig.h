#pragma once
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/math/Vector.h"
#include "net/game/messages/Enumerations.h"

namespace engine {
class SceneObject;
}

// The glow of a dropped item.
struct DropItemEffectData {
  Internet::Data::QUALITY type{};
  engine::Ref<engine::SceneObject> effect;
  DESCRIBED(DropItemEffectData)
};

// An effect that belongs to one of the player's armor parts.
struct PlayerSuitEffectData {
  std::string playerPartName;
  std::string effectChildPos;  // the name of the child that it hangs on
  engine::Ref<engine::SceneObject> effectPrefab;
  engine::Vector3 referenceRotation;
  DESCRIBED(PlayerSuitEffectData)
};

// The effect templates that game code looks up.
class EffectConfig : public engine::Asset {
 public:
  using Template = engine::Ref<engine::SceneObject>;

  Template rangeCircleEffect, rangeCrossEffect, moveCircleEffect, AIWarningLine, AIBloomEffect, trajectoryEffect;
  Template chapterNodeCurrentEffect, chapterNodeCurrentEffect_Hard;
  Template chapterNodeSelectedEffect, chapterNodeSelectedEffect_Hard;
  Template getBuffEffect, fireSprintEffect, gravityTrapEffect, quickDeliveryEffect, blackHoleEffect;
  Template invincibleEffect, immobilizeEffect, silenceEffect, playerSilenceEffect, timeSpeedEffect;
  Template powerFillEffect, riflePowerSkillEffect, bigDanmuSkillEffect;
  Template aiHpShieldEffect, aiHpShieldBreakEffect, invincibleShieldHintEffect;
  Template valueShieldEffect, valueShieldHintEffect, valueShieldBreakEffect;
  Template aiLoopCureEffect, activeSkillEffect, artilleryPowerSkillHitEffect, powerSkillShowEffect;
  Template elementBallEffect, blizzardDevice, executeEffect, chapterUnlockEffect;
  std::vector<DropItemEffectData> DropEffectList;
  std::vector<PlayerSuitEffectData> playerSuitEffects;
  Template playerInsideLvUpEffect;

  std::vector<PlayerSuitEffectData> GetPlayerPartEffect(const std::string& playerPartName) const;

  DESCRIBED(EffectConfig)
};
