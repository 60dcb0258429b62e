#pragma once
#include <string>
#include <vector>

#include "engine/base/types/Described.h"

namespace engine {

// The frames that ran under one name. Their work is measured by the real clock, without the wait between them.
struct ProfilerSample {
  std::string Name;
  int Frames = 0;
  double TotalMilliseconds = 0, WorstMilliseconds = 0;

  DESCRIBED(ProfilerSample)
};

// Tells what the frames cost while something was going on. It costs nothing before the first tag, and writes its
// samples to the log when the application shuts down.
namespace Profiler {

// The frames from the next one on count under this name, until another is given.
void Tag(const std::string& name);
// In the order in which they were first tagged.
std::vector<ProfilerSample> Samples();

}  // namespace Profiler
}  // namespace engine
