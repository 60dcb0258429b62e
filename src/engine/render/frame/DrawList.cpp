/*
 * Gathers what one camera or the overlay draws and turns it into few device calls while keeping
 * the order of blended things. Renderers fill groups of instances or triangle indices; alpha
 * blended members and canvases also become items with a distance of their own. Submit adds the
 * other groups as items, sorts them, builds the calls and draws last, because the lists that calls
 * point into still grow while they are built. Reset has to come before a new round of adding, and
 * materials, meshes and canvases are held by pointer, so they must outlive Submit.
 */
#include "engine/render/frame/DrawList.h"

#include "engine/render/cameras/Camera.h"

namespace engine {
namespace {

constexpr int NoSlot = -1;
constexpr DrawInstance InWorldSpace;
constexpr size_t MostVerticesOfSmallCanvas = 512;

const Material* MaterialOf(const JoinedBatches::Run& run) {
  return (run.Material ? run.Material : Material::Default("UI")).Get();
}

// Its place among the call's textures, which is behind the last when it is not one of them.
int PlaceOf(const Ref<Texture>& texture, const DrawCall& call) {
  return static_cast<int>(std::find(call.Textures.begin(), call.Textures.begin() + call.TextureCount, texture.Get()) -
                          call.Textures.begin());
}

// Counts the textures that the call lacks: a call with 3 that meets a run of 2, one of them
// shared, needs 4. A run with its own material is held to one texture.
bool HasRoomFor(const JoinedBatches::Run& run, const DrawCall& call) {
  const auto isNew = [&](const Ref<Texture>& texture) { return PlaceOf(texture, call) == call.TextureCount; };
  const size_t needed = call.TextureCount + std::ranges::count_if(run.Textures, isNew);
  return needed <= (run.Material ? 1 : DrawCall::MostTextures);
}

void DrawPasses(RenderDevice& device, DrawCall call, const Shader* replacement) {
  call.Shader = replacement ? replacement : &call.Material->GetShader();
  for (call.Pass = 0; call.Pass < std::ssize(call.Shader->Passes); ++call.Pass) {
    const ShaderPass& pass = call.Shader->Passes[call.Pass];
    if (!pass.OnlyWith.empty()) {
      const ShaderValue* value = call.Material->FindValue(pass.OnlyWith);
      if (!value || value->x == 0) continue;
    }
    call.Blend = replacement ? pass.Blend : call.Material->Blend(call.Pass);
    device.Draw(call);
  }
}

}  // namespace

void DrawList::Reset(const Camera* camera) {
  camera_ = camera;
  // Without a camera both vectors are zero, so each distance is 0 and the stable sort keeps the
  // order of adding within a rank.
  eye_ = camera ? camera->GetTransform().Position() : Vector3::Zero;
  forward_ = camera ? camera->GetTransform().Forward() : Vector3::Zero;
  groupCount_ = 0;
  groupsByKey_.clear();
  // An entry left over would still match its key in GroupOf and hand out a group that the new
  // round does not count.
  recent_ = {};
  pendingGroup_ = nullptr;
  fleeting_.Clear();
  canvases_.clear();
  items_.clear();
}

DrawList::Group& DrawList::FindOrOpenGroup(Key key, const Material& material) {
  Group*& group = groupsByKey_[key];
  if (group) return *group;
  // Groups of earlier rounds are used again. The deque lets new ones be added while the map,
  // recent_ and the items keep pointers to the old.
  if (groupCount_ == groups_.size()) groups_.emplace_back();
  group = &groups_[groupCount_++];
  group->Identity = key;
  group->Blend = material.Blend();
  group->Nearest = INFINITY;
  group->Instances.clear();
  group->Indices.clear();

  DrawCall& call = group->Call = {.IsMirrored = key.IsMirrored, .Material = &material};
  if (key.Slot == NoSlot) {
    call.Geometry = &fleeting_;
    call.IsFleeting = true;
    call.Instances = {&InWorldSpace, 1};
    call.Textures[0] = static_cast<const Texture*>(key.Source);
  } else {
    const auto& mesh = *static_cast<const Mesh*>(key.Source);
    call.Geometry = &mesh.GetGeometry();
    std::tie(call.FirstIndex, call.IndexCount) = mesh.SlotRange(key.Slot);
  }
  return *group;
}

// `first` and `count` name instances of a mesh or indices of triangles. Blend modes other than
// alpha get no item here, just the nearest distance, by which Sort places the whole group.
void DrawList::NoteBlended(Group& group, size_t first, size_t count) {
  const float distance = DistanceOf(center_);
  group.Nearest = std::min(group.Nearest, distance);
  if (group.Blend == BlendMode::Alpha) items_.push_back({true, rank_, distance, &group, first, count});
}

void DrawList::Add(Renderer& renderer, Vector3 center) {
  Begin(renderer, center);
  try {
    renderer.Draw(*this);
  } catch (...) {
    pendingGroup_ = nullptr;  // its triangles may be half made
    throw;
  }
  if (pendingGroup_) TakePending();
}

// The caller fills the result after this returns, so it is taken up by the next call or at the end
// of Add. The buffer is shared, so an earlier reference must not be written to after a second
// call.
Triangles& DrawList::AddTriangles(const Material& material, const Texture* texture) {
  if (pendingGroup_) TakePending();
  pendingGroup_ = &GroupOf({material.Fingerprint(), texture, rank_, NoSlot}, material);
  pending_.Clear();
  return pending_;
}

void DrawList::TakePending() {
  Group& group = *std::exchange(pendingGroup_, nullptr);
  if (pending_.IsEmpty()) return;
  // Has to precede the appending below, as the size of Indices is where the new ones will start.
  if (group.Blend != BlendMode::Opaque) NoteBlended(group, group.Indices.size(), pending_.Indices.size());
  const auto first = static_cast<uint32_t>(fleeting_.Vertices.size());
  fleeting_.Vertices.insert(fleeting_.Vertices.end(), pending_.Vertices.begin(), pending_.Vertices.end());
  // Indices count from the renderer's own first vertex; with 100 vertices gathered already, 2
  // becomes 102.
  for (const uint32_t index : pending_.Indices) group.Indices.push_back(first + index);
}

void DrawList::Add(const JoinedBatches& canvas, const CanvasPlacement& placement) {
  items_.push_back({true, RankOf(placement.SortingLayer, placement.SortingOrder),
                    DistanceOf(placement.Pose.Translation()), nullptr, canvases_.size(), 1});
  const bool isSmall =
      placement.Mode == CanvasMode::World && canvas.Geometry.Vertices.size() <= MostVerticesOfSmallCanvas;
  canvases_.push_back({&canvas, {placement.Pose, Color::White.WithAlpha(placement.Alpha)}, isSmall});
}

void DrawList::Sort() {
  sortedInstances_.clear();
  // This is enough, since only alpha items add an instance, one at most, and they are in items_ by
  // now. A reallocation would leave the spans of earlier calls dangling.
  sortedInstances_.reserve(items_.size());  // calls point into it
  for (size_t i = 0; i < groupCount_; ++i) {
    Group& group = groups_[i];
    const size_t count = group.Instances.size() + group.Indices.size();
    if (group.Blend != BlendMode::Alpha && count > 0)
      items_.push_back({group.Blend != BlendMode::Opaque, group.Identity.Rank, group.Nearest, &group, 0, count});
  }
  // Opaque comes first, then lower ranks, then farther before nearer: the distances stand in
  // swapped places, so 10 goes before 3. Opaque groups keep an infinite distance and thus, within
  // a rank, the order in which they were opened.
  std::ranges::stable_sort(items_, [](const Item& a, const Item& b) {
    return std::tie(a.IsBlended, a.Rank, b.Distance) < std::tie(b.IsBlended, b.Rank, a.Distance);
  });
}

DrawCall& DrawList::CallToMergeInto(const JoinedBatches::Run& run) {
  const Material* material = MaterialOf(run);
  // Only the last call may grow, and only if a merge made it; else the canvas would slip beneath
  // what is drawn in between. If a merge made call 5 and another call follows, the size is 6 and a
  // new call is opened.
  if (!calls_.empty() && callsAtLastMerge_ == calls_.size()) {
    DrawCall& last = calls_.back();
    if (last.Material->Fingerprint() == material->Fingerprint() && HasRoomFor(run, last)) return last;
  }
  callsAtLastMerge_ = calls_.size() + 1;
  return calls_.emplace_back(DrawCall{.Geometry = &fleeting_,
                                      .IsFleeting = true,
                                      .FirstIndex = static_cast<uint32_t>(fleeting_.Indices.size()),
                                      .Instances = {&InWorldSpace, 1},
                                      .Material = material,
                                      .TextureCount = 0});
}

void DrawList::Merge(const Canvas& canvas) {
  const Geometry& source = canvas.Batches->Geometry;
  const auto& [pose, tint] = canvas.Instance;
  const auto first = static_cast<uint32_t>(fleeting_.Vertices.size());
  for (const Vertex& vertex : source.Vertices) {
    fleeting_.Vertices.push_back({pose.MultiplyPoint(vertex.Position), vertex.Uv,
                                  vertex.Tint.WithAlpha(vertex.Tint.a * tint.a), pose.MultiplyVector(vertex.Normal)});
  }
  for (const JoinedBatches::Run& run : canvas.Batches->Runs) {
    DrawCall& call = CallToMergeInto(run);
    std::array<float, DrawCall::MostTextures> places{};
    for (size_t i = 0; i < run.Textures.size(); ++i) {
      // Maps the run's texture places to the call's: a run of B and C joining a call of A and B
      // gets 1 and 2, with C added.
      const int place = PlaceOf(run.Textures[i], call);
      if (place == call.TextureCount) call.Textures[call.TextureCount++] = run.Textures[i].Get();
      places[i] = static_cast<float>(place);
    }
    for (const uint32_t index : std::span(source.Indices).subspan(run.FirstIndex, run.IndexCount)) {
      // Read from the source, since corners shared by triangles come up repeatedly and a copied
      // vertex would be mapped twice.
      fleeting_.Vertices[first + index].TextureIndex = places[static_cast<size_t>(source.Vertices[index].TextureIndex)];
      fleeting_.Indices.push_back(first + index);
    }
    call.IndexCount += run.IndexCount;
  }
}

void DrawList::AddCalls(const Canvas& canvas) {
  if (canvas.IsSmall) return Merge(canvas);
  for (const JoinedBatches::Run& run : canvas.Batches->Runs) {
    DrawCall& call = calls_.emplace_back(DrawCall{.Geometry = &canvas.Batches->Geometry,
                                                  .FirstIndex = run.FirstIndex,
                                                  .IndexCount = run.IndexCount,
                                                  .Instances = {&canvas.Instance, 1},
                                                  .Material = MaterialOf(run),
                                                  .TextureCount = static_cast<int>(run.Textures.size())});
    std::ranges::transform(run.Textures, call.Textures.begin(), &Ref<Texture>::Get);
  }
}

void DrawList::AddCall(const Item& item, bool continues) {
  const Group& group = *item.Members;
  DrawCall& call = continues ? calls_.back() : calls_.emplace_back(group.Call);
  if (call.IsFleeting) {
    if (!continues) call.FirstIndex = static_cast<uint32_t>(fleeting_.Indices.size());
    const auto indices = std::span(group.Indices).subspan(item.First, item.Count);
    fleeting_.Indices.insert(fleeting_.Indices.end(), indices.begin(), indices.end());
    call.IndexCount += static_cast<uint32_t>(item.Count);
  } else if (group.Blend == BlendMode::Alpha) {
    sortedInstances_.push_back(group.Instances[item.First]);
    // The instances of neighbours lie side by side at the end, so the span grows by one: three in
    // a row give 1, 2, then 3.
    call.Instances = std::span(sortedInstances_).last(call.Instances.size() + 1);
  } else {
    call.Instances = group.Instances;
  }
}

void DrawList::Submit(RenderDevice& device, const Shader* replacement) {
  Sort();
  calls_.clear();
  callsAtLastMerge_ = 0;
  fleeting_.Stamp = Geometry::NewStamp();
  for (const Group* last = nullptr; const Item& item : items_) {
    item.Members ? AddCall(item, item.Members == last) : AddCalls(canvases_[item.First]);
    last = item.Members;
  }
  for (const DrawCall& call : calls_) {
    if (call.IndexCount > 0) DrawPasses(device, call, replacement);
  }
}

}  // namespace engine
