#include "net/protocol/transport/io/Stream.h"

#include <netinet/tcp.h>

#include <algorithm>
#include <boost/asio/connect.hpp>
#include <boost/asio/ssl.hpp>
#include <set>

#include "net/protocol/transport/io/IoThread.h"

namespace asio = boost::asio;
using asio::ip::tcp;

namespace Quillet {
namespace {

// Bytes that the system takes from us before it has sent them. A low mark leaves the order of sending to us, so that a
// ping can overtake a long upload.
constexpr int UnsentLimit = 32 * 1024;

std::set<Stream*>& Opened() {
  static auto& streams = *new std::set<Stream*>;
  return streams;
}

asio::ssl::context& MachineTrust() {
  static asio::ssl::context& trust = *[] {
    auto* const context = new asio::ssl::context(asio::ssl::context::tls_client);
    SSL_CTX_set_min_proto_version(context->native_handle(), TLS1_2_VERSION);
    context->set_default_verify_paths();
    context->set_verify_mode(asio::ssl::verify_peer);
    return context;
  }();
  return trust;
}

std::optional<asio::ip::address> AsIpAddress(const std::string& host) {
  Stream::Error error;
  const asio::ip::address address = asio::ip::make_address(host, error);
  return error ? std::nullopt : std::optional(address);
}

void Tune(Stream::Socket& socket) {
  Stream::Error ignored;
  socket.set_option(tcp::no_delay(true), ignored);
  setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_NOTSENT_LOWAT, &UnsentLimit, sizeof UnsentLimit);
}

}  // namespace

struct Stream::Tls : asio::ssl::stream<Socket&> {
  using stream::stream;
};

Stream::Stream() : socket_(IoThread::Context()) {}
Stream::Stream(Socket accepted) : socket_(std::move(accepted)) { Tune(socket_); }
Stream::~Stream() { Close(); }

void Stream::Open(const Address& address, Done done) {
  listed_ = true;
  Opened().insert(this);
  Done connected = [this, address, done = std::move(done)](Error error) {
    if (!error) Tune(socket_);
    error || !address.IsSecure ? done(error) : StartTls(address.Host, done);
  };
  if (const auto ip = AsIpAddress(address.Host)) return Connect({{*ip, address.Port}}, std::move(connected));

  const auto resolver = std::make_shared<tcp::resolver>(get_executor());
  const auto found = [this, resolver, connected](Error error, const tcp::resolver::results_type& endpoints) {
    if (closed_) error = asio::error::operation_aborted;
    error ? connected(error) : Connect({endpoints.begin(), endpoints.end()}, connected);
  };
  try {
    resolver->async_resolve(address.Host, std::to_string(address.Port), found);
  } catch (const boost::system::system_error& failure) {  // it takes a thread of its own
    found(failure.code(), {});
  }
}

// They are tried one after the other. Where IPv6 packets are dropped, an attempt takes longer than any call may, and
// where there is no IPv4, it fails at once.
void Stream::Connect(std::vector<tcp::endpoint> endpoints, Done done) {
  std::ranges::stable_partition(endpoints, [](const tcp::endpoint& endpoint) { return endpoint.address().is_v4(); });
  asio::async_connect(socket_, endpoints, [done = std::move(done)](Error error, const tcp::endpoint&) { done(error); });
}

void Stream::StartTls(const std::string& host, Done done) {
  tls_ = std::make_unique<Tls>(socket_, MachineTrust());
  SSL* const ssl = tls_->native_handle();
  const bool named = AsIpAddress(host)
                         ? X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(ssl), host.c_str())
                         : SSL_set1_host(ssl, host.c_str()) && SSL_set_tlsext_host_name(ssl, host.c_str());
  if (!named) return done(asio::error::invalid_argument);
  tls_->async_handshake(Tls::client, std::move(done));
}

void Stream::AcceptTls(asio::ssl::context& identity, Done done) {
  tls_ = std::make_unique<Tls>(socket_, identity);
  tls_->async_handshake(Tls::server, std::move(done));
}

void Stream::EndSending(Done done) {
  Error ignored;
  socket_.shutdown(tcp::socket::shutdown_send, ignored);
  socket_.async_wait(tcp::socket::wait_error, std::move(done));
}

void Stream::Close() {
  closed_ = true;
  if (std::exchange(listed_, false)) Opened().erase(this);
  Error ignored;
  socket_.close(ignored);
}

void Stream::Reset() {
  Error ignored;
  socket_.set_option(asio::socket_base::linger(true, 0), ignored);
  Close();
}

void Stream::CloseAll() {
  while (!Opened().empty()) (*Opened().begin())->Close();
}

void Stream::ReadSome(asio::mutable_buffer space, Transferred done) {
  tls_ ? tls_->async_read_some(space, std::move(done)) : socket_.async_read_some(space, std::move(done));
}

void Stream::WriteSome(const Pieces<asio::const_buffer>& pieces, Transferred done) {
  tls_ ? tls_->async_write_some(pieces, std::move(done)) : socket_.async_write_some(pieces, std::move(done));
}

}  // namespace Quillet
