/*
 * Casts a beam from FirePos in every frame while it is on, draws it as pooled line segments and
 * strikes what it touches. FireBegin makes the first cast; after that OnFrame runs the waits down,
 * casts again and lets Age carry LifeSate from Creat through Keep to Attenuate, which ends in
 * FireShut. DrawSegment, SendHit and ListCDTimerMap go by LineIndex, which the cast moves on at a
 * reflection. LifeSate None marks a beam that is shut, and the cast loops check it because a hit
 * may shut the beam under them.
 */
#include "battle/weapons/special/EmissionRayCtrl.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleDamage.h"
#include "battle/flow/queries/BattleQueries.h"
#include "battle/flow/queries/Probes.h"
#include "battle/weapons/special/BeamParts.h"
#include "battle/weapons/special/DamageInterval.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/LineRenderer.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/WeaponEvents.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/looks/ModelLooks.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;
using ExtensionMethods::GetTagType;
using GameHelper::HitCollider;

namespace {

constexpr float UnboundedLength = 20;
constexpr int RaysAcross = 3;

bool Holds(const std::vector<ObjectType>& kinds, ObjectType kind) { return std::ranges::count(kinds, kind) > 0; }

// A hit point can lie beside the ray when the probe has width, and this brings it back onto the
// axis. From the origin along (0, 0, 1), the point (0.5, 0, 4) becomes (0, 0, 4).
Vector3 OnLine(const Ray& ray, Vector3 point) { return ray.Origin + Project(point - ray.Origin, ray.Direction); }

// Where a ray ends that has met nothing.
Vector3 UnboundedEnd(Vector3 start, Vector3 direction) {
  Log::Warning("激光未碰到任何障碍物，请检查关卡外围碰撞盒！");
  return start + direction * UnboundedLength;
}

void SetLineWidth(LineRenderer& line, float width) {
  if (const auto controller = line.GetComponent<LineRendererController>()) return controller->SetWidth(width);
  line.StartWidth = line.EndWidth = width;
}

// The count is set before the points, which are then written by index. An empty list blanks the
// line, as ParkSegmentsFrom needs.
void SetLinePoints(LineRenderer& line, std::initializer_list<Vector3> points) {
  const auto controller = line.GetComponent<LineRendererController>();
  const int count = static_cast<int>(points.size());
  controller ? controller->SetPosCount(count) : line.SetPointCount(count);
  for (int index = 0; const Vector3 point : points) {
    controller ? controller->SetPosition(index, point) : line.SetPoint(index, point);
    ++index;
  }
}

}  // namespace

void EmissionRayCtrl::Prepare() {
  // OnStart and FireBegin both call this, in either order. A second run would add the two kinds
  // again and overwrite MaxDamage.
  if (std::exchange(isInited, true)) return;
  MaxDamage = Damage;
  TargetDamageType.push_back(ObjectType::HitObject);
  TargetIgnoreType.push_back(ObjectType::Melee);
  RayOriginWidth = LineRayPrefab->StartWidth;
}

void EmissionRayCtrl::FireBegin(int creatorID, ::AttackType attackType) {
  Prepare();
  // Once positive, the height is kept, so a muzzle that later moves up or down does not change
  // where the beam hits.
  if (RayHight <= 0) RayHight = FirePos->Position().y;
  if (State == FireState::On) return;
  CreateID = creatorID;
  AttackType = attackType;
  if (CDTimer > 0) return;

  if (FirePrefab) FireInstance = GameHelper::CreatEffect(FirePrefab, FirePos);
  if (FirePrefab && !HitEffect) HitEffect = Instantiate(FirePrefab);
  if (HitEffect) HitEffect->SetActive(false);
  // This must leave None before Cast, or SendHit would drop the hits of the first frame.
  LifeSate = EmissionLifeSate::Creat;
  RayCurrentWidth = 0;
  Cast();
  PlaceHitEffect();
  OnFireStart();
  State = FireState::On;
  // Set at the start, but OnFrame runs it down only while the beam is off, so the whole CD passes
  // after the shut.
  CDTimer = CD;
}

