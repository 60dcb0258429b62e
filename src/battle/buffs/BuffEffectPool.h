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
  void ResetPool() { parked_.clear(); }

 private:
  std::vector<engine::Shared<BuffEffectBase>> parked_;

  DESCRIBED(BuffEffectPool)
};
