#include "ui/screens/chapters/ChapterWidgets.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/chapters/ChapterTables.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/values/Cells.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "game/progress/chapters/NextNightmare.h"
#include "net/game/messages/battle/RankMessages.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chapters/RunStarts.h"
#include "ui/screens/map/ChapterNode.h"
#include "ui/widgets/items/ItemDetailWindow.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;
using namespace Widgets;
using Vantrel::Data::LocalData;

namespace {

std::string TwoDigitNumber(int chapterId) {
  return Format("{0:00}", ChapterSystem::Instance().GetChapterNumber(chapterId));
}

const std::string& DropsOf(int chapterId) { return LocalData().ChapterConfig->GetInfo(chapterId)->RewardIcon; }

const UIStaticChapterData& Looks() { return StaticDataUtils::Instance()->GameBaseData->UIStaticData.chapterData; }

}  // namespace

void ChapterDropItem::Fill(const Ref<Transform>& list, const std::string& items, Callback<int> clicked,
                           Ref<SceneObject> prefab) {
  FillRows<ChapterDropItem>(list, prefab, GameHelper::Text1Split(items), [&](ChapterDropItem& cell, int id) {
    cell.UpdateItem(id);
    cell.clickHandler = [clicked](Ref<ChapterDropItem>, int itemId) { clicked(itemId); };
  });
}

void ChapterDropItem::OnStart() {
  wired_.OnClick(button, [this] { clickHandler(this, _itemId); });
}

void ChapterDropItem::UpdateItem(int itemId) {
  _itemId = itemId;
  const auto item = LocalData().ItemConfig->GetInfo(itemId);
  if (!item) return;
  SetSprite(frame, ItemLooks::OfQuality(GameHelper::GetItemQuality(item->ItemQuality)).icon);
  SetIcon(icon, item->Icon);
}

void ChapterDropPanel::ShowDropItem(int chapterId) {
  ShowDetail(NoItem);
  SetText(textChapterIdx, TwoDigitNumber(chapterId));
  ChapterDropItem::Fill(dropItemContent, DropsOf(chapterId),
                        {this, [this](int itemId) { ShowDetail(itemId == _currentClickedItemId ? NoItem : itemId); }});
}

void ChapterDropPanel::ShowDetail(int itemId) {
  _currentClickedItemId = itemId;
  SetActive(detail, itemId != NoItem);
  if (itemId != NoItem) detail->UpdateItem(itemId);
}

void UnlockChapterInfo::UpdateData(int chapterId) {
  SetText(textChapterIdx, TwoDigitNumber(chapterId));
  const Shared<ChapterResData> chapter = ChapterSystem::MapChapterIdToData.At(chapterId);
  SetText(textChapterTitle, chapter->chapterName);
  SetActive(hardChapterMark, chapter->difficulty == ChapterMaps::Hard);
  SetIcon(imageChapterIcon, Format("chapter_{0}", chapterId));
  ChapterDropItem::Fill(dropItemContent, DropsOf(chapterId),
                        {this, [this](int itemId) {
                           ExtensionMethods::OpenObjClickedClose(itemDetail->Owner());
                           itemDetail->UpdateItem(itemId);
                         }});
}

void LevelIconItem::Set(int chapId) {
  const ChapterSystem& chapters = ChapterSystem::Instance();
  if (!chapters.IsChapterUnLocked(chapId)) return SetLock();
  SetActive(data.selectFrame, chapId == chapters.currentChapterIdMain());
  SetOpen(chapters.IsChapterComplete(chapId));
  SetBaseInfo(*ChapterSystem::MapChapterIdToData.At(chapId));
}

void LevelIconItem::SetLock() {
  ShowParts(false);
  SetActive(data.selectFrame, false);
  SetSprite(data.icon, Looks().chapterItemUnLockIcon);
}

void LevelIconItem::SetOpen(bool complete) {
  ShowParts(true);
  SetActive(data.completeMark, complete);
  data.chapter->SetOutlineColor(complete ? Looks().chapterTitleFinishedColor : Looks().chapterTitleNowColor);
  SetSprite(data.completeFrame, complete ? Looks().chapterItemFinishedFrame : Looks().chapterItemNowFrame);
}

void LevelIconItem::ShowParts(bool open) {
  SetActive(data.button, open);
  SetActive(data.chapter, open);
  SetActive(data.completeFrame, open);
}

void LevelIconItem::SetBaseInfo(const ChapterResData& chapter) {
  SetText(data.chapter, chapter.chapterNum);
  SetText(data.completeText, UIDataHelper::GetChapterCount(chapter.currentCompleteLevel, chapter.levelLength));
  SetSprite(data.icon, Looks().chapterItemOnGoingOrCompleteIcon);
}

void NightmareBossView::OnEnable() {
  const auto next = NextNightmare::After(OrEmpty(RecordView::Current()->BossFightInfo), LocalData());
  SetText(textNext, next ? Format("{0}级后抵达第{1}阶段，将唤醒更深的梦魇。", next->PlayerLevel, next->Phase)
                         : "这是最深的梦魇。");
}

void NightmareBossView::OnBattleClicked() {
  EndOfRunQuestion::AskBefore(EndOfRunQuestion::Nightmare,
                              [] { EventManager::QueueEvent(NetworkEvent(NetworkEventType::GetNightmareBossInfo)); });
}

void TaskPanelView::OnEnable() {
  SetActive(Task1, true);
  SetActive(Task2, false);
  SetActive(Task3, false);
}

DESCRIBE(ChapterDropItem) {
  using T = ChapterDropItem;
  type.Inherits<Component>()
      .Fields<&T::frame, &T::icon, &T::button, &T::firstComplete>()
      .State<&T::clickHandler>()
      .Methods<&T::UpdateItem, &T::ShowFirstComplete>();
}

DESCRIBE(ChapterDropPanel) {
  using T = ChapterDropPanel;
  type.Inherits<Component>().Fields<&T::dropItemContent, &T::detail, &T::textChapterIdx>().Methods<&T::ShowDropItem>();
}

DESCRIBE(UnlockChapterInfo) {
  using T = UnlockChapterInfo;
  type.Inherits<Component>()
      .Fields<&T::textChapterIdx, &T::textChapterTitle, &T::hardChapterMark, &T::imageChapterIcon, &T::dropItemContent,
              &T::itemDetail>()
      .Methods<&T::UpdateData>();
}

DESCRIBE(LevelIconData) {
  using T = LevelIconData;
  type.Fields<&T::chapter, &T::completeText, &T::completeFrame, &T::completeMark, &T::icon, &T::selectFrame,
              &T::button>();
}

DESCRIBE(LevelIconItem) {
  using T = LevelIconItem;
  type.Inherits<Component>()
      .Fields<&T::data>()
      .Methods<&T::Set, &T::SetLock, &T::SetComplete, &T::SetOngoing, &T::SetBaseInfo>();
}

DESCRIBE(NightmareBossView) {
  type.Inherits<Component>().Fields<&NightmareBossView::textNext>().Methods<&NightmareBossView::OnBattleClicked>();
}

DESCRIBE(TaskPanelView) {
  using T = TaskPanelView;
  type.Inherits<Component>().Fields<&T::Task1, &T::Task2, &T::Task3, &T::Check1, &T::Check2, &T::Check3>();
}

DESCRIBE(ResCountView) { type.Inherits<Component>().Fields<&ResCountView::ResText>(); }
