#pragma once
#include "data/design/DesignRow.h"

namespace Vantrel::Data::Model {

// When a system of the game opens.
struct SystemOpenData : DataModelBase {
  int Id = 0;  // a BUSINESS_MOD
  std::string SystemName;
  std::string OpenCondition;
  int PlayerLevel = 0;
  std::string Icon;
  std::string Desc;

  bool isOpen = false;  // seen open since the game started

  DESCRIBED(SystemOpenData)
};

// One system of the game.
struct BusinessModData : DataModelBase {
  int Id = 0;  // a BUSINESS_MOD
  std::string BusinessMod;
  std::string OpenCondition;
  std::string Icon;
  int OpenLV = 0;
  std::string Description;

  DESCRIBED(BusinessModData)
};

}  // namespace Vantrel::Data::Model
