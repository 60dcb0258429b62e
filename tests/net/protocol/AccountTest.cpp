#include "net/protocol/ProtocolTest.h"
#include "net/protocol/QuilletLog.h"

namespace protocol_test {
namespace {

class ProtocolAccount : public ProtocolTest {
 protected:
  StandInAccounts& Api = Server.Accounts();
};

TEST_F(ProtocolAccount, RepliesAreReadByTheirBodyAlone) {
  // The HTTP status plays no part: the first body comes with 500 and succeeds. An errcode wins
  // over data beside it, may be a string, and gives -1000 when it is 0. The id is 2^53 + 1, which
  // a double cannot hold, so the data must pass through unrounded. The last body is one byte over
  // the limit.
  const struct {
    HttpAnswer Answer;
    int32_t Code;
    std::string Text;
  } cases[] = {
      {{R"({"data":{"id":9007199254740993, "b":[1.5,"x"]}})", 500}, 0, R"({"id":9007199254740993,"b":[1.5,"x"]})"},
      {{"{}"}, 0, ""},
      {{"404 whatever"}, -1001, ""},
      {{R"({"errcode":1103,"text":"other","data":1})"}, 1103, ""},
      {{R"({"errcode":"1002"})"}, 1002, ""},
      {{R"({"errcode":0})"}, -1000, ""},
      {{std::string(Http::ReplyLimit + 1, ' ')}, -1002, ""},
  };
  for (const auto& [answer, code, text] : cases) {
    Api.Answer("api/x", answer);
    const QuilletResponse response = Await(Subject->PostAsync("api/x"));
    EXPECT_EQ(response.Errored() ? response.Error()->Code : 0, code);
    EXPECT_EQ(response.GetResp(), text);
  }
  EXPECT_THAT(TakeErrors(), Contains("Error code: 1103, Message: other"));
  for (const char* body : {"", "null", "[]", "<html>"}) {
    Api.Answer("api/x", {body});
    EXPECT_THROW(Await(Subject->PostAsync("api/x")), JsonError) << body;
  }
}

TEST_F(ProtocolAccount, AnUnreachableOrSilentServerFailsTheCall) {
  Api.On("api/register", [](const Form&) { return std::nullopt; });
  const auto silent = Subject->Register();
  // The request must have reached the server before time moves, or the limit could pass before
  // there is a call to time out.
  Until([&] { return !Api.Calls().empty(); });
  Pass(Http::TimeLimit);
  EXPECT_EQ(Await(silent).Error()->Code, -1002);
  for (const char* address : {"http://127.0.0.1:1/", ""}) {
    Subject->Options().HttpAddr = address;
    EXPECT_EQ(Await(Subject->Login()).Error()->Code, -1002);
  }
  EXPECT_THAT(TakeErrors(), SizeIs(5));
}

TEST_F(ProtocolAccount, AnExpiredTokenIsRenewedOnce) {
  // Without a token the call fails before anything is sent, which is why the list of paths below
  // starts with the registration.
  EXPECT_EQ(Await(Subject->GetAvatar()).Error()->Code, -1003);
  Await(Subject->Register());
  Api.ExpireTokens();
  Subject->gameId = "vq";
  Subject->serverId = "1";
  int64_t shown = 0;
  Await(Subject->RegisterAvatar([&](Shared<RespRegAvatar> avatar, ErrorPtr) { shown = avatar->avatarId; }));
  const std::vector<HttpCall> calls = Api.Calls();
  // The expired token costs one refused call; the client then renews with its refresh token and
  // repeats the same request with the new token.
  ASSERT_THAT(Api.Paths(), ElementsAre("api/register", "api/registeravatar", "api/renew", "api/registeravatar"));
  EXPECT_THAT(calls[2].Fields, ElementsAre(Pair("auth", "refresh-0")));
  EXPECT_THAT(calls[3].Fields, ElementsAre(Pair("serverId", "1"), Pair("gameId", "vq"), Pair("auth", "token-2")));
  EXPECT_EQ(shown, 1002);
  EXPECT_EQ(Subject->GetAvatarId("vq", "1"), 1002);
  EXPECT_EQ(Subject->GetAvatarId("vq", "2"), 0);

  Api.Answer("api/getavatar", HttpAnswer::Refusal(1001));
  EXPECT_EQ(Await(Subject->GetAvatar()).Error()->Code, 1001);
  Api.Answer("api/renew", HttpAnswer::Refusal(1002));
  EXPECT_EQ(Await(Subject->GetAvatar()).Error()->Code, 1002);
  // Four calls came before. The first GetAvatar adds getavatar, renew and getavatar again, and its
  // second refusal goes to the caller; the next adds getavatar and a refused renew, whose code is
  // handed on. 4 + 3 + 2 = 9.
  EXPECT_THAT(Api.Calls(), SizeIs(9));
  TakeErrors();
}

TEST_F(ProtocolAccount, HalfAPairOfTokensRegistersAnew) {
  // A token without its refresh token does not count as a login, so Login registers first and
  // replaces it.
  Subject->token = "left over";
  bool called = false;
  const QuilletResponse response =
      Await(Subject->Login([&](Shared<RespUserToken> result, ErrorPtr error) { called = !result && !error; }));
  EXPECT_TRUE(called && response.IsNull() && Subject->HasToken());
  EXPECT_THAT(Api.Paths(), ElementsAre("api/register", "api/login"));
}

TEST_F(ProtocolAccount, FieldsArriveAsTheyAreAndNeverReachTheLog) {
  QuilletLog::SetCurrentLevel(QuilletLogLevel::Info);
  // Line breaks, dashes and quotes can delimit form data, and the last letters are outside ASCII,
  // so wrong escaping would show in the comparison of fields.
  const std::string password = "secret\r\n--\"密码";
  Api.Answer("api/censorlogin", HttpAnswer::Refusal(1103));
  EXPECT_EQ(Await(Subject->CensorLogin("me", password)).Error()->Message, "账户不存在或者密码错误");
  EXPECT_THAT(Api.Calls().at(0).Fields, ElementsAre(Pair("account", "me"), Pair("password", password)));
  Await(Subject->LoginSimple("me", "secret-device"));
  Await(Subject->Login());
  Establish();
  // Each also holds for an empty list, so the lines must be there as well; the Info level set
  // above lets the info lines through.
  for (const auto& lines : {Logged.TakeInfos(), Logged.TakeWarnings(), Logged.TakeErrors()}) {
    EXPECT_THAT(lines, AllOf(Not(IsEmpty()), Each(Not(ContainsRegex("secret|token-|refresh-")))));
  }
}

}  // namespace
}  // namespace protocol_test
