#include "battle/weapons/special/DeceitfulThunder.h"

#include "battle/actors/Actor.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "data/config/StaticDataUtils.h"
#include "data/helpers/ConfiguredEffects.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Tags.h"

using namespace engine;

void DeceitfulThunder::OnWake() { trigger = GetComponent<CapsuleCollider>(); }

void DeceitfulThunder::OnEnable() { trigger->SetEnabled(false); }

void DeceitfulThunder::Init(int masterId) {
  trigger->SetTrigger(true);
  trigger->SetEnabled(true);
  isOnWarning = false;
  Summoned::Init(masterId);
  if (const Ref<Actor> master = GameHelper::GetActiveActorByID(masterId)) {
    Damage = master->BattleProperty.Atk() * atkDamageFactor;
  }
}

void DeceitfulThunder::OnTriggerEnter(Collider& other) {
  if (std::ranges::count(triggerTypes, ExtensionMethods::GetTagType(other.Owner()))) TriggerAction(nullptr);
}

void DeceitfulThunder::TriggerAction(Callback<> onEnd) {
  if (!std::exchange(isOnWarning, true)) StartRoutine(Strike(std::move(onEnd)));
}

Routine DeceitfulThunder::Strike(Callback<> onEnd) {
  GameHelper::PlayMoveCircleEffect(GetTransform().Position(), range, preTime);
  co_await Seconds(preTime);

  const Vector3 point = GetTransform().Position().WithY(0.2f);
  const Ref<SceneObject> bloom = StaticDataUtils::Instance()->EffectConfigData->AIBloomEffect;
  EffectSystem::Instance().PlayFromPrefab(bloom, nullptr, 3)->GetTransform().SetPosition(point);
  GameHelper::RangeDamage(damageTypes, range, Damage, point, MasterId, {}, AttackType::NormalAttack, "");
  Summoned::TriggerAction(onEnd);
  OnRemove();
}

DESCRIBE(DeceitfulThunder) {
  using T = DeceitfulThunder;
  type.Inherits<Summoned>()
      .Fields<&T::range, &T::preTime, &T::atkDamageFactor, &T::triggerTypes, &T::damageTypes, &T::Damage>()
      .State<&T::trigger, &T::isOnWarning>();
}
