/*
 * Indexes the manifest's bundled records by address and keeps the addresses sorted for prefix
 * searches. Building and listing open nothing; a bundle is opened only in HolderOf, which Read
 * also goes through.
 */
#include "content/assets/BundleCatalogue.h"

#include "content/assets/BundleLoader.h"
#include "content/assets/records/OvarinExceptions.h"

using namespace engine;

namespace Ovarin {

BundleCatalogue::BundleCatalogue(const AssetDictionary& assets) {
  for (const AssetDictionary::Record& record : assets.AssetList) {
    if (record->Location == AssetLocation::BundlePackage) records_.Add(record->Address, record);
  }
  sorted_ = records_.Keys();
  std::ranges::sort(sorted_);
}

Shared<AssetBundle> BundleCatalogue::BundleOf(const AssetManifest& record) {
  const Shared<AssetBundle> bundle = Core::BundleLoader::I()->Load(record.BundleName);
  return bundle ? bundle : throw OvarinException("The bundle " + record.BundleName + " could not be opened.");
}

std::vector<std::string> BundleCatalogue::AddressesThatBegin(std::string_view prefix) const {
  std::vector<std::string> addresses;
  // Sorting puts addresses with a common beginning side by side, so the walk can stop at the first
  // mismatch: of "a/x", "a/y" and "b", the prefix "a/" gives the first two.
  for (auto at = std::ranges::lower_bound(sorted_, prefix); at != sorted_.end() && at->starts_with(prefix); ++at)
    addresses.emplace_back(*at);
  return addresses;
}

const AssetSource& BundleCatalogue::HolderOf(std::string_view address) const {
  return BundleOf(*records_.At(address))->Source();
}

}  // namespace Ovarin
