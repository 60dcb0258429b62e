#pragma once
#include "engine/base/Nullable.h"
#include "framework/core/Singleton.h"

class BuffEffectBase;

// Removed effects wait here to be used again. Each battle begins with it empty.
class BuffEffectPool : public Singleton<BuffEffectPool> {
 public:
  // Removes the effect, and parks it.
  void QueuePool(engine::Shared<BuffEffectBase> effect);
  // The one of that class that has waited longest, or none. It needs an Init before it is added.
  engine::Shared<BuffEffectBase> Take(const engine::TypeInfo& kind);
  template <class T>
  engine::Shared<T> InstanieFromPool() {
    return std::static_pointer_cast<T>(Take(T::StaticType()));
  }
  // Adds a parked effect of that class, or else a new one.
  template <class T>
  engine::Shared<T> Add(engine::Shared<typename T::Settings> settings, engine::Shared<typename T::Stack> stack,
                        float duration = 0, bool isSingleStack = false) {
    engine::Shared<T> effect = InstanieFromPool<T>();
    effect.Ensure().Init(std::move(settings), std::move(stack), duration, isSingleStack);
    effect->AddEffect();
    return effect;
  }
  void ResetPool() { parked_.clear(); }

 private:
  std::vector<engine::Shared<BuffEffectBase>> parked_;

  DESCRIBED(BuffEffectPool)
};
