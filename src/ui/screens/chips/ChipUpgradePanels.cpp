#include "ui/screens/chips/ChipUpgradePanels.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/chips/FragmentTables.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/values/Cells.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/screen/Notices.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chips/ChipResultViews.h"
#include "ui/screens/chips/UIChipItem.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/upgrade/UpItemAmountArea.h"
#include "ui/widgets/upgrade/UpgradeParts.h"

using namespace engine;
using ChipParts::BioChip;
using Vantrel::Data::LocalData;

namespace {

constexpr int Alloy = 122001;

// A cell that opens its item's details.
RewardItemInfo& AddItemCell(const ChipParts::Object& prefab, const ChipParts::Anchor& root) {
  RewardItemInfo& cell = *ChipParts::Place(prefab, root)->GetComponent<RewardItemInfo>();
  cell.InitClickShowDetail();
  return cell;
}

}  // namespace

Shared<Vantrel::Data::Model::ChipStarData> ChipUpgradeDetailUIView::ChipNextStarData() const {
  const Chip chip = ChipData();
  return chip ? LocalData().ChipStarDatas->GetChipNextStarData(chip->Code, chip->StarNum) : nullptr;
}

// By the server's record: the local one, which the table asks, learns of a new level only when the hub tells it.
bool ChipUpgradeDetailUIView::HasUnLockLv() const {
  const auto next = ChipNextStarData();
  return next && RecordView::Current().Level() >= next->LV;
}

void ChipUpgradeDetailUIView::Show(int64_t chipId, Chip before, bool isResult) {
  CurChipId = chipId;
  lastChipData = std::move(before);
  IsUpgradeResult = isResult;
  const Chip chip = ChipData();
  if (!chip) return;
  InitCurChipDetail(chip);
  InitPropertyPreview(*chip);
  InitUpgradeMaterial(ChipStep::Ahead(*chip));
  Widgets::SetActive(UpItemAmountArea, true);
  UpItemAmountArea->SetItems(needIds);
  InitButton(*chip);
  Widgets::SetActive(chipUpgradeResultUIView, false);
  if (ChipStep::IsAtTop(*chip)) Action_RefreshUpgradeFull(chip);
  if (IsUpgradeResult) ExtensionMethods::StartAllEffect(Vfx_Upgrade);
}

void ChipUpgradeDetailUIView::CheckCosts() {
  const Chip chip = ChipData();
  if (!chip) return;
  InitUpgradeMaterial(ChipStep::Ahead(*chip));
  InitButton(*chip);
}

void ChipUpgradeDetailUIView::InitCurChipDetail(const Chip& chip) {
  Widgets::SetText(Text_ChipDetailName, ChipParts::InRankColor(chip->Name.value_or(""), chip->Quality));
  Widgets::SetText(Text_ChipRank, GameDataHelper::CalcChipCE(*chip));
  Widgets::SetText(Text_Cur_Effect, HudHelper::GetChipDes(*chip));
  UIChipItem::Replace(Prefab_ChipItem, Root_ChipDetail)
      .Show(chip, ChipItemShowType::Detail, false, ChipSlotType::None, 1, IsUpgradeResult);
  ChipParts::ShowQualityName(Img_Quality, chip->Quality);
  ChipParts::ShowStars(Prefab_QualityStar, Root_QualityStar, chip->StarNum);
}

void ChipUpgradeDetailUIView::InitPropertyPreview(const BioChip& chip) {
  const ChipStep step = ChipStep::Ahead(chip);
  ShowProperties(step, step.From);
  Widgets::SetActive(Text_Full, step.LeadsNowhere());
  Widgets::SetActive(Panel_NextRank, !step.LeadsNowhere());
  Widgets::SetActive(Panel_Property_Preview, !step.LeadsNowhere() && step.IsRankUp());
  if (step.LeadsNowhere()) return;

  ChipParts::ShowQualityName(Img_Quality_Next, GameHelper::GetItemQuality(step.To.BiochipsQuality));
  ChipParts::ShowStars(Prefab_QualityStar, Root_QualityStar_Next, step.StarsAfter());
  if (!step.IsRankUp()) return;

  const int quality = static_cast<int>(chip.Quality);
  const std::string nextRank = ChipParts::RankOf(ChipParts::Quality{quality + 1}).Rank_Str;
  Widgets::SetText(Text_PropertyTitle_Effect_Rank, Format("<color=#f54952>等级{0}:</color>", quality - 1));
  Widgets::SetText(Text_PropertyTitle_Effect, HudHelper::GetChipDes(chip, 1, true) + "（解锁:" + nextRank + "）");
}

void ChipUpgradeDetailUIView::InitUpgradeMaterial(const ChipStep& step) {
  ExtensionMethods::DestroyChildren(Root_UpgradeMaterial);
  HasEnoughItem = true;
  needIds.clear();
  if (!step.LeadsNowhere() && !step.To.Expend.empty()) {
    for (bool first = true; const auto& entry : Text::Split(step.To.Expend, "|")) {
      const ItemCost cost = ItemCost::Parse(entry);
      HasEnoughItem &= CreatMaterialToRoot(cost.ItemId, cost.Count);
      if (!std::exchange(first, false)) needIds.push_back(cost.ItemId);
    }
  }
  if (needIds.empty()) needIds = {0};
}

