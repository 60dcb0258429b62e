#pragma once
#include "battle/core/BattleEnums.h"
#include "engine/base/Dictionary.h"
#include "engine/base/Nullable.h"
#include "engine/base/async/Task.h"
#include "engine/scene/Component.h"

namespace Internet::Data {
struct ItemAddInfo;
}

class Actor;
class ActorHpBar;
class HoleComponent;
class ItemObjectEmitter;
class NPCActor;
class PlayerActor;
class PopupStateSystem;
struct LevelResData;

// Owns a room's actors: places the player, brings the monsters wave by wave, removes the dead, says when the room is
// clear, and finds targets.
class PTBattleActorMgr : public engine::Component {
 public:
  using Actors = std::vector<engine::Ref<Actor>>;
  using Drops = std::vector<engine::Shared<Internet::Data::ItemAddInfo>>;

  static constexpr float AILiveDelay = 0.5f;
  static constexpr int TheCurrentWave = -99;

  engine::Ref<engine::SceneObject> PlayerActorPrefab, ActorHpBarPerfab, AIImgPerfab, ShootRangePerfab;
  engine::Ref<engine::SceneObject> AILookonEffct, ExplodeEffect;
  engine::Ref<engine::SceneObject> AIOneCreatEffect, AICreatEffect, AICallCreatEffect;
  // Seconds from its effect until a wave's monster, or a called one, appears.
  float AIShowDelay = 0.3f, AICallDelay = 0.3f;

  engine::Ref<ItemObjectEmitter> dropEmitter;  // these three are on its object
  engine::Ref<HoleComponent> holeManager;
  engine::Ref<PopupStateSystem> PopManager;

  engine::Ref<::PlayerActor> PlayerActor;
  engine::Dictionary<int, engine::Ref<Actor>> MapIDtoEnemyActor;  // also those of waves still to come
  engine::Dictionary<int, engine::Ref<NPCActor>> MapIDtoNPCActor;
  std::vector<int> InitEnemyActorID;  // every monster that this room has had
  std::vector<Actors> WaveEnemyIns;
  Actors CallEnemyIns;   // summoned, so of no wave
  int CurrentWave = -1;  // the one shown last
  bool bEnemyBirthing = false;
  std::vector<int> CurrentLookedOnEnemy;
  bool isLevelPassed = false;
  bool IsWait = false;  // the room does not count as clear yet
  engine::Optional<engine::Vector3> lastDeadEnemyPos;
  Drops MonsterDropItem;  // rolled by the server, in the order the waves' monsters are made
  int SummonMonsterDropIndexer = 0;
  Actors perDeadList;  // all but out of HP: no longer targets, not yet removed
  Actors triggerMonsters;
  bool hasTriggerMonster = false;  // their end is still to be announced
  engine::Shared<LevelResData> leData;
  engine::Ref<engine::SceneObject> minDistanceObj;  // what the last search for the nearest found
  // What shows a wave, and what its timer calls.
  engine::Callback<int> EnemyWaveAction, EnemyTimeWait;

  LevelType GetLevelType() const;
  const Drops& SummonMonsterDrops() const { return summonDrops_; }
  void SetSummonMonsterDrops(Drops drops);
  engine::Shared<Internet::Data::ItemAddInfo> RandSummonMosterDrop();

  engine::Ref<engine::SceneObject> SpawnPlayer(bool firstTime);
  // The room's waves, or its NPCs.
  void SpawnAI();
  // One monster; without `isCreat` it is a summon. None for an unknown id.
  engine::Ref<Actor> CallEnemyOne(int resId, engine::Vector3 position, float hpFactor, float atkFactor, bool isCreat,
                                  bool isBattle);
  engine::Ref<ActorHpBar> CreatActorHpBar(engine::Ref<Actor> actor);
  // Drops the item of that id, if there is one.
  bool CheckCreatItem(int id, engine::Vector3 position);
  engine::Task<> CheckPreCacheRes();
  void PlayAiOneCreatEffect(engine::Ref<engine::Transform> at);
  void PlayAISpawnEffect(engine::Ref<engine::Transform> at);
  void PlayAiCallCreatEffect(engine::Vector3 position);

