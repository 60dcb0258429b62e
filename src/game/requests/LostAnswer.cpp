#include "game/requests/LostAnswer.h"

#include "engine/scene/Application.h"
#include "net/protocol/message/QuilletGlobal.h"

using engine::Json::Write;

namespace Requests {
namespace {

using Bag = Internet::Data::PlayerBag;

std::optional<LostAnswer> lost;

template <class Map>
Map CopyOf(const Map& map) {
  return map ? std::make_shared<typename Map::element_type>(*map) : nullptr;
}

// What a request has changed between two records, beside what time does.
class Change {
 public:
  Change(const PlayerInfo& before, const PlayerInfo& now) {
    const Bag &had = OrEmpty(before.PlayerBag), &has = OrEmpty(now.PlayerBag);
    ComparePieces(&Bag::Weapons, &ItemAddInfo::Weapons, had, has);
    ComparePieces(&Bag::Armors, &ItemAddInfo::Armors, had, has);
    ComparePieces(&Bag::BioChips, &ItemAddInfo::BioChips, had, has);
    for (const auto& [id, armor] : OrEmpty(has.Armors))
      IsAny |= Write(armor->SubProps) != Write(OrEmpty(OrEmpty(had.Armors).ValueOr(id)).SubProps);
    CompareItems(OrEmpty(had.Items), OrEmpty(has.Items));
    CompareSlots(OrEmpty(before.PlayerSlots), OrEmpty(now.PlayerSlots));
    IsAny |= OrEmpty(now.YieldStat).OverFlowedRecoverStaminaPoints <
             OrEmpty(before.YieldStat).OverFlowedRecoverStaminaPoints;
  }

  bool IsAny = false;
  Shared<ItemAddInfo> Gain = std::make_shared<ItemAddInfo>();

 private:
  template <class Piece>
  void ComparePieces(MapOf<int64_t, Shared<Piece>> Bag::*pieces, ListOf<Shared<Piece>> ItemAddInfo::*gained,
                     const Bag& had, const Bag& has) {
    for (const auto& [id, piece] : OrEmpty(has.*pieces)) {
      if (!OrEmpty(had.*pieces).Contains(id)) ((*Gain).*gained).Ensure().push_back(piece);
    }
    IsAny |= !OrEmpty((*Gain).*gained).empty() || OrEmpty(had.*pieces).size() != OrEmpty(has.*pieces).size();
  }

  void CompareItems(const engine::Dictionary<int32_t, int32_t>& had, const engine::Dictionary<int32_t, int32_t>& has) {
    constexpr int stamina = static_cast<int>(ITEM_TYPE::STAMINA);
    for (const auto& [id, count] : has) {
      if (count > had.ValueOr(id)) Gain->Items.Ensure().Set(id, count - had.ValueOr(id));
      IsAny |= count != had.ValueOr(id) && id != stamina;
    }
    for (const auto& [id, count] : had) IsAny |= count != has.ValueOr(id) && id != stamina;
  }

  void CompareSlots(const PlayerSlots& had, const PlayerSlots& has) {
    for (const auto& [slot, id] : OrEmpty(has.EquipSlots)) IsAny |= id != OrEmpty(had.EquipSlots).ValueOr(slot);
    IsAny |= OrEmpty(has.MainBioChipSlots) != OrEmpty(had.MainBioChipSlots) ||
             OrEmpty(has.SubBioChipSlots) != OrEmpty(had.SubBioChipSlots);
  }
};

}  // namespace

AT_STAGE(ForgetLostAnswer, engine::Stage::Shutdown) { LostAnswer::Forget(); }

Shared<CommonResp> ThatItWorked(const Aftermath&) { return engine::Share(With<&CommonResp::OK>(true)); }

// Of the record's parts, only the bag is changed in place.
LostAnswer::LostAnswer(std::string request) : request_(std::move(request)), before_(Record()) {
  Bag& bag = *(before_.PlayerBag = engine::Share(*before_.PlayerBag));
  bag.Weapons = CopyOf(bag.Weapons);
  bag.Armors = CopyOf(bag.Armors);
  bag.BioChips = CopyOf(bag.BioChips);
  bag.Items = CopyOf(bag.Items);
}

void LostAnswer::Remember() const { lost = *this; }
void LostAnswer::Forget() { lost.reset(); }

engine::Task<Shared<Aftermath>> LostAnswer::Look(std::string request) {
  if (!lost) co_return nullptr;
  const engine::Task<Shared<PlayerInfo>> call = Data::Request(GetPlayerInfo());
  const Shared<PlayerInfo> record = co_await call;
  GameData::Instance()->Renew(record);
  const std::optional<LostAnswer> answer = std::exchange(lost, std::nullopt);
  if (!answer || answer->request_ != request) co_return nullptr;
  const Change change(answer->before_, *record);
  if (!change.IsAny) co_return nullptr;
  engine::Log::Warning("The server had done what it was asked, so this is not sent again: {0}", request);
  co_return engine::Share(Aftermath{record, change.Gain});
}

void ThrowThatOnlyTheResultIsMissing() {
  throw Refusal(Quillet::QuilletGlobal::ERR_REQUEST_TIMEOUT.Code, "网络异常，操作已完成，但结果未能送达");
}

}  // namespace Requests
