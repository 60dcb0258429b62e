#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/scene/Component.h"
#include "framework/core/Holdings.h"

class Actor;

// What befalls the actors under fire, as far as it can be seen from outside.
class Tally {
 public:
  struct Victim {
    engine::Ref<::Actor> Actor;
    engine::Vector3 Start;
    float Shield = 0, Hp = 0;  // at the last look
    int Hits = 0;
    bool HasFlashed = false, HasDied = false;
    float Push = 0, ShieldLost = 0, HpLost = 0;
  };

  // Without a `kind`, every hit counts.
  Tally(const std::vector<engine::Ref<Actor>>& actors, std::optional<AttackType> kind);

  // Once a frame.
  void Look();
  // The sums over all victims; the push is the longest.
  Victim Total() const;
  int Deaths() const;
  int Untouched() const;
  // How many were untouched when the first one died.
  int Spared() const { return spared_.value_or(Untouched()); }
  std::string ToString() const;

 private:
  std::vector<Victim> victims_;
  std::optional<int> spared_;
  Holdings held_;
};
