/*
 * Holds the shared assets handed to KeepUntilShutdown, and at engine shutdown empties the list and
 * destroys those still there.
 */
#include "engine/render/BuiltIns.h"

#include "engine/scene/Application.h"

namespace engine {
namespace {
std::vector<Ref<Asset>> kept;
}

void detail::KeepUntilShutdown(Ref<Asset> asset) { kept.push_back(asset); }

AT_STAGE(DestroyBuiltIns, Stage::EngineShutdown) {
  for (const Ref<Asset>& asset : std::exchange(kept, {})) {
    if (asset) asset->Destroy();
  }
}

}  // namespace engine
