#include "engine/render/renderers/CanvasDrawable.h"

#include "engine/render/Roster.h"

namespace engine {

void CanvasDrawable::SetShown(bool shown) {
  if (std::exchange(shown_, shown) == shown) return;
  shown ? detail::Roster<CanvasDrawable>::Join(*this) : detail::Roster<CanvasDrawable>::Leave(*this);
}

}  // namespace engine
