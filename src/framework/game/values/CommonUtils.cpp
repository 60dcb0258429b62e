#include "framework/game/values/CommonUtils.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Transform.h"

using namespace engine;

namespace CommonUtils {

std::string NumToString(int num) { return ToString(num, "N0"); }

void DestroyChildren(Ref<Transform> t) {
  for (const Ref<Transform>& child : t->Children()) {
    if (child) child->Owner().DestroyNow();
  }
}

DESCRIBE_NAMESPACE(CommonUtils) { type.Methods<&NumToString, &DestroyChildren>(); }

}  // namespace CommonUtils
