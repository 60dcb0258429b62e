#pragma once
// The small displays of an armor. The screen that holds a cell wires its button.
#include "battle/core/EquipEnums.h"
#include "net/game/messages/Enumerations.h"
#include "ui/framework/screen/Wiring.h"

namespace Internet::Data {
struct Armor;
}

// In the bag, and among those to be decomposed.
class ArmorIconItemInBag : public engine::Component {
 public:
  int64_t armorId = 0;
  bool isSelected = false;
  engine::Ref<engine::Image> quality, icon, imageRankBg, imageRank, newTip;
  engine::Ref<engine::Button> bt;
  engine::Ref<engine::Image> equippedIcon;  // left to its layout
  engine::Ref<engine::Label> textEquipped;
  engine::Ref<engine::Image> imageLevelBg, selectedMask;

  void SetArmor(const Internet::Data::Armor& armor);
  void SetActive(bool active);
  void SetNull();
  void ToggleSelected() { SetSelected(!isSelected); }
  void SetSelected(bool isSelect);

  DESCRIBED(ArmorIconItemInBag)
};

// What is worn on one part, with the level of its slot.
class ArmorItem : public engine::Component {
 public:
  int64_t Id = 0;
  PartType part = PartType::None;
  engine::Ref<engine::Image> qualityFrame, armorIcon, imageRank;
  engine::Ref<engine::Image> imageRankBg;  // left to its layout
  engine::Ref<engine::Button> btnClick;
  engine::Ref<engine::Image> selectFrame, selectArrow, redDot;
  engine::Ref<engine::Label> textLevel;
  engine::Ref<engine::Image> imageGradeBg, imageLevelBg;

  // Stays as it is while nothing is worn there.
  void UpdateEquippedArmorItem(PartType wornOn);
  void Select();
  void Unselect();
  void ShowReddot(bool isShow);

  DESCRIBED(ArmorItem)
};

// The way from an armor's quality to the next: three reforms.
class ArmorReformProgress : public engine::Component {
 public:
  static inline const std::string QUALITY_NAME_ICON_FILE = "armor_quality_name_";
  static inline const std::string ARMOR_REFORM_PROGRESS_DOT = "armor_reform_progress_dot_";
  static inline const std::string ARMOR_REFORM_PROGRESS_LINE = "armor_reform_progress_line_";

  engine::Ref<engine::Image> imageQualityNow, imageQualityNext;
  engine::Ref<engine::Label> textProgress;
  std::vector<engine::Ref<engine::Image>> listDot, listLine;  // four and three

  void UpdateData(const Internet::Data::Armor& armor);
  static std::string GetQualityIconFileExtension(Internet::Data::QUALITY quality);

  DESCRIBED(ArmorReformProgress)
};
