#pragma once
#include <vector>

#include "engine/base/Dictionary.h"
#include "framework/core/Holdings.h"
#include "framework/core/Singleton.h"
#include "framework/game/effects/Product.h"
#include "framework/game/values/TRAN_PRS.h"

struct BattleClearEvent;

// Marks an object that EffectSystem plays, so that it can stand in its creator's product list.
class Effect : public Product {
 public:
  // One that hangs in the scene already only ends its play.
  void OnRemove() override;
  void OnParentChanged() override;

 private:
  friend class EffectSystem;

  bool isInPlace_ = false;

  DESCRIBED(Effect)
};

// Plays effects for a time: pooled copies of a template, or objects that hang in the scene already. With a lifetime of
// 0 or less a play lasts until it is ended by hand. A play also ends when its object is parked in the pool, by
// whomever, and when the battle's clear has killed its wait.
class EffectSystem : public Singleton<EffectSystem> {
 public:
  EffectSystem();

  // The template's local placement is the copy's place in the world. At the end of the lifetime the copy's weapon
  // systems are shut, and it leaves its creator's products and returns to the pool.
  engine::Ref<engine::SceneObject> PlayFromPrefab(engine::Ref<engine::SceneObject> prefab,
                                                  engine::Ref<engine::Transform> parent, float lifeTime,
                                                  bool bStayAttach = true);
  // Ignores an object that is not in ListEffect.
  void RecycleInstance(engine::Ref<engine::SceneObject> ins);
  // The copies that are playing.
  const std::vector<engine::Ref<engine::SceneObject>>& ListEffect() const { return copies_; }
  bool IsPlayingCopy(engine::Ref<engine::SceneObject> object) const;

  // Closes the object's running play first. Without `bStayAttach` it leaves its parent until it is closed, and then
  // goes if that has gone.
  engine::Ref<engine::SceneObject> PlayFromInstance(engine::Ref<engine::SceneObject> instance, float lifeTime,
                                                    bool bStayAttach = true);
  // Ignores an object that is not playing in place.
  void CloseInstance(engine::Ref<engine::SceneObject> instance);

 private:
  friend class Effect;

  struct InsData {
    engine::Ref<engine::Transform> par;
    TRAN_PRS prs;
    engine::RoutineHandle insWait;
    bool bStayAttach = true;
  };

  // Takes back a copy's pending end; false when it has none.
  bool CancelLifetime(engine::Ref<engine::SceneObject> copy);
  void EndLifetime(engine::Ref<engine::SceneObject> copy);
  void OnParked(engine::Ref<engine::SceneObject> object);
  void OnBattleClear(const BattleClearEvent&);

  Holdings held_;
  std::vector<engine::Ref<engine::SceneObject>> copies_;
  engine::Dictionary<engine::Ref<engine::SceneObject>, engine::RoutineHandle> lifetimes_;
  engine::Dictionary<engine::Ref<engine::SceneObject>, InsData> inPlace_;

  DESCRIBED(EffectSystem)
};
