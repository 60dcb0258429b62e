/*
 * Drives a start screen with a login by name and a way past it. Setting up clears the save,
 * readies the client, chooses a server and starts the asset download without waiting for it. A
 * login goes to the client, while a skip raises onLoadIn and moves to the loading view. On Android
 * the bundles are fetched first; elsewhere the loader and the audio start at once.
 */
#include "ui/screens/start/UIStartCtrl.h"

#include "content/assets/OvarinLoader.h"
#include "content/assets/OvarinSettings.h"
#include "content/update/download/BundleDownloader.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/entry/Dropdown.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/audio/AudioSystem.h"
#include "framework/game/state/GameState.h"
#include "net/game/connection/Client.h"
#include "net/game/connection/LocalSaveData.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/screens/start/UIAnnouncementWindowView.h"

using namespace engine;
namespace BundleDownloader = Vantrel::Network::BundleDownloader;
namespace LocalSaveData = Brannik::LocalSaveData;

namespace {

constexpr int FirstServer = 3;

}

void UIStartView::Init() {
  const ApplicationSettings& screen = Application::Settings();
  // Both factors are at least 1, so the picture only grows. With a standard size of 1920 by 1080,
  // a screen of 2400 by 1080 gives 1.25 here and 1 below, while 1920 by 1440 gives 1 here and
  // about 1.33 below.
  const float wide = std::max(static_cast<float>(screen.ScreenWidth) / GameHelper::StanderScreenWidth, 1.0f);
  // Measured against the height already gained through the first factor, so that only the part
  // still uncovered is added.
  const float high = std::max(screen.ScreenHeight / (GameHelper::StanderScreenHeight * wide), 1.0f);
  Transform& picture = imageBg->GetTransform();
  // The division takes the canvas's own scaling out again. The result builds on the present scale,
  // so a second call would enlarge the picture once more.
  picture.SetLocalScale(picture.LocalScale() * wide * high / Canvas::Of(*this)->ScaleFactor());
}

void UIStartView::OnClickShowAnnouncement() {
  if (UIAnnouncementWindow) UIAnnouncementWindow->Refresh({});
}

std::string UIStartCtrl::userName() { return LocalSaveData::userName(); }
void UIStartCtrl::SetUserName(const std::string& name) { LocalSaveData::SetUserName(name); }

void UIStartCtrl::InitState() {
  view = HudView.As<UIStartView>();
  view->userName->SetText("");
  view->dropDown->SetIndex(FirstServer);
  // These controls start hidden; the handlers below still read the dropdown and write to the
  // board.
  for (const Ref<Component>& control :
       std::vector<Ref<Component>>{view->dropDown, view->userName, view->skip, view->infoBoard})
    control->Owner().SetActive(false);
  // Comes before LoadKeyList, so that the clearing does not touch what that call brings in.
  OnClearSaveClicked();
  InitNetClient();
  LocalSaveData::LoadKeyList();
  // The board was written before LoadKeyList ran; this writes it again from the save data as it
  // stands now.
  OnDropDownValueChange();
  // The screen does not wait for the assets.
  DownloadAssetsBundle().Detach();
}

void UIStartCtrl::AddListeners() {
  wired_.OnClick(view->loadIn, [this] { OnLoadInClicked().Detach(); });
  wired_.OnClick(view->skip, On<&UIStartCtrl::OnSkipClicked>(this));
  wired_.OnClick(view->clearSave, On<&UIStartCtrl::OnClearSaveClicked>(this));
  wired_.OnEvent(view->dropDown, &Dropdown::OnValueChanged, [this](int) { OnDropDownValueChange(); });
  wired_.OnClick(view->Btn_Announcement, On<&UIStartView::OnClickShowAnnouncement>(view.Get()));
  wired_.OnClick(view->Btn_Start, On<&UIStartCtrl::InitNetClient>(this));
}

void UIStartCtrl::OnDropDownValueChange() {
  // Picks the server and gives its host, which the log and the board both show.
  const std::string host = StartFlow::ChooseServer(*view->dropDown, mapNameToIp);
  Log::Info("当前网段[{0}] ip地址[{1}]", view->dropDown->ChosenText(), host);
  view->infoBoard->SetText(Format(" 当前服务器ip地址:{0}\n 玩家userId:{1} \n 玩家avatarId:{2}", host,
                                  LocalSaveData::userId(), LocalSaveData::GetAvatarIdsValue(0)));
}

