/*
 * Finds game assets by kind and name. One table gives each ResourceType its folder, file
 * extensions and placeholder, and KindOf is the one way into it, so that the path and listing
 * functions all answer an unknown type with an empty result. The named loaders each fix an asset
 * class and a type and leave the rest to LoadResource.
 */
#include "framework/game/resources/Resources.h"

#include "engine/animation/skeleton/SkeletonData.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/video/VideoClip.h"

using namespace engine;

namespace GameHelper {
namespace {

// An unused second extension is null and so marks the end of the list. Placeholder is the asset
// name used when an empty one is asked for; where it is null, an empty name has no path.
struct ResourceKind {
  const char* Folder;
  std::array<const char*, 2> Extensions;
  const char* Placeholder = nullptr;
};

// In the order of ResourceType.
constexpr ResourceKind Kinds[] = {
    {"2DAssets/Icon", {".png"}, "icon_buff_temporary"},
    {"Prefab/Level/Level_Main_Normal", {".prefab"}},
    {"Prefab/Level/Level_Main_Difficulty", {".prefab"}},
    {"Prefab/Level/Level_Endless", {".prefab"}},
    {"Prefab/Level/Level_Weapon", {".prefab"}},
    {"Prefab/Level/Level_Node", {".prefab"}},
    {"Prefab/EnemyUnit", {".prefab"}},
    {"Prefab/PlayerPart", {".prefab"}},
    {"Prefab/Item", {".prefab"}},
    {"Audio", {".wav", ".mp3"}},
    {"2DAssets/Loading", {".png"}},
    {"2DAssets/UIImporter/Prefab", {".prefab"}, "DefaultUI"},
    {"Prefab/UISystem", {".prefab"}},
    {"2DAssets/UIImporter/ImportAssets", {".png"}, "icon_buff_temporary"},
    {"2DAssets/Movies", {".mp4"}},
    {"Config/Others", {".asset"}},
    {"Prefab/Video", {".prefab"}},
    {"Spine", {".asset"}},
};
// Stops the build when the number of rows and of types differ, as long as SpineAssets stays the
// last type. It cannot notice two rows in the wrong order.
static_assert(std::size(Kinds) == static_cast<size_t>(ResourceType::SpineAssets) + 1);

const ResourceKind* KindOf(ResourceType type) {
  // A negative number turns into a huge unsigned one, so the single comparison refuses it as well
  // as one past the end.
  const auto index = static_cast<size_t>(type);
  return index < std::size(Kinds) ? &Kinds[index] : nullptr;
}

}  // namespace

std::string GetPath(ResourceType type) { return KindOf(type) ? basePath + '/' + KindOf(type)->Folder : ""; }

std::vector<std::string> GetExtensionName(ResourceType type) {
  const ResourceKind* kind = KindOf(type);
  if (!kind) return {};
  // Ends at the first null, or at the end when both places are filled: two extensions for the
  // audio row, one for the others.
  return {kind->Extensions.begin(), std::ranges::find(kind->Extensions, nullptr)};
}

std::optional<std::string> ResourcePath(ResourceType type, const std::string& name) {
  const ResourceKind* kind = KindOf(type);
  if (!kind || (name.empty() && !kind->Placeholder)) return std::nullopt;
  // No extension is added. An empty name in the icon row gives the folder followed by
  // icon_buff_temporary, while in the audio row it has already been turned away above.
  return GetPath(type) + '/' + (name.empty() ? kind->Placeholder : name);
}

std::vector<std::string> ResourceAddresses(ResourceType type) {
  constexpr std::string_view StandIn = ".asset";
  const std::vector<std::string> extensions = GetExtensionName(type);
  const auto isOfKind = [&](std::string_view address) {
    return std::ranges::any_of(extensions, [&](const std::string& extension) { return address.ends_with(extension); });
  };
  std::vector<std::string> addresses;
  // Leaves before the listing, which for an unknown type would be asked for an empty path.
  if (extensions.empty()) return addresses;
  for (std::string address : Assets::List(GetPath(type))) {
    // An address such as hit.wav.asset stands for hit.wav and is cut to that. The first test keeps
    // kinds whose own extension is .asset from losing it.
    if (!isOfKind(address) && address.ends_with(StandIn)) address.resize(address.size() - StandIn.size());
    // Tested again after the cut, which may have left something of another kind. If both hit.wav
    // and hit.wav.asset are listed, the name goes in once, at the place of the first.
    if (isOfKind(address) && std::ranges::find(addresses, address) == addresses.end()) addresses.push_back(address);
  }
  return addresses;
}

Ref<SceneObject> LoadUiPrefab(const std::string& name) {
  return LoadResource<SceneObject>(ResourceType::UIPrefab, name);
}
Ref<SceneObject> LoadUiSystemPrefab(const std::string& name) {
  return LoadResource<SceneObject>(ResourceType::UISystem, name);
}
Ref<SceneObject> LoadPlayerPart(const std::string& name) {
  return LoadResource<SceneObject>(ResourceType::PlayerPart, name);
}
Ref<Sprite> LoadUiSprite(const std::string& name) { return LoadResource<Sprite>(ResourceType::UI2DSprite, name); }
Ref<Sprite> LoadIconSprite(const std::string& name) { return LoadResource<Sprite>(ResourceType::Icon, name); }
Ref<AudioClip> LoadAudioClip(const std::string& name) { return LoadResource<AudioClip>(ResourceType::Audio, name); }
Ref<VideoClip> LoadVideo(const std::string& name) { return LoadResource<VideoClip>(ResourceType::Movies, name); }
Ref<SkeletonData> LoadSpine(const std::string& name) {
  return LoadResource<SkeletonData>(ResourceType::SpineAssets, name);
}

// A template has no address until its type is chosen, so the three generic loaders are entered as
// their Object instances, under names given by hand.
DESCRIBE_NAMESPACE(GameHelper) {
  type.State<&basePath>()
      .Methods<&GetPath, &GetExtensionName, &LoadUiPrefab, &LoadUiSystemPrefab, &LoadPlayerPart, &LoadUiSprite,
               &LoadIconSprite, &LoadAudioClip, &LoadVideo, &LoadSpine>()
      .Method<&Load<Object>>("Load")
      .Method<&LoadResource<Object>>("LoadResource")
      .Method<&LoadAllResource<Object>>("LoadAllResource");
}

}  // namespace GameHelper