void EmissionRayCtrl::FireShut() {
  if (State != FireState::On) return;
  LifeSate = EmissionLifeSate::None;
  RayCurrentWidth = 0;
  // The maps are emptied but stay in the list, because a cast that is still running may index it
  // by LineIndex.
  for (Intervals& intervals : ListCDTimerMap) intervals.Clear();
  if (FireInstance) GameHelper::RecycleEffect(std::exchange(FireInstance, nullptr));
  if (HitEffect) HitEffect->SetActive(false);
  ParkSegmentsFrom(0);
  EndWarning();
  // This comes after the segments, the warning and the muzzle effect have gone back one by one, so
  // that no field still points at a child that is pooled here.
  ObjectPool::Instance().RecycleAllChildren(FirePos->Owner());
  State = FireState::Off;
  EventManager::QueueEvent(EmissionShutEvent(Owner()));
  OnFireEnd();
}

void EmissionRayCtrl::OnFrame() {
  if (WarnInstance) DrawWarning();
  if (State == FireState::Off) {
    CDTimer -= Time::Delta();
    return;
  }
  // The waits run down first, so that an object whose wait ends in this frame can be hit by this
  // frame's cast. Age comes last because it may shut the beam, and it places the hit effect at the
  // end that Cast has just found.
  RunDownIntervals();
  Cast();
  Age();
}

void EmissionRayCtrl::OnDisable() {
  if (HitEffect) std::exchange(HitEffect, nullptr)->Destroy();
}

void EmissionRayCtrl::RunDownIntervals() {
  for (Intervals& intervals : ListCDTimerMap) {
    for (auto& [object, left] : intervals) {
      // Counting stops below zero, so an object that stays away keeps a remainder of one frame at
      // most. SendHit adds the interval to it: with 0.1 s and a remainder of -0.01, the next wait
      // is 0.09, which keeps the average rate.
      if (left >= 0) left -= Time::Delta();
    }
  }
}

void EmissionRayCtrl::Age() {
  if (LifeSate == EmissionLifeSate::Creat) {
    LifeTimer = 0;
    // Only the field is set, since segments come from the pool with this width: ParkSegmentsFrom
    // restores it before they go back.
    RayCurrentWidth = RayOriginWidth;
    LifeSate = EmissionLifeSate::Keep;
  } else if (LifeSate == EmissionLifeSate::Keep) {
    if (RayCurrentWidth < MaxRayWidth) SetWidth(RayCurrentWidth + WidthExtendSpeed * Time::Delta());
    LifeTimer += Time::Delta();
    if (LifeTimer > LifeTime()) LifeSate = EmissionLifeSate::Attenuate;
    PlaceHitEffect();
  } else if (LifeSate == EmissionLifeSate::Attenuate) {
    // The width reaches zero in one frame and the beam shuts in the next. Until then it still
    // casts and hits, however thin it is.
    if (RayCurrentWidth <= 0) return FireShut();
    SetWidth(std::max(RayCurrentWidth - FadeOutSpeed * Time::Delta(), 0.f));
  }
}

void EmissionRayCtrl::SetWidth(float width) {
  RayCurrentWidth = width;
  for (const Ref<LineRenderer>& segment : LineList) SetLineWidth(*segment, width);
}

void EmissionRayCtrl::PlaceHitEffect() {
  if (!HitEffect || LineList.empty()) return;
  HitEffect->GetTransform().SetPosition(end_);
  HitEffect->SetActive(true);
}

void EmissionRayCtrl::Cast() {
  LineIndex = 0;
  const Ray ray = FirstRay();
  const Vector3 start = FirePos->Position();
  Hits hits = Probe(ray, 0);
  if (hits.empty()) {
    DrawSegment(start, UnboundedEnd(start, ray.Direction));
  } else if (canThrough) {
    CastPiercing(ray, start, std::move(hits));
  } else {
    CastBlocked(ray, start, std::move(hits));
  }
  ParkSegmentsFrom(LineIndex + 1);
}

// The player's beam is tested from the mecha's centre, so that it hits what stands nearer than the muzzle.
Ray EmissionRayCtrl::FirstRay() const {
  const Vector3 muzzle = FirePos->Position(), direction = FirePos->Forward();
  const Ref<PlayerActor> player = Holds(TargetDamageType, ObjectType::Player) ? nullptr : GameHelper::Player();
  // With the player's centre 1.5 from the muzzle on the ground plane, the ray starts 1.5 further
  // back, and hit distances count from there. The drawn line still starts at the muzzle.
  const float back = player ? Distance(muzzle.XZ(), player->GetTransform().Position().XZ()) : 0;
  return {muzzle.WithY(RayHight) - direction * back, direction};
}

