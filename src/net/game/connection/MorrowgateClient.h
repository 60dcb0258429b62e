#pragma once
#include "net/game/connection/VersionRecords.h"
#include "net/protocol/client/QuilletClient.h"

namespace Net {

// The protocol client with this game's handshake and HTTP calls. A call's error is logged and comes back in its
// response.
class MorrowgateClient : public Quillet::QuilletClient {
 public:
  using Self = engine::Ref<MorrowgateClient>;
  template <class V>
  using Map = engine::Dictionary<std::string, V>;

  int32_t ServerId = 1;     // the handshake's
  std::string accessToken;  // loaded and saved; no request carries it

  // Installs the two handshake hooks.
  Self SetUp();
  Self SetGameId(std::string id) { return With(gameId, std::move(id)); }
  Self SetServerId(std::string id) { return With(serverId, std::move(id)); }
  Self SetToken(std::string text) { return With(token, std::move(text)); }
  Self SetRefreshToken(std::string text) { return With(refreshToken, std::move(text)); }
  Self SetAccessToken(std::string text) { return With(accessToken, std::move(text)); }
  Self SetUserId(int64_t id) { return With(userId, id); }
  Self SetAvatarIds(engine::Shared<Map<int64_t>> ids) { return With(avatarIds, std::move(ids)); }
  Self SetHost(std::string host) { return With(Options().Host, std::move(host)); }
  Self SetPort(int32_t port) { return With(Options().TcpPort, port); }

  Response GetServerList(int32_t pageIdx, TaskCallback<Quillet::RespServerList> callback = nullptr);
  Response GetServerIp(Quillet::ServerInfo info, TaskCallback<Quillet::RespServerInfo> callback = nullptr);
  // Uploads a batch of usage points.
  Response SendBuridePoint(std::string input, std::string username, std::string gameid, std::string serverid,
                           TaskCallback<engine::JsonObject> callback = nullptr);
  Response GetAnnouncement(TaskCallback<Map<std::string>> callback = nullptr);
  Response GetVersionInfo(TaskCallback<Map<Morrowgate::basic::version::DBVersionInfo>> callback = nullptr);
  // Trades the SDK's signature for tokens. Every outcome is queued as an SDKLoginCallBackEvent.
  Response LoginYemtSDK(std::string uid, std::string time, std::string vsign, std::string deviceCode,
                        TaskCallback<Quillet::RespUserToken> callback = nullptr);

  Quillet::HandShake OnHandshakeCreatorHandler() const;
  // Takes and saves the answer's credentials. False, with nothing changed, for an answer that cannot be read.
  bool OnVerifyHandshakeHandler(const Quillet::HandShake& answer);

 private:
  template <class V>
  Self With(V& field, V value) {
    field = std::move(value);
    return this;
  }
  Response TakeSdkTokens(Response post);
  void SaveCredentials() const;

  DESCRIBED(MorrowgateClient)
};

}  // namespace Net
