#pragma once
// The bases of the buffs' classes. One object stands for all stacks of its buff; the scripts make it and drive it.
//
//   void Maneuverability::Apply(Holdings& held) { Boosts::MoveSpeed(held, Config().commonBuff.maneuverability.factor);
//   } DESCRIBE(Maneuverability) { type.Inherits<StackingBuff>().Attribute(BuffInfoAttribute{2001}); }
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

// Held or not: any removal takes back all that it has added, also later, from its listeners and waits.
class StandingBuff : public Buff {
 public:
  void OnAdd() override;
  void OnRemove(bool isAll) override;

 protected:
  // At every OnAdd; SuperpositionCount is 1 when the buff was held already.
  virtual void Apply() = 0;

  Holdings held_;

  DESCRIBED(StandingBuff)
};