EmissionRayCtrl::Hits EmissionRayCtrl::Probe(const Ray& ray, float width) const {
  static const LayerMask allButBullets = ~LayerMask::Of({"Bullets"});
  const LayerMask layers = Holds(TargetIgnoreType, ObjectType::Bullet) ? allButBullets : LayerMask::All;
  Hits hits = GameHelper::RaycastAll(ray, true, width, RaysAcross, Physics::Unlimited, layers);
  // Ignored kinds leave the list here, so they neither stop the beam nor take a hit.
  std::erase_if(hits, [&](const RaycastHit& hit) { return Holds(TargetIgnoreType, GetTagType(hit.Owner())); });
  return hits;
}

// Each segment ends at the first thing that it meets, and goes on from there when that is a wall.
void EmissionRayCtrl::CastBlocked(Ray ray, Vector3 start, Hits hits) {
  for (;;) {
    const RaycastHit first = hits.front();
    // Decided before the hits go out, since one of them may destroy what the ray met. With
    // maxReflexCount at 2, the beam has three segments at most.
    const bool reflects = LineIndex < maxReflexCount && HitCollider(first);
    DrawSegment(start, OnLine(ray, first.Point));
    SendHit(first, ray.Direction);
    // The thin ray finds where the segment ends, and the probe at the current width finds what
    // else it touches up to there. The first object may turn up in both, and its wait in
    // ListCDTimerMap keeps it from being struck twice.
    SendHits(Probe(ray, RayCurrentWidth), first.Distance, ray.Direction);
    if (!reflects || LifeSate == EmissionLifeSate::None) return;

    ++LineIndex;
    start = first.Point;
    ray = {start, Reflect(ray.Direction.Normalized(), first.Normal)};
    hits = Probe(ray, 0);
    if (hits.empty()) return DrawSegment(start, UnboundedEnd(start, ray.Direction));
  }
}

// Each segment ends at a wall, and hits all that stands before it.
void EmissionRayCtrl::CastPiercing(Ray ray, Vector3 start, Hits hits) {
  for (;;) {
    const auto found = std::ranges::find_if(hits, HitCollider);
    if (found == hits.end()) return;
    const RaycastHit wall = *found;
    DrawSegment(start, OnLine(ray, wall.Point));
    // The range includes the wall itself, so a wall of a target kind is hit too.
    SendHits({hits.begin(), found + 1}, wall.Distance, ray.Direction);
    SendHits(Probe(ray, RayCurrentWidth), wall.Distance, ray.Direction);
    if (LineIndex >= maxReflexCount || LifeSate == EmissionLifeSate::None) return;

    // The reflected ray is kept level, so a sloping wall cannot send the beam up or down: (0.48,
    // 0.6, 0.64) goes on as (0.6, 0, 0.8).
    ray = {wall.Point, Reflect(ray.Direction, wall.Normal).WithY(0).Normalized()};
    hits = Probe(ray, RayCheckWidth);
    if (hits.empty()) return DrawSegment(start, UnboundedEnd(wall.Point, ray.Direction));
    ++LineIndex;
    start = wall.Point;
  }
}

void EmissionRayCtrl::DrawSegment(Vector3 start, Vector3 end) {
  if (LineIndex >= std::ssize(LineList)) {
    LineList.push_back(ObjectPool::Instance().GetObj(LineRayPrefab->Owner(), FirePos)->GetComponent<LineRenderer>());
    // A segment is filled when it is taken from the pool and not in every frame, which would undo
    // the growth of its damage.
    FillSegment(LineIndex);
  }
  // This list does not shrink when segments are parked, so a reflection that flickers cannot hit
  // the same object early.
  if (LineIndex >= std::ssize(ListCDTimerMap)) ListCDTimerMap.emplace_back();
  SetLinePoints(*LineList[LineIndex], {start, end});
  end_ = end;
}

