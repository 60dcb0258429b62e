#include "ui/screens/chips/ChipDetailUIView.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/values/Cells.h"
#include "framework/game/values/Geometry.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/framework/screen/HudHelper.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/chips/ChipTerminalUIView.h"
#include "ui/screens/chips/UIChipItem.h"

using namespace engine;
using ChipParts::Quality;

namespace {

constexpr int OwnRank = 0, LockedRank = 1;

// As it begins that rank: each quality has a chip of the same name.
ChipParts::BioChip AtRank(ChipParts::BioChip chip, int rank) {
  const std::string& name = ChipParts::RowOf(chip).Name;
  const auto kind = Vantrel::Data::LocalData().ChipDatas->FindFirst([&](const auto& row) {
    return row.Name == name && static_cast<int>(GameHelper::GetItemQuality(row.Quality)) == rank;
  });
  if (!kind) return chip;
  chip.Code = kind->Id;
  chip.StarNum = 0;
  return chip;
}

}  // namespace

void ChipDetailUIView::Show(ChipParts::Chip chip, ChipItemShowType from) {
  CurChip = std::move(chip);
  showType = from;
  if (!CurChip) return;
  const bool installed = ChipParts::IsInMainSlot(*CurChip), fromTerminal = from == ChipItemShowType::Terminal_Install;
  slotType = installed ? ChipSlotType::Terminal : ChipSlotType::None;
  Widgets::SetActive(Btn_Install, !fromTerminal && !installed);
  Widgets::SetActive(Img_Bottom, !fromTerminal && installed);
  Widgets::SetActive(Btn_Switch, fromTerminal);
  InitButtonListener();
  InitChipTotalProperty(Panel_ChipProperty, CurChip);
  InitChipInfo();
  InitChipEffectPreview();
}

void ChipDetailUIView::InitButtonListener() {
  wired_.Release();
  wired_.OnClick(Btn_Install, On<&ChipDetailUIView::Install>(this));
  wired_.OnClick(Btn_Switch, On<&ChipDetailUIView::Switch>(this));
}

void ChipDetailUIView::Install() {
  OnClickBack();
  chipBagUIView->OnClickBack();
  if (!PlayerModel::IsNet()) return;
  EventManager::QueueEvent(NetworkEvent::LoadBioChip(CurChip->Id, Internet::Data::BIO_CHIP_SLOT_TYPE::MAIN,
                                                     chipTerminalUIView->mSlotIndex, nullptr));
}

void ChipDetailUIView::Switch() {
  OnClickBack();
  EventManager::QueueEvent(UIChipTerminalInstall());
}

void ChipDetailUIView::InitChipTotalProperty(Anchor pPanel_ChipProperty, ChipParts::Chip pChipData) {
  ChipParts::ShowSums(*pPanel_ChipProperty->Find("Img_PropertyBg"), {pChipData});
}

void ChipDetailUIView::InitChipInfo() {
  if (!CurChip) return;
  UIChipItem::Replace(Prefab_ChipItem, Root_ShowChip).Show(CurChip, ChipItemShowType::Detail, false, slotType);
  Widgets::SetText(Text_ChipName, ChipParts::InRankColor(ChipParts::RowOf(*CurChip).Name, CurChip->Quality));
  ChipParts::ShowQualityName(Img_Quality, CurChip->Quality);
  ChipParts::ShowIfAny(Img_RankBg, ChipParts::RankOf(CurChip->Quality).Rank_Spr);
  Widgets::SetText(Text_Effect, HudHelper::GetChipDes(*CurChip));
  Widgets::SetText(Text_ChipRank, GameHelper::FloorHalfToInt(GameDataHelper::CalcChipCE(*CurChip)));
}

void ChipDetailUIView::InitChipEffectPreview() {
  constexpr int top = static_cast<int>(Quality::RED);
  ExtensionMethods::DestroyChildren(Panel_StarUpEffect);
  const int own = static_cast<int>(CurChip->Quality);
  if (own >= top) return;
  const int base = static_cast<int>(GameHelper::GetItemQuality(ChipParts::RowOf(*CurChip).Quality));
  for (int rank = std::min(base + 1, top); rank <= top; ++rank) {
    CreatEffectDes(Panel_StarUpEffect, rank == own ? OwnRank : LockedRank, rank);
  }
}

void ChipDetailUIView::CreatEffectDes(Anchor Root_Effect, int LockType, int Rank) {
  const Object prefab = LockType == OwnRank      ? Prefab_CurEffect
                        : LockType == LockedRank ? Prefab_UpEffect
                                                 : Prefab_DownEffect;
  Transform& row = ChipParts::Place(prefab, Root_Effect)->GetTransform();
  std::string text = HudHelper::GetChipDes(LockType == OwnRank ? *CurChip : AtRank(*CurChip, Rank), 0, true, Rank);
  if (LockType == LockedRank) text += "（解锁：" + ChipParts::RankOf(Quality{Rank}).Rank_Str + "）";
  ChipParts::PartOf<Label>(row, "Panel_Box/Text_EffectTitle")->SetText(Format("等级{0}：", Rank - 2));
  ChipParts::PartOf<Label>(row, "Panel_Box/Text_EffectBack")->SetText(text);
}

void ChipDetailUIView::OnClickBack() { ExtensionMethods::ExitObj(Owner()); }

DESCRIBE(ChipDetailUIView) {
  using V = ChipDetailUIView;
  type.Inherits<HudView>()
      .Fields<&V::chipTerminalUIView, &V::chipBagUIView, &V::Root_ShowChip, &V::Panel_ChipProperty,
              &V::Panel_StarUpEffect, &V::Img_Quality, &V::Img_RankBg, &V::Prefab_ChipItem, &V::Prefab_CurEffect,
              &V::Prefab_UpEffect, &V::Prefab_DownEffect, &V::Img_Bottom, &V::Text_ChipName, &V::Text_ChipRank,
              &V::Text_Effect, &V::Btn_Install, &V::Btn_Switch>()
      .State<&V::CurChip, &V::showType, &V::slotType>()
      .Methods<&V::OnClickBack>();
}
