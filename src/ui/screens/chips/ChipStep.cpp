#include "ui/screens/chips/ChipStep.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/text/Label.h"
#include "game/progress/RecordView.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "ui/widgets/upgrade/UpgradeEffects.h"

using namespace engine;
using ChipParts::BioChip;
using Vantrel::Data::LocalData;
using Vantrel::Data::Model::ChipStarData;

namespace {

const ChipStarData& StarRowOf(const BioChip& chip) {
  return OrEmpty(LocalData().ChipStarDatas->GetChipStarData(chip.Code, chip.StarNum));
}

}  // namespace

ChipStep ChipStep::Ahead(const BioChip& chip) {
  const auto next = LocalData().ChipStarDatas->GetChipNextStarData(chip.Code, chip.StarNum);
  return {StarRowOf(chip), next ? *next : StarRowOf(chip)};
}

ChipStep ChipStep::Behind(const BioChip& chip) {
  const auto last = LocalData().ChipStarDatas->GetChipLastStarData(chip.Code, chip.StarNum);
  return {last ? *last : StarRowOf(chip), StarRowOf(chip)};
}

bool ChipStep::IsAtTop(const BioChip& chip) {
  return chip.Quality >= ChipParts::Quality::RED && chip.StarNum >= StarsToARank;
}

bool ChipStep::LeadsNowhere() const {
  return From.BiochipsStar == To.BiochipsStar && From.BiochipsQuality == To.BiochipsQuality;
}

bool ChipStep::IsRankUp() const { return To.BiochipsStar == 0 || To.BiochipsQuality != From.BiochipsQuality; }

int ChipStep::StarsAfter() const { return IsRankUp() ? 0 : To.BiochipsStar; }

ChipParts::Chip BagChipView::ChipData() const { return RecordView::Current().Chips().ValueOr(CurChipId); }

void BagChipView::ShowGainSince(const Chip& before, const Object& prefab, const Anchor& root) const {
  const Chip chip = ChipData();
  if (!before || !chip) return;
  const float old = GameDataHelper::CalcChipCE(*before), now = GameDataHelper::CalcChipCE(*chip);
  if (old < now) PropUpEffect::Show(prefab, root->Owner(), old, now - old);
}

void ChipStepView::ShowProperties(const ChipStep& step, const ChipStarData& shown) {
  using Row = ChipStarData;
  const auto show = [&](const Label& title, const Label& value, const Label& up, auto name, auto lift) {
    const float gain = step.To.*lift - step.From.*lift;
    Widgets::SetText(title, step.To.*name);
    Widgets::SetText(value, shown.*lift);
    Widgets::SetText(up, Format("+  {0}", gain));
    Widgets::SetActive(up, gain > 0);
  };
  show(Text_PropertyTitle_Health, Text_PropertyValue_Health, Text_PropertyValue_Health_Up, &Row::MainProps1,
       &Row::Mainpropslift1);
  show(Text_PropertyTitle_Atk, Text_PropertyValue_Atk, Text_PropertyValue_Atk_Up, &Row::MainProps2,
       &Row::Mainpropslift2);
  show(Text_PropertyTitle_Def, Text_PropertyValue_Def, Text_PropertyValue_Def_Up, &Row::MainProps3,
       &Row::Mainpropslift3);
}

DESCRIBE(BagChipView) {
  type.Inherits<HudView>().State<&BagChipView::CurChipId>().Properties<&BagChipView::ChipData>();
}

DESCRIBE(ChipStepView) {
  using V = ChipStepView;
  type.Inherits<BagChipView>()
      .Fields<&V::Text_PropertyTitle_Health, &V::Text_PropertyValue_Health, &V::Text_PropertyValue_Health_Up,
              &V::Text_PropertyTitle_Atk, &V::Text_PropertyValue_Atk, &V::Text_PropertyValue_Atk_Up,
              &V::Text_PropertyTitle_Def, &V::Text_PropertyValue_Def, &V::Text_PropertyValue_Def_Up>();
}
