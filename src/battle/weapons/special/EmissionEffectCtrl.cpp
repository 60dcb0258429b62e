/*
 * Turns a pooled effect into a beam that damages the player while it is on. FireBegin fetches the
 * effect once, centres it on this object and turns it the same way; OnFrame casts along it and
 * passes the owner's attack value to the player; FireShut only hides it, so the next start uses
 * the same instance.
 */
#include "battle/weapons/special/EmissionEffectCtrl.h"

#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "engine/base/types/Describe.h"
#include "framework/game/pool/ObjectPool.h"

using namespace engine;

void EmissionEffectCtrl::FireBegin(int, AttackType) {
  if (!Ins) Ins = ObjectPool::Instance().GetObj(Prefab, GetTransform());
  Ins->SetActive(true);
  Ins->GetTransform().SetLocalPosition(Vector3::Zero);
  Ins->GetTransform().SetForward(GetTransform().Forward());
  Enable = true;
}

void EmissionEffectCtrl::FireShut() {
  if (Ins) Ins->SetActive(false);
  Enable = false;
}

Ref<AIActor> EmissionEffectCtrl::GetAIActor() const { return GetComponentInParent<AIActor>(); }

void EmissionEffectCtrl::OnFrame() {
  if (!Enable || !Ins || !GameHelper::Player()) return;
  const Ray ray{Ins->GetTransform().Position(), Ins->GetTransform().Forward()};
  const LayerMask layers = GameHelper::LayersOf(std::array{ObjectType::Player});
  for (const RaycastHit& hit : GameHelper::RaycastAll(ray, false, With, 3, Physics::Unlimited, layers)) {
    if (!GameHelper::HitPlayer(hit)) continue;
    // The attack value and the ID come from the AIActor found through the parents, so this
    // component must hang under one.
    AIActor& monster = *GetAIActor();
    GameHelper::Player()->DirectDamage(monster.BattleProperty.Atk(), {}, monster.ID, AttackType::Other, DmgName);
  }
}

DESCRIBE(EmissionEffectCtrl) {
  using E = EmissionEffectCtrl;
  type.Inherits<FireBase>()
      .Implements<IRepelForce>()
      .Fields<&E::Prefab, &E::With, &E::RepelForce, &E::DmgName>()
      .State<&E::Enable, &E::Ins>()
      .Property<&E::GetAIActor>("AIActor");
}
