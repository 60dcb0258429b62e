#include "net/game/messages/rewards/MissionMessages.h"

#include "engine/base/types/Describe.h"

namespace Internet::Data {

DESCRIBE(ConditionParam) {
  type.Inherits<QuilletSerializable>()
      .Message(13200)
      .Fields<&ConditionParam::ConditionType, &ConditionParam::ParamType, &ConditionParam::ParamValue>();
}

DESCRIBE(MissionTarget) {
  type.Inherits<QuilletSerializable>()
      .Message(13302)
      .Fields<&MissionTarget::EventType, &MissionTarget::EventParams, &MissionTarget::Hash, &MissionTarget::Value>();
}

DESCRIBE(Mission) {
  type.Inherits<QuilletSerializable>()
      .Message(13300)
      .Fields<&Mission::Id, &Mission::Key, &Mission::MissionType, &Mission::MissionTargetType, &Mission::Targets,
              &Mission::TargetNum, &Mission::Value, &Mission::Finish, &Mission::Rewarded>();
}

DESCRIBE(MissionIntegral) {
  type.Inherits<QuilletSerializable>()
      .Message(13305)
      .Fields<&MissionIntegral::CurIntegral, &MissionIntegral::RewardIntegrals, &MissionIntegral::Rewarded>();
}

DESCRIBE(MissionState) {
  type.Inherits<QuilletSerializable>()
      .Message(13301)
      .Fields<&MissionState::MissionIntegrals, &MissionState::MainMissions, &MissionState::WeeklyMissions,
              &MissionState::DailyMissions, &MissionState::Missions>();
}

DESCRIBE(GetMissionState) { type.Inherits<QuilletSerializable>().Message(13303); }

DESCRIBE(GetMissionDetail) {
  type.Inherits<QuilletSerializable>()
      .Message(13307)
      .Fields<&GetMissionDetail::MissionType, &GetMissionDetail::MissionKey>();
}

DESCRIBE(GetMissionReward) {
  type.Inherits<QuilletSerializable>().Message(13304).Fields<&GetMissionReward::MissionId>();
}

DESCRIBE(GetMissionIntegralReward) {
  type.Inherits<QuilletSerializable>()
      .Message(13306)
      .Fields<&GetMissionIntegralReward::MissionType, &GetMissionIntegralReward::RewardIdx>();
}

DESCRIBE(GetAvailableMissionReward) {
  type.Inherits<QuilletSerializable>()
      .Message(13308)
      .Fields<&GetAvailableMissionReward::MissionType, &GetAvailableMissionReward::GetMode>();
}

DESCRIBE(Achievement) { type.Inherits<QuilletSerializable>().Message(13400).Fields<&Achievement::Value>(); }

DESCRIBE(AchievementState) {
  type.Inherits<QuilletSerializable>()
      .Message(13401)
      .Fields<&AchievementState::LastUpdate, &AchievementState::Daily, &AchievementState::Weekly,
              &AchievementState::Total>();
}

DESCRIBE(GetAchievement) {
  type.Inherits<QuilletSerializable>().Message(13402).Fields<&GetAchievement::MissionTargetType>();
}

}  // namespace Internet::Data
