#pragma once
// The tuning of the rifle's buffs.
#include "engine/base/types/Described.h"

// Both ends are included.
struct CountRange {
  int x = 0, y = 0;
  DESCRIBED(CountRange)
};

struct SplitShootConfig {
  int addBulletCount = 2;
  float addScatteringAngle = 30;
  float damageDownFactor = 0.15f;
  DESCRIBED(SplitShootConfig)
};

struct JumpEggConfig {
  int reflexAddCount = 2;
  float bulletSpeedAddFactor = 0.3f;
  DESCRIBED(JumpEggConfig)
};

struct SmartBulletConfig {
  float addAngelSpeed = 360;  // degrees a second
  DESCRIBED(SmartBulletConfig)
};

struct GuideMarkConfig {
  float damageFactor = 0.4f;
  DESCRIBED(GuideMarkConfig)
};

struct MissileEnhanceConfig {
  float damageFactor = 0.8f;
  float critRateFactor = 0.2f;
  DESCRIBED(MissileEnhanceConfig)
};

struct StableDeviceConfig {
  float atkRangeAddFactor = 0.2f;
  float accuracyAddFactor = 0.5f;  // the share of the deviation that goes
  DESCRIBED(StableDeviceConfig)
};

struct ExcessDeviceConfig {
  float repeatDurDownFactor = 0.3f;
  DESCRIBED(ExcessDeviceConfig)
};

struct EjectionBulletsConfig {
  int ejectAddCount = 1;
  DESCRIBED(EjectionBulletsConfig)
};

struct DoubleEjectionConfig {
  int ejectAddCount = 1;
  float rangeAddValue = 2;
  DESCRIBED(DoubleEjectionConfig)
};

struct MultipleEjectionConfig {
  int ejectAddCount = 1;
  CountRange randomEjectAddRange{2, 4};
  DESCRIBED(MultipleEjectionConfig)
};

struct MultipleMissilesConfig {
  int count = 2;
  float damageFactor = 0.4f;
  DESCRIBED(MultipleMissilesConfig)
};

struct FireSuppressionConfig {
  float time = 6;
  float atkSpeedAddFactor = 0.6f;
  float bulletSpeedAddFactor = 0.6f;
  DESCRIBED(FireSuppressionConfig)
};

struct MultiScatteringConfig {
  int addBulletCount = 4;
  float addScatteringAngle = 20;
  float damageChangeFactor = -0.4f;
  DESCRIBED(MultiScatteringConfig)
};

struct RifleBuff {
  SplitShootConfig splitShoot;
  JumpEggConfig jumpEgg;
  SmartBulletConfig smartBullet;
  GuideMarkConfig guideMark;
  MissileEnhanceConfig missileEnhance;
  StableDeviceConfig stableDevice;
  ExcessDeviceConfig excessDevice;
  EjectionBulletsConfig ejectionBullets;
  DoubleEjectionConfig doubleEjection;
  MultipleEjectionConfig multipleEjection;
  MultipleMissilesConfig multipleMissiles;
  FireSuppressionConfig fireSuppression;
  MultiScatteringConfig multiScattering;

  DESCRIBED(RifleBuff)
};
