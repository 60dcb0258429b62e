#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/behavior/BehaviorTree.h"
#include "engine/tween/TransformTweens.h"
#include "engine/tween/Tweens.h"
#include "framework/game/effects/EffectQueue.h"
#include "framework/game/effects/EffectSystem.h"
#include "framework/game/pool/ObjectPool.h"
#include "framework/game/time/CoroutineSystem.h"
#include "scripting/battle/LuaBattleHelper.h"

using namespace engine;
using H = LuaBattleHelper;

namespace {

constexpr float EffectQueueHeight = 0.6f;

template <class T>
T TreeVariable(Ref<SceneObject> target, const std::string& name) {
  const Ref<BehaviorTree> tree = target->GetComponent<BehaviorTree>();
  return tree ? tree->Get<T>(name) : T();
}

void PlayQueue(Ref<SceneObject> effect, float time) {
  effect->GetComponent<EffectQueue>()->Init(time, [effect] { ObjectPool::Instance().RecycleObj(effect); });
}

}  // namespace

std::string H::GetBehaviorTreeString(Object target, const std::string& name) const {
  return TreeVariable<std::string>(target, name);
}
bool H::GetBehaviorTreeBool(Object target, const std::string& name) const { return TreeVariable<bool>(target, name); }
float H::GetBehaviorTreeFloat(Object target, const std::string& name) const {
  return TreeVariable<float>(target, name);
}
void H::SetBehaviorTreeFloat(Object target, const std::string& name, float value) const {
  GameHelper::SetBehaviorTreeProp(target, name, value);
}

H::Object H::EffectSysPlayFromPrefab(Object prefab, Place parent, float lifeTime, bool bStayAttach) const {
  return EffectSystem::Instance().PlayFromPrefab(prefab, parent, lifeTime, bStayAttach);
}
H::Object H::EffectSysPlayFromInstance(Object instance, float lifeTime, bool bStayAttach) const {
  return EffectSystem::Instance().PlayFromInstance(instance, lifeTime, bStayAttach);
}
void H::EffectSysRycleInstance(Object ins) const { EffectSystem::Instance().RecycleInstance(ins); }

void H::PlayEffectQueueFromPrefab(Object prefab, Vector3 pos, float size, float lifeTime) const {
  const Object effect = ObjectPool::Instance().GetObj(prefab, nullptr);
  effect->GetTransform().SetPosition(pos.WithY(EffectQueueHeight));
  effect->GetTransform().SetLocalScale(Vector3::One * size);
  PlayQueue(effect, lifeTime);
}

H::Object H::PlayerEffectQueueFromPrefab(Object prefab, float time, Place parent) const {
  const Object effect = ObjectPool::Instance().GetObj(prefab, parent);
  PlayQueue(effect, time);
  return effect;
}

H::Object H::ObjectPoolGetObj(Object prefab, Place parent, bool worldPositionStays) const {
  return ObjectPool::Instance().GetObj(prefab, parent, worldPositionStays);
}
H::Object H::ObjectPoolGetObjByName(const std::string& name) const { return ObjectPool::Instance().GetObj(name); }
H::Object H::ObjectPoolGetObjByName(Object prefab) const { return ObjectPool::Instance().GetObj(prefab); }
void H::ObjectPoolRecycleObj(Object obj, bool worldPositionStays) const {
  ObjectPool::Instance().RecycleObj(obj, worldPositionStays);
}
void H::ObjectPoolRecycleAllChild(Object parent) const { ObjectPool::Instance().RecycleAllChildren(parent); }
void H::ObjectPoolClear() const { ObjectPool::Instance().Clear(); }

void H::CoroutineSysKill(RoutineHandle routine) const { CoroutineSystem::Instance()->Kill(routine); }

H::Object H::CreatObject(const std::string& name) const { return SceneObject::Create(name); }
void H::SetTargetPos(Place transform, Vector3 pos, float height) const { transform->SetPosition(pos.WithY(height)); }
void H::Rotate(Place transform, float x, float y, float z) const { transform->Rotate(Vector3{x, y, z}); }

Tween H::TweenFloatTo(float start, float to, float duration, Callback<float> setter) const {
  return Tweens::Between(start, to, duration, setter);
}

Tween H::DOLocalScaleXZ(Object ins, float value, float duration) const {
  return Tweens::Scale(ins->GetTransform(), {value, ins->GetTransform().LocalScale().y, value}, duration);
}

void H::DescribeScene(TypeBuilder<H>& type) {
  type.Methods<&H::GetBehaviorTreeString, &H::GetBehaviorTreeBool, &H::GetBehaviorTreeFloat, &H::SetBehaviorTreeFloat,
               &H::EffectSysPlayFromPrefab, &H::EffectSysPlayFromInstance, &H::EffectSysRycleInstance,
               &H::PlayEffectQueueFromPrefab, &H::PlayerEffectQueueFromPrefab, &H::ObjectPoolGetObj,
               &H::ObjectPoolRecycleObj, &H::ObjectPoolRecycleAllChild, &H::ObjectPoolClear, &H::CoroutineSysKill,
               &H::CreatObject, &H::SetPos, &H::SetTargetPos, &H::Rotate, &H::TweenFloatTo, &H::DOLocalScaleXZ>()
      .Method<Overload<Object(const std::string&) const>(&H::ObjectPoolGetObjByName)>("ObjectPoolGetObjByName")
      .Method<Overload<Object(Object) const>(&H::ObjectPoolGetObjByName)>("ObjectPoolGetObjByName");
}
