#include "net/protocol/transport/Session.h"

#include "engine/base/Log.h"
#include "net/protocol/codec/Codec.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/transport/io/IoThread.h"

namespace Quillet {
namespace {

using Reason = SessionEnd::Reason;

// About what a waiting message costs besides its content, so that a flood of tiny ones is held back too.
constexpr size_t MessageOverhead = 256;

// Those that wait for the peer's farewell. Of the I/O thread.
std::vector<std::weak_ptr<Session>>& Leaving() {
  static auto& sessions = *new std::vector<std::weak_ptr<Session>>;
  return sessions;
}

bool IsPing(std::string_view frame) {
  return frame.size() >= QuilletGlobal::JSON_HEADER_SIZE && Codec::UnmarshalHeader(frame).CmdId == QuilletTag::Ping;
}

}  // namespace

Session::Session(std::unique_ptr<Link> link, QuilletMsgType protocol, Listener listener)
    : protocol_(protocol), link_(std::move(link)), listener_(std::move(listener)), chunks_(protocol) {}

void Session::Open(Address address, Milliseconds limit) {
  IoThread::Post([this, self = shared_from_this(), address = std::move(address), limit] {
    limit_.Start(limit, [this] { Drop({Reason::LineLost, "the connection did not open in time"}); });
    link_->Open(address, [self](std::error_code error) { self->OnOpened(error); });
  });
}

// A request that its sender has given up must not arrive beside its repeat on the new line.
void Session::DropLeaving() {
  for (const std::weak_ptr<Session>& leaving : std::exchange(Leaving(), {})) {
    if (const std::shared_ptr<Session> session = leaving.lock()) session->Drop({});
  }
}

void Session::OnOpened(std::error_code error) {
  if (state_ != State::Opening) return;
  if (error) return Drop({Reason::LineLost, error.message()});
  DropLeaving();
  limit_.Stop();
  state_ = State::Open;
  open_ = true;
  listener_.Opened();
  ReceiveNext();
}

bool Session::Write(std::string frame) {
  if (!open_) return false;
  const bool goesAhead = IsPing(frame);
  IoThread::Post([this, self = shared_from_this(), goesAhead,
                  pieces = QuilletPackSerializer(protocol_).Pieces(std::move(frame))]() mutable {
    if (state_ != State::Open) return;
    outbox_.insert(goesAhead ? outbox_.begin() : outbox_.end(), std::move_iterator(pieces.begin()),
                   std::move_iterator(pieces.end()));
    SendNext();
  });
  return true;
}

void Session::SendNext() {
  if (sending_ || state_ == State::Closed) return;
  if (outbox_.empty()) {
    if (state_ == State::Closing)
      link_->Close(farewell_, [self = shared_from_this()](std::error_code) { self->Drop({}); });
    return;
  }
  sending_ = true;
  inFlight_ = std::move(outbox_.front());
  outbox_.pop_front();
  link_->Send(inFlight_, [this, self = shared_from_this()](std::error_code error) {
    sending_ = false;
    error ? Drop({Reason::LineLost, error.message()}) : SendNext();
  });
}

void Session::ReceiveNext() {
  paused_ = backlog_ > BacklogLimit;
  if (paused_ || state_ != State::Open) return;
  link_->Receive([this, self = shared_from_this()](std::error_code error, std::string_view frame) {
    if (state_ != State::Open) return;
    if (error) return Drop({Reason::LineLost, error.message()});
    try {
      Deliver(frame);
    } catch (...) {
      Report({Reason::BadFrame, engine::MessageOf(std::current_exception())});
      BeginClosing(Link::Farewell::Normal);
    }
    ReceiveNext();
  });
}

void Session::Deliver(std::string_view frame) {
  const std::optional<std::string_view> whole = chunks_.ReadLongPacket(frame);
  if (!whole) return;
  const uint32_t transId = Codec::UnmarshalHeader(*whole).TransId;
  MessagePtr message = Codec::UnmarshalMessage(*whole, protocol_);
  listener_.Received({transId, std::move(message), AddToBacklog(whole->size() + MessageOverhead)});
}

std::shared_ptr<void> Session::AddToBacklog(size_t size) {
  backlog_ += size;
  return {nullptr, [self = shared_from_this(), size](void*) {
            const size_t before = self->backlog_.fetch_sub(size);
            if (before <= BacklogLimit || before - size > BacklogLimit || !self->open_) return;
            IoThread::Post([self] {
              if (self->paused_) self->ReceiveNext();
            });
          }};
}

void Session::Close(Link::Farewell farewell) {
  open_ = false;
  IoThread::Post([self = shared_from_this(), farewell] { self->BeginClosing(farewell); });
}

void Session::BeginClosing(Link::Farewell farewell) {
  if (state_ == State::Opening) return Drop({Reason::Asked, "the connection was closed while it opened"});
  if (state_ != State::Open) return;
  state_ = State::Closing;
  Leaving().push_back(weak_from_this());
  farewell_ = farewell;
  Report({});
  if (farewell != Link::Farewell::Normal) outbox_.clear();
  limit_.Start(ClosingLimit, [this] { Drop({}); });
  SendNext();
}

void Session::Drop(SessionEnd end) {
  state_ = State::Closed;
  limit_.Stop();
  link_->Drop();
  outbox_.clear();
  Report(std::move(end));
}

void Session::Report(SessionEnd end) {
  open_ = false;
  if (listener_.Ended) std::exchange(listener_, {}).Ended(std::move(end));
}

}  // namespace Quillet
