#include "ui/framework/overlay/AsyncSceneLoader.h"

#include "engine/base/types/Describe.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;

namespace {

// Where a load rests while its scene is held back.
constexpr float ReadyProgress = 0.9f;

}  // namespace

void AsyncSceneLoader::AsyncLoad(const std::string& SceneName, Ref<UILoadingView> loadPageView,
                                 Callback<> OnLoadEndCallBack, bool needAutoRefresh, float duration) {
  if (!loadPageView) return Log::Error("还未加载LoadView视图!");
  following_.Stop();
  if (AsyncOp) AsyncOp->Canceled = true;
  if (loadView) loadView->CancelEnd();
  curProgress = 0;
  HasInvokeLoadFinsh = false;

  loadView = loadPageView;
  onLoadEndCallBack = std::move(OnLoadEndCallBack);
  ForceEndDuration = duration;
  if (needAutoRefresh) loadView->Refresh({});
  AsyncOp = Scenes::Load(SceneName);
  AsyncOp->AllowActivation = false;
  following_ = StartRoutine(Follow(AsyncOp));
}

void AsyncSceneLoader::AsyncLoadCallBack(const std::string& SceneName, Callback<> OnLoadEndCallBack,
                                         bool needAutoRefresh, float duration) {
  AsyncLoad(SceneName, loadView, std::move(OnLoadEndCallBack), needAutoRefresh, duration);
}

void AsyncSceneLoader::OnFrame() {
  if (!AsyncOp) return;
  curProgress = AsyncOp->Progress;
  if (curProgress >= ReadyProgress) AsyncOp->AllowActivation = HasInvokeLoadFinsh = true;
}

Routine AsyncSceneLoader::Follow(Shared<SceneLoad> load) {
  try {
    co_await load->Done;
  } catch (const std::exception& error) {
    Log::Error("{0}", error.what());
    onLoadEndCallBack = nullptr;
  }
  if (!loadView) co_return Finish();
  loadView->ForeceEnd(ForceEndDuration, On<&AsyncSceneLoader::Finish>(this));
}

void AsyncSceneLoader::Finish() {
  if (GameHelper::m_UISystem) GameHelper::m_UISystem->RefreshUICam();
  std::exchange(onLoadEndCallBack, nullptr)();
}

DESCRIBE(AsyncSceneLoader) {
  using L = AsyncSceneLoader;
  type.State<&L::AsyncOp, &L::curProgress, &L::loadView, &L::onLoadEndCallBack, &L::ForceEndDuration,
             &L::HasInvokeLoadFinsh>()
      .Methods<&L::SetLoadView, &L::AsyncLoad, &L::AsyncLoadCallBack>();
}
