#pragma once
#include "engine/scene/Component.h"

// Brings the developers' panels into its scene, but only in a deployment that has an access code (DeveloperConfig).
// Those that belong to one scene are its inactive children.
class DeveloperTools : public engine::Component {
 public:
  // The addresses of templates that keep themselves across scenes. Each is read and placed only once.
  std::vector<std::string> Kept;

 protected:
  void OnStart() override;

  DESCRIBED(DeveloperTools)
};
