#pragma once
#include "engine/render/renderers/Renderer.h"

namespace engine {

class Camera;
class DrawList;
class Frustum;

// Keeps the enabled renderers, finds those that a camera sees, and raises the hooks that tell of it.
class Visibility {
 public:
  static void Add(Renderer& renderer);
  static void Remove(Renderer& renderer);
  static bool IsVisible(const Renderer& renderer);

  // Lets each renderer that the camera sees draw into the list.
  static void Collect(Camera& camera, const Frustum& frustum, DrawList& list);
  // What no camera has seen since the last call becomes invisible.
  static void EndFrame();
};

}  // namespace engine
