#pragma once
// The bases of a weapon's skills. They are components beside its Weapon, at most one of each SkillType.
#include "battle/core/HitContract.h"
#include "engine/scene/Component.h"

class ISkill {
 public:
  virtual ~ISkill() = default;
  virtual SkillType Type() const = 0;
  // There may be no target.
  virtual void OnSkill(engine::Ref<engine::SceneObject> target) = 0;

  DESCRIBED(ISkill)
};

class ISkillWarning {
 public:
  using Strike = engine::Callback<engine::Ref<engine::SceneObject>>;

  virtual ~ISkillWarning() = default;
  // Announces the skill for `lifeTime` seconds, then calls `onEnd` with what to strike.
  virtual void PlayWarningEffect(float lifeTime, engine::Ref<engine::SceneObject> target, Strike onEnd) = 0;

  DESCRIBED(ISkillWarning)
};

// Something that a skill sent out, and that deals its damage.
class ISkillDamage {
 public:
  virtual ~ISkillDamage() = default;
  virtual void SendDamage(engine::Ref<IDirectDamage> target, float factor) = 0;

  DESCRIBED(ISkillDamage)
};

// A skill that is written in Lua: each operation calls a function of "main.lua".
class SkillInfoBase : public engine::Component, public ISkill, public ISkillWarning {
 public:
  std::string skillIndexID;  // its key in the scripts and in the weapon-skill table
  int lv = 1;

  SkillType Type() const override { return SkillType::PassiveSkill; }
  virtual std::string id() const { return skillIndexID; }

  void OnInit(int level);  // "SkillLoad"
  void Begin();            // "SkillInit"; scripts know it as OnStart
  void OnReady(engine::Ref<engine::SceneObject> target);
  void PlayWarningEffect(float lifeTime, engine::Ref<engine::SceneObject> target, Strike onEnd) override;
  void OnSkill(engine::Ref<engine::SceneObject> target) override;  // "SkillTrigger"
  void OnEnd();

  DESCRIBED(SkillInfoBase)
};

class ActiveSkillInfo : public SkillInfoBase {
 public:
  SkillType Type() const override { return SkillType::ActiveSkill; }

  DESCRIBED(ActiveSkillInfo)
};

class PowerSkillInfo : public SkillInfoBase {
 public:
  SkillType Type() const override { return SkillType::PowerSkill; }

  DESCRIBED(PowerSkillInfo)
};

class PassiveSkillInfo : public SkillInfoBase {
  DESCRIBED(PassiveSkillInfo)
};

// The next three are the bases of the skills that are written in code.
class ActiveSkill : public engine::Component, public ISkill {
 public:
  std::string skillIndexID;  // its key in the weapon-skill table, if its levels have other costs than these two
  float cd = 15;             // seconds
  float sp = 0;
  DamageTagList damageTags;

  SkillType Type() const override { return SkillType::ActiveSkill; }
  AttackType GetAttackType() const { return AttackType::UniqueAttack; }
  void OnSkill(engine::Ref<engine::SceneObject>) override {}

  DESCRIBED(ActiveSkill)
};

class PowerSkill : public engine::Component, public ISkill {
 public:
  DamageTagList damageTags;

  SkillType Type() const override { return SkillType::PowerSkill; }
  AttackType GetAttackType() const { return AttackType::PowerAttack; }
  void OnSkill(engine::Ref<engine::SceneObject>) override {}

  DESCRIBED(PowerSkill)
};

class PassiveSkill : public engine::Component, public ISkill {
 public:
  SkillType Type() const override { return SkillType::PassiveSkill; }
  void OnSkill(engine::Ref<engine::SceneObject>) override {}

  DESCRIBED(PassiveSkill)
};
