/*
 * Runs the first screen from waking to the start of the boot. Waking sets up the SDK, puts a
 * remembered account name back into its field, wires the controls and settles the server choice.
 * The start button then stores the name, hides the screen, readies the client and the services,
 * and passes on to the asset download.
 */
#include "ui/screens/start/UIServerCanvasView.h"

#include "content/update/download/VersionManageSystem.h"
#include "engine/base/LogSwitch.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/tween/LookTweens.h"
#include "engine/ui/controls/entry/Dropdown.h"
#include "engine/ui/controls/entry/TextInput.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/state/GameState.h"
#include "net/game/connection/Client.h"
#include "net/game/connection/LocalSaveData.h"
#include "net/game/connection/YemtSDKFun.h"
#include "ui/screens/start/UIABLoadView.h"

using namespace engine;
using Morrowgate::basic::version::VersionManageSystem;

namespace {

constexpr int DefaultServer = 4;

void OnLogout() {
  // A logout that comes while no client exists raises no event.
  if (Net::Client::Existing()) EventManager::QueueEvent(ReceiveLogoutEvent());
}

}  // namespace

void UIServerCanvasView::OnWake() {
  YemtSDKFun::Instance()->Init();
  Widgets::SetActive(Panel_Name, false);
  YemtSDKFun::Instance()->YemtLogoutListener(&OnLogout);
  // Hides the screen on any start but the first; the rest of the waking still runs.
  if (!GameHelper::IsGameFirstStart) Owner().SetActive(false);
  if (const std::string name = Preferences::GetString(AccountKey); !name.empty()) Input_AccountName->SetText(name);
  WireControls();
  // Chooses by the index the scene was saved with, before SelectDefaultServer moves the dropdown.
  OnDropDownValueChange();
  BlinkTip();
  Log::SetQuiet(!KeepsLog);
  SelectDefaultServer();
}

void UIServerCanvasView::WireControls() {
  wired_.OnEvent(dropDown, &Dropdown::OnValueChanged, [this](int) { OnDropDownValueChange(); });
  wired_.OnClick(Btn_Start, [this] { InitNetClient().Detach(); });
  wired_.OnClick(Btn_ClearVersion, [] { VersionManageSystem::Instance().ClearLocalVersionFile(); });
  wired_.OnClick(Btn_Age, [this] { Widgets::SetActive(Panel_Age, true); });
  wired_.OnClick(Btn_Age_Confirm, [this] { Widgets::SetActive(Panel_Age, false); });
}

void UIServerCanvasView::BlinkTip() {
  // A fade left over from an earlier call would otherwise run beside the new endless one on the
  // same label.
  Tweens::Kill(Text_Tips);
  Tweens::Fade(Ref<Graphic>(Text_Tips), 0, 1).SetEase(Ease::InOutQuart).SetLoops(-1, LoopType::Yoyo).SetUnscaled();
}

// The credentials that go are those of the scene's own choice.
void UIServerCanvasView::SelectDefaultServer() {
  Widgets::SetActive(dropDown, false);
  Brannik::LocalSaveData::ClearAll();
  dropDown->SetIndex(DefaultServer);
}

Task<> UIServerCanvasView::InitNetClient() {
  const std::string account = Input_AccountName->GetText();
  // An empty field leaves the stored name alone, though the client is still given the empty name
  // below.
  if (!account.empty()) Preferences::SetString(AccountKey, account);
  Net::Client::Instance()->curloginName = account;
  Owner().SetActive(false);
  Net::Client::Instance()->Init();
  StartFlow::InitServices();
  // This is no coroutine: the steps above have all run when the caller gets the task, and that
  // task is the download's own.
  return ABLoadView->DownloadAssetsBundle();
}

DESCRIBE(UIServerCanvasView) {
  using V = UIServerCanvasView;
  type.Inherits<Component>()
      .Fields<&V::dropDown, &V::Text_Tips, &V::Btn_Start, &V::Btn_ClearVersion, &V::Input_AccountName, &V::ABLoadView,
              &V::Panel_Name, &V::Panel_Age, &V::Btn_Age, &V::Btn_Age_Confirm, &V::mapNameToIp>()
      .Methods<&V::OnDropDownValueChange, &V::InitNetClient>();
}
