/*
 * Filters the engine's trigger contacts by interactable and by target type, and hands what is left
 * to OnEnter, OnStay and OnExit, which the kinds override. A kind deals its damage through Hurt
 * and can end itself through CloseAfter.
 */
#include "battle/objects/traps/Trap.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;

// The share is in percent and the result is rounded down: an attack of 25 at 130 percent gives
// 32.5, so 32.
float Trap::LevelDamage(int monsterId) {
  const float attack = ChapterSystem::MapMonsterIdToData.At(monsterId).atk;
  const auto room = ChapterSystem::Instance().GetCurrentChapterLevelOrderData(BattleUtils::BattleMgr->CurRoundNum);
  return std::floor(attack * static_cast<float>(room.monsterAtkPercent) * 0.01f);
}

void Trap::OnStart() { Owner().SetLayer(Layers::IndexOf("Bullets")); }

bool Trap::ReactsTo(const Collider& other) const {
  return interactable && std::ranges::count(TargetTypes, ExtensionMethods::GetTagType(other.Owner())) > 0;
}

void Trap::OnTriggerEnter(Collider& other) {
  if (ReactsTo(other)) OnEnter(other);
}

void Trap::OnTriggerStay(Collider& other) {
  if (state == State::Triggerable && ReactsTo(other)) OnStay(other);
}

// OnClose clears interactable, so whoever leaves after that gets no OnExit. A kind that holds
// something for the actors inside must let go of it in its own OnClose.
void Trap::OnTriggerExit(Collider& other) {
  if (ReactsTo(other)) OnExit(other);
}

// Each object of the hierarchy that takes direct damage gets the full amount; it is not shared
// out.
bool Trap::Hurt(Collider& touched, float damage, const DamageTagList& tags, int sourceId, const std::string& name) {
  bool hasHurt = false;
  for (const Ref<SceneObject>& object : ExtensionMethods::GetAllParentsAndChildren(touched.Owner(), true)) {
    const Ref<IDirectDamage> victim = object ? object->GetComponent<IDirectDamage>() : nullptr;
    if (!victim) continue;
    victim->DirectDamage(damage, tags, sourceId, attackType(), name);
    hasHurt = true;
  }
  return hasHurt;
}

// A trap closed by this timer may still be listed in TrapSystem and be closed again there, so
// OnClose must bear a second call.
void Trap::CloseAfter(float seconds) { GameHelper::Wait(seconds, On<&Trap::OnClose>(this)); }

DESCRIBE(Trap) {
  type.Inherits<Component>()
      .Fields<&Trap::interactable, &Trap::type, &Trap::damageTags, &Trap::TargetTypes, &Trap::state>()
      .State<&Trap::DmgName>()
      .Properties<&Trap::attackType>()
      .Methods<&Trap::SetTargetTypes, &Trap::Init, &Trap::OnAdd, &Trap::OnClose>();
}
