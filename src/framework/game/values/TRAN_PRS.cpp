#include "framework/game/values/TRAN_PRS.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Transform.h"

using namespace engine;

namespace GameHelper {

TRAN_PRS GetLocalPRS(Ref<Transform> transform) {
  return {transform->LocalPosition(), transform->LocalRotation(), transform->LocalScale()};
}

void SetLocalPRS(Ref<Transform> transform, const TRAN_PRS& prs) {
  transform->SetLocalPosition(prs.pos);
  transform->SetLocalRotation(prs.rot);
  transform->SetLocalScale(prs.siz);
}

DESCRIBE_NAMESPACE(GameHelper) { type.Methods<&GetLocalPRS, &SetLocalPRS>(); }

}  // namespace GameHelper

DESCRIBE(TRAN_PRS) {
  type.Fields<&TRAN_PRS::pos, &TRAN_PRS::rot, &TRAN_PRS::siz>().Constructor<Vector3, Quaternion, Vector3>();
}
