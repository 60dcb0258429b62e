/*
 * Keeps a running amount of shake, shakeValue, and turns it into noise on the virtual camera's
 * position. Events raise the amount through SVAdd, which holds it in 0..1. After each camera stage
 * UpdateData derives shakeDegree from it and lets it decay, and after the Body stage GetOffset
 * scales the noise by that degree. The player's setting comes in through SetShakeOffset and
 * decides the reach, the curve and the speed of the decay together.
 */
#include "battle/flow/camera/CameraShake.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/game/account/PlayerPrefsMgr.h"

using namespace engine;

namespace {

constexpr const char* SettingKey = "CameraShakeValue";
constexpr float StoredScale = 10;  // the stored setting is a tenth of the real one
constexpr float FrozenTimeScale = 0.1f;
constexpr float VerticalShare = 0.2f;
constexpr int NoiseRows = 256;

}  // namespace

void CameraShake::OnStart() {
  held_.Listen(On<&CameraShake::OnDamage>(this));
  held_.Listen<AIActorDeadEvent>([this](const AIActorDeadEvent&) { SVAdd(enemyDeadValue); });
  held_.Listen<CameraShakeEvent>([this](const CameraShakeEvent& event) { SVAdd(event.ShakeValue); });
  held_.Listen(On<&CameraShake::SetShakeOffset>(this));
  InitOffset();
}

void CameraShake::SetShakeDegreeFromPlayerSetting(float setting) {
  playerSetting_ = setting > 0 ? setting : LeastSetting;
}

// On the first run the default maxOffset of 3 is stored as 0.3, and reading it back gives 3 again.
// SetShakeOffset then also sets stability to 1.5 and the decay divisor to 3. A stored text that is
// not a number leaves the fields as they were.
void CameraShake::InitOffset() {
  if (PlayerPrefsMgr::GetString(SettingKey).empty())
    PlayerPrefsMgr::SetString(SettingKey, ToString(maxOffset / StoredScale));
  if (const auto setting = TryParse<float>(PlayerPrefsMgr::GetString(SettingKey)))
    SetShakeOffset(UpdateCameraShakeEvent(*setting * StoredScale));
}

void CameraShake::SetShakeOffset(const UpdateCameraShakeEvent& event) {
  if (!std::isfinite(event.shake)) return;
  // At a setting of 0 stability is 0 too, so ValueToDegree gives 1, but GetOffset still yields
  // nothing because it multiplies by maxOffset.
  maxOffset = std::max(event.shake, 0.0f);
  stability = maxOffset * 0.5f;
  SetShakeDegreeFromPlayerSetting(event.shake);
}

void CameraShake::OnDamage(const DamageEvent& event) {
  const Ref<Actor> hurt = event.bPlayer ? GameHelper::Player() : event.Actor;
  if (!hurt || hurt->Property.MaxHP <= 0) return;
  // A hit for 25 of 100 HP adds 0.25 * 2 + 0.2 = 0.7 for the player, but only 0.25 * 0.2 = 0.05
  // for an enemy.
  const float share = static_cast<float>(event.Damage) / hurt->Property.MaxHP;
  SVAdd(event.bPlayer ? share * playerTakesDamageCoefficient + playerTakesDamageValue
                      : share * enemyTakesDamageCoefficient);
}

void CameraShake::SVAdd(float amount) {
  // A NaN would carry over into the sums that follow, so amounts that are not finite are dropped.
  if (std::isfinite(amount)) shakeValue = Clamp01(shakeValue + amount);
}

void CameraShake::AfterStage(CameraStage stage, CameraState& state) {
  // While time is almost stopped nothing decays and no offset is added; the amount waits until
  // time runs again.
  if (Time::Scale() <= FrozenTimeScale) return;
  UpdateData();
  if (stage == CameraStage::Body && bActive) state.PositionCorrection += GetOffset();
}

// The timer goes by the degree of the previous step and starts over once that was 0. The degree is
// taken before the decay, so a fresh hit shows at its full strength. With a setting of 3 one step
// takes off 0.16 * Delta; a higher setting makes the shake last longer.
void CameraShake::UpdateData() {
  timer = shakeDegree > 0 ? timer + Time::Delta() : 0;
  shakeDegree = ValueToDegree(shakeValue);
  shakeValue = Clamp01(shakeValue - 3 * SVUnderSpeed * Time::Delta() / playerSetting_);
}

float CameraShake::ValueToDegree(float value) const { return std::pow(Clamp01(value), stability); }

Vector3 CameraShake::GetOffset() const {
  return Vector3{GetPerlinRandom(), GetPerlinRandom() * VerticalShare, GetPerlinRandom()} * (maxOffset * shakeDegree);
}

Quaternion CameraShake::GetAngle() const {
  const auto part = [this] { return maxAngle * shakeDegree * GetPerlinRandom(); };
  return {part(), part(), part(), part()};
}

// Drawn aside, so that a battle's luck does not depend on how often it is drawn.
float CameraShake::GetPerlinRandom() const {
  // Each call picks a row of its own, so the axes move independently of each other although they
  // share the timer.
  return (PerlinNoise(static_cast<float>(Random::Aside().Range(0, NoiseRows)), timer) - 0.5f) * 2;
}

DESCRIBE(CameraShake) {
  using T = CameraShake;
  type.Inherits<CameraExtension>()
      .Fields<&T::bActive, &T::shakeValue, &T::shakeDegree, &T::SVUnderSpeed, &T::maxOffset, &T::maxAngle,
              &T::stability, &T::playerTakesDamageCoefficient, &T::playerTakesDamageValue,
              &T::enemyTakesDamageCoefficient, &T::enemyDeadValue, &T::timer>()
      .Property<&T::shakeDegreeFromPlayerSetting, &T::SetShakeDegreeFromPlayerSetting>()
      .Methods<&T::SVAdd, &T::SetShakeOffset, &T::InitOffset, &T::UpdateData, &T::GetOffset, &T::GetAngle,
               &T::ValueToDegree, &T::GetPerlinRandom>();
}
