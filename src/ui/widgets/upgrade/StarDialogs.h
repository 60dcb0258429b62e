#pragma once
// A weapon's stars. Its one number, StarLevel, serves as both the star and the star level of the tables.
#include "ui/widgets/upgrade/UpgradeParts.h"

// What a step of the star table brings besides stronger main properties.
struct StarNews {
  explicit StarNews(const UpgradeRules::StarRow& step);

  std::optional<std::pair<std::string, std::string>> NewProp;  // name and value
  std::vector<UpgradeParts::TextRow> Skills;                   // type, level before, level after

  // The new property as a row: name, value and its mark.
  UpgradeParts::TextRow NewPropRow() const;
};

class StarItem : public engine::Component {
 public:
  engine::Ref<engine::Image> starIcon, starNameIcon, starLevelIcon;
  engine::Ref<engine::Label> starText;  // left to its layout

  void UpdateStarItem(int star, int starLevel);

  DESCRIBED(StarItem)
};

class StarProgressItem : public engine::Component {
 public:
  engine::Ref<engine::Image> imageBar;

  void UpdateStatus(bool isOn);

  DESCRIBED(StarProgressItem)
};

// One step, lit when the weapon has reached it.
class StarDetialBoardItem : public engine::Component {
 public:
  engine::Ref<engine::Image> bg, starIcon;
  engine::Ref<engine::Label> starText, detailText;
  engine::Ref<engine::Sprite> spBgOn, spBgOff;

  void UpdateItem(int weaponId, int star, int starLevel, int currentWeaponoStar, int currentWeaponStarLevel);

  DESCRIBED(StarDetialBoardItem)
};

// All steps of a weapon, by its Code.
class DlgStarDetail : public engine::Component {
 public:
  engine::Ref<engine::Transform> contentNode;
  engine::Ref<engine::SceneObject> starDetailBoardPrefab;

  void UpdateStarDetails(int weaponId, int currentWeaponoStar, int currentWeaponStarLevel);

  DESCRIBED(DlgStarDetail)
};

// What a new star has changed.
class DlgStarUpSuccess : public engine::Component {
 public:
  engine::Ref<StarItem> starItemNow, starItemPrev;
  engine::Ref<engine::Transform> propList;   // name, before, after, a decoration
  engine::Ref<engine::Transform> skillList;  // type, level before, level after

  void UpdateData(const Internet::Data::Weapon& weaponDataNow, const Internet::Data::Weapon& weaponDataPrev);

  DESCRIBED(DlgStarUpSuccess)
};

// The weapon that fragments have made.
class NewWeaponDlg : public engine::Component {
 public:
  engine::Ref<engine::Label> weaponName;
  engine::Ref<engine::Image> weaponIcon;

  void UpdateData(const Internet::Data::Weapon& weapon);

  DESCRIBED(NewWeaponDlg)
};
