#pragma once
// What the views of a chip's upgrade share.
#include "ui/framework/screen/HudView.h"
#include "ui/screens/chips/ChipParts.h"

namespace Vantrel::Data::Model {
struct ChipStarData;
}

// From one row of a chip's star table to another. Where the table has no row to go to, both are the same.
struct ChipStep {
  static constexpr int StarsToARank = 3;

  const Vantrel::Data::Model::ChipStarData &From, &To;

  static ChipStep Ahead(const ChipParts::BioChip& chip);
  static ChipStep Behind(const ChipParts::BioChip& chip);
  // Red with three stars.
  static bool IsAtTop(const ChipParts::BioChip& chip);

  bool LeadsNowhere() const;
  // The table is keyed by the star, so it cannot have a second star 0: a row of another quality is a rank-up too.
  bool IsRankUp() const;
  int StarsAfter() const;
};

// The base of views that show a chip of the bag. Their first argument is its id.
class BagChipView : public HudView {
 public:
  using Anchor = ChipParts::Anchor;
  using Chip = ChipParts::Chip;
  using Image = ChipParts::Image;
  using Label = engine::Ref<engine::Label>;
  using Object = ChipParts::Object;

  static constexpr int64_t NoChip = -1;

  int64_t CurChipId = NoChip;

  // None when the bag has no such chip.
  Chip ChipData() const;

 protected:
  // The arguments, with NoChip for a missing id.
  static engine::Args WithId(const engine::Args& args) { return args.empty() ? engine::Args{NoChip} : args; }
  // The gain label, when the chip is worth more than `before`.
  void ShowGainSince(const Chip& before, const Object& prefab, const Anchor& root) const;

  DESCRIBED(BagChipView)
};

// The base of those that list what a step does to its three properties.
class ChipStepView : public BagChipView {
 public:
  Label Text_PropertyTitle_Health, Text_PropertyValue_Health, Text_PropertyValue_Health_Up;
  Label Text_PropertyTitle_Atk, Text_PropertyValue_Atk, Text_PropertyValue_Atk_Up;
  Label Text_PropertyTitle_Def, Text_PropertyValue_Def, Text_PropertyValue_Def_Up;

 protected:
  // The step's gains beside the values of `shown`.
  void ShowProperties(const ChipStep& step, const Vantrel::Data::Model::ChipStarData& shown);

  DESCRIBED(ChipStepView)
};
