/*
 * Draws the triangles of all sources into one Recast heightfield, cut to the part of the box they
 * reach. Voxelize chooses the grid and then sends each source one of two ways. Closed convex
 * shapes go through RasterizeSolid, which fills them from bottom to top, and the rest go through
 * Rasterize as bare surfaces. RasterizeSolid itself uses Rasterize, on a field of its own or, for
 * a shape too tall for that, on the shared one.
 */
#include "engine/navigation/surface/Voxels.h"

namespace engine::navigation {
namespace {

constexpr float CellHeight = 0.02f;
constexpr float MostCells = 4096 * 4096;

struct Extent {
  // Inverted at first, so the first vertex sets both ends and an extent without vertices counts as
  // empty. Clipping to a box it does not meet inverts it again.
  Vector3 Least = Vector3::Infinite, Most = -Vector3::Infinite;

  void Add(const NavSource& source) {
    for (const Vector3 vertex : source.Vertices) {
      Least = Min(Least, vertex);
      Most = Max(Most, vertex);
    }
  }
  void Clip(Vector3 least, Vector3 most) {
    Least = Max(Least, least);
    Most = Min(Most, most);
  }
  // Equal ends are not empty, or a level floor would be lost.
  bool IsEmpty() const { return Least.x > Most.x || Least.y > Most.y || Least.z > Most.z; }
};

Owned<rcHeightfield> NewField(rcContext& context, Vector3 least, Vector3 most, float cellSize, float cellHeight) {
  // One cell more than the whole ones, so that the far edge has a cell too: 10 over 0.25 gives 41,
  // and a width of 0 gives 1.
  const int width = FloorToInt((most.x - least.x) / cellSize) + 1,
            depth = FloorToInt((most.z - least.z) / cellSize) + 1;
  // The product is taken as a float because it could overflow an int. Each side has its own limit
  // because Recast's polygon meshes keep cell coordinates in 16 bits, which a long thin strip
  // could exceed with few cells in total.
  Require(static_cast<float>(width) * depth <= MostCells && std::max(width, depth) < 0xFFFF,
          "its size: there are too many cells");
  Owned<rcHeightfield> field(rcAllocHeightfield(), &rcFreeHeightField);
  Require(rcCreateHeightfield(&context, *field, width, depth, &least.x, &most.x, cellSize, cellHeight), "its cells");
  return field;
}

// No vertex is in front of any triangle, and there is a top and a bottom.
bool IsConvexSolid(const NavSource& source) {
  constexpr size_t MostTests = 4'000'000;
  // The test compares each triangle with each vertex. 2000 of both make 4,000,000 and are still
  // tested; anything beyond is drawn as a surface.
  if (source.Vertices.size() * source.Indices.size() / 3 > MostTests) return false;
  bool hasTop = false, hasBottom = false;
  for (size_t i = 0; i < source.Indices.size(); i += 3) {
    const auto corner = [&](size_t which) { return source.Vertices[source.Indices[i + which]]; };
    const Vector3 origin = corner(0), normal = Cross(corner(1) - origin, corner(2) - origin).Normalized();
    // The slack of one cell height forgives rounding. Triangles wound inwards have the rest of the
    // shape in front of them, so such a shape is not taken as solid.
    if (std::ranges::any_of(source.Vertices, [&](Vector3 v) { return Dot(v - origin, normal) > CellHeight; }))
      return false;
    hasTop |= normal.y > 0.01f;
    hasBottom |= normal.y < -0.01f;
  }
  // A flat sheet passes the loop but faces one way only, and has no inside to fill.
  return hasTop && hasBottom;
}

void Rasterize(rcContext& context, const NavSource& source, const NavSettings& settings, rcHeightfield& field) {
  const int vertexCount = static_cast<int>(source.Vertices.size()), count = static_cast<int>(source.Indices.size() / 3);
  // Needs at least one vertex, which holds because Voxelize skips sources without indices and
  // Fault demands that indices point at vertices.
  const float* vertices = &source.Vertices[0].x;
  // Triangles of a source that is not walkable keep this mark: they still block, but offer no
  // floor.
  std::vector<unsigned char> areas(count, RC_NULL_AREA);
  if (source.Walkable) {
    rcMarkWalkableTriangles(&context, settings.MaxSlope, vertices, vertexCount, source.Indices.data(), count,
                            areas.data());
  }
  Require(rcRasterizeTriangles(&context, vertices, vertexCount, source.Indices.data(), areas.data(), count, field),
          "its triangles");
}

// Recast knows only surfaces, and would find a floor inside every tall block. So a solid is drawn into a field of its
// own, and each of its columns is carried over in one piece.
void RasterizeSolid(rcContext& context, const NavSource& source, const NavSettings& settings, rcHeightfield& field) {
  const Vector3 least{field.bmin[0], field.bmin[1], field.bmin[2]}, most{field.bmax[0], field.bmax[1], field.bmax[2]};
  Extent whole;
  whole.Add(source);
  // The clipped extent decides which columns are visited, the whole one how high the own field
  // must be.
  Extent extent = whole;
  extent.Clip(least, most);
  if (extent.IsEmpty()) return;
  const int left = FloorToInt((extent.Least.x - least.x) / field.cs),
            near = FloorToInt((extent.Least.z - least.z) / field.cs);
  // Its own field is as high as the solid, whose top or bottom may lie outside the box.
  const int below = std::max(0, CeilToInt((least.y - whole.Least.y) / field.ch) + 1);
  // It starts a whole number of cells from the shared field, so columns and heights match by plain
  // offsets. If the solid starts 0.99 under the field and cells are 0.02 high, below is 50 + 1 =
  // 51.
  const Owned<rcHeightfield> own =
      NewField(context, least + Vector3{left * field.cs, -below * field.ch, near * field.cs},
               extent.Most.WithY(whole.Most.y + field.ch), field.cs, field.ch);
  // Recast's spans cannot count that many cells, so the shape is drawn as a surface instead.
  if ((own->bmax[1] - own->bmin[1]) / field.ch >= RC_SPAN_MAX_HEIGHT)
    return Rasterize(context, source, settings, field);
  Rasterize(context, source, settings, *own);

  const int ceiling = FloorToInt((most.y - least.y) / field.ch);
  for (int z = 0; z < std::min(own->height, field.height - near); ++z) {
    for (int x = 0; x < std::min(own->width, field.width - left); ++x) {
      const rcSpan* first = own->spans[x + z * own->width];
      if (!first) continue;
      const rcSpan* last = first;
      while (last->next) last = last->next;
      // Joins the lowest and the highest span of the column, which closes the hollow between them.
      // With below at 51, a column from 1 to 60 becomes 0 to 9 here.
      const int bottom = std::max(0, first->smin - below), top = std::min(ceiling, last->smax - below);
      if (top <= bottom) continue;
      // A column cut off at the ceiling goes on above it, so its end is no floor. The 4 cells that
      // Voxelize adds on top keep a real top at the box's edge under the ceiling.
      const int area = top == ceiling ? RC_NULL_AREA : last->area;
      Require(rcAddSpan(&context, field, left + x, near + z, bottom, top, area, 1), "its solids");
    }
  }
}

}  // namespace

Owned<rcHeightfield> Voxelize(rcContext& context, const BuildInput& input) {
  Extent extent;
  for (const NavSource& source : input.Sources) extent.Add(source);
  extent.Clip(input.Box.Min(), input.Box.Max());
  if (extent.IsEmpty()) return {nullptr, &rcFreeHeightField};

  // Recast counts at most 8191 cells in height, and 16 are kept back for the margins. Up to 163.5
  // the cells stay 0.02 high; a range of 327 makes them 0.04.
  const float cellHeight = std::max(CellHeight, (extent.Most.y - extent.Least.y) / (RC_SPAN_MAX_HEIGHT - 16));
  // The half cell puts level heights in mid-cell. For a floor at 0 and cells of 0.02 the field
  // starts at -0.05, the floor lies 2.5 cells up and its span ends at 3, which is 0.01.
  // LowerOntoFloor takes off just that half cell.
  extent.Least.y = (std::floor(extent.Least.y / cellHeight) - 2.5f) * cellHeight;
  extent.Most.y += 4 * cellHeight;
  Owned<rcHeightfield> field = NewField(context, extent.Least, extent.Most, input.Settings.CellSize, cellHeight);
  for (const NavSource& source : input.Sources) {
    if (source.Indices.empty()) continue;
    (IsConvexSolid(source) ? RasterizeSolid : Rasterize)(context, source, input.Settings, *field);
  }
  return field;
}

}  // namespace engine::navigation
