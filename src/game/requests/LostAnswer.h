#pragma once
// For requests that cost or give something. The server may have done what it was asked although its answer never came,
// and the protocol cannot mark a repeat. So before such a request is sent again, after a reconnection or by another
// click, the player's record is fetched. Where it shows that the thing is done, the handler reads its answer from
// there:
//
//   AskOnce(e, With<&DecomposeArmor::ArmorIds>(e.listLong), Told(notice), &Aftermath::Gain, Gain(notice));
#include "engine/base/json/Json.h"
#include "game/requests/Exchange.h"

namespace Requests {

// The player's record after a request without an answer, and what the bag has more than before it.
struct Aftermath {
  Shared<PlayerInfo> Record;
  Shared<ItemAddInfo> Gain;
};

// Readings of an answer. One that the record cannot tell is nothing.
template <class Part>
constexpr auto TheRecords(Shared<Part> PlayerInfo::*part) {
  return [part](const Aftermath& after) { return (*after.Record).*part; };
}
template <class Piece>
auto ThePiece(MapOf<int64_t, Shared<Piece>> Internet::Data::PlayerBag::*pieces, int64_t id) {
  return [=](const Aftermath& after) { return OrEmpty((*after.Record->PlayerBag).*pieces).ValueOr(id); };
}
template <class Piece>
auto TheNewOne(ListOf<Shared<Piece>> ItemAddInfo::*pieces) {
  return [pieces](const Aftermath& after) {
    const auto& gained = OrEmpty((*after.Gain).*pieces);
    return gained.empty() ? nullptr : gained.front();
  };
}
template <class Answer, class State>
auto TheReward(Shared<ItemAddInfo> Answer::*gain, Shared<State> Answer::*state, Shared<State> PlayerInfo::*part) {
  return [=](const Aftermath& after) {
    Answer answer;
    answer.*gain = after.Gain;
    answer.*state = (*after.Record).*part;
    return engine::Share(answer);
  };
}
Shared<CommonResp> ThatItWorked(const Aftermath&);

// The latest of those requests that got no answer, with the record from before it.
class LostAnswer {
 public:
  // With a copy of the record as it is.
  explicit LostAnswer(std::string request);
  void Remember() const;
  static void Forget();
  // Renews the model's record if an answer is missing. Gives what that shows, if it was the answer to this very request
  // and anything has come of it.
  static engine::Task<Shared<Aftermath>> Look(std::string request);

 private:
  std::string request_;
  PlayerInfo before_;
};

[[noreturn]] void ThrowThatOnlyTheResultIsMissing();

template <class Answer>
using Reading = std::function<Shared<Answer>(const Aftermath&)>;

template <class Request>
engine::Task<Shared<AnswerTo<Request>>> RequestOnce(Request request, Reading<AnswerTo<Request>> read) {
  const std::string text = request.GetType().Name + engine::Json::Write(request);
  const engine::Task<Shared<Aftermath>> look = LostAnswer::Look(text);
  if (const Shared<Aftermath> after = co_await look) {
    const Shared<AnswerTo<Request>> answer = read(*after);
    if (!answer) ThrowThatOnlyTheResultIsMissing();
    co_return answer;
  }
  const LostAnswer unanswered(text);
  const engine::Task<Shared<AnswerTo<Request>>> call = Data::Request(request);
  try {
    const Shared<AnswerTo<Request>> answer = co_await call;
    co_return answer;
  } catch (const Quillet::QuilletNetworkError&) {
    unanswered.Remember();
    throw;
  }
}

template <class Request>
void AskOnce(const NetworkEvent& e, const Request& request, Failure failure, Reading<AnswerTo<Request>> read,
             std::function<void(Shared<AnswerTo<Request>>)> onAnswer) {
  Follow({e, std::move(failure)}, RequestOnce(request, std::move(read)), std::move(onAnswer)).Detach();
}

}  // namespace Requests
