#pragma once
#include "content/assets/records/AssetManifest.h"
#include "engine/base/Ref.h"
#include "engine/base/async/Task.h"

namespace engine {
class TextAsset;
}

namespace Ovarin {

// The asset manifest in memory. One that is not Shared must outlive its loads.
class OvarinManifest : public std::enable_shared_from_this<OvarinManifest> {
 public:
  using Record = AssetDictionary::Record;

  // A load replaces it as a whole, or not at all; work on other threads keeps the one that it began with.
  engine::Shared<AssetDictionary> Assets = engine::Share(AssetDictionary());

  Record GetAsset(const std::string& address) const { return Assets->GetAsset(address); }
  Record GetAssetByGuid(const std::string& guid) const { return Assets->GetAssetByGuid(guid); }
  bool TryGetAsset(const std::string& address, Record& record) const { return Assets->TryGetAsset(address, record); }
  bool TryGetAssetByGuid(const std::string& guid, Record& record) const {
    return Assets->TryGetAssetByGuid(guid, record);
  }
  // Both give none for what is not listed.
  engine::Task<Record> GetAssetAsync(std::string address) const;
  engine::Task<Record> GetAssetByGuidAsync(std::string guid) const;

  // The addresses directly inside a folder, which is written without a trailing '/'.
  std::vector<std::string> GetAllAssetsAtDirectory(const std::string& path) const;
  engine::Task<std::vector<std::string>> GetAllAssetsAtDirectoryAsync(std::string path) const;

  // They throw FileError, or what the decoder does.
  void LoadFromFile(const std::string& path);
  void LoadFromStream(std::istream& stream);
  void LoadFromBinary(std::string_view bytes);
  void LoadFromBinary(engine::Ref<engine::TextAsset> asset);
  engine::Task<> LoadFromFileAsync(std::string path);
  engine::Task<> LoadFromTextAsync(std::string bytes);

  // The records as YAML, for people to read.
  std::string Serialize() const;

  DESCRIBED(OvarinManifest)
};

}  // namespace Ovarin
