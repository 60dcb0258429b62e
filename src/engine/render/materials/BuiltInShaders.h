#pragma once
#include "engine/render/materials/Shader.h"

namespace engine::detail {

// None for a name that is not built in.
Ref<Shader> BuiltInShader(std::string_view name);

}  // namespace engine::detail