void UIStartCtrl::OnClearSaveClicked() {
  LocalSaveData::ClearAll();
  // The board shows ids out of the save data, so it has to be written anew after the clearing.
  OnDropDownValueChange();
}

void UIStartCtrl::InitNetClient() {
  Net::Client::Instance()->Init();
  Widgets::SetActive(view->Panel_MaskStart, false);
}

Task<> UIStartCtrl::OnLoadInClicked() {
  // The name is stored before LoginIn is called, without the blanks around it.
  SetUserName(Text::Trim(view->userName->GetText()));
  // Keeps a second click from starting another login or a skip while this one runs.
  DisableEntries();
  StartFlow::ResetLineWatchers();
  return Net::Client::Instance()->LoginIn();
}

void UIStartCtrl::OnSkipClicked() {
  DisableEntries();
  // Set before onLoadIn is raised, so that its handlers already find the client marked as
  // skipping.
  Net::Client::Instance()->SetIsSkip(true);
  InvokeOnLoadIn();
}

void UIStartCtrl::InvokeOnLoadIn() {
  onLoadIn();
  UpdateView(loadView);
}

void UIStartCtrl::DisableEntries() {
  view->loadIn->SetInteractable(false);
  view->skip->SetInteractable(false);
}

Task<> UIStartCtrl::DownloadAssetsBundle() {
  // Other platforms download nothing and go straight to the last step.
  if (Application::Settings().Platform != "Android") co_return co_await OnAssetsBundleFinished();
  Widgets::SetActive(view->download, true);
  Ovarin::OvarinSettings::Load();
  const auto asking = BundleDownloader::GetDownloadList("");
  const auto list = co_await asking;
  // Without a list the last step is not reached, so neither the loader nor the audio is started
  // from here.
  if (!list.Status) co_return Log::Error("未获取到需要下载的ab包资源列表！");
  Log::Info("获取到的需下载数据文件数量：{0}", list.Data.size());

  const auto show = [this](const auto& bundle, const auto&, int64_t, int) {
    Widgets::SetText(view->downloadInfo, bundle->Name());
  };
  const auto fail = [this](const auto& error) { Widgets::SetText(view->downloadInfo, error.what()); };
  // Nothing is awaited here: the last callback starts OnAssetsBundleFinished, and the other two
  // only write to the info label.
  BundleDownloader::DownloadBundle("", list.Data, {this, show}, {this, fail},
                                   {this, [this] { OnAssetsBundleFinished().Detach(); }});
}

Task<> UIStartCtrl::OnAssetsBundleFinished() {
  co_await Ovarin::OvarinLoader::Init();
  AudioSystem::Instance()->Init();
  // The view is checked because it may have gone while the loader was awaited.
  if (view) Widgets::SetActive(view->download, false);
}

DESCRIBE(UIStartView) {
  using V = UIStartView;
  type.Inherits<HudView>()
      .Fields<&V::userName, &V::infoBoard, &V::loadIn, &V::skip, &V::clearSave, &V::Btn_Announcement, &V::Btn_Start,
              &V::Panel_MaskStart, &V::dropDown, &V::UIAnnouncementWindow, &V::download, &V::downloadInfo,
              &V::imageBg>()
      .Methods<&V::OnClickShowAnnouncement>();
}

DESCRIBE(UIStartCtrl) {
  using C = UIStartCtrl;
  type.Inherits<HudBase>()
      .Fields<&C::loadView, &C::onLoadIn, &C::mapNameToIp>()
      .State<&C::view>()
      .Property<&C::userName, &C::SetUserName>()
      .Methods<&C::OnDropDownValueChange, &C::OnClearSaveClicked, &C::InitNetClient, &C::OnLoadInClicked,
               &C::OnSkipClicked, &C::InvokeOnLoadIn, &C::DownloadAssetsBundle, &C::OnAssetsBundleFinished>();
}
