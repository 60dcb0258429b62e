#pragma once
#include "engine/base/async/Task.h"

namespace Ovarin::OvarinLoader {

// Starts the asset manager: the settings, the asset manifest, the bundle manifest. Fails for want of either of the
// first two. Run it after a download, so that the manifests are those of the new bundles.
engine::Task<> Init();

}  // namespace Ovarin::OvarinLoader
