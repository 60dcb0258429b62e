// The mecha's set-up, weapons and movement. What hurts it is in PlayerActorDamage.cpp.
#include "battle/actors/PlayerActor.h"

#include "battle/actors/ActorTest.h"
#include "battle/actors/FloatingJoystick.h"
#include "battle/actors/ItemEffectCtrl.h"
#include "battle/actors/MoveComponent.h"
#include "battle/actors/PlayerControls.h"
#include "battle/actors/Shields.h"
#include "battle/actors/avatar/ActorAvatarBuilder.h"
#include "battle/actors/gauges/ActorHpBar.h"
#include "battle/actors/gauges/SpCtrl.h"
#include "battle/actors/gauges/UIRollBarCtrl.h"
#include "battle/buffs/BuffConfig.h"
#include "battle/buffs/BuffSystem.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "battle/objects/parts/Mark.h"
#include "battle/weapons/ShooterSystem.h"
#include "battle/weapons/Weapon.h"
#include "battle/weapons/WeaponParts.h"
#include "battle/weapons/bullets/BulletHit.h"
#include "battle/weapons/skills/SkillSystem.h"
#include "data/config/PlayerAnimationData.h"
#include "data/config/StaticDataUtils.h"
#include "data/player/PlayerData.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/navigation/NavMesh.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/loop/Time.h"
#include "framework/core/EventDelegate.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/DamageEvents.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/config/DemoConfig.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/looks/ModelLooks.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/properties/GamePropSystem.h"

using namespace engine;

namespace {

float Outside(PropNameType type) { return GamePropSystem::Prop(type).OutsideValue(); }

}  // namespace

void PlayerActor::OnWake() {
  if (bDebug) ActorTest = GetComponent<::ActorTest>();
  Setup(1, 1, true);
  bWeaponPreCache = false;
}

void PlayerActor::OnDestroy() {
  heldUntilClear_.Release();
  Holder::OnDestroy();
}

void PlayerActor::Setup(float, float, bool) {
  using enum PropNameType;
  if (bDebug && ActorTest) {
    BattleProperty = ActorTest->Property;
  } else {
    SetMaxHp(Outside(PropNameType::MaxHp));
    BattleProperty.mMoveSpeed = Outside(MoveSpeed) * (1 + Outside(pMoveSpeed) * 0.01f);
    BattleProperty.mAtk = Outside(Attack);
    if (SpCtrl) SpCtrl->AddSp(FloatType::value, GamePropSystem::ValueOf(InitialEnergy));
    TakeInstalledChips();
    BattleProperty.HP = Property.MaxHP;
    SetRollPoint(MaxRollPoint());
  }
  hasEndedBattle_ = false;
  EventManager::QueueEvent(PlayerActorInitEvent(this));
}

void PlayerActor::TakeInstalledChips() {
  MapChipTypeToBuffIDs.Clear();
  for (const Shared<Chip>& chip : PlayerModel::LocalRecord()->GetEquipChipData()) {
    std::ranges::copy(chip->BuffIDList, std::back_inserter(MapChipTypeToBuffIDs[chip->UseType]));
    for (const int id : chip->BuffIDList) MapBuffIDToLv[id] = 1;
  }
}

void PlayerActor::InitHpBar() {
  if (HpBar) HpBar->SetType(HpBarType::Player);
  ShowHpOnBar();
}

void PlayerActor::Init() {
  ListenToBattle();
  std::vector<int> firstBuffs;
  if (bDebug) {
    ActorTest->Init();
    InitWeapon();
    firstBuffs = ActorTest->TestBuffIDs;
  } else {
    BuildAvatar();
    InitBehaviorTree();
    SetPlayerAnimationGroup();
    SkillSystem::Instance().Init();
    if (const Ref<BuffConfig> config = StaticDataUtils::Instance()->BuffConfigData) firstBuffs = config->initBuffIds;
  }
  for (const int id : firstBuffs) BuffSystem::Instance().AddBuff(id);
  Joystick = Scenes::FindFirst<FloatingJoystick>(Inactive::Include);
  PlayerHitCD = 0;
  UpDateWeaponDamage();
}

