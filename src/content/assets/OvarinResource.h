#pragma once
#include "content/assets/OvarinAsset.h"
#include "content/assets/OvarinManifest.h"

namespace Ovarin {

// Assets by address or id.
namespace OvarinResource {

// None before the first LoadManifest, and empty while one runs or after it has failed.
const engine::Shared<OvarinManifest>& Manifest();
// Reads the manifest of the current settings. From then on every load of an address that it places in a bundle, that
// of GameHelper::LoadResource and a reference in content too, is served from that bundle and not from a loose file.
engine::Task<> LoadManifest();

// They throw AssetNotFoundException, and OvarinException for an asset of the editor. None for an unknown location.
engine::Shared<IOvarinAsset> Get(const std::string& address);
engine::Shared<IOvarinAsset> GetByGuid(const std::string& guid);
engine::Task<engine::Shared<IOvarinAsset>> GetAsync(std::string address);
engine::Task<engine::Shared<IOvarinAsset>> GetByGuidAsync(std::string guid);

void UnloadUnusedAssets();
void UnloadBundles(bool unloadLoadedObjects);

}  // namespace OvarinResource

// A field that refers to an asset by its id, and loads nothing until it is asked.
struct OvarinLinker {
  std::string guid;

  engine::Shared<IOvarinAsset> ToAsset() const { return OvarinResource::GetByGuid(guid); }
  engine::Task<engine::Shared<IOvarinAsset>> ToAssetAsync() const { return OvarinResource::GetByGuidAsync(guid); }
  operator engine::Shared<OvarinAsset>() const { return std::static_pointer_cast<OvarinAsset>(ToAsset()); }

  DESCRIBED(OvarinLinker)
};

// The same; T tells the reader what kind of asset is meant.
template <class T>
using OvarinLinkerOf = OvarinLinker;

}  // namespace Ovarin
