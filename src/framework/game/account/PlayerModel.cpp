/*
 * Holds the online flag and the player's two records in file-level variables behind plain getters
 * and setters.
 */
#include "framework/game/account/PlayerModel.h"

#include <atomic>

#include "engine/scene/Application.h"

using namespace engine;

namespace PlayerModel {
namespace {

std::atomic<bool> isNet = false;  // any thread that queues a request reads it
// Only the flag is atomic. The records have no lock, so they are to be set and read on one thread.
Shared<Internet::Data::PlayerInfo> serverRecord;
Shared<PlayerData> localRecord;

}  // namespace

AT_STAGE(ForgetPlayerModel, Stage::Shutdown) {
  isNet = false;
  serverRecord = nullptr;
  localRecord = nullptr;
}

bool IsNet() { return isNet; }
Shared<Internet::Data::PlayerInfo> ServerRecord() { return serverRecord; }
Shared<PlayerData> LocalRecord() { return localRecord; }

void SetIsNet(bool online) { isNet = online; }
void SetServerRecord(Shared<Internet::Data::PlayerInfo> record) { serverRecord = std::move(record); }
void SetLocalRecord(Shared<PlayerData> record) { localRecord = std::move(record); }

}  // namespace PlayerModel
