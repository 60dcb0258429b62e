#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// One item.
struct ItemData : DataModelBase {
  int ItemID = 0;
  std::string ItemName;
  std::string ItemDescription;
  std::string ItemTag;      // a word; see ItemTable::GetItemTag
  std::string ItemType;     // a word; see ItemTable::GetItemType
  std::string ItemQuality;  // a colour word
  int NotInBag = 0;
  int ItemSuperposition = 0;
  int ItemUse = 0;
  int ItemInUse = 0;
  int ItemShow = 0;
  std::string Icon;
  int DropGroupId = 0;
  std::string Model;
  int ShowType = 0;  // as a drop: 1 flat, 2 a model
  int ArmorGrade = 0;
  std::string Skip;

  DESCRIBED(ItemData)
};

// A screen that an item leads to.
struct ItemSkipData : DataModelBase {
  int SkipID = 0;
  std::string SkipInterface;
  std::string ItemTextDisplay;
  int Skip = 0;

  DESCRIBED(ItemSkipData)
};

// A group of weighted rewards.
struct RewardGroupData : DataModelBase {
  int Id = 0;
  int DropoutID = 0;
  std::string WeightIDs;
  std::string Description;

  DESCRIBED(RewardGroupData)
};

// One weighted reward.
struct RewardWeightData : DataModelBase {
  int Id = 0;
  int WeightID = 0;
  int Weight = 0;
  int Type = 0;
  int ItemID = 0;
  int ltemNumber = 0;
  std::string ItemDescription;

  DESCRIBED(RewardWeightData)
};

}  // namespace Vantrel::Data::Model