void PlayerActor::ListenToBattle() {
  held_.Listen<PlayerChangeBehaviorEvent>([this](const auto& event) { BehaviorState = event.ToBehaviorState; });
  held_.Listen<PlayerChangeNegativeEvent>([this](const auto& event) { NegativeState = event.ToNegativeState; });
  held_.Listen<RoomClearEvent>([this](const auto&) { bClearRoom = true; });
  held_.Listen<PlayerEnterDoorEvent>([this](const auto&) { bClearRoom = false; });
}

void PlayerActor::Clear() {
  Actor::Clear();
  if (BehaviorTree) BehaviorTree->Stop();  // it would still attack until it is destroyed, without its skills
  SkillSystem::Instance().SkillEnd();
  BuffSystem::Instance().RemoveAllBuff();
  heldUntilClear_.Release();
  EventManager::RemoveListener(EventDelegate::Instance().JoyStickUpHandler);
  EventManager::RemoveListener(EventDelegate::Instance().battleRushButtonClickedHandler);
  EventManager::QueueEvent(PlayerDeadEvent());
}

void PlayerActor::BuildAvatar() {
  if (const Ref<ActorAvatarBuilder> builder = GetComponentInChildren<ActorAvatarBuilder>()) {
    AvatarObject = builder->BuildAvatar(PlayerModel::LocalRecord()->GetEquipedActorParts(false), false);
    GameHelper::SetAvatarOutline(AvatarObject->GetTransform(), 2);
    GameHelper::SetAvatarIntensity(AvatarObject->GetTransform(), Intensity);
  }
  InitWeapon();
}

void PlayerActor::InitBehaviorTree() {
  BehaviorTree = GetComponent<engine::BehaviorTree>();
  if (AvatarObject) Animation = AvatarObject->GetComponent<ClipPlayer>();
  if (!BehaviorTree) return;
  BehaviorTree->SetVariable("bAutoShoot", bAutoShoot);
  BehaviorTree->SetVariable("AnimationTar", AvatarObject);
}

void PlayerActor::SetPlayerAnimationGroup() {
  if (const Ref<PlayerAnimationData> clips = GetComponentInChildren<PlayerAnimationData>()) clips->SetAnimationGroup();
}

Ref<Weapon> PlayerActor::MainWeapon() const { return CurWeapons.empty() ? nullptr : CurWeapons.front(); }

void PlayerActor::InitWeapon() {
  CurWeapons = GetComponentsInChildren<Weapon>();
  for (const Ref<Weapon>& weapon : CurWeapons) weapon->Init();
  heldUntilClear_.Release();
  heldUntilClear_.Listen<PlayerAttackRangeChangeEvent>([this](const auto&) { OnAttackRangeChangeHandler(); });
  OnAttackRangeChangeHandler();
}

void PlayerActor::OnAttackRangeChangeHandler() {
  const Ref<Weapon> weapon = MainWeapon();
  if (!weapon) return;
  const float range = weapon->Property.attackRange() > 0 ? weapon->Property.attackRange() : INFINITY;
  if (shootRange) ShowRange(range);
  if (const Ref<ShooterSystem> emitter = weapon->Shooter.As<ShooterSystem>()) emitter->SetBulletRange(range);
}

void PlayerActor::ShowRange(float range) {
  constexpr float BeyondEveryRoom = 1000;
  Transform& ring = shootRange->GetTransform();
  range = std::min(range, BeyondEveryRoom);
  ring.SetLocalScale({range, 1, range});
  const float share = std::min(range, 10.0f) / 10;
  if (const Ref<Renderer> look = ring.ChildCount() > 0 ? ring.GetChild(0).GetComponent<Renderer>() : nullptr) {
    look->OwnMaterial()->SetVector("_Tiling_Offset", {share * 0.5f + 0.5f, share * 0.4f + 0.6f, 0, 0});
  }
}

