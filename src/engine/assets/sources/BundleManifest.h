#pragma once
#include <filesystem>

#include "engine/base/Dictionary.h"

namespace engine {

// Which bundles the files of each bundle refer to. It is kept as JSON in a small bundle of its own.
struct BundleManifest {
  static constexpr const char* AssetName = "BundleManifest.json";

  Dictionary<std::string, std::vector<std::string>> Dependencies;

  // Throws FileError or JsonError.
  static BundleManifest Read(const std::filesystem::path& file);
  void Write(const std::filesystem::path& file) const;

  // Direct and indirect ones, the farthest first. Bundles may depend on each other; none is its own dependency.
  std::vector<std::string> GetAllDependencies(const std::string& bundle) const;
};

}  // namespace engine
