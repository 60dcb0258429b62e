#pragma once
#include "engine/base/Ref.h"
#include "engine/base/math/Quaternion.h"

namespace engine {
class Transform;
}

// A transform's local position, rotation and scale.
struct TRAN_PRS {
  engine::Vector3 pos;
  engine::Quaternion rot;
  engine::Vector3 siz;

  DESCRIBED(TRAN_PRS)
};

namespace GameHelper {

TRAN_PRS GetLocalPRS(engine::Ref<engine::Transform> transform);
void SetLocalPRS(engine::Ref<engine::Transform> transform, const TRAN_PRS& prs);

}  // namespace GameHelper
