#pragma once
#include "engine/assets/Assets.h"
#include "engine/render/textures/Sprite.h"

// The group with which an atlas is unloaded.
DESCRIBED_ENUM(AtlasTypeDef, Battle = 1, UI, Stand);

// Sprites out of atlases, which are kept by name.
namespace ResourcesHelp {

inline const std::string basePath = "Assets/_Assets_HotFix/2DAssets/Atlas/";

// Throws when the content has no such address.
template <class T>
engine::Ref<T> Load(const std::string& path) {
  const engine::Ref<T> asset = engine::Assets::Load<T>(path);
  if (!asset && !engine::Assets::Contains(path)) throw std::runtime_error(path + " not found in manifest.");
  return asset;
}

// An empty name gives the placeholder icon, an unknown one none. An atlas's first load fixes its group.
engine::Ref<engine::Sprite> LoadSprite(const std::string& atlasName, const std::string& name, AtlasTypeDef type);
template <class T>
engine::Ref<T> LoadResource(const std::string& atlasName, const std::string& name, AtlasTypeDef type) {
  return LoadSprite(atlasName, name, type).template As<T>();
}

// They only forget; the next request asks for the atlas again.
void UnLoadAtlas(AtlasTypeDef type);
void UnLoadAtlasByName(const std::string& atlasName);

}  // namespace ResourcesHelp
