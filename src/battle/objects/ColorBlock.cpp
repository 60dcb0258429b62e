/*
 * Shows one of several looks on a block, drains its HP each frame and deals its Damage to monsters
 * through the trigger. Drain and hits both go through the base's SetHp, so either can break it.
 * The index drawn at the start is kept, because the breaking animation must play on the look that
 * is visible.
 */
#include "battle/objects/ColorBlock.h"

#include "battle/flow/BattleUtils.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

void ColorBlock::OnStart() {
  // Drawn from the first part's children and used for all parts, so they need equally many
  // children in the same order.
  randomIdx = Random::Range(0, GetTransform().GetChild(0).ChildCount());
  for (const Ref<Transform>& part : GetTransform().Children()) {
    for (int i = 0; i < part->ChildCount(); ++i) part->GetChild(i).Owner().SetActive(i == randomIdx);
  }
}

void ColorBlock::Init(float hpDownFactor, float playerDamageFactor, float aiDamageFactor, DamageTagList tags,
                      ::AttackType attackType) {
  autoHpDownFactor = hpDownFactor;
  damageTags = std::move(tags);
  playerDemageRate = playerDamageFactor;
  enemyDemageRate = aiDamageFactor;
  AttackType = attackType;
  SetEnabled(true);
  // Starts with the wait already over, so the first monster touched is hurt at once.
  sinceHit_ = damageDur;
}

void ColorBlock::OnFrame() {
  if (sinceHit_ < damageDur) sinceHit_ += Time::Delta();
  // With a factor of 0.1 and a MaxHp of 200 it loses 20 HP a second.
  if (autoHpDownFactor > 0 && Hp() >= 0) SetHp(Hp() - autoHpDownFactor * Time::Delta() * MaxHp);
}

void ColorBlock::OnTriggerStay(Collider& other) {
  if (sinceHit_ < damageDur || ExtensionMethods::GetTagType(other.Owner()) != ObjectType::Enemy) return;
  const Ref<IDirectDamage> victim = other.GetTransform().Root().GetComponent<IDirectDamage>();
  if (!victim) return;
  victim->DirectDamage(static_cast<float>(Damage), damageTags, SourceId, AttackType, "");
  if (BattleUtils::LogHits) Log::Info("Color Block Hit Damage！{0}", Damage);
  // One wait serves all monsters in the trigger. Contacts that hurt nobody return earlier and do
  // not restart it.
  sinceHit_ = 0;
}

void ColorBlock::OnDestroyingStart() {
  DestructibleObj::OnDestroyingStart();
  for (const Ref<Transform>& part : GetTransform().Children()) {
    const Ref<ClipPlayer> breaking = part->GetChild(randomIdx).GetComponent<ClipPlayer>();
    if (!breaking) continue;
    breaking->Play();
    Log::Info("彩色色块播放销毁动画！");
  }
}

DESCRIBE(ColorBlock) {
  using T = ColorBlock;
  type.Inherits<DestructibleObj>()
      .Fields<&T::autoHpDownFactor, &T::damageDur, &T::damageTags>()
      .State<&T::SourceId, &T::randomIdx>()
      .Methods<&T::Init>();
}
