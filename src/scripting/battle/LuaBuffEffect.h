#pragma once
#include "battle/buffs/BuffEffectBase.h"
#include "framework/core/Singleton.h"

namespace Morrowgate::Lua::LuaFrameWork::Wrap {

// A timed effect whose deeds are a script's. It counts its time in steps of 100 ms of game time, and parks itself when
// it ends. It is always held by a Shared.
class LuaBuffEffectBase : public engine::Polymorphic,
                          public IBuffEffect,
                          public std::enable_shared_from_this<LuaBuffEffectBase> {
 public:
  using Method = engine::Callback<const engine::Value&>;  // is given Self

  int ID = 0;  // these two are the script's
  bool isSingleStack = false;
  bool isPermanent = false;
  bool isFourceRemove = false;  // the loop ends on it, without any notice
  // These and the two after are milliseconds.
  float buff_origin_duration = 0, buff_ticktime = 0;
  float buff_current_duration() const { return duration_; }
  void SetCurrentDuration(float time) { duration_ = std::max(time, 0.0f); }
  float buff_remaintime() const { return remaining_; }
  void SetRemainTime(float time) { remaining_ = std::max(time, 0.0f); }
  float TickTime = 1;  // seconds between two ticks; the first comes at once
  int TickActionCount = 0;
  bool IsInit = false;
  engine::Value Self;
  engine::Signal<const engine::Value&> OnAddEvent, OnRemoveEvent, OnTickEvent, OnFlushEvent, RemoveListEvent;

  ~LuaBuffEffectBase() override;

  // Replaces the listeners of the five events.
  void InitOnce(Method onAdd, Method onRemove, Method onTick, Method onFlush, Method removeList, engine::Value self);
  void Init(bool singleStack, bool fourceRemove, bool permanent, float originDuration, float currentDuration,
            float remainTime, float tickedTime, float tickInterval);
  void AddEffect();
  void RemoveEffect();
  void PushToPool();
  // Both take seconds, and count whole milliseconds.
  void ChangeDuration(float duration);
  void AddDuration(float duration);
  void ResetDuration(bool isOrigin);
  // A loop in place of the one that is running, and one step of it.
  void StartRunTick();
  void OnTickRun();

  void OnAdd() override { OnAddEvent(Self); }
  void OnTick() override { OnTickEvent(Self); }
  void OnFlush() override { OnFlushEvent(Self); }
  void OnRemove() override { OnRemoveEvent(Self); }
  virtual void RemoveList() { RemoveListEvent(Self); }

 private:
  static engine::Routine Loop(engine::Shared<LuaBuffEffectBase> effect, int run);
  void OnQuit() { isFourceRemove = true; }

  float duration_ = 0, remaining_ = 0;
  int run_ = 0;  // the loop of an earlier use may still be asleep

  DESCRIBED(LuaBuffEffectBase)
};

// Ended effects wait here until a script takes one, or empties it.
class LuaBuffEffectPool : public Singleton<LuaBuffEffectPool> {
 public:
  engine::Dictionary<int, engine::Shared<LuaBuffEffectBase>> BEPool;
  int poolIndex = 0;  // the next key

  // One that is parked already is not listed twice.
  void QueuePool(engine::Shared<LuaBuffEffectBase> data);
  // A parked effect of that class, or none.
  template <class T = LuaBuffEffectBase>
  engine::Shared<T> InstanieFromPool() {
    for (const auto& [key, parked] : BEPool) {
      if (const engine::Shared<T> effect = std::dynamic_pointer_cast<T>(parked)) {
        BEPool.Remove(int{key});
        return effect;
      }
    }
    return nullptr;
  }
  void ResetPool() { BEPool.Clear(); }

  DESCRIBED(LuaBuffEffectPool)
};

}  // namespace Morrowgate::Lua::LuaFrameWork::Wrap

using Morrowgate::Lua::LuaFrameWork::Wrap::LuaBuffEffectBase;
using Morrowgate::Lua::LuaFrameWork::Wrap::LuaBuffEffectPool;
