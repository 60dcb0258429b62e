#pragma once
#include <functional>

#include "engine/assets/Asset.h"
#include "engine/assets/sources/AssetSource.h"
#include "engine/base/types/TypeOf.h"

// Content by address, on the main thread. demo/README.md tells how the files are written.
//
// The ending says what a file is: ".prefab" and ".scene" are templates, ".asset" is a described Asset, a service may
// have a loader for it, and anything else is a TextAsset. "x.png.asset" stands in for "x.png" where that is missing.
namespace engine::Assets {

enum class Rank { Loose, Bundle, Top };

// Of several sources with one address, the highest in rank counts, and then the one mounted last. The application
// mounts its data folder.
void Mount(std::shared_ptr<AssetSource> source, Rank rank = Rank::Top);
// What was loaded from it is forgotten, and with `destroyLoaded` destroyed.
void Unmount(const std::shared_ptr<AssetSource>& source, bool destroyLoaded);

bool Contains(std::string_view address);
// The addresses at and below a folder.
std::vector<std::string> List(std::string_view folder);

// The same address gives the same object. None when there is no such file, when it is no T, or when it is broken; only
// the last is logged. A template can be asked for as a component of its root, and "address#name" is an asset's part.
Ref<Object> Load(std::string_view address, const TypeInfo& type);
template <class T>
Ref<T> Load(std::string_view address) {
  return Load(address, TypeOf<T>()).template As<T>();
}

// The same from one mounted source, whatever the others have.
Ref<Object> LoadFrom(const AssetSource& source, std::string_view address, const TypeInfo& type);

// The address of a built-in resource: "Resources/" + path + whatever ending it has. Empty when there is none.
std::string ResourceAddress(std::string_view path);
template <class T>
Ref<T> LoadResource(std::string_view path) {
  return Load<T>(ResourceAddress(path));
}

// For files that end in `ending`, such as ".png"; lasts until the application shuts down. A loader throws when the
// bytes are no good.
using Loader = std::function<Ref<Asset>(std::string bytes)>;
void AddLoader(std::string ending, Loader loader);

// What a loader throws to have the file reported and something else used in its place.
struct Replaced : std::runtime_error {
  Replaced(const char* reason, Ref<Asset> standIn) : std::runtime_error(reason), StandIn(standIn) {}

  Ref<Asset> StandIn;
};

}  // namespace engine::Assets
