#include "tools/pack/BundlePacker.h"

#include <set>

#include "content/assets/records/HashUtilities.h"
#include "content/assets/records/OvarinBundleInfo.h"
#include "content/assets/records/OvarinEncoder.h"
#include "engine/assets/sources/AssetSource.h"
#include "engine/assets/sources/BundleManifest.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Format.h"

using namespace engine;
using namespace Ovarin;

namespace BundlePacker {
namespace {

namespace fs = std::filesystem;

constexpr std::string_view BundledFolder = "Assets/_Assets_HotFix/", ResourceFolder = "Resources/";
constexpr const char* ListName = "list.json";

using FileMap = std::map<std::string, std::string, std::less<>>;

std::string BundleNameOf(const std::string& file) {
  const std::string folder = fs::path(file.substr(BundledFolder.size())).parent_path();
  return (folder.empty() ? "_Assets_HotFix" : folder) + ".bundle";
}

AssetDictionary Catalogue(const AssetSource& content) {
  AssetDictionary assets;
  for (const std::string& file : content.Addresses()) {
    const bool isBundled = file.starts_with(BundledFolder), isResource = file.starts_with(ResourceFolder);
    AssetManifest record(PublicAddress(file), isBundled ? AssetLocation::BundlePackage : AssetLocation::Resources);
    if (!isBundled && !isResource && !record.IsScene) continue;
    record.SetGuid(HashUtilities::GetMD5OfBytes(record.Address));
    if (isBundled) record.SetBundle(BundleNameOf(file));
    if (isResource) record.SetResourcePath(fs::path(record.Address.substr(ResourceFolder.size())).replace_extension());
    assets.RegistAsset(Share(std::move(record)));
  }
  return assets;
}

// The other bundles whose assets these files name.
std::vector<std::string> DependenciesOf(const std::string& bundle, const FileMap& files,
                                        const AssetDictionary& assets) {
  std::set<std::string> needed;
  for (const auto& [file, text] : files) {
    for (size_t at = text.find(BundledFolder); at != std::string::npos; at = text.find(BundledFolder, at + 1)) {
      std::string address = text.substr(at, text.find_first_of("\r\n,]}#:\"'", at) - at);
      address.erase(address.find_last_not_of(' ') + 1);
      if (const auto record = assets.PathIndex.ValueOr(address)) needed.insert(record->BundleName);
    }
  }
  needed.erase(bundle);
  return {needed.begin(), needed.end()};
}

std::string HashOf(const FileMap& files) {
  std::string all;
  for (const auto& [file, bytes] : files) all += Format("{0}\n{1}\n", file, bytes.size()) + bytes;
  return HashUtilities::GetMD5OfBytes(all);
}

// The bundle folder, with what its list says of the last run.
class Output {
 public:
  explicit Output(fs::path folder) : folder_(std::move(folder)) {
    try {
      for (const auto& entry : Json::Read<std::vector<OvarinBundleInfo>>(Files::Read(folder_ / ListName)))
        before_.Set(entry.Name(), entry);
    } catch (const std::runtime_error&) {
      // Without a list everything is packed anew.
    }
  }

  void Put(const std::string& name, const std::string& assetHash, const std::function<void(const fs::path&)>& write) {
    const fs::path file = folder_ / name;
    const OvarinBundleInfo old = before_.ValueOr(name);
    before_.Remove(name);
    if (old.AssetHash() == assetHash && exists(file) && HashUtilities::GetMD5(file) == old.FileHash())
      return list_.push_back(old);
    write(file);
    list_.emplace_back(name, assetHash, HashUtilities::GetMD5(file), file_size(file));
    written_.push_back(name);
  }

  std::vector<std::string> Finish() {
    for (const auto& [name, entry] : before_) {
      if (Files::StaysInside(name)) fs::remove(folder_ / name);
    }
    Files::Write(folder_ / ListName, Json::Write(list_));
    return written_;
  }

 private:
  fs::path folder_;
  Dictionary<std::string, OvarinBundleInfo> before_;
  std::vector<OvarinBundleInfo> list_;
  std::vector<std::string> written_;
};

}  // namespace

std::vector<std::string> Pack(const fs::path& content, const fs::path& output) {
  const std::shared_ptr<AssetSource> source = AssetSource::OpenFolder(content);
  const AssetDictionary assets = Catalogue(*source);
  std::map<std::string, FileMap> bundles;
  for (const std::string& file : source->AddressesThatBegin(BundledFolder))
    bundles[BundleNameOf(file)][file] = source->Read(file);

  // The manifests stand last in the list, so that a download that breaks off leaves none that names a missing bundle.
  Output folder(output);
  BundleManifest graph;
  for (const auto& [name, files] : bundles) {
    graph.Dependencies.Add(name, DependenciesOf(name, files, assets));
    folder.Put(name, HashOf(files), [&](const fs::path& file) { WriteBundle(*AssetSource::InMemory(files), file); });
  }
  folder.Put("Packages", HashUtilities::GetMD5OfBytes(Json::Write(graph.Dependencies)),
             [&](const fs::path& file) { graph.Write(file); });
  const std::string manifest = OvarinEncoder().EncodeManifest(assets);
  folder.Put("manifest.ovarin", HashUtilities::GetMD5OfBytes(manifest),
             [&](const fs::path& file) { Files::Write(file, manifest); });
  return folder.Finish();
}

}  // namespace BundlePacker
