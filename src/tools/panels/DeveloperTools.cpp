#include "tools/panels/DeveloperTools.h"

#include "engine/assets/Assets.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "framework/game/config/DeveloperConfig.h"
#include "framework/game/extensions/Hierarchy.h"

using namespace engine;

void DeveloperTools::OnStart() {
  if (DeveloperConfig::CurrentAccessCode().empty()) return;
  for (const std::string& address : Kept) {
    const Ref<SceneObject> panel = Assets::Load<SceneObject>(address);
    if (!Scenes::Find(panel->Name(), Inactive::Include)) Instantiate(panel);
  }
  ExtensionMethods::SetActiveAllChildren(Owner(), true);
}

DESCRIBE(DeveloperTools) { type.Inherits<Component>().Fields<&DeveloperTools::Kept>(); }
