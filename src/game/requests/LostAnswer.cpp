#include "game/requests/LostAnswer.h"

#include "engine/scene/Application.h"
#include "net/game/connection/ReconnectManager.h"
#include "net/protocol/message/QuilletGlobal.h"

namespace Requests {
namespace {

using Bag = Internet::Data::PlayerBag;

std::vector<Shared<LostAnswer>> lost;

// A call of AskOnce that waits for its answer.
struct Waiting {
  const engine::TypeInfo* Kind;
  std::string Request;
  std::function<void(const NetworkEvent&)> Join;
};
std::vector<Waiting> underWay;

template <class Piece>
void AddNew(MapOf<int64_t, Shared<Piece>> Bag::*pieces, const Bag& had, const Bag& has, ListOf<Shared<Piece>>& gained) {
  for (const auto& [id, piece] : OrEmpty(has.*pieces)) {
    if (!OrEmpty(had.*pieces).Contains(id)) gained.Ensure().push_back(piece);
  }
}

// What the game repeats by itself, it repeats at once. Later the player has seen the new record, and may ask again.
engine::Task<> ForgetSoon() {
  const std::vector<Shared<LostAnswer>> seen = lost;
  co_await engine::RealSeconds(1);
  std::erase_if(lost, [&](const auto& answer) { return std::ranges::count(seen, answer) > 0; });
}

ItemAddInfo GainBetween(const Bag& had, const Bag& has) {
  ItemAddInfo gain;
  AddNew(&Bag::Weapons, had, has, gain.Weapons);
  AddNew(&Bag::Armors, had, has, gain.Armors);
  AddNew(&Bag::BioChips, had, has, gain.BioChips);
  for (const auto& [id, count] : OrEmpty(has.Items)) {
    const int before = OrEmpty(had.Items).ValueOr(id);
    if (count > before) gain.Items.Ensure().Set(id, count - before);
  }
  return gain;
}

template <class... Requests>
bool IsOneOf(const engine::TypeInfo& kind) {
  return ((&kind == &Requests::StaticType()) || ...);
}

// Whether the player means the same request twice at a time: as two buffs, two rooms, two uses of an item, or to put on
// again what another piece has just replaced.
bool MayBeMeantTwice(const engine::TypeInfo& kind) {
  return IsOneOf<PushBuff, PickPushBuff, BattleEnd, DigestStaminaDrug, UnwrapChest, UseLevelUpItem,
                 UseBioChipExchangeCard, BioChipDebrisExchange, ReplaceEquip, InstallBioChip, UnloadBioChip>(kind);
}

// Whether one changes what the other costs or brings.
bool Interfere(const engine::TypeInfo& first, const engine::TypeInfo& second) {
  // The server keeps one tuning, whichever armor it is for, until the next one or a reform.
  if (IsOneOf<ArmorRemold>(first)) return IsOneOf<GetArmorTuningProp>(second);
  if (IsOneOf<ArmorRemold>(second)) return IsOneOf<GetArmorTuningProp>(first);
  return &first == &second && IsOneOf<GetArmorTuningProp, GachaSpin, GetChapterLevelReward>(first);
}

}  // namespace

AT_STAGE(ForgetLostAnswers, engine::Stage::Shutdown) { LostAnswer::Forget(); }

Shared<CommonResp> ThatItWorked(const Aftermath&) { return engine::Share(With<&CommonResp::OK>(true)); }

LostAnswer::LostAnswer(std::string request, const Trace& trace, bool gives)
    : request_(std::move(request)),
      before_(trace.In(RecordView::Current())),
      gives_(gives),
      bag_(OrEmpty(RecordView::Current()->PlayerBag)) {
  // The model changes these in place.
  const auto copy = [](auto&... maps) { ((maps = engine::Share(OrEmpty(maps))), ...); };
  copy(bag_.Weapons, bag_.Armors, bag_.BioChips, bag_.Items);
}

void LostAnswer::Remember() const {
  lost.push_back(engine::Share(*this));
  lost.back()->last_ = PlayerModel::ServerRecord();
}

void LostAnswer::Forget() {
  lost.clear();
  underWay.clear();
}

engine::Task<Shared<Aftermath>> LostAnswer::Look(std::string request, Trace trace) {
  if (lost.empty()) co_return nullptr;
  if (lost.back()->last_ == PlayerModel::ServerRecord()) {
    const engine::Task<Shared<PlayerInfo>> call = Data::Request(GetPlayerInfo());
    const Shared<PlayerInfo> record = co_await call;
    GameData::Instance()->Renew(record);
  }
  ForgetSoon().Detach();
  const auto found = std::ranges::find(lost, request, &LostAnswer::request_);
  if (found == lost.end()) co_return nullptr;
  const Shared<LostAnswer> own = *found;
  if (own->before_ == trace.In(Record())) {
    lost.erase(found);
    co_return nullptr;
  }
  own->request_.clear();  // the next one like it is a new one; what this has brought still counts among the gains
  engine::Log::Warning("The server had done what it was asked, so this is not sent again: {0}", request);
  Aftermath after{PlayerModel::ServerRecord(), own->before_, nullptr};
  if (std::ranges::count(lost, true, &LostAnswer::gives_) == 1)
    after.Gain = engine::Share(GainBetween(own->bag_, *Record().PlayerBag));
  co_return engine::Share(after);
}

bool MayGive(const engine::TypeInfo& kind) { return !IsOneOf<PushBuff, PickPushBuff>(kind); }

bool IsOvertaken(const NetworkEvent& e, const engine::TypeInfo& kind, const std::string& request) {
  const auto same = std::ranges::find(underWay, request, &Waiting::Request);
  if (same != underWay.end()) {
    same->Join(e);
    return true;
  }
  if (std::ranges::none_of(underWay, [&](const Waiting& other) { return Interfere(*other.Kind, kind); })) return false;
  ReconnectManager::AnswerNoticeFor(e)();
  e.afterNetWaitBool(false);
  return true;
}

void BeginWait(const engine::TypeInfo& kind, const std::string& request,
               std::function<void(const NetworkEvent&)> join) {
  if (!MayBeMeantTwice(kind)) underWay.push_back({&kind, request, std::move(join)});
}

void EndWait(const std::string& request) {
  std::erase_if(underWay, [&](const Waiting& waiting) { return waiting.Request == request; });
}

void ThrowThatOnlyTheResultIsMissing() {
  throw Refusal(Quillet::QuilletGlobal::ERR_REQUEST_TIMEOUT.Code, "网络异常，操作已完成，但结果未能送达");
}

}  // namespace Requests
