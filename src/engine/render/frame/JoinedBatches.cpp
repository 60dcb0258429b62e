/*
 * Turns a canvas's batches into one vertex and index buffer and a list of runs that can each be
 * drawn in one call. Update finds changed batches by their stamps, Refill copies and clips them,
 * and Write puts a piece into its place in the buffer. When the number of batches or a piece's
 * sizes, texture or material change, LayOut gives out the places anew and writes the pieces again.
 * Pieces keep the order of the batches, and a piece can join just the last run.
 */
#include "engine/render/frame/JoinedBatches.h"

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
    const float fromDepth = Dot(from.Position.XY(), inwards) - least, toDepth = Dot(to.Position.XY(), inwards) - least;
    if (fromDepth >= 0) kept.push_back(from);
    if ((fromDepth >= 0) == (toDepth >= 0)) continue;
    // One depth is negative and the other is not, so the divisor is not 0; from 3 to -1 the edge
    // is crossed at 3 / 4.
    const float t = fromDepth / (fromDepth - toDepth);
    kept.push_back({Lerp(from.Position, to.Position, t), Lerp(from.Uv, to.Uv, t), Lerp(from.Tint, to.Tint, t)});
  }
}

// Puts what lies inside the clip in the place of each triangle that reaches beyond it.
void Clip(Triangles& triangles, Rect clip) {
  const auto isInside = [&](const Vertex& vertex) {
    const auto [x, y, z] = vertex.Position;
    return x >= clip.x && y >= clip.y && x <= clip.Max().x && y <= clip.Max().y;
  };
  if (std::ranges::all_of(triangles.Vertices, isInside)) return;
  const std::vector<uint32_t> indices = std::exchange(triangles.Indices, {});
  Polygon polygon, spare;
  for (size_t i = 0; i + 2 < indices.size(); i += 3) {
    polygon.clear();
    for (size_t corner = i; corner < i + 3; ++corner) polygon.push_back(triangles.Vertices.at(indices[corner]));
    if (std::ranges::all_of(polygon, isInside)) {
      triangles.Indices.insert(triangles.Indices.end(), &indices[i], &indices[i] + 3);
      continue;
    }
    // Upper limits are turned into lower ones by negating: x <= 10 becomes -x >= -10. After four
    // cuts the result is back in `polygon`.
    Cut(polygon, {1, 0}, clip.Min().x, spare);
    Cut(spare, {-1, 0}, -clip.Max().x, polygon);
    Cut(polygon, {0, 1}, clip.Min().y, spare);
    Cut(spare, {0, -1}, -clip.Max().y, polygon);

    const auto first = static_cast<uint32_t>(triangles.Vertices.size());
    triangles.Vertices.insert(triangles.Vertices.end(), polygon.begin(), polygon.end());
    // What remains is convex, so a fan fills it: four corners give 0 1 2 and 0 2 3, and fewer than
    // three give nothing.
    for (uint32_t corner = 2; corner < polygon.size(); ++corner)
      triangles.Indices.insert(triangles.Indices.end(), {first, first + corner - 1, first + corner});
  }
}

}  // namespace

void JoinedBatches::Update(const std::vector<CanvasBatch>& batches) {
  Geometry.Stamp = engine::Geometry::NewStamp();
  bool allFit = pieces_.size() == batches.size();
  pieces_.resize(batches.size());
  for (size_t i = 0; i < batches.size(); ++i) {
    Piece& piece = pieces_[i];
    // A stamp of 0 does not count as known, so such a piece is filled anew.
    if (piece.Stamp != 0 && piece.Stamp == batches[i].Stamp) continue;
    // Refill runs even after a misfit, since LayOut needs the new contents, but the writing is
    // then left to LayOut.
    allFit &= Refill(piece, batches[i]);
    if (!allFit || piece.Triangles.IsEmpty()) continue;
    Write(piece);
    const engine::Bounds extent = piece.Triangles.Extent();
    // The bounds only grow here, so they may be too large until the next LayOut measures them
    // again.
    Bounds.Encapsulate(extent.Min());
    Bounds.Encapsulate(extent.Max());
  }
  if (!allFit) LayOut();
}

bool JoinedBatches::Refill(Piece& piece, const CanvasBatch& batch) {
  const auto room = [&] {
    return std::tuple(piece.Triangles.Vertices.size(), piece.Triangles.Indices.size(), piece.Texture, piece.Material);
  };
  const auto before = room();
  piece.Stamp = batch.Stamp;
  piece.Triangles = batch.Triangles;
  piece.Texture = batch.Texture;
  piece.Material = batch.Material;
  if (batch.Clip) Clip(piece.Triangles, *batch.Clip);
  return room() == before;
}

bool JoinedBatches::Join(Run& run, Piece& piece) {
  if (run.Material != piece.Material) return false;
  const size_t index = std::ranges::find(run.Textures, piece.Texture) - run.Textures.begin();
  // True only when the texture is new to a full run, as the search ends at the size if it finds
  // nothing. An empty run accepts a piece, on which LayOut relies.
  if (index == (piece.Material ? 1 : DrawCall::MostTextures)) return false;
  if (index == run.Textures.size()) run.Textures.push_back(piece.Texture);
  piece.TextureIndex = static_cast<uint32_t>(index);
  run.IndexCount += static_cast<uint32_t>(piece.Triangles.Indices.size());
  return true;
}

void JoinedBatches::LayOut() {
  Runs.clear();
  uint32_t vertices = 0, indices = 0;
  for (Piece& piece : pieces_) {
    if (piece.Triangles.IsEmpty()) continue;
    // The old total is the start: pieces of 4 and 6 vertices begin at 0 and 4.
    piece.FirstVertex = std::exchange(vertices, vertices + piece.Triangles.Vertices.size());
    piece.FirstIndex = std::exchange(indices, indices + piece.Triangles.Indices.size());
    if (Runs.empty() || !Join(Runs.back(), piece))
      Join(Runs.emplace_back(Run{piece.Material, {}, piece.FirstIndex}), piece);
  }
  Geometry.Vertices.resize(vertices);
  Geometry.Indices.resize(indices);
  for (const Piece& piece : pieces_) {
    if (!piece.Triangles.IsEmpty()) Write(piece);
  }
  Bounds = Geometry.Extent();
}

// Needs a piece with contents whose place lies within the buffers, so callers skip empty ones and
// LayOut resizes first.
void JoinedBatches::Write(const Piece& piece) {
  for (Vertex* place = &Geometry.Vertices[piece.FirstVertex]; const Vertex& vertex : piece.Triangles.Vertices) {
    *place = vertex;
    place++->TextureIndex = static_cast<float>(piece.TextureIndex);
  }
  std::ranges::transform(piece.Triangles.Indices, &Geometry.Indices[piece.FirstIndex],
                         [&](uint32_t index) { return piece.FirstVertex + index; });
}

}  // namespace engine
