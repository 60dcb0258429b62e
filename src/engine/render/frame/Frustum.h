#pragma once
#include <array>
#include <bit>

#include "engine/base/math/Matrix.h"
#include "engine/base/math/Shapes.h"

namespace engine {

// The space that a camera sees.
class Frustum {
 public:
  explicit Frustum(const Matrix4& viewProjection) {
    const auto row = [&](float Vector4::*part) {
      const Vector4* columns = viewProjection.Columns;
      return Vector4{columns[0].*part, columns[1].*part, columns[2].*part, columns[3].*part};
    };
    const Vector4 x = row(&Vector4::x), y = row(&Vector4::y), z = row(&Vector4::z), w = row(&Vector4::w);
    sides_ = Planes({w + x, w - x, w + y, w - y});
    ends_ = Planes({w + z, w - z, w + z, w - z});
  }

  // May also be true of a box just off a corner.
  bool Sees(const Bounds& box) const {
    const auto inside = (sides_.Reach(box) >= 0) & (ends_.Reach(box) >= 0);
    const auto halves = std::bit_cast<std::array<int64_t, 2>>(inside);
    return (halves[0] & halves[1]) == -1;
  }

 private:
  using Four = float __attribute__((vector_size(16)));

  // Four planes that face inwards, tested at once.
  struct Planes {
    Planes() = default;
    explicit Planes(const std::array<Vector4, 4>& planes) {
      for (int i = 0; const Vector4& plane : planes) {
        X[i] = plane.x, Y[i] = plane.y, Z[i] = plane.z, W[i] = plane.w;
        HalfX[i] = std::abs(plane.x) / 2, HalfY[i] = std::abs(plane.y) / 2, HalfZ[i] = std::abs(plane.z) / 2;
        ++i;
      }
    }
    // How far the box's foremost corner lies before each.
    Four Reach(const Bounds& box) const {
      return (X * box.Center.x + Y * box.Center.y) + (Z * box.Center.z + W) +
             (HalfX * box.Size.x + HalfY * box.Size.y + HalfZ * box.Size.z);
    }

    Four X{}, Y{}, Z{}, W{}, HalfX{}, HalfY{}, HalfZ{};
  };

  Planes sides_, ends_;
};

}  // namespace engine
