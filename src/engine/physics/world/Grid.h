#pragma once
#include <algorithm>
#include <array>
#include <vector>

#include "engine/base/math/Vector.h"

namespace engine::physics {

struct AlignedBox {
  Vector3 Least{INFINITY, INFINITY, INFINITY}, Most{-INFINITY, -INFINITY, -INFINITY};

  static AlignedBox Around(Vector3 center, float reach) {
    return {center - Vector3{reach, reach, reach}, center + Vector3{reach, reach, reach}};
  }
  bool Overlaps(const AlignedBox& other) const {
    return Least.x <= other.Most.x && other.Least.x <= Most.x && Least.z <= other.Most.z && other.Least.z <= Most.z &&
           Least.y <= other.Most.y && other.Least.y <= Most.y;
  }
  void Include(const AlignedBox& other) { *this = {Lower(Least, other.Least), Upper(Most, other.Most)}; }
  AlignedBox Within(const AlignedBox& other) const { return {Upper(Least, other.Least), Lower(Most, other.Most)}; }

 private:
  static Vector3 Lower(Vector3 a, Vector3 b) { return {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)}; }
  static Vector3 Upper(Vector3 a, Vector3 b) { return {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)}; }
};

// Boxes by the squares of the floor that they stand over. It is cheap to fill anew, and its squares repeat in both
// directions, so it has no edge.
class Grid {
 public:
  static constexpr int Side = 64;
  static constexpr float CellSize = 2;

  void Clear();
  void Add(const AlignedBox& box, int layer, uint32_t id);

  // Within one search no box is found twice.
  void BeginSearch() { ++search_; }
  // Calls `visit(id)` for the boxes of those layers that overlap `box`.
  template <class Visitor>
  void Find(const AlignedBox& box, uint32_t layerBits, Visitor visit) {
    ForEachCell(box, [&](size_t cell) {
      if (!(layerBits_[cell] & layerBits)) return;
      for (const uint32_t index : cells_[cell]) {
        Item& item = items_[index];
        if (item.LayerBit & layerBits && item.Box.Overlaps(box) && std::exchange(item.FoundBy, search_) != search_)
          visit(item.Id);
      }
    });
  }

 private:
  struct Item {
    AlignedBox Box;
    uint32_t LayerBit, Id;
    uint64_t FoundBy = 0;
  };

  static int CellAt(float position) {
    constexpr float Farthest = 1 << 16;  // cells; keeps the number positive, so that the cast rounds down
    return static_cast<int>(std::min(2 * Farthest, std::max(0.0f, position / CellSize + Farthest)));
  }
  template <class Visitor>
  static void ForEachCell(const AlignedBox& box, Visitor visit) {
    const int left = CellAt(box.Least.x), right = std::min(CellAt(box.Most.x), left + Side - 1);
    const int near = CellAt(box.Least.z), far = std::min(CellAt(box.Most.z), near + Side - 1);
    for (int row = near; row <= far; ++row) {
      for (int column = left; column <= right; ++column) visit((row & (Side - 1)) * Side + (column & (Side - 1)));
    }
  }

  std::vector<Item> items_;
  std::array<std::vector<uint32_t>, Side * Side> cells_;
  std::array<uint32_t, Side * Side> layerBits_{};
  std::vector<size_t> usedCells_;
  uint64_t search_ = 0;
};

}  // namespace engine::physics
