#pragma once
#include <string>

#include "engine/assets/Asset.h"

// What a deployment sets for its developers, in the resource "Config/DeveloperConfig".
class DeveloperConfig : public engine::Asset {
 public:
  std::string AccessCode;  // without one, no developers' control is shown

  // The resource's code; empty when it is unset.
  static std::string CurrentAccessCode();

  DESCRIBED(DeveloperConfig)
};
