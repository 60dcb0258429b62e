#include "ui/screens/start/UIABLoadView.h"

#include "battle/flow/BattlePreCacheSystem.h"
#include "content/assets/OvarinLoader.h"
#include "content/assets/OvarinSettings.h"
#include "content/update/download/BundleDownloader.h"
#include "content/update/download/VersionManageSystem.h"
#include "data/config/StaticDataUtils.h"
#include "data/player/PlayerData.h"
#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/tween/LookTweens.h"
#include "framework/ashgrove/bundles/BundleActions.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/GameData.h"
#include "game/GameLoader.h"
#include "net/game/connection/BehaviorPointSources.h"
#include "net/game/connection/Client.h"
#include "net/game/connection/YemtSDKFun.h"
#include "ui/framework/overlay/ProgressDotLoadSlider.h"
#include "ui/screens/start/StartFlow.h"
#include "ui/screens/start/UIPlotCanvas.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;
using Morrowgate::basic::version::VersionManageSystem;
using Morrowgate::basic::version::VersionStatus;
namespace BundleDownloader = Vantrel::Network::BundleDownloader;

namespace {

constexpr float FadeTime = 0.2f, LoginDelay = 0.2f;
constexpr int FirstLoadPoint = 1001;
constexpr const char* Maintenance = "服务器入口维护,请稍后重启应用再试";

VersionManageSystem& Versions() { return VersionManageSystem::Instance(); }

// In whatever version.
bool AreOnDevice(const BundleDownloader::Bundles& bundles) {
  const std::filesystem::path folder = Ovarin::OvarinSettings::Current->BundleDirectoryPath();
  return std::ranges::all_of(bundles, [&](const auto& bundle) { return exists(folder / bundle->Name()); });
}

}  // namespace

Task<> UIABLoadView::DownloadAssetsBundle() {
  Owner().SetActive(true);
  Widgets::SetActive(Root, true);
  Fade(true);
  InitLoadType();
  ProgressDotLoadSlider->ResetSlider();
  Widgets::SetText(Text_Title, "正在检查版本信息");
  Widgets::SetText(Text_Progress, "");
  return StopIfItFails(UpdateBundles(), "请检查网络后重试");
}

void UIABLoadView::InitLoadType() {
  IsFirstLoad = TryParse<bool>(PlayerPrefsMgr::GetStringWithoutSpecialKey("DeviceFirstLoad")).value_or(true);
  Widgets::SetActive(Panel_NormalLoad, !IsFirstLoad);
  if (!IsFirstLoad) return Widgets::SetActive(plotCanvas, false);
  Widgets::SetActive(plotCanvas->Root, true);
  plotCanvas->UpdateView(plotCanvas->HudView);
}

Task<> UIABLoadView::CheckVersion() {
  Versions().ReadLocalVersionFile();
  return Versions().CheckServerVersion();
}

Task<> UIABLoadView::UpdateBundles() {
  co_await CheckVersion();
  const VersionStatus status = Versions().versionStatus();
  if (status == VersionStatus::NeedDownLoadNewApp) {
    Log::Error("需要更换新包！");
    Stop("当前客户端版本过低,请重新下载最新包");
    EventManager::QueueEvent(VersionSysNeedUpdateAppEvent());
  } else if (status != VersionStatus::Latest && Application::Settings().Platform == "Android") {
    co_await DownloadChangedBundles();
  } else {
    co_await OnAssetsBundleFinished();
  }
}

Task<> UIABLoadView::DownloadChangedBundles() {
  Ovarin::OvarinSettings::Load();
  const std::string version = Versions().GetServerVersionStr();
  const auto asking = BundleDownloader::GetDownloadList(version);
  const auto list = co_await asking;
  if (!list.Status) {
    Stop(Maintenance);
    co_return Log::Error("未获取到需要下载的ab包资源列表！");
  }
  const size_t count = list.Data.size();
  Log::Info("获取到的需下载数据文件数量：{0}", count);
  if (count == 0) co_return co_await OnAssetsBundleFinished();

  Widgets::SetText(Text_Title, "资源下载中");
  const auto show = [this, count](const auto&, const Quillet::Http::Progress& progress, int64_t, int finished) {
    Widgets::SetText(Text_Title, Format("资源下载中({0}/{1})", finished, count));
    ProgressDotLoadSlider->SetProgress(progress.ProgressPercentage() / 100.0f);
  };
  // The server may let older bundles be played, but not missing ones.
  const auto fail = [this, bundles = list.Data](const Ovarin::AssetServer::WebException& error) {
    if (Versions().versionStatus() != VersionStatus::AccessLogin || AreOnDevice(bundles)) return OnErrorHandler(error);
    Stop(Format("资源下载失败，请检查网络后重试。\n{0}", error.what()));
  };
  BundleDownloader::DownloadBundle(version, list.Data, {this, show}, {this, fail},
                                   {this, [this] { OnAssetsBundleFinished().Detach(); }});
}

