#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

class FireBase;

// A ring of flamethrowers that a script sets down. It sprays, turns once, and goes when its time is up or with its
// room.
class BlizzardDevice : public Holder<> {
 public:
  engine::Ref<engine::Transform> FlameListParent;  // turns, with a child for each weapon system
  std::vector<engine::Ref<FireBase>> FlameList;    // those in use; one at first

  void AddOneFlame();
  void RemoveOneFlame();
  // Takes one more into use while there are fewer than `addCount`.
  void SetFlameConfig(float range, float angle, int addCount, float atkSpeed);
  void SetDamage(float damage);
  void SetDmgName(const std::string& dmgName);

  // The turn begins after `startTime` seconds.
  void Launch(float lifeTime, float startTime, float rotateTime);
  void Remove();

 protected:
  void OnWake() override;

  DESCRIBED(BlizzardDevice)
};
