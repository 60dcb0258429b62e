#pragma once
#include "content/assets/OvarinScene.h"

namespace Ashgrove::Scenes {

namespace Internal {
using Ovarin::Scenes::LoadSceneEventArg;
}

// The framework's way to load scenes, by path or name. An asynchronous load is held until its handler calls ShowScene,
// and so for ever without one. The handler hears of each step of the loading, and at least once.
namespace Scene {

using ProgressHandler = engine::Callback<Internal::LoadSceneEventArg>;

void SwithTo(const std::string& path);
void Add(const std::string& path);
void SwithToAsync(const std::string& path, ProgressHandler onProgressChanged);
void AddAsync(const std::string& path, ProgressHandler onProgressChanged);

void LoadInternal(const std::string& path, engine::LoadMode mode);
// Done when the scene is shown.
engine::Task<> LoadInternalAsync(std::string path, engine::LoadMode mode, ProgressHandler onProgressChanged);

}  // namespace Scene
}  // namespace Ashgrove::Scenes
