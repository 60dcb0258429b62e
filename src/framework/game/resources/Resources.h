#pragma once
// Assets by their kind and short name. One that is missing is none, never an error.
#include "engine/assets/Assets.h"

namespace engine {
class AudioClip;
class SceneObject;
class SkeletonData;
class Sprite;
class VideoClip;
}  // namespace engine

DESCRIBED_ENUM(ResourceType, Icon, LevelPrefab, LevelPrefabDiffcult, LevelPrefabEndless, LevelPrefabWeapon,
               LevelPrefabShow, AIPrefab, PlayerPart, DropItem, Audio, LoadingTexture, UIPrefab, UISystem, UI2DSprite,
               Movies, Config, VideoPrefab, SpineAssets);

namespace GameHelper {

inline const std::string basePath = "Assets/_Assets_HotFix";

// The kind's folder, and its files' endings in the order in which they are tried. Empty for a number that is no kind.
std::string GetPath(ResourceType type);
std::vector<std::string> GetExtensionName(ResourceType type);

// The address without its ending. For an empty name, that of the placeholder of icons or screens, or else none.
std::optional<std::string> ResourcePath(ResourceType type, const std::string& name);
// The addresses of all assets of a kind.
std::vector<std::string> ResourceAddresses(ResourceType type);

template <class T>
engine::Ref<T> Load(const std::string& path, const std::vector<std::string>& exNames) {
  for (const std::string& extension : exNames) {
    if (const engine::Ref<T> asset = engine::Assets::Load<T>(path + extension)) return asset;
  }
  return nullptr;
}

template <class T>
engine::Ref<T> LoadResource(ResourceType type, const std::string& name) {
  const std::optional<std::string> path = ResourcePath(type, name);
  return path ? Load<T>(*path, GetExtensionName(type)) : nullptr;
}

// An asset that is no T leaves an empty entry.
template <class T>
std::vector<engine::Ref<T>> LoadAllResource(ResourceType type) {
  std::vector<engine::Ref<T>> all;
  for (const std::string& address : ResourceAddresses(type)) all.push_back(engine::Assets::Load<T>(address));
  return all;
}

engine::Ref<engine::SceneObject> LoadUiPrefab(const std::string& name);
engine::Ref<engine::SceneObject> LoadUiSystemPrefab(const std::string& name);
engine::Ref<engine::SceneObject> LoadPlayerPart(const std::string& name);
engine::Ref<engine::Sprite> LoadUiSprite(const std::string& name);
engine::Ref<engine::Sprite> LoadIconSprite(const std::string& name);
engine::Ref<engine::AudioClip> LoadAudioClip(const std::string& name);
engine::Ref<engine::VideoClip> LoadVideo(const std::string& name);
engine::Ref<engine::SkeletonData> LoadSpine(const std::string& name);

}  // namespace GameHelper
