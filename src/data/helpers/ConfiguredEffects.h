#pragma once
// Effects and combat text out of StaticDataUtils' assets.
#include <vector>

#include "engine/scene/Component.h"
#include "framework/game/config/NumberFontData.h"
#include "net/game/messages/Enumerations.h"

namespace GameHelper {

// The moving circle that warns of a boss's shot, on the ground at `pos` and scaled by `range`.
void PlayMoveCircleEffect(engine::Vector3 pos, float range, float lifeTime,
                          engine::Ref<engine::Transform> parent = nullptr);
// The template of a dropped item's glow; the first one for a quality that has none.
engine::Ref<engine::SceneObject> GetDropItemEffect(Internet::Data::QUALITY type);

// The digits' sprites; none for a negative number.
std::vector<engine::Ref<engine::Sprite>> GetNumber(NumberFontType type, int number);
engine::Ref<engine::Sprite> GetNumberFontSign(NumberFontType type);

}  // namespace GameHelper
