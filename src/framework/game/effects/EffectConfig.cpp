#include "framework/game/effects/EffectConfig.h"

#include "engine/base/types/Describe.h"

using namespace engine;

std::vector<PlayerSuitEffectData> EffectConfig::GetPlayerPartEffect(const std::string& playerPartName) const {
  std::vector<PlayerSuitEffectData> found;
  for (const PlayerSuitEffectData& entry : playerSuitEffects) {
    if (entry.playerPartName == playerPartName) found.push_back(entry);
  }
  return found;
}

DESCRIBE(DropItemEffectData) { type.Fields<&DropItemEffectData::type, &DropItemEffectData::effect>(); }

DESCRIBE(PlayerSuitEffectData) {
  using T = PlayerSuitEffectData;
  type.Fields<&T::playerPartName, &T::effectChildPos, &T::effectPrefab, &T::referenceRotation>();
}

DESCRIBE(EffectConfig) {
  using T = EffectConfig;
  type.Inherits<Asset>()
      .Fields<&T::rangeCircleEffect, &T::rangeCrossEffect, &T::moveCircleEffect, &T::AIWarningLine, &T::AIBloomEffect,
              &T::trajectoryEffect, &T::chapterNodeCurrentEffect, &T::chapterNodeCurrentEffect_Hard,
              &T::chapterNodeSelectedEffect, &T::chapterNodeSelectedEffect_Hard, &T::getBuffEffect,
              &T::fireSprintEffect, &T::gravityTrapEffect, &T::quickDeliveryEffect, &T::blackHoleEffect,
              &T::invincibleEffect, &T::immobilizeEffect, &T::silenceEffect, &T::playerSilenceEffect,
              &T::timeSpeedEffect, &T::powerFillEffect, &T::riflePowerSkillEffect, &T::bigDanmuSkillEffect,
              &T::aiHpShieldEffect, &T::aiHpShieldBreakEffect, &T::invincibleShieldHintEffect, &T::valueShieldEffect,
              &T::valueShieldHintEffect, &T::valueShieldBreakEffect, &T::aiLoopCureEffect, &T::activeSkillEffect,
              &T::artilleryPowerSkillHitEffect, &T::powerSkillShowEffect, &T::elementBallEffect, &T::blizzardDevice,
              &T::executeEffect, &T::chapterUnlockEffect, &T::DropEffectList, &T::playerSuitEffects,
              &T::playerInsideLvUpEffect>()
      .Methods<&T::GetPlayerPartEffect>();
}
