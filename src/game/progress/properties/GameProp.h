#pragma once
#include <string>

#include "data/design/properties/PropNameType.h"
#include "game/progress/properties/FloatCalculator.h"

DESCRIBED_ENUM(PropUnitType, ValueOnly, PercentageOnly);

// One property of the player, in three layers. Each writer takes back what it has added. A percent property holds
// percent numbers: 10 is 10 %.
class GameProp {
 public:
  PropNameType nameType{};
  PropUnitType unitType = PropUnitType::ValueOnly;
  std::string lable;  // its name in the tables

  float baseValue = 0;                   // by the player's level
  float equipValue = 0;                  // the equipment's share of the outside layer
  float upperlimit = 0;                  // of Value; 0 for none
  float outsideTempValue = 0;            // equipment, chips, charging, technologies and resonances
  FloatCalculator InsideTempCalculator;  // the buffs and chip effects of a battle

  // Out of battle, and without the limit.
  float OutsideValue() const {
    return IsDamageDown() ? 100 * (1 - Passing(baseValue) * Passing(outsideTempValue)) : baseValue + outsideTempValue;
  }
  float insideTempValue() const { return InsideTempCalculator.Value(); }
  float Value() const {
    const float value = IsDamageDown()
                            ? 100 * (1 - Passing(baseValue) * Passing(outsideTempValue) * Passing(insideTempValue()))
                            : baseValue + outsideTempValue + insideTempValue();
    return upperlimit != 0 && value > upperlimit ? upperlimit : value;
  }

  // The layers of a percent damage reduction do not add: each takes its share of what the others let pass.
  bool IsDamageDown() const {
    using enum PropNameType;
    return nameType == pBulletDamageDown || nameType == pColliderDamageDown || nameType == pDamageDown;
  }
  static float Passing(float reduction) { return 1 - reduction * 0.01f; }

  DESCRIBED(GameProp)
};
