/*
 * Checks the game's wire messages through their reflected type descriptions: ids, JSON form, and
 * how absent and empty values differ. One helper lists the matching types in the registry, another
 * builds a JSON value for a type by walking its description, and the round-trip test feeds the
 * second with the first. That way a newly registered message is covered without a test of its own.
 * The later tests write single messages by hand and compare exact text or single fields.
 */
#include "net/game/messages/Messages.h"

#include <map>
#include <set>

#include "engine/base/json/Json.h"
#include "net/game/messages/Blank.h"
#include "support/EngineTest.h"

using namespace engine;
namespace Wire = Internet::Data;

namespace {

// Enums are taken by kind and name alone. Any other kind must also carry a message id, so a record
// that only serves as a part of messages is left out.
std::vector<const TypeInfo*> Catalogue(Kind kind) {
  std::vector<const TypeInfo*> types;
  for (const TypeInfo* type : Types::All()) {
    if (type->Kind != kind || !type->FullName.starts_with("Internet.Data.")) continue;
    if (kind == Kind::Enum || type->MessageId) types.push_back(type);
  }
  return types;
}

// The JSON of a value in which nothing is absent or zero and no two numbers are alike.
std::string Sample(const TypeInfo& type, int& counter) {
  // The counter is shared by reference through the whole recursion and every call takes the next
  // number, so two neighbouring fields of one type get different values and a mix-up between them
  // shows.
  const std::string number = std::to_string(++counter);
  switch (type.Kind) {
    case Kind::Bool:
      return "true";
    case Kind::Int32:
    case Kind::Enum:
      return number;
    case Kind::Int64:
      // Counts down from the largest 64-bit value. INT64_MAX - 1 has no exact double, so a detour
      // through floating point would change the digits.
      return std::to_string(INT64_MAX - counter);
    case Kind::Float:
      return number + ".1";
    case Kind::Text:
      return "\"文" + number + "\"";
    case Kind::Optional:
    case Kind::Shared:
      // The wrapper leaves no trace in the JSON, yet its call has used a number: an optional int
      // as first field of a record gives 3, after 1 for the record and 2 for the wrapper.
      return Sample(*type.Element, counter);
    case Kind::List:
      return "[" + Sample(*type.Element, counter) + "]";
    case Kind::Map: {
      // An enum is written as a number when it is a value but by its name when it is a key.
      const std::string key = type.Key->Kind == Kind::Enum ? type.Key->Enumerators.back().Name : number;
      return "{\"" + key + "\":" + Sample(*type.Element, counter) + "}";
    }
    default:
      break;
  }
  // A date gets past the switch like a record, so it must be caught before the walk over fields;
  // its JSON is a string.
  if (&type == &TypeOf<DateTime>()) return "\"2024-02-29T01:02:03.5Z\"";
  std::string text;
  for (const FieldInfo& field : type.Fields) {
    text += (text.empty() ? "\"" : ",\"") + field.Name + "\":" + Sample(*field.Type, counter);
  }
  return "{" + text + "}";
}

TEST(GameMessages, EachFeatureHasItsMessagesUnderDistinctIds) {
  std::set<int> ids;
  std::map<int, int> counts;
  for (const TypeInfo* type : Catalogue(Kind::Record)) {
    EXPECT_TRUE(type->Is(TypeOf<Quillet::QuilletSerializable>())) << type->Name;
    ids.insert(*type->MessageId);
    ++counts[*type->MessageId / 100];
  }
  const std::map<int, int> expected = {{119, 1},  {120, 6},  {121, 6}, {122, 14}, {123, 3},  {124, 9},
                                       {125, 11}, {126, 26}, {127, 5}, {128, 2},  {129, 11}, {130, 5},
                                       {131, 6},  {132, 1},  {133, 9}, {134, 3},  {135, 6},  {136, 2},
                                       {137, 12}, {138, 6},  {139, 8}, {140, 2},  {141, 3}};
  EXPECT_EQ(counts, expected);
  // The counts above also add up to 157. A shared id would leave them unchanged but make the set
  // smaller.
  EXPECT_EQ(ids.size(), 157u);
  EXPECT_EQ(Catalogue(Kind::Enum).size(), 29u);
  EXPECT_FALSE(TypeOf<Wire::GetBattleArchive>().MessageId);
}

TEST(GameMessages, EveryMessageComesBackAsItWasRead) {
  for (const TypeInfo* type : Catalogue(Kind::Record)) {
    int counter = 0;
    const std::string sample = Sample(*type, counter);
    const auto message = type->NewShared();
    Json::Read(sample, *type, message.get());
    std::string written;
    Json::Write(*type, message.get(), written);
    // Nothing in the sample is absent, so a field lost in reading or writing makes the two texts
    // differ.
    EXPECT_EQ(written, sample) << type->Name;
  }
}

TEST(GameMessages, BodiesAreWhatTheServerExpects) {
  Wire::InstallBioChip install;
  install.Id = 5;
  install.BioChipSlotType = Wire::BIO_CHIP_SLOT_TYPE::MAIN;
  install.SlotIndex = 1;
  EXPECT_EQ(Json::Write(install), R"({"Id":5,"BioChipSlotType":2,"SlotIndex":1})");

  Wire::BusinessModControl control;
  // INFINITY is a macro in the standard maths header; the C++ name has an underscore that the JSON
  // key lacks.
  control.BusinessModNotFlag.Ensure().Add(Wire::BUSINESS_MOD::INFINITY_, true);
  EXPECT_EQ(Json::Write(control), R"({"BusinessModNotFlag":{"INFINITY":true},"Condition":null})");

  // Absent fields are written as null rather than left out. A date has no absent state here and
  // shows its default, the first day of year 1.
  EXPECT_EQ(Json::Write(Wire::MailDetail()),
            R"({"Title":null,"Content":null,"Reward":null,"CreatedAt":"0001-01-01T00:00:00"})");
  EXPECT_EQ(Json::Write(Wire::GetPlayerInfo()), "{}");
}

TEST(GameMessages, AbsentDiffersFromEmpty) {
  const auto player = Json::Read<Wire::PlayerInfo>(R"({"GameId":"","PlayerBag":{"Items":{}}})");
  EXPECT_TRUE(player.GameId->empty());
  EXPECT_TRUE(player.PlayerBag->Items->empty());
  // Reaching through an absent value throws, while the empty text and map above can be used
  // normally.
  EXPECT_THROW((void)player.IdB64->empty(), AbsentValue);
  EXPECT_THROW((void)player.PlayerBag->Weapons->empty(), AbsentValue);
  EXPECT_FALSE(player.HintState);
}

TEST(GameMessages, WhatIsEmptyCanBeLeftOutButNoEntryOfAListOrAMap) {
  auto change = Wire::Blank<Wire::UpdateBag>();
  change.Add->Items->Set(3, 0);
  change.Add->Armors->push_back(Share(Wire::Blank<Wire::Armor>()));
  // Drops empty fields at any depth but keeps entries: item 3 stays with count 0, and the blank
  // armor stays in its list while its own SubProps goes.
  Wire::DropEmpty(Wire::UpdateBag::StaticType(), &change);
  EXPECT_FALSE(change.Remove);
  EXPECT_FALSE(change.Add->Weapons);
  EXPECT_TRUE(change.Add->Items->Contains(3));
  EXPECT_FALSE(change.Add->Armors->at(0)->SubProps);
}

}  // namespace
