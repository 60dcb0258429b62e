#pragma once
#include "data/design/VantrelData.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Text.h"
#include "game/progress/equipment/UpgradeRules.h"
#include "net/game/Data.h"
#include "net/game/messages/Blank.h"
#include "server/rules/Account.h"

namespace Server {

using namespace Internet::Data;

// One change of an account, and what all rules share to make it. A rule that refuses throws one of Data's errors, and
// the change is discarded.
struct Turn {
  Account& Saved;
  Vantrel::Data::VantrelData& Tables;
  engine::RandomSource& Random;
  const DateTime Now;
  const bool ForgivesRepeats = true;  // of a start or a report whose answer may have been lost

  PlayerInfo& Player() const { return Saved.Record; }
  Internet::Data::PlayerBag& Bag() const { return *Player().PlayerBag; }
  PlayerSlots& Slots() const { return *Player().PlayerSlots; }
  ChapterState& Chapters() const { return *Player().ChapterState; }
  int Level() const { return Player().PlayerBase->Level; }
  int Held(ITEM_TYPE item) const { return Bag().Items->ValueOr(static_cast<int>(item)); }
  UpgradeRules Upgrades() const { return {Tables, Player()}; }

  void Need(BUSINESS_MOD system) const;
  void Pay(ItemCost cost) const;
  void Pay(const UpgradePrice& price) const;

  // These make goods without giving them. A text is "kind:id:count|...", a group one weighted row of the reward tables.
  void AddGoods(GOODS kind, int id, int count, ItemAddInfo& goods) const;
  void AddGoods(std::string_view text, ItemAddInfo& goods) const;
  void AddDraw(int group, ItemAddInfo& goods) const;
  ItemAddInfo Goods(std::string_view text) const;
  // For what the code names itself: without the pieces that these tables lack.
  ItemAddInfo Gifts(std::string_view text) const;
  // Puts them into the bag and gives them back. A weapon or chip that is owned already is marked as turned into
  // fragments, which go into the bag in its place.
  ItemAddInfo Give(ItemAddInfo goods) const;
  ItemAddInfo Give(ITEM_TYPE item, int count) const;

  // For the missions. `subject` is the id that an event may be about.
  void Count(EVENT_TYPE event, int times = 1, int subject = 0) const;

  // The index of one weight. Throws when none is positive.
  size_t Pick(const std::vector<float>& weights) const;
};

inline void Require(bool holds, const Quillet::QuilletServerError& refusal) {
  if (!holds) throw refusal;
}

template <class T>
T& Found(const Shared<T>& part, const Quillet::QuilletServerError& refusal) {
  return part ? *part : throw refusal;
}

inline bool Has(const ListOf<int32_t>& ids, int id) { return std::ranges::count(*ids, id) > 0; }

inline CommonResp Done() {
  CommonResp answer;
  answer.OK = true;
  return answer;
}

void Merge(const ItemAddInfo& goods, ItemAddInfo& into);

}  // namespace Server
