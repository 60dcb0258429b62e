/*
 * Marks the canvas's tree as changed when a mask is enabled or disabled.
 */
#include "engine/ui/canvas/RectMask.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/Canvas.h"

namespace engine {

void RectMask::OnEnable() { Canvas::MarkTreeChanged(*this); }

DESCRIBE(RectMask) { type.Inherits<RectComponent>(); }

}  // namespace engine
