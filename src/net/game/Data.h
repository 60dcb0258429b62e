#pragma once
#include "engine/base/Callback.h"
#include "engine/base/async/Task.h"
#include "net/game/Vocabulary.h"
#include "net/protocol/message/QuilletError.h"

namespace Client {
class Client;
}

namespace Internet::Data {

// The messages are only declared here; include the headers of those that you use.
template <class Request>
struct Exchange;
#define DECLARE_EXCHANGE(Request, Reply) \
  struct Request;                        \
  struct Reply;                          \
  template <>                            \
  struct Exchange<Request> {             \
    using Answer = Reply;                \
  };
GAME_REQUESTS(DECLARE_EXCHANGE)
#undef DECLARE_EXCHANGE

template <class Request>
using AnswerTo = typename Exchange<Request>::Answer;

// The game's whole interface to the game server, for the main thread. Vocabulary.h lists its members:
//
//   const auto request = Data::RequestGetMailState(GetMailState());
//   try {
//     const Shared<MailState> mails = co_await request;
//   } catch (const Quillet::QuilletServerError& refusal) {
//     if (refusal == Data::ERR_MAIL_EXPIRED) ...
//   }
//
//   Data::OnEventMail = On<&GameData::OnMail>(this);
class Data {
 public:
  // Once for each protocol client, before it connects.
  static void Init(engine::Ref<::Client::Client> client);

  // Each sends its message at once, and fails as Client::Request does, or with engine::MissingObject without a client.
#define DECLARE_REQUEST(Name, Answer) static engine::Task<engine::Shared<Answer>> Request##Name(const Name& message);
  GAME_REQUESTS(DECLARE_REQUEST)
#undef DECLARE_REQUEST

  // The same by the message's type, for code that serves many requests.
#define DECLARE_OVERLOAD(Name, Answer) \
  static engine::Task<engine::Shared<Answer>> Request(const Name& message) { return Request##Name(message); }
  GAME_REQUESTS(DECLARE_OVERLOAD)
#undef DECLARE_OVERLOAD

  // Each push has one receiver. A push without one is lost, and ends that frame's pushes with ERR_UNHANDLED_MESSAGE.
#define DECLARE_PUSH(Name) static engine::Callback<engine::Shared<struct Name>> OnEvent##Name;
  GAME_PUSHES(DECLARE_PUSH)
#undef DECLARE_PUSH

#define DECLARE_ERROR(Name, code, text) static const Quillet::QuilletServerError Name;
  GAME_ERRORS(DECLARE_ERROR)
#undef DECLARE_ERROR

  DESCRIBED(Data)
};

}  // namespace Internet::Data
