#include "game/progress/chapters/NextNightmare.h"

#include "data/design/VantrelData.h"
#include "data/design/dungeons/NightmareTables.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/text/Parse.h"
#include "net/game/messages/battle/RankMessages.h"

std::optional<NextNightmare> NextNightmare::After(const Internet::Data::BossFightInfo& boss,
                                                  const Vantrel::Data::VantrelData& tables) {
  constexpr int PhaseRow = 28;
  const auto phase = tables.GameConfig->GetInfo(PhaseRow);
  const auto next = tables.NightmareBossDifficultConfig->FindFirst(
      [&](const auto& row) { return row.Difficult == boss.Difficulty + 1 && row.CycleIndex == boss.Period; });
  if (!phase || !next) return std::nullopt;
  return NextNightmare{next->Difficult, next->ChapterID, engine::Parse<int>(phase->Value), next->ReqLevel};
}
