#include "net/game/connection/MorrowgateClient.h"

#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/ConnectionEvents.h"
#include "net/game/connection/LocalSaveData.h"
#include "net/protocol/QuilletLog.h"

using namespace engine;
using namespace Quillet;
using Morrowgate::basic::version::DBVersionInfo;
namespace LocalSaveData = Brannik::LocalSaveData;

namespace Net {
namespace {

using Response = MorrowgateClient::Response;

constexpr const char* GameId = "vq";
constexpr const char* ClientVersion = "a-0.1";

// Logs a post's error, behind `failure` when there is such a text, or else shows its reply to `onSuccess`.
Response Logged(Response post, std::string failure = {}, void (*onSuccess)(const QuilletResponse&) = nullptr) {
  const QuilletResponse response = co_await post;
  if (response.Errored()) {
    if (!failure.empty()) QuilletLog::Error(failure);
    QuilletLog::Error(response.Error()->Message);
  } else if (onSuccess) {
    onSuccess(response);
  }
  co_return response;
}

template <class T>
Response WithCallback(Response call, MorrowgateClient::TaskCallback<T> callback) {
  return MorrowgateClient::TaskAsCallback<T>([call] { return call; }, std::move(callback));
}

void LogServerList(const QuilletResponse& reply) {
  QuilletLog::Info("成功获取服务器列表数量为:  {0}", reply.Res<RespServerList>().Ensure().serverList.Ensure().size());
}

void LogServerIp(const QuilletResponse& reply) {
  QuilletLog::Info("成功获取服务器ip:  " + reply.Res<RespServerInfo>().Ensure().ip);
}

void LogReply(const QuilletResponse& reply) { Log::Info(reply.GetResp()); }

}  // namespace

MorrowgateClient::Self MorrowgateClient::SetUp() {
  HandshakeCreator = On<&MorrowgateClient::OnHandshakeCreatorHandler>(this);
  OnVerifyHandshake = On<&MorrowgateClient::OnVerifyHandshakeHandler>(this);
  return this;
}

Response MorrowgateClient::GetServerList(int32_t pageIdx, TaskCallback<RespServerList> callback) {
  const Response post = PostAsyncWithVerify("api/getServerList", {{"pageIdx", ToString(pageIdx)}});
  return WithCallback(Logged(post, "获取服务器列表失败", &LogServerList), callback);
}

Response MorrowgateClient::GetServerIp(ServerInfo info, TaskCallback<RespServerInfo> callback) {
  const Response post = PostAsyncWithVerify("api/getServerAddress", {{"serverId", ToString(info.ServerId)}});
  return WithCallback(Logged(post, "获取选定区服" + info.Name + "服务器ip失败", &LogServerIp), callback);
}

Response MorrowgateClient::SendBuridePoint(std::string input, std::string username, std::string gameid,
                                           std::string serverid, TaskCallback<JsonObject> callback) {
  const Form form{{"username", username},       {"gameid", gameid}, {"serverid", serverid},
                  {"userid", ToString(userId)}, {"avatarid", "0"},  {"data", input}};
  return WithCallback(Logged(PostAsync("api/clientlog", form)), callback);
}

Response MorrowgateClient::GetAnnouncement(TaskCallback<Map<std::string>> callback) {
  return WithCallback(Logged(PostAsync("api/announcement"), {}, &LogReply), callback);
}

Response MorrowgateClient::GetVersionInfo(TaskCallback<Map<DBVersionInfo>> callback) {
  return WithCallback(Logged(PostAsync("api/versioninfo")), callback);
}

Response MorrowgateClient::LoginYemtSDK(std::string uid, std::string time, std::string vsign, std::string deviceCode,
                                        TaskCallback<RespUserToken> callback) {
  const Form form{{"uid", uid}, {"time", time}, {"vsign", vsign}, {"deviceCode", deviceCode}};
  return WithCallback(TakeSdkTokens(Logged(PostAsync("api/yemtlogin", form))), callback);
}

Response MorrowgateClient::TakeSdkTokens(Response post) {
  QuilletResponse response;
  try {
    response = co_await post;
    if (!response.Errored()) {
      const Shared<RespUserToken> tokens = response.Res<RespUserToken>();
      if (!tokens || tokens->token.empty()) throw JsonError("it holds no token");
      UpdateToken(tokens);
    }
  } catch (const JsonError& error) {
    Log::Error("The answer to the SDK login cannot be used: {0}", error.what());
    response.SetError(QuilletGlobal::ERR_MSG_FORMAT);
  }
  EventManager::QueueEvent(SDKLoginCallBackEvent(!response.Errored()));
  if (response.Errored()) co_return QuilletResponse::CreateError(*response.Error());
  QuilletLog::Info("SDK登录成功");
  co_return QuilletResponse();
}

HandShake MorrowgateClient::OnHandshakeCreatorHandler() const {
  const LoginHandShake login{GameId, ClientVersion, static_cast<uint32_t>(ServerId), userId, GetAvatarId(GameId, "1"),
                             token};
  HandShake greeting;
  greeting.Data = Share(login.Marshal());
  return greeting;
}

bool MorrowgateClient::OnVerifyHandshakeHandler(const HandShake& answer) {
  QuilletLog::Info("-----HandShake-GetAvatar");
  LoginHandShake login;
  if (!Guard([&] { login.Unmarshal(*answer.Data); }, "in the handshake's answer")) return false;

  if (!login.token.empty()) token = login.token;
  userId = login.userId;
  avatarIds.Ensure().Set(Format("{0}_{1}", login.gameId, login.serverId), login.avatarId);
  Guard([this] { SaveCredentials(); });  // a full disk does not end the session
  Log::Info("当前登陆的【avatarIds】为key:{0}value:{1}", avatarIds->begin()->first, avatarIds->begin()->second);
  return true;
}

void MorrowgateClient::SaveCredentials() const {
  LocalSaveData::SetToken(token);
  LocalSaveData::SetRefreshToken(refreshToken);
  LocalSaveData::SetAccessToken(accessToken);
  LocalSaveData::SetUserId(userId);
  LocalSaveData::SetAvatarIds(avatarIds);
}

DESCRIBE(MorrowgateClient) {
  using M = MorrowgateClient;
  type.Inherits<QuilletClient>()
      .State<&M::ServerId, &M::accessToken>()
      .Methods<&M::SetUp, &M::SetGameId, &M::SetServerId, &M::SetToken, &M::SetRefreshToken, &M::SetAccessToken,
               &M::SetUserId, &M::SetAvatarIds, &M::SetHost, &M::SetPort>();
  type.Methods<&M::GetServerList>().Defaults({nullptr});
  type.Methods<&M::GetServerIp>().Defaults({nullptr});
  type.Methods<&M::SendBuridePoint>().Defaults({nullptr});
  type.Methods<&M::GetAnnouncement>().Defaults({nullptr});
  type.Methods<&M::GetVersionInfo>().Defaults({nullptr});
  type.Methods<&M::LoginYemtSDK>().Defaults({nullptr});
}

}  // namespace Net
