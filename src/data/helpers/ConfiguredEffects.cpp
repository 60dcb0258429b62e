/*
 * Plays and looks up effects and number sprites from the assets that StaticDataUtils holds. The
 * assets are fetched anew on each call, so nothing is cached here, but StaticDataUtils has to have
 * them before the first use.
 */
#include "data/helpers/ConfiguredEffects.h"

#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/screens/ScreenHelpers.h"

using namespace engine;

namespace GameHelper {
namespace {

constexpr float MarkerHeight = 0.2f;

const EffectConfig& Effects() { return *StaticDataUtils::Instance()->EffectConfigData; }
const NumberFontData& Numbers() { return *StaticDataUtils::Instance()->NumberFontData; }

}  // namespace

void PlayMoveCircleEffect(Vector3 pos, float range, float lifeTime, Ref<Transform> parent) {
  const Ref<SceneObject> circle = EffectSystem::Instance().PlayFromPrefab(Effects().moveCircleEffect, parent, lifeTime);
  // The height of pos is replaced, so (3, 5, 7) puts the circle at (3, 0.2, 7).
  circle->GetTransform().SetPosition(pos.WithY(MarkerHeight));
  circle->GetTransform().SetLocalScale(Vector3::One * range);
  // The particles get the same lifetime as the object itself. Inactive children are included, so
  // that one switched on later does not keep its prefab's lifetime.
  for (const Ref<ParticleSystem>& system : circle->GetComponentsInChildren<ParticleSystem>(Inactive::Include)) {
    system->StartLifetime = lifeTime;
  }
}

Ref<SceneObject> GetDropItemEffect(Internet::Data::QUALITY type) {
  const std::vector<DropItemEffectData>& glows = Effects().DropEffectList;
  const auto found = std::ranges::find(glows, type, &DropItemEffectData::type);
  // The fallback needs at least one entry; at() throws on an empty list.
  return found == glows.end() ? glows.at(0).effect : found->effect;
}

std::vector<Ref<Sprite>> GetNumber(NumberFontType type, int number) {
  if (number < 0) return {};
  return Numbers().GetNumSpriteList(GetPlaceNumber(number), type);
}

Ref<Sprite> GetNumberFontSign(NumberFontType type) { return Numbers().GetSignSprite(type); }

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<&GetDropItemEffect, &GetNumber, &GetNumberFontSign>();
  // Described apart from the others because its last argument, the parent, has a default.
  type.Methods<&PlayMoveCircleEffect>().Defaults({nullptr});
}

}  // namespace GameHelper
