#pragma once
// Records as the game server would give them. Their ids and names are those of demo/tables.
#include "net/game/messages/Blank.h"
#include "net/game/messages/Messages.h"

namespace SamplePlayer {

namespace Wire = Internet::Data;
using Wire::Blank;

engine::Shared<Wire::Weapon> NewWeapon(int64_t id);
engine::Shared<Wire::Armor> NewArmor(int64_t id, Wire::EQUIP_TYPE part);
engine::Shared<Wire::BioChip> NewBioChip(int64_t id);

// Of every ten pieces, one is a weapon, six are armors and three are chips; coins, stamina and diamonds come on top.
Wire::PlayerBag NewBag(int pieces);
// A record that lets a login pass: level 1, the first chapter open, a weapon and four armors worn. It has ten pieces
// at least.
Wire::PlayerInfo NewPlayer(int pieces = 10);

}  // namespace SamplePlayer
