#pragma once
#include "engine/base/async/Task.h"
#include "engine/base/system/DateTime.h"
#include "framework/core/MonoSingleton.h"
#include "net/game/connection/VersionRecords.h"

namespace Internet::Data {
struct PlayerInfo;
}
namespace Quillet {
class QuilletResponse;
struct RespServerInfo;
struct RespServerList;
struct ServerInfo;
}  // namespace Quillet

namespace Net {

class MorrowgateClient;

// The game's line to the server. What goes wrong on it is queued as a QuilletErrorEvent or a DisconnectEvent.
//
// The road to a player: SetHttpHostIp, Init, LoginIn, (SDKLoginCallBackEvent), GameLogin, GetPlayerInfo.
class Client : public MonoSingleton<Client> {
 public:
  // Init reads these four.
  std::string host = "127.0.0.1";
  int32_t httpPort = 18888;
  int32_t socketPort = 19999;
  bool useTls = false;  // https and wss, with the server's certificate checked

  std::string curloginName;  // without the SDK, a name selects the simple login
  engine::Ref<MorrowgateClient> instance;
  bool IsSDKLogin = true;
  // The server's time minus the device's, as of the arrival of the player's record.
  engine::TimeSpan tsClientDeltaTimeWithServer{};

  // Offline play: the three steps of the login do nothing, and PlayerModel::IsNet is false.
  bool isSkip() const { return skip_; }
  void SetIsSkip(bool skip);

  void SetHostIp(std::string address);
  void SetHttpHostIp(std::string address, int32_t port);
  // "http://host:port/"
  std::string HttpAddress() const;
  // Makes a protocol client with the saved credentials, in place of an earlier one. There is nothing to wait for.
  engine::Ref<Client> Init() override;

  // Every outcome is queued as an SDKLoginCallBackEvent; that of an SDK login after this task has ended.
  engine::Task<> LoginIn();
  // Opens the socket and shakes hands. It does not fail when that fails: ask IsConnected.
  engine::Task<> GameLogin();
  // How often that was asked for.
  int Logins() const { return logins_; }
  // None in offline play.
  engine::Task<engine::Shared<Internet::Data::PlayerInfo>> GetPlayerInfo();

  // One attempt.
  engine::Task<Quillet::QuilletResponse> Connect();
  bool IsConnected() const;
  void Disconnect();
  void ForceDisconnect();

  // These three fail with the call's QuilletError. The announcement also goes into the local player's record.
  engine::Task<std::string> GetLatestAnnouncement();
  // None, and all zeros, when the reply holds no record.
  engine::Task<engine::Shared<Morrowgate::basic::version::DBVersionInfo>> FindVersionInfo();
  engine::Task<Morrowgate::basic::version::DBVersionInfo> GetVersionInfo();
  // These two give none when the call fails.
  engine::Task<engine::Shared<Quillet::RespServerList>> GetServerList(int32_t pageIdx);
  engine::Task<engine::Shared<Quillet::RespServerInfo>> GetServerAddress(engine::Shared<Quillet::ServerInfo> server);
  engine::Task<> PushClientLog(std::string data, std::string userName, std::string gameId, std::string serverId);

 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  void OnSdkLoginAnswer(const std::string& answer);
  void DestroyProtocolClient();

  bool skip_ = false;
  int logins_ = 0;

  DESCRIBED(Client)
};

}  // namespace Net
