#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "scripting/rumbel/RumbelEnvironment.h"
#include "support/EngineTest.h"
#include "support/ScriptContent.h"

using namespace engine;
using namespace Ashgrove::Scripts::Rumbel;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

namespace RumbelTests {

// Logs its line's value and its arguments, and goes on at once.
struct Say : IRumbelKeyword {
  void Execute(const Shared<RumbelEventArg>& arg) override {
    std::string said = arg->Value;
    for (const auto& [key, part] : *arg) said += part->Value;
    Log::Info(said);
    arg->script()->AllowMoveNext();
  }
  DESCRIBED(Say)
};
DESCRIBE(Say) { type.Implements<IRumbelKeyword>().Attribute(RumbelKeywordAttribute{"Say"}); }

class Rumbel : public GameTest {
 protected:
  // A '|' stands for a line break.
  static std::string Lines(const std::string& text) { return Text::Replace(text, "|", "\n"); }
  Shared<RumbelScript> Start(const std::string& text) {
    AddRumbelScripts({{"test", Lines(text)}});
    const Ref<RumbelEnvironment> host = RumbelEnvironment::I();
    Logged.TakeInfos();
    return host->CreateRumbel("test");
  }
  std::string Said() { return Text::Join(Logged.TakeInfos(), " "); }
};

TEST_F(Rumbel, TheParserNestsByIndentation) {
  RumbelParser parser;
  const RumbelSyntaxTree tree = parser.Parse(Lines("A:B\r|# note|\ta:|        at: 12:30 # kept||  c:"), "file");
  EXPECT_EQ(tree.Name + ' ' + parser.className, "A AB");
  EXPECT_EQ(tree.Root->GetChild("a")->GetChild("at")->Value, "12:30 # kept");
  EXPECT_EQ(tree.Root->GetChild("c")->LineNumber, 4);

  const std::pair<const char*, const char*> mistakes[] = {
      {"# only|  ", "Error: File file, Line 0. File is not a rumbel script file "},
      {" A:", "Line 1. First line must top grid"},
      {"A", "Line 1. Does not contains a class"},
      {"A:|b:", "Line 2. Nodes must be child"},
      {"A:| b:|# note| c", "Line 3. Missing symbol ':'"}};
  for (const auto& [text, message] : mistakes)
    EXPECT_THAT([&] { parser.Parse(Lines(text), "file"); }, ThrowsMessage<RumbelException>(HasSubstr(message)));
}

TEST_F(Rumbel, ControlFlowNeverPauses) {
  AddRumbelScripts({{"lib", Lines("Lib:| $main:|  Say: never| $twice:|  if:|   cond: true|   true:|    eval: x = 1|"
                                  "    Say: lib")}});
  const std::pair<const char*, const char*> cases[] = {
      {"if:|   cond: false|   true:|    Say: a", ""},
      {"if:|   cond: 1 == 2|   true:|    Say: a|   false:|    Say: b", "b "},
      {"if:|   cond: true|   true:", ""},
      {"call: $empty", ""},
      {"switch:|   case:|    cond: true|    prog:|     Say: a|   case:|    cond: true|    prog:|     Say: b", "b "},
      {"switch:|   case:|    cond: true|   default:|    prog:|     Say: d", "d "},
      {"switch:|   case:|    cond: false", ""},
      {"eval: _G.n = 0|  while:|   cond: n < 2|   prog:|    eval: _G.n = n + 1|    call: $say", "s s "},
      {"eval: own = 1|  eval: print(own)|  if:|   cond: own == nil|   true:|    Say: hidden", "1 hidden "},
      {"Say: a|   -: b|   -: c|   key: d|   key: e", "abcd "},
      {"include: lib|  call: Lib.$twice|  call: Lib.$twice", "lib lib "}};
  for (const auto& [body, said] : cases) {
    const auto script = Start(std::string("Test:| $main:|  ") + body + "|  Say: end| $empty:| $say:|  Say: s");
    EXPECT_EQ(Said(), std::string(said) + "end") << body;
    EXPECT_TRUE(script->Step());
  }
}

TEST_F(Rumbel, AKeywordWaitsForTheHostAndAnErrorDoesNotJamIt) {
  const auto script = Start("Test:| $main:|  Log: one|  eval: assert(ready)|  Log: two|  Shout: three");
  EXPECT_EQ(Said(), "one");
  EXPECT_ANY_THROW(script->AllowMoveNext());
  EvaluateLua("rawset(_G, 'ready', true)");
  script->AllowMoveNext();
  EXPECT_EQ(Said(), "two");
  EXPECT_THAT([&] { script->Step(); },
              ThrowsMessage<RumbelException>("Error: File Test, Line 6. Keyword Shout not defined. "));
  RumbelEnv::OnCustomKeyword = [](const std::string&) -> RumbelAction { return &RumbelKeywordConfig::OnDebug; };
  EXPECT_FALSE(script->Step());
  EXPECT_EQ(Said(), "three");
  EXPECT_TRUE(Start("Mainless:| $other:")->Step());
}

TEST_F(Rumbel, ALoopThatNeverWaitsIsStopped) {
  const auto script =
      Start("Test:| $main:|  Log: one|  while:|   cond: true|   prog:|    while:|     cond: false|     prog:");
  RumbelEnv::OnEvalCond = [](const std::string& condition) { return condition == "true"; };
  for (int attempt = 0; attempt < 2; ++attempt) {
    EXPECT_THAT([&] { script->AllowMoveNext(); }, ThrowsMessage<RumbelException>(HasSubstr("would not end")));
  }
}

TEST_F(Rumbel, MistakesAreRefused) {
  EXPECT_THAT([] { RumbelEnvironment::I()->CreateRumbel("test"); }, ThrowsMessage<FileError>(HasSubstr("no package")));
  AddRumbelScripts({{"back", Lines("Back:| $f:|  include: test")}, {"lib", Lines("Lib:| $f:")}});
  const std::pair<const char*, const char*> cases[] = {
      {"Say: a| main:", "Line 4. Unexpected command. Expect function in class."},
      {"Say: a| $main:", "Function $main has already been declared."},
      {"call: Lib.$f", "Function Lib.$f not found"},
      {"include: lib|  call: Lib.$g", "File lib, Line 0. Function $g not found"},
      {"call: $a| $a:|  call: $main", "Function $main calls itself."},
      {"include: back", "Script test includes itself."},
      {"include: none", "Script none not found"},
      {"if:|   true:", "Expect cond tag in block select."},
      {"if:|   cond: true", "Expect true or false tag"},
      {"if:|   cond: true|   false:|   false:", "Two or more false tag in block if."},
      {"if:|   cond: 1|   true:", "Rumbel condition returns a non bool value."},
      {"switch:|   default:", "Expect case tag"},
      {"switch:|   case:|    cond: true|   other:", "Line 3. Unexpected command. Unexpect tag other"},
      {"switch:|   case:|    cond: true|   default:|    cond: true", "Cond tag should not be"},
      {"while:|   cond: true", "Expect prog tag"}};
  for (const auto& [body, message] : cases) {
    EXPECT_THAT([&] { Start(std::string("Test:| $main:|  ") + body); },
                ThrowsMessage<std::exception>(HasSubstr(message)));
  }
}

TEST_F(Rumbel, AFileIncludesItsNeighbours) {
  Files::Write(App.UserFolder() / "a.rumbel", Lines("A:| $main:|  include: b.rumbel|  call: B.$f"));
  Files::Write(App.UserFolder() / "b.rumbel", Lines("B:| $f:|  Say: beside"));
  Files::Write(App.UserFolder() / "c.rumbel", Lines("C:| $f:|  include: ./c.rumbel"));
  RumbelEnvironment::I();
  Logged.TakeInfos();
  RumbelEnv::LoadFile(App.UserFolder() / "a.rumbel");
  EXPECT_EQ(Said(), "beside");
  EXPECT_THROW(RumbelEnv::LoadFile(App.UserFolder() / "c.rumbel"), RumbelSynatxException);
}

}  // namespace RumbelTests
