#include "battle/flow/rooms/PTBattleMapMgr.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;

void PTBattleMapMgr::OnWake() { BattleUtils::MapMgr = this; }

void PTBattleMapMgr::OnDestroy() {
  DestoryMap();
  BattleUtils::MapMgr = nullptr;
}

void PTBattleMapMgr::GenMap(int levelId) {
  if (customRoomId > 0) levelId = std::exchange(customRoomId, -1);
  ChapterSystem::Instance().currentLevelId = levelId;
  const Shared<LevelResData> level = ChapterSystem::MapLevelIdToData.ValueOr(levelId);
  if (!level) throw std::runtime_error(Format("不存在该关卡 Id：{0}", levelId));
  ChapterSystem::Instance().PreCacheMap({levelId});  // the server may draw one that is not among the chapter's own
  if (!level->mapPrefab) {
    return Log::Error("[PTBattleMapMgr] Error : Map Gen Failed! ID:{0} None Prefab Found!", levelId);
  }
  obj = Instantiate(level->mapPrefab, Vector3::Zero, level->mapPrefab->GetTransform().Rotation());
}

void PTBattleMapMgr::DestoryMap() {
  const Ref<SceneObject> map = std::exchange(obj, nullptr);
  if (!map) return;
  map->SetActive(false);  // the next room may begin in this very frame, and must not find this one
  map->Destroy();
}

Vector3 PTBattleMapMgr::GetPlayerSpawnPos() const {
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  return room && room->SpawnPlayerPoint ? room->SpawnPlayerPoint->Position() : Vector3{0, 0, 2.5f};
}

DESCRIBE(PTBattleMapMgr) {
  using T = PTBattleMapMgr;
  type.Inherits<Component>()
      .Fields<&T::customRoomId>()
      .State<&T::obj>()
      .Methods<&T::GenMap, &T::DestoryMap, &T::GetPlayerSpawnPos>();
}
