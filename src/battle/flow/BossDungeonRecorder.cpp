#include "battle/flow/BossDungeonRecorder.h"

#include "battle/actors/AIActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/MonsterCreator.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "data/design/DataManager.h"
#include "data/design/dungeons/NightmareTables.h"
#include "engine/base/types/Describe.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"

using namespace engine;

namespace {

// A boss that stayed off the map would be beaten again in every frame.
void BringBackOntoMap(AIActor& boss) {
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  const Vector3 position = boss.GetTransform().Position();
  if (!room || !room->CheckIsOverMap(position.x, position.z)) return;
  boss.GetTransform().SetPosition(room->Center());
}

}  // namespace

void BossDungeonRecorder::OnWake() {
  creator_ = Owner().GetOrAddComponent<MonsterCreator>();
  held_.Listen<EnterRoomEvent>([this](const EnterRoomEvent&) { BuildMonsterCreator(); });
  held_.Listen(On<&BossDungeonRecorder::OnBossRelive>(this));
  held_.Listen<PlayerDeadEvent>([this](const PlayerDeadEvent&) { Close(); });
}

void BossDungeonRecorder::SetTarget(Ref<AIActor> monster) {
  if (boss_) return;
  if (monster->type != MonsterType::Boss) {
    return Log::Error("请对噩梦首领副本设置正确的Boss对象！目前设置的对象：" + monster->name +
                      " 不是一个Boss类型的Actor！");
  }
  boss_ = monster;
}

void BossDungeonRecorder::BuildMonsterCreator() {
  const int levelId = ChapterSystem::Instance().currentLevelId;
  Log::Info("噩梦副本 当前关卡 id：{0}", levelId);
  auto& levels = *Vantrel::Data::LocalData().NightmareBossLevelConfig;
  const auto& level = *levels.GetInfo(levelId);
  for (const auto& [resId, weight] : levels.GetMonsterWeightPool(levelId)) creator_->AddMonster({{resId, weight}});
  creator_->SetUp()
      ->SetMonsterPos(levels.GetMonsterPosPool(levelId))
      ->SetWaveParam(level.SpawnNum, level.SpawnInterval)
      ->SetMonsterParam(1, 1)
      ->SetMonsterMaxSum(level.MonsterMaxNum);
  // The creator's own wait, so that a stop within this second holds.
  creator_->StartRoutine(GameHelper::IEWait(1, {this, [this] { creator_->StartTimer(); }}));
}

void BossDungeonRecorder::StopMonsterCreator() { creator_->StopCreat(); }

void BossDungeonRecorder::OnBossRelive(const BossReliveEvent& event) {
  if (!boss_ || event.insID != boss_->ID) return;
  ++turn_;
  beatenHp_ += boss_->Property.MaxHP;
  Log::Info("噩梦副本当前累计伤害更新达到{0}", beatenHp_);
  StartNextPhase(event.costDamage);
  EventManager::QueueEvent(NightMareBossPhaseUpdateEvent());
}

void BossDungeonRecorder::StartNextPhase(float overkill) {
  BringBackOntoMap(*boss_);
  // Without a row for the phase, it fights on as it was.
  Guard([this] { boss_->Setup(1, 1, true); }, "BossDungeonRecorder");
  if (boss_->Property.MaxHP <= 0) {
    boss_->Property.MaxHP = boss_->BattleProperty.HP;  // so that the phase scores nothing
    return Log::Error("The boss has no HP in phase {0}, and stays invincible", CurrentPhase());
  }
  boss_->invincible = false;
  boss_->SetHp(boss_->Property.MaxHP - overkill, true);
}

void BossDungeonRecorder::Close() {
  finalPoint_ = GetFinalPoint();
  StopMonsterCreator();
}

float BossDungeonRecorder::FinalPoint() const { return finalPoint_ != 0 ? finalPoint_ : GetFinalPoint(); }

float BossDungeonRecorder::GetFinalPoint() const {
  if (!boss_) {
    Log::Warning("当前无记录目标，无法返回最终点数！");
    return 0;
  }
  const float points = boss_->Property.MaxHP - boss_->BattleProperty.HP + beatenHp_;
  Log::Info("噩梦副本最终伤害点数为{0}", points);
  return points;
}

DESCRIBE(BossDungeonRecorder) {
  using T = BossDungeonRecorder;
  type.Inherits<Component>()
      .Properties<&T::RecordTarget, &T::CurrentPhase, &T::IsReachMax, &T::FinalPoint>()
      .Methods<&T::SetTarget, &T::GetFinalPoint, &T::BuildMonsterCreator, &T::StopMonsterCreator>();
}
