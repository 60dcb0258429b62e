#pragma once
#include "ui/framework/screen/Wired.h"

struct SkillIdLevel;

// One skill of a weapon. It hides itself for a passive one and for a level below 0.
class SkillItem : public Wired<> {
 public:
  int id = 0;
  int level = 0;
  engine::Ref<engine::Image> skillIcon;
  engine::Ref<engine::Label> levelText, skillName;
  engine::Ref<engine::Button> btnClick;
  engine::Signal<engine::Ref<SkillItem>, const SkillIdLevel&> clickHandler;

  void UpdateSkillItem(int skillId, int skillLevel);

 protected:
  void OnStart() override;

  DESCRIBED(SkillItem)
};

// What a skill does, and what each further level adds.
class SkillInfoDlg : public engine::Component {
 public:
  engine::Ref<engine::Label> skillName, textSkillLevel, skillType, skillDesc;
  engine::Ref<engine::Transform> skillInfoList;  // its first child stays
  engine::Ref<SkillItem> skillItem;
  engine::Ref<engine::SceneObject> skillLevelDescPrefab;  // child 0 is the level, 1 its text

  void UpdateSkillInfo(int skillId, int skillLevel);
  // Empty for a number that is no SKILL_TYPE.
  static std::string GetSkillTypeString(int type);

  DESCRIBED(SkillInfoDlg)
};
