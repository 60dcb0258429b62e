#pragma once

namespace engine::Workers {

inline constexpr int HighestPriority = 4;

// How many quarters of the workers may be busy at once; one worker always may. It is the highest at first.
void SetPriority(int priority);

}  // namespace engine::Workers
