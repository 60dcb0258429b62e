#include "battle/weapons/skills/EmitterSkills.h"

#include "battle/flow/queries/BattleQueries.h"
#include "battle/objects/parts/Turning.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/bullets/Bullet.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "battle/weapons/skills/Casting.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/extensions/Transforms.h"

using namespace engine;

void FullFireSkill::OnWake() { shooter = Casting::WeaponSystemOf(*this).As<ShooterSystem>(); }

void FullFireSkill::OnSkill(Ref<SceneObject> target) {
  if (!target) return;
  const Vector3 start = shooter->GetTransform().Position().WithY(firstBulletHeight);
  SceneObject& carrier = *Casting::Launch(firstBulletPrefab, start, *target);
  carrier.GetComponentInChildren<RotateBySelf>()->Init(rotateSpeed);
  for (const Ref<ShooterSystem>& emitter : carrier.GetComponentsInChildren<ShooterSystem>()) {
    Casting::FireLike(*shooter, *emitter, shooter->Damage, GetAttackType());
  }

  carrier.GetComponent<BulletHit>()->ReflexCount = 999;
  Bullet& bullet = *Casting::FlyAsSkillBullet(carrier, firstBulletSpeed, GetAttackType());
  bullet.LifeTime = lifeTime;
  bullet.AutoRecycle(carrier.GetTransform().LocalScale());
}

void BigDanmu::OnWake() { _shooter = Casting::WeaponSystemOf(*this).As<ShooterSystem>(); }

void BigDanmu::OnSkill(Ref<SceneObject> target) {
  if (!target) return;
  GameHelper::PlayerToTarget(target);
  shooter->GetTransform().SetForward(ExtensionMethods::GetOffsetXZ(GetTransform(), target->GetTransform()));
  shooter->SetTarget(target);
  SetProp();
  Casting::PlayAtMuzzle(StaticDataUtils::Instance()->EffectConfigData->bigDanmuSkillEffect);
}

void BigDanmu::SetProp() {
  const int damage = RoundHalfEven(damageFactor * static_cast<float>(_shooter->Damage));
  Casting::FireLike(*_shooter, *shooter, damage, GetAttackType());
}

DESCRIBE(FullFireSkill) {
  using S = FullFireSkill;
  type.Inherits<ActiveSkill>()
      .Fields<&S::firstBulletPrefab, &S::lifeTime, &S::firstBulletHeight, &S::firstBulletSpeed, &S::rotateSpeed>()
      .State<&S::shooter>();
}

DESCRIBE(BigDanmu) {
  using S = BigDanmu;
  type.Inherits<PowerSkill>().Fields<&S::shooter, &S::damageFactor>().State<&S::_shooter>().Methods<&S::SetProp>();
}
