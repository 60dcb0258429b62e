#pragma once
#include "net/protocol/client/AccountRecords.h"
#include "net/protocol/client/Client.h"

namespace Quillet {

// A client with an account: its tokens, the calls of the account API, and the handshake that establishes each new
// connection. The calls report failure in their response. Saving the tokens is the owner's task.
class QuilletClient : public ::Client::Client {
 public:
  QuilletClient();

  std::string gameId;
  std::string serverId;
  std::string token;
  std::string refreshToken;
  int64_t userId = 0;
  // By game id + "_" + server id.
  engine::Shared<engine::Dictionary<std::string, int64_t>> avatarIds;

  // Without them, an empty handshake is sent and any answer is accepted.
  engine::Function<HandShake()> HandshakeCreator;
  engine::Function<bool(const HandShake&)> OnVerifyHandshake;

  bool HasToken() const { return !token.empty() && !refreshToken.empty(); }
  virtual void UpdateToken(const engine::Shared<RespUserToken>& reply);
  void AddAvatar(const RespRegAvatar& avatar);
  // 0 when there is none.
  int64_t GetAvatarId(const std::string& game, const std::string& server) const;

  // These four put the new tokens into the fields above; a response without an error is empty.
  Response Register();
  Response Renew();
  // Without both tokens it registers a new account first.
  Response Login(TaskCallback<RespUserToken> callback = nullptr);
  Response LoginSimple(std::string userName, std::string deviceCode, TaskCallback<RespUserToken> callback = nullptr);

  Response GetAvatar(TaskCallback<RespRegAvatar> callback = nullptr);
  Response RegisterAvatar(TaskCallback<RespRegAvatar> callback = nullptr);
  Response CensorLogin(std::string account, std::string password);
  Response CensorRequest();

  // Adds the token as the field "auth". When it has expired, renews it and posts once more.
  Response PostAsyncWithVerify(std::string path, Form form = {});
  // A request that is long enough to travel in chunks.
  Response LongPackTest();

 private:
  engine::Task<> ShakeHands();
  Response LogInWithToken();
  // These await a post and take in what it answers. A failure is logged, behind `failure` when there is such a text.
  Response TakeTokens(Response post, std::string success, std::string failure);
  Response TakeAvatar(Response post, void (*logFailure)(const QuilletError&));

  DESCRIBED(QuilletClient)
};

}  // namespace Quillet
