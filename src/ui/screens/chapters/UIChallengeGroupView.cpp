#include "ui/screens/chapters/UIChallengeGroupView.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/chapters/ChallengeRows.h"
#include "data/design/dungeons/WeaponDungeonTables.h"
#include "data/helpers/TableLookups.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "game/GameData.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/progress/reddots/RedPointConst.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chapters/ChapterWidgets.h"
#include "ui/screens/chapters/RunStarts.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/popups/HudPopHelper.h"

using namespace engine;
using namespace Widgets;
using ExtensionMethods::ExitObj;
namespace {

constexpr int SecondLookInstance = 3200;
constexpr float DotScrollTime = 0.1f;
constexpr const char *NoRunLeft = "当前挑战次数耗尽", *DifficultyLocked = "请先完成前一个难度关卡";

bool IsOpen(const ChapterResData& difficulty) {
  return !difficulty.IsLock() && RecordView::Current().Level() >= difficulty.lvLimit;
}

std::string WhyLocked(const ChapterResData& difficulty) {
  if (!difficulty.IsLock()) return Format("需要玩家等级达到{0}级", difficulty.lvLimit);
  const std::string chapterNeeded = Challenges::ChapterNeeded(difficulty);
  return chapterNeeded.empty() ? DifficultyLocked : chapterNeeded;
}

const Vantrel::Data::Model::WeaponDungeonData& RowOf(const ChallengeDetailResData& instance, int difficulty) {
  return *Vantrel::Data::LocalData().WeaponPuzzleDiffConfig->GetWPLevelConfig(instance.InstanceId, difficulty);
}

// Its run was broken off, and goes on.
bool IsPaid(int chapter) {
  const bool isLatest = OrEmpty(RecordView::Current()->ChapterState).CurrentChapterId == chapter;
  return chapter == ChapterSystem::Instance().UnfinishedChapter() || (isLatest && GameData::HasUnfinishedStart());
}

// The one that is paid, or else the first open one.
int FirstChoice(const ChallengeDetailResData& instance) {
  int choice = 0;
  for (const auto& [index, difficulty] : instance.challengeResDatas) {
    if (!IsOpen(*difficulty)) continue;
    if (choice == 0 || IsPaid(RowOf(instance, index.diffcult).DifficultyID)) choice = index.diffcult;
  }
  return choice;
}

// Or else the next battle of any kind would be fought with it.
void ReturnLoanWeapon() {
  PlayerModel::LocalRecord()->Bag.OnBattleEndTempActorUninstall({});
  EventManager::QueueEvent(ActorRefreshEvent(EquipSystem::Instance().CurrentEquipped.ValueOr(PartType::Weapon)));
}

}  // namespace

void UIDifficultyDotView::Show(Shared<ChapterResData> difficulty, bool IsNextLock, bool IsLast) {
  difficultyData = difficulty;
  const bool isLocked = !IsOpen(*difficulty);
  SetActive(Panel_Lock, isLocked);
  SetActive(Btn_Lock, isLocked);
  SetActive(Panel_UnLock, !isLocked);
  SetActive(Toggle_Click, !isLocked);
  SetActive(Panel_Select, false);
  SetText(Text_UnLockIndex, difficulty->difficulty);
  SetText(Text_SelectIndex, difficulty->difficulty);
  SetActive(Img_LockLine, !IsLast && IsNextLock);
  SetActive(Img_UnLockLine, !IsLast && !IsNextLock);
  wired_.OnToggle(Toggle_Click, On<&UIDifficultyDotView::OnClickSelect>(this));
}

void UIDifficultyDotView::OnClickSelect(bool isOn) {
  if (!IsOpen(*difficultyData)) return;
  SetActive(isOn ? Panel_Select : Panel_UnLock, true);
  ExitObj(isOn ? Panel_UnLock : Panel_Select);
  if (!isOn) return;
  ScrollIntoView();
  Action_SelectDiff(difficultyData->difficulty);
}

void UIDifficultyDotView::ScrollIntoView() const {
  RectTransform& row = *GetComponent<RectTransform>()->ParentRect();
  const float window = row.ParentRect()->Size().x;
  const float offset =
      std::clamp(GetTransform().LocalPosition().x - window / 2, 0.0f, std::max(row.Size().x - window, 0.0f));
  Tweens::LocalMoveX(row.GetTransform(), row.AnchorPoint().x - offset, DotScrollTime);
}

const Vantrel::Data::Model::WeaponDungeonData& UIChallengeGroupView::ChosenRow() const {
  return RowOf(*mCurChallengeDetailIdata, mCurSelectDiff);
}

