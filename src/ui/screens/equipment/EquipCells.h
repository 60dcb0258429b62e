#pragma once
#include "battle/core/EquipEnums.h"
#include "ui/framework/screen/Wiring.h"

// The widgets of a piece's picture, and which piece it is.
struct EquipIconData {
  int64_t id = 0;
  int equipCode = 0;  // of an armor
  PartType partType = PartType::None;
  engine::Ref<engine::Image> qualityFrame, icon, rank, equipTip, redDot, imageGradeBg, imageLevelBg, imageReddotChange;
  engine::Ref<engine::Label> rankText, levelText, name;  // each may be absent
  engine::Ref<engine::Button> button;

  DESCRIBED(EquipIconData)
};

// A slot of the equipment page, or a cell of its bag.
class EquipIconItem : public engine::Component {
 public:
  using Picture = engine::Ref<engine::Sprite>;

  EquipIconData iconData;

  void Set(Picture icon, Picture quality, const std::string& rankText, const std::string& levelText);
  // A weapon shows no grade, and neither does the starting suit.
  void Set(Picture icon, Picture quality, Picture rank, PartType partType);
  void Set(PartType partType, Picture icon, Picture quality, const std::string& rankText, const std::string& name);
  void Set(PartType partType, Picture icon, Picture quality, Picture rank);
  void ShowGrade(bool show);
  void SetEquipTip(bool show);
  void SetLevel(int level);
  // Showing one dot hides the other.
  void ShowReddot(bool show);
  void ShowReddotChange(bool show);
  void SetGradeBg(Picture picture);
  void SetLevelBg(Picture picture);

  DESCRIBED(EquipIconItem)
};

// A piece with its first main and sub property. Its screen wires the buttons.
class EquipInfoBoard : public engine::Component {
 public:
  using Text = const std::string&;

  EquipIconData iconData;
  engine::Ref<engine::SceneObject> isEquipObj;
  engine::Ref<engine::Label> mainPropName, mainPropValue, subPropName, subPropValue, partName, reqLv, quality;
  engine::Ref<engine::Button> powerUp, replace, resolve;

  void SetBase(PartType part, engine::Ref<engine::Sprite> icon, engine::Ref<engine::Sprite> frame, Text rank, Text name,
               Text partText, int level, Text qualityText, bool isEquipped);
  void SetProp(Text mainName, Text mainValue, Text subName, Text subValue);

  DESCRIBED(EquipInfoBoard)
};
