#pragma once
#include "ui/framework/screen/Wired.h"

class UIWeaponLevelupView;

// In the showcase: shows one of the player's weapons, which a drag turns, and sends the requests of its upgrade page.
class WeaponLevelupActor : public Wired<> {
 public:
  engine::Ref<engine::Transform> weaponTransform;
  engine::Ref<UIWeaponLevelupView> view;
  float rotateSpeed = 1;

  void Enable(bool isEnable);
  // Lists the weapons, and opens the page on the worn one.
  void BuildWeapons();
  void BuildWeapon(int64_t weaponId);
  // Round and round.
  void ShiftLeft() { Shift(-1); }
  void ShiftRight() { Shift(1); }
  void OnWeaponLevelupLevelUpClicked();
  void OnWeaponLevelupStarUpClicked();

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  void Shift(int step);
  void ShowWeapon(size_t index);

  engine::Ref<engine::SceneObject> _weaponObj;
  std::vector<int64_t> _listWeaponId;
  size_t _currentWeaponIndex = 0;
  bool _isEnable = false;

  DESCRIBED(WeaponLevelupActor)
};
