#include "framework/game/config/DeveloperConfig.h"

#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"

using namespace engine;

std::string DeveloperConfig::CurrentAccessCode() {
  const Ref<DeveloperConfig> config = Assets::LoadResource<DeveloperConfig>("Config/DeveloperConfig");
  return config ? config->AccessCode : "";
}

DESCRIBE(DeveloperConfig) { type.Inherits<Asset>().Fields<&DeveloperConfig::AccessCode>(); }
