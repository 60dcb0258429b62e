#include "ui/screens/chapters/UIChallengeView.h"

#include "data/design/DataManager.h"
#include "data/design/chapters/ChallengeRows.h"
#include "data/design/progress/SystemTables.h"
#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "game/progress/reddots/RedPointConst.h"
#include "net/game/messages/battle/RankMessages.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/screens/chapters/UIChallengeGroupView.h"
#include "ui/widgets/popups/HudPopHelper.h"

using namespace engine;
using namespace Widgets;
using Challenges::EndlessGroup;
using Challenges::WeaponGroup;

namespace {

constexpr int RankedPlaces = 100;
constexpr float GroupScrollTime = 0.2f;

std::string OwnRankText() {
  const auto& own = OrEmpty(OrEmpty(PlayerModel::LocalRecord()->playerRank).InfinityRankRecord);
  return own.Username.value_or("").empty() || own.Rank >= RankedPlaces ? "未上榜" : ToString(own.Rank + 1);
}

std::string WhenItOpens(const ChallengeGroupResData& group) {
  for (const auto& [id, instance] : group.challengeDetailList) {
    if (!instance->mIsLvLock() && instance->mIsTimeLock()) return Challenges::OpeningDays(instance->TimeValue);
  }
  return Format("{0}级解锁", group.UnLockLv);
}

// Behind the template, where that is in the list.
void MoveToFront(const Component& card, const Ref<SceneObject>& prefab) {
  Transform& place = card.GetTransform();
  place.SetSiblingIndex(!prefab || prefab->GetTransform().Parent() == place.Parent() ? 1 : 0);
}

}  // namespace

void UIChallengeCardItemView::Show(Shared<ChallengeGroupResData> group, int index) {
  resdata = group;
  CardIndex = index;
  const bool isEndless = group->GroupId == EndlessGroup, isLocked = group->IsLock();
  SlideIn(Img_ChallengeCard->Owner());
  SlideIn(Btn_Lock->Owner());
  Owner().SetActive(true);
  SetIcon(Img_ChallengeCard, group->data()->Icon);
  SetText(Text_Name, group->Name);
  const std::string chapter = Challenges::ChapterNeeded(group->GroupId);
  SetText(Text_Describe, chapter.empty() ? group->data()->Desc : Format("<color=Danger>{0}</color>", chapter));
  SetActive(Panel_Endless, isEndless);
  if (isEndless) {
    SetText(Text_Rank, OwnRankText());
    wired_.Listen(On<&UIChallengeCardItemView::OnUpdate>(this));
    WeeklyCountdown::RunIn(Text_Time);
  }
  SetIcon(Btn_Lock, group->data()->Icon + "_lock");
  SetActive(Btn_Lock, isLocked);
  if (isLocked) SetText(Text_UnlockLv, WhenItOpens(*group));

  wired_.OnClick(Btn_ChallengeCard, On<&UIChallengeCardItemView::OnClicked>(this));
  ShowDotOf(isEndless ? RedPointConst::ChallengeCard_Endless : RedPointConst::ChallengeCard_WeaponPuzzle,
            [group](int instanceId) { return group->challengeDetailList.Contains(instanceId); });
  StateCodeUpdate();
}

void UIChallengeCardItemView::OnUpdate(const UIUpdateEvent& event) {
  if (event.type == UIEventType::OnEndlessRankUpdate) SetText(Text_Rank, OwnRankText());
}

void UIChallengeCardItemView::OnClicked() {
  if (resdata->GroupId == EndlessGroup) Action_EnterEndless();
  if (resdata->GroupId == WeaponGroup) Action_EnterChallengeGroup(WeaponGroup);
  const auto& isNew = OrEmpty(OrEmpty(OrEmpty(RecordView::Current()->HintState).ChallengeHintState).Data);
  for (const int id : resdata->challengeDetailList.Keys()) {
    if (!isNew.ValueOr(id)) continue;
    EventManager::QueueEvent(
        NetworkEvent::With<&NetworkEvent::intParam1>(NetworkEventType::RequestSetChallengeHinsate, id));
  }
}

void UIChallengeSecondView::Show(int groupId) {
  mCurChallengeGroupId = groupId;
  mDicCards.Clear();
  const auto& instances = ChapterSystem::MapChallengeGroupIdToData.At(groupId)->challengeDetailList;
  FillRows<UIChallengeGroupView>(Root_ChallengeGroup, Prefab_ChallengeGroup, instances,
                                 [this](UIChallengeGroupView& card, const auto& entry) {
                                   const auto& [id, instance] = entry;
                                   card.Action_SelectDetail = On<&UIChallengeSecondView::OnClickGoToCard>(this);
                                   card.Show(instance, static_cast<int>(std::size(mDicCards)));
                                   if (!instance->IsLock()) MoveToFront(card, Prefab_ChallengeGroup);
                                   mDicCards.Set(id, card.Owner());
                                 });
  Owner().SetActive(true);
  StateCodeUpdate();
}

