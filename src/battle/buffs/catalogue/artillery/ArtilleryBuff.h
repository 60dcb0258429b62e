#pragma once
// The tuning of the cannon's buffs.
#include "engine/base/types/Described.h"

struct HeavyMissileConfig {
  float explosionRangeAddFactor = 0.5f;  // of the shell's size too
  DESCRIBED(HeavyMissileConfig)
};

struct SuperHeavyMissileConfig {
  float explosionRangeAddFactor = 0.5f;
  float damageAddFactor = 0.5f;
  DESCRIBED(SuperHeavyMissileConfig)
};

struct MissileDynamicsConfig {
  float cannonballSpeedAddFactor = 0.1f;
  float damageAddFactor = 0.15f;
  DESCRIBED(MissileDynamicsConfig)
};

struct BallisticCalibrationConfig {
  float speedAddOneFactor = 0.5f;
  float speedAddLoopFactor = 0.1f;  // for each hit of one shell, like the next
  float damageAddLoopFactor = 0.1f;
  float maxLoopSpeedFactor = 1;
  float maxLoopDamageFactor = 1;
  DESCRIBED(BallisticCalibrationConfig)
};

struct PressBombConfig {
  float randomValue = 0.3f;  // the chance
  float staticTime = 1;
  DESCRIBED(PressBombConfig)
};

struct FragmentStrikeConfig {
  float damageFactor = 0.5f;
  int count = 3;
  DESCRIBED(FragmentStrikeConfig)
};

struct EquivalentRiseConfig {
  float shootRangeDownValue = 1;
  float damageAddFactor = 0.6f;
  DESCRIBED(EquivalentRiseConfig)
};

struct BounceMissileConfig {
  float speedAddFactor = 0.3f;
  int count = 4;
  float damageFactor = 0.5f;
  DESCRIBED(BounceMissileConfig)
};

struct TridentConfig {
  float angle = 60;
  DESCRIBED(TridentConfig)
};

struct GravityMissilesConfig {
  float time = 0.5f;
  float speed = 2.5f;
  DESCRIBED(GravityMissilesConfig)
};

struct BlackStarMissilesConfig {
  float time = 1;
  float speed = 5;
  float damageDur = 0.1f;
  float damageFactor = 0.2f;
  DESCRIBED(BlackStarMissilesConfig)
};

struct BunkerShotConfig {
  float atkSpeedAddFactor = 0.5f;
  DESCRIBED(BunkerShotConfig)
};

struct ArtilleryBuff {
  HeavyMissileConfig heavyMissile;
  SuperHeavyMissileConfig superHeavyMissile;
  MissileDynamicsConfig missileDynamics;
  BallisticCalibrationConfig ballisticCalibration;
  PressBombConfig pressBomb;
  FragmentStrikeConfig fragmentStrike;
  EquivalentRiseConfig equivalentRise;
  BounceMissileConfig bounceMissile;
  TridentConfig trident;
  GravityMissilesConfig gravityMissiles;
  BlackStarMissilesConfig blackStarMissiles;
  BunkerShotConfig bunkerShot;

  DESCRIBED(ArtilleryBuff)
};
