#pragma once
// The bases of the buffs' classes. One object stands for all stacks of its buff; the scripts make it and drive it.
#include "battle/buffs/Boost.h"
#include "battle/core/BattleEnums.h"
#include "engine/base/Nullable.h"
#include "framework/core/Holdings.h"

class BuffConfig;
class PlayerActor;

// A class's row of the buff table.
struct BuffInfoAttribute {
  int buffID = 0;
};

class IBuff {
 public:
  virtual ~IBuff() = default;
  virtual void OnAdd() = 0;
  // Every stack, or the latest.
  virtual void OnRemove(bool isAll) = 0;

  DESCRIBED(IBuff)
};

// A buff that acts once, and leaves nothing to take back, derives from this directly.
class Buff : public engine::Polymorphic, public IBuff {
 public:
  // Of the shots that a buff fires.
  static constexpr ::AttackType AttackType = ::AttackType::Other;

  int ID = 0;
  int SuperpositionCount = 0;  // the stacks that it applies

  // The classes that have a BuffInfoAttribute.
  static std::vector<const engine::TypeInfo*> Kinds();
  static engine::Shared<Buff> Create(const engine::TypeInfo& kind);
  // A new object of the class with that id; none when there is no such class.
  static engine::Shared<Buff> CreateById(int buffID);

  static engine::Ref<PlayerActor> Player();
  static BuffConfig& Config();

  void OnRemove(bool /*isAll*/) override {}

 protected:
  // For a buff that is not meant to stack: true, with an error in the log, when it has a stack already.
  bool ReportIfHeld(std::string_view name) const;

  DESCRIBED(Buff)
};

// Each stack keeps what it has added, and takes exactly that back.
class StackingBuff : public Buff {
 public:
  void OnAdd() override;
  void OnRemove(bool isAll) override;

 protected:
  // Adds one stack; SuperpositionCount does not count it yet. A listener that several stacks ask for is single, and
  // stays until the last is removed.
  virtual void Apply(Holdings& held) = 0;

 private:
  std::vector<std::shared_ptr<Holdings>> stacks_;

  DESCRIBED(StackingBuff)
};

// Held or not, it counts no stacks: any removal takes back all that it has added, also from its listeners and waits.
class StandingBuff : public Buff {
 public:
  void OnRemove(bool isAll) override;

 protected:
  Holdings held_;
  Boost bonus_;  // what it gives for the moment

  DESCRIBED(StandingBuff)
};
