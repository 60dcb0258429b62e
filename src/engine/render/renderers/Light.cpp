/*
 * Collects the enabled lights into the fixed-size form that shaders take. Ambient lights are
 * summed into the sky colour and use no slot, while directional and point lights fill the slots in
 * sorted order until none is left. Plain lights stand in for a missing ambient or directional
 * kind.
 */
#include "engine/render/renderers/Light.h"

#include "engine/base/types/Describe.h"
#include "engine/render/device/RenderDevice.h"
#include "engine/scene/Roster.h"

namespace engine {
namespace {

using Lights = detail::Roster<Light>;

constexpr Color PlainAmbient{0.42f, 0.45f, 0.52f}, PlainSun{0.72f, 0.69f, 0.63f};
// Has length 1, as a direction should: 0.1296 + 0.64 + 0.2304 = 1.
constexpr Vector3 TowardsPlainSun{-0.36f, 0.8f, -0.48f};
constexpr float ShareFromBelow = 0.5f;

}  // namespace

Lighting Light::Gather(Vector3 eye) {
  std::vector<Light*> lights = Lights::All();
  // Goes by kind alone, so an enabled light of intensity 0 still keeps the plain one away.
  const auto has = [&](LightKind kind) { return std::ranges::count(lights, kind, &Light::Kind) > 0; };
  std::ranges::stable_sort(lights, {}, [&](const Light* light) {
    // -1 is below any distance, so directional lights get their slots before point lights.
    return light->Kind == LightKind::Point ? Distance(light->GetTransform().Position(), eye) : -1;
  });

  Lighting lighting;
  const auto add = [&](Vector3 place, float range, engine::Color color) {
    if (lighting.Count == Lighting::MostLights) return;
    // The fourth value is the range; for a directional light it is 0 and the place is the
    // direction towards the light.
    lighting.Places[lighting.Count] = {place.x, place.y, place.z, range};
    lighting.Colors[lighting.Count++] = color;
  };
  if (!has(LightKind::Ambient)) lighting.Sky = PlainAmbient;
  if (!has(LightKind::Directional)) add(TowardsPlainSun, 0, PlainSun);
  for (const Light* light : lights) {
    const engine::Color color = light->Color * light->Intensity;
    if (light->Kind == LightKind::Ambient) lighting.Sky = lighting.Sky + color;
    if (light->Kind == LightKind::Directional) add(-light->GetTransform().Forward(), 0, color);
    // A range of 0 would make it look like a directional light.
    if (light->Kind == LightKind::Point && light->Range > 0) add(light->GetTransform().Position(), light->Range, color);
  }
  lighting.Ground = lighting.Sky * ShareFromBelow;
  return lighting;
}

void Light::OnEnable() { Lights::Join(*this); }
void Light::OnDisable() { Lights::Leave(*this); }

DESCRIBE(Light) { type.Inherits<Component>().Fields<&Light::Kind, &Light::Color, &Light::Intensity, &Light::Range>(); }

}  // namespace engine
