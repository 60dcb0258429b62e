#pragma once
#include "battle/weapons/skills/Skills.h"
#include "engine/base/Dictionary.h"
#include "framework/core/Holdings.h"
#include "framework/core/Singleton.h"

namespace engine {
class Sprite;
}

namespace Internet::Data {
struct Skill;
}

// What the HUD shows of a skill.
struct SkillRes {
  int skillId = 0;  // its row of the skill table
  engine::Ref<engine::Sprite> skillIcon, skillName;

  DESCRIBED(SkillRes)
};

// The player's skills for one battle: those of the mecha's first weapon.
class SkillSystem : public Singleton<SkillSystem> {
 public:
  engine::Dictionary<SkillType, engine::Ref<ISkill>> PlayerSkillGroup;
  std::vector<engine::Ref<SkillInfoBase>> PlayerSkillList;  // those in Lua
  engine::Dictionary<SkillType, SkillRes> PlayerSkillRes;
  float currentActiveSkillSp = 0;

  // When the player has its weapons.
  void Init();
  // "SkillInit" and "SkillEnd" for every skill in Lua. The second also forgets all skills.
  void SkillInit();
  void SkillEnd();
  void Dispose() override;

  // These three concern only a skill in Lua.
  void ReadySkill(SkillType type);
  void InitSkill(SkillType type);
  void EndSkill(SkillType type);
  // What the player aims at, or else the nearest monster, or none.
  engine::Ref<engine::SceneObject> GetSkillTarget(SkillType type) const;

  // Queues ActiveSkillReadyEvent when the answer turns true.
  bool IsAciveSkillReady();
  // True when it was released. The cooldown and the SP are the caller's to check.
  bool ReleaseActiveSkill();
  void PlayActiveSkillEffect() const;
  // Calls back when the player is free again. Gives the clip's length.
  float PlayActiveSkillAnimation(engine::Callback<> callback) const;
  // A skill in Lua warns for `preTime` seconds first; one in code strikes at once.
  void OnActiveSkill(engine::Ref<engine::SceneObject> target, float preTime) const;
  void ReleasePowerSkill();

  // "cooldown|SP|..."; empty, with an error, for a level that the table lacks.
  std::string GetCurrentActiveSkillParam(int lv) const;
  // Both throw when the text lacks their number.
  float GetCurrentActiveSkillCd(const std::string& param) const;
  float GetCurrentActiveSkillSp(const std::string& param) const;
  // For tuning: the active skill costs nothing, or again what it costs at level 1.
  void SetNotSkillEx(bool notEx);

 private:
  void FindSkills();
  void Load(SkillType type, const Internet::Data::Skill& record);
  // Its key in the weapon-skill table; none for one in code that costs the same at every level.
  std::string ActiveSkillKey() const;
  void LoadActiveSkillRow(int level);
  void SetActiveSkillCosts(float cd, float sp);
  float HoldPlayer() const;
  void PayForActiveSkill() const;
  engine::Ref<ISkill> Skill(SkillType type) const { return PlayerSkillGroup.ValueOr(type); }

  Holdings held_;
  bool lacksActiveSkillRow_ = false;  // without its cooldown and cost, it is not available
  bool wasReady_ = false;

  DESCRIBED(SkillSystem)
};
