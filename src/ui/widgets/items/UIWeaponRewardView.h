#pragma once
#include "engine/base/math/Color.h"
#include "ui/framework/screen/HudView.h"

namespace Internet::Data {
struct Weapon;
}

// The name plate of something drawn or gained, in its quality's colours.
class SupplyResultName : public engine::Component {
 public:
  engine::Ref<engine::Label> textContent;
  engine::Ref<engine::Image> nameBg;
  engine::Color colorOutlineBlue, colorOutlinePurple, colorOutlineOrange, colorOutlineRed;

  void UpdateData(const std::string& strContent, int quality);
  // White below blue.
  engine::Color GetOutlineColor(int quality) const;

  DESCRIBED(SupplyResultName)
};

// The page that presents a new weapon: its picture, and after a while its name and the way back.
class UIWeaponRewardView : public HudView {
 public:
  engine::Ref<engine::SceneObject> weaponNode;
  engine::Ref<engine::Image> imageWeapon;
  engine::Ref<engine::SceneObject> resultNode;
  engine::Ref<engine::Button> resultBack;
  engine::Ref<SupplyResultName> resultName;
  engine::Shared<Internet::Data::Weapon> curWeapon;
  engine::Callback<> Action_OnBackClick;

  void Show(engine::Shared<Internet::Data::Weapon> weapon);
  void Refresh(const engine::Args& args) override { Unpack(args, &UIWeaponRewardView::Show); }
  // Shows the bag's record of the weapon, or the given one while the bag has none.
  void InitWeapon();

 private:
  void ShowName(const Internet::Data::Weapon& weapon);
  void Leave();

  DESCRIBED(UIWeaponRewardView)
};