void UIABLoadView::OnErrorHandler(const Ovarin::AssetServer::WebException& error) {
  switch (Versions().versionStatus()) {
    case VersionStatus::AccessLogin:
      EventManager::QueueEvent(VersionSysNeedUpdateAppEvent());
      return OnAssetsBundleFinished().Detach();
    case VersionStatus::UnAccessLogin:
      Stop(Maintenance);
      EventManager::QueueEvent(VersionSysNeedUpdateAppEvent());
      return;
    default:
      Log::Error("资源下载出错!");
      return Stop(error.what());
  }
}

Task<> UIABLoadView::OnAssetsBundleFinished() { return StopIfItFails(LoadGame(), "请修复游戏文件后重试"); }

Task<> UIABLoadView::LoadGame() {
  Versions().WriteLocalVersionFile();
  Widgets::SetText(Text_Title, "资源加载中");
  StartFakeLoad();
  co_await Ovarin::OvarinLoader::Init();

  StartFlow::ResetLineWatchers();
  AudioSystem::Instance()->Init();
  BehaviorPointListener::Instance()->Init();
  StaticDataUtils::Instance()->Init();
  Morrowgate::Battle::BattlePreCacheSystem::Instance().Init();
  // It is gone once it has done its work, also when a later step then fails.
  if (fileCopier) co_await fileCopier->DoCopy();
  co_await gameLoader->Init();
  const Task<> scriptsStart = gameLoader->ScriptsStart;
  co_await scriptsStart;

  YemtSDKFun::Instance()->GenerateUUID(On<&UIABLoadView::TakeDeviceCode>(this));
  EndLoad();  // last, as it leads to the login
}

void UIABLoadView::StartFakeLoad() {
  ProgressDotLoadSlider->asyncduration = 1.2f;
  ProgressDotLoadSlider->ResetSlider();
  ProgressDotLoadSlider->SetProgress(0.92f);
}

void UIABLoadView::EndLoad() {
  const auto leave = [this] {
    Fade(false);
    GameHelper::Wait(LoginDelay, [] { Net::Client::Instance()->LoginIn().Detach(); });
  };
  ProgressDotLoadSlider->asyncduration = 0.1f;
  ProgressDotLoadSlider->SetProgress(1, {this, leave});
}

void UIABLoadView::Fade(bool isIn) {
  Tweens::Kill(Root);
  Tweens::Fade(Root, isIn, FadeTime).SetUnscaled().OnComplete([this, isIn] {
    Root->Owner().SetActive(isIn);
    Owner().SetActive(isIn);
    if (!isIn && IsFirstLoad) plotCanvas->ExitPlot();
  });
}

void UIABLoadView::TakeDeviceCode(const std::string& offered) {
  std::string code = PlayerPrefsMgr::GetStringWithoutSpecialKey("DeviceCode");
  if (code.empty()) PlayerPrefsMgr::SetStringWithoutSpecialKey("DeviceCode", code = offered);
  PlayerModel::LocalRecord()->deviceInfo = code;
  CheckDeviceFirstLoadBP();
  OnABLoadEnd();
}

void UIABLoadView::CheckDeviceFirstLoadBP() {
  if (!IsFirstLoad) return;
  m_BurriedPointMap.Ensure().Clear();
  m_BurriedPointMap->Add("DeviceInfo", PlayerModel::LocalRecord()->deviceInfo);
  EventManager::QueueEvent(BehaviorPointEvent(FirstLoadPoint, m_BurriedPointMap));
}

Task<> UIABLoadView::StopIfItFails(Task<> step, std::string advice) {
  try {
    co_await step;
  } catch (const std::exception& error) {
    Log::Error("Start-up failed: {0}", error.what());
    // Another try builds the models anew.
    if (const Ref<GameData> model = GameData::Existing()) model->ClearData();
    Stop(Format("启动失败，{0}。\n{1}", advice, error.what()));
  }
}

void UIABLoadView::Stop(const std::string& reason) {
  ProgressDotLoadSlider->ResetSlider();
  warnWindowView->Show(reason, "", {this, [this] { DownloadAssetsBundle().Detach(); }});
}

DESCRIBE(UIABLoadView) {
  using V = UIABLoadView;
  type.Inherits<Component>()
      .Fields<&V::Text_Progress, &V::Text_Title, &V::OnABLoadEnd, &V::Root, &V::Panel_NormalLoad, &V::fileCopier,
              &V::gameLoader, &V::warnWindowView, &V::plotCanvas, &V::ProgressDotLoadSlider>()
      .State<&V::IsFirstLoad, &V::m_BurriedPointMap>()
      .Methods<&V::DownloadAssetsBundle, &V::OnAssetsBundleFinished, &V::InitLoadType, &V::CheckVersion, &V::Fade,
               &V::StartFakeLoad, &V::EndLoad, &V::CheckDeviceFirstLoadBP>();
}
