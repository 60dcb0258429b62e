/*
 * Usage points gather in a queue and leave as one JSON text per batch. The fixed step starts a
 * batch about every Tick seconds: the queue is written into SerializedMsg and emptied, and Upload
 * hands that text to the client together with the player's data. IsPostLock spans the upload, so
 * points queued meanwhile wait for a later batch.
 */
#include "net/game/connection/BehaviorPointMGR.h"

#include <cmath>

#include "engine/base/json/Json.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/FastClock.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/connection/Client.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;
using namespace std::chrono_literals;

BehaviorPointData::BehaviorPointData(std::string id) : Id(std::move(id)), TimeStamp(DateTime::Now()) {
  MapKeyValue.Ensure();
}

void BehaviorPointMGR::EnqueueBehaviorPoint(BehaviorPointData point) {
  // A point can wait here for seconds while its map is still shared with the sender. The copy
  // keeps later changes out of the batch.
  if (point.MapKeyValue) point.MapKeyValue = Share(*point.MapKeyValue);
  BehaviorPointQueue.push_back(std::move(point));
}

void BehaviorPointMGR::OnFixedStep() {
  sinceBatch_ += Time::FixedStep;
  if (sinceBatch_ < Tick) return;
  // Keeping the excess stops batches from drifting: with a Tick of 10, a sum of 10.25 leaves 0.25.
  // Without a positive Tick every step starts a batch, and fmod, which gives NaN for a zero
  // divisor, is not called.
  sinceBatch_ = Tick > 0 ? std::fmod(sinceBatch_, Tick) : 0;
  if (!BehaviorPointQueue.empty()) PostBehaviorPointQueue().Detach();
}

// No further frame will come, so the last batch cannot wait for the one before it. What is still on its way when the
// engine ends is dropped.
void BehaviorPointMGR::OnApplicationQuit() {
  // The lock has to be open for the next call to pass its check; its old value still tells whether
  // an upload was running.
  const bool isSending = std::exchange(IsPostLock, false);
  PostBehaviorPointQueue().Detach();
  if (isSending || IsPostLock) FastClock::Settle(1s);
}

Task<> BehaviorPointMGR::PostBehaviorPointQueue() {
  const Ref<Net::Client> line = Net::Client::Existing();
  if (IsPostLock || BehaviorPointQueue.empty() || !line || !line->instance) co_return;
  SerializeQueue();
  IsPostLock = true;
  try {
    const Task<> upload = Upload();
    co_await upload;
  } catch (...) {
    // Without this, one failed upload would hold back the later batches.
    IsPostLock = false;
    throw;
  }
  IsPostLock = false;
}

Task<> BehaviorPointMGR::Upload() const {
  const Shared<Internet::Data::PlayerInfo> player = PlayerModel::ServerRecord();
  if (!player) return Net::Client::Instance()->PushClientLog(SerializedMsg, "", "", "");
  return Net::Client::Instance()->PushClientLog(SerializedMsg, player->PlayerBase->Nickname.value_or(""),
                                                player->GameId.value_or(""), ToString(player->ServerId));
}

void BehaviorPointMGR::SerializeQueue() {
  SerializedMsg.clear();
  Guard([this] { SerializedMsg = Json::Write(BehaviorPointQueue); });
  BehaviorPointQueue.clear();
}

DESCRIBE(BehaviorPointData) {
  using D = BehaviorPointData;
  type.Fields<&D::Id, &D::TimeStamp, &D::MapKeyValue>().Constructor<std::string>();
}

DESCRIBE(BehaviorPointMGR) {
  using M = BehaviorPointMGR;
  type.Fields<&M::Tick>()
      .State<&M::BehaviorPointQueue, &M::SerializedMsg, &M::IsPostLock>()
      .Methods<&M::EnqueueBehaviorPoint, &M::PostBehaviorPointQueue, &M::SerializeQueue>();
}
