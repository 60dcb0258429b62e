#pragma once
#include "../common/Acts.h"

namespace Touring {

// How a player comes to have one request sent.
struct Errand {
  enum Kind {
    Asked,    // by a click, which is repeated when nothing comes of it; a refusal is shown
    Unasked,  // by the game, on the way
  };

  std::string Request;
  Kind Is;
  std::vector<Act> Way;  // from the hub's main page
  std::vector<Act> Send;
  std::string Remark = "";
  int Passed = 0;  // so many requests of that name come first
  bool IsNewcomer = false;
};

std::vector<Errand> Errands();
// Makes of a newcomer, who is asked for a name, the player of all other errands.
std::vector<Act> Upbringing();

// From the start screen, as often as it takes.
Act LogIn();
// Closes whatever is open by its own controls, until the hub's main page takes clicks.
Act FindHome();
// From the main page into a battle, which is given up.
Act TryBattle();

}  // namespace Touring
