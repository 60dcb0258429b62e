#include "battle/buffs/catalogue/Catalogue.h"

#include "battle/flow/queries/BattleQueries.h"
#include "battle/weapons/ShooterSystem.h"
#include "data/config/StaticDataUtils.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/time/CoroutineSystem.h"

using namespace engine;
using GameHelper::Player;

namespace {

constexpr float WaveSeconds = 2;

}  // namespace

const EffectConfig& Catalogue::Effects() { return *StaticDataUtils::Instance()->EffectConfigData; }

void Catalogue::Run(Holdings& held, Routine routine) {
  held.Keep(CoroutineSystem::Instance()->Creat(std::move(routine), nullptr));
}

Ref<SceneObject> Catalogue::ObjectOf(BuffShooter slot) { return Player()->buffShooters.at(static_cast<size_t>(slot)); }

ShooterSystem& Catalogue::EmitterOf(BuffShooter slot) { return *ObjectOf(slot)->GetComponent<ShooterSystem>(); }

void Catalogue::Fire(ShooterSystem& emitter) {
  emitter.FireShut();
  emitter.FireBegin(Player()->ID, Buff::AttackType);
}

int Catalogue::ShareOfAttack(float factor) { return FloorToInt(Player()->BattleProperty.Atk() * factor); }

void Catalogue::Heal(float factor) { Player()->SetHP(Player()->HP() + Player()->MaxHp() * factor); }

void Catalogue::Protect(float seconds) {
  if (seconds <= 0) return;
  PlayerActor& player = *Player();
  player.InvincibleTime = std::max(player.InvincibleTime, seconds);
  player.SetInvincibleState(player.InvincibleTime);
  player.invincible = true;  // the setter would show a second shield
}

std::vector<Ref<Actor>> Catalogue::Repel(float radius, float forceFactor) {
  const Vector3 center = Player()->GetTransform().Position();
  const float force = Player()->MainWeapon()->Property.repelForce * forceFactor;
  EffectSystem::Instance()
      .PlayFromPrefab(Effects().quickDeliveryEffect, nullptr, WaveSeconds)
      ->GetTransform()
      .SetPosition(center);

  std::vector<Ref<Actor>> reached;
  for (const Ref<Actor>& enemy : GameHelper::ActiveEnemies()) {
    const Vector3 away = (enemy->GetTransform().Position() - center).WithY(0);
    if (away.SqrMagnitude() >= radius * radius) continue;
    enemy->OnHitReAction(away.Normalized(), force);
    reached.push_back(enemy);
  }
  return reached;
}

void DashBuff::React(const PlayerChangeBehaviorEvent& event) {
  const bool wasDashing = std::exchange(isDashing_, event.ToBehaviorState == PlayerBehaviorState::Roll);
  if (isDashing_) {
    OnDashStart();
  } else if (wasDashing) {
    OnDashEnd();
  }
}

void WoundBuff::OnAdd() {
  React({Player()->HP(), Player()->MaxHp()});
  ListeningBuff::OnAdd();
}

void WoundBuff::React(const PlayerHPChangeEvent& event) {
  Give(bonus_.Begin(), event.curMaxHp > 0 ? 1 - event.curHp / event.curMaxHp : 0);
}
