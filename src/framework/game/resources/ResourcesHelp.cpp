/*
 * Hands out sprites from atlases and keeps each loaded atlas in one map under its name, with the
 * group it was asked for in. LoadSprite fills the map, the two unload functions take entries out
 * by group or by name, and the engine's shutdown empties it.
 */
#include "framework/game/resources/ResourcesHelp.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/game/resources/Resources.h"

using namespace engine;

namespace ResourcesHelp {
namespace {

struct AtlasData {
  Ref<SpriteAtlas> Atlas;
  AtlasTypeDef Type;
};
std::map<std::string, AtlasData> atlases;

}  // namespace

AT_STAGE(ForgetAtlases, Stage::EngineShutdown) { atlases.clear(); }

Ref<Sprite> LoadSprite(const std::string& atlasName, const std::string& name, AtlasTypeDef type) {
  if (name.empty()) return GameHelper::LoadIconSprite({});
  const auto known = atlases.find(atlasName);
  // A kept atlas is gone when its bundle was unloaded.
  if (known != atlases.end() && known->second.Atlas) return known->second.Atlas->GetSprite(name);
  const Ref<SpriteAtlas> atlas = Load<SpriteAtlas>(basePath + atlasName + ".spriteatlas");
  // A load that came back empty is stored too, but the check above passes over it, so the next
  // request loads again. If Load throws, the map stays as it was.
  atlases[atlasName] = {atlas, type};
  return atlas ? atlas->GetSprite(name) : nullptr;
}

void UnLoadAtlas(AtlasTypeDef type) {
  std::erase_if(atlases, [&](const auto& entry) { return entry.second.Type == type; });
}

void UnLoadAtlasByName(const std::string& atlasName) { atlases.erase(atlasName); }

DESCRIBE_NAMESPACE(ResourcesHelp) {
  type.State<&basePath>()
      .Methods<&LoadSprite, &UnLoadAtlas, &UnLoadAtlasByName>()
      .Method<&LoadResource<Sprite>>("LoadResource")
      .Method<&Load<Object>>("Load");
}

}  // namespace ResourcesHelp
