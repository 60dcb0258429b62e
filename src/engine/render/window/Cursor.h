#pragma once
#include "engine/base/Ref.h"
#include "engine/base/math/Vector.h"

namespace engine {

class Texture;

// The mouse's picture over the window, which the system draws.
namespace Cursor {

struct Look {
  Ref<engine::Texture> Texture;  // none: the system's own
  Vector2 Hotspot;               // the pixel that points, from the top left corner

  bool operator==(const Look&) const = default;
};

void Set(Ref<Texture> texture, Vector2 hotspot);
const Look& Current();

}  // namespace Cursor
}  // namespace engine
