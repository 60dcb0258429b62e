#include "battle/weapons/skills/Skills.h"

#include "engine/base/types/Describe.h"
#include "scripting/lua/CallLuaSystem.h"

using namespace engine;

void SkillInfoBase::OnInit(int level) { CallLuaSystem::Instance().CallFunctionWithStringInt("SkillLoad", id(), level); }

void SkillInfoBase::Begin() { CallLuaSystem::Instance().CallFunctionWithInt("SkillInit", id()); }

void SkillInfoBase::OnReady(Ref<SceneObject> target) {
  CallLuaSystem::Instance().CallFunctionWithStringObject("SkillReady", id(), target);
}

void SkillInfoBase::PlayWarningEffect(float lifeTime, Ref<SceneObject> target, Strike onEnd) {
  CallLuaSystem::Instance().CallFunctionWithStringFloatObjectAction("SkillWarning", id(), lifeTime, target,
                                                                    std::move(onEnd));
}

void SkillInfoBase::OnSkill(Ref<SceneObject> target) {
  CallLuaSystem::Instance().CallFunctionWithStringObject("SkillTrigger", id(), target);
}

void SkillInfoBase::OnEnd() { CallLuaSystem::Instance().CallFunctionWithInt("SkillEnd", id()); }

DESCRIBE(ISkill) { type.Properties<&ISkill::Type>().Methods<&ISkill::OnSkill>(); }
DESCRIBE(ISkillWarning) { type.Methods<&ISkillWarning::PlayWarningEffect>(); }
DESCRIBE(ISkillDamage) { type.Methods<&ISkillDamage::SendDamage>(); }

DESCRIBE(SkillInfoBase) {
  using S = SkillInfoBase;
  type.Inherits<Component>()
      .Implements<ISkill, ISkillWarning>()
      .Fields<&S::skillIndexID, &S::lv>()
      .Properties<&S::id>()
      .Methods<&S::OnInit, &S::OnReady, &S::OnEnd>()
      .Method<&S::Begin>("OnStart");
}

DESCRIBE(ActiveSkillInfo) { type.Inherits<SkillInfoBase>(); }
DESCRIBE(PowerSkillInfo) { type.Inherits<SkillInfoBase>(); }
DESCRIBE(PassiveSkillInfo) { type.Inherits<SkillInfoBase>(); }

DESCRIBE(ActiveSkill) {
  using S = ActiveSkill;
  type.Inherits<Component>()
      .Implements<ISkill>()
      .Fields<&S::skillIndexID, &S::cd, &S::sp, &S::damageTags>()
      .Property<&S::GetAttackType>("AttackType");
}

DESCRIBE(PowerSkill) {
  type.Inherits<Component>()
      .Implements<ISkill>()
      .Fields<&PowerSkill::damageTags>()
      .Property<&PowerSkill::GetAttackType>("AttackType");
}

DESCRIBE(PassiveSkill) { type.Inherits<Component>().Implements<ISkill>(); }
