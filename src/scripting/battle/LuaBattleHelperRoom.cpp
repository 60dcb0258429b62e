#include "battle/actors/AIActor.h"
#include "battle/actors/PlayerActor.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/drops/HoleComponent.h"
#include "battle/flow/drops/ItemObjectEmitter.h"
#include "battle/flow/drops/TimedDamage.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/objects/ColorBlock.h"
#include "battle/objects/parts/MoveToPos.h"
#include "battle/objects/traps/ElementBall.h"
#include "battle/objects/traps/TrapSystem.h"
#include "battle/weapons/special/FlameSpraySystem.h"
#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/RecordView.h"
#include "game/progress/chapters/ChapterEnums.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "scripting/battle/LuaBattleHelper.h"

using namespace engine;
using BattleUtils::ActorMgr;
using GameHelper::Player;
using H = LuaBattleHelper;

namespace {

constexpr float ExecutionEffectTime = 1;
constexpr float BallClearance = 0.1f;    // above the floor
constexpr float DragRestSquared = 0.1f;  // this near the centre a monster is left alone
constexpr int RaysAroundACircle = 10;

bool CanBePulled(const AIActor& monster) {
  return monster.InitAIState != ActorState::CanHitRecoverCannotRepel && monster.InitAIState != ActorState::SuperArmor;
}

}  // namespace

void H::EnemyOnCritDead(Ref<Actor> ai) const {
  AIActor& monster = *ai.As<AIActor>();
  if (monster.type != MonsterType::Normal) return;
  const Object effect =
      EffectSysPlayFromPrefab(GetEffectConfigData()->executeEffect, nullptr, ExecutionEffectTime, true);
  effect->GetTransform().SetPosition(monster.GetTransform().Position().WithY(0));
  EventManager::QueueEvent(ActorAddStateEvent(ai, "处决"));
  monster.SetHp(0, true, DamgeType::Default);
}

Ref<ColorBlock> H::CreatColorBlock(float hpFactor, float damage, float damageDurFactor, float frontDistance,
                                   float height) const {
  const Ref<PlayerActor> player = Player();
  if (!player) return nullptr;
  const Vector3 ahead = player->GetTransform().Forward().WithY(0).Normalized();

  const Object object = ObjectPool::Instance().GetObj(GetSkillPrefab("ColorBlock"), nullptr);
  object->GetTransform().SetPosition((player->GetTransform().Position() + ahead * frontDistance).WithY(height));
  object->GetTransform().SetForward(ahead);

  const Ref<ColorBlock> block = object->GetComponent<ColorBlock>();
  block->MaxHp = player->MaxHp() * hpFactor;
  block->SetHp(block->MaxHp);
  block->Damage = Truncate(damage);
  // A run that goes on with another weapon keeps its buffs; the block then beats in its own time.
  if (const auto flame = player->MainWeapon()->Shooter.As<FlameSpraySystem>())
    block->damageDur = flame->DamageCD() * damageDurFactor;
  Log::Info("ColorBlock 伤害 cd{0}", block->damageDur);
  block->SourceId = player->ID;
  return block;
}

Ref<Trap> H::CreatElementBall(Vector3 pos, float damage, float size, float lifeTime, float damageDur) const {
  const Object object = Instantiate(GetEffectConfigData()->elementBallEffect);
  object->GetTransform().SetPosition(pos.WithY(size * 0.5f + BallClearance));
  object->GetTransform().SetLocalScale(Vector3::One * size);
  const Ref<ElementBall> ball = object->GetComponent<ElementBall>();
  if (!ball) return nullptr;
  ball->Init(damage, size, lifeTime);
  ball->SetDamageDur(damageDur);
  TrapSystem::Instance().AddTrap(ball);
  return ball;
}

void H::CreatBlackHoleFromPlayer(Vector3 targetPos, float range, float damageFactor, float speed, float lifeTime,
                                 float damageDur, const std::string& dmgName) const {
  if (!Player()) return;
  for (const Ref<AIActor>& monster : GameHelper::GetAIWithInRange(targetPos, range, false)) {
    if (CanBePulled(*monster)) monster->Owner().GetOrAddComponent<MoveToPos>()->Init(targetPos, speed, lifeTime);
    if (damageFactor == 0 || damageDur == 0) continue;
    monster->Owner().GetOrAddComponent<SustainedDamage>()->Init(GameHelper::GetSkillDamage(damageFactor), lifeTime,
                                                                damageDur, Player()->ID, dmgName);
  }
}

void H::ConstraintActorWithTime(Ref<Actor> actor, float time) const {
  const auto colliders = actor->GetComponentsInChildren<Collider>();
  const Ref<BehaviorTree> tree = actor->GetComponent<BehaviorTree>();
  const auto setFree = [colliders, tree](bool isFree) {
    for (const Ref<Collider>& collider : colliders) {
      if (collider) collider->Owner().SetActive(isFree);
    }
    if (tree) isFree ? tree->Play() : tree->Pause();
  };
  setFree(false);
  if (time > 0) GameHelper::Wait(time, [setFree] { setFree(true); });
}

