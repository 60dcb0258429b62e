#include "battle/weapons/skills/SkillConfig.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

Ref<SceneObject> SkillConfig::GetPrefab(const std::string& lable) const {
  const auto found = std::ranges::find(skillPrefab.lableItems, lable, &SkillLableObj::lable);
  if (found == skillPrefab.lableItems.end()) throw std::runtime_error("不存在标签为" + lable + "的技能预制体！");
  return found->obj;
}

Optional<SkillTimeLable> SkillConfig::GetSkillTime(const std::string& skillName) const {
  const auto found = std::ranges::find(skillTimeSetting, skillName, &SkillTimeLable::SkillName);
  if (found == skillTimeSetting.end()) return std::nullopt;
  return *found;
}

DESCRIBE(SkillLableObj) { type.Fields<&SkillLableObj::lable, &SkillLableObj::obj>(); }
DESCRIBE(SkillPrefab) { type.Fields<&SkillPrefab::items, &SkillPrefab::lableItems>(); }
DESCRIBE(SkillTimeLable) { type.Fields<&SkillTimeLable::SkillName, &SkillTimeLable::SkillTime>(); }

DESCRIBE(ShineAroundSkillConfig) {
  using C = ShineAroundSkillConfig;
  type.Fields<&C::easeUp, &C::timeUp, &C::easeDown, &C::timeDown, &C::upValue, &C::dmgDelay>();
}

DESCRIBE(ConvolutionCutSkillConfig) {
  using C = ConvolutionCutSkillConfig;
  type.Fields<&C::dmgDelay, &C::clipName, &C::clipName1, &C::material>();
}

DESCRIBE(LineCutSkillConfig) {
  using C = LineCutSkillConfig;
  type.Fields<&C::clipName, &C::delay, &C::material>();
}

DESCRIBE(SkillParamConfig) {
  using C = SkillParamConfig;
  type.Fields<&C::ShineAroundSkillConfig, &C::ConvolutionCutSkillConfig, &C::LineCutSkillConfig>();
}

DESCRIBE(SkillConfig) {
  using C = SkillConfig;
  type.Inherits<Asset>()
      .Fields<&C::skillPrefab, &C::skillTimeSetting, &C::skillParamSetting>()
      .Methods<&C::GetPrefab, &C::GetSkillTime>();
}
