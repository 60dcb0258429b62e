#pragma once
// The challenge screen's cards and what is behind them. Locks and counts are worked out on every read.
#include "data/helpers/TimeHelper.h"
#include "engine/base/Dictionary.h"
#include "game/progress/chapters/ChapterResData.h"

namespace Internet::Data {
struct Weapon;
}

namespace Vantrel::Data::Model {
struct ChallengeData;
struct ChallengeGroupData;
}  // namespace Vantrel::Data::Model

// One difficulty of an instance.
struct ChallengeIndex {
  int Id = 0;
  int diffcult = 0;

  bool operator==(const ChallengeIndex&) const = default;
  struct Hash {
    size_t operator()(const ChallengeIndex& index) const { return index.Id * size_t{31} + index.diffcult; }
  };

  DESCRIBED(ChallengeIndex)
};

// One challenge instance.
struct ChallengeDetailResData {
  using Chapters = engine::Dictionary<ChallengeIndex, engine::Shared<ChapterResData>, ChallengeIndex::Hash>;

  int InstanceId = 0;
  std::string TimeValue;  // when it is open
  std::string TimeParseType;
  ChallengeInstanceType type{};
  std::string Name;
  int GroupId = 0;
  TimeAnalysisType AnalysisType{};
  ChallengeCardState ChallengeState{};
  // A weapon puzzle's difficulties. They are records of their own, which know neither progress nor this instance.
  Chapters challengeResDatas;
  bool mIsLock = false;  // for screens and scripts to set, like DailyWeapon
  engine::Shared<Internet::Data::Weapon> DailyWeapon;

  engine::Shared<Vantrel::Data::Model::ChallengeData> data() const;
  bool mIsTimeLock() const;
  // When the player's level is too low, this also lowers the group's UnLockLv to the level needed.
  bool mIsLvLock() const;
  bool IsLock() const { return mIsTimeLock() || mIsLvLock() || mIsLock; }
  // Runs a day.
  int totalChallengeCount() const;
  int restChallengeCount() const;

  DESCRIBED(ChallengeDetailResData)
};

// One entrance card.
struct ChallengeGroupResData {
  int GroupId = 0;
  std::string Name;
  ChallengeCardState ChallengeState{};
  engine::Dictionary<int, engine::Shared<ChallengeDetailResData>> challengeDetailList;  // by instance id
  bool mIsLock = false;
  int UnLockLv = 9999;  // the least level for which an instance was ever found locked

  engine::Shared<Vantrel::Data::Model::ChallengeGroupData> data() const;
  // Also when none of its instances is open.
  bool IsLock() const;

  DESCRIBED(ChallengeGroupResData)
};
