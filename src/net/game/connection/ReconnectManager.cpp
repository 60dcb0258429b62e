#include "net/game/connection/ReconnectManager.h"

#include <cmath>

#include "engine/base/types/Describe.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/Data.h"
#include "net/game/connection/Client.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/message/QuilletResponse.h"

using namespace engine;
using namespace Quillet;
using namespace Quillet::QuilletGlobal;
using Internet::Data::Data;
using Internet::Data::GetPlayerInfo;
using Internet::Data::PlayerInfo;
using Notice = UIReconnectEventType;

namespace {

// Milliseconds.
constexpr float FirstDelay = 500, LongestDelay = 10000;
constexpr int AutomaticLimit = 15000;

void Tell(Notice notice) { EventManager::QueueEvent(UIReconnectEvent(notice)); }

bool IsConnected() {
  const Ref<Net::Client> line = Net::Client::Existing();
  return line && line->IsConnected();
}

bool IsInner(const QuilletError& error) { return dynamic_cast<const QuilletInnerError*>(&error); }
bool IsOfHeartbeat(const QuilletError& error) { return error == ERR_PING_TIMEOUT || error == ERR_PONG_INVALID; }

bool SendsSomething(NetworkEventType kind) {
  using enum NetworkEventType;
  return kind != LoadIn && kind != ReplaceBioChip && kind != AddItem && kind != RemoveItem;
}

bool IsReport(const Shared<NetworkEvent>& request) {
  using enum NetworkEventType;
  return request->type == BattleEnd || request->type == PushSelectBuff || request->type == EndlessSave;
}

}  // namespace

void ReconnectManager::OnWake() {
  MonoSingleton::OnWake();
  EventManager::SetRequestKeeper(this);
}

void ReconnectManager::OnDestroy() {
  Holder::OnDestroy();
  UnInit();
  if (EventManager::Existing()) EventManager::SetRequestKeeper(nullptr);
}

Ref<ReconnectManager> ReconnectManager::Init() {
  status_ = ReconnectStatus::Normal;
  lastError_ = nullptr;
  isDown_ = false;
  {
    const std::lock_guard lock(keptMutex_);
    kept_.clear();
  }
  held_.Listen(On<&ReconnectManager::QuilletErrorHandler>(this));
  held_.Listen(On<&ReconnectManager::DisconnectEventHandler>(this));
  return this;
}

void ReconnectManager::UnInit() {
  held_.Release();
  ++stops_;
}

void ReconnectManager::QueueEvent(Shared<NetworkEvent> request) {
  if (!PlayerModel::IsNet() || !SendsSomething(request->type)) return;
  const std::lock_guard lock(keptMutex_);
  if (!IsReport(request)) std::erase_if(kept_, std::not_fn(&IsReport));
  kept_.push_back(std::move(request));
}

Callback<> ReconnectManager::AnswerNoticeFor(const NetworkEvent& request) {
  ReconnectManager* const manager = Existing().Get();
  if (!manager) return nullptr;
  const std::lock_guard lock(manager->keptMutex_);
  const auto kept = std::ranges::find(manager->kept_, &request, &Shared<NetworkEvent>::get);
  if (kept == manager->kept_.end()) return nullptr;
  std::erase(manager->lost_, *kept);  // it goes out only now
  return {manager, [manager, answered = *kept] {
            const std::lock_guard lock(manager->keptMutex_);
            std::erase(manager->kept_, answered);
          }};
}

ReconnectManager::Requests ReconnectManager::Kept() const {
  const std::lock_guard lock(keptMutex_);
  return kept_;
}

void ReconnectManager::SendAgain(bool onlyReports) {
  Requests requests = Kept();
  std::erase_if(requests,
                [&](auto& kept) { return std::ranges::count(lost_, kept) == 0 || (onlyReports && !IsReport(kept)); });
  for (const Shared<NetworkEvent>& request : requests) EventManager::QueueEvent(request);
  const std::lock_guard lock(keptMutex_);
  std::erase_if(kept_, [&](auto& kept) { return std::ranges::count(requests, kept) > 0; });  // once is enough
}

ReconnectManager::Session ReconnectManager::CurrentSession() const {
  const Ref<Net::Client> line = Net::Client::Existing();
  return {line ? line->Logins() : 0, stops_};
}

void ReconnectManager::QuilletErrorHandler(const QuilletErrorEvent& event) {
  const QuilletError& error = *event._error;
  if (IsConnected()) isDown_ = false;
  if (error == ERR_MULTI_DEV_LOG) {
    takenOver_ = CurrentSession();
    Log::Warning("你已在多个客户端登录！强制断线处理！");  // the server closes the line
    if (isDown_) DisconnectEventHandler({});
  } else if (IsInner(error)) {
    lastError_ = event._error;
    Log::Warning("内部数据错误！");
    Net::Client::Instance()->Disconnect();
  } else if (error == ERR_REQUEST_TIMEOUT) {
    lastError_ = event._error;
    Log::Warning("请求超时...1111111111111111111111");
    if (!IsReconnecting()) CutLine();
  } else if (IsOfHeartbeat(error) && status_ == ReconnectStatus::Normal) {
    lastError_ = event._error;
    Log::Warning("心跳错误...");
    CutLine();
  }
}

void ReconnectManager::CutLine() {
  status_ = ReconnectStatus::ForceDisconnect;
  isDown_ ? DisconnectEventHandler({}) : Net::Client::Instance()->Disconnect();
}

