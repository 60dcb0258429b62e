#pragma once
#include <map>

#include "engine/base/async/ClockHold.h"
#include "engine/scene/Component.h"
#include "net/protocol/client/ClientOption.h"
#include "net/protocol/client/Heartbeat.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "net/protocol/transport/Http.h"

namespace Client {

// Turns a connection into awaitable requests and a stream of pushes. ClientBuilder makes one.
//
// It belongs to the main thread, where all its hooks and handlers run too. The I/O thread hands over messages and
// expired waits in the order in which they happened, so a reply that came in time counts however long a frame takes.
class Client : public engine::Component {
 public:
  using Response = engine::Task<Quillet::QuilletResponse>;
  using PushHandler = engine::Callback<Client&, const Quillet::MessagePtr&>;
  using TaskFunc = std::function<Response()>;
  template <class T>
  using TaskCallback = engine::Callback<engine::Shared<T>, Quillet::ErrorPtr>;

  // With the limit on, each push counts as one frame time, and a frame's pushes end when they exceed these seconds.
  bool LimitQueueProcessing = false;
  float QueueProcessTime = 0;

  engine::Callback<> OnConnect;  // the transport has opened
  engine::Callback<> OnEstablish;
  engine::Callback<> OnDisconnect;
  // Hears of every failed request, pushed error and heartbeat failure whose code has no OnError callback.
  engine::Callback<Client&, const Quillet::QuilletError&> DefaultErrorHandler;

  // Once, by the builder.
  virtual void Init(engine::Shared<Quillet::ClientOption> options);
  Quillet::ClientOption& Options() const { return *options_; }
  // Each replaces the earlier one. A handler for the error message's id takes the place of all error callbacks.
  void RegisterHandler(uint16_t messageId, PushHandler handler);
  void OnError(const Quillet::QuilletError& error, engine::Callback<const Quillet::QuilletError&> callback);
  // Of the frames that are sent from now on.
  void SetProtocol(Quillet::QuilletMsgType protocol);

  // Ends when the client is established. Whatever goes wrong, it ends only after Timeout, with ERR_CONNECTION_TIMEOUT.
  Response Connect() { return Open(Refused::WaitsOut); }
  // The same, but it ends at once when the transport does not open or the server refuses the handshake: for callers
  // that keep their own pauses.
  Response TryConnect() { return Open(Refused::EndsAtOnce); }
  bool IsConnected() const;
  // Fails what is pending with ERR_CONNECTION_RESET.
  void Disconnect(bool force = false);
  void ForceDisconnect();
  // Closes for good, without calling any hook; destruction does so too.
  void Dispose();

  // Gives the reply, after the pushes that came before it have had their frame. Fails with the registered error of a
  // refusal, with ERR_REQUEST_TIMEOUT after Timeout / 5000 whole seconds, or with ERR_CONNECTION_RESET; the error
  // callbacks hear of it first. A reply that is no T fails with engine::InvalidCast.
  template <class T>
  engine::Task<engine::Shared<T>> Request(const Quillet::QuilletSerializable& message) {
    return ResultOf<T>(StartRequest(message, Announce::Yes));
  }
  Response RequestResponse(const Quillet::QuilletSerializable& message);
  // Waits for nothing. Gives ERR_CONNECTION_RESET when the frame cannot be made or the connection is closed.
  Quillet::ErrorPtr SendMessage(const Quillet::QuilletSerializable& message);

  // The next push of that class; one wait at a time. Fails with ERR_CONNECTION_RESET, also when the time is over.
  template <class T>
  engine::Task<engine::Shared<T>> WaitEvent(engine::Callback<engine::Shared<T>> callback = nullptr) {
    const auto pass = [callback](const Quillet::MessagePtr& push) { callback(std::dynamic_pointer_cast<T>(push)); };
    return ResultOf<T>(WaitForPush(T().MsgId(), pass));
  }

  // Posts a form to HttpAddr + path. The response holds the reply's "data" or the registered error of its "errcode";
  // the task itself fails only when the reply is no JSON object.
  Response PostAsync(std::string path, Quillet::Form form = {});
  // Awaits the function and shows its outcome to the callback too.
  template <class T>
  static Response TaskAsCallback(TaskFunc function, TaskCallback<T> callback) {
    const Response call = function();
    const Quillet::QuilletResponse response = co_await call;
    if (callback) callback(response.Res<T>(), response.Error());
    co_return response;
  }

 protected:
  // For the subclass that has shaken hands, or was refused.
  void Establish();
  void GiveUpEstablishing();

  void OnFrame() override;
  void OnDisable() override;
  void OnDestroy() override;

  // Whether a pong counts; without it, all do.
  std::function<bool(const Quillet::Pong&)> pongHandler_;
  uint32_t lastTransId_ = 0;

 private:
  enum class Announce { No, Yes };
  enum class Refused { WaitsOut, EndsAtOnce };
  using Outcome = engine::TaskSource<Quillet::QuilletResponse>;

  struct RequestContext {
    Outcome Caller;
    Quillet::Timer Wait;
    std::optional<engine::ClockHold> Hold;  // none if it could not be sent, as no answer will come
  };
  struct WaitEventContext {
    uint16_t MessageId;
    std::function<void(const Quillet::MessagePtr&)> Callback;
    Outcome Caller;
    Quillet::Timer Wait;
  };

  template <class T>
  static engine::Task<engine::Shared<T>> ResultOf(Response pending) {
    const Quillet::QuilletResponse response = co_await pending;
    co_return response.Res<T>();
  }

  Response Open(Refused refused);
  void OnDisconnected();
  void OnReceived(Quillet::ReceivedMessage received);
  void OnPong(const Quillet::Pong& pong);

  Response StartRequest(const Quillet::QuilletSerializable& message, Announce announce);
  Quillet::Milliseconds RequestWait() const;
  void EndRequest(uint32_t transId, Quillet::QuilletResponse response);
  void Resume(const Outcome& caller, Quillet::QuilletResponse response);
  void ResumeLater(const Outcome& caller, Quillet::QuilletResponse response);
  // Of those that no push is before any more.
  void ReleaseEndedRequests();
  // While nobody handles the pushes, no answer waits for them.
  void ReleaseAllEndedRequests();
  void FailRequests();
  void FailPending();

  Response WaitForPush(uint16_t messageId, std::function<void(const Quillet::MessagePtr&)> callback);
  void FailPushWait();
  void HandlePush(const Quillet::MessagePtr& push);

  void DispatchError(const Quillet::QuilletError& error);
  void RouteError(const Quillet::QuilletError& error);

  engine::Shared<Quillet::ClientOption> options_;
  engine::Shared<Quillet::Connection> connection_;
  Quillet::Heartbeat heartbeat_;
  bool connected_ = false;
  bool disposed_ = false;
  struct EstablishmentWait {
    engine::TaskSource<> Over;
    Refused WhenRefused;
  };
  std::vector<EstablishmentWait> establishmentWaits_;

  std::map<uint32_t, RequestContext> contexts_;
  // Their callers go on in this order. Until it is released, each has a gap in its place among the pushes: what came
  // before has its frame first, and what came behind waits for the next one.
  std::deque<std::pair<Outcome, Quillet::QuilletResponse>> endedRequests_;
  std::unique_ptr<WaitEventContext> eventContext_;
  std::deque<Quillet::ReceivedMessage> pushes_;
  engine::Dictionary<uint16_t, PushHandler> eventHandlers_;
  engine::Dictionary<int32_t, engine::Callback<const Quillet::QuilletError&>> customErrorHandlers_;

  DESCRIBED(Client)
};

}  // namespace Client
