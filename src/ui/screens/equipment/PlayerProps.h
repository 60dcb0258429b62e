#pragma once
#include "game/progress/properties/GamePropSystem.h"
#include "ui/framework/screen/HudView.h"

// The pop-up with all the player's properties.
class PlayerPropBoard : public HudView {
 public:
  static constexpr std::string_view colorUpValue = "#2BC65F";

  engine::Ref<engine::SceneObject> page;
  engine::Ref<engine::Transform> list;  // name, value

  // Opens it.
  void Refresh(const engine::Args& args) override;
  // With what its percent twin adds. Empty for a property that is not shown.
  static std::string GetPropFinalValueText(PropNameType propType, const PropValues& totals);
  static float GetCertainPropValue(PropNameType propType, const PropValues& totals) { return totals.ValueOr(propType); }

  DESCRIBED(PlayerPropBoard)
};

// The four main properties, and their sum.
class PlayerPropList : public HudView {
 public:
  engine::Ref<engine::Label> score, hp, atk, bulletDown, colliderDown;

  void Refresh(const engine::Args& args) override;

  DESCRIBED(PlayerPropList)
};
