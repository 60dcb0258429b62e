/*
 * Loads scenes by path, either replacing what is there or adding to it, at once or with progress
 * reports. The asynchronous calls start a detached task, which holds back activation and runs a
 * routine beside the load that calls the handler as progress changes. The task itself waits for
 * the load to be done.
 */
#include "content/services/SceneSwitcher.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Scenes::Scene {
namespace {

// The event is taken by value, so the routine shares ownership of the load while it runs. Frames
// in which the progress stays the same bring no call, and a load that failed without any progress
// brings none at all.
Routine CoProgressHandler(Internal::LoadSceneEventArg load, ProgressHandler onProgressChanged) {
  float reported = 0;
  while (!load.IsDone()) {
    if (load.operation->Progress != reported) {
      reported = load.operation->Progress;
      onProgressChanged(load);
    }
    co_await EndOfFrame();
  }
  // A scene that was read in one step would leave the handler without anything to call ShowScene on.
  if (reported == 0 && !load.operation->Done.HasFailed()) onProgressChanged(load);
}

}  // namespace

void SwithTo(const std::string& path) { LoadInternal(path, LoadMode::Single); }
void Add(const std::string& path) { LoadInternal(path, LoadMode::Additive); }

void SwithToAsync(const std::string& path, ProgressHandler onProgressChanged) {
  LoadInternalAsync(path, LoadMode::Single, std::move(onProgressChanged)).Detach();
}

void AddAsync(const std::string& path, ProgressHandler onProgressChanged) {
  LoadInternalAsync(path, LoadMode::Additive, std::move(onProgressChanged)).Detach();
}

void LoadInternal(const std::string& path, LoadMode mode) { engine::Scenes::Load(path, mode); }

// The path is a copy because the task is detached and may outlive the caller's string.
Task<> LoadInternalAsync(std::string path, LoadMode mode, ProgressHandler onProgressChanged) {
  const Shared<SceneLoad> operation = engine::Scenes::Load(path, mode);
  // Held before the routine starts, so the handler is first called with activation already off.
  operation->AllowActivation = false;
  RoutineHandle::Start(CoProgressHandler({operation}, onProgressChanged));
  co_await operation->Done;
}

DESCRIBE_NAMESPACE(Ashgrove::Scenes::Scene) { type.Methods<&SwithTo, &Add, &SwithToAsync, &AddAsync>(); }

}  // namespace Ashgrove::Scenes::Scene
