/*
 * Slows the actors within its reach by a buff, and takes the buff away when they leave or the trap
 * closes. MapIDToTempSpeedDown records whom this trap has slowed, so that adding and removing stay
 * paired. After either change the actor's navigation agent is given the new speed.
 */
#include "battle/objects/traps/SlowDownTrap.h"

#include "battle/actors/Actor.h"
#include "battle/actors/ActorOperations.h"
#include "engine/base/types/Describe.h"
#include "engine/navigation/NavAgent.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "engine/scene/Scenes.h"
#include "framework/game/extensions/Hierarchy.h"

using namespace engine;

namespace {

constexpr int SlowBuff = 60003;
const std::string SlowBuffName = "TrapSlowDown";

// The actor may sit above or below the object that carries the collider, so the whole family is
// searched. One actor can turn up again through another of its colliders, which the callers have
// to allow for.
std::vector<Ref<Actor>> ActorsOf(const Collider& collider) {
  std::vector<Ref<Actor>> actors;
  for (const Ref<SceneObject>& object : ExtensionMethods::GetAllParentsAndChildren(collider.Owner(), true)) {
    if (const Ref<Actor> actor = object->GetComponent<Actor>()) actors.push_back(actor);
  }
  return actors;
}

// The agent holds a speed of its own, which has to be set again after each change of buff.
void UpdateAgentSpeed(Actor& actor) {
  if (const Ref<NavAgent> agent = actor.GetComponent<NavAgent>()) agent->Speed = actor.BattleProperty.MoveSpeed();
}

}  // namespace

void SlowDownTrap::Init(float, float range, float) {
  if (const Ref<SphereCollider> reach = GetComponent<SphereCollider>()) reach->SetRadius(range);
}

void SlowDownTrap::OnEnter(Collider& other) {
  for (const Ref<Actor>& actor : ActorsOf(other)) {
    // An actor that is already recorded is skipped, so a second collider of the same body does not
    // add the buff again.
    if (!MapIDToTempSpeedDown.TryAdd(actor->ID, SlowBuff)) continue;
    ExtensionMethods::AddActorBuff(actor, SlowBuff, SlowBuffName, 0, false, 1, {slowDownPercent});
    UpdateAgentSpeed(*actor);
  }
}

void SlowDownTrap::OnExit(Collider& other) {
  for (const Ref<Actor>& actor : ActorsOf(other)) Release(*actor);
}

void SlowDownTrap::Release(Actor& actor) {
  // Actors that this trap has not slowed end here, which is why OnClose may pass in every actor it
  // finds.
  if (!MapIDToTempSpeedDown.Remove(actor.ID)) return;
  ExtensionMethods::RemoveActorOneBuff(actor, SlowBuffName);
  UpdateAgentSpeed(actor);
}

void SlowDownTrap::OnClose() {
  Trap::OnClose();
  if (!MapIDToTempSpeedDown.empty()) {
    // The record holds only IDs, so the actors have to be looked up in the scene. Inactive ones
    // are included because they may still carry the buff.
    for (const Ref<Actor>& actor : Scenes::FindAll<Actor>(Inactive::Include)) Release(*actor);
    // Drops the IDs of actors that the search did not find.
    MapIDToTempSpeedDown.Clear();
  }
  Owner().SetActive(false);
}

DESCRIBE(SlowDownTrap) {
  type.Inherits<Trap>().Fields<&SlowDownTrap::slowDownPercent>().State<&SlowDownTrap::MapIDToTempSpeedDown>();
}
