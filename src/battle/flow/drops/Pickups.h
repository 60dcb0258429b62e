#pragma once
// The drops that give the player something.
#include "battle/flow/drops/ItemObject.h"

// `value` coins for this run.
class InsideCoin : public engine::Component, public InsideItem {
 protected:
  void TakeEffect() override;

  DESCRIBED(InsideCoin)
};

class EnergyBlock : public engine::Component, public InsideItem {
 public:
  float count = 50;  // SP, before the player's bonus

 protected:
  void TakeEffect() override;

  DESCRIBED(EnergyBlock)
};

class MedicalBox : public engine::Component, public InsideItem {
 protected:
  void TakeEffect() override;

  DESCRIBED(MedicalBox)
};
