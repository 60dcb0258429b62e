#pragma once
#include <filesystem>
#include <vector>

#include "content/assets/records/OvarinBundleInfo.h"
#include "engine/base/Nullable.h"
#include "engine/base/async/Task.h"

namespace Ovarin {

// A list of bundles: those on the device, or those of a version on the server. Copies share the list.
class OvarinBundleDescription {
 public:
  using Record = engine::Shared<OvarinBundleInfo>;
  using List = std::vector<Record>;

  OvarinBundleDescription() = default;
  explicit OvarinBundleDescription(engine::Shared<List> bundles) : bundles_(std::move(bundles)) {}

  void Add(Record record);
  // That very record.
  void Remove(const Record& record);
  // The first of that name, or none.
  Record Get(const std::string& name) const;
  List::const_iterator begin() const { return bundles_->begin(); }
  List::const_iterator end() const { return bundles_->end(); }
  // Whether it is listed, and its file in the bundle folder has the listed MD5.
  bool Verify(const std::string& name) const;

  // YAML. A read replaces the records; one that throws leaves them as they were.
  std::string SaveToText() const;
  void ReadFromText(const std::string& text);
  void SaveToFile(const std::filesystem::path& path) const;
  void ReadFromFile(const std::filesystem::path& path);
  engine::Task<> SaveToFileAsync(std::filesystem::path path) const;
  engine::Task<> ReadFromFileAsync(std::filesystem::path path);

 private:
  engine::Shared<List> bundles_ = engine::Share(List());

  DESCRIBED(OvarinBundleDescription)
};

// The shape of the ".manifest" text that an authoring tool may leave beside a bundle. The game reads none.
struct EngineBundleHash {
  int SerializedVersion = 0;
  std::string Hash;

  bool operator==(const EngineBundleHash&) const = default;

  DESCRIBED(EngineBundleHash)
};

struct EngineBundleHashes {
  EngineBundleHash AssetFileHash;
  EngineBundleHash TypeTreeHash;

  bool operator==(const EngineBundleHashes&) const = default;

  DESCRIBED(EngineBundleHashes)
};

struct EngineBundleManifest {
  int ManifestFileVersion = 0;
  std::string CRC;
  EngineBundleHashes Hashes;

  DESCRIBED(EngineBundleManifest)
};

}  // namespace Ovarin
