#include "battle/flow/MonsterCreator.h"

#include "battle/actors/AIActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/Minions.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/loop/Rhythm.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/time/GameSpeed.h"
#include "framework/game/values/Chance.h"

using namespace engine;

Ref<MonsterCreator> MonsterCreator::AddMonster(const std::vector<MonsterData>& data) {
  for (const MonsterData& monster : data) {
    monsterDatas.push_back(monster);
    if (!mapMonsterResIdToWeight.TryAdd(monster.resId, monster.weight)) {
      Log::Error("资源Id为{0}的怪物已经配置过随机权重！请检查是否重复配置！", monster.resId);
    }
  }
  return this;
}

Ref<MonsterCreator> MonsterCreator::SetMonsterPos(const std::vector<Vector2>& points) {
  monsterPos.insert(monsterPos.end(), points.begin(), points.end());
  return this;
}

Ref<MonsterCreator> MonsterCreator::SetMonsterMaxWave(int groups) {
  maxWave = groups;
  return this;
}

Ref<MonsterCreator> MonsterCreator::SetMonsterMaxSum(int living) {
  maxMonsterSum = living;
  return this;
}

Ref<MonsterCreator> MonsterCreator::SetWaveParam(int groupSize, float period) {
  waveCount = groupSize;
  reclyTime = period;
  return this;
}

Ref<MonsterCreator> MonsterCreator::SetMonsterParam(float hp, float atk) {
  hpFactor = hp;
  atkFactor = atk;
  return this;
}

Ref<MonsterCreator> MonsterCreator::SetUp() {
  creatMonsterList.clear();
  held_.Release();
  held_.Listen<AIActorDeadEvent>([this](const AIActorDeadEvent& event) { std::erase(creatMonsterList, event.actor); });
  return this;
}

Ref<MonsterCreator> MonsterCreator::StartTimer() {
  timer_ = 0;
  isRunning_ = true;
  return this;
}

void MonsterCreator::StopCreat() {
  StopRoutines();
  creatMonsterList.clear();
  monsterDatas.clear();
  mapMonsterResIdToWeight.Clear();
  monsterPos.clear();
  timer_ = 0;
  isRunning_ = false;
  held_.Release();
}

void MonsterCreator::OnFrame() {
  if (!isRunning_ || GameHelper::IsGamePause() || !BattleUtils::ActorMgr || BattleUtils::ActorMgr->IsWait) return;
  if (maxWave >= 1 && curWave >= maxWave) return;
  timer_ += Time::Delta();
  if (timer_ <= reclyTime) return;
  CreatOne();
  timer_ = Rhythm::Overrun(timer_, reclyTime);
  ++curWave;
}

void MonsterCreator::CreatOne() { StartRoutine(CallGroup()); }

Routine MonsterCreator::CallGroup() {
  const std::vector<Vector3> points = RandomPos();
  const int count = std::min(waveCount, maxMonsterSum - static_cast<int>(creatMonsterList.size()));
  for (int i = 0; i < count; ++i) {
    const int resId = GameHelper::MapWeightSelectOne(mapMonsterResIdToWeight);
    const Ref<Actor> called = BattleUtils::ActorMgr->CallEnemyOne(resId, points[i], hpFactor, atkFactor, false, true);
    if (!called) continue;
    if (const Ref<AIActor> monster = called.As<AIActor>()) creatMonsterList.push_back(monster);
    GameHelper::CallEnemy(called->Owner(), points[i]);
    co_await RealSeconds(0.05f);
  }
}

std::vector<Vector3> MonsterCreator::RandomPos() const {
  if (std::ssize(monsterPos) < waveCount) {
    throw std::runtime_error(
        Format("配置的怪物出生点随机池数量{0}小于单次援军怪物数量{1} ！请检查 噩梦首领副本关卡表 ！", monsterPos.size(),
               waveCount));
  }
  std::vector<Vector2> left = monsterPos;
  std::vector<Vector3> points;
  for (int i = 0; i < waveCount; ++i) {
    const auto drawn = left.begin() + Random::Range(0, static_cast<int>(left.size()));
    points.push_back({drawn->x, 0, drawn->y});
    left.erase(drawn);
  }
  return points;
}

DESCRIBE(MonsterCreator::MonsterData) { type.Fields<&MonsterData::resId, &MonsterData::weight>(); }

DESCRIBE(MonsterCreator) {
  using T = MonsterCreator;
  type.Inherits<Component>()
      .Fields<&T::reclyTime, &T::waveCount, &T::maxWave, &T::maxMonsterSum, &T::hpFactor, &T::atkFactor>()
      .State<&T::curWave, &T::monsterDatas, &T::mapMonsterResIdToWeight, &T::monsterPos, &T::creatMonsterList>()
      .Methods<&T::AddMonster, &T::SetMonsterPos, &T::SetMonsterMaxWave, &T::SetMonsterMaxSum, &T::SetWaveParam,
               &T::SetMonsterParam, &T::SetUp, &T::StartTimer, &T::StopCreat, &T::CreatOne, &T::RandomPos>();
}
