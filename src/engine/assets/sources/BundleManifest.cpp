#include "engine/assets/sources/BundleManifest.h"

#include <set>

#include "engine/assets/sources/AssetSource.h"
#include "engine/base/json/Json.h"

namespace engine {

BundleManifest BundleManifest::Read(const std::filesystem::path& file) {
  return {Json::Read<decltype(Dependencies)>(AssetSource::OpenBundle(file)->Read(AssetName))};
}

void BundleManifest::Write(const std::filesystem::path& file) const {
  WriteBundle(*AssetSource::InMemory({{AssetName, Json::Write(Dependencies)}}), file);
}

std::vector<std::string> BundleManifest::GetAllDependencies(const std::string& bundle) const {
  std::vector<std::string> reached{bundle};
  std::set<std::string> seen{bundle};
  for (size_t i = 0; i < reached.size(); ++i) {
    for (const std::string& needed : Dependencies.ValueOr(reached[i])) {
      if (seen.insert(needed).second) reached.push_back(needed);
    }
  }
  return {reached.rbegin(), reached.rend() - 1};
}

}  // namespace engine
