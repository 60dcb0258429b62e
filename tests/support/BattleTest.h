#pragma once
#include "app/StartedGameTest.h"
#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/PTBattleMgr.h"

struct UIUpdateEvent;
enum class UIEventType : int32_t;

// Does at once what a battle needs of the scripts: the loading view, the experience bar, and a pick of the first buff
// of every offer.
class StandInBattleScripts {
 public:
  StandInBattleScripts();

  bool TakesOffers = true;  // otherwise they stay open
  int Offers = 0;
  std::vector<engine::Shared<Internet::Data::BattleEnd>> Reports;  // between the rooms, and the result
  engine::Shared<Internet::Data::BattleEnd> Result;

  void Pick(UIEventType offer);

 private:
  void CloseCurtain();
  void OnScreenUpdate(const UIUpdateEvent& update);
  void ShowExperience();

  Holdings held_;
  bool isExperienceDue_ = false;
  bool isCleared_ = false;
};

// The started game, offline, ready to load the shipped battle scene. The monsters keep their rows of the table, but are
// dummies without a tree, which stand still.
class BattleRunTest : public StartedGameTest {
 protected:
  static constexpr int Crawler = 10001, Guard = 20001, Warden = 30001, Terminal = 40001;

  void SetUp() override;
  void TearDown() override { Scripts.reset(); }

  // The scene's objects have woken, and its machine has not begun.
  void LoadBattle(int chapterId = 1101);
  // The same, and on to the fight of the first room.
  void StartBattle(int chapterId = 1101);
  // Makes every room of chapter 1101 this one, on a bare floor. The waves are written like the table's cells.
  void UseRoom(const std::string& times, const std::string& monsters, const std::string& positions);
  // What a BattleTest begins with.
  void EnterEmptyRoom();
  // Gives the monsters their shipped templates back.
  void UseShippedMonsters();

  // Runs frames until `done`; false after that many seconds. The navigation mesh is never late.
  [[nodiscard]] static bool PlayUntil(const std::function<bool()>& done, float seconds = 10);
  [[nodiscard]] static bool PlayUntilState(const std::string& state, float seconds = 10);

  static PTBattleMgr& Battle() { return *BattleUtils::BattleMgr; }
  static PTBattleActorMgr& Actors() { return *BattleUtils::ActorMgr; }
  static PlayerActor& Mecha() { return *Actors().PlayerActor; }

  // Rays see both at once. The monster is a summon, which faces the player.
  static void PlacePlayer(engine::Vector3 position);
  static engine::Ref<AIActor> PlaceMonster(engine::Vector3 position, int resId = Crawler);
  // One of a template of the test's own, which is the crawler's from now on. `yaml` is the prefab's text.
  static engine::Ref<AIActor> PlaceMonster(engine::Vector3 position, const std::string& yaml);

  std::optional<StandInBattleScripts> Scripts;
  // These two are set before the battle is loaded.
  bool MechaActs = false;           // whether its tree starts, so that it shoots by itself
  bool UsesShippedScripts = false;  // in place of the stand-in

 private:
  engine::Dictionary<int, engine::Ref<engine::SceneObject>> shippedMonsters_;
};

// The player at (0, 0, 2.5) in the fight of an empty room, 11 wide and 22 long, with walls and a navigation mesh. The
// room does not count as clear while Actors().IsWait is set, as it is at first.
class BattleTest : public BattleRunTest {
 protected:
  void SetUp() override;
};
