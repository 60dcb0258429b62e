#include "ui/screens/hub/UIMainView.h"

#include "data/design/DataManager.h"
#include "data/design/progress/SystemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/GameDataHelper.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/reddots/RedPointConst.h"
#include "game/progress/reddots/RedPointSystem.h"
#include "game/progress/reddots/RewardDots.h"
#include "game/progress/reddots/StateCodeUpdateSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/screen/Notices.h"
#include "ui/screens/armor/UIArmorLevelupView.h"
#include "ui/screens/armor/UIItemWindow.h"
#include "ui/screens/chapters/RunStarts.h"
#include "ui/screens/chapters/UIChallengeView.h"
#include "ui/screens/chapters/UIChapterRewardPageView.h"
#include "ui/screens/chapters/UIChapterView.h"
#include "ui/screens/chips/ChipCanvas.h"
#include "ui/screens/equipment/UIEquipView.h"
#include "ui/screens/equipment/UIWeaponLevelupView.h"
#include "ui/screens/gacha/UISupplyView.h"
#include "ui/screens/hub/UIPlayerInfoView.h"
#include "ui/screens/hub/UIRenameWindowView.h"
#include "ui/screens/map/ChapterNode.h"
#include "ui/screens/tasks/UIOverflowView.h"
#include "ui/screens/tasks/UISignView.h"
#include "ui/screens/tasks/UITaskView.h"
#include "ui/widgets/items/UIRewardView.h"
#include "ui/widgets/items/UpBoxView.h"

using namespace engine;
using Widgets::SetActive;
using Widgets::SetText;

namespace {

using Reason = std::optional<std::string>;

struct TreeDot {
  Ref<SceneObject> UIMainView::*Object;
  const std::string& Path;
};

const TreeDot Dots[] = {{&UIMainView::RedDot_ChpaterRewardEntrance, RedPointConst::ChapterRewardEntrance},
                        {&UIMainView::RedDot_OverflowEntrance, RedPointConst::Main_OverflowEntrance},
                        {&UIMainView::RedDot_PlayerBagEntrance, RedPointConst::Main_PlayerBagEntrance},
                        {&UIMainView::RedDot_ChallengeEntrance, RedPointConst::Main_ChallengeEntrance},
                        {&UIMainView::RedDot_BioChipEntrance, RedPointConst::Main_ChipEntrance},
                        {&UIMainView::RedDot_Sign, RedPointConst::Main_Sign},
                        {&UIMainView::RedDot_Task, RedPointConst::Main_Task}};

struct Entry {
  Ref<Transform> UIMainView::*Holder;
  UIMainView::Button UIMainView::*Cover;
  int System = 0;  // that it waits for
  bool NeedsServer = true;
};

constexpr Entry Entries[] = {{&UIMainView::Root_CharacterEntrance, &UIMainView::character_lock, 0, false},
                             {&UIMainView::Root_SupplyEntrance, &UIMainView::btnDownSupply_lock, HubSystem::Supply},
                             {&UIMainView::Root_BioChipEntrance, &UIMainView::mastery_lock, HubSystem::Chips},
                             {&UIMainView::Root_ChallengeEntrance, &UIMainView::challenge_lock, HubSystem::Challenges},
                             {&UIMainView::Root_Overflow, &UIMainView::overflow_lock},
                             {&UIMainView::Root_ChapterReward, &UIMainView::reward_lock},
                             {&UIMainView::Root_Chapter, &UIMainView::chapter_lock},
                             {&UIMainView::Root_Bag, &UIMainView::bag_lock},
                             {&UIMainView::Root_Task, &UIMainView::task_lock},
                             {&UIMainView::Root_Sign, &UIMainView::sign_lock}};

Reason WhyClosed(int systemId) {
  if (GameDataHelper::IsSystemOpened(systemId)) return std::nullopt;
  return Vantrel::Data::LocalData().SystemOpenConfig->GetSystemOpenConditionDesc(systemId);
}

Reason WhyLocked(const Entry& entry) {
  if (entry.NeedsServer && !PlayerModel::IsNet()) return "离线模式下不可用";
  return entry.System ? WhyClosed(entry.System) : std::nullopt;
}

Image& IconOf(const UIMainView::Button& button) { return *button->GetTransform().Find("Icon")->GetComponent<Image>(); }

void Light(const UIMainView::Button& button, bool lit, Ref<Sprite> on, Ref<Sprite> off) {
  button->SetChosen(lit);
  IconOf(button).SetSprite(lit ? on : off);
}

}  // namespace

