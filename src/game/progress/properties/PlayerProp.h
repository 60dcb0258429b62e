#pragma once
#include <vector>

#include "data/design/properties/PropNameType.h"

// The base layer of the player's properties.
class PlayerProp {
 public:
  const std::vector<PropNameType>& InitProps() const;
  // From the level table. A level without a row is logged, and the values stay.
  void SetBaseProp(int lv);

  DESCRIBED(PlayerProp)
};
