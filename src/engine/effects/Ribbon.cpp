#include "engine/effects/Ribbon.h"

#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/renderers/DrawQueue.h"

namespace engine {

std::vector<Vector3>& Ribbon::Path() const {
  static std::vector<Vector3> path;
  path.clear();
  Trace(path);
  return path;
}

Bounds Ribbon::WorldBounds() const {
  const std::vector<Vector3>& path = Path();
  Bounds bounds{path.empty() ? GetTransform().Position() : path.front(), {}};
  for (const Vector3 point : path) bounds.Encapsulate(point);
  bounds.Size += Vector3::One * std::max({0.0f, StartWidth, EndWidth});
  return bounds;
}

void Ribbon::Draw(DrawQueue& queue) {
  std::vector<Vector3>& path = Path();
  path.erase(std::unique(path.begin(), path.end(), [](Vector3 a, Vector3 b) { return Approximately(a, b); }),
             path.end());
  if (path.size() < 2 || !(StartWidth > 0 || EndWidth > 0)) return;
  float length = 0;
  for (size_t i = 1; i < path.size(); ++i) length += Distance(path[i - 1], path[i]);

  const Camera& camera = queue.GetCamera();
  const Vector3 eye = camera.GetTransform().Position(), back = -camera.GetTransform().Forward();
  const auto normalAt = [&](Vector3 point) {
    return !FacesCamera ? Vector3::Up : camera.Orthographic ? back : (eye - point).Normalized();
  };
  const auto edge = [&](size_t i, float distance, Vector3 direction, float side) {
    const float share = distance / length;
    const Vector3 normal = normalAt(path[i]);
    const float width = std::max(0.0f, Lerp(StartWidth, EndWidth, share));
    return Vertex{path[i] + Cross(direction, normal).Normalized() * (width * (side - 0.5f)),
                  {TextureLength > 0 ? distance / TextureLength : share, side},
                  Lerp(StartColor, EndColor, share),
                  normal};
  };
  // Two stretches share their edge at a gentle bend. At a sharp one each keeps its own, and with it its full width.
  const auto directionOf = [&](size_t stretch) { return (path[stretch + 1] - path[stretch]).Normalized(); };
  const auto joined = [&](size_t stretch, size_t neighbour) {
    const Vector3 own = directionOf(stretch);
    if (neighbour >= path.size() - 1) return own;
    const Vector3 other = directionOf(neighbour);
    return Dot(own, other) > 0.8f ? own + other : own;
  };

  Triangles& triangles = queue.AddTriangles(MaterialAt(0));
  float from = 0;
  for (size_t i = 0; i + 1 < path.size(); ++i) {
    const float to = from + Distance(path[i], path[i + 1]);
    const Vector3 in = joined(i, i == 0 ? path.size() : i - 1), out = joined(i, i + 1);
    triangles.AddQuad(edge(i, from, in, 0), edge(i, from, in, 1), edge(i + 1, to, out, 1), edge(i + 1, to, out, 0));
    from = to;
  }
}

DESCRIBE(Ribbon) {
  type.Inherits<Renderer>()
      .Fields<&Ribbon::StartWidth, &Ribbon::EndWidth, &Ribbon::StartColor, &Ribbon::EndColor, &Ribbon::FacesCamera,
              &Ribbon::TextureLength>();
}

}  // namespace engine
