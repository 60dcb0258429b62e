#include "ui/screens/chapters/UIChapterRewardItem.h"

#include "data/design/chapters/ChapterRows.h"
#include "data/design/items/LocalDropItemData.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Label.h"
#include "framework/game/components/UIEventInfiltrate.h"
#include "framework/game/screens/ScreenHelpers.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/screens/chapters/RewardTrack.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/items/UIRewardView.h"

using namespace engine;
using namespace Widgets;

namespace {

constexpr size_t PlainListLength = 3;

std::string PlaceText(int chapterId, int levelIdx) {
  return Format("{0}-{1}", ChapterSystem::Instance().GetChapterNumber(chapterId), levelIdx);
}

}  // namespace

int LevelNodeRewardData::CurCompleteChapterIndex() const {
  const int difficulty = OrEmpty(ChapterSystem::MapChapterIdToData.ValueOr(orderData->ChapterId)).difficulty;
  const Internet::Data::ChapterState& state = OrEmpty(RecordView::Current()->ChapterState);
  const int id = OrEmpty(state.CurrentMaxMainChapterId).ValueOr(difficulty);
  // The record names the first hard chapter even before it is open, and maybe one that the tables lack.
  const Shared<ChapterResData> chapter = ChapterSystem::MapChapterIdToData.ValueOr(id);
  if (chapter && chapter->IsLock()) return 0;
  // A new version may have put this one before the furthest. A server may leave out those that are complete.
  const int own = orderData->ChapterId;
  const bool isBegun = OrEmpty(state.ChapterProgress).Contains(own);
  return own < id && isBegun && !ChapterSystem::Instance().IsChapterComplete(own) ? own : id;
}

int LevelNodeRewardData::CurCompleteLevelIndex() const { return RewardTrack::Progress(CurCompleteChapterIndex()); }

void LevelNodeRewardData::Init(Row prev, Row next) {
  const int chapter = CurCompleteChapterIndex(), reached = CurCompleteLevelIndex(), idx = orderData->Idx;
  IsFirstNoede = !prev;
  IsLastNode = !next;
  IsChapterNode = idx == 0;
  IsDuringProgress = IsNextTarget = false;
  progressRate = 0;
  if (orderData->ChapterId != chapter) {
    progressRate = orderData->ChapterId < chapter ? 1 : 0;
  } else if (reached < idx) {
    IsNextTarget = prev && prev->Idx <= reached;
  } else if (next && reached >= next->Idx) {
    progressRate = 1;
  } else {
    IsDuringProgress = true;
    if (next) progressRate = static_cast<float>(reached - idx) / static_cast<float>(next->Idx - idx);
  }
  IsRecieved = RewardTrack::IsClaimed(orderData->ChapterId, idx);
  IsAccess = IsDuringProgress || progressRate != 0;
}

void UIChapterRewardItem::Show(Shared<LevelNodeRewardData> node, Ref<ScrollView> scroll) {
  if (node) curData = std::move(node);
  if (scroll) eventInfiltrate->AddScroll(scroll);
  FlushUI();
}

void UIChapterRewardItem::FlushUI() {
  LevelNodeRewardData& node = *curData;
  node.IsAccess = node.IsDuringProgress || node.progressRate != 0;
  SetActive(Panel_ChpaterNode_UnLock, node.IsChapterNode && node.IsAccess);
  SetActive(Panel_ChpaterNode_Lock, node.IsChapterNode && !node.IsAccess);
  SetActive(Panel_LevelNode_UnLock, !node.IsChapterNode && node.IsAccess);
  SetActive(Panel_LevelNode_Lock, !node.IsChapterNode && !node.IsAccess);
  SetActive(Img_NextTarget, node.IsNextTarget);
  SetActive(Slider_Progress, !node.IsLastNode);
  Slider_Progress->SetValue(node.progressRate);
  ShowNumbers();
  PlaceMarker();
  InitRewardList();
  wired_.OnClick(Btn_Recieve, On<&UIChapterRewardItem::OnClickRecieveHandle>(this));
  wired_.OnClick(Btn_Recieve_Flexible, On<&UIChapterRewardItem::OnClickRecieveHandle>(this));
}

void UIChapterRewardItem::ShowNumbers() {
  const int chapterId = curData->orderData->ChapterId, number = ChapterSystem::Instance().GetChapterNumber(chapterId);
  SetText(Text_ChpaterNode_Progress, number);
  SetText(Text_ChpaterNode_Progress_Lock, number);
  SetText(Text_NodeProgress, PlaceText(chapterId, curData->orderData->Idx));

  const ChapterResData& chapter = OrEmpty(ChapterSystem::MapChapterIdToData.ValueOr(chapterId));
  SetText(Text_ChapterName, chapter.ShownName());
  SetActive(Text_ChapterName, curData->IsChapterNode && curData->orderData->levelAchievementRewardGroup.empty());
}

void UIChapterRewardItem::PlaceMarker() {
  const bool isOnNode = curData->IsDuringProgress && curData->progressRate == 0;
  SetActive(Obj_Handle, curData->IsDuringProgress);
  SetActive(Text_NodeProgress, !isOnNode);
  if (!curData->IsDuringProgress) return;
  SetText(Text_HandleProgress, PlaceText(curData->CurCompleteChapterIndex(), curData->CurCompleteLevelIndex()));
  const Ref<Transform> onNode = curData->IsChapterNode ? Root_ChapterNodeHandle : Root_LevelNodeHandle;
  Obj_Handle->GetTransform().SetParent(isOnNode ? onNode : Root_SliderHandle, Keep::LocalPose);
  Obj_Handle->GetTransform().SetLocalPosition(Vector3::Zero);
}

