#pragma once
// A mission's key is its row in the task table; its id is the server's number for one instance of it.
#include "net/game/messages/Fields.h"

namespace Internet::Data {

struct ConditionParam : QuilletSerializable {
  CONDITION_TYPE ConditionType{};
  PARAM_TYPE ParamType{};  // how ParamValue is read
  Text ParamValue;

  DESCRIBED(ConditionParam)
};

struct MissionTarget : QuilletSerializable {
  EVENT_TYPE EventType{};
  ListOf<Shared<ConditionParam>> EventParams;
  Text Hash;
  int32_t Value = 0;  // the progress so far

  DESCRIBED(MissionTarget)
};

struct Mission : QuilletSerializable {
  int64_t Id = 0;
  int32_t Key = 0;
  MISSION_TYPE MissionType{};
  MISSION_TARGET_TYPE MissionTargetType{};
  ListOf<Shared<MissionTarget>> Targets;
  int32_t TargetNum = 0;  // the count that completes it
  MapOf<std::string, int32_t> Value;
  bool Finish = false;  // its reward can be claimed
  bool Rewarded = false;

  DESCRIBED(Mission)
};

// The points of one kind of mission, and their chests.
struct MissionIntegral : QuilletSerializable {
  int32_t CurIntegral = 0;
  ListOf<int32_t> RewardIntegrals;  // the points at which each chest opens
  ListOf<bool> Rewarded;            // for each chest

  DESCRIBED(MissionIntegral)
};

struct MissionState : QuilletSerializable {
  MapOf<MISSION_TYPE, Shared<MissionIntegral>> MissionIntegrals;
  MapOf<int32_t, int64_t> MainMissions;  // key to id, as are the next two
  MapOf<int32_t, int64_t> WeeklyMissions;
  MapOf<int32_t, int64_t> DailyMissions;
  MapOf<int64_t, Shared<Mission>> Missions;  // by id

  DESCRIBED(MissionState)
};

struct GetMissionState : QuilletSerializable {
  DESCRIBED(GetMissionState)
};

struct GetMissionDetail : QuilletSerializable {
  MISSION_TYPE MissionType{};
  int32_t MissionKey = 0;

  DESCRIBED(GetMissionDetail)
};

struct GetMissionReward : QuilletSerializable {
  int64_t MissionId = 0;

  DESCRIBED(GetMissionReward)
};

struct GetMissionIntegralReward : QuilletSerializable {
  MISSION_TYPE MissionType{};
  int32_t RewardIdx = 0;  // the chest, from 0

  DESCRIBED(GetMissionIntegralReward)
};

// Claims all that can be claimed of one kind.
struct GetAvailableMissionReward : QuilletSerializable {
  MISSION_TYPE MissionType{};
  int32_t GetMode = 0;  // its values are the server's

  DESCRIBED(GetAvailableMissionReward)
};

struct Achievement : QuilletSerializable {
  MapOf<std::string, int32_t> Value;  // counters by name

  DESCRIBED(Achievement)
};

struct AchievementState : QuilletSerializable {
  DateTime LastUpdate;
  Shared<Achievement> Daily;
  Shared<Achievement> Weekly;
  Shared<Achievement> Total;

  DESCRIBED(AchievementState)
};

struct GetAchievement : QuilletSerializable {
  MISSION_TARGET_TYPE MissionTargetType{};

  DESCRIBED(GetAchievement)
};

}  // namespace Internet::Data
