/*
 * Turns a checked BuildInput into a Surface by way of Recast and Detour. BuildSurface has the
 * sources voxelized, keeps the room where the agent fits, traces that into polygons, samples finer
 * heights over them and hands both to Detour. Each stage reads what the one before it produced, so
 * the order is fixed. A Recast step that fails throws through Require, while input that leaves
 * nothing to walk on gives null. Fault is the check to run beforehand, since BuildSurface does not
 * call it.
 */
#include "engine/navigation/surface/Builder.h"

#include <DetourNavMeshBuilder.h>

#include "engine/navigation/surface/Surface.h"
#include "engine/navigation/surface/Voxels.h"

namespace engine::navigation {
namespace {

constexpr float MostEdgeError = 1.1f;  // cells
// In world units, like the area and the height error below; TracePolygons divides by the cell size
// to get cells.
constexpr float LongestEdge = 12;
constexpr float LeastIslandArea = 0.5f;
constexpr float MostHeightError = 0.02f;
constexpr int HeightSampleCells = 4;

struct AgentInCells {
  int Radius, Height, Step;
};

Owned<rcCompactHeightfield> FindRoom(rcContext& context, rcHeightfield& solid, const AgentInCells& agent) {
  // Both filters take the walkable mark off spans in the solid field, so they have to run before
  // the compact field is built from it.
  rcFilterLedgeSpans(&context, agent.Height, agent.Step, solid);
  rcFilterWalkableLowHeightSpans(&context, agent.Height, solid);
  Owned<rcCompactHeightfield> room(rcAllocCompactHeightfield(), &rcFreeCompactHeightfield);
  // Eroding by the agent's radius leaves the places where its centre may be, so later queries can
  // treat the agent as a point.
  Require(rcBuildCompactHeightfield(&context, agent.Height, agent.Step, solid, *room) &&
              rcErodeWalkableArea(&context, agent.Radius, *room),
          "its free room");
  return room;
}

Owned<rcPolyMesh> TracePolygons(rcContext& context, rcCompactHeightfield& room) {
  // An area in cells: 0.5 with cells of 0.25 gives 0.5 / 0.0625 = 8. Smaller islands are dropped,
  // and regions under 12 times that, here 96 cells, are merged into neighbours where possible.
  const int leastIsland = CeilToInt(LeastIslandArea / (room.cs * room.cs));
  const Owned<rcContourSet> outlines(rcAllocContourSet(), &rcFreeContourSet);
  Owned<rcPolyMesh> polygons(rcAllocPolyMesh(), &rcFreePolyMesh);
  // The regions grow along the distance field, so it is built first.
  Require(rcBuildDistanceField(&context, room) && rcBuildRegions(&context, room, 0, leastIsland, leastIsland * 12),
          "its regions");
  Require(rcBuildContours(&context, room, MostEdgeError, CeilToInt(LongestEdge / room.cs), *outlines), "its outlines");
  // Without outlines the mesh stays empty with npolys at 0, which BuildSurface takes as nothing
  // walkable rather than as a failure.
  if (outlines->nconts > 0)
    Require(rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *polygons), "its polygons");
  return polygons;
}

// Recast rounds a floor up to the top of its cell, and puts the detailed heights one more cell above that.
void LowerOntoFloor(rcPolyMesh& polygons, rcPolyMeshDetail& heights) {
  // Polygon vertices are whole cells counted from bmin, so moving bmin moves them all. The
  // detailed ones are world heights and are moved singly, by the half cell and the extra one: 0.03
  // for cells of 0.02.
  polygons.bmin[1] -= polygons.ch / 2;
  for (int i = 0; i < heights.nverts; ++i) heights.verts[i * 3 + 1] -= polygons.ch * 1.5f;
}

// The result points into both meshes and copies nothing, so they must outlive its use in the
// Surface constructor. The agent's sizes are in world units here, not in cells.
dtNavMeshCreateParams Parameters(const rcPolyMesh& polygons, const rcPolyMeshDetail& heights,
                                 const NavSettings& agent) {
  dtNavMeshCreateParams made{.verts = polygons.verts,
                             .vertCount = polygons.nverts,
                             .polys = polygons.polys,
                             .polyFlags = polygons.flags,
                             .polyAreas = polygons.areas,
                             .polyCount = polygons.npolys,
                             .nvp = polygons.nvp,
                             .detailMeshes = heights.meshes,
                             .detailVerts = heights.verts,
                             .detailVertsCount = heights.nverts,
                             .detailTris = heights.tris,
                             .detailTriCount = heights.ntris,
                             .walkableHeight = agent.AgentHeight,
                             .walkableRadius = agent.AgentRadius,
                             .walkableClimb = agent.StepHeight,
                             .cs = polygons.cs,
                             .ch = polygons.ch,
                             .buildBvTree = true};
  rcVcopy(made.bmin, polygons.bmin);
  rcVcopy(made.bmax, polygons.bmax);
  return made;
}

}  // namespace

