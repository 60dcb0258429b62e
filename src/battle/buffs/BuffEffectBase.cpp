/*
 * Runs the timed effects on the player. Init sets the times, AddEffect enters the effect in its
 * owner's list, starts the tick loop and applies the change, and expiry sends it to the pool,
 * which calls RemoveEffect. The loop stops when the effect is marked as removed or run_ has moved
 * on. An effect taken from the pool needs Init before AddEffect, as only Init clears the removed
 * mark.
 */
#include "battle/buffs/BuffEffectBase.h"

#include "battle/actors/PlayerActor.h"
#include "battle/buffs/BuffEffectPool.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace {

constexpr int TickMilliseconds = 100;

int64_t Milliseconds(float seconds) { return static_cast<int64_t>(seconds * 1000); }

}  // namespace

Ref<PlayerActor> BuffEffectBase::Player() { return GameHelper::Player(); }

// Raising run_ retires a loop that still sleeps from an earlier use; it would otherwise wake, find
// the mark cleared and count the time down twice.
void BuffEffectBase::Init(Shared<BuffEffectConfig> _effectconfigdata, Shared<Stack> _list_buffstack, float duration,
                          bool _isSingleStack) {
  buffEffectData = std::move(_effectconfigdata);
  stack_ = _list_buffstack;
  isSingleStack = _isSingleStack;
  isPermanent = duration <= 0;
  isFourceRemove = false;
  buff_origin_duration = Milliseconds(duration);
  buff_ticktime = 0;
  ResetDuration(true);
  ++run_;
}

void BuffEffectBase::AddEffect() {
  const Shared<BuffEffectBase> self = shared_from_this();
  if (const Shared<Stack> stack = list_buffstack()) stack->push_back(self);
  // The first tick may run inside Start. A duration of 0.0005 seconds becomes 0 milliseconds, so
  // the effect can be parked before Start returns, and applying it then would leave a change that
  // its removal has already passed by.
  const bool wasArmed = !isFourceRemove;
  RoutineHandle::Start(Tick(self, ++run_));
  const bool expiredAtOnce = wasArmed && isFourceRemove;
  if (!expiredAtOnce) OnAdd();
}

// Time is checked before it is counted down. An effect of 0.25 seconds has 250, 150 and 50 ms left
// at its first three ticks, then 0, and is parked at the fourth, about 0.3 seconds after the
// start. The parameter is a Shared, which keeps the effect alive while the loop sleeps.
Routine BuffEffectBase::Tick(Shared<BuffEffectBase> effect, int run) {
  while (effect->run_ == run && !effect->isFourceRemove) {
    if (!effect->isPermanent && effect->remaining_ < 1) effect->PushToPool();
    effect->buff_ticktime += TickMilliseconds;
    if (!effect->isPermanent) effect->SetRemainTime(effect->remaining_ - TickMilliseconds);
    effect->OnTick();
    co_await RealSeconds(TickMilliseconds / 1000.0f);
  }
}

void BuffEffectBase::RemoveEffect() {
  // The list may hold the last other reference, so this one keeps the object alive through the
  // erase.
  const Shared<BuffEffectBase> self = shared_from_this();
  OnRemove();
  isFourceRemove = true;
  if (const Shared<Stack> stack = list_buffstack()) std::erase(*stack, self);
}

void BuffEffectBase::PushToPool() { BuffEffectPool::Instance().QueuePool(shared_from_this()); }

// A negative number shortens it, and both times stop at 0: with 300 ms left, -0.5 leaves none and
// the next tick parks it. A permanent effect is not ended by this, as its loop ignores the time
// left.
void BuffEffectBase::ChangeDuration(float duration) {
  SetCurrentDuration(duration_ + Milliseconds(duration));
  SetRemainTime(remaining_ + Milliseconds(duration));
}

// For an effect of 2 seconds lengthened by 1, false refills it to 3 seconds, and true forgets the
// change and gives 2.
void BuffEffectBase::ResetDuration(bool isOrigin) {
  if (isOrigin) SetCurrentDuration(buff_origin_duration);
  remaining_ = duration_;
}

void BuffEffectBase::OnAdd() {
  if (const Ref<PlayerActor> player = Player()) Apply(*player);
}

// A single-stack effect keeps running on the time it has left.
void BuffEffectBase::OnFlush() {
  if (!isSingleStack) ResetDuration(true);
}

DESCRIBE(IBuffEffect) {
  using T = IBuffEffect;
  type.Methods<&T::OnAdd, &T::OnTick, &T::OnFlush, &T::OnRemove>();
}

DESCRIBE(BuffEffectConfig) {}

DESCRIBE(BuffEffectBase) {
  using T = BuffEffectBase;
  type.Implements<IBuffEffect>()
      .State<&T::ID, &T::buffEffectData, &T::isSingleStack, &T::isPermanent, &T::isFourceRemove,
             &T::buff_origin_duration, &T::buff_ticktime>()
      .Property<&T::buff_current_duration, &T::SetCurrentDuration>()
      .Property<&T::buff_remaintime, &T::SetRemainTime>()
      .Properties<&T::list_buffstack, &T::Player>()
      .Methods<&T::Init, &T::AddEffect, &T::RemoveEffect, &T::PushToPool, &T::ChangeDuration, &T::ResetDuration,
               &T::OnAdd, &T::OnTick, &T::OnFlush, &T::OnRemove>();
}