void PlayerActor::UpDateWeaponDamage() {
  using enum PropNameType;
  for (const Ref<Weapon>& weapon : CurWeapons) {
    if (!weapon || !weapon->Shooter) continue;
    const float damage = GamePropSystem::Instance().SetPlayerBulletDamage(
        BattleProperty.Atk(), GamePropSystem::ValueOf(DamageUp), GamePropSystem::ValueOf(pDamageUp),
        weapon->GetSingelBulletDamageRate(), weapon->GetWeaponAtk(), GamePropSystem::ValueOf(OrdinaryDamAtt),
        weapon->GetWeaponCoefficient(), AtkDmgUp().Value());
    weapon->Shooter->SetDamage(Truncate(damage), 1, Truncate(damage + 1.0), 0);
  }
}

FloatCalculator& PlayerActor::AtkDmgUp() { return atkDmgUp_.Ensure(); }

void PlayerActor::OnOtherExitAttakRange(Ref<Collider> other) {
  if (!other->Owner().HasTag("Bullets")) return;
  if (const Ref<Mark> mark = other->GetComponent<Mark>(); mark && mark->type == MarkType::SkillBullet) return;
  const Ref<BulletHit> bullet = other->GetComponent<BulletHit>();
  if (!bullet || std::ranges::count(bullet->IgnoreTypes, ObjectType::Player) == 0) return;
  if (BattleUtils::LogHits) Log::Info("我方子弹到达攻击范围！执行销毁！");
  bullet->PlayHitEffect(other->GetTransform().Position());
  bullet->Recycle();
}

void PlayerActor::FireShut() {
  for (const Ref<Weapon>& weapon : CurWeapons) {
    if (weapon) weapon->FireShut();
  }
}

void PlayerActor::SetTreeSkill(const std::string& skillName) {
  if (!BehaviorTree) return;
  BehaviorTree->SetVariable("CurSkillName", skillName);
  BehaviorTree->Restart();
}

Ref<SceneObject> PlayerActor::GetCurrentAttackTarget() const {
  return BehaviorTree ? BehaviorTree->Get<Ref<SceneObject>>("AttackTarget") : nullptr;
}

Ref<AnimationClip> PlayerActor::GetPowerSkillAnimationClip() const {
  const std::string style = PlayerModel::LocalRecord()->GetActorAnimationName();
  return StaticDataUtils::Instance()->ActorAnimationData->GetPowerSkillAnimationClip(style);
}

Ref<RigidBody> PlayerActor::Rigidbody() { return Mover()->Rigidbody(); }

// Puts it on the floor nearest to that place: a monster can press it into a wall, where an obstacle would wedge it.
static void PutBack(Transform& mecha, Vector3 place, const PTRoomCtrl& room) {
  const Vector3 floor = NavMesh::SamplePosition(place, room.roomWidth);
  mecha.SetPosition(floor.IsFinite() ? floor.WithY(place.y) : place);
}

// KeepOnMap ends with the room's fight.
static void FreeFromWall(Transform& mecha) {
  const Ref<PTRoomCtrl> room = BattleUtils::CurrentRoom();
  if (!room || !BattleUtils::ActorMgr || !BattleUtils::ActorMgr->isLevelPassed) return;
  const Vector3 position = mecha.Position();
  if (std::abs(position.x) > room->roomWidth / 2 || position.z < -room->bottomOffse) PutBack(mecha, position, *room);
}

void PlayerActor::OnFixedStep() {
  FreeFromWall(GetTransform());
  CountDown();
  RegainRollPoints();
  if (NegativeState != PlayerNegativeState::AllAstrict) {
    Steer();
  } else if (BehaviorState != PlayerBehaviorState::Roll) {
    Rigidbody()->SetVelocity(Vector3::Zero);
  }
}

void PlayerActor::CountDown() {
  PlayerHitCD -= Time::FixedStep;
  if (InvincibleTime >= 0) {
    InvincibleTime -= Time::FixedStep;
  } else {
    SetInvincible(false);
  }
  if (const Ref<Weapon> weapon = MainWeapon(); weapon && weapon->Property.bReload) bReloadState = false;
}

