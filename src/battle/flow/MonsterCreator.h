#pragma once
#include "engine/base/Dictionary.h"
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

class AIActor;

// Calls groups of reinforcements, drawn by weight, onto random points, up to a cap of living ones.
class MonsterCreator : public Holder<> {
 public:
  struct MonsterData {
    int resId = 0;
    float weight = 0;

    DESCRIBED(MonsterData)
  };

  float reclyTime = 15;  // between two groups, in seconds outside a pause
  int waveCount = 4;     // monsters in a group
  int maxWave = -1;      // groups; below 1 there is no end
  int maxMonsterSum = 10;
  float hpFactor = 1, atkFactor = 1;

  int curWave = 0;
  std::vector<MonsterData> monsterDatas;
  engine::Dictionary<int, float> mapMonsterResIdToWeight;
  std::vector<engine::Vector2> monsterPos;  // x and z
  std::vector<engine::Ref<AIActor>> creatMonsterList;

  // Each gives the creator. The first two add to what it has.
  engine::Ref<MonsterCreator> AddMonster(const std::vector<MonsterData>& data);
  engine::Ref<MonsterCreator> SetMonsterPos(const std::vector<engine::Vector2>& points);
  engine::Ref<MonsterCreator> SetMonsterMaxWave(int groups);
  engine::Ref<MonsterCreator> SetMonsterMaxSum(int living);
  engine::Ref<MonsterCreator> SetWaveParam(int groupSize, float period);
  engine::Ref<MonsterCreator> SetMonsterParam(float hp, float atk);
  engine::Ref<MonsterCreator> SetUp();
  engine::Ref<MonsterCreator> StartTimer();
  // Also ends a group that is arriving, and forgets monsters and points.
  void StopCreat();

  // One group, now.
  void CreatOne();
  // A different point for each of a group. Throws when there are too few.
  std::vector<engine::Vector3> RandomPos() const;

 protected:
  void OnFrame() override;

 private:
  engine::Routine CallGroup();

  float timer_ = 0;
  bool isRunning_ = false;

  DESCRIBED(MonsterCreator)
};
