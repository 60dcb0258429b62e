/*
 * Logs a refused value with the component's class and object path, and hands the verdict back to
 * the caller.
 */
#include "engine/scene/ComponentChecks.h"

#include "engine/base/Log.h"

namespace engine {

bool Accepts(const Component& component, bool isSound, std::string_view what) {
  if (!isSound) {
    Log::Error("The {0} of \"{1}\" cannot take that {2}: it is out of range", component.GetType().Name,
               component.Owner().Path(), what);
  }
  return isSound;
}

}  // namespace engine
