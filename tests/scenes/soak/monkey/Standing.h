#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/types/Described.h"

namespace Internet::Data {
struct PlayerInfo;
}

// What a player's record holds, as amounts by name, for one process to tell another.
struct Standing {
  using Amounts = engine::Dictionary<std::string, int64_t>;

  // The flag in which the game counts its reports. The account is saved as a whole, so one with this count or a higher
  // one has come from the reported one.
  static constexpr const char* MarkKey = "ReportsMade";
  // A report is a line of this and the JSON.
  static constexpr std::string_view Prefix = "Confirmed: ";

  Amounts Lasting;  // which no play makes less
  Amounts Goods;    // which may be spent
  bool IsInBattle = false;

  static Standing Of(const Internet::Data::PlayerInfo& record, int mark);
  // Throws when `held` has less of anything.
  static void Require(const Amounts& held, const Amounts& due, const std::string& source);

  DESCRIBED(Standing)
};
