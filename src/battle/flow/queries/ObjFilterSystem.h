#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/Nullable.h"
#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"

// The scene's objects by tag, as they were when they were last asked for.
class ObjFilterData : public engine::Asset {
 public:
  using Pool = std::vector<engine::Ref<engine::SceneObject>>;

  Pool EnemyObjPool, PlayerObjPool;  // only active ones without a parent
  Pool ColliderObjPool;

  DESCRIBED(ObjFilterData)
};

// Searches the scene once a frame for those of the tags "Enemy", "Player" and "Collider" that are asked for.
class ObjFilterSystem : public engine::Component {
 public:
  using Pool = ObjFilterData::Pool;
  using Tags = std::vector<std::string>;

  engine::Ref<ObjFilterData> objFilterData;  // without one it makes its own
  Tags tagRequest;                           // a tag stands there again for each asker who appended it

  void AddTags(const Tags& tags);
  // One of each.
  void RemoveTags(const Tags& tags);
  // Those pools as they stand, so maybe with objects that are gone; no value without tags.
  engine::Optional<Pool> GetAnyPool(const Tags& tags) const;
  // Asks for the tags for about two frames, and gives their pools.
  engine::Task<engine::Optional<Pool>> WholeAction(Tags tags);

  static void Filter(Pool& pool, const std::string& tag);
  // One frame's searches.
  void Action();

 protected:
  void OnWake() override;
  void OnFrame() override { Action(); }
  void OnDestroy() override;

 private:
  engine::Ref<ObjFilterData> ownData_;

  DESCRIBED(ObjFilterSystem)
};
