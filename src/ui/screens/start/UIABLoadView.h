#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/async/Task.h"
#include "engine/base/types/BindableEvent.h"
#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Label;
}  // namespace engine
namespace Ashgrove::Data::Action {
class FileCopier;
}
namespace Ovarin::AssetServer {
struct WebException;
}
class GameLoader;
class ProgressDotLoadSlider;
class UIPlotCanvasCtrl;
class UIWarnWindowView;

// The boot from the start button to the login: the version, the bundles, the tables. Whatever stops it is told in the
// warning window, whose button begins it anew.
class UIABLoadView : public engine::Component {
 public:
  engine::Ref<engine::Label> Text_Progress, Text_Title;
  engine::BindableEvent<> OnABLoadEnd;
  engine::Ref<engine::CanvasGroup> Root;
  bool IsFirstLoad = false;  // on this device; the opening story then stands in for the normal panel
  engine::Ref<engine::SceneObject> Panel_NormalLoad;
  engine::Ref<Ashgrove::Data::Action::FileCopier> fileCopier;
  engine::Ref<GameLoader> gameLoader;
  engine::Ref<UIWarnWindowView> warnWindowView;
  engine::Ref<UIPlotCanvasCtrl> plotCanvas;
  engine::Ref<::ProgressDotLoadSlider> ProgressDotLoadSlider;
  engine::Shared<engine::Dictionary<std::string, std::string>> m_BurriedPointMap;

  engine::Task<> DownloadAssetsBundle();
  engine::Task<> OnAssetsBundleFinished();
  void OnErrorHandler(const Ovarin::AssetServer::WebException& error);

  void InitLoadType();
  engine::Task<> CheckVersion();
  void Fade(bool isIn);
  void StartFakeLoad();
  // Fills the bar, leaves and logs in.
  void EndLoad();
  void CheckDeviceFirstLoadBP();

 private:
  engine::Task<> UpdateBundles();
  engine::Task<> DownloadChangedBundles();
  engine::Task<> LoadGame();
  void TakeDeviceCode(const std::string& offered);

  engine::Task<> StopIfItFails(engine::Task<> step, std::string advice);
  void Stop(const std::string& reason);

  DESCRIBED(UIABLoadView)
};