void PlayerActor::RegainRollPoints() {
  if (rollPoint_ >= MaxRollPoint()) return;
  const int wholeBefore = Truncate(rollPoint_);
  SetRollPoint(rollPoint_ + Time::FixedStep * rollPointSecAddPoint);
  if (!RollBar) return;
  RollBar->UpdateBar();
  if (Truncate(rollPoint_) > wholeBefore) RollBar->SetUnitFillEffect(Truncate(rollPoint_));
}

void PlayerActor::Steer() {
  const Vector2 push = Joystick ? Joystick->Direction() : Vector2::Zero;
  const bool isSteered = push != Vector2::Zero;
  if (BehaviorState == PlayerBehaviorState::Roll) {
    // The roll's task moves it.
    if (isSteered) GetTransform().SetForward(FloatingJoystick::AsSeen(push));
  } else if (bOnHit) {
    YieldToPush();
  } else if (BehaviorState == PlayerBehaviorState::Run && isSteered) {
    GetTransform().SetForward(FloatingJoystick::AsSeen(push));
    const float speed = BattleProperty.MoveSpeed();
    Mover()->SetVeiocity(GetTransform().Forward() * (speed != 0 ? speed : DemoDataProperty::RunSpeed), 1);
  } else {
    Rigidbody()->SetVelocity(Vector3::Zero);
  }
}

void PlayerActor::YieldToPush() {
  const bool isAtWall = GameHelper::RayCast(GetTransform().Position().WithY(0.5f), HitDir.Normalized(), 1,
                                            {ObjectType::GroundBox, ObjectType::Collider});
  Mover()->SetVeiocity(isAtWall ? Vector3::Zero : HitDir * DemoDataProperty::HitDistance, 1);
}

void PlayerActor::PlayerHitCtrl(float time, Vector3 dir) {
  if (time <= 0 || push_.IsRunning()) return;
  HitDir = dir;
  // Not hosted by its object: switching that off in mid-push would leave it pushed for good.
  push_ = held_.Keep(RoutineHandle::Start(BePushed(time)));
}

Routine PlayerActor::BePushed(float time) {
  bOnHit = true;
  EventManager::QueueEvent(PlayerOnHitEvent(true));
  co_await Seconds(time);
  EventManager::QueueEvent(PlayerOnHitEvent(false));
  bOnHit = false;
}

void PlayerActor::KeepOnMap(const PTRoomCtrl& room) {
  const Vector3 position = GetTransform().Position();
  if (room.CheckIsOnMap(position.x, position.z, 0, 0)) {
    lastPos_ = position;
  } else {
    PutBack(GetTransform(), lastPos_, room);
  }
}

void PlayerActor::SetRollPoint(float points) {
  SetRollEnable(points >= eachRollPoint);
  points = std::min<float>(points, MaxRollPoint());
  if (points >= rollPoint_ || !isExRoll) rollPoint_ = points;
}

int PlayerActor::MaxRollPoint() const { return RoundHalfEven(maxRollPoint); }

void PlayerActor::SetRollEnable(bool enable) {
  if (std::exchange(rollEnable_, enable) != enable) EventManager::QueueEvent(BattleRushButtonStateEvent(enable));
}

void PlayerActor::PlayRollEffect(Vector3 direction, float lifeTime) {
  if (const Ref<ItemEffectCtrl> own = GetComponent<ItemEffectCtrl>()) rollEffect = own->PlayEffect(direction, lifeTime);
  for (const Ref<ExtraWeapon>& weapon : GetComponentsInChildren<ExtraWeapon>()) {
    if (const Ref<ItemEffectCtrl> effects = weapon->GetComponent<ItemEffectCtrl>())
      effects->PlayEffect(direction, lifeTime);
  }
}

void PlayerActor::DeTouchRollEffect() {
  // One that has ended is the pool's again.
  if (rollEffect && rollEffect->GetTransform().IsChildOf(GetTransform())) rollEffect->GetTransform().SetParent(nullptr);
}

