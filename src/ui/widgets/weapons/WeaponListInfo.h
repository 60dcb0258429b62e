#pragma once
#include "engine/base/types/BindableEvent.h"
#include "net/game/messages/Enumerations.h"
#include "ui/framework/screen/Wired.h"

class WeaponBaseInfo;
class WeaponDetailInfoBoard;

// The worn weapon, and below it the others of the chosen types, the best first.
class WeaponListInfo : public Wired<> {
 public:
  using Type = Internet::Data::WEAPON_TYPE;

  engine::Ref<WeaponBaseInfo> equippedOne;
  engine::Ref<engine::Transform> list;  // its first child is the template of a row
  engine::Ref<engine::SceneObject> objNull;
  engine::Ref<engine::SceneObject> weaponCompare;  // no row opens it
  engine::Ref<engine::Button> btnHelp;
  engine::Ref<engine::SceneObject> helpDlg;
  int64_t idOfWeaponNow = 0;

  // Both open the list; the first fills it too, by the filter that was chosen last.
  void Open();
  void SetEquipped();
  void SetWeaponType(const std::vector<Type>& types);
  // All types.
  void SetSameType() { SetWeaponType({Type::LASER, Type::RIFLE, Type::CANNON, Type::EJECTOR, Type::SCATTER}); }
  void OnClickedWeaponItem(int64_t id);
  // Switches on the list's fitter, a second from now.
  engine::Routine UpdateLayout();

  // For the events of a WeaponSelectBt.
  void OnAllSelected() { SetSameType(); }
  void OnRifleSelected() { SetWeaponType({Type::RIFLE}); }
  void OnLaserSelected() { SetWeaponType({Type::LASER}); }
  void OnScatterSelected() { SetWeaponType({Type::SCATTER}); }
  void OnEjectorSelected() { SetWeaponType({Type::EJECTOR}); }
  void OnCannonSelected() { SetWeaponType({Type::CANNON}); }

 protected:
  void OnStart() override;

 private:
  std::vector<Type> filter_;

  DESCRIBED(WeaponListInfo)
};

// The list's filter: each toggle raises its event when it becomes the current one.
class WeaponSelectBt : public Wired<> {
 public:
  engine::Ref<engine::Toggle> all, rifle, laser, scatter, ejector, cannon;
  engine::BindableEvent<> onAllSelect, onRifleSelect, onLaserSelect, onScatterSelect, onEjectorSelect, onCannonSelect;
  engine::Ref<engine::Toggle> current;

 protected:
  void OnWake() override;
  void OnStart() override { current = all; }

 private:
  void Connect(const engine::Ref<engine::Toggle>& toggle, engine::BindableEvent<>& selected);

  DESCRIBED(WeaponSelectBt)
};

// The worn weapon and another one together.
class WeaponCompare : public Wired<> {
 public:
  engine::Ref<WeaponDetailInfoBoard> weaponInfoNow, weaponInfoToCompare;
  engine::Ref<engine::Button> btnPuton;
  engine::Ref<engine::SceneObject> weaponList;  // closed with it

  void Init(int64_t idOfWeaponNow, int64_t idOfWeaponToCompare);

  DESCRIBED(WeaponCompare)
};
