/*
 * Turns a canvas's batches into one list of triangles and the runs of it that are drawn with one
 * call each. Rebuild goes from back to front: it clips a batch, appends what is left, and joins it
 * to the last run or starts a new one. The batch's place among the run's textures is then written
 * into its vertices. Clipping is done on the triangles themselves, so different clips do not split
 * a run.
 */
#include "engine/render/renderers/JoinedBatches.h"

#include "engine/render/device/RenderDevice.h"
#include "engine/render/renderers/CanvasDrawable.h"

namespace engine {
namespace {

using Polygon = std::vector<Vertex>;

// Keeps the part in which Dot(position, inwards) is at least `least`.
void Cut(const Polygon& polygon, Vector2 inwards, float least, Polygon& kept) {
  kept.clear();
  for (size_t i = 0; i < polygon.size(); ++i) {
    const Vertex &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
    // Depths are measured inwards from the clip line; a negative one is outside.
    const float fromDepth = Dot(from.Position.XY(), inwards) - least, toDepth = Dot(to.Position.XY(), inwards) - least;
    if (fromDepth >= 0) kept.push_back(from);
    if ((fromDepth >= 0) == (toDepth >= 0)) continue;
    // Where the side crosses the line: depths of 3 and -1 give t = 0.75. The signs differ here, so
    // the divisor is not 0.
    const float t = fromDepth / (fromDepth - toDepth);
    kept.push_back({Lerp(from.Position, to.Position, t), Lerp(from.Uv, to.Uv, t), Lerp(from.Tint, to.Tint, t)});
  }
}

void AppendClipped(Triangles& all, const Triangles& part, Rect clip) {
  // Saves the cutting, and keeps vertices shared that the loop below would repeat for each
  // triangle.
  if (std::ranges::all_of(part.Vertices, [&](const Vertex& vertex) { return clip.Contains(vertex.Position.XY()); }))
    return all.Append(part);
  Polygon polygon, spare;
  for (size_t i = 0; i + 2 < part.Indices.size(); i += 3) {
    polygon.clear();
    for (size_t corner = i; corner < i + 3; ++corner) polygon.push_back(part.Vertices.at(part.Indices[corner]));
    // Each cut reads one list and fills the other, and after four the result is back in `polygon`.
    // The upper limits are negated to fit Cut: x <= 10 becomes -x >= -10.
    Cut(polygon, {1, 0}, clip.Min().x, spare);
    Cut(spare, {-1, 0}, -clip.Max().x, polygon);
    Cut(polygon, {0, 1}, clip.Min().y, spare);
    Cut(spare, {0, -1}, -clip.Max().y, polygon);

    const auto first = static_cast<uint32_t>(all.Vertices.size());
    all.Vertices.insert(all.Vertices.end(), polygon.begin(), polygon.end());
    // A cut triangle stays convex, so a fan from its first corner fills it: 5 corners give 3
    // triangles, and fewer than 3 give none.
    for (uint32_t corner = 2; corner < polygon.size(); ++corner)
      all.Indices.insert(all.Indices.end(), {first, first + corner - 1, first + corner});
  }
}

// The batch's texture among the run's, to which it is added when there is room.
std::optional<size_t> Join(JoinedBatches::Run& run, const CanvasBatch& batch) {
  if (run.Material != batch.Material) return std::nullopt;
  const size_t index = std::ranges::find(run.Textures, batch.Texture) - run.Textures.begin();
  // A texture not found has the index one past the last, so this holds just when a new one would
  // exceed the limit. A batch with its own material allows one texture.
  if (index == (batch.Material ? 1 : DrawCall::MostTextures)) return std::nullopt;
  if (index == run.Textures.size()) run.Textures.push_back(batch.Texture);
  return index;
}

}  // namespace

void JoinedBatches::Rebuild(const std::vector<CanvasBatch>& batches) {
  Geometry.Clear();
  Geometry.Stamp = engine::Geometry::NewStamp();
  Runs.clear();
  for (const CanvasBatch& batch : batches) {
    const size_t firstVertex = Geometry.Vertices.size();
    const auto firstIndex = static_cast<uint32_t>(Geometry.Indices.size());
    batch.Clip ? AppendClipped(Geometry, batch.Triangles, *batch.Clip) : Geometry.Append(batch.Triangles);
    // A batch that is clipped away must not start a run, or it would part neighbours that could be
    // joined.
    if (Geometry.Indices.size() == firstIndex) continue;

    // Only the last run will do: in an earlier one, the batch would be drawn beneath those that
    // came between.
    std::optional<size_t> texture = Runs.empty() ? std::nullopt : Join(Runs.back(), batch);
    if (!texture) texture = Join(Runs.emplace_back(Run{batch.Material, {}, firstIndex}), batch);
    Runs.back().IndexCount = static_cast<uint32_t>(Geometry.Indices.size()) - Runs.back().FirstIndex;
    // Vertices of earlier batches keep their index, as textures are only added at the end of a
    // run.
    for (Vertex& vertex : std::span(Geometry.Vertices).subspan(firstVertex))
      vertex.TextureIndex = static_cast<float>(*texture);
  }
  Bounds = Geometry.Extent();
}

}  // namespace engine
