#include "game/progress/chapters/ChallengeResData.h"

#include "data/design/DataManager.h"
#include "data/design/chapters/ChallengeTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using Vantrel::Data::LocalData;
using Vantrel::Data::Model::ChallengeData;
using Vantrel::Data::Model::ChallengeGroupData;

namespace {

int PlayerLevel() {
  if (const auto record = PlayerModel::ServerRecord(); record && record->PlayerBase) return record->PlayerBase->Level;
  const Shared<PlayerData> player = PlayerModel::LocalRecord();
  return player ? player->lv : 0;
}

}  // namespace

Shared<ChallengeData> ChallengeDetailResData::data() const { return LocalData().ChallengeConfig->GetInfo(InstanceId); }

bool ChallengeDetailResData::mIsTimeLock() const {
  return !GameHelper::TimeHelper.GetIsInLimit(TimeValue, AnalysisType);
}

bool ChallengeDetailResData::mIsLvLock() const {
  const int needed = data()->LV;
  if (PlayerLevel() >= needed) return false;
  if (const auto group = ChapterSystem::MapChallengeGroupIdToData.ValueOr(GroupId)) {
    group->UnLockLv = std::min(group->UnLockLv, needed);
  }
  return true;
}

int ChallengeDetailResData::totalChallengeCount() const { return data()->DailyCount; }

int ChallengeDetailResData::restChallengeCount() const {
  const auto record = PlayerModel::ServerRecord();
  const int64_t used = record ? OrEmpty(OrEmpty(record->ChapterState).InstanceCount).ValueOr(InstanceId) : 0;
  return static_cast<int>(std::max<int64_t>(totalChallengeCount() - used, 0));
}

Shared<ChallengeGroupData> ChallengeGroupResData::data() const {
  return LocalData().ChallengeGroupConfig->GetInfo(GroupId);
}

bool ChallengeGroupResData::IsLock() const {
  return std::ranges::all_of(challengeDetailList, [](const auto& entry) { return entry.second->IsLock(); }) || mIsLock;
}

DESCRIBE(ChallengeIndex) { type.Fields<&ChallengeIndex::Id, &ChallengeIndex::diffcult>().Constructor<int, int>(); }

DESCRIBE(ChallengeDetailResData) {
  using T = ChallengeDetailResData;
  type.Fields<&T::InstanceId, &T::TimeValue, &T::TimeParseType, &T::type, &T::Name, &T::GroupId, &T::AnalysisType,
              &T::ChallengeState, &T::challengeResDatas, &T::mIsLock, &T::DailyWeapon>()
      .Properties<&T::data, &T::mIsTimeLock, &T::mIsLvLock, &T::IsLock, &T::totalChallengeCount,
                  &T::restChallengeCount>();
}

DESCRIBE(ChallengeGroupResData) {
  using T = ChallengeGroupResData;
  type.Fields<&T::GroupId, &T::Name, &T::ChallengeState, &T::challengeDetailList, &T::mIsLock, &T::UnLockLv>()
      .Properties<&T::data, &T::IsLock>();
}
