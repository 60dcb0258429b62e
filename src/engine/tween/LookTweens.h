#pragma once
// Tweens of widgets, materials, sprites and cameras. The first argument is the target, so Tweens::Kill takes that
// component and not its transform. An empty one throws MissingObject.
#include "engine/render/cameras/Camera.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/SpriteRenderer.h"
#include "engine/tween/Tweens.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/graphics/Image.h"

namespace engine::Tweens {

// Only the alpha.
Tween Fade(Ref<CanvasGroup> target, float end, float duration);
Tween Fade(Ref<Graphic> target, float end, float duration);
Tween Fade(Ref<SpriteRenderer> target, float end, float duration);
Tween Tint(Ref<Graphic> target, Color end, float duration);
Tween Tint(Ref<SpriteRenderer> target, Color end, float duration);
Tween Fill(Ref<Image> target, float end, float duration);

Tween AnchoredMove(Ref<RectTransform> target, Vector2 end, float duration);
Tween AnchoredMoveX(Ref<RectTransform> target, float end, float duration);
Tween AnchoredMoveY(Ref<RectTransform> target, float end, float duration);
Tween Resize(Ref<RectTransform> target, Vector2 sizeDelta, float duration);
Tween Resize(Ref<SpriteRenderer> target, Vector2 size, float duration);

// A value by name; one that the material lacks is reported, and starts at zero.
Tween Fade(Ref<Material> target, float end, float duration, std::string name = "_Color");
Tween Tint(Ref<Material> target, Color end, float duration, std::string name = "_Color");
Tween MaterialFloat(Ref<Material> target, float end, float duration, std::string name);
Tween MaterialVector(Ref<Material> target, Vector4 end, float duration, std::string name);

Tween FieldOfView(Ref<Camera> target, float degrees, float duration);

}  // namespace engine::Tweens
