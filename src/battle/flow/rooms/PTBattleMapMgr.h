#pragma once
#include "engine/scene/Component.h"

// Builds the map of the current room, and takes it down.
class PTBattleMapMgr : public engine::Component {
 public:
  int customRoomId = -1;  // above 0, the level that is built next, whatever is asked for

  engine::Ref<engine::SceneObject> obj;

  // Makes the level the current one. Throws for an unknown id; its map must have been pre-cached.
  void GenMap(int levelId);
  void DestoryMap();
  engine::Vector3 GetPlayerSpawnPos() const;

 protected:
  void OnWake() override;
  void OnDestroy() override;

  DESCRIBED(PTBattleMapMgr)
};
