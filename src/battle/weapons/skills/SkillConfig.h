#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/Nullable.h"

namespace engine {
class Material;
class SceneObject;
}  // namespace engine

class AnimCurveObject;

struct SkillLableObj {
  std::string lable;
  engine::Ref<engine::SceneObject> obj;

  DESCRIBED(SkillLableObj)
};

struct SkillPrefab {
  std::vector<engine::Ref<engine::SceneObject>> items;
  std::vector<SkillLableObj> lableItems;

  DESCRIBED(SkillPrefab)
};

struct SkillTimeLable {
  std::string SkillName;  // a skillIndexID
  float SkillTime = 0;    // seconds

  DESCRIBED(SkillTimeLable)
};

struct ShineAroundSkillConfig {
  engine::Ref<AnimCurveObject> easeUp;
  float timeUp = 1;
  engine::Ref<AnimCurveObject> easeDown;
  float timeDown = 1;
  float upValue = 20;
  float dmgDelay = 0.5f;

  DESCRIBED(ShineAroundSkillConfig)
};

struct ConvolutionCutSkillConfig {
  float dmgDelay = 0.5f;
  std::string clipName, clipName1;
  engine::Ref<engine::Material> material;

  DESCRIBED(ConvolutionCutSkillConfig)
};

struct LineCutSkillConfig {
  std::string clipName, delay;
  engine::Ref<engine::Material> material;

  DESCRIBED(LineCutSkillConfig)
};

struct SkillParamConfig {
  ::ShineAroundSkillConfig ShineAroundSkillConfig;
  ::ConvolutionCutSkillConfig ConvolutionCutSkillConfig;
  ::LineCutSkillConfig LineCutSkillConfig;

  DESCRIBED(SkillParamConfig)
};

// The templates, times and parameters that the skills in Lua draw on.
class SkillConfig : public engine::Asset {
 public:
  SkillPrefab skillPrefab;
  std::vector<SkillTimeLable> skillTimeSetting;
  SkillParamConfig skillParamSetting;

  // Throws for an unknown label.
  engine::Ref<engine::SceneObject> GetPrefab(const std::string& lable) const;
  engine::Optional<SkillTimeLable> GetSkillTime(const std::string& skillName) const;

  DESCRIBED(SkillConfig)
};