bool ChipUpgradeDetailUIView::CreatMaterialToRoot(int ItemId, int count) {
  const auto item = LocalData().ItemConfig->GetInfo(ItemId);
  if (!item) return false;
  const int owned = RecordView::Current().ItemCount(ItemId);
  const std::string text = owned < count ? Format("{0}/<color={1}>{2}</color>", owned, UpgradeParts::BrightRed, count)
                                         : Format("{0}/{1}", owned, count);
  AddItemCell(Prefab_ChipUpgradeMaterial, Root_UpgradeMaterial).SetItemView(*item, text, false, false);
  return owned >= count;
}

void ChipUpgradeDetailUIView::InitButton(const BioChip& chip) {
  const bool hasStep = !ChipStep::Ahead(chip).LeadsNowhere(), ranksUp = chip.StarNum == ChipStep::StarsToARank;
  const bool possible = HasEnoughItem && HasUnLockLv();
  Widgets::SetActive(Btn_Upgrade, hasStep && !ranksUp);
  Widgets::SetActive(Btn_UpRank, hasStep && ranksUp);
  Btn_Upgrade->SetInteractable(possible);
  Btn_UpRank->SetInteractable(possible);
  Widgets::SetActive(Btn_UpgradeLock, hasStep && !possible);
  wired_.OnClick(Btn_UpgradeLock, On<&ChipUpgradeDetailUIView::OnClickLock>(this));
}

void ChipUpgradeDetailUIView::OnClickLock() {
  if (!HasUnLockLv()) {
    mWarnView->Show(Format("需要玩家等级达到{0}级", OrEmpty(ChipNextStarData()).LV));
  } else if (!HasEnoughItem) {
    mWarnView->Show("当前材料不足");
  }
}

void ChipUpgradeDetailUIView::OnClickBack() { ExtensionMethods::ExitObj(Panel_UpItem); }

void ChipUpgradeFullUIView::Show(int64_t chipId) {
  CurChipId = chipId;
  FlushUI();
}

void ChipUpgradeFullUIView::FlushUI() {
  const Chip chip = ChipData();
  if (!chip) return;
  const int fragment = OrEmpty(LocalData().ChipPuzzleDatas->GetInfo(chip->Code)).BiochipsFragments;
  UIChipItem::Replace(Prefab_ChipItem, Root_ChipDetail).Show(chip, ChipItemShowType::Detail);
  InitRewardItem(Root_Chip, fragment, RecordView::Current().ItemCount(fragment));
  InitRewardItem(Root_Puzzle, Alloy, RecordView::Current().ItemCount(Alloy));
  Widgets::SetActive(UpItemAmountArea, true);
  UpItemAmountArea->SetItems({Alloy});
  Widgets::SetText(Text_Effect, HudHelper::GetChipDes(*chip));
}

void ChipUpgradeFullUIView::InitRewardItem(Anchor Root, int ItemId, int Count) {
  ExtensionMethods::DestroyChildren(Root);
  const auto item = LocalData().ItemConfig->GetInfo(ItemId);
  if (!item) return Log::Error("【物品表Id Error】 :不存在Id为{0}物品!", ItemId);
  AddItemCell(Prefab_RewardItem, Root).SetItem(*item, Count, false, false);
}

void ChipUpgradeFullUIView::OnClickBack() { ExtensionMethods::ExitObj(Panel_UpItem); }

DESCRIBE(ChipUpgradeDetailUIView) {
  using V = ChipUpgradeDetailUIView;
  type.Inherits<ChipStepView>()
      .Fields<&V::rankUpView, &V::chipUpgradeResultUIView, &V::mWarnView, &V::UpItemAmountArea, &V::Btn_Upgrade,
              &V::Btn_UpRank, &V::Btn_UpgradeLock, &V::propUpEffectPrefab, &V::Prefab_ChipItem,
              &V::Prefab_ChipUpgradeMaterial, &V::Prefab_QualityStar, &V::Panel_UpItem, &V::Vfx_Upgrade>()
      .Fields<&V::Root_EffectUp, &V::Root_ChipDetail, &V::Root_UpgradeMaterial, &V::Root_QualityStar,
              &V::Root_QualityStar_Next, &V::Panel_NextRank, &V::Panel_Property_Preview,
              &V::Text_PropertyTitle_Effect_Rank, &V::Text_PropertyTitle_Effect, &V::Text_Cur_Effect,
              &V::Text_ChipDetailName, &V::Text_ChipRank, &V::Text_Full, &V::Img_Quality, &V::Img_Quality_Next>()
      .State<&V::lastChipData, &V::IsUpgradeResult, &V::needIds, &V::HasEnoughItem>()
      .Properties<&V::ChipNextStarData, &V::HasUnLockLv>()
      .Methods<&V::OnClickLock, &V::PopRankUp, &V::OnClickBack>();
}

DESCRIBE(ChipUpgradeFullUIView) {
  using V = ChipUpgradeFullUIView;
  type.Inherits<BagChipView>()
      .Fields<&V::UpItemAmountArea, &V::Prefab_ChipItem, &V::Prefab_RewardItem, &V::Panel_UpItem, &V::Root_ChipDetail,
              &V::Root_Chip, &V::Root_Puzzle, &V::Text_Effect>()
      .Methods<&V::FlushUI, &V::OnClickBack>();
}
