/*
 * Builds asset records and indexes them by address and by id. RegistAsset fills the list and both
 * indexes together, and the lookups then hand out shared records from the indexes, either throwing
 * on a miss or returning false.
 */
#include "content/assets/records/AssetManifest.h"

#include <filesystem>

#include "content/assets/OvarinUtilities.h"
#include "content/assets/records/OvarinExceptions.h"
#include "engine/base/types/Describe.h"

namespace Ovarin {

// IsScene reads the member Address, since the parameter has been moved from by then. This relies
// on Address being declared before IsScene, as members are initialised in the order of
// declaration.
AssetManifest::AssetManifest(std::string address, AssetLocation location)
    : Address(std::move(address)), Location(location), IsScene(Address.ends_with(".scene")) {}

std::string AssetManifest::GetScenePath() const {
  return std::filesystem::path(PathUtilities::ReplacePathSeparator(Address)).replace_extension();
}

void AssetDictionary::RegistAsset(const Record& record) {
  // The id is checked before the address is added, so a refused record leaves no trace and the
  // list and both indexes keep the same records. An empty id counts as an id: only the first such
  // record is kept.
  if (GuidIndex.Contains(record->Guid) || !PathIndex.TryAdd(record->Address, record)) return;
  GuidIndex.Add(record->Guid, record);
  AssetList.push_back(record);
}

AssetDictionary::Record AssetDictionary::GetAsset(const std::string& address) const {
  const Record* record = PathIndex.Find(address);
  return record ? *record : throw AssetNotFoundException(address);
}

AssetDictionary::Record AssetDictionary::GetAssetByGuid(const std::string& guid) const {
  const Record* record = GuidIndex.Find(guid);
  return record ? *record : throw AssetNotFoundException(guid);
}

bool AssetDictionary::TryGetAsset(const std::string& address, Record& record) const {
  // A miss overwrites the caller's record with none.
  record = PathIndex.ValueOr(address);
  return record != nullptr;
}

bool AssetDictionary::TryGetAssetByGuid(const std::string& guid, Record& record) const {
  record = GuidIndex.ValueOr(guid);
  return record != nullptr;
}

DESCRIBE(AssetManifest) {
  using M = AssetManifest;
  type.Fields<&M::Address, &M::Guid, &M::Location, &M::BundleName, &M::ResourcePath, &M::IsScene>()
      .Methods<&M::GetScenePath>();
}

DESCRIBE(AssetDictionary) {
  using D = AssetDictionary;
  type.State<&D::AssetList>().Methods<&D::GetAsset, &D::GetAssetByGuid>();
}

}  // namespace Ovarin
