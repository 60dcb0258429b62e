#include "support/server/StandInServer.h"

#include "net/protocol/codec/Codec.h"
#include "server/wire/Formats.h"

using namespace engine;
using namespace Quillet;

StandInServer::StandInServer(Settings settings)
    : settings_(settings),
      wire_(Listen(),
            {.Certificate = settings.Certificate, .TakesTcp = settings.Transport == QuilletConnectionType::TCP}) {
  On<HandShake>(std::identity());
  On<ComposeTest>(std::identity());
  On<Ping>([](const Ping& ping) {
    Pong pong;
    pong.Time = ping.Time;
    return pong;
  });
}

ServerWire::Listener StandInServer::Listen() {
  return {.Opened =
              [this](int line) {
                const std::lock_guard lock(mutex_);
                lines_.emplace(line, settings_.Protocol);
                wire_.Admit(line);
              },
          .Frame = std::bind_front(&StandInServer::OnFrame, this),
          .Closed =
              [this](int line, std::optional<int> status) {
                const std::lock_guard lock(mutex_);
                lines_.erase(line);
                farewells_.push_back(status);
              },
          .Post = std::bind_front(&StandInAccounts::Serve, &accounts_),
          .Get = std::bind_front(&StandInAssets::Serve, &bundles_)};
}

std::string StandInServer::Host() const { return settings_.Certificate ? "wss://127.0.0.1" : "127.0.0.1"; }

int32_t StandInServer::Port() const {
  return settings_.Transport == QuilletConnectionType::TCP ? wire_.TcpPort() : wire_.WebPort();
}

std::string StandInServer::HttpAddr() const {
  return Format("{0}://127.0.0.1:{1}/", settings_.Certificate ? "https" : "http", wire_.WebPort());
}

void StandInServer::On(uint16_t messageId, Handler handler) {
  const std::lock_guard lock(mutex_);
  handlers_[messageId] = std::move(handler);
}

void StandInServer::OnFrame(int line, std::string_view frame) {
  std::unique_lock lock(mutex_);
  if (!lines_.contains(line)) return;
  frameIds_.push_back(IdOf(Codec::UnmarshalHeader(frame).CmdId));
  const std::optional<std::string_view> whole = lines_.at(line).ReadLongPacket(frame);
  if (!whole) return;
  const Arrival arrival{line, Codec::UnmarshalHeader(*whole).TransId,
                        Codec::UnmarshalMessage(*whole, settings_.Protocol)};
  arrivals_.push_back(arrival);
  const Handler handler = handlers_[arrival.Message->MsgId()];
  lock.unlock();

  MessagePtr answer;
  try {
    if (handler) {
      answer = handler(arrival);
    } else if (arrival.TransId != 0) {
      answer = QuilletGlobal::ERR_PROTOCOL_NOT_FOUND.Clone();
    }
  } catch (const QuilletError& refusal) {
    answer = refusal.Clone();
  }
  if (answer) Reply(arrival, *answer);
}

void StandInServer::Push(const QuilletSerializable& message, Pacing pacing) {
  Send(ServerWire::Newest, 0, message, pacing);
}

void StandInServer::Reply(const Arrival& request, const QuilletSerializable& answer, Pacing pacing) {
  Send(request.Line, request.TransId, answer, pacing);
}

void StandInServer::Send(int line, uint32_t transId, const QuilletSerializable& message, Pacing pacing) {
  for (std::string& frame : FramesOf(transId, message, settings_.Protocol)) wire_.Send(line, std::move(frame), pacing);
}

std::vector<StandInServer::Arrival> StandInServer::Arrivals(uint16_t messageId) const {
  const std::lock_guard lock(mutex_);
  std::vector<Arrival> found;
  std::ranges::copy_if(arrivals_, std::back_inserter(found),
                       [&](const Arrival& arrival) { return arrival.Message->MsgId() == messageId; });
  return found;
}

std::vector<uint16_t> StandInServer::FrameIds() const {
  const std::lock_guard lock(mutex_);
  return frameIds_;
}

size_t StandInServer::OpenLines() const {
  const std::lock_guard lock(mutex_);
  return lines_.size();
}

std::vector<std::optional<int>> StandInServer::Farewells() const {
  const std::lock_guard lock(mutex_);
  return farewells_;
}

void StandInServer::Forget() {
  const std::lock_guard lock(mutex_);
  std::exchange(arrivals_, {});
  frameIds_.clear();
  farewells_.clear();
}
