#include "server/wire/ServerWire.h"

#include <boost/asio/ssl/context.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <thread>

#include "engine/base/Log.h"
#include "net/protocol/codec/QuilletScanner.h"
#include "net/protocol/transport/io/Stream.h"

namespace asio = boost::asio;
namespace http = boost::beast::http;
namespace websocket = boost::beast::websocket;
using asio::ip::tcp;
using Quillet::Stream;

namespace {

constexpr size_t MostStrangers = 64;
constexpr size_t LargestPost = 256 * 1024, LargestFrame = 64 * 1024;

// One handler type for all operations, so that each is compiled once.
struct Completion {
  std::function<void(Stream::Error, size_t)> Call;
  void operator()(Stream::Error error, size_t size = 0) const { Call(error, size); }
};

class Peer;

struct Hub {
  ServerWire::Listener Listener;
  std::vector<std::shared_ptr<Peer>> Strangers;  // the oldest first
  std::map<int, std::shared_ptr<Peer>> Lines;
  std::vector<std::shared_ptr<Peer>> KeptWaiting;
  int LastLine = 0;
  bool Reading = true;
};

// One accepted socket: an HTTP call, or a line over WebSocket or bare TCP.
class Peer : public std::enable_shared_from_this<Peer> {
 public:
  Peer(Hub& hub, Stream::Socket socket)
      : hub_(hub), socket_(std::move(socket)), limit_(socket_.get_executor()), pause_(socket_.get_executor()) {
    socket_.binary(true);
    socket_.auto_fragment(false);
    socket_.read_message_max(LargestFrame);
    call_.body_limit(LargestPost);
  }

  void Arrive(std::chrono::milliseconds patience) {
    hub_.Strangers.push_back(shared_from_this());
    if (hub_.Strangers.size() > MostStrangers) std::shared_ptr(hub_.Strangers.front())->End();
    limit_.expires_after(patience);
    limit_.async_wait([guest = weak_from_this()](Stream::Error) {
      const auto self = guest.lock();
      if (self && std::ranges::count(self->hub_.Strangers, self) > 0) self->End();
    });
  }
  void Admit() { std::erase(hub_.Strangers, shared_from_this()); }

  void ServeWeb(asio::ssl::context* tls) { tls ? Raw().AcceptTls(*tls, Then(&Peer::ReadRequest)) : ReadRequest(); }

  void OpenLine() {
    line_ = ++hub_.LastLine;
    hub_.Lines[line_] = shared_from_this();
    hub_.Listener.Opened(line_);
    Read();
  }

  void ResumeReading() {
    if (paused_) Read();
  }

  void HoldBack() { heldBack_ = true; }
  // Nothing can be sent over a line that was reset, which therefore ends.
  void DeliverHeldBack() {
    if (std::exchange(heldBack_, false)) socket_.async_ping({}, Then(&Peer::OnMessage));
  }

  void Send(const std::string& bytes, Pacing pacing) {
    for (size_t i = 0; i < pacing.Pieces; ++i) {
      const size_t from = bytes.size() * i / pacing.Pieces, to = bytes.size() * (i + 1) / pacing.Pieces;
      if (i > 0) Queue([this, pacing] { Wait(pacing.Pause); });
      Queue([this, piece = bytes.substr(from, to - from), isLast = i + 1 == pacing.Pieces] { Write(piece, isLast); });
    }
  }
  void Close() {
    Queue([this] { isWeb_ ? socket_.async_close(websocket::close_code::normal, Then(&Peer::End)) : End(); });
  }
  void Drop() {
    Queue([this] { End(); });
  }

 private:
  Stream& Raw() { return socket_.next_layer(); }

  Completion Then(void (Peer::*step)()) {
    return {[this, self = shared_from_this(), step](Stream::Error error, size_t size) {
      transferred_ = size;
      saidFarewell_ |= error == websocket::error::closed;
      if (error || !engine::Guard([&] { (this->*step)(); }, "in a call to the server")) End();
    }};
  }

  void ReadRequest() { http::async_read(Raw(), buffer_, call_, Then(&Peer::OnRequest)); }

