#pragma once
#include "engine/base/async/Task.h"
#include "engine/base/math/Shapes.h"
#include "framework/core/Holder.h"
#include "framework/core/MonoSingleton.h"

namespace engine {
class NavMeshData;
}

struct EnterRoomEvent;

// Keeps the navigation mesh up with the rooms as they come and change. It goes with the battle scene: ask for it there
// with Scenes::FindFirst, as Instance would keep it for good.
class LocalNavMeshBuilder : public MonoSingleton<LocalNavMeshBuilder> {
 public:
  // Actors do not test whether they are on the map meanwhile.
  static inline bool isUpdateNavMeshRunning = false;

  engine::Ref<engine::Transform> m_Tracked;  // the box follows it, if there is one
  engine::Vector3 m_Size{80, 20, 80};

  engine::Vector3 CenterPoint;

  // Bakes, and goes on rebuilding in the background.
  void BattleInit();
  void Bake();
  void UpdateNavMesh(bool asyncUpdate);
  // The box, which moves in steps of a thousandth of its size.
  engine::Bounds QuantizedBounds() const;
  static engine::Vector3 Quantize(engine::Vector3 v, engine::Vector3 quant);

 protected:
  void OnDisable() override;
  void OnDestroy() override;

 private:
  engine::Routine KeepRebuilding();

  engine::Ref<engine::NavMeshData> mesh_;
  engine::Task<> rebuild_;

  DESCRIBED(LocalNavMeshBuilder)
};

// Fits the builder's box to each room, and has its mesh ready before the fight begins.
class LocalNavMeshCtrl : public Holder<> {
 public:
  engine::Ref<LocalNavMeshBuilder> Bulider;
  float Offse = 5;  // added to the room's width and length

 protected:
  void OnWake() override;

 private:
  void FitToRoom(const EnterRoomEvent&);

  DESCRIBED(LocalNavMeshCtrl)
};
