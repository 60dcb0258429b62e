#pragma once
#include "content/assets/records/AssetManifest.h"
#include "engine/base/types/TypeOf.h"
#include "engine/scene/Scenes.h"

namespace Ovarin {

namespace Scenes {
struct LoadSceneEventArg;
}

// A handle on one asset; it keeps nothing of what it loads. A scene's throws LoadSceneAsAssetException from the loads
// of an asset, and any other LoadAssetAsSceneException from those of a scene.
class IOvarinAsset : public engine::Polymorphic {
 public:
  // None when it is missing or no T. Throws when its bundle cannot be opened.
  template <class T = engine::Object>
  engine::Ref<T> Load() const {
    return LoadAs(engine::TypeOf<T>()).template As<T>();
  }
  // Fails where Load gives none.
  template <class T = engine::Object>
  engine::Task<engine::Ref<T>> LoadAsync() const {
    return Typed<T>(LoadAsyncAs(engine::TypeOf<T>()));
  }
  virtual void LoadAsScene(engine::LoadMode mode) const = 0;
  virtual engine::Task<> LoadAsSceneAsync(engine::LoadMode mode,
                                          engine::Callback<Scenes::LoadSceneEventArg> callback = nullptr) const = 0;
  virtual AssetLocation GetLocation() const = 0;

 private:
  virtual engine::Ref<engine::Object> LoadAs(const engine::TypeInfo& type) const = 0;
  virtual engine::Task<engine::Ref<engine::Object>> LoadAsyncAs(const engine::TypeInfo& type) const = 0;

  template <class T>
  static engine::Task<engine::Ref<T>> Typed(engine::Task<engine::Ref<engine::Object>> loading) {
    const engine::Ref<engine::Object> loaded = co_await loading;
    co_return loaded.template As<T>();
  }

  DESCRIBED(IOvarinAsset)
};

// The kinds of handle differ only in where they fetch from.
class OvarinAsset : public IOvarinAsset, public std::enable_shared_from_this<OvarinAsset> {
 public:
  const engine::Shared<AssetManifest> Manifest;

  explicit OvarinAsset(engine::Shared<AssetManifest> record) : Manifest(std::move(record)) {}

  void LoadAsScene(engine::LoadMode mode) const final;
  engine::Task<> LoadAsSceneAsync(engine::LoadMode mode,
                                  engine::Callback<Scenes::LoadSceneEventArg> callback = nullptr) const final;

 private:
  engine::Ref<engine::Object> LoadAs(const engine::TypeInfo& type) const final;
  engine::Task<engine::Ref<engine::Object>> LoadAsyncAs(const engine::TypeInfo& type) const final;

  // Makes ready what holds the asset.
  virtual void Open() const {}
  virtual engine::Task<> OpenAsync() const;
  virtual engine::Ref<engine::Object> Fetch(const engine::TypeInfo& type) const = 0;

  DESCRIBED(OvarinAsset)
};

class OvarinBundleAsset : public OvarinAsset {
 public:
  using OvarinAsset::OvarinAsset;

  AssetLocation GetLocation() const override { return AssetLocation::BundlePackage; }

 private:
  void Open() const override;
  engine::Task<> OpenAsync() const override;
  engine::Ref<engine::Object> Fetch(const engine::TypeInfo& type) const override;

  DESCRIBED(OvarinBundleAsset)
};

class OvarinResourceAsset : public OvarinAsset {
 public:
  using OvarinAsset::OvarinAsset;

  AssetLocation GetLocation() const override { return AssetLocation::Resources; }

 private:
  engine::Ref<engine::Object> Fetch(const engine::TypeInfo& type) const override;

  DESCRIBED(OvarinResourceAsset)
};

}  // namespace Ovarin
