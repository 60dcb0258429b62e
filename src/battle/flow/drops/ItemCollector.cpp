#include "battle/flow/drops/ItemCollector.h"

#include "battle/flow/drops/HoleComponent.h"
#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr float GatherDelay = 0.3f;
constexpr float RiseHeight = 2, RiseTime = 0.3f;
constexpr float EffectTime = 1;
// A taken drop stays hidden for a moment, so that the listeners of its event can still read it.
constexpr float Afterlife = 0.001f;

}  // namespace

void ItemCollector::OnWake() {
  held_.Listen<RoomClearEvent>([this](const RoomClearEvent&) { GatherSoon(true); });
  held_.Listen<CollectDropItem>([this](const CollectDropItem&) { GatherSoon(false); });
}

void ItemCollector::OnTriggerEnter(Collider& other) {
  if (ExtensionMethods::GetTagType(other.Owner()) == ObjectType::ItemObj) Collect(other);
}

void ItemCollector::Collect(Ref<Collider> collider) {
  const auto item = collider->GetComponent<ItemObject>();
  if (!item || item->Type == DropItemType::UnCollectable) return;
  Attract(*item);
  collider->SetEnabled(false);
}

void ItemCollector::GatherSoon(bool withTimedPickups) {
  GameHelper::Wait(GatherDelay, {this, [=, this] { Gather(withTimedPickups); }});
}

void ItemCollector::Gather(bool withTimedPickups) {
  for (const Ref<ItemObject>& item : Scenes::FindAll<ItemObject>()) {
    if (!withTimedPickups && item->GetComponent<HoleItem>()) continue;
    const auto draw = [this, item] {
      Attract(*item);
      if (const auto collider = item->GetComponent<Collider>()) collider->SetEnabled(false);
    };
    Tweens::LocalMoveY(item->GetTransform(), RiseHeight, RiseTime).SetEase(Ease::OutSine).OnComplete({this, draw});
  }
}

void ItemCollector::Attract(ItemObject& item) {
  item.Target = Owner();
  item.bFollow = true;
  ItemObjects.push_back(item);
}

void ItemCollector::OnFrame() {
  std::erase(ItemObjects, nullptr);
  for (const Ref<ItemObject>& item : std::vector(ItemObjects)) {
    if (item && HasArrived(*item)) Take(*item);
  }
}

bool ItemCollector::HasArrived(const ItemObject& item) const {
  return item.IsDoneAnimation && !item.bGet &&
         Distance(item.GetTransform().Position().XZ(), GetTransform().Position().XZ()) < GetDistance;
}

void ItemCollector::Take(ItemObject& item) {
  if (GetVFX) {
    const Ref<SceneObject> effect = Instantiate(GetVFX, GetTransform());
    effect->GetTransform().SetLocalPosition(Vector3::Zero);
    effect->Destroy(EffectTime);
  }
  const Ref<ItemObject> taken = item;
  std::erase(ItemObjects, taken);
  Guard([&] { ItemGetAction(taken); });
  EventManager::QueueEvent(PlayerGetItemObjectEvent(taken));
  Log::Info("(拾荒者)拾取一个掉落物:{0}", taken.InstanceId());
  taken->Owner().SetActive(false);
  taken->bGet = true;
  taken->Owner().Destroy(Afterlife);
}

void ItemCollector::ItemGetAction(Ref<ItemObject> item) {
  if (item->Type != DropItemType::Collectable_Useable) return;
  if (const auto usable = item->GetComponentInChildren<InsideItem>()) usable->Use();
}

void ItemCollector::UseAll() {
  for (const Ref<ItemObject>& item : Scenes::FindAll<ItemObject>()) Guard([&] { ItemGetAction(item); });
}

DESCRIBE(ItemCollector) {
  using T = ItemCollector;
  type.Inherits<Component>()
      .Fields<&T::GetVFX, &T::GetDistance>()
      .State<&T::ItemObjects>()
      .Methods<&T::Collect, &T::ItemGetAction>();
}
