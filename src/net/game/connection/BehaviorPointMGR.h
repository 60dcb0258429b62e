#pragma once
#include "engine/base/Dictionary.h"
#include "engine/base/async/Task.h"
#include "engine/base/system/DateTime.h"
#include "framework/core/MonoSingleton.h"

// A usage point: something that the player did, and when. The fields' names are the JSON keys.
struct BehaviorPointData {
  using Details = engine::Shared<engine::Dictionary<std::string, std::string>>;

  std::string Id;
  engine::DateTime TimeStamp;
  Details MapKeyValue;

  BehaviorPointData() = default;
  // Of this moment, with an empty map.
  explicit BehaviorPointData(std::string id);

  DESCRIBED(BehaviorPointData)
};

// Collects usage points and uploads them in batches, one at a time. A batch that fails is not sent again. Points wait
// while there is no protocol client.
class BehaviorPointMGR : public MonoSingleton<BehaviorPointMGR> {
 public:
  std::vector<BehaviorPointData> BehaviorPointQueue;
  std::string SerializedMsg;  // the latest batch
  bool IsPostLock = false;    // it is on its way
  float Tick = 10;            // seconds of game time between batches

  // Copies the details too.
  void EnqueueBehaviorPoint(BehaviorPointData point);
  engine::Task<> PostBehaviorPointQueue();
  // Empties the queue into SerializedMsg.
  void SerializeQueue();

  // Gives the last batch a second to leave.
  void OnApplicationQuit() override;

 protected:
  void OnFixedStep() override;

 private:
  engine::Task<> Upload() const;

  float sinceBatch_ = 0;

  DESCRIBED(BehaviorPointMGR)
};
