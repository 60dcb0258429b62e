#pragma once
#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"

// Brings the game up, offline: the event pump, the sound and the configuration assets, the design tables, the
// catalogue of parts, and the player's record with the models of progress. The scripts are not started. A step that
// fails is logged by its name, and those after it do not run.
class GameStart : public engine::Component {
 public:
  // Whether all steps succeeded. Not valid before the component has started.
  const engine::Task<bool>& Outcome() const { return outcome_; }

 protected:
  void OnStart() override;

 private:
  engine::Task<bool> outcome_;

  DESCRIBED(GameStart)
};
