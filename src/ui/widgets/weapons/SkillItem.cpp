#include "ui/widgets/weapons/SkillItem.h"

#include <ranges>

#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/screens/GameUIHelper.h"
#include "game/progress/equipment/WeaponQueries.h"

using namespace engine;
using Internet::Data::SKILL_TYPE;
using Vantrel::Data::LocalData;

namespace {

std::string InLines(const std::string& text) { return Text::Replace(text, "|", "\n"); }

}  // namespace

void SkillItem::OnStart() {
  wired_.OnClick(btnClick, [this] { clickHandler(this, {id, level}); });
}

void SkillItem::UpdateSkillItem(int skillId, int skillLevel) {
  if (skillLevel < 0) return Owner().SetActive(false);
  id = skillId;
  level = skillLevel;
  const auto skill = LocalData().SkillConfig->GetInfo(skillId);
  Widgets::SetText(skillName, skill->name);
  Widgets::SetText(levelText, Format("Lv.{0}", level));
  Widgets::SetIcon(skillIcon, skill->icon);
  Owner().SetActive(SKILL_TYPE{skill->type} != SKILL_TYPE::PASSIVE);
}

void SkillInfoDlg::UpdateSkillInfo(int skillId, int skillLevel) {
  skillItem->UpdateSkillItem(skillId, skillLevel);
  const auto skill = LocalData().SkillConfig->GetInfo(skillId);
  Widgets::SetText(skillName, skill->name);
  Widgets::SetText(textSkillLevel, Format("等级{0}", skillLevel));
  Widgets::SetText(skillType, GetSkillTypeString(skill->type));
  Widgets::SetText(skillDesc, InLines(skill->desc1) + "\n");

  while (skillInfoList->ChildCount() > 1) skillInfoList->GetChild(1).Owner().DestroyNow();
  const auto levels = GameDataHelper::GetSameMainIdSkills(skillId);
  for (const auto& step : levels | std::views::drop(1)) {
    const Transform& line = Instantiate(skillLevelDescPrefab, skillInfoList)->GetTransform();
    line.GetChild(0).GetComponent<Label>()->SetText(Format("等级{0}:", step->level));
    line.GetChild(1).GetComponent<Label>()->SetText(
        Format("{0}(武器达到 <color=#{1}>{2}</color>)", InLines(step->desc2),
               GameUIHelper::GetStarTextColorHex(step->reqStar), GameDataHelper::GetStarNameByStarType(step->reqStar)));
  }
}

std::string SkillInfoDlg::GetSkillTypeString(int type) {
  constexpr const char* Names[] = {"主动技能", "蓄力技能", "被动技能"};
  return type >= 1 && type <= 3 ? Names[type - 1] : "";
}

DESCRIBE(SkillItem) {
  using V = SkillItem;
  type.Inherits<Component>()
      .Fields<&V::skillIcon, &V::levelText, &V::skillName, &V::btnClick>()
      .State<&V::id, &V::level, &V::clickHandler>()
      .Methods<&V::UpdateSkillItem>();
}

DESCRIBE(SkillInfoDlg) {
  using V = SkillInfoDlg;
  type.Inherits<Component>()
      .Fields<&V::skillName, &V::textSkillLevel, &V::skillType, &V::skillDesc, &V::skillInfoList, &V::skillItem,
              &V::skillLevelDescPrefab>()
      .Methods<&V::UpdateSkillInfo, &V::GetSkillTypeString>();
}
