/*
 * Builds transforms from position, rotation and scale, and inverts matrices through glm.
 */
#include "engine/base/math/Matrix.h"

#include <bit>
#include <glm/matrix.hpp>

namespace engine {

// The rotation terms hold only for a quaternion of length 1.
Matrix4 Matrix4::Compose(Vector3 position, Quaternion rotation, Vector3 scale) {
  const auto [x, y, z, w] = rotation;
  return {{Vector4{1 - 2 * (y * y + z * z), 2 * (x * y + z * w), 2 * (x * z - y * w), 0} * scale.x,
           Vector4{2 * (x * y - z * w), 1 - 2 * (x * x + z * z), 2 * (y * z + x * w), 0} * scale.y,
           Vector4{2 * (x * z + y * w), 2 * (y * z - x * w), 1 - 2 * (x * x + y * y), 0} * scale.z,
           Vector4{position.x, position.y, position.z, 1}}};
}

Matrix4 Matrix4::Inverse() const {
  const auto matrix = std::bit_cast<glm::mat4>(*this);
  // isnormal turns away determinants that are zero, subnormal, infinite or NaN, before the inverse
  // divides by them.
  return std::bit_cast<Matrix4>(std::isnormal(glm::determinant(matrix)) ? glm::inverse(matrix) : glm::mat4(0));
}

}  // namespace engine
