#pragma once
// What the states of the battle's machine do, in the order in which the scene's graph must run them.
#include "engine/base/Dictionary.h"
#include "engine/machine/StateAction.h"
#include "framework/core/Holdings.h"
#include "game/progress/chapters/BattleStats.h"

struct FSMBattleLoadAniStateChangeEvent;

// A step on the way into a room, or out of it. When one fails the run is abandoned, as nothing else would lead on.
class BattleStep : public engine::StateAction {
 protected:
  virtual void Run() = 0;

  Holdings held_;  // until the state is left

 private:
  void OnEnter() final;
  void OnExit() final { held_.Release(); }

  DESCRIBED(BattleStep)
};

// Waits until the scripts' loading view covers the screen. The first time it then sends GAMESTART.
class FSMLevelLoadBeginAction : public BattleStep {
  void Run() override;
  void OnLoadingView(const FSMBattleLoadAniStateChangeEvent& change);

  DESCRIBED(FSMLevelLoadBeginAction)
};

class FSMBattleStart : public BattleStep {
  void Run() override;

  DESCRIBED(FSMBattleStart)
};

// Online the server's answer builds the map, and sends FINISHED.
class FSMGenMap : public BattleStep {
  void Run() override;

  DESCRIBED(FSMGenMap)
};

class FSMSpawnPlayerAction : public BattleStep {
 public:
  bool bFirstTimeSpawnPlayer = true;

 private:
  void Run() override;

  DESCRIBED(FSMSpawnPlayerAction)
};

// Pauses the game until the level starts, except in a boss dungeon. In the first room it resumes a saved run.
class FSMSpawnAIAction : public BattleStep {
 public:
  bool isFirstLoad = true;

  // Either may be absent.
  static void LoadBattleArchive(const Internet::Data::MapOf<int32_t, int32_t>& buffsOwned, BattleStatMap stats);

 private:
  void Run() override;

  DESCRIBED(FSMSpawnAIAction)
};

// Pre-caches, and waits until the loading view has gone.
class FSMLevelLoadEndAction : public BattleStep {
  void Run() override;

  DESCRIBED(FSMLevelLoadEndAction)
};

class FSMLevelStart : public BattleStep {
 public:
  std::vector<int> bossIdList;

 private:
  void Run() override;

  DESCRIBED(FSMLevelStart)
};

// The growth answers with RoomClearEvent, on which the battle's manager leads on.
class FSMShowGrow : public BattleStep {
  void Run() override;

  DESCRIBED(FSMShowGrow)
};

// Leaves the winner in the last room for a moment of game time, since the end clears it away.
class FSMLastLook : public engine::StateAction {
 public:
  float Seconds = 1;

 private:
  void OnEnter() override { left_ = Seconds; }
  void OnFrame() override;

  float left_ = 0;

  DESCRIBED(FSMLastLook)
};

class FSMBattleEnd : public engine::StateAction {
  void OnEnter() override;

  DESCRIBED(FSMBattleEnd)
};

// Hands the result to the scripts.
class FSMBattleResult : public engine::StateAction {
 public:
  bool bWin = false;
  bool bGiveUp = false;  // for the scripts

 private:
  void OnEnter() override;

  DESCRIBED(FSMBattleResult)
};

// Sends an event to the battle's machine when the player walks into it.
class BattleFSMEventTrigger : public engine::Component {
 public:
  std::string FSMEvent;

  void OnTriggerEnter(engine::Collider& other) override;

  DESCRIBED(BattleFSMEventTrigger)
};
