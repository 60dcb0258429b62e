#pragma once
// What the whole game shares without an owner.
#include <vector>

#include "engine/base/Ref.h"
#include "framework/game/log/ColorLog.h"

namespace engine {
class SceneObject;
}

namespace GameHelper {

// The screen that layouts are made for.
inline constexpr int StanderScreenWidth = 1080, StanderScreenHeight = 1920;

// While it is false the start screen hides itself.
extern bool IsGameFirstStart;
// How far the battle camera stands back along z.
extern float CamZDepth;
// What the camera keeps in view.
extern std::vector<engine::Ref<engine::SceneObject>> CameraFocus;

// Drops repeated and destroyed entries.
void CameraFocusClean();

void GameQuit();

inline void LogColor(const std::string& str, ColorLogType type) { ColorLog::Log(str, type); }
using ColorLog::LogGreen;
using ColorLog::LogYellow;

}  // namespace GameHelper
