#pragma once
// What the two start screens and the offline start share, and the way back to them.
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"

namespace engine {
class Dropdown;
}
class GameLoader;

namespace StartFlow {

// Hosts by their names in the drop-down.
using ServerTable = engine::Dictionary<std::string, std::string>;

// Points the client at the chosen server, and gives its host. A name that the table lacks stands for the server that
// the game was started with. The ports are those of the start in either case.
std::string ChooseServer(const engine::Dropdown& choice, ServerTable& servers);
// Those that need no content but the built-in resources.
void InitServices();
// Forgets the errors and the request of an earlier session.
void ResetLineWatchers();
// Makes what stays across scenes, unless it is there: the interface camera, the pointer's dispatcher and the loading
// view.
void BringUpInterface();

}  // namespace StartFlow

// Does so for its scene, and hands the loading view to the loader.
class KeptInterface : public engine::Component {
 public:
  engine::Ref<GameLoader> gameLoader;

 protected:
  void OnWake() override;

  DESCRIBED(KeptInterface)
};

namespace GameHelper {

// Closes the line, opens the start scene and forgets the player.
void BackToLogin();

}  // namespace GameHelper
