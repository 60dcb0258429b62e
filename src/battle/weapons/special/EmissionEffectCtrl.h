#pragma once
#include "battle/core/HitContract.h"
#include "battle/weapons/FireBase.h"

class AIActor;

// A monster's beam that is only an effect. Nothing stops it, and it hurts the player in every frame.
class EmissionEffectCtrl : public FireBase, public IRepelForce {
 public:
  engine::Ref<engine::SceneObject> Prefab;
  float With = 1;  // the width within which it hurts
  float RepelForce = 0;
  std::string DmgName;

  bool Enable = false;
  engine::Ref<engine::SceneObject> Ins;

  void FireBegin(int creatorID, AttackType attackType) override;
  void FireShut() override;
  engine::Ref<AIActor> GetAIActor() const;
  float GetRepelForce() const override { return RepelForce; }
  void SetRepelForce(float force) override { RepelForce = force; }

 protected:
  void OnFrame() override;

  DESCRIBED(EmissionEffectCtrl)
};
