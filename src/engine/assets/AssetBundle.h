#pragma once
#include <filesystem>

#include "engine/base/Nullable.h"
#include "engine/base/Ref.h"
#include "engine/base/async/Task.h"

namespace engine {

class AssetSource;

// An open bundle. Until it is unloaded its files stand in front of the loose ones of the same address.
class AssetBundle {
 public:
  // None, with an error logged, when the file is no bundle. The second reads it on a worker.
  static Shared<AssetBundle> Open(const std::filesystem::path& file);
  static Task<Shared<AssetBundle>> OpenAsync(std::filesystem::path file);
  explicit AssetBundle(std::shared_ptr<AssetSource> source);

  // By address, or else by file name. None when it has no such asset.
  Ref<Object> LoadAsset(const std::string& name) const;
  Ref<Object> LoadAsset(const std::string& name, const TypeInfo& type) const;
  // What was loaded from it lives on unless `destroyLoaded`. Nothing can be loaded from it afterwards.
  void Unload(bool destroyLoaded);

  // Throws once it is unloaded.
  const AssetSource& Source() const;

 private:
  Shared<AssetSource> source_;

  DESCRIBED(AssetBundle)
};

}  // namespace engine
