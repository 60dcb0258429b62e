#include "ui/screens/endless/EndlessBonusRows.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/values/Cells.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/screens/chapters/RewardTrack.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/items/UIRewardView.h"

using namespace engine;
using namespace Widgets;

namespace {

constexpr int WidestRange = 23333;  // a wider one has no end

int EndlessChapter() { return ChapterSystem::Instance().endlessChapterId; }

void FillIcons(const Ref<Transform>& list, std::vector<LocalDropItemData> rewards, Callback<EndlessItemIcon&> finish) {
  std::erase_if(rewards, [](const LocalDropItemData& reward) { return !reward.item; });
  FillRows<EndlessItemIcon>(list, rewards, [&](EndlessItemIcon& icon, const LocalDropItemData& reward) {
    icon.SetItem(*reward.item, reward.num);
    finish(icon);
  });
}

}  // namespace

void EndlessItemIcon::SetItem(const Vantrel::Data::Model::ItemData& item, int amount) {
  const UIEquipQualityData look = ItemLooks::OfQuality(GameHelper::GetItemQuality(item.ItemQuality));
  SetSprite(rank, look.icon);
  SetSprite(rank_count, look.levelBg);
  SetIcon(icon, item.Icon);
  SetText(count, amount);
  SetActive(count, amount > 1);
  SetActive(Mask_Lock, false);
  SetActive(Panel_Recieved, false);
}

void EndlessItemIcon::SetItemRecieveState(bool IsLock, bool IsRecieved, int pIdx) {
  Idx = pIdx;
  SetActive(Mask_Lock, IsLock);
  SetActive(Panel_Recieved, IsRecieved && !IsLock);
  wired_.OnClick(Btn_Recieve, On<&EndlessItemIcon::OnClickRecieveReward>(this));
}

void EndlessItemIcon::OnClickRecieveReward() {
  EventManager::QueueEvent(RewardTrack::Claim(EndlessClaimChapter, Idx, false, Action_CallRefresh, mRewardView));
}

void EndlessBonusLevelItem::SetItems(const std::vector<LocalDropItemData>& one, int pIdx,
                                     Callback<> Action_CallRefresh) {
  IsLock = RewardTrack::Progress(EndlessChapter()) < pIdx;
  IsRecieved = RewardTrack::IsClaimed(EndlessChapter(), pIdx);
  FillIcons(iconGroup, one, [&](EndlessItemIcon& icon) {
    icon.SetItemRecieveState(IsLock, IsRecieved, pIdx);
    icon.Action_CallRefresh = Action_CallRefresh;
  });
}

void EndlessBonusLevelBar::SetBar(int idx, int nextIdx, int preIdx) {
  const UIStaticEndlessData& config = StaticDataUtils::Instance()->GameBaseData->UIStaticData.endlessData;
  const int reached = RewardTrack::Progress(EndlessChapter());
  const bool isOnTheWay = idx < reached && reached < nextIdx;
  SetText(nodeIdx, idx);
  SetText(sideIdx, idx);
  SetText(selfIdxText, reached);
  SetSprite(node, reached < idx ? config.notCompleteNode : config.completeNode);
  bar->SetValue(isOnTheWay      ? static_cast<float>(reached - idx) / static_cast<float>(nextIdx - idx)
                : reached > idx ? 1
                                : 0);
  bar->Handle()->Owner().SetActive(isOnTheWay);
  SetActive(bar, idx != nextIdx);
  SetActive(NextTarget, preIdx <= reached && reached < idx);
}

void EndlessBonusUnit::Set(RankRange range, const std::vector<LocalDropItemData>& rewards,
                           const UIStaticEndlessData& config) {
  const int width = range.right - range.left;
  SetSprite(frame, GetSprite(range.right, config));
  SetText(rankText, width == 0             ? ToString(range.left)
                    : width <= WidestRange ? Format("{0}-{1}", range.left, range.right)
                                           : Format("{0}+", range.left));
  FillIcons(iconGroup, rewards, nullptr);
}

Ref<Sprite> EndlessBonusUnit::GetSprite(int rank, const UIStaticEndlessData& config) {
  return config.rankSprites.at(rank <= 3 ? rank - 1 : rank >= 11 && rank <= 1000 ? 5 : 4);
}

DESCRIBE(EndlessItemIcon) {
  using V = EndlessItemIcon;
  type.Inherits<HudView>()
      .Fields<&V::rank, &V::rank_count, &V::icon, &V::count, &V::Btn_Recieve, &V::Mask_Lock, &V::Panel_Recieved,
              &V::mRewardView>()
      .State<&V::Idx, &V::Action_CallRefresh>()
      .Methods<&V::SetItem, &V::SetItemRecieveState, &V::OnClickRecieveReward>();
}

DESCRIBE(EndlessBonusLevelItem) {
  using V = EndlessBonusLevelItem;
  type.Inherits<HudView>().Fields<&V::iconGroup>().State<&V::IsLock, &V::IsRecieved>().Methods<&V::SetItems>();
}

DESCRIBE(EndlessBonusLevelBar) {
  using V = EndlessBonusLevelBar;
  type.Inherits<HudView>()
      .Fields<&V::bar, &V::NextTarget, &V::node, &V::nodeIdx, &V::sideIdx, &V::selfIdxText>()
      .Methods<&V::SetBar>();
}

DESCRIBE(EndlessBonusUnit) {
  using V = EndlessBonusUnit;
  type.Inherits<HudView>().Fields<&V::iconGroup, &V::frame, &V::rankText>().Methods<&V::Set, &V::GetSprite>();
}
