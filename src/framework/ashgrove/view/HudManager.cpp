/*
 * Describes the shared camera, canvas and pool, so that scenes can set them.
 */
#include "framework/ashgrove/view/HudManager.h"

#include "engine/base/types/Describe.h"

namespace Ashgrove::View::Hud {

DESCRIBE(HudManager) { type.Fields<&HudManager::viewPort, &HudManager::hudCanvas, &HudManager::hudPool>(); }

}  // namespace Ashgrove::View::Hud
