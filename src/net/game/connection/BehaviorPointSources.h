#pragma once
// Where usage points come from: screen elements, and the BehaviorPointEvents of game code.
#include "engine/assets/Asset.h"
#include "framework/core/Holder.h"
#include "net/game/connection/BehaviorPointMGR.h"

struct BehaviorPointEvent;

class BehaviorPointModel : public engine::Component {
 public:
  BehaviorPointData Data;

  // Queues the point with the time of this moment.
  void OnTriggerHandler();
  void ResetKVMap() { Data.MapKeyValue = nullptr; }
  void UpdateKVMap(BehaviorPointData::Details map) { Data.MapKeyValue = std::move(map); }

 protected:
  BehaviorPointModel() = default;

  DESCRIBED(BehaviorPointModel)
};

// Click: of its object's button, or else its toggle going on.
DESCRIBED_ENUM(BehaviorPointRecordType, Click, OnShow, OnLeave);

class BehaviorPointRecorder : public BehaviorPointModel {
 public:
  BehaviorPointRecordType recordType = BehaviorPointRecordType::Click;

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

  DESCRIBED(BehaviorPointRecorder)
};

// The point of one event id.
class BehaviorPointInstance : public BehaviorPointModel {
 public:
  void Init(int id);

  DESCRIBED(BehaviorPointInstance)
};

class BehaviorPointConfig : public engine::Asset {
 public:
  std::vector<int> BehaviorPointIdList;

  DESCRIBED(BehaviorPointConfig)
};

// Records the events whose ids the configuration asset "BehaviorPointConfig" lists.
class BehaviorPointListener : public Holder<MonoSingleton<BehaviorPointListener>> {
 public:
  std::vector<int> BehaviorPointIdList;
  std::vector<engine::Ref<BehaviorPointInstance>> instanceList;
  engine::Ref<BehaviorPointConfig> Config;

  // None without the asset.
  engine::Ref<BehaviorPointListener> Init() override;
  void OnEventCallListener(const BehaviorPointEvent& event);

 protected:
  void OnWake() override;

 private:
  engine::Ref<BehaviorPointInstance> InstanceOf(int id) const;

  DESCRIBED(BehaviorPointListener)
};
