/*
 * Holds the few values that the whole game shares and puts them back to their starting values when
 * the engine shuts down. Any code may change them directly; CameraFocusClean tidies the focus list
 * on request.
 */
#include "framework/game/state/GameState.h"

#include "engine/base/async/WorkerPriority.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "framework/game/extensions/Containers.h"

using namespace engine;

namespace GameHelper {

bool IsGameFirstStart = true;
float CamZDepth = 0;
std::vector<Ref<SceneObject>> CameraFocus;

AT_STAGE(ForgetGameState, Stage::EngineShutdown) {
  IsGameFirstStart = true;
  CamZDepth = 0;
  CameraFocus.clear();
  // The worker priority is set through this namespace too, so it is reset with the rest.
  Workers::SetPriority(Workers::HighestPriority);
}

void CameraFocusClean() {
  // Destroyed entries go first, so that none is left for the search for duplicates.
  std::erase(CameraFocus, nullptr);
  CameraFocus = ExtensionMethods::GetUnSameItem(CameraFocus);
}

void GameQuit() { Application::Quit(); }

DESCRIBE_NAMESPACE(GameHelper) {
  type.State<&StanderScreenWidth, &StanderScreenHeight, &IsGameFirstStart, &CamZDepth, &CameraFocus>()
      .Methods<&CameraFocusClean, &GameQuit, &LogColor, &LogGreen, &LogYellow>()
      .Method<&Workers::SetPriority>("SetApplicationBgPriority");
}

}  // namespace GameHelper
