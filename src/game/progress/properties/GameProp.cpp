#include "game/progress/properties/GameProp.h"

#include "engine/base/types/Describe.h"

DESCRIBE(GameProp) {
  using T = GameProp;
  type.State<&T::nameType, &T::unitType, &T::lable, &T::baseValue, &T::equipValue, &T::upperlimit, &T::outsideTempValue,
             &T::InsideTempCalculator>()
      .Properties<&T::OutsideValue, &T::insideTempValue, &T::Value>();
}
