#include "net/protocol/transport/Connection.h"

#include "engine/base/async/Threads.h"
#include "net/protocol/QuilletLog.h"
#include "net/protocol/codec/Codec.h"
#include "net/protocol/message/QuilletGlobal.h"

using namespace engine;

namespace Quillet {
namespace {

// A host that begins with "wss://" is reached over TLS.
class WebSocketConnection : public Connection {
 public:
  explicit WebSocketConnection(QuilletMsgType protocol) : Connection(protocol) {}

 private:
  std::optional<Address> AddressOf(const std::string& host, uint16_t port) const override {
    return Address::Parse(Format("{0}{1}:{2}/ws", host.find("://") == host.npos ? "ws://" : "", host, port));
  }
  std::unique_ptr<Link> NewLink() const override { return NewWebSocketLink(); }
  void LogEnd(const SessionEnd& end) const override {
    QuilletLog::Error("stopped 2");
    if (end.Why != SessionEnd::Reason::Asked) Log::Warning("The connection to the game server ended: {0}", end.Detail);
  }
};

class TcpConnection : public Connection {
 public:
  explicit TcpConnection(QuilletMsgType protocol) : Connection(protocol) {}

 private:
  std::optional<Address> AddressOf(const std::string& host, uint16_t port) const override {
    return Address{host, port};
  }
  std::unique_ptr<Link> NewLink() const override { return NewTcpLink(); }
  void LogEnd(const SessionEnd& end) const override {
    switch (end.Why) {
      case SessionEnd::Reason::LineLost:
        return QuilletLog::Info("stopped 1");
      case SessionEnd::Reason::Asked:
        return QuilletLog::Info("stopped 2");
      case SessionEnd::Reason::BadFrame:
        QuilletLog::Info("stopped 3");
        QuilletLog::Info(end.Detail);
    }
  }
};

QuilletResponse Refusal(std::string_view cause) {
  QuilletLog::Info(cause);
  return QuilletResponse::CreateError(QuilletGlobal::ERR_CONNECTION_REFUSE);
}

}  // namespace

std::shared_ptr<Connection> Connection::Create(QuilletConnectionType type, QuilletMsgType protocol) {
  if (type == QuilletConnectionType::WEBSOCKET) return std::make_shared<WebSocketConnection>(protocol);
  return std::make_shared<TcpConnection>(protocol);
}

Connection::~Connection() { Close(Link::Farewell::Normal); }

// What the session calls on the I/O thread, to have `step` made here.
template <class... Arguments>
std::function<void(Arguments...)> Connection::OnMainThread(void (Connection::*step)(Arguments...)) {
  return [weak = weak_from_this(), number = sessionNumber_, step](Arguments... arguments) {
    MainThread::Post([weak, number, step, ... arguments = std::move(arguments)]() mutable {
      const std::shared_ptr<Connection> self = weak.lock();
      if (self && self->sessionNumber_ == number) (self.get()->*step)(std::move(arguments)...);
    });
  };
}

Task<QuilletResponse> Connection::Connect(int32_t port, const std::string& host, Milliseconds limit) {
  QuilletLog::Warn("Connect {0}:{1}", host, port);
  const TaskSource<QuilletResponse> opened;
  if (port < 1 || port > UINT16_MAX || host.empty()) {
    opened.SetResult(QuilletResponse::CreateError(QuilletGlobal::ERR_CONNECT_CONFIG));
    return opened.GetTask();
  }
  const std::optional<Address> address = AddressOf(host, static_cast<uint16_t>(port));
  if (!address) {
    opened.SetResult(Refusal("the host is not valid"));
    return opened.GetTask();
  }

  // Those who hear of the old session's end may connect in their turn.
  while (Current()) {
    Close(Link::Farewell::Normal);
    OnEnded({.Detail = "another connection took its place"});
  }
  opening_ = opened;
  closing_ = false;
  const auto session = std::make_shared<Session>(
      NewLink(), protocol_,
      Session::Listener{OnMainThread(&Connection::OnOpened), OnMainThread(&Connection::OnReceived),
                        OnMainThread(&Connection::OnEnded)});
  SetCurrent(session);
  session->Open(*address, limit);
  return opened.GetTask();
}

void Connection::OnOpened() {
  if (closing_) return;
  const TaskSource<QuilletResponse> opened = *std::exchange(opening_, std::nullopt);
  QuilletResponse response;
  try {
    if (Connected) Connected();
  } catch (...) {
    response = Refusal(MessageOf(std::current_exception()));
    Close(Link::Farewell::Normal);
  }
  opened.SetResult(std::move(response));
}

void Connection::OnReceived(ReceivedMessage received) {
  if (closing_ || !ReceiveMessage) return;
  if (!Guard([&] { ReceiveMessage(std::move(received)); })) Close(Link::Farewell::Normal);
}

void Connection::OnEnded(SessionEnd end) {
  SetCurrent(nullptr);
  ++sessionNumber_;
  if (opening_) return std::exchange(opening_, std::nullopt)->SetResult(Refusal(end.Detail));
  LogEnd(end);
  if (Disconnected) Guard(Disconnected);
}

bool Connection::IsConnected() const {
  const std::shared_ptr<Session> session = Current();
  return session && session->IsOpen();
}

bool Connection::Write(std::string frame) {
  const std::shared_ptr<Session> session = Current();
  return session && session->Write(std::move(frame));
}

bool Connection::Send(uint32_t transId, const QuilletSerializable& message) {
  return Write(Codec::MarshalMessage(transId, message, outgoingProtocol_));
}

void Connection::Disconnect() {
  QuilletLog::Error("Quillet Client Disconnect");
  Close(Link::Farewell::Normal);
}

void Connection::ForceDisconnect() { Close(Link::Farewell::WithoutStatus); }

void Connection::Dispose() {
  Close(Link::Farewell::Normal);
  SetCurrent(nullptr);
  ++sessionNumber_;
  if (!opening_) return;
  MainThread::Post(
      [opened = *std::exchange(opening_, std::nullopt)] { opened.SetResult(Refusal("the connection was disposed")); });
}

void Connection::Close(Link::Farewell farewell) {
  closing_ = true;
  if (const std::shared_ptr<Session> session = Current()) session->Close(farewell);
}

std::shared_ptr<Session> Connection::Current() const {
  const std::lock_guard lock(mutex_);
  return session_;
}

void Connection::SetCurrent(std::shared_ptr<Session> session) {
  const std::lock_guard lock(mutex_);
  session_.swap(session);
}

}  // namespace Quillet
