#include "battle/weapons/special/DynamicRangeDetector.h"

#include <numbers>

#include "battle/actors/AIActor.h"
#include "battle/weapons/FireBase.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

namespace {

constexpr float LagPerIndex = 0.03f;  // seconds

void AddOnce(std::vector<Ref<SceneObject>>& objects, Ref<SceneObject> object) {
  if (object && std::ranges::find(objects, object) == objects.end()) objects.push_back(object);
}

bool IsSame(const TransformBaseValue& a, const TransformBaseValue& b) {
  return Approximately(a._Pos, b._Pos) && Approximately(a._Scale, b._Scale) && Angle(a._Rotation, b._Rotation) < 0.2f;
}

float Share(float length, int count) { return count > 0 ? length / static_cast<float>(count) : 0; }

}  // namespace

void BoxDetector::Init(DetectTriggerConfig config) {
  _Config = config;
  ExtensionMethods::ResetLocal(GetTransform(), false);
  GetTransform().SetLocalScale({config.Width, config.Height, config.Length});

  held_.Release();
  held_.Listen(On<&BoxDetector::Report>(this));
  held_.Listen(On<&BoxDetector::OnActorDead>(this));
  TriggerDetectSystem::Instance().AddTriggerListener(_FireBase);
  held_.OnRelease([owner = _FireBase] {
    if (TriggerDetectSystem* system = TriggerDetectSystem::Existing()) system->RemoveTriggerListener(owner);
  });
  IsInit = true;
}

void BoxDetector::Recycle() {
  IsInit = false;
  held_.Release();
  GetTransform().SetLocalPosition(Vector3::Zero);
}

void BoxDetector::OnDisable() {
  held_.Release();
  _MapDetectActors.clear();
}

// In every frame it takes the first step of a new eased move to its node.
void BoxDetector::OnFrame() {
  if (!_TargetPathTransform) return;
  const Transform& node = *_TargetPathTransform;
  const TransformBaseValue now{node.LocalPosition(), node.LocalScale(), node.LocalRotation()};
  if (!IsSame(std::exchange(_LastTrans, now), now) || !IsInit) return;

  const float lag = static_cast<float>(_Index) * LagPerIndex;
  const float time = Time::Delta() < lag ? Time::Delta() / lag : 1;
  const float share = time * (2 - time);
  Transform& box = GetTransform();
  box.SetPosition(Lerp(box.Position(), node.Position(), share));
  box.SetRotation(Slerp(box.Rotation(), node.Rotation(), share));
}

void BoxDetector::OnTriggerEnter(Collider& other) {
  if (std::ranges::count(TargetDamageType, ExtensionMethods::GetTagType(other.Owner()))) AddActorToMap(other.Owner());
}

void BoxDetector::OnTriggerExit(Collider& other) { RemoveActorFromMap(other.Owner()); }

void BoxDetector::OnActorDead(const AIActorDeadEvent& event) {
  if (event.actor) RemoveActorFromMap(event.actor->Owner());
}

void BoxDetector::AddActorToMap(Ref<SceneObject> object) { AddOnce(_MapDetectActors, object); }

void BoxDetector::RemoveActorFromMap(Ref<SceneObject> object) { std::erase(_MapDetectActors, object); }

void BoxDetector::Report(const TriggerDetectEvent&) {
  std::erase_if(_MapDetectActors,
                [](const Ref<SceneObject>& object) { return !object || !object->ActiveInHierarchy(); });
  for (const Ref<SceneObject>& object : _MapDetectActors)
    TriggerDetectSystem::Instance().AddActorToMap(_FireBase, object);
  TriggerDetectSystem::Instance().OnTriggerListenerCallFinish(_FireBase);
}

void DynamicRangeDetector::InitConfig(const DynamicRangeDetectorConfig& config) {
  _DetectAngle = config._DetectAngle;
  _DetectHeight = config._DetectHeight;
  _DetectLOD = config._DetectLOD;
  _DetectLODUp = config._DetectLODUp;
  _DetectMaxDistance = config._DetectMaxDistance;
  _DetectMinDistance = config._DetectMinDistance;
}

