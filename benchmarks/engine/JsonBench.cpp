/*
 * Times one round trip of a 20-field record, from struct to text and back, against nlohmann-json
 * and Boost.JSON. Each round trip runs once and is compared with the original before it becomes a
 * contender, so a library that loses a field is never timed.
 */
#include <boost/describe/class.hpp>
#include <boost/json.hpp>
#include <nlohmann/json.hpp>

#include "Bench.h"
#include "engine/base/json/Json.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace {

struct Pilot {
  int64_t Id = 7'300'412'998'123, GuildId = 88'123'456'789, CreatedAt = 1'766'000'000, LastLogin = 1'766'740'000;
  int32_t Level = 42, Exp = 18'250, Coins = 1'250'000, Gems = 340, Energy = 60, Chapter = 7, Rank = 1'203, Stars = 55;
  float CritRate = 0.15f, MoveSpeed = 5.5f, Attack = 1234.75f;
  bool IsNew = false, HasPass = true;
  std::string Name = "Night Heron", Title = "第七小队", Avatar = "avatar_031";

  // Compares every member exactly, floats included, so the text must carry enough digits to
  // restore them.
  bool operator==(const Pilot&) const = default;
  DESCRIBED(Pilot)
};

// This list serves both other libraries. The description further down names the fields again, so a
// new field has to go into both.
#define PILOT_FIELDS                                                                                             \
  Id, GuildId, CreatedAt, LastLogin, Level, Exp, Coins, Gems, Energy, Chapter, Rank, Stars, CritRate, MoveSpeed, \
      Attack, IsNew, HasPass, Name, Title, Avatar
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Pilot, PILOT_FIELDS)
BOOST_DESCRIBE_STRUCT(Pilot, (), (PILOT_FIELDS))

DESCRIBE(Pilot) {
  using P = Pilot;
  type.Fields<&P::Id, &P::GuildId, &P::CreatedAt, &P::LastLogin, &P::Level, &P::Exp, &P::Coins, &P::Gems, &P::Energy,
              &P::Chapter, &P::Rank, &P::Stars, &P::CritRate, &P::MoveSpeed, &P::Attack, &P::IsNew, &P::HasPass,
              &P::Name, &P::Title, &P::Avatar>();
}

}  // namespace

BENCH(JsonRecord) {
  // Level differs from its default of 42, so a reader that hands back an untouched Pilot fails the
  // comparison.
  const Pilot pilot{.Level = 43};
  const auto roundTrip = [&](auto carry) {
    if (carry() != pilot) throw std::logic_error("the record came back changed");
    // The callable is copied into the contender because the parameter ends with this call. What it
    // refers to, pilot, lives until the benchmark returns.
    return bench::Contender{[carry] { bench::DoNotOptimize(carry()); }};
  };
  const auto ours = roundTrip([&] { return Json::Read<Pilot>(Json::Write(pilot)); });
  const char* what = "JSON: write and read 20 fields";
  bench::Compare(what, ours, "nlohmann-json",
                 roundTrip([&] { return nlohmann::json::parse(nlohmann::json(pilot).dump()).get<Pilot>(); }),
                 bench::FasterBy(5));
  namespace json = boost::json;
  bench::Compare(what, ours, "Boost.JSON", roundTrip([&] {
                   return json::value_to<Pilot>(json::parse(json::serialize(json::value_from(pilot))));
                 }),
                 bench::FasterBy(1.5));
}
