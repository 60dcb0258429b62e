#pragma once
// What the tour's steps are made of. An act that cannot be done within ten seconds throws. What should be seen and is
// not is logged as an error, and the tour goes on.
#include "engine/scene/Component.h"

namespace Internet::Data {
struct PlayerInfo;
}

namespace Server {
class LocalServer;
struct Turn;
}  // namespace Server

namespace Touring {

struct Act {
  // Clicks what has that name, as soon as a click can land on it. "a/b" is b anywhere below a, and "a#2" the third of
  // a's active children.
  Act(const char* path);
  explicit Act(std::function<engine::Routine()> run) : Run(std::move(run)) {}

  std::function<engine::Routine()> Run;
};

struct Step {
  std::string Name;
  std::vector<Act> Acts;
  bool CutsTheLine = false;  // which the network's library logs as errors
};

std::vector<Step> Steps();

engine::Routine Perform(std::vector<Act> acts);
Server::LocalServer& TheServer();
// What a record may have that another server has written: an item, an armor and a chapter that no table knows, and two
// empty armor slots.
void AddUnknowns(const Server::Turn& turn);
// Texts of the errors that these are worth.
std::vector<std::string> ErrorsOfUnknowns();
// A copy without its empty parts, which one server sends and another does not.
Internet::Data::PlayerInfo Essence(const Internet::Data::PlayerInfo& record);
// Whether a click on it would land now.
bool CanClick(const std::string& path);
// No loading view is in the way.
bool IsLoaded();
// The texts of all active labels, joined with "|".
std::string ShownTexts();

// Clicks the first of them on which a click can land now, or else beside them all.
Act AnyOf(std::vector<std::string> paths);
// Taps beside a pop-up, which closes it.
Act Outside();
// Clicks away the new level and the prompts that follow it.
Act CloseNews();
Act MapNode(int chapterId);
// No control opens that panel. Online its slots stay empty, so none leads to the removal of the first chip either.
Act OpenMastery();
Act RemoveMastery();
Act Wait(float seconds);
Act Do(std::function<void()> change);
// Gives the experience that the level asks for.
Act Reach(int level);

// The expression is searched in ShownTexts.
Act Sees(std::string expression);
Act Shown(std::string path);
Act Gone(std::string path);
Act Holds(std::string what, std::function<bool()> condition);
// Escape closes what the hub shows, or leads back to its main page. Only the guide and two choices hold the player.
Act CanLeave();
// The server takes something for the act, and each amount stood on the screen before it.
Act Paid(Act act);
// The server gives something for the act, and each amount stands on the reward page that follows.
Act Rewarded(Act act);
// Rewarded, and each amount stood on the screen before the act as well.
Act Promised(Act act);
// What the server has of that item changes by just so much.
Act Changes(int item, int amount, Act act);
Act SameRecord();

// Once a battle has begun, these send its requests in place of playing it.
Act WinRooms(int count);
Act TakeBuffs();
Act Archive();
Act Lose(int bossStage = 0);
Act GoHome();

}  // namespace Touring
