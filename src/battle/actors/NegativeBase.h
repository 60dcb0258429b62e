#pragma once
#include "engine/base/types/Described.h"
#include "framework/core/Holdings.h"

class Actor;

// A debuff of stacked tiers, each with a time of its own. It ends with its last tier.
class NegativeBase {
 public:
  struct Tier {
    float Time = 0, Value = 0;

    bool operator==(const Tier&) const = default;

    DESCRIBED(Tier)
  };

  std::string Name;
  int MaxCount = 0;  // one more than this stacks
  bool bUpTime = false;
  std::vector<Tier> Tiers;
  engine::Ref<::Actor> Actor;
  engine::RoutineHandle CurTier;  // the newest tier's timer
  // A script cannot override the three actions, so it sets these.
  engine::Callback<> OnInit, OnUpdate, OnEnd;

  virtual ~NegativeBase() = default;

  int Count() const { return static_cast<int>(Tiers.size()); }
  void Init(engine::Ref<::Actor> actor);
  void AddTier(float time, float value);
  // The first that equals it.
  void RemoveTier(Tier tier);
  void Update();
  void End();

  virtual void InitAction() { OnInit(); }
  virtual void UpdateAction() { OnUpdate(); }
  virtual void EndAction() { OnEnd(); }

 private:
  Holdings timers_;

  DESCRIBED(NegativeBase)
};
