#pragma once
#include "content/assets/records/AssetManifest.h"
#include "engine/assets/sources/AssetSource.h"

namespace engine {
class AssetBundle;
}

namespace Ovarin {

// A manifest's bundled assets as a source for the engine: asking for one opens its bundle. For the main thread.
class BundleCatalogue : public engine::AssetSource {
 public:
  explicit BundleCatalogue(const AssetDictionary& assets);

  // With its dependencies. Throws when it cannot be opened.
  static engine::Shared<engine::AssetBundle> BundleOf(const AssetManifest& record);

  bool Contains(std::string_view address) const override { return records_.Contains(address); }
  std::string Read(std::string_view address) const override { return HolderOf(address).Read(address); }
  std::vector<std::string> Addresses() const override { return AddressesThatBegin(""); }
  std::vector<std::string> AddressesThatBegin(std::string_view prefix) const override;
  const AssetSource& HolderOf(std::string_view address) const override;

 private:
  // The texts are the records' own.
  engine::Dictionary<std::string_view, AssetDictionary::Record> records_;
  std::vector<std::string_view> sorted_;
};

}  // namespace Ovarin
