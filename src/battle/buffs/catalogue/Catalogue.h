#pragma once
// What the buffs of all families share. Each is one small class, which scripts make by its id:
//
//   class Maneuverability : public Stacking<2001, &CommonBuff::maneuverability> {
//     void Apply(Holdings& held) override { Boosts::MoveSpeed(held, Tuning().speedAddFactor); }
//     DESCRIBED(Maneuverability)
//   };
//   DESCRIBE(Maneuverability) {}
//
// A buff that is to be offered also needs its rows in the tables "abilities_*".
#include "battle/actors/PlayerActor.h"
#include "battle/buffs/Boosts.h"
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffConfig.h"
#include "battle/buffs/catalogue/WeaponBoosts.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"

class EffectConfig;
class ShooterSystem;

// The entries of the player's buffShooters. The ray device is a template; the others are the player's children.
enum class BuffShooter { Fireworks, Missiles, Fragments, RayDevice, Bomblets };

namespace Catalogue {

inline constexpr int NoId = -1;

const EffectConfig& Effects();
// In game time, until `held` lets go or the battle is cleared.
void Run(Holdings& held, engine::Routine routine);

// These need a player.
engine::Ref<engine::SceneObject> ObjectOf(BuffShooter slot);
ShooterSystem& EmitterOf(BuffShooter slot);
// Cuts a volley that is under way short.
void Fire(ShooterSystem& emitter);
// That share of its attack, rounded down.
int ShareOfAttack(float factor);
// By that share of its maximum HP.
void Heal(float factor);
// Shows the shield, and turns hits away for as long.
void Protect(float seconds);
// A wave that knocks back the enemies nearer than `radius`, by a multiple of the weapon's force. Gives those.
std::vector<engine::Ref<Actor>> Repel(float radius, float forceFactor);

}  // namespace Catalogue

// Gives a class its id, and `Entry`, its member of a category of BuffConfig.
template <class Base, int Id, auto Entry = nullptr>
class Listed : public Base {
 public:
  static auto& Tuning() { return TuningIn(Entry); }

  template <class T>
  static void DescribeInherited(engine::TypeBuilder<T>& type) {
    using Standing = std::conditional_t<std::derived_from<Base, StandingBuff>, StandingBuff, Buff>;
    type.template Inherits<std::conditional_t<std::derived_from<Base, StackingBuff>, StackingBuff, Standing>>();
    if constexpr (Id != Catalogue::NoId) type.Attribute(BuffInfoAttribute{Id});
    if constexpr (!std::is_null_pointer_v<decltype(Entry)>) type.template Property<&Tuning>("_config");
  }

 private:
  template <class Record, class Category>
  static Record& TuningIn(Record Category::*entry) {
    BuffConfig& all = Buff::Config();
    const auto categories =
        std::tie(all.commonBuff, all.sprintBuff, all.rifleBuff, all.emissionBuff, all.artilleryBuff, all.obsoleteBuff);
    return std::get<Category&>(categories).*entry;
  }
};

template <int Id, auto Entry = nullptr>
using Instant = Listed<Buff, Id, Entry>;
template <int Id, auto Entry = nullptr>
using Stacking = Listed<StackingBuff, Id, Entry>;
template <int Id, auto Entry = nullptr>
using Standing = Listed<StandingBuff, Id, Entry>;

// Hears the events of one class while it is held and there is a player.
template <class Event>
class ListeningBuff : public StandingBuff {
 public:
  void OnAdd() override { held_.Listen(engine::On<&ListeningBuff::Hear>(this)); }

 protected:
  virtual void React(const Event& event) = 0;

 private:
  void Hear(const Event& event) {
    if (Player()) React(event);
  }
};

template <class Event, int Id, auto Entry = nullptr>
using Listening = Listed<ListeningBuff<Event>, Id, Entry>;

// Follows the player's dashes. It misses the end of one during which it was added.
class DashBuff : public ListeningBuff<PlayerChangeBehaviorEvent> {
 protected:
  virtual void OnDashStart() {}
  virtual void OnDashEnd() {}

 private:
  void React(const PlayerChangeBehaviorEvent& event) final;

  bool isDashing_ = false;
};

template <int Id, auto Entry>
using Dashing = Listed<DashBuff, Id, Entry>;

// Gives a bonus by the share of its HP that the player lacks, anew at every change.
class WoundBuff : public ListeningBuff<PlayerHPChangeEvent> {
 public:
  void OnAdd() override;

 protected:
  virtual void Give(Holdings& held, float missing) = 0;

 private:
  void React(const PlayerHPChangeEvent& event) final;
};
