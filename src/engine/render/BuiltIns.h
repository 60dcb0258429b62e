#pragma once
#include "engine/assets/Asset.h"

namespace engine::detail {

// Hands an asset that the engine made for everyone over to be destroyed at shutdown. Its Ref is empty from then on, so
// a static one tells when to make it again.
void KeepUntilShutdown(Ref<Asset> asset);

template <class T>
Ref<T> NewBuiltIn(std::string name) {
  const Ref<T> asset = New<T>();
  asset->Name = std::move(name);
  KeepUntilShutdown(asset);
  return asset;
}

}  // namespace engine::detail
