#include "data/config/base/ChapterLooks.h"

#include "engine/base/types/Describe.h"

DESCRIBE(LevelDoorData) { type.Fields<&LevelDoorData::levelType, &LevelDoorData::prefab>(); }

DESCRIBE(ChapterDoorData) {
  using T = ChapterDoorData;
  type.Fields<&T::lable, &T::chapterIds, &T::levelDoor>();
}

DESCRIBE(ChapterNodeData) {
  using T = ChapterNodeData;
  type.Fields<&T::chapterIds, &T::node, &T::dotnode, &T::icon, &T::unlockModelEffect>();
}

DESCRIBE(StaticChapterConfig) {
  using T = StaticChapterConfig;
  type.Fields<&T::chapterComplteLineMat, &T::chapterComplteHardLineMat, &T::chapterNormalLineMat,
              &T::chapterLockedModelMat, &T::chapterLockNormalMat, &T::chapterLockHardMat>();
}
