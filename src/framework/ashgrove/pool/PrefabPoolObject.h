#pragma once
#include "engine/scene/Component.h"

namespace Ashgrove::Common {

class PrefabPool;

inline namespace Internal {

// A component on a pooled object's root that wants to know its pool, and when it is handed out and taken back.
class IPrefabPoolObject {
 public:
  virtual ~IPrefabPoolObject() = default;

  virtual engine::Ref<PrefabPool> NativePoolBase() const = 0;
  virtual void SetNativePoolBase(engine::Ref<PrefabPool> pool) = 0;
  virtual void Despawn() = 0;
  // After the object was activated, and after it was deactivated.
  virtual void OnSpawn() = 0;
  virtual void OnDespawn() = 0;

  DESCRIBED(IPrefabPoolObject)
};

class PrefabPoolObjectBase : public engine::Component, public IPrefabPoolObject {
 public:
  engine::Ref<PrefabPool> NativePoolBase() const override { return pool_; }
  void SetNativePoolBase(engine::Ref<PrefabPool> pool) override { pool_ = pool; }
  // Hands the object back, if it has a pool.
  void Despawn() override;
  void OnSpawn() override {}
  void OnDespawn() override {}

 protected:
  PrefabPoolObjectBase() = default;

 private:
  engine::Ref<PrefabPool> pool_;

  DESCRIBED(PrefabPoolObjectBase)
};

}  // namespace Internal
}  // namespace Ashgrove::Common
