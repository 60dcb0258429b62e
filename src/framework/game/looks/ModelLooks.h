#pragma once
// Shader values of a model: of every active mesh renderer at or below a transform, on its own copies of its materials.
#include <string>

#include "engine/scene/Component.h"

namespace GameHelper {

void SetShaderProperty(engine::Ref<engine::Transform> model, const std::string& name, float value);
void SetAvatarOutline(engine::Ref<engine::Transform> model, float value);
// Multiplies the colour by 2 to the power of `value`, where a material has it. Calls compound.
void SetShaderIntensity(engine::Ref<engine::Transform> model, const std::string& name, float value);
void SetAvatarIntensity(engine::Ref<engine::Transform> model, float value);
// Begins at `from` inside the call, and ends without notice when the model is destroyed.
void SetShaderPropertyAnimation(engine::Ref<engine::Transform> model, const std::string& name, float from, float to,
                                float time, engine::Callback<> onEnd = nullptr);

// Flashes every active SolidTransparentCtrl at or below the object. One whose flash is rising is left to it, so that it
// shines under the fastest fire too.
void ShowSolidColor(engine::Ref<engine::SceneObject> other);

}  // namespace GameHelper