void EmissionRayCtrl::FillSegment(int index) {
  EmissionRay& segment = *LineList[index]->Owner().GetOrAddComponent<EmissionRay>();
  segment.TargetDamageType = TargetDamageType;
  segment.ReflexIndex = index;
  // Halves go to the even number: a Damage of 121 at a rate of 0.5 is 60.5 and becomes 60.
  segment.Damage = RoundHalfEven(DamageRate * static_cast<float>(Damage));
  segment.DamgeUpSpeed = DamageUpSpeed;
  segment.MaxDamage = MaxDamage;
  segment.creatorID = CreateID;
  segment.AttackType = AttackType;
  segment.DmgName = DmgName;
  segment.DamageFunc = DamageFunc;

  const Ref<PlayerActor> player = GameHelper::Player();
  if (!player || player->ID != CreateID) return;
  segment.Damage = static_cast<int>(GameHelper::GetReflexDampingDamage(static_cast<float>(segment.Damage), index));
}

void EmissionRayCtrl::ParkSegmentsFrom(int index) {
  for (; std::ssize(LineList) > index; LineList.pop_back()) {
    const Ref<LineRenderer> line = LineList.back();
    if (!line) continue;
    SetLineWidth(*line, RayOriginWidth);
    SetLinePoints(*line, {});
    EmissionRay& segment = *line->GetComponent<EmissionRay>();
    segment.temp = 0;
    segment.Damage = segment.MaxDamage = Damage;
    ObjectPool::Instance().RecycleObj(line->Owner());
  }
}

void EmissionRayCtrl::SendHits(std::span<const RaycastHit> hits, float maxDistance, Vector3 direction) {
  for (const RaycastHit& hit : hits) {
    // The loop relies on hits sorted by distance, as one that is too far ends it. A hit at exactly
    // maxDistance still counts, which lets in the thing that stopped the segment.
    if (hit.Distance > maxDistance) return;
    SendHit(hit, direction);
  }
}

// An earlier hit of this frame may have destroyed the object, or shut the beam.
void EmissionRayCtrl::SendHit(const RaycastHit& hit, Vector3 direction) {
  if (!hit.Collider || LifeSate == EmissionLifeSate::None) return;
  const Ref<SceneObject> object = hit.Owner();
  const ObjectType kind = GetTagType(object);
  if (ListCDTimerMap[LineIndex][object] > 0 || !Holds(TargetDamageType, kind)) return;
  const Ref<Actor> actor = object->GetComponentInParent<Actor>();
  // A part whose tag differs from that of its actor does not pass the hit on.
  if (actor && GetTagType(actor->Owner()) != kind) return;
  const Ref<IHit> above = object->GetComponentInParent<IHit>();
  const Ref<IHit> receiver = above ? above : object->GetComponentInChildren<IHit>();
  if (!receiver) return;

  // The wait is booked before OnHit, which may shut the beam and clear these maps; booked
  // afterwards, it would carry over into the next start. Each segment keeps its own, so an object
  // that lies across two segments is hit by both.
  ListCDTimerMap[LineIndex][object] += DamageCD();
  GameHelper::ShowSolidColor(object);
  receiver->OnHit(LineList[LineIndex]->Owner(), damageTags);
  if (actor) actor->OnHitReAction(direction.WithY(0).Normalized(), RepelForce);
}

void EmissionRayCtrl::BeginWarn() {
  // Without this, the timer of an earlier warning would cut the new one short: begun again after
  // 0.6 s of 1 s, it would vanish 0.4 s later.
  EndWarning();
  WarnInstance = ObjectPool::Instance().GetObj(WarningPrefab, FirePos)->GetComponent<LineRenderer>();
  DrawWarning();
  warningEnd_ = GameHelper::Wait(WarningContinueTime, {this, [this] { EndWarning(); }});
}

void EmissionRayCtrl::DrawWarning() {
  const Ray ray{FirePos->Position(), FirePos->Forward()};
  const auto wall = GameHelper::CheckCollider(ray.Origin, ray.Direction, MaxRayWidth * 0.5f, false, RaysAcross);
  SetLinePoints(*WarnInstance, {ray.Origin, wall ? OnLine(ray, wall->Point) : UnboundedEnd(ray.Origin, ray.Direction)});
  // A prefab that brings its own width keeps it.
  if (WarnInstance->StartWidth <= 0 && WarnInstance->EndWidth <= 0) SetLineWidth(*WarnInstance, WarningRayWidth);
}

