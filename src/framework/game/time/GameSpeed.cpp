/*
 * Controls the game's time scale through a count of open pauses, and offers a separate frame time
 * with its own pause flag. Setting that flag leaves the time scale alone.
 */
#include "framework/game/time/GameSpeed.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Time.h"

using namespace engine;

namespace {
int pauses = 0;
}

bool GameTime::isPaused = false;

AT_STAGE(ForgetPauses, Stage::EngineShutdown) {
  pauses = 0;
  GameTime::isPaused = false;
}

namespace GameHelper {

void GamePause() {
  ++pauses;
  Time::SetScale(0);
}

void GameResume() {
  // Surplus resumes stop at 0; a negative count would let a later pause end too early. After two
  // pauses, the first resume leaves 1 and time still stands.
  pauses = std::max(pauses - 1, 0);
  if (pauses == 0) Time::SetScale(1);
}

void EndAllPauses() {
  pauses = 0;
  Time::SetScale(1);
}

bool IsGamePause() { return Time::Scale() == 0; }
void SetGameSpeed(float speed) { Time::SetScale(speed); }
float GetFixedDeltaTime() { return Time::FixedStep; }

DESCRIBE_NAMESPACE(GameHelper) {
  type.Methods<&GamePause, &GameResume, &EndAllPauses, &IsGamePause, &SetGameSpeed, &GetFixedDeltaTime>();
}

}  // namespace GameHelper

float GameTime::deltaTime() { return isPaused ? 0 : Time::Delta(); }

DESCRIBE_NAMESPACE(GameTime) { type.State<&GameTime::isPaused>().Properties<&GameTime::deltaTime>(); }
