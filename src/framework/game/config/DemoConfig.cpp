#include "framework/game/config/DemoConfig.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace {

using Game = DemoDataProperty;

constexpr std::pair<float*, float DemoConfig::*> Tunings[] = {
    {&Game::PlayerHitTime, &DemoConfig::PlayerHitTime},
    {&Game::HitDistance, &DemoConfig::HitDistance},
    {&Game::RollSpeed, &DemoConfig::RollDistance},
    {&Game::RunSpeed, &DemoConfig::RunSpeed},
    {&Game::PlayerPerShootTime, &DemoConfig::PlayerPerShootTime},
    {&Game::RemoteAIPatrolSpeed, &DemoConfig::RemoteAIPatrolSpeed},
    {&Game::AIPerMaxMoveDistance, &DemoConfig::AIPerMaxMoveDistance},
    {&Game::AIPoundDistance, &DemoConfig::AIPoundDistance},
    {&Game::AIPoundSpeed, &DemoConfig::AIPoundSpeed},
    {&Game::RollSensitivity, &DemoConfig::RollSensitivity},
    {&Game::AIHitTime, &DemoConfig::AIHitTime},
    {&Game::AIHitDistance, &DemoConfig::AIHitDistance},
    {&Game::RollJoyDistance, &DemoConfig::RollJoyDistance},
    {&Game::AIAttackLineTime, &DemoConfig::AIAttackLineTime},
    {&Game::PlayerHitCD, &DemoConfig::PlayerHitCD},
};

}  // namespace

AT_STAGE(ForgetTunings, Stage::EngineShutdown) {
  for (const auto& [value, source] : Tunings) *value = 0;
}

void DemoDataProperty::OnWake() {
  for (const auto& [value, source] : Tunings) *value = (*Config).*source;
}

DESCRIBE(DemoConfig) {
  using T = DemoConfig;
  type.Inherits<Asset>()
      .Fields<&T::PlayerHitTime, &T::HitDistance, &T::RollDistance, &T::RunSpeed, &T::PlayerPerShootTime,
              &T::RemoteAIPatrolSpeed, &T::AIPerMaxMoveDistance, &T::AIPoundDistance, &T::AIPoundSpeed,
              &T::RollSensitivity, &T::AIHitTime, &T::AIHitDistance, &T::RollJoyDistance, &T::AIAttackLineTime,
              &T::PlayerHitCD>();
}

DESCRIBE(DemoDataProperty) {
  type.Inherits<Component>()
      .Fields<&Game::Config>()
      .State<&Game::PlayerHitTime, &Game::HitDistance, &Game::RollSpeed, &Game::RunSpeed, &Game::PlayerPerShootTime,
             &Game::RemoteAIPatrolSpeed, &Game::AIPerMaxMoveDistance, &Game::AIPoundDistance, &Game::AIPoundSpeed,
             &Game::RollSensitivity, &Game::AIHitTime, &Game::AIHitDistance, &Game::RollJoyDistance,
             &Game::AIAttackLineTime, &Game::PlayerHitCD>();
}
