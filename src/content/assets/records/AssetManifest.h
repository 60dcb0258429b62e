#pragma once
#include <string>
#include <vector>

#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/types/Described.h"

namespace Ovarin {

DESCRIBED_ENUM(AssetLocation, BundlePackage, Resources, Editor);

// What the manifest says of one asset. A text that it does not have is empty.
struct AssetManifest {
  std::string Address;
  std::string Guid;
  AssetLocation Location = AssetLocation::BundlePackage;
  std::string BundleName;    // relative to the bundle folder
  std::string ResourcePath;  // of a built-in resource, without its ending
  bool IsScene = false;

  AssetManifest() = default;
  AssetManifest(std::string address, AssetLocation location);

  void SetBundle(std::string name) { BundleName = std::move(name); }
  void SetGuid(std::string guid) { Guid = std::move(guid); }
  void SetResourcePath(std::string path) { ResourcePath = std::move(path); }
  // The address without its ending.
  std::string GetScenePath() const;

  DESCRIBED(AssetManifest)
};

// Records by their exact address and id. Any threads may read it while none registers.
class AssetDictionary {
 public:
  using Record = engine::Shared<AssetManifest>;

  std::vector<Record> AssetList;
  engine::Dictionary<std::string, Record> PathIndex;
  engine::Dictionary<std::string, Record> GuidIndex;

  // A record whose address or id is taken is dropped.
  void RegistAsset(const Record& record);

  // Both throw AssetNotFoundException.
  Record GetAsset(const std::string& address) const;
  Record GetAssetByGuid(const std::string& guid) const;
  bool TryGetAsset(const std::string& address, Record& record) const;
  bool TryGetAssetByGuid(const std::string& guid, Record& record) const;

  DESCRIBED(AssetDictionary)
};

}  // namespace Ovarin
