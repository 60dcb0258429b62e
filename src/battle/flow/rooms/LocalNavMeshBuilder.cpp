#include "battle/flow/rooms/LocalNavMeshBuilder.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavMesh.h"
#include "engine/navigation/NavMeshData.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"

using namespace engine;

void LocalNavMeshBuilder::BattleInit() {
  Bake();
  StartRoutine(KeepRebuilding());
}

void LocalNavMeshBuilder::Bake() {
  if (mesh_) mesh_->Destroy();
  mesh_ = New<NavMeshData>();
  NavMesh::Add(mesh_);
  if (!m_Tracked) CenterPoint = GetTransform().Position();
  UpdateNavMesh(false);
}

void LocalNavMeshBuilder::UpdateNavMesh(bool asyncUpdate) {
  if (asyncUpdate) {
    rebuild_ = mesh_->BuildInBackground(NavSourceMarker::Collect(), QuantizedBounds());
  } else {
    mesh_->Build(NavSourceMarker::Collect(), QuantizedBounds());
  }
}

Routine LocalNavMeshBuilder::KeepRebuilding() {
  for (;;) {
    isUpdateNavMeshRunning = true;
    UpdateNavMesh(true);
    const Task<> rebuild = rebuild_;
    co_await rebuild;
    isUpdateNavMeshRunning = false;
    co_await Seconds(0.2f);
  }
}

Bounds LocalNavMeshBuilder::QuantizedBounds() const {
  return {Quantize(m_Tracked ? m_Tracked->Position() : CenterPoint, m_Size * 0.001f), m_Size};
}

Vector3 LocalNavMeshBuilder::Quantize(Vector3 v, Vector3 quant) {
  const auto down = [](float value, float step) { return step * std::floor(value / step); };
  return {down(v.x, quant.x), down(v.y, quant.y), down(v.z, quant.z)};
}

void LocalNavMeshBuilder::OnDisable() {
  if (mesh_) NavMesh::Remove(mesh_);
}

void LocalNavMeshBuilder::OnDestroy() {
  if (mesh_) mesh_->Destroy();
  isUpdateNavMeshRunning = false;
  MonoSingleton::OnDestroy();
}

void LocalNavMeshCtrl::OnWake() { held_.Listen(On<&LocalNavMeshCtrl::FitToRoom>(this)); }

void LocalNavMeshCtrl::FitToRoom(const EnterRoomEvent&) {
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  if (!Bulider || !room) return;
  Bulider->CenterPoint = room->Center();
  Bulider->m_Size = {room->roomWidth + Offse, 5, room->roomLength + Offse};
  Bulider->UpdateNavMesh(false);
}

DESCRIBE(LocalNavMeshBuilder) {
  using T = LocalNavMeshBuilder;
  type.Fields<&T::m_Tracked, &T::m_Size>()
      .State<&T::CenterPoint, &T::isUpdateNavMeshRunning>()
      .Methods<&T::BattleInit, &T::Bake, &T::UpdateNavMesh, &T::QuantizedBounds, &T::Quantize>();
}

DESCRIBE(LocalNavMeshCtrl) {
  type.Inherits<Component>().Fields<&LocalNavMeshCtrl::Bulider, &LocalNavMeshCtrl::Offse>();
}
