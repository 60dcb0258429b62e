/*
 * The game's calls to the server pass through one protocol client, which Init builds from the
 * address fields and the saved credentials. LoginIn either asks the SDK, whose answer comes back
 * through OnSdkLoginAnswer, or logs in directly. GameLogin then opens the connection, and
 * GetPlayerInfo fetches the record and measures how far the device's clock is off. The small
 * helpers at the top decide how a failed call looks to the caller: logged and thrown, thrown, or
 * simply no data.
 */
#include "net/game/connection/Client.h"

#include "data/player/PlayerData.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/Data.h"
#include "net/game/connection/LocalSaveData.h"
#include "net/game/connection/MorrowgateClient.h"
#include "net/game/connection/YemtSDKFun.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "net/protocol/client/ClientBuilder.h"

using namespace engine;
using namespace Quillet;
using Internet::Data::Data;
using Internet::Data::PlayerInfo;
using Morrowgate::basic::version::DBVersionInfo;
namespace LocalSaveData = Brannik::LocalSaveData;

namespace Net {
namespace {

// Notes a failure and lets it go on.
template <class T>
Task<T> Noted(Task<T> step) {
  // Only exceptions derived from std::exception are logged; others pass through unlogged. The bare
  // throw keeps the original type for the caller.
  try {
    co_return co_await step;
  } catch (const std::exception& error) {
    Log::Info("A step of the login failed: {0}", error.what());
    throw;
  }
}

// The response's error is not looked at, so the caller cannot tell a failed call from an answer
// without data.
template <class T>
Task<Shared<T>> DataOrNone(Task<QuilletResponse> call) {
  const QuilletResponse response = co_await call;
  co_return response.Res<T>();
}

// An answer without data is an empty map.
template <class V>
Task<Dictionary<std::string, V>> MapOrFailure(Task<QuilletResponse> call) {
  const QuilletResponse response = co_await call;
  if (response.Errored()) response.Error()->Throw();
  co_return std::move(response.Res<Dictionary<std::string, V>>().Ensure());
}

std::string DeviceCode() {
  const Shared<PlayerData> player = PlayerModel::LocalRecord();
  return player ? player->deviceInfo : "";
}

}  // namespace

void Client::OnWake() {
  MonoSingleton::OnWake();
  // Looks redundant, but it also brings PlayerModel in line with the initial value.
  SetIsSkip(skip_);
}

void Client::OnDestroy() {
  MonoSingleton::OnDestroy();
  Guard(&LocalSaveData::SaveListKeys);
  DestroyProtocolClient();
}

// PlayerModel holds the opposite flag. Change skip_ only through here, or the two will disagree.
void Client::SetIsSkip(bool skip) {
  skip_ = skip;
  PlayerModel::SetIsNet(!skip);
}

// A protocol client that is already built is not touched; the new address counts from the next
// Init.
void Client::SetHostIp(std::string address) { host = std::move(address); }

void Client::SetHttpHostIp(std::string address, int32_t port) {
  host = std::move(address);
  httpPort = port;
}

std::string Client::HttpAddress() const { return Format("{0}://{1}:{2}/", useTls ? "https" : "http", host, httpPort); }

Ref<Client> Client::Init() {
  DestroyProtocolClient();
  instance = ClientBuilder<MorrowgateClient>()
                 .WithHost(useTls ? "wss://" + host : host)
                 .WithProtocol(QuilletMsgType::JSON)
                 .WithPort(socketPort)
                 .WithHttpAddr(HttpAddress())
                 .WithConnectionType(QuilletConnectionType::WEBSOCKET)
                 .Build();
  // The saved values are looked up under LocalSaveData::serverIp, and the avatar ids also through
  // its key list. Both must be in place before Init, or the client starts without this server's
  // credentials.
  instance->SetUp()
      ->SetToken(LocalSaveData::token())
      ->SetRefreshToken(LocalSaveData::refreshToken())
      ->SetAccessToken(LocalSaveData::accessToken())
      ->SetUserId(LocalSaveData::userId())
      ->SetAvatarIds(LocalSaveData::avatarIds());
  // Must be repeated for each new instance, since the previous one has just been destroyed.
  Data::Init(instance);
  instance->DefaultErrorHandler = [](::Client::Client& client, const QuilletError& error) {
    // The error is only lent to the handler, while the event is queued for later, so it takes a
    // clone.
    EventManager::QueueEvent(QuilletErrorEvent(error.Clone(), &client));
  };
  instance->OnDisconnect = [] { EventManager::QueueEvent(DisconnectEvent()); };
  return this;
}

void Client::DestroyProtocolClient() {
  if (!instance) return;
  instance->Dispose();
  // The member is emptied before the object is destroyed, so nothing that runs during the
  // destruction finds the old client through it.
  std::exchange(instance, nullptr)->Owner().Destroy();
}

Task<> Client::LoginIn() {
  if (skip_) co_return;
  if (IsSDKLogin) co_return YemtSDKFun::Instance()->YemtLogin(On<&Client::OnSdkLoginAnswer>(this));
  // A login can fail in two ways. A response with an error is reported by the event alone, and the
  // task ends normally; an exception is reported and then also thrown to the caller.
  try {
    const Task<QuilletResponse> login =
        Noted(curloginName.empty() ? instance->Login() : instance->LoginSimple(curloginName, DeviceCode()));
    const QuilletResponse response = co_await login;
    EventManager::QueueEvent(SDKLoginCallBackEvent(!response.Errored()));
  } catch (...) {
    EventManager::QueueEvent(SDKLoginCallBackEvent(false));
    throw;
  }
}

void Client::OnSdkLoginAnswer(const std::string& answer) {
  if (answer == YemtSDKFun::ERROR) return;  // the bridge has reported it
  const std::vector<std::string> parts = Text::Split(answer, "|");
  // Parts beyond the third are ignored: "a|b|c|d" logs in with a, b and c. With two parts, the
  // login counts as failed.
  if (parts.size() >= 3) return instance->LoginYemtSDK(parts[0], parts[1], parts[2], DeviceCode()).Detach();
  Log::Warning("The SDK's answer to the login lacks a part.");
  EventManager::QueueEvent(SDKLoginCallBackEvent(false));
}

Task<> Client::GameLogin() {
  if (skip_) co_return;
  // Counted before the attempt, so failed connections are included; offline calls are not.
  ++logins_;
  const Task<QuilletResponse> connecting = Noted(Connect());
  co_await connecting;
}

Task<Shared<PlayerInfo>> Client::GetPlayerInfo() {
  if (skip_) co_return nullptr;
  const Task<Shared<PlayerInfo>> request = Noted(Data::RequestGetPlayerInfo(Internet::Data::GetPlayerInfo()));
  const Shared<PlayerInfo> record = co_await request;
  const DateTime login = record->PlayerTime->LastLogin;
  // The record's last login serves as the server's present time. It is made local first because
  // Now is local: a login at 12:00:05 that arrives when the device shows 12:00:00 gives plus five
  // seconds.
  tsClientDeltaTimeWithServer = (login.Kind() == DateTimeKind::Utc ? login.ToLocalTime() : login) - DateTime::Now();
  co_return record;
}

Task<QuilletResponse> Client::Connect() { return instance->TryConnect(); }
// May be asked at any time, even before Init. Connect, Disconnect and ForceDisconnect use the
// instance unchecked and need Init first.
bool Client::IsConnected() const { return instance && instance->IsConnected(); }
void Client::Disconnect() { instance->Disconnect(true); }
void Client::ForceDisconnect() { instance->ForceDisconnect(); }

Task<std::string> Client::GetLatestAnnouncement() {
  const auto call = MapOrFailure<std::string>(instance->GetAnnouncement());
  const Dictionary<std::string, std::string> reply = co_await call;
  // The fallback tells the player that the announcement could not be fetched. It covers an answer
  // that lacks the entry; a failed call has already thrown.
  const std::string content = reply.ValueOr("announcement", "公告获取失败");
  if (const Shared<PlayerData> player = PlayerModel::LocalRecord()) {
    player->AnnouncementContent = content;
    // A missing or unreadable "enable" means no popup.
    player->IsNeedPopAnnounce = TryParse<bool>(reply.ValueOr("enable")).value_or(false);
  }
  // Queued after the record is filled in, so that listeners read the new text.
  EventManager::QueueEvent(UIUpdateEvent(UIEventType::OnAnnounceMentFlush));
  co_return content;
}

Task<Shared<DBVersionInfo>> Client::FindVersionInfo() {
  const auto call = MapOrFailure<Shared<DBVersionInfo>>(instance->GetVersionInfo());
  const Dictionary<std::string, Shared<DBVersionInfo>> reply = co_await call;
  co_return reply.ValueOr("versionInfo");
}

Task<DBVersionInfo> Client::GetVersionInfo() {
  const Task<Shared<DBVersionInfo>> call = FindVersionInfo();
  Shared<DBVersionInfo> record = co_await call;
  co_return record.Ensure();
}

Task<Shared<RespServerList>> Client::GetServerList(int32_t pageIdx) {
  return DataOrNone<RespServerList>(instance->GetServerList(pageIdx));
}

Task<Shared<RespServerInfo>> Client::GetServerAddress(Shared<ServerInfo> server) {
  // The server must not be null.
  return DataOrNone<RespServerInfo>(instance->GetServerIp(*server));
}

// The strings are taken by value because the coroutine can outlive the caller's temporaries, such
// as those that BehaviorPointMGR passes.
Task<> Client::PushClientLog(std::string data, std::string userName, std::string gameId, std::string serverId) {
  const Task<QuilletResponse> post = instance->SendBuridePoint(data, userName, gameId, serverId);
  // The response is dropped, so an error inside it goes unnoticed here; only an exception reaches
  // the caller.
  co_await post;
}

// Scripts await it like the other steps.
static Task<> Init(Ref<Client> client) {
  client->Init();
  co_return;
}

DESCRIBE(Client) {
  using C = Client;
  type.Fields<&C::host, &C::httpPort, &C::socketPort, &C::useTls, &C::curloginName, &C::IsSDKLogin>()
      .State<&C::instance, &C::tsClientDeltaTimeWithServer>()
      .Property<&C::isSkip, &C::SetIsSkip>()
      .Methods<&C::SetHostIp, &C::SetHttpHostIp, &Net::Init, &C::LoginIn, &C::GameLogin, &C::GetPlayerInfo, &C::Connect,
               &C::IsConnected, &C::Disconnect, &C::ForceDisconnect, &C::GetLatestAnnouncement, &C::GetVersionInfo,
               &C::GetServerList, &C::GetServerAddress, &C::PushClientLog>();
}

}  // namespace Net
