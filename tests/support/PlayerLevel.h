#pragma once
#include "data/design/properties/PropertyTables.h"
#include "server/rules/Turn.h"

// Gives a player of the local server the experience that the level needs, if it is not reached yet.
inline void RaiseToLevel(const Server::Turn& turn, int level) {
  using enum Internet::Data::ITEM_TYPE;
  turn.Give(EXP, std::max(0, turn.Tables.InitPropConfig->GetInfo(level)->Exp - turn.Held(EXP)));
}
