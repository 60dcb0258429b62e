#include "engine/assets/AssetBundle.h"

#include "engine/assets/Assets.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

std::shared_ptr<AssetSource> ReadOrReport(const std::filesystem::path& file) try {
  return AssetSource::OpenBundle(file);
} catch (const FileError& error) {
  Log::Error(error.what());
  return nullptr;
}

Shared<AssetBundle> BundleOf(const std::shared_ptr<AssetSource>& source) {
  return source ? std::make_shared<AssetBundle>(source) : nullptr;
}

}  // namespace

Shared<AssetBundle> AssetBundle::Open(const std::filesystem::path& file) { return BundleOf(ReadOrReport(file)); }

Task<Shared<AssetBundle>> AssetBundle::OpenAsync(std::filesystem::path file) {
  const auto reading = InBackground([file] { return ReadOrReport(file); });
  co_return BundleOf(co_await reading);
}

AssetBundle::AssetBundle(std::shared_ptr<AssetSource> source) : source_(std::move(source)) {
  Assets::Mount(source_, Assets::Rank::Bundle);
}

Ref<Object> AssetBundle::LoadAsset(const std::string& name) const { return LoadAsset(name, TypeOf<Object>()); }

Ref<Object> AssetBundle::LoadAsset(const std::string& name, const TypeInfo& type) const {
  if (name.find('/') == std::string::npos && !Source().Contains(name)) {
    for (const std::string& file : Source().Addresses()) {
      if (PublicAddress(file).ends_with('/' + name)) return Assets::LoadFrom(Source(), file, type);
    }
  }
  return Assets::LoadFrom(Source(), name, type);
}

void AssetBundle::Unload(bool destroyLoaded) { Assets::Unmount(std::exchange(source_, nullptr), destroyLoaded); }

const AssetSource& AssetBundle::Source() const {
  return source_ ? *source_ : throw std::runtime_error("the bundle was unloaded");
}

DESCRIBE(AssetBundle) {
  type.Methods<&AssetBundle::Unload>().Method<Overload<Ref<Object>(const std::string&) const>(&AssetBundle::LoadAsset)>(
      "LoadAsset");
}

}  // namespace engine
