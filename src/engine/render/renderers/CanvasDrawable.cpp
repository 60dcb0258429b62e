/*
 * Enters a canvas in the roster of shown ones and brings its joined batches up to date on demand.
 */
#include "engine/render/renderers/CanvasDrawable.h"

#include "engine/scene/Roster.h"

namespace engine {

void CanvasDrawable::SetShown(bool shown) {
  if (std::exchange(shown_, shown) == shown) return;
  shown ? detail::Roster<CanvasDrawable>::Join(*this) : detail::Roster<CanvasDrawable>::Leave(*this);
}

const JoinedBatches& CanvasDrawable::Joined() {
  // Must come before the flag is read, as Batches may set it.
  const std::vector<CanvasBatch>& batches = Batches();
  if (std::exchange(changed_, false)) joined_.Update(batches);
  return joined_;
}

}  // namespace engine
