#pragma once
#include "ui/framework/screen/HudView.h"

struct UpdateNetBagInfoEvent;

// The bar with the player's stamina, coins and diamonds. Offline it keeps its labels.
class UpBoxView : public HudView {
 public:
  engine::Ref<engine::Label> STAMINA, textCoin, textDiamond;

  // Throws when the bag has no entry for stamina.
  void Refresh(const engine::Args& args) override;

 protected:
  void OnWake() override;

 private:
  void UpdateNetBagInfoHandler(const UpdateNetBagInfoEvent&) { Refresh({}); }

  DESCRIBED(UpBoxView)
};
