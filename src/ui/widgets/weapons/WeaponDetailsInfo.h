#pragma once
// A weapon with its properties and skills. An id is a key of the server's bag; one that it lacks throws KeyNotFound.
#include "ui/widgets/items/PieceHeader.h"
#include "ui/widgets/items/PropList.h"

class SkillInfoDlg;
class SkillItem;

// A star's name and level as pictures.
class WeaponStarTextItem : public engine::Component {
 public:
  engine::Ref<engine::Image> nameIcon, levelIcon;

  void UpdateData(int star, int level);

  DESCRIBED(WeaponStarTextItem)
};

class WeaponBaseInfo : public PieceHeader {
 public:
  engine::Ref<engine::Image> weaponTypeIcon;  // left to its layout
  engine::Ref<engine::Image> qualityIcon;     // these two show the star
  engine::Ref<engine::Label> qualityText;
  engine::Ref<engine::Label> wname;
  engine::Ref<engine::Label> textTypeName;  // may be absent

  void Set(int64_t _id);
  // Of any weapon: its picture, name, star and score, but neither quality nor type.
  void SetWeapon(const Internet::Data::Weapon& weapon);

  DESCRIBED(WeaponBaseInfo)
};

class WeaponMainPropInfo : public PropList {
 public:
  void Set(int64_t id);
  void Set(int64_t idToCompare, int64_t idNow);
  void SetWeapon(const Internet::Data::Weapon& weapon);

  DESCRIBED(WeaponMainPropInfo)
};

class WeaponDetailInfoBoard : public engine::Component {
 public:
  engine::Ref<WeaponBaseInfo> baseInfo;
  engine::Ref<WeaponMainPropInfo> mainPropInfo;
  engine::Ref<engine::Label> textAtkSpeed, textAtkRange, textRangeAngle, textBulletCount;
  std::vector<engine::Ref<SkillItem>> UISkillItemArray;
  engine::Ref<SkillInfoDlg> skillInfoDlg;

  virtual void Set(int64_t id);
  void Set(int64_t idToCompare, int64_t idNow);

 protected:
  void OnStart() override;
  void ShowFiguresAndSkills(const Internet::Data::Weapon& weapon);

  DESCRIBED(WeaponDetailInfoBoard)
};

// The panel of the worn weapon, from which it is changed and upgraded. Its screen wires the buttons.
class WeaponDetailsInfo : public WeaponDetailInfoBoard {
 public:
  engine::Ref<engine::Image> redDotUpgrade, redDotChange;
  engine::Ref<engine::SceneObject> Btn_Switch, Btn_Upgrade;
  engine::Ref<engine::SceneObject> Text_Descibe;  // left to its layout

  void Set(int64_t id) override;
  // A preview of any weapon, without the buttons.
  void SetSweapon(const Internet::Data::Weapon& weapon);

 protected:
  void OnEnable() override;

  DESCRIBED(WeaponDetailsInfo)
};
