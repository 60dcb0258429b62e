#include "engine/render/frame/DrawList.h"

#include "engine/render/cameras/Camera.h"

namespace engine {
namespace {

constexpr int NoSlot = -1;
constexpr DrawInstance InWorldSpace;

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
  eye_ = camera ? camera->GetTransform().Position() : Vector3::Zero;
  forward_ = camera ? camera->GetTransform().Forward() : Vector3::Zero;
  groupCount_ = 0;
  groupsByKey_.clear();
  recent_ = {};
  pendingGroup_ = nullptr;
  fleeting_.Clear();
  canvases_.clear();
  items_.clear();
}

DrawList::Group& DrawList::FindOrOpenGroup(Key key, const Material& material) {
  Group*& group = groupsByKey_[key];
  if (group) return *group;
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

void DrawList::NoteBlended(Group& group, size_t first, size_t count) {
  const float distance = DistanceOf(center_);
  group.Nearest = std::min(group.Nearest, distance);
  if (group.Blend == BlendMode::Alpha) items_.push_back({true, rank_, distance, &group, first, count});
}

void DrawList::Add(Renderer& renderer, Vector3 center) {
  Begin(renderer, center);
  renderer.Draw(*this);
  if (pendingGroup_) TakePending();
}

Triangles& DrawList::AddTriangles(const Material& material, const Texture* texture) {
  if (pendingGroup_) TakePending();
  pendingGroup_ = &GroupOf({material.Fingerprint(), texture, rank_, NoSlot}, material);
  pending_.Clear();
  return pending_;
}

void DrawList::TakePending() {
  Group& group = *std::exchange(pendingGroup_, nullptr);
  if (pending_.IsEmpty()) return;
  if (group.Blend != BlendMode::Opaque) NoteBlended(group, group.Indices.size(), pending_.Indices.size());
  const auto first = static_cast<uint32_t>(fleeting_.Vertices.size());
  fleeting_.Vertices.insert(fleeting_.Vertices.end(), pending_.Vertices.begin(), pending_.Vertices.end());
  for (const uint32_t index : pending_.Indices) group.Indices.push_back(first + index);
}

void DrawList::Add(const JoinedBatches& canvas, const CanvasPlacement& placement) {
  items_.push_back({true, RankOf(placement.SortingLayer, placement.SortingOrder),
                    DistanceOf(placement.Pose.Translation()), nullptr, canvases_.size(), 1});
  canvases_.push_back({&canvas, {placement.Pose, Color::White.WithAlpha(placement.Alpha)}});
}

void DrawList::Sort() {
  sortedInstances_.clear();
  sortedInstances_.reserve(items_.size());  // calls point into it
  for (size_t i = 0; i < groupCount_; ++i) {
    Group& group = groups_[i];
    const size_t count = group.Instances.size() + group.Indices.size();
    if (group.Blend != BlendMode::Alpha && count > 0)
      items_.push_back({group.Blend != BlendMode::Opaque, group.Identity.Rank, group.Nearest, &group, 0, count});
  }
  std::ranges::stable_sort(items_, [](const Item& a, const Item& b) {
    return std::tie(a.IsBlended, a.Rank, b.Distance) < std::tie(b.IsBlended, b.Rank, a.Distance);
  });
}

void DrawList::AddCalls(const Canvas& canvas) {
  for (const JoinedBatches::Run& run : canvas.Batches->Runs) {
    DrawCall& call =
        calls_.emplace_back(DrawCall{.Geometry = &canvas.Batches->Geometry,
                                     .FirstIndex = run.FirstIndex,
                                     .IndexCount = run.IndexCount,
                                     .Instances = {&canvas.Instance, 1},
                                     .Material = (run.Material ? run.Material : Material::Default("UI")).Get()});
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
    call.Instances = std::span(sortedInstances_).last(call.Instances.size() + 1);
  } else {
    call.Instances = group.Instances;
  }
}

void DrawList::Submit(RenderDevice& device, const Shader* replacement) {
  Sort();
  calls_.clear();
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
