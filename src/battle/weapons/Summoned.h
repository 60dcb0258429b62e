#pragma once
#include "engine/base/Dictionary.h"
#include "framework/core/Singleton.h"
#include "framework/game/effects/Product.h"

class ISummoned {
 public:
  virtual ~ISummoned() = default;

  virtual void Init(int masterId) = 0;
  // Acts, then calls `onEnd`.
  virtual void TriggerAction(engine::Callback<> onEnd) = 0;
  // True when it went with its master.
  virtual bool OnMasterDead() = 0;
};

// A product that acts when its master tells it to. It is destroyed, not pooled.
class Summoned : public Product, public ISummoned {
 public:
  bool isMasterDeadRemove = false;
  int MasterId = 0;

  using Product::Init;
  void Init(int masterId) override;
  void TriggerAction(engine::Callback<> onEnd) override;
  bool OnMasterDead() override;
  void OnRemove() override;

  DESCRIBED(Summoned)
};

// Each master's summons, the oldest first. A name matches an object's name that contains it.
class SummonedSystem : public Singleton<SummonedSystem> {
 public:
  engine::Dictionary<int, std::vector<engine::Ref<Summoned>>> MapMasterIDtoSummoned;

  void AddSummoned(int masterId, engine::Ref<Summoned> summoned);
  void RemoveSummoned(int masterId, engine::Ref<Summoned> summoned);
  // The master has died.
  void RemoveFromMaster(int masterId);
  std::vector<engine::Ref<Summoned>> GetSummonedsByName(int masterId, const std::string& name) const;
  void TriggerActionWithName(int masterId, const std::string& name);
  // Triggers the oldest when there are more than `maxCount`.
  void CheckAutoTrigger(int masterId, const std::string& name, int maxCount);

  DESCRIBED(SummonedSystem)
};
