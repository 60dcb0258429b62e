#include <random>

#include "engine/base/json/Json.h"
#include "engine/base/system/DateTime.h"
#include "engine/base/types/Copier.h"
#include "engine/base/types/Describe.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;

namespace Samples {

DESCRIBED_ENUM(Rank, LOW = 2, INFINITY_, FLAG = 1 << 4);

struct Later;  // never defined

struct Part {
  int64_t Id = 0;
  float 重量 = 0;
  DESCRIBED(Part)
};

struct Crate {
  Optional<std::string> Label;
  Rank Grade = Rank::LOW;
  Shared<std::vector<Shared<Part>>> Parts;
  Dictionary<Rank, uint8_t> Counts;
  std::vector<uint8_t> Seal;
  std::vector<bool> Flags;
  DateTime Packed;
  DESCRIBED(Crate)
};

struct Padding {
  virtual ~Padding() = default;
  int64_t Unused = 0;
};

struct Machine : Polymorphic {
  int Power = 1;
  Ref<Later> Next;
  Callback<const Later&> Done;
  float Boost(float factor, int extra) { return Power * factor + extra; }
  DESCRIBED(Machine)
};

struct Crane : Padding, Machine {
  int Reach = 0;
  DESCRIBED(Crane)
};

DESCRIBE(Crane) { type.Inherits<Machine>().Key<&Crane::Reach>("Reach ID").Message(12); }
DESCRIBE(Machine) {
  type.Fields<&Machine::Power>().State<&Machine::Next, &Machine::Done>().Methods<&Machine::Boost>().Defaults({100});
}
DESCRIBE(Part) { type.Fields<&Part::Id, &Part::重量>(); }
DESCRIBE(Crate) {
  type.Fields<&Crate::Label, &Crate::Grade, &Crate::Parts, &Crate::Counts, &Crate::Seal, &Crate::Flags,
              &Crate::Packed>();
}

const std::string FullCrate =
    R"({"Label":"a\"\n\u0001第","Grade":3,"Parts":[{"Id":9007199254740993,"重量":0.1},null,{"Id":-1,"重量":1.0},)"
    R"({"Id":0,"重量":"NaN"},{"Id":0,"重量":1E-05}],"Counts":{"FLAG":255,"INFINITY":0},"Seal":"AQIDBA==","Flags":[true,false],)"
    R"("Packed":"2026-01-02T03:04:05.06Z"})";

}  // namespace Samples

using namespace Samples;

TEST(Descriptions, KnowNamesBasesAndAttributes) {
  const TypeInfo& crane = *Types::Find("Samples.Crane");
  EXPECT_EQ(Types::Find("Crane"), &crane);
  EXPECT_EQ(crane.MessageId, 12);
  EXPECT_EQ(crane.Fields.at(0).Name, "Power");
  EXPECT_EQ(crane.KeyField()->Column, "Reach ID");
  EXPECT_EQ(ToString(Rank::INFINITY_), "INFINITY");
  EXPECT_EQ(TryParseEnum<Rank>("flag"), Rank::FLAG);
}

TEST(Descriptions, ReachMembersOfABaseThatIsNotTheFirst) {
  Crane crane;
  Machine& machine = crane;
  Json::Fill(R"({"Power":4,"Reach":9})", machine);
  EXPECT_EQ(crane.Power * 10 + crane.Reach, 49);
  const MethodInfo& boost = *TypeOf<Crane>().FindMethod("Boost");
  EXPECT_EQ(Call(boost, &crane, Args{2}).As<float>(), 108);
  EXPECT_THROW(Call(boost, &crane, Args{"two"}), std::invalid_argument);
}

TEST(Value, TypesCountExactlyAndReferencesFollowTheirClass) {
  EXPECT_THROW(Value(int64_t{1}).As<int32_t>(), InvalidCast);
  EXPECT_THROW(Value().As<int32_t>(), InvalidCast);
  EXPECT_FALSE(Value().As<Shared<Crane>>());
  const Shared<Machine> machine = std::make_shared<Crane>();
  EXPECT_EQ(Value(machine).As<Shared<Crane>>().get(), machine.get());
  EXPECT_FALSE(Value(machine).Is<Shared<Part>>());
}

TEST(Json, WritesWhatItReadsByteForByte) {
  const Crate crate = Json::Read<Crate>(FullCrate);
  EXPECT_EQ(Json::Write(crate), FullCrate);
  EXPECT_THAT(crate.Seal, ElementsAre(1, 2, 3, 4));
  EXPECT_THROW(Crate().Parts->clear(), AbsentValue);

  const Crate copy = DeepCopy(crate);
  crate.Parts->at(0)->Id = 5;
  EXPECT_EQ(Json::Write(copy), FullCrate);
}

TEST(Json, MatchesLooselyAndRefusesWhatDoesNotFit) {
  const std::string loose =
      R"( { "other" : [{"a":null},1e3], "LABEL" : "\ud83d\ude00", "Counts": {"NEW": [1], "2": 1.0} } )";
  const Crate crate = Json::Read<Crate>(loose);
  EXPECT_EQ(*crate.Label, "😀");
  EXPECT_THAT(crate.Counts.Keys(), ElementsAre(Rank::LOW));
  EXPECT_EQ(crate.Counts.At(Rank::LOW), 1);
  Crate strict;
  EXPECT_THROW(Json::Fill(R"({"Counts":{"NEW":1}})", strict, Json::Unknown::Refused), JsonError);
  for (const std::string& bad :
       std::vector<std::string>{"", "[]", R"({"Grade":null})", R"({"Counts":{"LOW":256}})",
                                R"({"Parts":[{"Id":1.5}]})", R"({"Seal":"A"})", "{}x", R"({"Grade":2,})",
                                R"({"x":)" + std::string(5000, '[')}) {
    EXPECT_THROW(Json::Read<Crate>(bad), JsonError) << bad;
  }
}

TEST(Json, SurvivesMutatedTexts) {
  std::mt19937 random(3);
  int refused = 0;
  for (int i = 0; i < 4000; ++i) {
    std::vector<char> text(FullCrate.begin(), FullCrate.end() - (i % 2 ? random() % 200 : 0));
    text[random() % text.size()] = "\"\\{}[],:-0en\xFF"[random() % 13];
    try {
      Json::Read<Crate>({text.data(), text.size()});
      Json::Read<Value>({text.data(), text.size()});
    } catch (const JsonError&) {
      ++refused;
    }
  }
  EXPECT_GT(refused, 2000);
}
