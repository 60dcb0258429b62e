#include "data/design/buffs/BuffRows.h"

#include "engine/base/types/Describe.h"

namespace Vantrel::Data::Model {

DESCRIBE(BuffBaseData) {
  type.Inherits<DataModelBase>()
      .Key<&BuffBaseData::Id>("id")
      .Column<&BuffBaseData::Name>("name")
      .Column<&BuffBaseData::Icon>("icon")
      .Columns<&BuffBaseData::Type>()
      .Column<&BuffBaseData::Rarity>("rarity")
      .Column<&BuffBaseData::Description>("description")
      .Column<&BuffBaseData::Description2>("description2")
      .Column<&BuffBaseData::Repeat>("repeatable")
      .Column<&BuffBaseData::Require>("require")
      .Column<&BuffBaseData::Anti>("anti")
      .Column<&BuffBaseData::Group>("group")
      .Column<&BuffBaseData::SelectedGWeightAddPercent>("groupPosiWeight")
      .Column<&BuffBaseData::BaseWeight>("baseWeight")
      .Column<&BuffBaseData::SelectedWeightAddPercent>("selfPosiWeight")
      .Column<&BuffBaseData::Param>("param")
      .Column<&BuffBaseData::DamageTag>("DmgTag")
      .Column<&BuffBaseData::PrePoseBuffId>("reqAnd")
      .Column<&BuffBaseData::PostPoseBuffId>("unlockBuff");
}

DESCRIBE(Abilities) {
  type.Inherits<DataModelBase>()
      .Key<&Abilities::Id>("id")
      .Column<&Abilities::Name>("name")
      .Column<&Abilities::Description>("description")
      .Column<&Abilities::Icon>("icon")
      .Column<&Abilities::Repeat>("repeatable")
      .Column<&Abilities::ChangeWeight>("posiWeight")
      .Column<&Abilities::BaseWeight>("baseWeight");
}

DESCRIBE(InsideGrowExp) {
  type.Inherits<DataModelBase>().Key<&InsideGrowExp::Lv>("InsideLv").Column<&InsideGrowExp::Exp>("InsideExp");
}

}  // namespace Vantrel::Data::Model
