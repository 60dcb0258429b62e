// All of a room's monsters are made at its start, hidden. A wave is shown at its time, or as soon as those before it
// are dead.
#include "battle/actors/AIActor.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "data/design/DataManager.h"
#include "data/design/settings/SettingTables.h"
#include "engine/base/json/Json.h"
#include "engine/base/text/Parse.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;

namespace {

// The rows of GameConfig that say how long a monster stands still once it is shown.
constexpr int FirstWaveHold = 19, FirstWaveBossHold = 20, LaterWaveHold = 27;

float HoldSeconds(int wave, MonsterType type) {
  const int row = wave > 0 ? LaterWaveHold : type == MonsterType::Boss ? FirstWaveBossHold : FirstWaveHold;
  return Parse<float>(Vantrel::Data::LocalData().GameConfig->GetInfo(row)->Value);
}

bool IsFighter(MonsterType type) {
  return type == MonsterType::Normal || type == MonsterType::Elite || type == MonsterType::Boss;
}

void StopAll(std::vector<RoutineHandle>& waits) {
  for (const RoutineHandle& wait : std::exchange(waits, {})) wait.Stop();
}

}  // namespace

void PTBattleActorMgr::ResetData(bool clearWave) {
  EnemyWaveAction = On<&PTBattleActorMgr::ShowWaveEnemyAction>(this);
  EnemyTimeWait = On<&PTBattleActorMgr::EnemyTimeWaitAction>(this);
  StopAll(waveTimers_);
  if (!clearWave) return;
  CurrentWave = -1;
  StopAll(reveals_);
  birthEnd_.Stop();
  bEnemyBirthing = false;
}

void PTBattleActorMgr::SpawnEnemy() {
  const int levelId = ChapterSystem::Instance().currentLevelId;
  leData = ChapterSystem::MapLevelIdToData.At(levelId);
  Log::Info("[关卡信息] 当前关卡ID:{0},怪物波次:{1},怪物列表:{2}", levelId, leData->monsterCreatTime.size(),
            Json::Write(leData->monsterCreatId));
  hasTriggerMonster = false;
  size_t made = 0;
  for (int wave = 0; wave < std::ssize(leData->monsterCreatTime); ++wave) {
    Actors monsters;
    for (size_t i = 0; i < leData->monsterCreatId.at(wave).size(); ++i) {
      const Vector2 point = leData->monsterCreatPos.at(wave).at(i);
      const Ref<Actor> monster =
          CallEnemyOne(leData->monsterCreatId[wave][i], {point.x, 0, point.y}, 1, 1, true, false);
      if (!monster) continue;
      monsters.push_back(monster);
      monster->Owner().SetActive(false);
      if (PlayerModel::IsNet() && made < MonsterDropItem.size()) monster->DropItem = MonsterDropItem[made];
      ++made;
    }
    WaveEnemyIns.push_back(std::move(monsters));
    ArmWave(wave, leData->monsterCreatTime[wave]);
  }
  hasTriggerMonster = !triggerMonsters.empty();
}

void PTBattleActorMgr::ArmWave(int wave, int seconds) {
  const RoutineHandle timer =
      GameHelper::Wait(static_cast<float>(seconds), {this, [this, wave] { EnemyTimeWait(wave); }});
  waveTimers_.push_back(timer);
}

void PTBattleActorMgr::EnemyTimeWaitAction(int wave) {
  if (wave != 0 && wave <= CurrentWave) return Log::Info("当前波：计时{0} 被跳过", wave);
  CheckBattleWaveView(wave);
  EnemyWaveAction(wave);
}

void PTBattleActorMgr::StartNextWaveEarly() {
  const int wave = CurrentWave + 1;
  CheckBattleWaveView(wave);
  EnemyWaveAction(wave);
  ResetWaveDecline();
}

void PTBattleActorMgr::ResetWaveDecline() {
  ResetData(false);
  hasTriggerMonster = false;
  const int current = CurrentWave;
  const std::vector<int>& times = leData->monsterCreatTime;
  for (int wave = current + 1; wave < std::ssize(times); ++wave) ArmWave(wave, times[wave] - times.at(current));
}

void PTBattleActorMgr::CheckBattleWaveView(int wave) const {
  const std::vector<int>& times = leData->monsterCreatTime;
  if (wave + 1 < std::ssize(times)) {
    EventManager::QueueEvent(ShowWaveDeclineEvent(static_cast<float>(times[wave + 1] - times.at(wave))));
  } else {
    EventManager::QueueEvent(HideWaveDeclineEvent());
  }
}

void PTBattleActorMgr::ShowWaveEnemyAction(int wave) {
  CurrentWave = wave;
  Log::Info("当前波：{0}", wave);
  if (wave < 0 || wave >= std::ssize(WaveEnemyIns)) return;
  InitEnemyImage();
  if (wave == 0) return Reveal(wave);

  AnnounceBosses(BossesOfWave(wave));
  for (const Ref<Actor>& monster : LivingOf(wave)) PlayAISpawnEffect(monster->GetTransform());
  birthEnd_.Stop();
  bEnemyBirthing = true;
  const RoutineHandle reveal = GameHelper::Wait(AIShowDelay, {this, [this, wave] { Reveal(wave); }});
  reveals_.push_back(reveal);
}

void PTBattleActorMgr::Reveal(int wave) {
  for (const Ref<Actor>& actor : LivingOf(wave)) {
    actor->Owner().SetActive(true);
    const Ref<AIActor> monster = actor.As<AIActor>();
    if (!monster) continue;
    // A faulty row costs the hold; the rest of the wave must not stay hidden for it.
    if (IsFighter(monster->type)) Guard([&] { monster->SetWait(HoldSeconds(wave, monster->type)); }, "HoldSeconds");
    if (!monster->isActiveBattle) CreatActorHpBar(monster);
    monster->isActiveBattle = true;
  }
  birthEnd_ = GameHelper::Wait(AILiveDelay, {this, [this] { bEnemyBirthing = false; }}, birthEnd_);
}

void PTBattleActorMgr::InitEnemyImage() {
  for (const Ref<Actor>& monster : LivingOf(CurrentWave)) AddMarker(*monster, false);
}

PTBattleActorMgr::Actors PTBattleActorMgr::LivingOf(int wave) const {
  if (wave < 0 || wave >= std::ssize(WaveEnemyIns)) return {};
  Actors living = WaveEnemyIns[wave];
  std::erase_if(living, [](const Ref<Actor>& actor) { return !actor; });
  return living;
}

std::vector<int> PTBattleActorMgr::BossesOfWave(int wave) const {
  std::vector<int> resIds;
  for (const Ref<Actor>& actor : LivingOf(wave)) {
    if (ChapterSystem::MapMonsterIdToData.At(actor->ResId).type == MonsterType::Boss) resIds.push_back(actor->ResId);
  }
  return resIds;
}

void PTBattleActorMgr::AnnounceBosses(std::vector<int> resIds) {
  if (resIds.empty()) return;
  EventManager::QueueEvent(
      UIUpdateEvent::With<&UIUpdateEvent::intParams>(UIEventType::OnBossSpawn, Share(std::move(resIds))));
}
