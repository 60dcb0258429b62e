#pragma once
#include "engine/base/async/Task.h"
#include "framework/core/Holder.h"
#include "framework/core/MonoSingleton.h"
#include "framework/core/events/Payloads.h"

struct DisconnectEvent;
struct QuilletErrorEvent;
namespace Quillet {
class QuilletError;
}

// The player's record, with which a new line begins in place of the pushes that were lost with the old one.
struct PlayerRecordEvent : GameEvent {
  engine::Shared<Internet::Data::PlayerInfo> info;

  PlayerRecordEvent() = default;
  explicit PlayerRecordEvent(engine::Shared<Internet::Data::PlayerInfo> info) : info(std::move(info)) {}

  DESCRIBED(PlayerRecordEvent)
};

// Acts on the line's errors. A request's time-out leads to a reconnect, after which the latest request is sent again if
// it had no answer; any other loss of the line is left to the screens. They hear of both through UIReconnectEvent. A
// battle's report is sent again after any reconnect.
//
// What the server pushes while there is no line is lost. So a new line counts as open once the player's record has come
// over it, which is announced as a PlayerRecordEvent.
class ReconnectManager : public Holder<MonoSingleton<ReconnectManager>>, private IRequestKeeper {
 public:
  DESCRIBED_ENUM(ReconnectStatus, Normal, ForceDisconnect, Reconnecting, StillReconnecting);

  // Begins to listen, with no error and no request in mind.
  engine::Ref<ReconnectManager> Init() override;
  void UnInit();
  void Dispose() override { UnInit(); }
  ReconnectStatus Status() const { return status_; }

  // Tries with growing pauses, for that many milliseconds; a new login ends it. While a reconnect runs, this is that
  // one.
  engine::Task<> DoReconnect(int timeout);

  // For the dispatch of a request, with the very event that the bus delivers. What it gives is called when the server
  // has answered or refused, so that the request is not sent a second time.
  //
  //   const Callback<> answered = ReconnectManager::AnswerNoticeFor(event);
  static engine::Callback<> AnswerNoticeFor(const NetworkEvent& request);
  // Keeps it in place of the one before, if the game is online and its kind sends something. What a battle reports
  // stays beside it: without that, a room would be fought twice, or a resumed run lack a buff. For any thread.
  void QueueEvent(engine::Shared<NetworkEvent> request);

 protected:
  void OnWake() override;
  void OnDestroy() override;

 private:
  void Keep(engine::Shared<NetworkEvent> request) override { QueueEvent(std::move(request)); }
  using Requests = std::vector<engine::Shared<NetworkEvent>>;
  Requests Kept() const;
  void SendAgain(bool onlyReports);

  void QuilletErrorHandler(const QuilletErrorEvent& event);
  void DisconnectEventHandler(const DisconnectEvent&);
  void CutLine();
  bool LastErrorIs(const Quillet::QuilletError& error) const;

  // Another one begins with each login, and when this ceases to listen.
  using Session = std::pair<int, int>;
  Session CurrentSession() const;
  bool IsTakenOver() const { return takenOver_ == CurrentSession(); }

  // One that an earlier login has left in its pause does not count.
  bool IsReconnecting() const {
    return reconnect_.IsValid() && !reconnect_.IsDone() && reconnecting_ == CurrentSession();
  }
  engine::Task<> ReconnectAndResend();
  engine::Task<> Reconnect(float limit);
  engine::Task<> DoConnectAsync(float limit, Session session);
  // False without a line, or if it fails before the record has come.
  engine::Task<bool> RenewRecord(Session session);
  engine::Routine ConnectChecker();
  // In seconds; each is longer than the one before, until a reconnect succeeds or the player logs in again.
  float NextDelay();

  ReconnectStatus status_ = ReconnectStatus::Normal;
  engine::Shared<Quillet::QuilletError> lastError_;
  engine::Task<> reconnect_;
  Session reconnecting_;  // that of the latest reconnect
  int backOffStep_ = 0;
  bool isDown_ = false;  // the line's end has been heard of, so no further DisconnectEvent will come
  int stops_ = 0;
  std::optional<Session> takenOver_;  // by a login on another device

  mutable std::mutex keptMutex_;
  Requests kept_;
  Requests lost_;  // those that had gone out before the latest line opened

  DESCRIBED(ReconnectManager)
};
