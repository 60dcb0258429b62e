// What the hub does when the model or the line changes.
#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "data/player/PlayerData.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/GameData.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/connection/ReconnectManager.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/screens/chapters/UIChapterView.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/start/StartFlow.h"
#include "ui/widgets/popups/ModalDialog.h"

using namespace engine;
using Widgets::SetActive;

namespace {

constexpr float SystemCheckDelay = 0.1f;
constexpr int LongestMask = 10000, ReconnectTime = 10000;  // milliseconds

// By the player. The hub's end answers a dialog too, while it is still open.
bool IsClosed(const Ref<SceneObject>& dialog) { return dialog && !dialog->ActiveSelf(); }

}  // namespace

void UIMainCtrl::ListenToModel() {
  wired_.Listen<UIUpdateEvent>([this](const UIUpdateEvent& event) { UIUpdateEventHandler(event).Detach(); });
  wired_.Listen<UpdateNetBagInfoEvent>([this](const UpdateNetBagInfoEvent&) {
    view->StateCodeUpdate();
    view->RefreshEntries();
  });
  wired_.Listen(On<&UIMainCtrl::UIReconnectEventHandler>(this));
  wired_.Listen(On<&UIMainCtrl::UINetworkEventMaskEventHandler>(this));
  wired_.OnClick(view->btnReconnect, On<&UIMainCtrl::OnReconnectClicked>(this));
  wired_.OnClick(view->btnBacktoLogin, &GameHelper::BackToLogin);
  wired_.OnClick(view->btnBacktoLogin2, &GameHelper::BackToLogin);
}

Task<> UIMainCtrl::UIUpdateEventHandler(UIUpdateEvent event) {
  if (event.type == UIEventType::oOutResourceUpdate) {
    view->RefreshUpView();
  } else if (event.type == UIEventType::getRewardItem) {
    view->RefreshRewardItems(event.itemAddInfo);
  } else if (event.type == UIEventType::iChapterSelected) {
    view->ShowChapter();
    RefreshChapterDotnode();
    UpdateView(view->chapterView);
  } else if (event.type == UIEventType::OnUsingBoxItem || event.type == UIEventType::oPlayerBaseInfoUpdate) {
    co_await CheckNews();
    if (!IsAlive()) co_return;
    view->InitButtonLockState();
  }
  view->StateCodeUpdate();
  view->RefreshEntries();
}

Task<> UIMainCtrl::CheckNews() {
  co_await CheckLevelUp();
  co_await CheckOpenSystem();
}

Task<> UIMainCtrl::CheckLevelUp() {
  const int level = RecordView::Current().Level();
  if (!PlayerModel::IsNet() || GameData::Instance()->PlayerLevelOrg >= level) co_return;
  PlayerModel::LocalRecord()->lv = GameData::Instance()->PlayerLevelOrg = level;
  view->RefreshPlayerView();
  const Callback<> fadeIn = [window = levelUpWindow] { HudHelper::FadeIn(window, nullptr); };
  const Task<int> shown = levelUpWindow->GetComponent<ModalDialog>()->Open(true, fadeIn, 0);
  co_await shown;
}

Task<> UIMainCtrl::CheckOpenSystem() {
  co_await RealSeconds(SystemCheckDelay);
  if (!IsAlive()) co_return;
  const std::vector<int> opened = Vantrel::Data::LocalData().SystemOpenConfig->GetNewOpenSystems();
  if (!opened.empty()) view->AskForYield();
  for (const int id : opened) co_await ShowPrompt(unlockSystemDlgPrefab, id);
}

Task<> UIMainCtrl::CheckChapterUnlock() {
  ChapterSystem& chapters = ChapterSystem::Instance();
  const Shared<ChapterResData> opened = chapters.MapChapterIdToData.ValueOr(chapters.GetFirstUnlockChapterId());
  const bool goesOn = chapters.UnfinishedChapter() == chapters.currentChapterId;  // it would be lost from sight
  if (!opened || goesOn || GameData::HasUnfinishedStart()) co_return;
  opened->lockState = false;
  const Task<bool> prompt = ShowPrompt(unlockChapterDlgPrefab, opened->id);
  const bool isClosed = co_await prompt;
  if (!isClosed) co_return;
  chapters.SetCurrentChapterId(opened->id);
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::iChapterSelected));
}

// The template has a ModalDialog, and a component whose UpdateData takes the id.
Task<bool> UIMainCtrl::ShowPrompt(Object prefab, int id) {
  if (!IsAlive()) co_return false;
  // It would open behind the news of a new level.
  if (ModalDialog& levelUp = *levelUpWindow->GetComponent<ModalDialog>(); levelUp.isOpened) {
    const Task<int> answered = levelUp.Open(true);
    co_await answered;
    if (!IsClosed(levelUpWindow)) co_return false;
  }
  const Object prompt = Instantiate(prefab, modalPromptNode->GetTransform());
  prompt->SendMessage("UpdateData", id);
  const Task<int> shown = prompt->GetComponent<ModalDialog>()->Open(true, nullptr, 0);
  co_await shown;
  const bool isClosed = IsClosed(prompt);
  if (isClosed) prompt->Destroy();
  co_return isClosed;
}

void UIMainCtrl::UIReconnectEventHandler(const UIReconnectEvent& event) {
  using enum UIReconnectEventType;
  const UIReconnectEventType type = event._type;
  if (type == InnerErr || type == DoReconnect || type == Disconnect) return;
  SetActive(reconnectWindow, type != ReconnectOK);
  SetActive(imageLoading, type == ReconnectTimeLong);
  SetActive(msgboxTimeout, type == ReconnectTimeout);
  if (type != MultiDevErr) return;
  SetActive(msgboxBacktoLogin, true);
  Log::Error("您已断线 将清理数据跳转主界面！");
}

void UIMainCtrl::OnReconnectClicked() {
  for (const Object* hidden : {&msgboxTimeout, &imageLoading, &reconnectWindow}) SetActive(*hidden, false);
  ReconnectManager::Instance()->DoReconnect(ReconnectTime).Detach();
}

void UIMainCtrl::AskUnmasked(NetworkEventType request) {
  dropsNextMask_ = EventManager::QueueEvent(NetworkEvent(request));
}

void UIMainCtrl::UINetworkEventMaskEventHandler(const UINetworkEventMaskEvent& event) {
  ModalDialog& mask = *networkEventMaskWindow->GetComponent<ModalDialog>();
  if (event._type != UINetworkEventMaskEventType::OpenMask) return mask.Close(0);
  // What a page asks for as it turns keeps nobody waiting.
  const bool isDropped = std::exchange(dropsNextMask_, false);
  if (!isDropped && !black->ActiveSelf()) mask.Open(false, nullptr, LongestMask).Detach();
}
