#pragma once
// How a flamethrower learns what stands in its fan: a chain of trigger boxes that trail behind the muzzle, and that
// report together when TriggerDetectEvent asks.
#include "battle/core/BattleEnums.h"
#include "data/config/base/BattleConfig.h"
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"
#include "framework/core/Singleton.h"

class FireBase;
struct AIActorDeadEvent;
struct TriggerDetectEvent;

// One box: across the fan, along it, upwards, and the distance of its centre from the muzzle.
struct DetectTriggerConfig {
  float Width = 0, Length = 0, Height = 0, Zoffset = 0;

  bool operator==(const DetectTriggerConfig&) const = default;

  DESCRIBED(DetectTriggerConfig)
};

template <>
struct std::hash<DetectTriggerConfig> {
  size_t operator()(const DetectTriggerConfig& config) const { return std::hash<float>()(config.Zoffset); }
};

struct TransformBaseValue {
  engine::Vector3 _Pos, _Scale;
  engine::Quaternion _Rotation;

  DESCRIBED(TransformBaseValue)
};

// A box of the chain, on an object with a unit trigger box. It knows who is inside it.
class BoxDetector : public Holder<> {
 public:
  engine::Ref<FireBase> _FireBase;
  DetectTriggerConfig _Config;
  int _Index = 0;  // from 1 at the muzzle; the later a box, the more it lags
  engine::Ref<engine::Transform> _TargetPathTransform;
  TransformBaseValue _LastTrans;
  bool IsInit = false;
  std::vector<ObjectType> TargetDamageType{ObjectType::Enemy};
  std::vector<engine::Ref<engine::SceneObject>> _MapDetectActors;

  // From now until it is recycled or disabled, its weapon's cycles wait for it.
  void Init(DetectTriggerConfig config);
  void Recycle();
  void AddActorToMap(engine::Ref<engine::SceneObject> object);
  void RemoveActorFromMap(engine::Ref<engine::SceneObject> object);

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 protected:
  void OnFrame() override;
  void OnDisable() override;

 private:
  void Report(const TriggerDetectEvent&);
  void OnActorDead(const AIActorDeadEvent& event);

  DESCRIBED(BoxDetector)
};

// Lays the boxes out. Each follows a node that hangs rigidly under Root_LerpPathTarget.
class DynamicRangeDetector : public engine::Component {
 public:
  float _DetectAngle = 90, _DetectMinDistance = 1, _DetectMaxDistance = 10, _DetectHeight = 1;
  int _DetectLOD = 1, _DetectLODUp = 1;
  engine::Ref<engine::Transform> Root_LerpPathTarget, Root_Trigger;
  engine::Ref<engine::SceneObject> prefab_Trigger;
  engine::Ref<FireBase> _FireBase;
  std::vector<ObjectType> TargetDamageType{ObjectType::Enemy};

  float _MaxTriggerWidth = 0, _MinTriggerWidth = 0, _CenterToMaxTriggerDistance = 0, _TotalTriggerLength = 0;
  float _TriggerLengthAvg = 0, _TriggerLengthAvgUp = 0, _TriggerWidthCoefficient = 0;
  std::vector<DetectTriggerConfig> TriggerConfigList;  // from the muzzle outwards
  engine::Dictionary<DetectTriggerConfig, engine::Ref<BoxDetector>> TriggerBoxMap;

  void InitConfig(const DynamicRangeDetectorConfig& config);
  // Builds the boxes anew, in the three steps below.
  void InitDetectTrigger();
  void InitTriggerConfig();
  void CreatOneDetectTrigger(DetectTriggerConfig config, int index);
  void CreatOneDetectPathTarget(DetectTriggerConfig config);
  // Parks the boxes, the nodes and its own object.
  void CloseDetector();

 private:
  void ReturnToMuzzleEmpty();

  DESCRIBED(DynamicRangeDetector)
};

// Gathers the reports of each weapon's boxes, and queues TriggerDetectFinshEvent when all of them are in.
class TriggerDetectSystem : public Singleton<TriggerDetectSystem> {
 public:
  using Key = engine::Ref<FireBase>;

  engine::Dictionary<Key, std::vector<engine::Ref<engine::SceneObject>>> MapDetectActor;
  engine::Dictionary<Key, int> _MapTotalTriggerListener, _MapCurTriggerListenerCounter;

  void AddTriggerListener(Key fireBase);
  void RemoveTriggerListener(Key fireBase);
  void InitDetectMap(Key fireBase);
  void AddActorToMap(Key fireBase, engine::Ref<engine::SceneObject> obj);
  void RemoveActorFromMap(Key fireBase, engine::Ref<engine::SceneObject> obj);
  void OnTriggerListenerCallFinish(Key fireBase);
  void DetectOver(Key fireBase);
  // For a weapon that is destroyed.
  void Forget(Key fireBase);

  DESCRIBED(TriggerDetectSystem)
};