void DynamicRangeDetector::InitDetectTrigger() {
  ReturnToMuzzleEmpty();
  InitTriggerConfig();
  for (int index = 1; const DetectTriggerConfig& config : TriggerConfigList) CreatOneDetectTrigger(config, index++);
}

void DynamicRangeDetector::CloseDetector() {
  ReturnToMuzzleEmpty();
  ObjectPool::Instance().RecycleObj(Owner());
}

void DynamicRangeDetector::ReturnToMuzzleEmpty() {
  if (Root_LerpPathTarget) {
    GetTransform().SetPosition(Root_LerpPathTarget->Position());
    GetTransform().SetRotation(Root_LerpPathTarget->Rotation());
    GetTransform().SetLocalScale(Vector3::One);
    ObjectPool::Instance().RecycleAllChildren(Root_LerpPathTarget->Owner());
  }
  ObjectPool::Instance().RecycleAllChildren(Root_Trigger->Owner());
  TriggerConfigList.clear();
  TriggerBoxMap.Clear();
}

void DynamicRangeDetector::InitTriggerConfig() {
  const float half = _DetectAngle * 0.5f * std::numbers::pi_v<float> / 180;
  const float near = _DetectMinDistance, far = _DetectMaxDistance;
  _CenterToMaxTriggerDistance = std::cos(half) * far;
  _MaxTriggerWidth = 2 * std::sin(half) * far;
  _MinTriggerWidth = 2 * std::tan(half) * near;
  _TotalTriggerLength = _CenterToMaxTriggerDistance - near;
  _TriggerLengthAvg = Share(_TotalTriggerLength, _DetectLOD);
  _TriggerLengthAvgUp = Share(far - _CenterToMaxTriggerDistance, _DetectLODUp);
  _TriggerWidthCoefficient =
      _DetectLOD > 1 ? Share(std::abs(_MaxTriggerWidth - _MinTriggerWidth), _DetectLOD - 1) : _MaxTriggerWidth;

  TriggerConfigList.clear();
  TriggerBoxMap.Clear();
  for (int i = 0; i < _DetectLOD; ++i) {
    const float length = _TriggerLengthAvg, before = static_cast<float>(i);
    TriggerConfigList.push_back(
        {_TriggerWidthCoefficient * (before + 1), length, _DetectHeight, near + length * before + length / 2});
  }
  // A box of the rounded end is as wide as the circle's chord at its near edge.
  for (int j = _DetectLODUp; j >= 1; --j) {
    const float length = _TriggerLengthAvgUp, depth = length * static_cast<float>(j);
    const float halfChord = std::sqrt(std::abs(2 * far * depth - depth * depth));
    TriggerConfigList.push_back({2 * halfChord, length, _DetectHeight, far - depth + length / 2});
  }
}

void DynamicRangeDetector::CreatOneDetectTrigger(DetectTriggerConfig config, int index) {
  BoxDetector& box = *ObjectPool::Instance().GetObj(prefab_Trigger, Root_Trigger)->GetComponent<BoxDetector>();
  box._Index = index;
  box._FireBase = _FireBase;
  box.TargetDamageType = TargetDamageType;
  box.Recycle();
  box.Init(config);
  TriggerBoxMap.Set(config, box);
  CreatOneDetectPathTarget(config);
}

void DynamicRangeDetector::CreatOneDetectPathTarget(DetectTriggerConfig config) {
  const Ref<BoxDetector> box = TriggerBoxMap.ValueOr(config);
  if (!box) {
    return Log::Warning("【Dynamic Trigger】 Warn:  当前节点深度为{0}不存在对应的路径跟踪节点!无法创建对应索引",
                        config.Zoffset);
  }
  Transform& node = ObjectPool::Instance().GetObj("Dynamic PathNode")->GetTransform();
  node.SetParent(Root_LerpPathTarget);
  ExtensionMethods::ResetLocal(node, true);
  node.SetLocalPosition({0, 0, config.Zoffset});
  box->_TargetPathTransform = node;
}

