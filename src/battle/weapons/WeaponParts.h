#pragma once
// Small components that sit beside a weapon.
#include "engine/scene/Component.h"

class FireBase;

// Changes the bullet of the emitter on its object: by hand, in turn or at random. The last two work before each bullet
// of a random spread.
class Reload : public engine::Component {
 public:
  DESCRIBED_ENUM(切换类型, 手动切换, 顺序切换, 随机切换);

  std::vector<engine::Ref<engine::SceneObject>> Projectiles;
  切换类型 changeType = 切换类型::手动切换;
  int Index = 0;  // of the next bullet
  engine::Ref<FireBase> fire;

  // Ignores an index that has no template.
  void ChangeBullet(int index);
  // Only when it is changed by hand.
  void SetBullet(int index);

 protected:
  void OnWake() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  void LoadNext();

  DESCRIBED(Reload)
};

// Holds an emitter at one place of the actor that carries it, facing as the actor does: a recoil or a swinging arm
// must not spoil the aim.
class SteadyMuzzle : public engine::Component {
 public:
  engine::Vector3 Place{0.25f, 1.4f, 0.9f};  // in the actor's space

 protected:
  void OnLateFrame() override;

  DESCRIBED(SteadyMuzzle)
};

// A further weapon part of the mecha, which shows the roll's effect too.
class ExtraWeapon : public engine::Component {
  DESCRIBED(ExtraWeapon)
};

// Where a weapon's model stands in the menus.
class WeaponShow : public engine::Component {
 public:
  engine::Vector3 ShowPivotOffset, ShowPositionOffset;

  DESCRIBED(WeaponShow)
};