  void OnRequest() {
    const auto& request = call_.get();
    if (!IsForUs(std::string(request[http::field::host]))) return Answer({"421 misdirected request", 421});
    isWeb_ = websocket::is_upgrade(request) && request.target() == "/ws";
    if (isWeb_) return socket_.async_accept(request, Then(&Peer::OpenLine));
    const std::string target(request.target()), type(request[http::field::content_type]);
    const std::optional<HttpAnswer> answer = request.method() == http::verb::post
                                                 ? hub_.Listener.Post(target, type, request.body())
                                                 : hub_.Listener.Get(target);
    if (answer) return Answer(*answer);
    hub_.KeptWaiting.push_back(shared_from_this());
    Admit();
  }

  // A web page can give a name of its own this machine's address, and then reads what it is answered.
  static bool IsForUs(std::string_view host) {
    const std::string_view name = host.substr(0, host.find(':'));
    return name == "127.0.0.1" || name == "localhost";
  }

  void Answer(const HttpAnswer& answer) {
    const std::string header =
        engine::Format("HTTP/1.1 {0} Answer\r\nContent-Length: {1}\r\n\r\n", answer.Status, answer.Body.size());
    Send(answer.Status == 0 ? answer.Body : header + answer.Body, {});
    Drop();
  }

  void Read() {
    paused_ = !hub_.Reading;
    if (paused_ || heldBack_) return;
    buffer_.clear();
    isWeb_ ? socket_.async_read(buffer_, Then(&Peer::OnMessage))
           : Raw().async_read_some(buffer_.prepare(8192), Then(&Peer::OnBytes));
  }
  std::string_view Buffered() const { return {static_cast<const char*>(buffer_.data().data()), buffer_.size()}; }
  void OnMessage() {
    hub_.Listener.Frame(line_, Buffered());
    Read();
  }
  void OnBytes() {
    buffer_.commit(transferred_);
    scanner_.Feed(Buffered());
    while (const auto frame = scanner_.Scan()) hub_.Listener.Frame(line_, *frame);
    Read();
  }

  // Steps run one after the other; each ends in NextStep.
  void Queue(std::function<void()> step) {
    steps_.push_back(std::move(step));
    if (steps_.size() == 1) steps_.front()();
  }
  void NextStep() {
    steps_.pop_front();
    if (!steps_.empty()) steps_.front()();
  }
  void Wait(std::chrono::milliseconds span) {
    pause_.expires_after(span);
    pause_.async_wait(Then(&Peer::NextStep));
  }
  void Write(std::string_view piece, bool isLast) {
    isWeb_ ? socket_.async_write_some(isLast, asio::buffer(piece), Then(&Peer::NextStep))
           : asio::async_write(Raw(), asio::buffer(piece), Then(&Peer::NextStep));
  }

  void End() {
    const auto self = shared_from_this();
    std::erase(hub_.Strangers, self);
    Raw().Close();
    if (hub_.Lines.erase(line_) == 0) return;
    hub_.Listener.Closed(line_, saidFarewell_ ? std::optional<int>(socket_.reason().code) : std::nullopt);
  }

  Hub& hub_;
  websocket::stream<Stream, false> socket_;
  asio::steady_timer limit_, pause_;
  boost::beast::flat_buffer buffer_;
  http::request_parser<http::string_body> call_;
  Quillet::QuilletScanner scanner_;
  std::deque<std::function<void()>> steps_;
  size_t transferred_ = 0;
  int line_ = 0;
  bool isWeb_ = false;
  bool paused_ = false;
  bool heldBack_ = false;
  bool saidFarewell_ = false;
};

}  // namespace

class ServerWire::Sockets {
 public:
  using Acceptor = asio::basic_socket_acceptor<tcp, Stream::executor_type>;

  Sockets(Listener listener, const Settings& settings) : hub_{std::move(listener)}, patience_(settings.Patience) {
    if (const ServerCertificate* certificate = settings.Certificate) {
      tls_.emplace(asio::ssl::context::tls_server);
      tls_->use_certificate_chain(asio::buffer(certificate->CertificatePem));
      tls_->use_private_key(asio::buffer(certificate->KeyPem), asio::ssl::context::pem);
    }
    Open(web_);
    if (settings.TakesTcp) Open(bare_);
    if (hub_.Listener.EverySecond) Tick();
  }

