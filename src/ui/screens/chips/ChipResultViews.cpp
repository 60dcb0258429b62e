#include "ui/screens/chips/ChipResultViews.h"

#include "data/design/chips/ChipRows.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/time/TimedCallbacks.h"
#include "framework/game/values/Cells.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chips/UIChipItem.h"

using namespace engine;
using ChipParts::BioChip;

void ChipUpRankSuccessUIView::Show(int64_t chipId, Chip before) {
  Owner().SetActive(true);
  CurChipId = chipId;
  lastChipData = std::move(before);
  FlushUI();
}

void ChipUpRankSuccessUIView::FlushUI() {
  const Chip chip = ChipData();
  if (!chip) return;
  asset = ChipParts::EffectsOf(chip->Quality);
  PlayRankUpEffect();
  Widgets::SetText(Text_Effect, HudHelper::GetChipDes(*chip));
}

void ChipUpRankSuccessUIView::PlayRankUpEffect() {
  InitChipIconToRoot(lastChipData);
  ExtensionMethods::DestroyChildren(Root_Effect);
  ChipParts::Place(asset.Vfx_ChipUpRankOnce, Root_Effect);
  const auto reveal = [this] {
    InitChipIconToRoot(ChipData());
    ChipParts::Place(asset.Vfx_ChipUpRankLoop, Root_Effect);
  };
  wired_.Release();
  wired_.Keep(GameHelper::Wait(1, {this, reveal}));
}

void ChipUpRankSuccessUIView::InitChipIconToRoot(Chip chipData) {
  UIChipItem::Replace(Prefab_ChipItem, Root_SuccedChip).Show(std::move(chipData), ChipItemShowType::Detail);
}

void ChipUpRankSuccessUIView::OnClickBack() { ExtensionMethods::ExitObj(Owner()); }

void ChipUpgradeResultUIView::Show(int64_t chipId) {
  Owner().SetActive(true);
  CurChipId = chipId;
  const Chip chip = ChipData();
  if (!chip) return;
  InitChipVFX(*chip);
  InitPropertyPreview(*chip);
  InitChipDetail(*chip);
}

void ChipUpgradeResultUIView::InitChipVFX(const BioChip& chip) {
  for (int quality = static_cast<int>(ChipParts::Quality::PURPLE); const Object& effect : EffectObjList) {
    effect->SetActive(quality++ == static_cast<int>(chip.Quality));
  }
}

void ChipUpgradeResultUIView::InitPropertyPreview(const BioChip& chip) {
  const ChipStep step = ChipStep::Behind(chip);
  InitStarToRoot(Prefab_Star_normal, Root_StarPre, step.From.BiochipsStar);
  InitStarToRoot(Prefab_Star_normal, Root_StarNow, step.StarsAfter());
  ChipParts::ShowQualityName(Img_QualityPre, GameHelper::GetItemQuality(step.From.BiochipsQuality));
  ChipParts::ShowQualityName(Img_QualityNow, GameHelper::GetItemQuality(step.To.BiochipsQuality));
  ShowProperties(step, step.To);
  Widgets::SetActive(Panel_ChipEffect, step.IsRankUp());
  Widgets::SetText(Text_QualityTitle, step.IsRankUp() ? "品质提升" : "星级提升");
  Widgets::SetText(Text_PropertyTitle_Effect, HudHelper::GetChipDes(chip));
  Widgets::SetText(Text_ChipName, step.To.Name);
}

void ChipUpgradeResultUIView::InitChipDetail(const BioChip& chip) {
  ChipParts::ShowIcon(Img_Icon, chip);
  ChipParts::ShowFrame(Img_RankBg, chip.Quality);
  ChipParts::ShowStarBack(Img_RankBgStar, chip.Quality);
  InitStarToRoot(Prefab_Star_big, Root_Star, chip.StarNum);
}

void ChipUpgradeResultUIView::OnClickBack() { ExtensionMethods::ExitObj(Owner()); }

DESCRIBE(ChipUpRankSuccessUIView) {
  using V = ChipUpRankSuccessUIView;
  type.Inherits<BagChipView>()
      .Fields<&V::propUpEffectPrefab, &V::Prefab_ChipItem, &V::Text_Effect, &V::Root_SuccedChip, &V::Root_Effect,
              &V::Root_EffectUp>()
      .State<&V::asset, &V::lastChipData>()
      .Methods<&V::FlushUI, &V::PopRankUp, &V::OnClickBack>();
}

DESCRIBE(ChipUpgradeResultUIView) {
  using V = ChipUpgradeResultUIView;
  type.Inherits<ChipStepView>()
      .Fields<&V::Text_ChipName, &V::Text_QualityTitle, &V::Text_PropertyTitle_Effect, &V::EffectObjList,
              &V::Img_QualityPre, &V::Img_QualityNow, &V::Img_RankBg, &V::Img_RankBgStar, &V::Img_Icon, &V::Root_Star,
              &V::Root_StarPre, &V::Root_StarNow, &V::Panel_ChipEffect, &V::Prefab_Star_big, &V::Prefab_Star_normal>()
      .Methods<&V::OnClickBack>();
}
