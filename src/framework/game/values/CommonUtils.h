#pragma once
#include <string>

#include "engine/base/Ref.h"

namespace engine {
class Transform;
}

namespace CommonUtils {

// "1,234,567"
std::string NumToString(int num);
// At once.
void DestroyChildren(engine::Ref<engine::Transform> t);

}  // namespace CommonUtils
