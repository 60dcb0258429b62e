// The framework stands below the tables; here it learns where to read the few rows that it needs.
#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/scene/Application.h"
#include "framework/game/account/RandomNames.h"
#include "framework/game/time/TimeHelper.h"

using Vantrel::Data::LocalData;

AT_STAGE(OfferSettingRows, engine::Stage::BeforeFirstScene) {
  GameHelper::TimeHelper.SetDailyResetSource(
      [] { return LocalData().TimeConfig->GetByType(Internet::Data::TIME_TYPE::RAID_TIME_POINT)->TimeValue; });
  GameHelper::SetNamePartsSource([] {
    std::vector<GameHelper::NameParts> rows;
    for (const auto& row : *LocalData().RandNameTable) rows.push_back({row->PredecessorName, row->SuccessorName});
    return rows;
  });
}
