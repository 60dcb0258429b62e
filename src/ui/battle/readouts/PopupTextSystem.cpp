#include "ui/battle/readouts/PopupTextSystem.h"

#include "battle/actors/gauges/PopupStateSystem.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/config/AnimCurveObject.h"
#include "ui/battle/readouts/PopTextEffects.h"
#include "ui/battle/readouts/PopTextParts.h"

using namespace engine;

namespace {

constexpr Vector3 Rise{0, 10, 0};
constexpr float RiseSeconds = 0.5f;

}  // namespace

void PopupTextSystem::OnWake() {
  DrawStartOffsets();
  _PTE_Alie = std::make_shared<PopTextEffectAlieDamage>(PopupObject, NumberFontType::Pink);
  _PTE_AlieShield = std::make_shared<PopTextEffectAlieShieldDamage>(Img_NumberPopObject, NumberFontType::Blue1);
  _PTE_Enemy = std::make_shared<PopTextEffectEnemyDamage>(PopupObject, NumberFontType::White);
  _PTE_Crit = std::make_shared<PopTextEffectCritDamage>(PopupObject, NumberFontType::Yellow);
  _PTE_PlayerCure = std::make_shared<PopTextEffectPlayerCure>(PopupObject, NumberFontType::Green);
  for (const auto& effect : Effects()) effect->SetUp(Offset, NumberObj, Config);
  held_.Listen<EnterRoomEvent>([](const EnterRoomEvent&) {
    for (const auto& pop : PopupStateSystem::FindRoot()->GetComponentsInChildren<PopTextAniFont>()) {
      pop->Owner().SetActive(false);
      pop->Owner().Destroy();
    }
  });
}

void PopupTextSystem::DrawStartOffsets() {
  PopupConfig& config = Config.Ensure();
  config.RandomV3List.clear();
  for (int i = 0; i < config.RandomCount; ++i) {
    const float x = Random::Aside().Range(-config.RandomRange, config.RandomRange);
    const float y = Random::Aside().Range(-config.RandomRange, config.RandomRange);
    config.RandomV3List.push_back(config.CenterPos + Vector3{x, y, 0});
  }
}

void PopupTextSystem::OnStart() {
  for (const auto& effect : Effects()) effect->RegistHandle();
}

void PopupTextSystem::OnDestroy() {
  for (const auto& effect : Effects()) effect->RemoveRegistHandle();
  Holder::OnDestroy();
}

std::vector<Shared<PopTextEffectBase>> PopupTextSystem::Effects() const {
  std::vector effects{_PTE_Alie, _PTE_AlieShield, _PTE_Enemy, _PTE_Crit, _PTE_PlayerCure};
  std::erase_if(effects, std::logical_not());
  return effects;
}

void PopupText::OnStart() { Tweens::MoveBy(GetTransform(), Rise, RiseSeconds); }

DESCRIBE(PopupConfig) {
  using C = PopupConfig;
  type.Fields<&C::CenterPos, &C::RandomRange, &C::RandomCount, &C::StartSize, &C::EndSize, &C::SizeTime, &C::SizeCurve,
              &C::WaitTime, &C::MoveValue, &C::MoveTime, &C::MoveCurve>()
      .State<&C::RandomV3List>();
}

DESCRIBE(PopupTextSystem) {
  using T = PopupTextSystem;
  type.Inherits<Component>()
      .Fields<&T::Img_NumberPopObject, &T::PopupObject, &T::NumberObj, &T::Offset, &T::Config>()
      .State<&T::_PTE_Alie, &T::_PTE_AlieShield, &T::_PTE_Enemy, &T::_PTE_Crit, &T::_PTE_PlayerCure>();
}

DESCRIBE(PopupText) { type.Inherits<Component>(); }
