#include "net/game/connection/ReconnectManager.h"

#include <cmath>

#include "engine/base/types/Describe.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/connection/Client.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/message/QuilletResponse.h"

using namespace engine;
using namespace Quillet;
using namespace Quillet::QuilletGlobal;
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

}  // namespace

void ReconnectManager::OnWake() {
  MonoSingleton::OnWake();
  EventManager::SetRequestKeeper(this);
}

void ReconnectManager::OnDestroy() {
  MonoSingleton::OnDestroy();
  UnInit();
  if (EventManager::Existing()) EventManager::SetRequestKeeper(nullptr);
}

Ref<ReconnectManager> ReconnectManager::Init() {
  status_ = ReconnectStatus::Normal;
  lastError_ = nullptr;
  isDown_ = false;
  ReplaceKept(nullptr);
  held_.Listen(On<&ReconnectManager::QuilletErrorHandler>(this));
  held_.Listen(On<&ReconnectManager::DisconnectEventHandler>(this));
  return this;
}

void ReconnectManager::UnInit() { held_.Release(); }

void ReconnectManager::QueueEvent(Shared<NetworkEvent> request) {
  if (PlayerModel::IsNet() && SendsSomething(request->type)) ReplaceKept(std::move(request));
}

Shared<NetworkEvent> ReconnectManager::ReplaceKept(Shared<NetworkEvent> request) {
  const std::lock_guard lock(keptMutex_);
  return std::exchange(kept_, std::move(request));
}

Callback<> ReconnectManager::AnswerNoticeFor(const NetworkEvent& request) {
  ReconnectManager* const manager = Existing().Get();
  if (!manager) return nullptr;
  const std::lock_guard lock(manager->keptMutex_);
  if (manager->kept_.get() != &request) return nullptr;
  return {manager, [manager, answered = manager->kept_] {
            const std::lock_guard lock(manager->keptMutex_);
            if (manager->kept_ == answered) manager->kept_ = nullptr;
          }};
}

void ReconnectManager::QuilletErrorHandler(const QuilletErrorEvent& event) {
  const QuilletError& error = *event._error;
  if (IsConnected()) isDown_ = false;
  if (error == ERR_MULTI_DEV_LOG) {
    lastError_ = event._error;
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
  isDown_ = !IsConnected() && !LastErrorIs(ERR_MULTI_DEV_LOG);  // no stray request takes the account back
  if (!lastError_ || IsOfHeartbeat(*lastError_)) {
    Tell(Notice::Disconnect);
    return Log::Warning("心跳超时 请返回登录重新连接");
  }
  const ErrorPtr cause = std::exchange(lastError_, nullptr);
  if (*cause == ERR_REQUEST_TIMEOUT) return ReconnectAndResend().Detach();
  Tell(*cause == ERR_MULTI_DEV_LOG ? Notice::MultiDevErr : Notice::InnerErr);
}

Task<> ReconnectManager::ReconnectAndResend() {
  Log::Warning("Do  reconnect 2222222222222222222");
  const Task<> reconnect = DoReconnect(AutomaticLimit);
  co_await reconnect;
  if (!IsConnected()) co_return;
  Log::Info("==============重发请求===============");
  if (const Shared<NetworkEvent> request = ReplaceKept(nullptr)) EventManager::QueueEvent(request);
  ReplaceKept(nullptr);  // once is enough
}

Task<> ReconnectManager::DoReconnect(int timeout) {
  if (!IsReconnecting()) reconnect_ = Reconnect(timeout / 1000.0f);
  return reconnect_;
}

Task<> ReconnectManager::Reconnect(float limit) {
  co_await RealSeconds(NextDelay());
  Tell(Notice::DoReconnect);
  Log::Warning("DoReconnect");
  status_ = ReconnectStatus::Reconnecting;

  const RoutineHandle checker = held_.Keep(RoutineHandle::Start(ConnectChecker()));
  const Task<> connecting = DoConnectAsync(limit);
  try {
    co_await connecting;
  } catch (...) {
    Log::Exception(std::current_exception(), "while reconnecting");
  }
  checker.Stop();

  if (IsConnected()) {
    backOffStep_ = 0;
    isDown_ = false;
    if (LastErrorIs(ERR_REQUEST_TIMEOUT)) lastError_ = nullptr;  // it was the old line's
  }
  Tell(IsConnected() ? Notice::ReconnectOK : Notice::ReconnectTimeout);
  status_ = ReconnectStatus::Normal;
}

Task<> ReconnectManager::DoConnectAsync(float limit) {
  const float start = Time::RealNow();
  for (;;) {
    const Task<QuilletResponse> attempt = Net::Client::Instance()->Connect();
    co_await attempt;
    if (IsConnected() || Time::RealNow() - start >= limit) co_return;
    co_await RealSeconds(NextDelay());
    if (IsConnected()) co_return;  // a new login has come between
  }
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

DESCRIBE(ReconnectManager) {
  using R = ReconnectManager;
  type.Properties<&R::Status>().Methods<&R::UnInit, &R::DoReconnect, &R::QueueEvent>();
}