void EmissionRayCtrl::EndWarning() {
  warningEnd_.Stop();
  if (WarnInstance) ObjectPool::Instance().RecycleObj(std::exchange(WarnInstance, nullptr)->Owner());
}

float EmissionRayCtrl::DamageCD() { return DamageCdCalculator().Value(); }

FloatCalculator& EmissionRayCtrl::DamageCdCalculator() { return DamageInterval(damageCd_, mDamageCD); }

float EmissionRayCtrl::LifeTime() {
  // Three hits at an interval of 0.1 s give 0.1 * 5 = 0.5 s. A count of zero gives a negative
  // time, so the beam fades from its first Keep frame, while infinity never lets Age leave Keep.
  return hitCount < 0 ? INFINITY : DamageCD() * static_cast<float>(2 * hitCount - 1);
}

void EmissionRayCtrl::SetDamage(int damage, int damageUpSpeed, int maxDamage, float) {
  Damage = damage;
  DamageUpSpeed = static_cast<float>(damageUpSpeed);
  MaxDamage = maxDamage;
  // Segments already drawn take the new values at once, and their damage starts to grow afresh.
  for (int index = 0; index < std::ssize(LineList); ++index) FillSegment(index);
}

void EmissionRayCtrl::AddConsecutive(int count) {
  // An endless beam stays endless, and a counted one keeps at least one hit: 3 with -5 added gives
  // 1.
  if (hitCount >= 0) hitCount = std::max(hitCount + count, 1);
}

float EmissionRayCtrl::AddRayWidthFactor(float factor) {
  // The amount is returned because the factor cannot undo itself: 0.1 with 0.5 becomes 0.15, but
  // -0.5 then gives 0.075. Taking the returned 0.05 away leads back to 0.1.
  const float added = MaxRayWidth * factor;
  MaxRayWidth += added;
  return added;
}

void EmissionRayCtrl::ChangeWidthRate(float rate) {
  WidthRate = std::max(0.f, WidthRate + rate);
  RayCurrentWidth *= WidthRate;
}

float EmissionRayCtrl::AddWidthUpSpeedFoctor(float factor) {
  const float added = WidthExtendSpeed * factor;
  WidthExtendSpeed += added;
  return added;
}

void EmissionRayCtrl::AddWidthUpSpeedValue(float value) {
  WidthExtendSpeed += value;
  // A negative speed would make the beam shrink during Keep.
  if (WidthExtendSpeed < 0) WidthExtendSpeed = 0.001f;
}

DESCRIBE(EmissionRayCtrl) {
  using R = EmissionRayCtrl;
  type.Inherits<FireBase>()
      .Implements<IRepelForce, IDamageAction>()
      .Fields<&R::LineRayPrefab, &R::FirePrefab, &R::HitPrefab, &R::WarningPrefab, &R::FirePos, &R::MaxRayWidth,
              &R::WidthExtendSpeed, &R::FadeOutSpeed, &R::Damage, &R::RayCheckWidth, &R::mDamageCD,
              &R::WarningContinueTime, &R::WarningRayWidth, &R::CD, &R::angle, &R::maxReflexCount, &R::canThrough,
              &R::hitCount, &R::damageTags, &R::RepelForce, &R::DmgName, &R::WidthAddRate, &R::WidthRate,
              &R::DamageUpSpeed, &R::RayHight, &R::TargetDamageType, &R::TargetIgnoreType, &R::DamageRate,
              &R::OnFireEnd, &R::OnFireStart>()
      .State<&R::rayhitCount, &R::LineList, &R::HitEffect, &R::FireInstance, &R::WarnInstance, &R::State, &R::LifeSate,
             &R::RayCurrentWidth, &R::RayOriginWidth, &R::LifeTimer, &R::CDTimer, &R::DamageCDTimer, &R::MaxDamage,
             &R::MapHitObjToDamageCDTimer, &R::ListCDTimerMap, &R::isInited, &R::CreateID, &R::AttackType,
             &R::LineIndex>()
      .Properties<&R::DamageCD, &R::DamageCdCalculator, &R::LifeTime, &R::fixAngle>()
      .Methods<&R::BeginWarn, &R::ChangeWidthRate, &R::AddWidthUpSpeedFoctor, &R::AddWidthUpSpeedValue,
               &R::CreatKeepEleLightning, &R::ExtendLine>();
}
