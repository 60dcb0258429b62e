#pragma once
#include "battle/weapons/Weapon.h"
#include "data/player/ActorPart.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/physics/Physics.h"
#include "support/BattleTest.h"

// The empty room, with a weapon of the test's choice that fires only when the test says so.
class ArmedTest : public BattleRunTest {
 protected:
  static constexpr int Rifle = 100001, Laser = 100002, Cannon = 100003, Flamer = 100004;
  static constexpr float FullHp = 100000;

  void EnterWith(int weaponId) {
    Player().EquipPart(weaponId);
    Enter();
  }
  void Enter() {
    EnterEmptyRoom();
    if (Mecha().BehaviorTree) Mecha().BehaviorTree->SetEnabled(false);
  }

  static Weapon& Gun() { return *Mecha().MainWeapon(); }
  // A monster that no test kills by accident.
  static engine::Ref<AIActor> Dummy(engine::Vector3 position) {
    const engine::Ref<AIActor> dummy = PlaceMonster(position);
    dummy->Property.MaxHP = dummy->BattleProperty.HP = FullHp;
    return dummy;
  }
  static float Loss(engine::Ref<AIActor> dummy) { return FullHp - dummy->BattleProperty.HP; }
  // The active objects of that name.
  static int CountOf(std::string_view name) {
    return static_cast<int>(std::ranges::count_if(engine::Scenes::FindAll<engine::Transform>(),
                                                  [&](const auto& found) { return found->Owner().Name() == name; }));
  }
};