void UIChapterRewardItem::InitRewardList() {
  const std::string& group = curData->orderData->levelAchievementRewardGroup;
  const std::vector<std::string> entries = group.empty() ? std::vector<std::string>() : Text::Split(group, "|");
  const bool scrolls = entries.size() > PlainListLength, isPlain = !scrolls && !entries.empty();
  SetActive(Scroll_RewardList, scrolls);
  SetActive(Mask_Lock, scrolls && !curData->IsAccess);
  SetActive(Btn_Recieve, scrolls && curData->IsClaimable());
  SetActive(Root_RewardList_Normal, isPlain);
  SetActive(Mask_Lock_Flexible, isPlain && !curData->IsAccess);
  SetActive(Btn_Recieve_Flexible, isPlain && curData->IsClaimable());
  if (curData->IsClaimable()) SetSprite(scrolls ? Scroll_RewardList : Root_RewardList_Normal, Sprite_Access);

  const Ref<Transform> plainList = Root_RewardList_Normal->GetTransform();
  GameHelper::ClearParentChilds(Root_RewardList);
  GameHelper::ClearParentChilds(plainList);
  for (const std::string& entry : entries) {
    if (CreatReward(entry, scrolls ? Root_RewardList : plainList)) continue;
    Log::Error("The reward \"{0}\" of level {1} cannot be read", entry, curData->orderData->Id);
    break;
  }
  CoverPlainList();
}

void UIChapterRewardItem::CoverPlainList() {
  RectTransform& list = Root_RewardList_Normal->GetRectTransform();
  Layout::RebuildNow(list);
  Mask_Lock_Flexible->GetComponent<RectTransform>()->SetSizeDelta(list.SizeDelta());
  Btn_Recieve_Flexible->GetRectTransform().SetSizeDelta(list.SizeDelta());
}

bool UIChapterRewardItem::CreatReward(const std::string& entry, Ref<Transform> list) {
  std::vector<std::string> parts = Text::Split(entry, ":");
  parts.resize(3);
  const std::optional<int> id = TryParse<int>(parts[1]), count = TryParse<int>(parts[2]);
  const bool isItem = parts[0] == "80";
  if (!id || (isItem && !count)) return false;
  if (isItem) {
    CreatRewardItem(*id, *count, list);
  } else if (const auto goods = GameDataHelper::GetLocalDropItemFromString(entry); !goods.empty() && goods[0].armor) {
    RewardItemInfo& cell = NewCell(list);
    cell.SetArmor(goods[0].armor, false);
    SetActive(cell.Root_Recieved, curData->IsRecieved);
  } else {
    CreatRewardWeapon(*id, list);
  }
  return true;
}

RewardItemInfo& UIChapterRewardItem::NewCell(Ref<Transform> list) const {
  return *Instantiate(Prefab_RewardItem, list);
}

void UIChapterRewardItem::CreatRewardItem(int itemId, int count, Ref<Transform> list) {
  RewardItemInfo& cell = NewCell(list);
  cell.SetItem(itemId, count, false, curData->IsRecieved);
  cell.InitClickShowDetail();
}

void UIChapterRewardItem::CreatRewardWeapon(int weaponId, Ref<Transform> list) {
  NewCell(list).SetWeapon(weaponId, curData->IsRecieved);
}

void UIChapterRewardItem::OnClickRecieveHandle() {
  const auto& level = *curData->orderData;
  EventManager::QueueEvent(RewardTrack::Claim(level.ChapterId, level.Idx, false, Action_CallRefresh, mRewardView));
}

DESCRIBE(LevelNodeRewardData) {
  using T = LevelNodeRewardData;
  type.Fields<&T::orderData, &T::IsFirstNoede, &T::IsLastNode, &T::IsChapterNode, &T::IsNextTarget,
              &T::IsDuringProgress, &T::IsRecieved, &T::IsAccess, &T::progressRate>()
      .Properties<&T::CurCompleteChapterIndex, &T::CurCompleteLevelIndex>()
      .Methods<&T::Init>();
}

DESCRIBE(UIChapterRewardItem) {
  using V = UIChapterRewardItem;
  type.Inherits<HudView>()
      .Fields<&V::Panel_LevelNode_Lock, &V::Panel_LevelNode_UnLock, &V::Panel_ChpaterNode_Lock,
              &V::Panel_ChpaterNode_UnLock, &V::Text_ChpaterNode_Progress, &V::Text_ChpaterNode_Progress_Lock,
              &V::Text_NodeProgress, &V::Text_ChapterName, &V::Slider_Progress, &V::Img_NextTarget>()
      .Fields<&V::Obj_Handle, &V::Text_HandleProgress, &V::Root_SliderHandle, &V::Root_ChapterNodeHandle,
              &V::Root_LevelNodeHandle>()
      .Fields<&V::Prefab_RewardItem, &V::Scroll_RewardList, &V::Root_RewardList_Normal, &V::Root_RewardList,
              &V::Mask_Lock, &V::Mask_Lock_Flexible, &V::Btn_Recieve, &V::Btn_Recieve_Flexible, &V::Sprite_Access,
              &V::eventInfiltrate>()
      .State<&V::curData, &V::mRewardView, &V::Action_CallRefresh>()
      .Methods<&V::FlushUI, &V::InitRewardList, &V::CreatRewardItem, &V::CreatRewardWeapon, &V::OnClickRecieveHandle>();
}
