/*
 * Answers queries from one AssetDictionary and swaps in another when a manifest is loaded. Each
 * load decodes completely before it assigns Assets, so a decoder that throws leaves the former
 * records in use. Asynchronous queries capture the Assets pointer instead of this object, which
 * lets them finish on the old dictionary after a swap.
 */
#include "content/assets/OvarinManifest.h"

#include <yaml-cpp/emitter.h>

#include "content/assets/OvarinSettings.h"
#include "content/assets/records/OvarinEncoder.h"
#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ovarin {
namespace {

std::vector<std::string> AddressesIn(const AssetDictionary& assets, const std::string& folder) {
  std::vector<std::string> addresses;
  // Under emulation the result is empty for every folder.
  if (OvarinSettings::EmulateEnable) return addresses;
  for (const AssetDictionary::Record& record : assets.AssetList) {
    // Separators are unified for the comparison only; the result holds the address as the record
    // has it. The folder is compared as given, so it must already use '/'.
    const std::string address = PathUtilities::ReplacePathSeparator(record->Address);
    const size_t slash = address.rfind('/');
    // The part before the last slash must equal the folder: "a/b/c.png" is found under "a/b" but
    // not under "a" or "a/b/". An address without a slash belongs to the folder "".
    if (address.substr(0, slash == std::string::npos ? 0 : slash) == folder) addresses.push_back(record->Address);
  }
  return addresses;
}

}  // namespace

Task<OvarinManifest::Record> OvarinManifest::GetAssetAsync(std::string address) const {
  return InBackground([assets = Assets, address] { return assets->PathIndex.ValueOr(address); });
}

Task<OvarinManifest::Record> OvarinManifest::GetAssetByGuidAsync(std::string guid) const {
  return InBackground([assets = Assets, guid] { return assets->GuidIndex.ValueOr(guid); });
}

std::vector<std::string> OvarinManifest::GetAllAssetsAtDirectory(const std::string& path) const {
  return AddressesIn(*Assets, path);
}

Task<std::vector<std::string>> OvarinManifest::GetAllAssetsAtDirectoryAsync(std::string path) const {
  return InBackground([assets = Assets, path] { return AddressesIn(*assets, path); });
}

void OvarinManifest::LoadFromFile(const std::string& path) { Assets = Share(OvarinEncoder().DecodeFile(path)); }
void OvarinManifest::LoadFromStream(std::istream& stream) { Assets = Share(OvarinEncoder().DecodeManifest(stream)); }
void OvarinManifest::LoadFromBinary(std::string_view bytes) { Assets = Share(OvarinEncoder().DecodeManifest(bytes)); }
void OvarinManifest::LoadFromBinary(Ref<TextAsset> asset) { LoadFromBinary(asset->Text); }

Task<> OvarinManifest::LoadFromFileAsync(std::string path) {
  const auto decoding = InBackground([path] { return Share(OvarinEncoder().DecodeFile(path)); });
  // Only the decoding runs in the background lambda. The member is assigned after the wait, which
  // is why the manifest must still exist then.
  Assets = co_await decoding;
}

Task<> OvarinManifest::LoadFromTextAsync(std::string bytes) {
  // The bytes move into the lambda, so the decoder reads text that the work itself owns.
  const auto decoding =
      InBackground([bytes = std::move(bytes)] { return Share(OvarinEncoder().DecodeManifest(bytes)); });
  Assets = co_await decoding;
}

std::string OvarinManifest::Serialize() const {
  YAML::Emitter yaml;
  // Leaves out the key along with an empty text, so a record with no BundleName shows no such
  // line. IsScene is written for each record.
  const auto write = [&](const char* name, const std::string& text) {
    if (!text.empty()) yaml << name << text;
  };
  yaml << YAML::BeginSeq;
  for (const Record& record : Assets->AssetList) {
    yaml << YAML::BeginMap;
    write("Address", record->Address);
    write("Guid", record->Guid);
    write("Location", ToString(record->Location));
    write("BundleName", record->BundleName);
    write("ResourcePath", record->ResourcePath);
    yaml << "IsScene" << record->IsScene << YAML::EndMap;
  }
  yaml << YAML::EndSeq;
  return yaml.c_str();
}

DESCRIBE(OvarinManifest) {
  using M = OvarinManifest;
  type.State<&M::Assets>().Methods<&M::GetAsset, &M::GetAssetByGuid, &M::GetAllAssetsAtDirectory, &M::Serialize>();
}

}  // namespace Ovarin
