#pragma once
#include "engine/render/Graphics.h"
#include "engine/scene/Application.h"

// Keeps the last frame in the user's folder, when frames are drawn at all: as they are with "--screenshot".
inline void KeepPicture(const std::string& name) {
  using namespace engine;
  if (Graphics::Device()) Graphics::SaveScreenshot(Application::Settings().PersistentDataPath / (name + ".png"));
}
