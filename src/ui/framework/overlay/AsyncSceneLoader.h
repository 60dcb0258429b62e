#pragma once
#include "engine/base/Nullable.h"
#include "framework/core/MonoSingleton.h"

class UILoadingView;

// Changes the scene behind the loading view. A new load cancels one whose scene has not arrived, and takes the place of
// one whose view is still running out. A scene that cannot be loaded is reported; the view then closes without the
// callback.
class AsyncSceneLoader : public MonoSingleton<AsyncSceneLoader> {
 public:
  engine::Shared<engine::SceneLoad> AsyncOp;
  float curProgress = 0;
  engine::Ref<UILoadingView> loadView;
  engine::Callback<> onLoadEndCallBack;  // when the bar is full
  float ForceEndDuration = 1.5f;         // of the bar's last run
  bool HasInvokeLoadFinsh = false;       // the scene was allowed to show

  void SetLoadView(engine::Ref<UILoadingView> view) { loadView = view; }
  // Without `needAutoRefresh` the caller shows the view.
  void AsyncLoad(const std::string& SceneName, engine::Ref<UILoadingView> loadPageView,
                 engine::Callback<> OnLoadEndCallBack, bool needAutoRefresh, float duration);
  // With the view that was set.
  void AsyncLoadCallBack(const std::string& SceneName, engine::Callback<> OnLoadEndCallBack, bool needAutoRefresh,
                         float duration);

 protected:
  void OnFrame() override;

 private:
  engine::Routine Follow(engine::Shared<engine::SceneLoad> load);
  void Finish();

  engine::RoutineHandle following_;

  DESCRIBED(AsyncSceneLoader)
};
