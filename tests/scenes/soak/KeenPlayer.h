#pragma once
#include "server/Desk.h"
#include "server/rules/Turn.h"

// What a player does in the hub who misses nothing and saves for nothing. It asks a server for everything at once, and
// whatever is not on offer or too dear is refused.
class KeenPlayer {
 public:
  KeenPlayer(Server::Desk& desk, Vantrel::Data::VantrelData& tables) : desk_(desk), tables_(tables) {}

  // The rewards of the day, of missions and of rooms, and what items give.
  void Collect();
  // On draws, weapons, armor and chips. The best of them are worn.
  void Spend();

  // False for a refusal.
  bool Ask(const Quillet::QuilletSerializable& request);
  Server::PlayerInfo Record() const;

 private:
  void UseItems();
  void Draw();
  template <class Request>
  void Assemble(const auto& fragments, const auto& owned);
  void Wear();
  void Upgrade();

  Server::Desk& desk_;
  Vantrel::Data::VantrelData& tables_;
};
