#pragma once
#include "engine/animation/ClipPlayer.h"

namespace GameHelper {

// With `useTimeScale` it only starts the clip. Without, it drives the clip by real time, also in a pause, and calls
// `onComplete` a frame after its end; a looping clip has none. The caller starts the routine on a component.
engine::Routine Play(engine::Ref<engine::ClipPlayer> animation, std::string clipName, bool useTimeScale,
                     engine::Callback<> onComplete = nullptr);

}  // namespace GameHelper
