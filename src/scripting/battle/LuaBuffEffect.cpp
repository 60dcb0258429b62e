#include "scripting/battle/LuaBuffEffect.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;

namespace {

constexpr float StepMilliseconds = 100;

float WholeMilliseconds(float seconds) { return std::trunc(seconds * 1000); }

void Replace(Signal<const Value&>& event, LuaBuffEffectBase::Method listener) {
  event.Clear();
  event.Add(std::move(listener));
}

}  // namespace

LuaBuffEffectBase::~LuaBuffEffectBase() { Application::Quitting().Remove(On<&LuaBuffEffectBase::OnQuit>(this)); }

void LuaBuffEffectBase::InitOnce(Method onAdd, Method onRemove, Method onTick, Method onFlush, Method removeList,
                                 Value self) {
  Replace(OnAddEvent, onAdd);
  Replace(OnRemoveEvent, onRemove);
  Replace(OnTickEvent, onTick);
  Replace(OnFlushEvent, onFlush);
  Replace(RemoveListEvent, removeList);
  Self = std::move(self);
  Application::Quitting().Add(On<&LuaBuffEffectBase::OnQuit>(this));
}

void LuaBuffEffectBase::Init(bool singleStack, bool fourceRemove, bool permanent, float originDuration,
                             float currentDuration, float remainTime, float tickedTime, float tickInterval) {
  if (isFourceRemove) ++run_;  // so that the loop that it ended does not go on
  isSingleStack = singleStack;
  isFourceRemove = fourceRemove;
  isPermanent = permanent;
  buff_origin_duration = originDuration;
  SetCurrentDuration(currentDuration);
  SetRemainTime(remainTime);
  buff_ticktime = tickedTime;
  TickTime = tickInterval;
  TickActionCount = 0;
  IsInit = true;
}

void LuaBuffEffectBase::AddEffect() {
  OnAdd();
  StartRunTick();
}

void LuaBuffEffectBase::RemoveEffect() {
  // A slip in a script must not leave the effect running.
  Guard([this] { OnRemove(); });
  Guard([this] { RemoveList(); });
  isFourceRemove = true;
  PushToPool();
}

void LuaBuffEffectBase::PushToPool() { LuaBuffEffectPool::Instance().QueuePool(shared_from_this()); }

void LuaBuffEffectBase::ChangeDuration(float duration) {
  SetCurrentDuration(WholeMilliseconds(duration));
  SetRemainTime(duration_);
}

void LuaBuffEffectBase::AddDuration(float duration) {
  SetCurrentDuration(duration_ + WholeMilliseconds(duration));
  SetRemainTime(remaining_ + WholeMilliseconds(duration));
}

void LuaBuffEffectBase::ResetDuration(bool isOrigin) {
  if (isOrigin) SetCurrentDuration(buff_origin_duration);
  SetRemainTime(duration_);
}

void LuaBuffEffectBase::StartRunTick() {
  Log::Info("buff输入时间{0}", buff_origin_duration);
  RoutineHandle::Start(Loop(shared_from_this(), ++run_));
}

Routine LuaBuffEffectBase::Loop(Shared<LuaBuffEffectBase> effect, int run) {
  while (effect->run_ == run && !effect->isFourceRemove) {
    effect->OnTickRun();
    co_await Seconds(StepMilliseconds / 1000);
  }
}

void LuaBuffEffectBase::OnTickRun() {
  if (remaining_ <= 0 && !isPermanent) return RemoveEffect();
  buff_ticktime += StepMilliseconds;
  if (!isPermanent) SetRemainTime(remaining_ - StepMilliseconds);
  if (buff_ticktime <= TickTime * 1000 * static_cast<float>(TickActionCount)) return;
  ++TickActionCount;
  Guard([this] { OnTick(); });
}

void LuaBuffEffectPool::QueuePool(Shared<LuaBuffEffectBase> data) {
  const auto isIt = [&](const auto& entry) { return entry.second == data; };
  if (data && std::none_of(BEPool.begin(), BEPool.end(), isIt)) BEPool.Add(poolIndex++, std::move(data));
}

DESCRIBE(LuaBuffEffectBase) {
  using T = LuaBuffEffectBase;
  type.Implements<IBuffEffect>()
      .State<&T::ID, &T::isSingleStack, &T::isPermanent, &T::isFourceRemove, &T::buff_origin_duration,
             &T::buff_ticktime, &T::TickTime, &T::TickActionCount, &T::IsInit, &T::Self, &T::OnAddEvent,
             &T::OnRemoveEvent, &T::OnTickEvent, &T::OnFlushEvent, &T::RemoveListEvent>()
      .Property<&T::buff_current_duration, &T::SetCurrentDuration>()
      .Property<&T::buff_remaintime, &T::SetRemainTime>()
      .Properties<&GameHelper::Player>()
      .Methods<&T::InitOnce, &T::Init, &T::AddEffect, &T::RemoveEffect, &T::PushToPool, &T::ChangeDuration,
               &T::AddDuration, &T::ResetDuration, &T::StartRunTick, &T::OnTickRun, &T::RemoveList>();
}

DESCRIBE(LuaBuffEffectPool) {
  using T = LuaBuffEffectPool;
  type.State<&T::BEPool, &T::poolIndex>().Methods<&T::QueuePool, &T::ResetPool>().Method<&T::InstanieFromPool<>>(
      "InstanieFromPool");
}