void UIChallengeGroupView::Show(Shared<ChallengeDetailResData> instance, int index) {
  mCurChallengeDetailIdata = instance;
  CardIndex = index;
  mCurSelectDiff = 1;
  SlideIn(Owner());
  UpdateUI();

  wired_.Release();
  wired_.OnToggle(Toggle_ChallengeCard, On<&UIChallengeGroupView::OnClickShowDetailPanel>(this));
  wired_.OnClick(Btn_CloseTab, [this] { Toggle_ChallengeCard->SetIsOn(false); });
  wired_.OnClick(Btn_ShowWeaponDetail, [this] { HudPopHelper::Instance()->PopWeaponDetail(dailyweapon); });
  wired_.OnClick(Btn_StartChallenge, On<&UIChallengeGroupView::AskToStart>(this));
  wired_.OnClick(Btn_StartChallengeLock, [this, instance] {
    const ChapterResData& first = *instance->challengeResDatas.At({instance->InstanceId, 1});
    mWarnView->Show(instance->restChallengeCount() < 1 ? NoRunLeft : WhyLocked(first));
  });
  wired_.OnClick(Btn_Lock, [this, instance] { mWarnView->Show(Challenges::OpeningDays(instance->TimeValue)); });
  ShowDotOf(RedPointConst::ChallengeCard_WeaponPuzzle_ChallengeCardDetail,
            [instance](int instanceId) { return instanceId == instance->InstanceId; });
  StateCodeUpdate();
}

void UIChallengeGroupView::UpdateUI() {
  const ChallengeDetailResData& instance = *mCurChallengeDetailIdata;
  const UIStaticChallengeData& pictures = StaticDataUtils::Instance()->GameBaseData->UIStaticData.challengeData;
  const size_t look = instance.InstanceId == SecondLookInstance ? 1 : 0;
  Owner().SetActive(true);
  SetActive(Btn_Lock, instance.IsLock());
  SetSprite(Img_ChallengeCard, pictures.challengeBg.at(look));
  SetSprite(Img_DifficultyTag, pictures.challengeBgTag.at(look));
  SetSprite(Img_RewardTag, pictures.challengeBgTag.at(look));
  SetText(Text_Name, instance.Name);
  SetText(Text_Describe, instance.data()->InstanceDescription);
  SetText(Text_Time, "开放时间：" + Challenges::GetCurTimeLimit(instance.TimeValue));
  SetText(Text_RecommendRank, ChosenRow().Suggest);
  SetText(Text_ChallengeCount, Format("{0}/{1}", instance.restChallengeCount(), instance.totalChallengeCount()));
  SetActive(Text_ChallengeCount, !instance.IsLock());
  SetActive(Text_ChallengeCountTitle, !instance.IsLock());
  ShowStartButton();
}

void UIChallengeGroupView::ShowStartButton() {
  const bool hasRun = mCurChallengeDetailIdata->restChallengeCount() > 0 || IsPaid(ChosenRow().DifficultyID);
  const bool canStart = dailyweapon && hasDifficulty_ && hasRun;
  SetActive(Btn_StartChallenge, canStart);
  if (hasDifficulty_) StartWords::Show(Btn_StartChallenge, ChosenRow().DifficultyID);
  SetActive(Btn_StartChallengeLock, !canStart);
}

void UIChallengeGroupView::OnClickShowDetailPanel(bool isOn) {
  StateCodeUpdate();
  if (!isOn) return ExitObj(Panel_ChallengeDetail);
  auto request = NetworkEvent::With<&NetworkEvent::intParam1>(NetworkEventType::GetDailyWeapon,
                                                              mCurChallengeDetailIdata->InstanceId);
  request.afterNetWaitWeapon = {this, [this](Weapon weapon) {
                                  if (Toggle_ChallengeCard->IsOn()) InitDetailUI(weapon);
                                }};
  request.afterNetWaitBool = {this, [this](bool answered) {
                                if (!answered) Toggle_ChallengeCard->SetIsOn(false);
                              }};
  EventManager::QueueEvent(std::move(request));
}

void UIChallengeGroupView::InitDetailUI(Weapon weapon) {
  dailyweapon = std::move(weapon);
  SetActive(Panel_ChallengeDetail, true);
  ShowLoanWeapon();
  ListDifficulties();
  ShowChosenDifficulty();
  Action_SelectDetail(mCurChallengeDetailIdata->InstanceId);
}

void UIChallengeGroupView::ShowLoanWeapon() {
  SetSprite(Img_WeaponRank, ItemLooks::OfQuality(dailyweapon->Quality).icon);
  SetSprite(Img_WeaponIcon, GameUIHelper::GetPieceIcon(*dailyweapon->Name));
  SetText(Text_WeaponName, *dailyweapon->Name);
}

