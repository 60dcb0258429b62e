#include "net/protocol/client/Client.h"

#include "engine/base/async/Threads.h"
#include "engine/base/types/Describe.h"
#include "net/protocol/QuilletLog.h"
#include "net/protocol/message/QuilletTag.h"

using namespace engine;
using namespace Quillet;
using namespace Quillet::QuilletGlobal;

namespace Client {
namespace {

std::exception_ptr AsException(const QuilletError& error) {
  try {
    error.Throw();
  } catch (...) {
    return std::current_exception();
  }
  return nullptr;
}

void LogFailedRequest(const QuilletError& error) {
  constexpr std::string_view Pattern = "Request error: {0} {1}";
  if (dynamic_cast<const QuilletServerError*>(&error)) {
    QuilletLog::Warn(Pattern, error.Code, error.Message);
  } else if (&error.GetType() != &QuilletError::StaticType()) {
    QuilletLog::Error(Pattern, error.Code, error.Message);
  }
}

QuilletResponse ResponseOfReply(const MessagePtr& reply) {
  const auto* refusal = dynamic_cast<const QuilletError*>(reply.get());
  return refusal ? QuilletResponse::CreateError(*GetError(refusal->Code)) : QuilletResponse::Create(reply);
}

QuilletResponse ResponseOfHttpReply(std::string_view body) {
  if (body.starts_with("404")) return QuilletResponse::CreateError(ERR_HTTP_NOT_FOUND);
  const auto reply = Json::Read<Shared<JsonObject>>(body);
  if (!reply) throw JsonError("the reply is no JSON object");
  if (const Value* errcode = reply->Find("errcode")) {
    const auto code = Json::Read<int32_t>(Json::Write(*errcode));
    QuilletLog::Error("Error code: {0}, Message: {1}", code, reply->ValueOr("text").TryAs<std::string>());
    return QuilletResponse::CreateError(*GetError(code));
  }
  const Value* data = reply->Find("data");
  return data ? QuilletResponse::Create(Json::Write(*data)) : QuilletResponse();
}

}  // namespace

void Client::Init(Shared<ClientOption> options) {
  options_ = std::move(options);
  if (options_->Timeout == 0) options_->Timeout = REQUEST_WAIT;

  connection_ = Connection::Create(options_->ConnectionType, options_->Protocol);
  connection_->Connected = [this] {
    FailRequests();  // this line answers none from before it, and their time-outs would end it
    try {
      OnConnect();
    } catch (...) {
      Log::Exception(std::current_exception(), "in OnConnect");
      throw;
    }
  };
  connection_->Disconnected = On<&Client::OnDisconnected>(this);
  connection_->ReceiveMessage = On<&Client::OnReceived>(this);
  RegisterHandler(IdOf(QuilletTag::Error), [](Client& client, const MessagePtr& error) {
    client.RouteError(dynamic_cast<const QuilletError&>(*error));
  });
}

void Client::RegisterHandler(uint16_t messageId, PushHandler handler) {
  eventHandlers_.Set(messageId, std::move(handler));
}

void Client::OnError(const QuilletError& error, Callback<const QuilletError&> callback) {
  customErrorHandlers_.Set(error.Code, std::move(callback));
}

void Client::SetProtocol(QuilletMsgType protocol) { connection_->SetOutgoingProtocol(protocol); }

Client::Response Client::Open(Refused refused) {
  if (disposed_) throw std::logic_error("the client is disposed");
  QuilletLog::Info("------Start Connect");
  connected_ = false;
  const Milliseconds timeout(options_->Timeout);
  const auto start = NetClock::Now();
  const TaskSource<> waitIsOver = establishmentWaits_.emplace_back(EstablishmentWait{{}, refused}).Over;

  const ClockHold hold;
  const Response opening = connection_->Connect(options_->TcpPort, options_->Host, timeout);
  const QuilletResponse response = co_await opening;
  Milliseconds wait = timeout;
  if (response.Errored()) {
    QuilletLog::Error("------Connect error");
    wait -= refused == Refused::EndsAtOnce ? wait : std::chrono::duration_cast<Milliseconds>(NetClock::Now() - start);
  } else {
    QuilletLog::Info("------Connected");
  }

  Timer limit;
  const auto endWait = [waitIsOver] { waitIsOver.SetResult(); };
  wait > Milliseconds(0) ? limit.Start(wait, endWait) : endWait();
  const Task<> waiting = waitIsOver.GetTask();
  co_await waiting;
  std::erase_if(establishmentWaits_, [](const EstablishmentWait& other) { return other.Over.IsDone(); });
  if (connected_) co_return QuilletResponse();
  QuilletLog::Error("连接超时");
  co_return QuilletResponse::CreateError(ERR_CONNECTION_TIMEOUT);
}

void Client::Establish() {
  if (!connection_->IsConnected()) return;  // the line was lost behind the handshake's answer
  connected_ = true;
  Guard(OnEstablish);
  if (IsConnected()) {
    heartbeat_.Start(connection_, [this] {
      QuilletLog::Error("ping timeout");
      DispatchError(ERR_PING_TIMEOUT);
    });
  }
  for (const EstablishmentWait& wait : std::exchange(establishmentWaits_, {})) wait.Over.SetResult();
}

void Client::GiveUpEstablishing() {
  const std::vector<EstablishmentWait> waits = establishmentWaits_;
  for (const EstablishmentWait& wait : waits) {
    if (wait.WhenRefused == Refused::EndsAtOnce) wait.Over.SetResult();
  }
}

bool Client::IsConnected() const { return connected_ && connection_->IsConnected(); }

void Client::Disconnect(bool) {
  connected_ = false;
  FailPending();
  connection_->Disconnect();
}

void Client::ForceDisconnect() {
  connected_ = false;
  connection_->ForceDisconnect();
}

void Client::Dispose() {
  disposed_ = true;
  connected_ = false;
  heartbeat_.Stop();
  ReleaseAllEndedRequests();
  pushes_.clear();
  if (connection_) connection_->Dispose();
  FailPending();
}

void Client::OnDisconnected() {
  connected_ = false;
  Guard(OnDisconnect);
  heartbeat_.Stop();
  FailPending();
  QuilletLog::Info("OnDisconnect");
}

void Client::OnReceived(ReceivedMessage received) {
  const QuilletSerializable& message = *received.Message;
  if (const auto* pong = dynamic_cast<const Pong*>(&message)) return OnPong(*pong);
  const uint16_t id = message.MsgId();
  if (received.TransId != 0) {
    QuilletLog::Info("On Request Response trans_id {0} msg_id {1} msg {2}", received.TransId, id, message);
    return EndRequest(received.TransId, ResponseOfReply(received.Message));
  }
  QuilletLog::Info("On Event {0} {1}", id, message);
  if (!eventHandlers_.Contains(id)) QuilletLog::Warn("Event handler not registered: {0}", id);
  pushes_.push_back(std::move(received));
}

void Client::OnPong(const Pong& pong) {
  QuilletLog::Info("Pong Receive");
  if (!pongHandler_ || pongHandler_(pong)) return heartbeat_.OnPong();
  QuilletLog::Error("pong verify failed");
  DispatchError(ERR_PONG_INVALID);
}

Client::Response Client::RequestResponse(const QuilletSerializable& message) {
  return StartRequest(message, Announce::No);
}

Client::Response Client::StartRequest(const QuilletSerializable& message, Announce announce) {
  const Outcome caller;
  try {
    if (++lastTransId_ == 0) ++lastTransId_;  // 0 marks a push
    const uint32_t transId = lastTransId_;
    const uint16_t id = message.MsgId();
    if (announce == Announce::Yes) QuilletLog::Info("Request Message: {0} {1}", id, message);
    if (disposed_) throw ERR_CONNECTION_RESET;
    std::optional<ClockHold> hold;
    if (connection_->Send(transId, message)) hold.emplace();

    contexts_.emplace(transId, RequestContext{caller, Timer(), hold})
        .first->second.Wait.Start(RequestWait(), [this, transId, id] {
          QuilletLog::Error("请求超时: {0}", id);
          const bool isPing = id == IdOf(QuilletTag::Ping);  // whose pong is never taken as a reply
          EndRequest(transId, isPing ? QuilletResponse() : QuilletResponse::CreateError(ERR_REQUEST_TIMEOUT));
        });
  } catch (...) {
    caller.SetError(std::current_exception());
  }
  return caller.GetTask();
}

Milliseconds Client::RequestWait() const { return std::chrono::seconds(options_->Timeout / 5000); }

void Client::EndRequest(uint32_t transId, QuilletResponse response) {
  const auto context = contexts_.extract(transId);
  if (!context) return;
  if (endedRequests_.empty() && pushes_.empty()) return Resume(context.mapped().Caller, std::move(response));
  ResumeLater(context.mapped().Caller, std::move(response));
}

void Client::Resume(const Outcome& caller, QuilletResponse response) {
  if (!response.Errored()) return caller.SetResult(std::move(response));
  if (!disposed_) DispatchError(*response.Error());
  LogFailedRequest(*response.Error());
  caller.SetError(AsException(*response.Error()));
}

void Client::ResumeLater(const Outcome& caller, QuilletResponse response) {
  endedRequests_.emplace_back(caller, std::move(response));
  pushes_.emplace_back();
  IsActiveAndEnabled() ? ReleaseEndedRequests() : ReleaseAllEndedRequests();
}

void Client::ReleaseEndedRequests() {
  for (; !pushes_.empty() && !pushes_.front().Message; pushes_.pop_front()) {
    MainThread::Post([this, memory = Pin(this)] {
      auto [caller, response] = std::move(endedRequests_.front());
      endedRequests_.pop_front();
      Resume(caller, std::move(response));
    });
  }
}

void Client::ReleaseAllEndedRequests() {
  std::ranges::stable_partition(pushes_, [](const ReceivedMessage& push) { return !push.Message; });
  ReleaseEndedRequests();
}

void Client::FailRequests() {
  for (const auto& [transId, context] : std::exchange(contexts_, {})) {
    ResumeLater(context.Caller, QuilletResponse::CreateError(ERR_CONNECTION_RESET));
  }
}

void Client::FailPending() {
  FailRequests();
  FailPushWait();
}

ErrorPtr Client::SendMessage(const QuilletSerializable& message) {
  try {
    QuilletLog::Info("Send Message: {0} {1}", message.MsgId(), message);
    if (connection_->Send(0, message)) return nullptr;
  } catch (const std::exception& error) {
    Log::Warning("{0} cannot be sent: {1}", message, error.what());
  }
  return ERR_CONNECTION_RESET.Clone();
}

Client::Response Client::WaitForPush(uint16_t messageId, std::function<void(const MessagePtr&)> callback) {
  const Outcome caller;
  if (eventContext_) {
    QuilletLog::Error("不能有多个事件阻塞队列: {0}", messageId);
    caller.SetError(AsException(ERR_MUTIPLE_WAIT_EVENT_CONTEXT));
    return caller.GetTask();
  }
  eventContext_.reset(new WaitEventContext{messageId, std::move(callback), caller, Timer()});
  eventContext_->Wait.Start(RequestWait(), [this, messageId] {
    QuilletLog::Error("等待事件超时: {0}", messageId);
    FailPushWait();
  });
  return caller.GetTask();
}

void Client::FailPushWait() {
  const std::unique_ptr<WaitEventContext> wait = std::move(eventContext_);
  if (!wait) return;
  MainThread::Post([caller = wait->Caller, messageId = wait->MessageId] {
    QuilletLog::Error("等待事件网络被重置: {0}", messageId);
    caller.SetError(AsException(ERR_CONNECTION_RESET));
  });
}

// A handler's exception ends this frame's pushes.
void Client::OnFrame() {
  for (float total = 0; !pushes_.empty() && pushes_.front().Message; total += Time::Delta()) {
    if (LimitQueueProcessing && total > QueueProcessTime) return;
    const MessagePtr push = std::move(pushes_.front().Message);
    pushes_.pop_front();
    HandlePush(push);
  }
  ReleaseEndedRequests();  // they go on later in this frame
}

void Client::OnDisable() { ReleaseAllEndedRequests(); }
void Client::OnDestroy() { Dispose(); }

void Client::HandlePush(const MessagePtr& push) {
  const uint16_t id = push->MsgId();
  eventHandlers_.ValueOr(id)(*this, push);
  if (!eventContext_ || eventContext_->MessageId != id) return;
  const std::unique_ptr<WaitEventContext> wait = std::move(eventContext_);
  MainThread::Post([caller = wait->Caller, push] { caller.SetResult(QuilletResponse::Create(push)); });
  wait->Callback(push);
}

void Client::DispatchError(const QuilletError& error) {
  Guard([&] { eventHandlers_.ValueOr(IdOf(QuilletTag::Error))(*this, error.Clone()); });
}

void Client::RouteError(const QuilletError& error) {
  const auto callback = customErrorHandlers_.ValueOr(error.Code);
  callback ? callback(error) : DefaultErrorHandler(*this, error);
}

Client::Response Client::PostAsync(std::string path, Form form) {
  const Task<Http::Reply> posting = Http::PostForm(options_->HttpAddr + path, form);
  Http::Reply reply;
  try {
    reply = co_await posting;
  } catch (const HttpError& error) {
    QuilletLog::Error(error.what());
    co_return QuilletResponse::CreateError(ERR_HTTP_REQUEST_FAILED);
  }
  co_return ResponseOfHttpReply(reply.Body);
}

DESCRIBE(Client) {
  using C = Client;
  type.Inherits<Component>()
      .Fields<&C::LimitQueueProcessing, &C::QueueProcessTime>()
      .State<&C::OnConnect, &C::OnEstablish, &C::OnDisconnect, &C::DefaultErrorHandler>()
      .Methods<&C::Init, &C::RegisterHandler, &C::OnError, &C::SetProtocol, &C::Connect, &C::IsConnected,
               &C::ForceDisconnect, &C::Dispose, &C::RequestResponse, &C::SendMessage, &C::PostAsync>()
      .Defaults({Form()})
      .Methods<&C::Disconnect>()
      .Defaults({false});
}

}  // namespace Client