void TriggerDetectSystem::AddTriggerListener(Key fireBase) { ++_MapTotalTriggerListener[fireBase]; }

void TriggerDetectSystem::RemoveTriggerListener(Key fireBase) {
  if (int* count = _MapTotalTriggerListener.Find(fireBase)) --*count;
}

void TriggerDetectSystem::InitDetectMap(Key fireBase) { MapDetectActor[fireBase].clear(); }

void TriggerDetectSystem::AddActorToMap(Key fireBase, Ref<SceneObject> obj) { AddOnce(MapDetectActor[fireBase], obj); }

void TriggerDetectSystem::RemoveActorFromMap(Key fireBase, Ref<SceneObject> obj) {
  if (auto* objects = MapDetectActor.Find(fireBase)) std::erase(*objects, obj);
}

void TriggerDetectSystem::OnTriggerListenerCallFinish(Key fireBase) {
  const int* total = _MapTotalTriggerListener.Find(fireBase);
  if (!total || ++_MapCurTriggerListenerCounter[fireBase] < *total) return;
  _MapCurTriggerListenerCounter[fireBase] = 0;
  DetectOver(fireBase);
}

void TriggerDetectSystem::DetectOver(Key fireBase) {
  if (auto* objects = MapDetectActor.Find(fireBase)) {
    EventManager::QueueEvent(TriggerDetectFinshEvent(fireBase, std::exchange(*objects, {})));
  }
}

void TriggerDetectSystem::Forget(Key fireBase) {
  MapDetectActor.Remove(fireBase);
  _MapTotalTriggerListener.Remove(fireBase);
  _MapCurTriggerListenerCounter.Remove(fireBase);
}

DESCRIBE(DetectTriggerConfig) {
  using C = DetectTriggerConfig;
  type.Fields<&C::Width, &C::Length, &C::Height, &C::Zoffset>();
}

DESCRIBE(TransformBaseValue) {
  using V = TransformBaseValue;
  type.Fields<&V::_Pos, &V::_Scale, &V::_Rotation>();
}

DESCRIBE(BoxDetector) {
  using B = BoxDetector;
  type.Inherits<Component>()
      .State<&B::_FireBase, &B::_Config, &B::_Index, &B::_TargetPathTransform, &B::_LastTrans, &B::IsInit,
             &B::TargetDamageType, &B::_MapDetectActors>()
      .Methods<&B::Init, &B::Recycle, &B::AddActorToMap, &B::RemoveActorFromMap>();
}

DESCRIBE(DynamicRangeDetector) {
  using D = DynamicRangeDetector;
  type.Inherits<Component>()
      .Fields<&D::_DetectAngle, &D::_DetectMinDistance, &D::_DetectMaxDistance, &D::_DetectHeight, &D::_DetectLOD,
              &D::_DetectLODUp, &D::Root_LerpPathTarget, &D::Root_Trigger, &D::prefab_Trigger, &D::_FireBase,
              &D::TargetDamageType>()
      .State<&D::TriggerConfigList>()
      .Methods<&D::InitConfig, &D::InitDetectTrigger, &D::InitTriggerConfig, &D::CreatOneDetectTrigger,
               &D::CreatOneDetectPathTarget, &D::CloseDetector>();
}

DESCRIBE(TriggerDetectSystem) {
  using S = TriggerDetectSystem;
  type.State<&S::MapDetectActor>()
      .Methods<&S::AddTriggerListener, &S::RemoveTriggerListener, &S::InitDetectMap, &S::AddActorToMap,
               &S::RemoveActorFromMap, &S::OnTriggerListenerCallFinish, &S::DetectOver>();
}