const char* BuildInput::Fault() const {
  // Written so that NaN fails, as both comparisons are then false.
  const auto within = [](float value, float least, float most) { return value >= least && value <= most; };
  // The smaller of each component and 0 is 0 unless that component is negative, so a flat box
  // passes.
  if (!Box.Center.IsFinite() || !Box.Size.IsFinite() || Min(Box.Size, {}) != Vector3::Zero) {
    return "its box is not finite or has a negative size";
  }
  // Recast keeps the radius and the height, counted in cells, in a byte each.
  if (!within(Settings.CellSize, 0.01f, 10) || !within(Settings.AgentRadius, 0, 100 * Settings.CellSize) ||
      !within(Settings.AgentHeight, 0.1f, 5) || !within(Settings.StepHeight, 0, Settings.AgentHeight) ||
      !within(Settings.MaxSlope, 0, 89)) {
    return "a setting is out of range";
  }
  for (const NavSource& source : Sources) {
    // A source without indices passes, and Voxelize skips it; one with indices but no vertices
    // fails here.
    const auto isVertex = [&](int index) { return index >= 0 && index < std::ssize(source.Vertices); };
    if (!std::ranges::all_of(source.Vertices, &Vector3::IsFinite)) return "a source's vertex is not finite";
    if (source.Indices.size() % 3 != 0 || !std::ranges::all_of(source.Indices, isVertex)) {
      return "a source's indices do not make triangles";
    }
  }
  return nullptr;
}

std::unique_ptr<Surface> BuildSurface(const BuildInput& input) {
  rcContext context(false);
  const Owned<rcHeightfield> solid = Voxelize(context, input);
  if (!solid) return nullptr;

  const NavSettings& settings = input.Settings;
  // Radius and height are rounded up so that the agent never gets less room than it needs; the
  // step goes to the nearest cell. A radius of 0.5 with cells of 0.2 counts as 3.
  const AgentInCells agent{CeilToInt(settings.AgentRadius / solid->cs), CeilToInt(settings.AgentHeight / solid->ch),
                           RoundHalfUp(settings.StepHeight / solid->ch)};
  const Owned<rcCompactHeightfield> room = FindRoom(context, *solid, agent);
  const Owned<rcPolyMesh> polygons = TracePolygons(context, *room);
  // Erosion or the island limit may have left nothing. Detour refuses to build from no polygons,
  // and Surface would report that as an error.
  if (polygons->npolys == 0) return nullptr;

  const Owned<rcPolyMeshDetail> heights(rcAllocPolyMeshDetail(), &rcFreePolyMeshDetail);
  Require(rcBuildPolyMeshDetail(&context, *polygons, *room, HeightSampleCells * room->cs, MostHeightError, *heights),
          "its heights");
  // This has to follow the sampling, which starts from the polygons' bmin and would otherwise
  // carry the half cell twice.
  LowerOntoFloor(*polygons, *heights);
  std::fill_n(polygons->flags, polygons->npolys, 1);  // Detour passes over polygons without a flag
  dtNavMeshCreateParams parameters = Parameters(*polygons, *heights, settings);
  return std::make_unique<Surface>(parameters, settings);
}

}  // namespace engine::navigation
