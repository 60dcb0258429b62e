#include "data/design/items/ItemRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(ItemData) {
  type.Inherits<DataModelBase>()
      .Key<&ItemData::ItemID>("ItemID")
      .Columns<&ItemData::ItemName, &ItemData::ItemDescription, &ItemData::ItemTag>()
      .Column<&ItemData::ItemType>("Itemtype")
      .Columns<&ItemData::ItemQuality, &ItemData::NotInBag, &ItemData::ItemSuperposition>()
      .Column<&ItemData::ItemUse>("ItemOutUse")
      .Columns<&ItemData::ItemInUse, &ItemData::ItemShow, &ItemData::Icon>()
      .Column<&ItemData::DropGroupId>("DropgroupID")
      .Columns<&ItemData::Model, &ItemData::ShowType, &ItemData::ArmorGrade, &ItemData::Skip>();
}

DESCRIBE(ItemSkipData) {
  type.Inherits<DataModelBase>()
      .Key<&ItemSkipData::SkipID>("SkipID")
      .Columns<&ItemSkipData::SkipInterface, &ItemSkipData::ItemTextDisplay, &ItemSkipData::Skip>();
}

DESCRIBE(RewardGroupData) {
  type.Inherits<DataModelBase>()
      .Key<&RewardGroupData::Id>("Id")
      .Columns<&RewardGroupData::DropoutID, &RewardGroupData::WeightIDs, &RewardGroupData::Description>();
}

DESCRIBE(RewardWeightData) {
  type.Inherits<DataModelBase>()
      .Key<&RewardWeightData::Id>("Id")
      .Columns<&RewardWeightData::WeightID, &RewardWeightData::Weight, &RewardWeightData::Type,
               &RewardWeightData::ItemID, &RewardWeightData::ltemNumber, &RewardWeightData::ItemDescription>();
}

}  // namespace Vantrel::Data::Model
