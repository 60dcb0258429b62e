/*
 * Hands a pooled object's owner back to the pool its component has stored, and describes the
 * interface and its base class to the type system.
 */
#include "framework/ashgrove/pool/PrefabPoolObject.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/pool/PrefabPool.h"

namespace Ashgrove::Common {

void PrefabPoolObjectBase::Despawn() {
  if (const engine::Ref<PrefabPool> pool = NativePoolBase()) pool->Despawn(Owner());
}

DESCRIBE(IPrefabPoolObject) {
  using I = IPrefabPoolObject;
  type.Property<&I::NativePoolBase, &I::SetNativePoolBase>().Methods<&I::Despawn, &I::OnSpawn, &I::OnDespawn>();
}

DESCRIBE(PrefabPoolObjectBase) { type.Inherits<Component>().Implements<IPrefabPoolObject>(); }

}  // namespace Ashgrove::Common