  // Not before the listener can reach this.
  void Start() {
    thread_ = std::jthread([this] {
      while (!engine::Guard([this] { context_.run(); }, "in the server")) {
      }
    });
  }

  ~Sockets() { context_.stop(); }

  uint16_t WebPort() const { return web_.local_endpoint().port(); }
  uint16_t TcpPort() const { return bare_.local_endpoint().port(); }

  void WithLine(int line, std::function<void(Peer&)> act) {
    asio::post(context_, [this, line, act = std::move(act)] {
      const auto found = hub_.Lines.find(line == Newest ? hub_.LastLine : line);
      if (found != hub_.Lines.end()) act(*std::shared_ptr(found->second));
    });
  }

  void HoldBack(int line) { hub_.Lines.at(line)->HoldBack(); }
  void DeliverHeldBack() {
    asio::post(context_, [this] {
      for (const auto& [line, peer] : hub_.Lines) peer->DeliverHeldBack();
    });
  }

  void SetReading(bool reading) {
    asio::post(context_, [this, reading] {
      hub_.Reading = reading;
      for (const auto& [line, peer] : hub_.Lines) peer->ResumeReading();
    });
  }

 private:
  // Small, so that a client soon feels it when the server stops reading.
  static constexpr int ReceiveBufferSize = 128 * 1024;

  void Open(Acceptor& acceptor) {
    acceptor = Acceptor(context_, {asio::ip::address_v4::loopback(), 0});
    acceptor.set_option(tcp::socket::receive_buffer_size(ReceiveBufferSize));
    Accept(acceptor);
  }

  void Accept(Acceptor& acceptor) {
    acceptor.async_accept([this, &acceptor](Stream::Error error, Stream::Socket socket) {
      if (error == asio::error::operation_aborted) return;
      if (error) return AcceptLater(acceptor, error);
      Accept(acceptor);
      const auto peer = std::make_shared<Peer>(hub_, std::move(socket));
      peer->Arrive(patience_);
      &acceptor == &web_ ? peer->ServeWeb(tls_ ? &*tls_ : nullptr) : peer->OpenLine();
    });
  }

  // The game itself may have opened too many files for the moment.
  void AcceptLater(Acceptor& acceptor, Stream::Error error) {
    engine::Log::Warning("The server cannot take a call: {0}", error.message());
    const auto pause = std::make_shared<asio::steady_timer>(context_, std::chrono::seconds(1));
    pause->async_wait([this, &acceptor, pause](Stream::Error) { Accept(acceptor); });
  }

  void Tick() {
    tick_.expires_after(std::chrono::seconds(1));
    tick_.async_wait([this](Stream::Error error) {
      if (error) return;
      Tick();
      hub_.Listener.EverySecond();
    });
  }

  asio::io_context context_{1};
  asio::steady_timer tick_{context_};
  std::optional<asio::ssl::context> tls_;
  Hub hub_;
  const std::chrono::milliseconds patience_;
  Acceptor web_{context_}, bare_{context_};
  std::jthread thread_;  // last, so that it ends first
};

ServerWire::ServerWire(Listener listener, const Settings& settings)
    : sockets_(std::make_unique<Sockets>(std::move(listener), settings)) {
  sockets_->Start();
}
ServerWire::~ServerWire() = default;

uint16_t ServerWire::WebPort() const { return sockets_->WebPort(); }
uint16_t ServerWire::TcpPort() const { return sockets_->TcpPort(); }

void ServerWire::Admit(int line) { sockets_->WithLine(line, &Peer::Admit); }
void ServerWire::Send(int line, std::string bytes, Pacing pacing) {
  sockets_->WithLine(line, [bytes = std::move(bytes), pacing](Peer& peer) { peer.Send(bytes, pacing); });
}
void ServerWire::Close(int line) { sockets_->WithLine(line, &Peer::Close); }
void ServerWire::Drop(int line) { sockets_->WithLine(line, &Peer::Drop); }
void ServerWire::SetReading(bool reading) { sockets_->SetReading(reading); }
void ServerWire::HoldBack(int line) { sockets_->HoldBack(line); }
void ServerWire::DeliverHeldBack() { sockets_->DeliverHeldBack(); }
