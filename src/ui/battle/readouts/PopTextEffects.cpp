#include "ui/battle/readouts/PopTextEffects.h"

#include "battle/actors/PlayerActor.h"
#include "battle/actors/gauges/PopupStateSystem.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/canvas/Canvas.h"
#include "framework/game/pool/ObjectPool.h"
#include "ui/battle/readouts/PopTextParts.h"
#include "ui/battle/readouts/PopupTextSystem.h"

using namespace engine;

namespace {

constexpr int CutOrder = 2, NewestOrder = 3;

bool IsPlayer(const Ref<Actor>& actor) { return static_cast<bool>(actor.As<PlayerActor>()); }

void SetOrder(const PopTextAniFont& pop, int order) {
  pop.GetComponentInChildren<Canvas>(Inactive::Include)->SortingOrder = order;
}

}  // namespace

void PopTextEffectBase::SetUp(Vector3 offset, Ref<SceneObject> numberObj, Shared<PopupConfig> config) {
  Offset = offset;
  NumberObj = numberObj;
  Config = std::move(config);
}

Ref<Transform> PopTextEffectBase::Root() {
  if (!root_) root_ = PopupStateSystem::FindRoot();
  return root_;
}

PopTextFontDefault& PopTextEffectBase::FontOf(SceneObject& pop, int number) const {
  PopTextFontDefault& font = *pop.GetOrAddComponent<PopTextFontDefault>();
  font.Init(p_NumberFontType, NumberObj, number);
  return font;
}

void PopTextEffectBase::InitAniFontType(int number, Ref<Actor> actor) {
  const Vector3 position = actor->GetTransform().Position();
  CutLastPop(actor);
  SceneObject& object = *ObjectPool::Instance().GetObj(p_PopTextPrefab, Root());
  const Ref<PopTextAniFont> pop = object.GetOrAddComponent<PopTextAniFont>();
  MapActorToLastobj.Set(actor, pop);
  pop->OnGone = [this, actor] { MapActorToLastobj.Remove(actor); };
  SetOrder(*pop, NewestOrder);
  FontOf(object, number).DoPopFont();
  pop->Init(Offset, position, Config);
  pop->DoPopTextAni();
}

void PopTextEffectBase::CutLastPop(Ref<Actor> actor) {
  const Ref<PopTextAniFont> last = MapActorToLastobj.ValueOr(actor);
  if (!last) return;
  last->OnGone = nullptr;
  if (last->IsStage()) last->OutStage();
  SetOrder(*last, CutOrder);
}

void PopTextEffectBase::ForgetPops() {
  for (const auto& [actor, pop] : MapActorToLastobj) {
    if (pop) pop->OnGone = nullptr;
  }
  MapActorToLastobj.Clear();
}

void PopTextEffectAlieDamage::ListenerHandler(const ShieldDamageEvent& event) {
  if (event.DamageValue >= 1 && IsPlayer(event.Actor)) InitAniFontType(event.DamageValue, event.Actor);
}

void PopTextEffectAlieShieldDamage::ListenerHandler(const ShieldDamageEvent& event) {
  if (event.ShieldValue >= 1 && IsPlayer(event.Actor)) InitAniFontType(event.ShieldValue, event.Actor);
}

void PopTextEffectAlieShieldDamage::InitAniFontType(int number, Ref<Actor> actor) {
  SceneObject& object = *Instantiate(p_PopTextPrefab, Root());
  FontOf(object, number).DoPopImageFont(StaticDataUtils::Instance()->NumberFontData->GetPopSprite("吸收"));
  PopTextAniFont& pop = *object.GetOrAddComponent<PopTextAniFont>();
  pop.Init(Offset, actor->GetTransform().Position(), nullptr);
  pop.DoPopImageTextAni();
}

void PopTextEffectEnemyDamage::ListenerHandler(const ShieldDamageEvent& event) {
  if (event.DamageType == DamgeType::Default && event.DamageValue > 0 && !IsPlayer(event.Actor))
    InitAniFontType(event.DamageValue, event.Actor);
}

void PopTextEffectCritDamage::ListenerHandler(const ShieldDamageEvent& event) {
  if (event.DamageType == DamgeType::Crit && !IsPlayer(event.Actor)) InitAniFontType(event.DamageValue, event.Actor);
}

void PopTextEffectPlayerCure::ListenerHandler(const ActorHpChangeOriginEvent& event) {
  if (event.curHp > event.lastHp) InitAniFontType(CeilToInt(event.curHp - event.lastHp), event.Actor);
}

DESCRIBE(PopTextEffectBase) {
  using E = PopTextEffectBase;
  type.State<&E::p_PopTextPrefab, &E::p_NumberFontType, &E::Offset, &E::NumberObj, &E::Config>()
      .Properties<&E::Root>()
      .Methods<&E::SetUp, &E::RegistHandle, &E::RemoveRegistHandle, &E::InitAniFontType>();
}
