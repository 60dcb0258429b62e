#pragma once
#include "data/design/DesignTable.h"
#include "data/design/chapters/ChallengeRows.h"

namespace Vantrel::Data::Table {

class ChallengeTable : public KelvoTable<int, ChallengeData> {
  DESCRIBED(ChallengeTable)
};

class ChallengeGroupTable : public KelvoTable<int, ChallengeGroupData> {
  DESCRIBED(ChallengeGroupTable)
};

}  // namespace Vantrel::Data::Table
