#pragma once
#include "content/assets/OvarinSingletonBase.h"

namespace Ovarin::Scenes {

// A live view of a scene on its way, which is held back until ShowScene is called.
struct LoadSceneEventArg {
  engine::Shared<engine::SceneLoad> operation;

  // From 0 to 1, which it reaches when the scene is ready to be shown.
  double Progress() const;
  bool IsDone() const;
  void ShowScene() const;

  DESCRIBED(LoadSceneEventArg)
};

using ProgressCallback = engine::Callback<LoadSceneEventArg>;

// Loads scenes by their paths. A callback decides when its scene shows; without one, it shows as soon as it can.
class Scene : public OvarinSingletonBase<Scene> {
 public:
  static constexpr float LOADING_MINIMAL_STEP = 1e-7f;

  void Load(const std::string& path, engine::LoadMode mode);
  // Done when the scene is shown.
  engine::Task<> LoadAsync(std::string path, engine::LoadMode mode, ProgressCallback callback = nullptr);

  void SwithTo(const std::string& path);
  void SwithToAsync(const std::string& path, ProgressCallback callback = nullptr);
  void Add(const std::string& path);
  void AddAsync(const std::string& path, ProgressCallback callback = nullptr);

  DESCRIBED(Scene)
};

}  // namespace Ovarin::Scenes
