#pragma once
#include "battle/core/HitContract.h"
#include "engine/scene/Component.h"

// A hazard with a trigger: part of a room, or left there by a bullet, a buff or a script. TrapSystem closes all of them
// when the room is won.
class Trap : public engine::Component {
 public:
  // A Loop goes on and off.
  DESCRIBED_ENUM(Type, Loop, Stay);
  // OnStay is called only while it is Triggerable.
  DESCRIBED_ENUM(State, Triggerable, DeTriggerable);

  bool interactable = true;
  Type type = Type::Loop;
  DamageTagList damageTags;
  std::vector<ObjectType> TargetTypes{ObjectType::Player};
  State state = State::DeTriggerable;
  std::string DmgName;

  AttackType attackType() const { return AttackType::Constructor; }
  void SetTargetTypes(std::vector<ObjectType> types) { TargetTypes = std::move(types); }

  // For one that is made during the fight. Each kind takes what it has use for.
  virtual void Init(float /*damage*/, float /*range*/, float /*lifeTime*/) {}
  virtual void OnAdd() { interactable = true; }
  virtual void OnClose() { interactable = false; }

  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerStay(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 protected:
  // The name of a room's own traps in the statistics.
  static inline const std::string RoomTrapDamage = "陷阱伤害";

  // That monster row's attack in this room.
  static float LevelDamage(int monsterId);

  void OnStart() override;
  // The contacts of its targets.
  virtual void OnEnter(engine::Collider&) {}
  virtual void OnStay(engine::Collider&) {}
  virtual void OnExit(engine::Collider&) {}

  // Hurts whatever takes direct damage at, above or below the collider; false when nothing does.
  bool Hurt(engine::Collider& touched, float damage, const DamageTagList& tags, int sourceId, const std::string& name);
  void CloseAfter(float seconds);

 private:
  bool ReactsTo(const engine::Collider& other) const;

  DESCRIBED(Trap)
};
