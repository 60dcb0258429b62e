#pragma once
#include "engine/base/Nullable.h"

class PlayerData;

namespace Internet::Data {
struct PlayerInfo;
}

// The player's two records and whether there is a server, for everybody to read. GameData sets the records, the
// connection the flag; all three are forgotten at shutdown.
namespace PlayerModel {

// Whether the game runs online.
bool IsNet();
// None before the login, in offline play, and after the model was cleared.
engine::Shared<Internet::Data::PlayerInfo> ServerRecord();
// None until the design tables are read.
engine::Shared<PlayerData> LocalRecord();

void SetIsNet(bool online);
void SetServerRecord(engine::Shared<Internet::Data::PlayerInfo> record);
void SetLocalRecord(engine::Shared<PlayerData> record);

}  // namespace PlayerModel
