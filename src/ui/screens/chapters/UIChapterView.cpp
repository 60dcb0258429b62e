#include "ui/screens/chapters/UIChapterView.h"

#include "engine/base/text/Parse.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/entry/Dropdown.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/config/DeveloperConfig.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/GameData.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/screens/chapters/ChapterWidgets.h"
#include "ui/screens/chapters/RunStarts.h"
#include "ui/screens/map/ChapterScrollMGR.h"

using namespace engine;

namespace {
constexpr float ErrorTime = 1;
}

void UIChapterView::Init() {
  wired_.Release();
  wired_.OnClick(normal, On<&UIChapterView::OnClickedNormal>(this));
  wired_.OnClick(hard, On<&UIChapterView::OnClickedHard>(this));
  wired_.OnClick(Btn_GM_ShowLockChapter, On<&UIChapterView::OnClickShowLockChapter>(this));
  InitChapterDropDown();
  HidePickList();
  const bool isDevelopers = !DeveloperConfig::CurrentAccessCode().empty();
  Widgets::SetActive(Dp_GM_ShowLockChapter, isDevelopers);
  Widgets::SetActive(Btn_GM_ShowLockChapter, isDevelopers);
}

void UIChapterView::InitChapterDropDown() {
  Dp_GM_ShowLockChapter->ClearOptions();
  for (const int id : OrEmpty(OrEmpty(RecordView::Current()->ChapterState).ChapterProgress).Keys())
    Dp_GM_ShowLockChapter->AddOption(ToString(id));
}

void UIChapterView::Refresh(const Args& args) {
  HudView::Refresh(args);
  dropPanel->ShowDropItem(ChapterSystem::Instance().currentChapterIdMain());
  ShowCurrentChapter();
}

void UIChapterView::ShowCurrentChapter() {
  const int current = ChapterSystem::Instance().currentChapterIdMain();
  const ChapterResData& chapter = *ChapterSystem::MapChapterIdToData.At(current);
  const bool isHard = chapter.difficulty == ChapterMaps::Hard;
  const bool isOnThisSide = hard->IsChosen() == isHard;
  Widgets::SetActive(dropPanel, isOnThisSide);
  Widgets::SetActive(start, isOnThisSide);
  Widgets::SetText(staminaCost, chapter.staminaCost);
  StartWords::Show(start, current);
  Widgets::SetActive(pickNote, !isOnThisSide && !(hardLocked && hardLocked->ActiveSelf()));
}

ChapterScrollMGR& UIChapterView::Map() const {
  return *chapterViewObjsNew->GetComponentInChildren<ChapterScrollMGR>(Inactive::Include);
}

void UIChapterView::EnterMap() {
  const ChapterSystem& chapters = ChapterSystem::Instance();
  // While a start of the current chapter may be paid, the choice is left to the player.
  const int next = GameData::HasUnfinishedStart() ? -1 : chapters.GetFirstUnlockChapterId();
  const auto opened = ChapterSystem::GetChapterByIndexType(next, ChapterType::Main);
  const int difficulty =
      (opened ? opened : ChapterSystem::MapChapterIdToData.At(chapters.currentChapterIdMain()))->difficulty;
  ShowDifficulty(difficulty);
  Map().Init(difficulty);  // still dark where the chapter has opened
  if (opened) OnClickedSelect(opened->id);
  Map().SetPos();
  if (opened) Map().ShowUnlockChapterForce(opened->id);
}

void UIChapterView::HidePickList() {
  if (dropView) dropView->SetActive(false);
}

void UIChapterView::OnClickedSelect(int chapId) {
  HidePickList();
  ChapterSystem::Instance().SetCurrentChapterId(chapId);
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::iChapterSelected));
  OnClickedClose();
}

void UIChapterView::OnClickedClose() { EventManager::QueueEvent(ChapterWinCloseEvent()); }

void UIChapterView::OnClickedNormal() { SwitchTo(ChapterMaps::Normal); }
void UIChapterView::OnClickedHard() { SwitchTo(ChapterMaps::Hard); }

void UIChapterView::SwitchTo(int difficulty) {
  ShowDifficulty(difficulty);
  if (difficulty == Map().CurSelectMode) return;
  EventManager::QueueEvent(
      UIUpdateEvent::With<&UIUpdateEvent::intParam1>(UIEventType::onChapterModeSwitch, difficulty));
}

void UIChapterView::ShowDifficulty(int difficulty) {
  const bool isHard = difficulty == ChapterMaps::Hard;
  chapterDifficulty = isHard ? "hard" : "normal";
  normal->SetChosen(!isHard);
  hard->SetChosen(isHard);
  const std::vector<int> ids = ChapterSystem::Instance().GetChapterHardData().Keys();
  const bool isLocked =
      isHard && std::ranges::none_of(ids, [](int id) { return ChapterSystem::Instance().IsChapterUnLocked(id); });
  Widgets::SetActive(hardLocked, isLocked);
  ShowCurrentChapter();
}

void UIChapterView::OnClickShowLockChapter() {
  if (const auto id = TryParse<int>(Dp_GM_ShowLockChapter->ChosenText())) Map().ShowUnlockChapterForce(*id);
}

void UIChapterView::ShowErrMsgDlg(const std::string& strErrMsg) {
  ErrorBoxView::ShowErrMsgDlg(strErrMsg);
  OnClickedClose();
  errorTimer_.Release();
  errorTimer_.Keep(GameHelper::Wait(ErrorTime, On<&UIChapterView::OnClickedClose>(this)));
}

DESCRIBE(UIChapterView) {
  using V = UIChapterView;
  type.Inherits<ErrorBoxView>()
      .Fields<&V::dropView, &V::normal, &V::hard, &V::back, &V::dropPanel, &V::uiMask, &V::hardLocked, &V::start,
              &V::staminaCost, &V::pickNote, &V::Dp_GM_ShowLockChapter, &V::Btn_GM_ShowLockChapter,
              &V::chapterViewObjsNew>()
      .State<&V::chapterDifficulty>()
      .Methods<&V::InitChapterDropDown, &V::EnterMap, &V::OnChapterItemClicked, &V::OnClickedSelect, &V::OnClickedClose,
               &V::OnClickedNormal, &V::OnClickedHard, &V::OnClickShowLockChapter, &V::ShowErrMsgDlg, &V::ShowMask>();
}
