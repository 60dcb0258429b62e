#pragma once
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "framework/game/values/TRAN_PRS.h"

class AnimCurveObject;

// A sector in which targets are detected.
struct DynamicRangeDetectorConfig {
  std::string _Name;
  float _DetectAngle = 0;  // degrees
  float _DetectMinDistance = 0;
  float _DetectMaxDistance = 0;
  float _DetectHeight = 0;
  int _DetectLOD = 0;    // the precision of its lower half
  int _DetectLODUp = 0;  // and of its upper half

  DESCRIBED(DynamicRangeDetectorConfig)
};

// The dash.
struct SprintConfig {
  engine::Ref<AnimCurveObject> _CurveObject;  // its speed
  float _RollDistance = 0;
  float _RollTime = 0;

  DESCRIBED(SprintConfig)
};

// How a nightmare boss stands on the main menu.
struct NightMareBossMenuPosConfig {
  std::string Name;  // of its template
  TRAN_PRS trans;
  std::string animName;

  DESCRIBED(NightMareBossMenuPosConfig)
};

// The constants of the battle. Times are in seconds.
struct BattleConfig {
  float _DelayLvUpEvent = 1;            // until a level-up opens
  float UpLevelRecover = 0.05f;         // the share of HP that a level-up restores
  float activeSkillPreTime = 0.5f;      // how long an active skill holds its user
  float _MapBoundDeadZoneDistance = 1;  // from the map to the dead zone around it
  float BossDungeonTime = 180;          // of a nightmare boss level
  float BossDungeonWaitTime = 1;        // until that boss enters
  float bulletProtect = 0.5f;           // a bullet's time of collision protection
  float bulletRecycleRange = 5;         // how far outside the map bullets end
  float reflexForctor = 0.4f;           // the share of a bullet's damage that each refraction takes
  float reflexMaxForctor = 0.8f;        // and that all of them take at most
  std::vector<DynamicRangeDetectorConfig> _DynamicRangeDetectorConfigList;
  ::SprintConfig SprintConfig;
  std::vector<NightMareBossMenuPosConfig> nightMareBossMenuPosConfig;
  float bossDropHpFoctor = 0.05f;  // a boss may drop something each time it loses this share of its HP
  float bossDropProFoctor = 0.5f;  // the chance of that

  DESCRIBED(BattleConfig)
};

struct DropItemConfig {
  float bloodBagAddFactor = 0.35f;  // of the HP that a medical box restores

  DESCRIBED(DropItemConfig)
};

struct DropStaticData {
  DropItemConfig config;

  DESCRIBED(DropStaticData)
};
