#pragma once
#include <deque>
#include <unordered_map>

#include "engine/render/device/RenderDevice.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/CanvasDrawable.h"
#include "engine/render/renderers/DrawQueue.h"
#include "engine/render/renderers/MeshRenderer.h"

namespace engine {

// What one camera sees, on its way to the device. Things that are drawn alike form a group, and a group is one draw
// call, unless its members cover each other in an order that matters: then they are sorted among all blended things,
// and neighbours are joined again. So are small canvases in the world, such as bars and numbers.
class DrawList final : public DrawQueue {
 public:
  // Keeps the memory of its last use. The overlay canvases have no camera.
  void Reset(const Camera* camera);
  void Add(Renderer& renderer, Vector3 center);
  void Add(const MeshRenderer& renderer, const Mesh& mesh, const Matrix4& pose, Vector3 center) {
    Begin(renderer, center);
    renderer.Draw(*this, mesh, pose);
  }
  void Add(const JoinedBatches& canvas, const CanvasPlacement& placement);
  void Submit(RenderDevice& device, const Shader* replacement);

  const Camera& GetCamera() const override { return *camera_; }
  void AddMesh(const Mesh& mesh, int slot, const Material& material, const Matrix4& pose, Color tint) override {
    Group& group = GroupOf({material.Fingerprint(), &mesh, rank_, slot, Mirrors(pose)}, material);
    if (group.Blend != BlendMode::Opaque) NoteBlended(group, group.Instances.size(), 1);
    group.Instances.emplace_back(pose, tint);
  }
  Triangles& AddTriangles(const Material& material, const Texture* texture) override;

 private:
  struct Key {
    uint64_t Fingerprint = 0;
    const void* Source = nullptr;  // the mesh, or the triangles' texture
    int64_t Rank = 0;
    int Slot = 0;  // of the mesh, or -1
    bool IsMirrored = false;

    bool operator==(const Key&) const = default;
  };
  struct Hash {
    size_t operator()(const Key& key) const {
      const uint64_t mixed = key.Fingerprint + reinterpret_cast<uintptr_t>(key.Source) + key.Rank + key.Slot;
      return mixed * 0x9E3779B97F4A7C15ull >> 32;
    }
  };
  struct Group {
    Key Identity;
    DrawCall Call;
    BlendMode Blend;
    float Nearest;
    std::vector<DrawInstance> Instances;
    std::vector<uint32_t> Indices;  // into fleeting_
  };
  // A group's instances or indices, or a canvas.
  struct Item {
    bool IsBlended;
    int64_t Rank;
    float Distance;
    Group* Members;
    size_t First, Count;
  };
  struct Canvas {
    const JoinedBatches* Batches;
    DrawInstance Instance;
    bool IsSmall;  // in the world, and cheaper to copy in each frame than to draw by itself
  };

  static int64_t RankOf(SortingLayer layer, int order) { return int64_t{layer.Rank} * (int64_t{1} << 32) + order; }
  float DistanceOf(Vector3 point) const { return Dot(point - eye_, forward_); }
  static bool Mirrors(const Matrix4& pose) {
    const auto axis = [&](int i) { return Vector3{pose.Columns[i].x, pose.Columns[i].y, pose.Columns[i].z}; };
    return Dot(Cross(axis(0), axis(1)), axis(2)) < 0;
  }
  void Begin(const Renderer& renderer, Vector3 center) {
    rank_ = RankOf(renderer.SortingLayer, renderer.SortingOrder);
    center_ = center;
  }
  Group& GroupOf(Key key, const Material& material) {
    Group*& recent = recent_[Hash()(key) % recent_.size()];
    if (!recent || recent->Identity != key) [[unlikely]]
      recent = &FindOrOpenGroup(key, material);
    return *recent;
  }
  Group& FindOrOpenGroup(Key key, const Material& material);
  void NoteBlended(Group& group, size_t first, size_t count);
  void TakePending();
  void Sort();
  void AddCalls(const Canvas& canvas);
  void Merge(const Canvas& canvas);
  DrawCall& CallToMergeInto(const JoinedBatches::Run& run);
  void AddCall(const Item& item, bool continues);

  const Camera* camera_ = nullptr;
  Vector3 eye_, forward_;
  int64_t rank_ = 0;  // of the renderer that is drawing
  Vector3 center_;

  std::deque<Group> groups_;
  size_t groupCount_ = 0;
  std::unordered_map<Key, Group*, Hash> groupsByKey_;
  std::array<Group*, 256> recent_{};  // by hash
  Triangles pending_;
  Group* pendingGroup_ = nullptr;
  Geometry fleeting_;
  std::vector<Canvas> canvases_;

  std::vector<Item> items_;
  std::vector<DrawInstance> sortedInstances_;
  std::vector<DrawCall> calls_;
  size_t callsAtLastMerge_ = 0;
};

}  // namespace engine