void UIMainView::Refresh(const Args& args) {
  HudView::Refresh(args);
  AskForYield();
  ShowChapter();
  RefreshPlayerName();
  mainPageOff = IconOf(main).GetSprite();
  equipPageOff = IconOf(character).GetSprite();
  masteryPageOff = IconOf(mastery).GetSprite();
  challengeOff = IconOf(challenge).GetSprite();
  ResetMainButtonIcon(MainUIPage::Main);
  InitButtonLockState();
  RefreshEntries();
}

void UIMainView::AskForYield() {
  const auto show = [this] {
    if (Btn_Overflow) SetActive(Btn_Overflow, OrEmpty(RecordView::Current()->YieldStat).IsUnLock);
  };
  EventManager::QueueEvent(
      NetworkEvent::With<&NetworkEvent::afterNetWait>(NetworkEventType::RequestGetYieldStat, {this, show}));
}

void UIMainView::ShowChapter() {
  const ChapterSystem& chapters = ChapterSystem::Instance();
  const Shared<ChapterResData> chapter =
      ChapterSystem::GetChapterByIndexType(chapters.currentChapterIdMain(), ChapterType::Main);
  const int number = chapters.GetChapterNumber(chapters.currentChapterIdMain());
  SetText(chapterTitle, chapter->chapterName);
  SetActive(hardChapterMark, chapter->difficulty == ChapterMaps::Hard);
  SetText(chapterNo, number);
  SetText(chapterIdx, Format("{0:00}", number));
  SetText(chapterCount, "最高：" + UIDataHelper::GetChapterCount(chapter->currentCompleteLevel, chapter->levelLength));
  // After a challenge, the current chapter is not the one that is shown.
  const int room = chapters.GetChapterArrivedLevelIdx(chapters.currentChapterIdMain());
  SetText(chapterCurrent, Format("到达  {0}-{1}", number, room));
  SetText(staminaCost, chapter->staminaCost);
  StartWords::Show(battle, chapters.currentChapterIdMain());
}

void UIMainView::RefreshPlayerName() { PlayerCard::ShowName(Text_PlayerName); }
void UIMainView::RefreshUpView() { upView->Refresh({}); }
void UIMainView::ShowUpView(bool show) { SetActive(upView, show); }
void UIMainView::RefreshPlayerView() { playerView->Refresh({}); }
void UIMainView::RefreshRenameWindowView() { renameWindowView->Refresh({}); }
void UIMainView::RefreshRewardItems(Shared<Internet::Data::ItemAddInfo> gain) { uiRewardView->Refresh({gain}); }

void UIMainView::RefreshEntries() {
  SetActive(btnOpenTask, GameDataHelper::IsSystemOpened(HubSystem::Tasks));
  SetActive(RedDot_CharacterEntrance, GameDataHelper::ShouldShowEquipReddot());
  SetActive(RedDot_SupplyEntrance, GameDataHelper::ShouldShowSupplyReddot());
}

void UIMainView::ResetMainButtonIcon(MainUIPage page) {
  Log::Warning("ResetMainButtonIcon:{0}", page);
  Light(main, page == MainUIPage::Main, mainPageOn, mainPageOff);
  Light(mastery, page == MainUIPage::Mastery, masteryPageOn, masteryPageOff);
  Light(character, page == MainUIPage::Equip, equipOn, equipPageOff);
  Light(challenge, page == MainUIPage::Challenge, challengeOn, challengeOff);
  Light(btnDownSupply, page == MainUIPage::Supply, supplyOn, supplyOff);
}

void UIMainView::InitButtonLockState() {
  for (const Entry& entry : Entries) Lock(this->*entry.Holder, this->*entry.Cover, WhyLocked(entry));
}

void UIMainView::CheckButton(Ref<Transform> holder, Button cover, int systemId) {
  Lock(holder, cover, WhyClosed(systemId));
}

void UIMainView::Lock(const Ref<Transform>& holder, const Button& cover, Reason reason) {
  SetActive(holder, !reason);
  SetActive(cover, reason.has_value());
  if (!reason || !cover) return;
  cover->OnClick.Clear();
  cover->OnClick.Add({this, [this, reason] { warnView->Show(*reason); }});
}

