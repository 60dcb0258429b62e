/*
 * Runs one timer that pings and a second that each pong restarts, so that the silence callback
 * fires when pongs stay away.
 */
#include "net/protocol/client/Heartbeat.h"

#include "net/protocol/QuilletLog.h"
#include "net/protocol/message/QuilletGlobal.h"

namespace Quillet {

constexpr Milliseconds PingPeriod{QuilletGlobal::PING_PERIOD};
constexpr Milliseconds PongWait{QuilletGlobal::PONG_WAIT};

void Heartbeat::Start(const std::shared_ptr<Connection>& connection, std::function<void()> onSilence) {
  QuilletLog::Info("HeartBeatPump");
  const auto sendPing = [connection] {
    const Ping ping = Ping::Create();
    QuilletLog::Info("Send Ping");
    QuilletLog::Info("Send Message: {0} {1}", ping.MsgId(), ping);
    connection->Send(0, ping);
  };
  sendPing();
  ping_.Start(PingPeriod, sendPing, PingPeriod);
  onSilence_ = std::move(onSilence);
  watchdog_.Start(PongWait, onSilence_, PongWait);
}

void Heartbeat::OnPong() {
  // A pong that comes after Stop finds no callback and so cannot start the watchdog again. Without
  // a period, this wait fires just once.
  if (onSilence_) watchdog_.Start(PongWait, onSilence_);
}

void Heartbeat::Stop() {
  ping_.Stop();
  watchdog_.Stop();
  onSilence_ = nullptr;
}

}  // namespace Quillet
