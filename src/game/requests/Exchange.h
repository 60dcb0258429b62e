#pragma once
// The one way in which GameData's handlers talk to the server. Each says only what is its own:
//
//   Ask(e, With<&GetMailDetail::MailId>(id), Told(UIEventType::OnGetMailDetail), [](auto mail) { ... });
//
// What costs or gives something is asked for by AskOnce (LostAnswer.h).
#include "data/player/PlayerData.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/GameData.h"
#include "game/progress/RecordView.h"
#include "net/game/Data.h"
#include "net/game/messages/Messages.h"

namespace Requests {

using namespace Internet::Data;
using Refusal = Quillet::QuilletServerError;

// Both throw AbsentValue while there is none.
inline PlayerInfo& Record() { return *PlayerModel::ServerRecord(); }
inline PlayerData& Local() { return *PlayerModel::LocalRecord(); }

// What an answer leaves out stays in the record as it was. False then, and without a record.
template <class Part>
bool Update(Shared<Part> PlayerInfo::*place, const Shared<Part>& part) {
  if (!part || !PlayerModel::ServerRecord()) return false;
  Record().*place = part;
  return true;
}

// What the server has refused with; none if its answer never came. A code that no table has comes as a network error.
Shared<Refusal> RefusalIn(std::exception_ptr exception);

// What a handler does when its request fails. A failure that is no refusal is logged by CommonErrorHandler.
struct Failure {
  engine::Callback<const Refusal&> Refused;
  engine::Callback<> Broken;  // for every other failure
  bool IsFinal = false;       // the handler has done without the answer, so the request is not sent again
};

// The usual ones. The refusal's code as a warning; the refusal as an error; the warning, and that notice with the
// error.
Failure Warned();
Failure Logged();
Failure Told(UIEventType notice);
// For what the player asked for and no screen waits on: after `failure`, the refusal's text is shown.
Failure Shown(const NetworkEvent& e, Failure failure = {});

// Ends one event's request. A sender that has set the event's afterNetWaitBool hears there whether it succeeded, and
// sees to a second try by itself.
class Conclusion {
 public:
  // With the very event that the bus delivers.
  Conclusion(const NetworkEvent& e, Failure failure);

  void Succeed(const std::function<void()>& step) const;
  void Fail(std::exception_ptr exception) const;

 private:
  engine::Callback<> settled_;
  engine::Callback<bool> outcome_;
  Failure failure_;
};

template <class Answer>
engine::Task<> Follow(Conclusion conclusion, engine::Task<Answer> call, std::function<void(Answer)> onAnswer) {
  try {
    const Answer answer = co_await call;
    conclusion.Succeed([&] { onAnswer(answer); });
  } catch (...) {
    conclusion.Fail(std::current_exception());
  }
}

template <class Request>
void Ask(const NetworkEvent& e, const Request& request, Failure failure,
         std::function<void(Shared<AnswerTo<Request>>)> onAnswer) {
  Follow({e, std::move(failure)}, Data::Request(request), std::move(onAnswer)).Detach();
}

template <class Field, class Class>
Class ClassBehind(Field Class::*);

// A message with the named fields set, in their order.
template <auto First, auto... Rest>
auto With(decltype(FieldBehind(First)) first, decltype(FieldBehind(Rest))... rest) {
  decltype(ClassBehind(First)) message;
  message.*First = std::move(first);
  ((message.*Rest = std::move(rest)), ...);
  return message;
}

// Queues a notice for the screens, with the named fields set.
template <auto... Fields>
void Tell(UIEventType notice, decltype(FieldBehind(Fields))... values) {
  EventManager::QueueEvent(UIUpdateEvent::With<Fields...>(notice, std::move(values)...));
}

// For an answer that is only a gain to show.
inline auto Gain(UIEventType notice) {
  return [notice](Shared<ItemAddInfo> gain) { EventManager::QueueEvent(UIUpdateEvent::Gained(notice, gain)); };
}

}  // namespace Requests
