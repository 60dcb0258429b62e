/*
 * Builds indexed triangle lists: each addition puts its vertices at the end and shifts its indices
 * by the number that were there before, so a list grows without touching what it holds.
 */
#include "engine/render/meshes/Triangles.h"

#include <ranges>

namespace engine {

void Triangles::AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
  const auto first = static_cast<uint32_t>(Vertices.size());
  Vertices.insert(Vertices.end(), {a, b, c, d});
  // The two triangles share the side from a to c and keep the corners' turning direction. With 8
  // vertices already there, the indices are 8, 9, 10 and 8, 10, 11.
  Indices.insert(Indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Triangles::AddRect(Rect area, Rect uv, Color tint) {
  const auto corner = [&](float x, float y) {
    return Vertex{
        {area.x + area.Width * x, area.y + area.Height * y}, {uv.x + uv.Width * x, uv.y + uv.Height * y}, tint};
  };
  AddQuad(corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0));
}

void Triangles::Append(const Triangles& other) {
  const auto first = static_cast<uint32_t>(Vertices.size());
  Vertices.insert(Vertices.end(), other.Vertices.begin(), other.Vertices.end());
  for (const uint32_t index : other.Indices) Indices.push_back(first + index);
}

Bounds Triangles::Extent() const {
  if (Vertices.empty()) return {};
  Vector3 least = Vertices.front().Position, most = least;
  for (const auto& [x, y, z] : Vertices | std::views::transform(&Vertex::Position)) {
    least = {std::min(least.x, x), std::min(least.y, y), std::min(least.z, z)};
    most = {std::max(most.x, x), std::max(most.y, y), std::max(most.z, z)};
  }
  return Bounds::Between(least, most);
}

void Triangles::Clear() {
  Vertices.clear();
  Indices.clear();
}

uint64_t Geometry::NewStamp() {
  // Starts at 1, so the 0 of a batch without a stamp never equals one given out here.
  static uint64_t last = 0;
  return ++last;
}

}  // namespace engine