void UIChallengeGroupView::ListDifficulties() {
  const ChallengeDetailResData& instance = *mCurChallengeDetailIdata;
  const Ref<ToggleGroup> choice = Root_DifficultySelecrt->GetComponent<ToggleGroup>();
  const int first = FirstChoice(instance);
  hasDifficulty_ = false;
  dots_.Release();
  FillRows<UIDifficultyDotView>(
      Root_DifficultySelecrt, Prefab_DifficultyDot, instance.challengeResDatas,
      [&](UIDifficultyDotView& dot, const auto& entry) {
        const Shared<ChapterResData>& chapter = entry.second;
        const auto next = instance.challengeResDatas.ValueOr({instance.InstanceId, chapter->difficulty + 1});
        dot.Show(chapter, !next || !IsOpen(*next), !next);
        dot.Action_SelectDiff = On<&UIChallengeGroupView::OnFlushSelectDiff>(this);
        dots_.OnClick(dot.Btn_Lock, [this, chapter] { mWarnView->Show(WhyLocked(*chapter)); });
        dot.Toggle_Click->SetGroup(choice);
        if (chapter->difficulty == first) dot.Toggle_Click->SetIsOn(true);
      });
}

void UIChallengeGroupView::OnFlushSelectDiff(int id) {
  mCurSelectDiff = id;
  hasDifficulty_ = true;
  ChapterSystem::Instance().SetCurrentChapterId(ChosenRow().DifficultyID);
  ShowChosenDifficulty();
}

void UIChallengeGroupView::ShowChosenDifficulty() {
  SetText(Text_RecommendRank, ChosenRow().Suggest);
  ChapterDropItem::Fill(
      Root_RewardPreview, ChosenRow().RewardIcon, [](int itemId) { HudPopHelper::Instance()->PopItemDetail(itemId); },
      Prefab_RewardItem);
  ShowStartButton();
}

void UIChallengeGroupView::AskToStart() {
  // Another card may have been opened since the difficulty was chosen.
  const int chapter = ChosenRow().DifficultyID;
  EndOfRunQuestion::AskBefore(chapter, {this, [this, chapter] { Start(chapter); }});
}

void UIChallengeGroupView::Start(int chapter) {
  ChapterSystem::Instance().SetCurrentChapterId(chapter);
  LendWeapon();
  Btn_StartChallenge->SetInteractable(false);
  starting_.Release();
  starting_.Listen<RequestBattleStartCallBackEvent>([this, chapter](const RequestBattleStartCallBackEvent& event) {
    const bool isLent = EquipSystem::Instance().DailyWepaon != nullptr;
    const bool isBegun = event.success && ChapterSystem::Instance().currentChapterId == chapter;
    if (!isBegun && isLent) ReturnLoanWeapon();
    if (isBegun && !isLent) LendWeapon();  // the game itself repeats a start that had no answer
    Btn_StartChallenge->SetInteractable(!event.success);
  });
  ctrl->OnBattleClicked();
}

void UIChallengeGroupView::LendWeapon() const {
  EventManager::QueueEvent(ActorRefreshEvent(PlayerModel::LocalRecord()->AddTempWeaponPartToBag(dailyweapon)));
}

DESCRIBE(UIDifficultyDotView) {
  using T = UIDifficultyDotView;
  type.Inherits<HudView>()
      .Fields<&T::Toggle_Click, &T::Btn_Lock, &T::Img_LockLine, &T::Img_UnLockLine, &T::Panel_UnLock, &T::Panel_Select,
              &T::Panel_Lock, &T::Text_UnLockIndex, &T::Text_SelectIndex>()
      .State<&T::difficultyData, &T::Action_SelectDiff>()
      .Methods<&T::OnClickSelect>();
}

DESCRIBE(UIChallengeGroupView) {
  using V = UIChallengeGroupView;
  type.Inherits<ChallengeCardView>()
      .Fields<&V::ctrl, &V::mWarnView, &V::Toggle_ChallengeCard, &V::Btn_StartChallenge, &V::Btn_StartChallengeLock,
              &V::Btn_CloseTab, &V::Btn_Lock, &V::Btn_ShowWeaponDetail>()
      .Fields<&V::Text_Name, &V::Text_Describe, &V::Text_ChallengeCountTitle, &V::Text_ChallengeCount, &V::Text_Time,
              &V::Text_RecommendRank, &V::Text_WeaponName>()
      .Fields<&V::Img_ChallengeCard, &V::Img_DifficultyTag, &V::Img_RewardTag, &V::Img_WeaponRank, &V::Img_WeaponIcon,
              &V::Panel_ChallengeDetail, &V::Root_RewardPreview, &V::Root_DifficultySelecrt, &V::Prefab_RewardItem,
              &V::Prefab_DifficultyDot>()
      .State<&V::mCurChallengeDetailIdata, &V::dailyweapon, &V::mCurSelectDiff, &V::Action_SelectDetail>()
      .Methods<&V::UpdateUI, &V::OnClickShowDetailPanel, &V::InitDetailUI, &V::OnFlushSelectDiff>();
}
