/*
 * Shakes hands when the transport opens, and calls the account API, keeping the tokens and avatar
 * ids that the replies bring. The account calls that take in a reply await a post, pass a failed
 * response on, and update the fields from a good one. Those that need a token go through
 * PostAsyncWithVerify, which may replace the tokens on the way. The variants with a callback wrap
 * such a call in TaskAsCallback.
 */
#include "net/protocol/client/QuilletClient.h"

#include "engine/base/types/Describe.h"
#include "net/protocol/QuilletLog.h"

using namespace engine;
using namespace Quillet::QuilletGlobal;

namespace Quillet {

using Response = QuilletClient::Response;

QuilletClient::QuilletClient() {
  avatarIds.Ensure();
  // The handshake hangs on this public hook: an owner that assigns OnConnect anew replaces it, and
  // then nothing here calls Establish.
  OnConnect = [this] { ShakeHands().Detach(); };
}

Task<> QuilletClient::ShakeHands() {
  const HandShake greeting = HandshakeCreator();
  QuilletLog::Info("create handshake msg {0}", greeting);
  const Task<Shared<HandShake>> request = Request<HandShake>(greeting);
  Shared<HandShake> answer;
  try {
    answer = co_await request;
  } catch (const QuilletError& error) {
    // Only a server's refusal ends the establishment early. An inner error leaves by the throw
    // before that, and after other errors the waiting connects are left to their timeout.
    if (dynamic_cast<const QuilletInnerError*>(&error)) throw;
    if (dynamic_cast<const QuilletServerError*>(&error)) GiveUpEstablishing();
    co_return;  // the error callbacks have heard of it
  }
  if (OnVerifyHandshake && !OnVerifyHandshake(*answer)) {
    GiveUpEstablishing();
    throw ERR_AUTH_FAILED;
  }
  Establish();
}

void QuilletClient::UpdateToken(const Shared<RespUserToken>& reply) {
  // Without a reply the earlier tokens stay. Register and TakeTokens both come through here, so an
  // override sees the tokens of each of them.
  if (!reply) return;
  userId = reply->id;
  token = reply->token;
  refreshToken = reply->refreshToken;
  QuilletLog::Info("Login -> UserId: {0}", userId);
}

void QuilletClient::AddAvatar(const RespRegAvatar& avatar) {
  QuilletLog::Debug("Add Avatar: {0}", avatar.avatarId);
  // The key must be built just as in GetAvatarId: game "7" on server "2" gives "7_2".
  avatarIds.Ensure().Set(avatar.gameId + '_' + avatar.serverId, avatar.avatarId);
}

int64_t QuilletClient::GetAvatarId(const std::string& game, const std::string& server) const {
  return avatarIds ? avatarIds->ValueOr(game + '_' + server) : 0;
}

Response QuilletClient::Register() {
  const Response post = PostAsync("api/register");
  const QuilletResponse response = co_await post;
  if (response.Errored()) co_return response;
  UpdateToken(response.Res<RespUserToken>());
  co_return QuilletResponse();
}

// Here "auth" carries the refresh token. This uses PostAsync and not PostAsyncWithVerify, which
// calls Renew itself and could otherwise go round in circles.
Response QuilletClient::Renew() { return TakeTokens(PostAsync("api/renew", {{"auth", refreshToken}}), {}, {}); }

Response QuilletClient::Login(TaskCallback<RespUserToken> callback) {
  return TaskAsCallback<RespUserToken>([this] { return LogInWithToken(); }, std::move(callback));
}

Response QuilletClient::LogInWithToken() {
  QuilletLog::Info("开始登陆");
  if (!HasToken()) {
    QuilletLog::Info("不存在Token");
    const Response registering = Register();
    const QuilletResponse registered = co_await registering;
    if (registered.Errored()) {
      QuilletLog::Error(registered.Error()->Message);
      co_return registered;
    }
  }
  // If the registration brought no complete pair of tokens, PostAsyncWithVerify answers
  // ERR_TOKEN_NOT_FOUND without posting, and that is logged as a failed login.
  const Response loggingIn = TakeTokens(PostAsyncWithVerify("api/login"), "登录成功", "登录失败");
  co_return co_await loggingIn;
}

Response QuilletClient::LoginSimple(std::string userName, std::string deviceCode,
                                    TaskCallback<RespUserToken> callback) {
  const Form form{{"username", userName}, {"deviceCode", deviceCode}};
  const auto logIn = [this, form] {
    return TakeTokens(PostAsync("api/loginsimple", form), "简单登录成功", "简单登录失败");
  };
  return TaskAsCallback<RespUserToken>(logIn, std::move(callback));
}

Response QuilletClient::TakeTokens(Response post, std::string success, std::string failure) {
  const QuilletResponse response = co_await post;
  if (response.Errored()) {
    if (!failure.empty()) QuilletLog::Error(failure);
    QuilletLog::Error(response.Error()->Message);
    co_return response;
  }
  UpdateToken(response.Res<RespUserToken>());
  if (!success.empty()) QuilletLog::Info(success);
  // The reply itself is not passed on, so callers find the tokens in the fields, which are set by
  // now.
  co_return QuilletResponse();
}

Response QuilletClient::GetAvatar(TaskCallback<RespRegAvatar> callback) {
  const auto ask = [this] {
    return TakeAvatar(PostAsyncWithVerify("api/getavatar"), [](const QuilletError& error) {
      QuilletLog::Warn("获取游戏账户失败");
      QuilletLog::Warn(error.Message);
    });
  };
  return TaskAsCallback<RespRegAvatar>(ask, std::move(callback));
}

Response QuilletClient::RegisterAvatar(TaskCallback<RespRegAvatar> callback) {
  const auto ask = [this] {
    // Both ids are read from the fields at this moment, so the owner must have set them before.
    return TakeAvatar(PostAsyncWithVerify("api/registeravatar", {{"serverId", serverId}, {"gameId", gameId}}),
                      [](const QuilletError& error) { QuilletLog::Error(error.Message); });
  };
  return TaskAsCallback<RespRegAvatar>(ask, std::move(callback));
}

Response QuilletClient::TakeAvatar(Response post, void (*logFailure)(const QuilletError&)) {
  const QuilletResponse response = co_await post;
  if (response.Errored()) {
    logFailure(*response.Error());
  } else if (const Shared<RespRegAvatar> avatar = response.Res<RespRegAvatar>()) {
    AddAvatar(*avatar);
    QuilletLog::Warn("Avatar Id: {0} {1} {2}", avatar->avatarId, avatar->gameId, avatar->serverId);
  }
  // Unlike in TakeTokens, the reply is handed on, so the callback receives the avatar.
  co_return response;
}

Response QuilletClient::CensorLogin(std::string account, std::string password) {
  return PostAsync("api/censorlogin", {{"account", account}, {"password", password}});
}

Response QuilletClient::CensorRequest() { return PostAsync("api/censorrequest"); }

Response QuilletClient::PostAsyncWithVerify(std::string path, Form form) {
  if (!HasToken()) co_return QuilletResponse::CreateError(ERR_TOKEN_NOT_FOUND);
  // Reads the token field anew on each call and overwrites "auth" in the same form, so the second
  // post carries the renewed token.
  const auto postWithToken = [&] {
    form.Set("auth", token);
    return PostAsync(path, form);
  };

  const Response first = postWithToken();
  QuilletResponse response = co_await first;
  if (!response.Errored()) co_return response;
  if (*response.Error() != ERR_TOKEN_EXPIRED) {
    QuilletLog::Warn(response.Error()->Message);
    co_return response;
  }

  // This happens at most once per call: if the second post also reports an expired token, that
  // error is returned. If the renewal fails, its error takes the place of ERR_TOKEN_EXPIRED and
  // nothing is posted again.
  const Response renewal = Renew();
  response = co_await renewal;
  if (!response.Errored()) {
    const Response second = postWithToken();
    response = co_await second;
  }
  if (response.Errored()) QuilletLog::Error(response.Error()->Message);
  co_return response;
}

Response QuilletClient::LongPackTest() {
  ComposeTest message;
  message.Data = Share(Bytes(131072));
  message.Name = "ComposeTest";
  return RequestResponse(message);
}

DESCRIBE(QuilletClient) {
  using Q = QuilletClient;
  type.Inherits<::Client::Client>()
      .State<&Q::gameId, &Q::serverId, &Q::token, &Q::refreshToken, &Q::userId, &Q::avatarIds, &Q::HandshakeCreator,
             &Q::OnVerifyHandshake>()
      .Methods<&Q::HasToken, &Q::UpdateToken, &Q::AddAvatar, &Q::GetAvatarId, &Q::Register, &Q::Renew, &Q::CensorLogin,
               &Q::CensorRequest, &Q::LongPackTest>();
  // A pointer to a method carries no default arguments, so they are stated again here and must
  // match those in the header.
  type.Methods<&Q::PostAsyncWithVerify>().Defaults({Form()});
  type.Methods<&Q::Login>().Defaults({nullptr});
  type.Methods<&Q::LoginSimple>().Defaults({nullptr});
  type.Methods<&Q::GetAvatar>().Defaults({nullptr});
  type.Methods<&Q::RegisterAvatar>().Defaults({nullptr});
}

}  // namespace Quillet
