#include "game/progress/chapters/ChapterResData.h"

#include "engine/base/types/Describe.h"
#include "game/progress/chapters/ChapterSystem.h"

bool ChapterResData::IsLock() const {
  return !std::ranges::all_of(unlockChapterId, [](int id) { return ChapterSystem::Instance().IsChapterComplete(id); });
}

std::string ChapterResData::ShownName() const {
  if (challengeDetailResData) return challengeDetailResData->Name;
  return difficulty == HardDifficulty ? chapterName + " · 困难" : chapterName;
}

DESCRIBE(LevelOrderResData) {
  using T = LevelOrderResData;
  type.Fields<&T::idx, &T::levelType, &T::randomLevelId, &T::monsterHpPercent, &T::monsterAtkPercent, &T::insideExp,
              &T::userExp, &T::gold, &T::DoorType, &T::LevelType>();
}

DESCRIBE(ChapterResData) {
  using T = ChapterResData;
  type.Fields<&T::id, &T::chapterType, &T::chapterNum, &T::chapterName, &T::difficulty, &T::levelOrderData,
              &T::staminaCost, &T::unlockChapterId, &T::levelLength, &T::currentCompleteLevel, &T::modelName,
              &T::dropIcons, &T::challengeDetailResData, &T::lvLimit, &T::lockState, &T::isUnseen>()
      .Properties<&T::IsLock, &T::ShownName>();
}

DESCRIBE(LevelResData) {
  using T = LevelResData;
  type.Fields<&T::mapPrefab, &T::mapPrefabName, &T::mapResType, &T::monsterCreatTime, &T::monsterCreatId,
              &T::monsterCreatPos, &T::chapterType>();
}

DESCRIBE(MonsterResData) {
  using T = MonsterResData;
  type.Fields<&T::aiPrefab, &T::type, &T::hp, &T::atk, &T::moveSpeed, &T::hitRecover, &T::hitRecoverTime, &T::weight,
              &T::PreCacheRes>();
}