void PlayerActor::SetInvincible(bool value) {
  if (value == invincible) return;
  value ? PlayInvincibleEffect() : CloseInvincibleEffect();
  invincible = value;
}

void PlayerActor::SetInvincibleState(float time) { InvincibleShield()->AddInvincible(time); }

void PlayerActor::PlayInvincibleEffect() {
  if (invincibleEffect_) {
    invincibleEffect_->GetTransform().SetParent(GetTransform());
    ExtensionMethods::StartAllEffect(invincibleEffect_);
  } else {
    const Ref<SceneObject> effect = StaticDataUtils::Instance()->EffectConfigData->invincibleEffect;
    invincibleEffect_ = EffectSystem::Instance().PlayFromPrefab(effect, GetTransform(), -1);
  }
  invincibleEffect_->GetTransform().SetPosition(GetTransform().Position().WithY(ShieldHeight));
}

void PlayerActor::CloseInvincibleEffect() {
  if (!invincibleEffect_) return;
  ExtensionMethods::StopAllEffect(invincibleEffect_);
  invincibleEffect_->SetActive(false);
}

void PlayerActor::PlayInsideLvUpEffect(Callback<> onPlayEnd) {
  const Ref<SceneObject> effect = StaticDataUtils::Instance()->EffectConfigData->playerInsideLvUpEffect;
  if (!effect) return;
  const Ref<SceneObject> shown = GameHelper::CreatEffect(effect, GetTransform());
  held_.Keep(GameHelper::Wait(1, [shown, onPlayEnd] {
    onPlayEnd();
    if (shown) GameHelper::RecycleEffect(shown);
  }));
}

DESCRIBE(PlayerActor) {
  using T = PlayerActor;
  type.Inherits<Actor>()
      .Fields<&T::bAutoShoot, &T::buffShooters, &T::powerAttackSystem, &T::hpCureEffect, &T::shootRange,
              &T::UIPowerBarCtrl, &T::SpCtrl, &T::SkillCdCtrl, &T::RollBar, &T::eachRollPoint, &T::rollPointSecAddPoint,
              &T::maxRollPoint, &T::Intensity, &T::OnAim, &T::OnRollEnd>()
      .State<&T::MapBuffIDToLv, &T::MapChipTypeToBuffIDs, &T::CurWeapons, &T::ExWeapon, &T::bWeaponPreCache,
             &T::AvatarObject, &T::Animation, &T::BehaviorTree, &T::Joystick, &T::CtrlKeyboard, &T::ActorTest,
             &T::rollEffect, &T::BehaviorState, &T::NegativeState, &T::PlayerHitCD, &T::InvincibleTime,
             &T::bReloadState, &T::bOnSkill, &T::bOnHit, &T::HitDir, &T::bClearRoom, &T::isExRoll, &T::forceHpSetFlag>()
      .Property<&T::HP, &T::SetHP>()
      .Property<&T::MaxHp, &T::SetMaxHp>()
      .Property<&T::RollPoint, &T::SetRollPoint>()
      .Property<&T::RollEnable, &T::SetRollEnable>()
      .Properties<&T::MaxRollPoint, &T::AtkDmgUp, &T::Rigidbody, &T::MainWeapon>()
      .Methods<&T::Init, &T::BuildAvatar, &T::InitBehaviorTree, &T::SetPlayerAnimationGroup, &T::InitWeapon,
               &T::UpDateWeaponDamage, &T::OnAttackRangeChangeHandler, &T::OnOtherExitAttakRange, &T::FireShut,
               &T::SetTreeSkill, &T::GetCurrentAttackTarget, &T::GetPowerSkillAnimationClip, &T::PlayerHitCtrl,
               &T::SetSpeed, &T::PlayRollEffect, &T::DeTouchRollEffect, &T::BeInjured, &T::CalBulletDamage,
               &T::ForceChangeHp, &T::RecordPlayerHpRate, &T::SetPlayerHpRate, &T::SetInvincibleState,
               &T::PlayInvincibleEffect, &T::CloseInvincibleEffect, &T::PlayInsideLvUpEffect>();
}
