#pragma once
#include <optional>

namespace Vantrel::Data {
class VantrelData;
}
namespace Internet::Data {
struct BossFightInfo;
}

// The nightmare that takes the place of the player's, and what it asks for.
struct NextNightmare {
  int Difficulty = 0, ChapterId = 0;
  int Phase = 0;  // to be reached in the one before it
  int PlayerLevel = 0;

  // None after the last.
  static std::optional<NextNightmare> After(const Internet::Data::BossFightInfo& boss,
                                            const Vantrel::Data::VantrelData& tables);
};
