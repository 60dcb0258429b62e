/*
 * Builds a fan of flame out of pooled units that are scaled and turned to fill an angle and a
 * radius. CreatRangeFire clears the old fan and lays out the new one through CreatFireUnit;
 * CloseRangeFire stops the loops and returns the units listed in FlameVfxList.
 */
#include "battle/weapons/special/FlameParticleManager.h"

#include "battle/flow/BattleUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

void LogFan(const std::string& what, const Transform& fan) {
  if (BattleUtils::LogHits && fan.Parent()) Log::Info(what + fan.Parent()->Owner().Name());
}

}  // namespace

void FlameParticleManager::CreatRangeFire(float angle, float radius) {
  LogFan("[FlameDebug]  Create ", GetTransform());
  Angle = angle;
  Radius = radius;
  ObjectPool::Instance().RecycleAllChildren(Root_Vfx->Owner());
  FlameVfxList.clear();
  // Both sizes are divisors further down. The old flames are already gone here, so a fan without
  // unit sizes stays empty.
  if (OriginUnitAngle <= 0 || OriginUnitRadius <= 0) return;

  const float unit = OriginUnitAngle;
  const int count = static_cast<int>(std::floor(angle / unit));
  // With an odd count, the middle unit takes the remainder and the others flank it in pairs. For
  // 100 degrees in units of 30, three fit and 10 remain: the middle covers 40, and its neighbours
  // at 35 and -35 reach from 20 to 50 on either side.
  float centre = std::fmod(angle, unit);
  if (count % 2 == 1) centre += unit;
  if (count % 2 == 1 || count == 0) CreatFireUnit(centre, radius, 0);
  for (int i = 1; i <= count / 2; ++i) {
    const float yaw = centre / 2 + unit * 0.5f * static_cast<float>(i);
    CreatFireUnit(unit, radius, yaw);
    CreatFireUnit(unit, radius, -yaw);
  }
}

Ref<SceneObject> FlameParticleManager::CreatFireUnit(float angle, float radius, float yRotation) {
  const Ref<SceneObject> unit = ObjectPool::Instance().GetObj(prefab_Vfx, Root_Vfx);
  unit->SetActive(false);
  // CloseRangeFire sends units back with looping off, so it is turned on again here.
  SetLooping(*unit, true);
  if (angle > 2 * OriginUnitAngle) {
    Log::Warning("【喷射器火焰】：当前要创建的火焰单元角度{0}超出2倍最大单元角度{1}!", angle, OriginUnitAngle);
    angle -= OriginUnitAngle;
  }

  const float reach = radius / OriginUnitRadius;
  unit->GetTransform().SetLocalPosition(Vector3::Zero);
  unit->GetTransform().SetLocalScale({reach * angle / OriginUnitAngle, 1, reach});
  unit->GetTransform().SetLocalEulerAngles({0, yRotation, 0});
  if (std::ranges::find(FlameVfxList, unit) == FlameVfxList.end()) FlameVfxList.push_back(unit);
  unit->SetActive(true);
  return unit;
}

void FlameParticleManager::CloseRangeFire() {
  LogFan("[FlameDebug]  Close ", GetTransform());
  for (const Ref<SceneObject>& unit : std::exchange(FlameVfxList, {})) {
    if (!unit) continue;
    SetLooping(*unit, false);
    ObjectPool::Instance().RecycleObj(unit);
  }
}

void FlameParticleManager::SetLooping(SceneObject& unit, bool loop) {
  // Inactive children count too, because CreatFireUnit calls this while the unit is switched off.
  ParticleSys = unit.GetComponentsInChildren<ParticleSystem>(Inactive::Include);
  for (const Ref<ParticleSystem>& system : ParticleSys) {
    system->Loop = loop;
    system->Prewarm = false;
    system->StopAction = ParticleStopAction::Notify;
  }
}

DESCRIBE(FlameParticleManager) {
  using M = FlameParticleManager;
  type.Inherits<Component>()
      .Fields<&M::prefab_Vfx, &M::Angle, &M::Radius, &M::OriginUnitAngle, &M::OriginUnitRadius, &M::Root_Vfx>()
      .State<&M::FlameVfxList, &M::ParticleSys>()
      .Methods<&M::CreatRangeFire, &M::CloseRangeFire, &M::CreatFireUnit, &M::OnRecycleHandler>();
}
