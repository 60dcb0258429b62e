#pragma once
// How chapters look: their doors in battle, and their nodes on the map.
#include <string>
#include <vector>

#include "battle/core/BattleEnums.h"
#include "engine/base/Ref.h"

namespace engine {
class Material;
class SceneObject;
class Sprite;
}  // namespace engine

struct LevelDoorData {
  LevelType levelType{};
  engine::Ref<engine::SceneObject> prefab;

  DESCRIBED(LevelDoorData)
};

struct ChapterDoorData {
  std::string lable;            // for authors
  std::vector<int> chapterIds;  // or the door types of endless levels
  std::vector<LevelDoorData> levelDoor;

  DESCRIBED(ChapterDoorData)
};

struct ChapterNodeData {
  std::vector<int> chapterIds;
  engine::Ref<engine::SceneObject> node;
  engine::Ref<engine::SceneObject> dotnode;  // its holographic projection
  engine::Ref<engine::Sprite> icon;
  engine::Ref<engine::SceneObject> unlockModelEffect;

  DESCRIBED(ChapterNodeData)
};

struct StaticChapterConfig {
  engine::Ref<engine::Material> chapterComplteLineMat, chapterComplteHardLineMat, chapterNormalLineMat;
  engine::Ref<engine::Material> chapterLockedModelMat, chapterLockNormalMat, chapterLockHardMat;

  DESCRIBED(StaticChapterConfig)
};
