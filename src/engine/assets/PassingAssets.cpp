#include "engine/assets/PassingAssets.h"

#include "engine/base/types/Describe.h"

namespace engine {

void PassingAssets::OnWake() { loadCount_ = Assets::LoadCount(); }
void PassingAssets::OnDestroy() { Assets::ForgetLoadsAfter(loadCount_); }

DESCRIBE(PassingAssets) { type.Inherits<Component>(); }

}  // namespace engine