void H::DragAIToCenter(Vector3 center, float radius, float dt, float dragSpeed) const {
  for (const Ref<AIActor>& monster : GameHelper::GetAIWithInRange(center, radius, true)) {
    Transform& place = monster->GetTransform();
    const Vector3 way = (center - place.Position()).WithY(0);
    if (way.SqrMagnitude() >= DragRestSquared) place.SetPosition(place.Position() + way.Normalized() * dt * dragSpeed);
  }
}

void H::RangeDamage(const Texts& objTypes, float damageRange, float damage, Vector3 point, int sid,
                    const DamageTagList& damageTags, AttackType attackType, const std::string& dmgName) const {
  std::vector<ObjectType> targets;
  for (const std::string_view tag : objTypes) targets.push_back(ExtensionMethods::GetTagType(tag));
  GameHelper::RangeDamage(targets, damageRange, damage, point, sid, damageTags, attackType, dmgName);
}

bool H::CircleRayCheckCollider(Place center, float range) const {
  return GameHelper::CircleRayCheck(center, range, RaysAroundACircle, {ObjectType::Collider});
}

void H::AddHole(int itemId, float cd, Method action, Value self) const {
  GetHoleManager()->AddOneHole(itemId, cd, action, self);
}
void H::RemoveHole(int itemId) const { GetHoleManager()->RemoveOneHole(itemId); }
Ref<HoleComponent> H::GetHoleManager() const { return ActorMgr->holeManager; }

void H::TrapSysLoadTraps() const { TrapSystem::Instance().LoadTraps(); }
void H::TrapSysCloseTraps() const { TrapSystem::Instance().CloseTraps(); }
void H::TrapSysAddTrap(Ref<Trap> one) const { TrapSystem::Instance().AddTrap(one); }
void H::TrapSysRemoveTrap(Ref<Trap> one) const { TrapSystem::Instance().RemoveTrap(one); }

LevelType H::GetCurLevelType() const { return ActorMgr ? ActorMgr->GetLevelType() : LevelType::Normal; }
bool H::IsLevelPassed() const { return ActorMgr->isLevelPassed; }

void H::GetRandomBuff() const {
  const auto kinds = Share(Dictionary<int, bool>{{2, true}, {7, true}});
  EventManager::QueueEvent(NetworkEvent::With<&NetworkEvent::randomBuffs>(NetworkEventType::GetRandomBuff, kinds));
}

void H::OnRecieveBuffDrop(Shared<Internet::Data::ItemAddInfo> items, int count) const {
  if (!ActorMgr || !ActorMgr->dropEmitter || !Player()) return;
  for (const auto& [id, amount] : OrEmpty(items->Items)) {
    ActorMgr->dropEmitter->Emitter(Vantrel::Data::LocalData().ItemConfig->GetInfo(id),
                                   Player()->GetTransform().Position(), count, false);
  }
}

H::Actors H::GetCurrentActiveEnemy() const { return ActorMgr->GetCurrentActiveEnemy(); }
H::Actors H::GetRangeEnemysFromPlayer() const { return ActorMgr->FindRangeEnemysFromPlayer(); }
H::Actors H::FindRangeEnemysFromPoint(Vector3 center, float range) const {
  return ActorMgr->FindRangeEnemysFromPoint(center, range);
}
H::Actors H::FindEnemysToLink(Ref<Actor> center, float range) const {
  return ActorMgr->FindEnemysToLink(center, range);
}
Ref<Actor> H::GetMaxHpEnemy() const { return ActorMgr->FindHpMaxEnemy(); }
Ref<Actor> H::GetEnemyWithId(int id) const { return ActorMgr->GetActirWithId(id); }

void H::DescribeRoom(TypeBuilder<H>& type) {
  type.Methods<&H::EnemyOnCritDead, &H::CreatColorBlock, &H::CreatElementBall, &H::CreatBlackHoleFromPlayer,
               &H::ConstraintActorWithTime, &H::DragAIToCenter, &H::RangeDamage, &H::CircleRayCheckCollider,
               &H::AddHole, &H::RemoveHole, &H::GetHoleManager, &H::TrapSysLoadTraps, &H::TrapSysCloseTraps,
               &H::TrapSysAddTrap, &H::TrapSysRemoveTrap, &H::GetCurLevelType, &H::IsLevelPassed, &H::GetRandomBuff,
               &H::OnRecieveBuffDrop, &H::GetCurrentActiveEnemy, &H::GetRangeEnemysFromPlayer,
               &H::FindRangeEnemysFromPoint, &H::FindEnemysToLink, &H::GetMaxHpEnemy, &H::GetEnemyWithId>();
}
