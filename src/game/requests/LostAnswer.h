#pragma once
// For requests that cost or give something. The server may have done what it was asked although its answer never came,
// and the protocol cannot mark a repeat. So each names its trace, which is what the player's record has otherwise once
// it is done. Before it is sent again, after a reconnection or by another click, that is looked up in a record from
// after the loss. Where the thing is done, the handler reads its answer from there:
//
//   AskOnce(e, With<&UnwrapChest::Id>(id), Told(notice), ItemsLeft(id), &Aftermath::Gain, Gain(notice));
#include "engine/base/json/Json.h"
#include "game/requests/Exchange.h"

namespace Requests {

// A part of the record. It is compared as text.
class Trace {
 public:
  template <std::invocable<const RecordView&> F>
  Trace(F read) : read_([read](const RecordView& record) { return engine::Json::Write(read(record)); }) {}

  std::string In(const RecordView& record) const { return read_(record); }

 private:
  std::function<std::string(const RecordView&)> read_;
};

inline Trace ItemsLeft(int id) {
  return [id](const RecordView& record) { return record.ItemCount(id); };
}

// The player's record after a request without an answer, and what the bag has more than before it. There is no telling
// the gains of several lost answers apart, and then there is none.
struct Aftermath {
  Shared<PlayerInfo> Record;
  std::string Before;  // the trace, as JSON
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
    const auto& gained = OrEmpty(OrEmpty(after.Gain).*pieces);
    return gained.empty() ? nullptr : gained.front();
  };
}
template <class Answer, class State>
auto TheReward(Shared<ItemAddInfo> Answer::*gain, Shared<State> Answer::*state, Shared<State> PlayerInfo::*part) {
  return [=](const Aftermath& after) -> Shared<Answer> {
    if (!after.Gain) return nullptr;
    Answer answer;
    answer.*gain = after.Gain;
    answer.*state = (*after.Record).*part;
    return engine::Share(answer);
  };
}
Shared<CommonResp> ThatItWorked(const Aftermath&);

// A request without an answer, with what the record had before it.
class LostAnswer {
 public:
  LostAnswer(std::string request, const Trace& trace, bool gives);
  void Remember() const;
  static void Forget();
  // Gives what has come of that very request, if its answer was lost and the record has its trace. Whatever else was
  // lost is soon forgotten.
  static engine::Task<Shared<Aftermath>> Look(std::string request, Trace trace);

 private:
  std::string request_, before_;
  bool gives_;  // what the bag then has more may be from it
  Internet::Data::PlayerBag bag_;
  Shared<PlayerInfo> last_;  // the model's record at the loss
};

[[noreturn]] void ThrowThatOnlyTheResultIsMissing();

template <class Answer>
using Reading = std::function<Shared<Answer>(const Aftermath&)>;

template <class Request>
std::string TextOf(const Request& request) {
  return request.GetType().Name + engine::Json::Write(request);
}

template <class Request>
engine::Task<Shared<AnswerTo<Request>>> RequestOnce(Request request, Trace trace, bool gives,
                                                    Reading<AnswerTo<Request>> read) {
  const std::string text = TextOf(request);
  const engine::Task<Shared<Aftermath>> look = LostAnswer::Look(text, trace);
  if (const Shared<Aftermath> after = co_await look) {
    const Shared<AnswerTo<Request>> answer = read(*after);
    if (!answer) ThrowThatOnlyTheResultIsMissing();
    co_return answer;
  }
  const LostAnswer unanswered(text, trace, gives);
  const engine::Task<Shared<AnswerTo<Request>>> call = Data::Request(request);
  try {
    const Shared<AnswerTo<Request>> answer = co_await call;
    co_return answer;
  } catch (const Quillet::QuilletNetworkError&) {
    if (!RefusalIn(std::current_exception())) unanswered.Remember();
    throw;
  }
}

// Whether the bag may have more for it.
bool MayGive(const engine::TypeInfo& kind);
// Sees to a request that must not be sent while another one is under way.
bool IsOvertaken(const NetworkEvent& e, const engine::TypeInfo& kind, const std::string& request);
// Between these two the request is under way. `join` gives its answer to a repeat as well.
void BeginWait(const engine::TypeInfo& kind, const std::string& request, std::function<void(const NetworkEvent&)> join);
void EndWait(const std::string& request);

// The screens show the old record until the answer comes, so a second click would pay again, or another price than was
// shown. The same request joins the first; another one that it interferes with is left out.
template <class Request>
void AskOnce(const NetworkEvent& e, const Request& request, Failure failure, Trace trace,
             Reading<AnswerTo<Request>> read, std::function<void(Shared<AnswerTo<Request>>)> onAnswer) {
  using Answer = Shared<AnswerTo<Request>>;
  const engine::TypeInfo& kind = request.GetType();
  const std::string text = TextOf(request);
  if (IsOvertaken(e, kind, text)) return;
  const engine::Task<Answer> call = RequestOnce(request, std::move(trace), MayGive(kind), std::move(read));
  BeginWait(kind, text, [call](const NetworkEvent& second) {
    Follow<Answer>({second, {}}, call, [](auto) {}).Detach();
  });
  call.Then([text] { EndWait(text); });
  Follow({e, std::move(failure)}, call, std::move(onAnswer)).Detach();
}

}  // namespace Requests
