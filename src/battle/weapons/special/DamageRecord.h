#pragma once
#include "battle/core/IDamage.h"

// An IDamage whose answers are plain fields. A subclass says who the source is.
class DamageRecord : public IDamage {
 public:
  int Damage = 0;
  float CritRate = 0;
  std::string DmgName;
  ::AttackType AttackType = ::AttackType::NormalAttack;

  int GetHitDamage() const override { return Damage; }
  void SetHitDamage(int damage) override { Damage = damage; }
  float GetCritRate() const override { return CritRate; }
  std::string GetDmgName() const override { return DmgName; }
  void SetDmgName(std::string name) override { DmgName = std::move(name); }
  ::AttackType GetAttackType() const override { return AttackType; }

  template <class Described>
  static void DescribeInherited(engine::TypeBuilder<Described>& type) {
    using R = DamageRecord;
    type.template Implements<IDamage>().template Fields<&R::Damage, &R::CritRate, &R::DmgName, &R::AttackType>();
  }
};