void UIMainView::StateCodeUpdate() {
  StateCodeUpdateSystem::UpdateMainSlotInstallable();
  StateCodeUpdateSystem::UpdateChipMainSlotAccessable();
  StateCodeUpdateSystem::UpdateChallengeAccessable();
  StateCodeUpdateSystem::UpdateChallengeEndlessRewardLevelAvailable();
  StateCodeUpdateSystem::UpdateMainChapterRewardAvailable();
  StateCodeUpdateSystem::UpdateChipUpgradeable();
  StateCodeUpdateSystem::UpdateOverflowAvailable();
  StateCodeUpdateSystem::UpdatePlayerBagItemUseable();
  GameUIHelper::SignReddotStateUpdate();
  GameUIHelper::TaskDayReddotStateUpdate();
  GameUIHelper::TaskWeekReddotStateUpdate();
  GameUIHelper::TaskMainReddotStateUpdate();
}

void UIMainView::AddRedDotInvokeCall() {
  HudView::AddRedDotInvokeCall();
  const Ref<RedPointSystem> tree = RedPointSystem::Instance();
  for (const TreeDot& dot : Dots) tree->SetRedPointNodeCallBack(dot.Path, this->*dot.Object);
  // The map's node counts its rewards alone.
  const RedPointSystem::OnPointNumChange showMapDot(this, [this](Shared<RedPointNode> rewards, auto) {
    SetActive(RedDot_ChapterChoose, rewards->pointNum > 0 || ChapterSystem::Instance().GetFirstUnlockChapterId() > 0);
  });
  tree->SetRedPointNodeCallBack(RedPointConst::Main_ChooseChapter, showMapDot);
}

void UIMainView::RemoveRedDotInvokeCall() {
  HudView::RemoveRedDotInvokeCall();
  const Ref<RedPointSystem> tree = RedPointSystem::Existing();
  if (!tree) return;
  for (const TreeDot& dot : Dots) tree->RemoveRedPointNodeCallBack(dot.Path);
  tree->RemoveRedPointNodeCallBack(RedPointConst::Main_ChooseChapter);
}

DESCRIBE(UIMainView) {
  using V = UIMainView;
  type.Inherits<HudView>()
      .Fields<&V::warnView, &V::upView, &V::playerView, &V::renameWindowView, &V::uiRewardView>()
      .Fields<&V::equipView, &V::weaponLevelupView, &V::armorLevelupView, &V::itemView, &V::supplyView, &V::taskView,
              &V::signView, &V::overflowView, &V::chapterView, &V::uIChapterRewardPage, &V::chalengeView>()
      .Fields<&V::battle, &V::character, &V::main, &V::mastery, &V::challenge, &V::btnDownSupply, &V::Btn_Overflow,
              &V::Btn_ChapterReward, &V::Btn_ShowLua, &V::chapterShift, &V::playerBag, &V::btnOpenTask, &V::btnOpenSign,
              &V::btnOpenWeaponLevelUp, &V::btnOpenArmorLevelUp, &V::btnBacktoLogin, &V::btnBacktoLogin2,
              &V::btnReconnect>()
      .Fields<&V::character_lock, &V::mastery_lock, &V::challenge_lock, &V::btnDownSupply_lock, &V::overflow_lock,
              &V::reward_lock, &V::chapter_lock, &V::bag_lock, &V::task_lock, &V::sign_lock, &V::firstBattleMarker,
              &V::hardChapterMark>()
      .Fields<&V::RedDot_ChapterChoose, &V::RedDot_ChpaterRewardEntrance, &V::RedDot_OverflowEntrance,
              &V::RedDot_PlayerBagEntrance, &V::RedDot_CharacterEntrance, &V::RedDot_ChallengeEntrance,
              &V::RedDot_BioChipEntrance, &V::RedDot_SupplyEntrance, &V::RedDot_Sign, &V::RedDot_Task>()
      .Fields<&V::Root_CharacterEntrance, &V::Root_ChallengeEntrance, &V::Root_BioChipEntrance, &V::Root_SupplyEntrance,
              &V::Root_Overflow, &V::Root_ChapterReward, &V::Root_Chapter, &V::Root_Bag, &V::Root_Task, &V::Root_Sign>()
      .Fields<&V::chapterTitle, &V::chapterNo, &V::chapterCount, &V::chapterCurrent, &V::chapterIdx, &V::staminaCost,
              &V::Text_PlayerName, &V::mainPageOn, &V::equipOn, &V::masteryPageOn, &V::challengeOn, &V::supplyOn,
              &V::supplyOff>()
      .State<&V::chipView, &V::mainPageOff, &V::equipPageOff, &V::masteryPageOff, &V::challengeOff>()
      .Methods<&V::RefreshPlayerName, &V::RefreshUpView, &V::RefreshPlayerView, &V::RefreshRenameWindowView,
               &V::RefreshRewardItems, &V::ResetMainButtonIcon, &V::InitButtonLockState, &V::CheckButton>();
}
