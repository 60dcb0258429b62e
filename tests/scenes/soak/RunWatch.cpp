/*
 * Reads the numbers of the player and the enemies and mixes the bits of each into a running digest
 * before testing it. Look takes the player, the enemies, then dash points, SP and the game's
 * properties; LookAt reads a single actor. The digest depends on the order of the readings, so
 * adding, dropping or moving one changes it for every run. The first bad number ends the look with
 * an exception.
 */
#include "RunWatch.h"

#include <bit>

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/physics/RigidBody.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace {

constexpr float FarOutside = 100;

[[noreturn]] void Refuse(const std::string& whose, const std::string& what, float number) {
  throw std::runtime_error(Format("{0} has the {1} {2}", whose, what, number));
}

}  // namespace

// Shots and effects need no look: a transform refuses what is not finite with an error.
void RunWatch::Look() {
  const Ref<PlayerActor> player = GameHelper::Player();
  // Without a player nothing is read, and the digest stays as it was.
  if (!player) return;
  LookAt(*player);
  for (const auto& [id, enemy] : BattleUtils::ActorMgr->MapIDtoEnemyActor) {
    if (enemy) LookAt(*enemy);
  }
  if (!Note(player->RollPoint())) Refuse("the player", "dash points", player->RollPoint());
  if (!Note(player->SpCtrl->CurSp())) Refuse("the player", "SP", player->SpCtrl->CurSp());
  for (const auto& [type, property] : GamePropSystem::MapPropTypeToData) {
    if (!Note(property->Value())) Refuse("the player", ToString(type), property->Value());
  }
}

void RunWatch::LookAt(Actor& actor) {
  // A copy, since the first to ask for attack or speed fixes their bases.
  BattleActorProperty stats = actor.BattleProperty;
  const Vector3 place = actor.GetTransform().Position();
  const Ref<RigidBody> body = actor.GetComponent<RigidBody>();
  const std::pair<const char*, float> numbers[] = {{"x", place.x},
                                                   {"y", place.y},
                                                   {"z", place.z},
                                                   {"velocity", body ? body->Velocity().Magnitude() : 0},
                                                   {"HP", stats.HP},
                                                   {"greatest HP", actor.Property.MaxHP},
                                                   {"shield", actor.ShieldValue()},
                                                   {"attack", stats.Atk()},
                                                   {"attack rate", stats.AtkRate},
                                                   {"speed", stats.MoveSpeed()}};
  for (const auto& [what, number] : numbers) {
    if (!Note(number)) Refuse(actor.Owner().Name(), what, number);
  }
  // This comes after the loop, since a NaN compares as not greater and would slip through here.
  if (place.Magnitude() > FarOutside) Refuse(actor.Owner().Name(), "distance from the room", place.Magnitude());
}

// Whether it is finite.
bool RunWatch::Note(float number) {
  // The bits count, not the value, so 0 and -0 give different digests. The product wraps at 64
  // bits, and multiplying after each number makes their order matter.
  digest_ = (digest_ ^ std::bit_cast<uint32_t>(number)) * 0x100000001b3;
  return std::isfinite(number);
}