void UIChallengeSecondView::OnClickGoToCard(int InstanceId) {
  const Ref<SceneObject> card = mDicCards.ValueOr(InstanceId);
  if (!card) return;
  RectTransform& content = *Scroll_ChallengeGroup->Content;
  Layout::RebuildNow(content);
  const float top = card->GetTransform().LocalPosition().y + card->GetComponent<RectTransform>()->Size().y / 2;
  const float room = std::max(content.Size().y - Scroll_ChallengeGroup->GetRectTransform().Size().y, 0.0f);
  Tweens::LocalMoveY(Root_ChallengeGroup, content.AnchorPoint().y + std::min(-top, room), GroupScrollTime);
}

void UIChallengeSecondView::OnClickShowHelp() { HudPopHelper::Instance()->PopHelpWindow("assist_weapon_fuben"); }

void UIChallengeView::Refresh(const Args& args) {
  HudView::Refresh(args);
  InitChallengeCardScroll();
  ShowNightmareLock();
  StateCodeUpdate();
}

void UIChallengeView::ShowNightmareLock() {
  constexpr auto Nightmare = Internet::Data::BUSINESS_MOD::NIGHT_MARE;
  const bool isOpen = GameDataHelper::IsSystemOpened(Nightmare);
  const std::string chapter = Challenges::ChapterNeeded(Challenges::NightmareGroup);
  SetActive(nightmareLock, !isOpen || !chapter.empty());
  SetText(nightmareCondition, isOpen ? chapter
                                     : Vantrel::Data::LocalData().SystemOpenConfig->GetSystemOpenConditionDesc(
                                           static_cast<int>(Nightmare)));
}

void UIChallengeView::InitChallengeCardScroll() {
  std::vector<Shared<ChallengeGroupResData>> groups;
  for (const auto& [id, group] : ChapterSystem::MapChallengeGroupIdToData) {
    const bool isListed = group->IsLock() || group->ChallengeState == ChallengeCardState::Preview;
    if (isListed && (id == WeaponGroup || id == EndlessGroup)) groups.push_back(group);
  }
  int index = 0;
  FillRows<UIChallengeCardItemView>(Root_ChallengeCard, Prefab_ChallengeCard, groups,
                                    [&](UIChallengeCardItemView& card, const auto& group) {
                                      card.Action_EnterChallengeGroup = Action_EnterChallengeGroup;
                                      card.Action_EnterEndless = Action_EnterEndless;
                                      card.Show(group, index++);
                                      if (!group->IsLock()) MoveToFront(card, Prefab_ChallengeCard);
                                    });
}

DESCRIBE(UIChallengeCardItemView) {
  using V = UIChallengeCardItemView;
  type.Inherits<ChallengeCardView>()
      .Fields<&V::Img_ChallengeCard, &V::Btn_Lock, &V::Btn_ChallengeCard, &V::Panel_Endless, &V::Text_Name,
              &V::Text_Describe, &V::Text_Rank, &V::Text_Time, &V::Text_UnlockLv>()
      .State<&V::resdata, &V::Action_EnterChallengeGroup, &V::Action_EnterEndless>();
}

DESCRIBE(UIChallengeSecondView) {
  using V = UIChallengeSecondView;
  type.Inherits<HudView>()
      .Fields<&V::Scroll_ChallengeGroup, &V::Root_ChallengeGroup, &V::Prefab_ChallengeGroup, &V::Btn_CloseTab,
              &V::Btn_Help>()
      .State<&V::mCurChallengeGroupId, &V::mDicCards>()
      .Methods<&V::OnClickGoToCard, &V::OnClickShowHelp>();
}

DESCRIBE(UIChallengeView) {
  using V = UIChallengeView;
  type.Inherits<HudView>()
      .Fields<&V::Scroll_ChallengeView, &V::Root_ChallengeCard, &V::Prefab_ChallengeCard, &V::UIChallengeSecondView,
              &V::nightmareLock, &V::nightmareCondition>()
      .State<&V::Action_EnterChallengeGroup, &V::Action_EnterEndless>()
      .Methods<&V::InitChallengeCardScroll, &V::RefreshChallengeSecond>();
}