bool ReconnectManager::LastErrorIs(const QuilletError& error) const { return lastError_ && *lastError_ == error; }

void ReconnectManager::DisconnectEventHandler(const DisconnectEvent&) {
  Log::Warning("您已断线  Disconnect 11111111111111111");
  isDown_ = !IsConnected();
  // No stray request takes the account back, and each tells the player once more why it has failed.
  if (IsTakenOver()) {
    lastError_ = nullptr;
    return Tell(Notice::MultiDevErr);
  }
  if (!lastError_ || IsOfHeartbeat(*lastError_)) {
    if (IsReconnecting()) return;
    Tell(Notice::Disconnect);
    return Log::Warning("心跳超时 请返回登录重新连接");
  }
  const ErrorPtr cause = std::exchange(lastError_, nullptr);
  *cause == ERR_REQUEST_TIMEOUT ? ReconnectAndResend().Detach() : Tell(Notice::InnerErr);
}

Task<> ReconnectManager::ReconnectAndResend() {
  Log::Warning("Do  reconnect 2222222222222222222");
  const Session session = CurrentSession();
  const Task<> reconnect = DoReconnect(AutomaticLimit);
  co_await reconnect;
  if (session != CurrentSession() || !IsConnected()) co_return;
  Log::Info("==============重发请求===============");
  SendAgain(false);
}

Task<> ReconnectManager::DoReconnect(int timeout) {
  if (IsReconnecting()) return reconnect_;
  if (std::exchange(reconnecting_, CurrentSession()) != CurrentSession()) backOffStep_ = 0;
  return reconnect_ = Reconnect(timeout / 1000.0f);
}

Task<> ReconnectManager::Reconnect(float limit) {
  const Session session = CurrentSession();
  co_await RealSeconds(NextDelay());
  if (session != CurrentSession()) {
    if (session == reconnecting_) status_ = ReconnectStatus::Normal;
    co_return;
  }
  Tell(Notice::DoReconnect);
  Log::Warning("DoReconnect");
  status_ = ReconnectStatus::Reconnecting;

  const RoutineHandle checker = held_.Keep(RoutineHandle::Start(ConnectChecker()));
  const Task<> connecting = DoConnectAsync(limit, session);
  try {
    co_await connecting;
  } catch (...) {
    Log::Exception(std::current_exception(), "while reconnecting");
  }
  checker.Stop();

  if (session == CurrentSession()) {
    if (IsConnected()) {
      backOffStep_ = 0;
      isDown_ = false;
      if (LastErrorIs(ERR_REQUEST_TIMEOUT)) lastError_ = nullptr;  // it was the old line's
      SendAgain(true);                                             // before the battle asks for its next room
    }
    Tell(IsConnected() ? Notice::ReconnectOK : Notice::ReconnectTimeout);
  }
  if (session == reconnecting_) status_ = ReconnectStatus::Normal;
}

Task<> ReconnectManager::DoConnectAsync(float limit, Session session) {
  const float end = Time::RealNow() + limit;
  for (;;) {
    const Task<QuilletResponse> attempt = Net::Client::Instance()->Connect();
    co_await attempt;
    if (session != CurrentSession()) co_return;
    const bool hasOpened = IsConnected();
    if (hasOpened) lost_ = Kept();
    const Task<bool> renewal = RenewRecord(session);
    const bool isOfUse = co_await renewal;
    if (isOfUse || (!hasOpened && Time::RealNow() >= end)) co_return;
    co_await RealSeconds(NextDelay());  // in which the end of a line that brought no record is heard of
    if (session != CurrentSession() || IsTakenOver() || (hasOpened && Time::RealNow() >= end)) co_return;
  }
}

Task<bool> ReconnectManager::RenewRecord(Session session) {
  if (session != CurrentSession() || !IsConnected()) co_return false;
  if (!PlayerModel::ServerRecord()) co_return true;
  const Task<Shared<PlayerInfo>> request = Data::RequestGetPlayerInfo(GetPlayerInfo());
  try {
    const Shared<PlayerInfo> record = co_await request;
    EventManager::TriggerEvent(PlayerRecordEvent(record));
  } catch (const QuilletNetworkError&) {
    if (session == CurrentSession()) Net::Client::Instance()->Disconnect();
    co_return false;
  } catch (...) {
    Log::Exception(std::current_exception(), "while the player's record was renewed");
  }
  co_return true;
}

Routine ReconnectManager::ConnectChecker() {
  co_await RealSeconds(1);
  if (status_ != ReconnectStatus::Reconnecting) co_return;
  Log::Info("Reconnect time long 1...");
  status_ = ReconnectStatus::StillReconnecting;
  Tell(Notice::ReconnectTimeLong);
}

float ReconnectManager::NextDelay() {
  const float delay = std::min(std::pow(1.5f, static_cast<float>(backOffStep_++)) * FirstDelay, LongestDelay);
  return std::trunc(delay) / 1000;
}

DESCRIBE(PlayerRecordEvent) { type.Inherits<GameEvent>().Fields<&PlayerRecordEvent::info>(); }

DESCRIBE(ReconnectManager) {
  using R = ReconnectManager;
  type.Properties<&R::Status>().Methods<&R::UnInit, &R::DoReconnect, &R::QueueEvent>();
}
