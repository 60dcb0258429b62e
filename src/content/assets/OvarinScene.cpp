/*
 * Starts scene loads through the engine and controls the moment at which a loaded scene is shown.
 * LoadAsync holds the scene back and starts CoProgressHandler, which watches the progress once a
 * frame and tells the callback of changes. At the end either the callback calls ShowScene or,
 * without a callback, the handler does, and the task of LoadAsync then completes with the engine's
 * operation.
 */
#include "content/assets/OvarinScene.h"

#include "content/assets/OvarinSettings.h"
#include "content/assets/records/OvarinExceptions.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ovarin::Scenes {
namespace {

constexpr float HoldPoint = 0.9f;  // where the engine's progress rests while a scene is held back
constexpr float Step = Scene::LOADING_MINIMAL_STEP;

// True only for emulation within the editor. Load then does nothing, while LoadAsync throws,
// because it has no operation to wait for.
bool IsLeftToEditor() {
  return OvarinSettings::EmulateEnable && PlatformUtilities::Current() == OvarinPlatform::Editor;
}

Routine CoProgressHandler(LoadSceneEventArg load, ProgressCallback callback) {
  // A callback that throws once must still hear of the end, or the scene would be held for ever.
  const auto report = [&] { Guard([&] { callback(load); }); };
  report();
  for (float reported = 0; !load.IsDone();) {
    if (std::abs(load.operation->Progress - reported) > Step) {
      reported = load.operation->Progress;
      report();
    }
    co_await EndOfFrame();
  }
  // A failed load has no scene to show, so it gets neither a last report nor an activation.
  if (load.operation->Done.HasFailed()) co_return;
  // The loop has ended, so this report is the one in which the callback finds IsDone true and can
  // call ShowScene.
  callback ? report() : load.ShowScene();
}

}  // namespace

double LoadSceneEventArg::Progress() const {
  // Stretches the engine's 0 to 0.9 over 0 to 1: 0.45 becomes 0.5. As a float 0.9 is about
  // 0.89999998, a little below the double 0.9, and without the tolerance of Step it would not
  // count as 1.
  return operation->Progress >= 0.9 - Step ? 1 : operation->Progress / HoldPoint;
}

bool LoadSceneEventArg::IsDone() const { return std::abs(static_cast<float>(Progress()) - 1) < Step; }

void LoadSceneEventArg::ShowScene() const { operation->AllowActivation = true; }

void Scene::Load(const std::string& path, LoadMode mode) {
  if (!IsLeftToEditor()) engine::Scenes::Load(path, mode);
}

Task<> Scene::LoadAsync(std::string path, LoadMode mode, ProgressCallback callback) {
  if (IsLeftToEditor()) throw OvarinException(path + " is left to the editor.");
  const Shared<SceneLoad> operation = engine::Scenes::Load(path, mode);
  operation->AllowActivation = false;
  StartRoutine(CoProgressHandler({operation}, callback));
  // Waits for the engine's operation and not for the handler, so a callback that does not call
  // ShowScene leaves this task pending.
  co_await operation->Done;
}

void Scene::SwithTo(const std::string& path) { Load(path, LoadMode::Single); }
void Scene::Add(const std::string& path) { Load(path, LoadMode::Additive); }

void Scene::SwithToAsync(const std::string& path, ProgressCallback callback) {
  LoadAsync(path, LoadMode::Single, std::move(callback)).Detach();
}

void Scene::AddAsync(const std::string& path, ProgressCallback callback) {
  LoadAsync(path, LoadMode::Additive, std::move(callback)).Detach();
}

DESCRIBE(LoadSceneEventArg) {
  using A = LoadSceneEventArg;
  type.Properties<&A::Progress, &A::IsDone>().Methods<&A::ShowScene>();
}

DESCRIBE(Scene) {
  type.Methods<&Scene::Load, &Scene::SwithTo, &Scene::Add, &Scene::LoadAsync>().Defaults({nullptr});
  type.Methods<&Scene::SwithToAsync>().Defaults({nullptr});
  type.Methods<&Scene::AddAsync>().Defaults({nullptr});
}

}  // namespace Ovarin::Scenes