  // Stops the waves' timers.
  void ResetData(bool clearWave);
  // The waves after the current one follow it as if it had come on time.
  void ResetWaveDecline();
  void CheckBattleWaveView(int wave) const;
  void EnemyTimeWaitAction(int wave);
  void ShowWaveEnemyAction(int wave);
  void InitEnemyImage();
  // Their ids in the monster table.
  std::vector<int> BossesOfWave(int wave) const;
  static void AnnounceBosses(std::vector<int> resIds);

  // Whether the room is clear; asked every fifth frame.
  void Check();
  void EnemyStateCheck();
  void NPCStateCheck();
  void CheckDeadClear();
  void PassLevel();

  void DestroyEnemy(engine::Ref<Actor> actor);
  void DestroyAllEnemy();
  // "With clear": they go without dying.
  void DestroyAllEnemyWithClear();
  void DestroyAllNPC();
  void DestroyPlayer();
  void DestroyPlayerWithClear();

  engine::Ref<Actor> GetActorWithResId(int resId) const;
  engine::Ref<Actor> GetActirWithId(int id) const;
  // The monsters of the waves up to that one, then the summons.
  Actors GetWaveTargets(int wave = TheCurrentWave) const;
  // The same without a wave that is just appearing. The searches below look among these.
  Actors GetCurrentActiveEnemy() const;
  // The nearest within the player's range; one behind cover only when there is no other. Given candidates lose those
  // that were found to be behind cover.
  engine::Ref<engine::SceneObject> FindLatestEnemyFromPlayer(Actors* candidates = nullptr,
                                                             bool isIgnoreOcclusion = false);
  engine::Ref<engine::SceneObject> FindLatestEnemyFromPoint(engine::Vector3 center, float range,
                                                            engine::Ref<engine::SceneObject> ignored = nullptr,
                                                            Actors* candidates = nullptr);
  Actors FindRangeEnemysFromPlayer() const;
  Actors FindRangeEnemysFromPoint(engine::Vector3 center, float range) const;
  engine::Ref<Actor> FindHpMaxEnemy() const;
  // A chain that begins with `start`, each link within `range` of the one before.
  Actors FindEnemysToLink(engine::Ref<Actor> start, float range) const;
  void LinkEnemysWithRange(Actors& chain, engine::Vector3 center, float range) const;
  bool IsEnemyOcclused(engine::Ref<engine::SceneObject> enemy, engine::Vector3 center) const;
  // Whether the player's weapon reaches over cover.
  bool IsPlayerThroughWeapon() const;
  void SetLookedTargetAI(int id);
  void RemoveLookedTargetAI();

 protected:
  void OnWake() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  void SpawnEnemy();
  void SpawnNPC();
  void Register(Actor& monster, int resId);
  void AddMarker(Actor& monster, bool isActive);
  Actors LivingOf(int wave) const;
  void ArmWave(int wave, int seconds);
  void Reveal(int wave);
  void RemoveThoseDoneDying();
  void TakeOutTheDead();
  void StartNextWaveEarly();
  void DestroySoon(engine::Ref<Actor> enemy);
  void DestroyPlayerSoon();
  void ForgetEnemies();
  // Those before it leave the candidates.
  engine::Ref<engine::SceneObject> FirstInSight(const Actors& enemies, engine::Vector3 eye, Actors* candidates);

  std::vector<engine::RoutineHandle> waveTimers_, reveals_;
  engine::RoutineHandle birthEnd_;
  Drops summonDrops_;
  int framesSinceCheck_ = 0;

  DESCRIBED(PTBattleActorMgr)
};
