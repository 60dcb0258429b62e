#include "battle/actors/gauges/PopupStateSystem.h"

#include "battle/actors/Actor.h"
#include "battle/actors/ActorOperations.h"
#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleActorMgr.h"
#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/components/AutoDestroyComponent.h"
#include "framework/game/config/AnimCurveObject.h"
#include "framework/game/config/NumberFontData.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace {

constexpr std::string_view RootName = "Root_PopTextSystem";

constexpr float ReadingTime = 1.5f;
constexpr float RightmostShare = 0.7f;  // of the screen's width, for an actor with its pop on the right

// The first time in this record.
bool IsNew(const std::string& stateName) {
  const std::string mark = "SeenState_" + stateName;
  if (PlayerPrefsMgr::GetInt(mark) != 0) return false;
  PlayerPrefsMgr::SetInt(mark, 1);
  return true;
}

SceneObject& RowOf(const SceneObject& pop) {
  return pop.GetComponentInChildren<LayoutGroup>(Inactive::Include)->Owner();
}

void Leave(Ref<SceneObject> pop, float delay) {
  const PopupStateSystem& style = *BattleUtils::ActorMgr->PopManager;
  Transform& place = pop->GetTransform();
  Sequence::Create()
      .AppendInterval(delay)
      .Append(Eased(Tweens::Scale(place, 0.0f, style.Duration), style.CurveScale))
      .Append(Eased(Tweens::Fade(RowOf(*pop).GetOrAddComponent<CanvasGroup>(), 0, style.Duration), style.CurveFade))
      .SetTarget(place)
      .OnComplete([pop] { pop->Destroy(); });
}

}  // namespace

void PopupStateSystem::OnWake() { held_.Listen(On<&PopupStateSystem::ActorPopHandle>(this)); }

Ref<Transform> PopupStateSystem::FindRoot() {
  const Ref<SceneObject> present = Scenes::Find(RootName);
  return (present ? present : SceneObject::Create(RootName))->GetTransform();
}

Ref<Transform> PopupStateSystem::Root() {
  if (!root_) root_ = FindRoot();
  return root_;
}

void PopupStateSystem::ActorPopHandle(const ActorAddStateEvent& event) { AddPop(event.Actor, event.StateName); }

void PopupStateSystem::AddPop(Ref<Actor> actor, const std::string& stateName) {
  if (!actor) return;
  const Ref<PopViewComponent> queue = actor->Owner().GetOrAddComponent<PopViewComponent>();
  queue->Init(RootPrefab, PopPrefab, Root(), mPopCD, p_Offset, size);
  queue->AddPop(stateName);
}

Ref<Actor> PopViewComponent::GetActor() const { return GetComponentInParent<Actor>(Inactive::Include); }

void PopViewComponent::Init(Ref<SceneObject> canvasPrefab, Ref<SceneObject> imagePrefab, Ref<Transform> root,
                            float popTime, Vector3 offset, float size) {
  CanvasPrefab = canvasPrefab;
  ImagePrefab = imagePrefab;
  Root = root;
  PopTime = popTime;
  Offset = offset;
  Size = size;
}

void PopViewComponent::AddPop(const std::string& stateName) {
  waiting_.push_back(stateName);
  if (!Poping) Pop();
}

void PopViewComponent::Pop() {
  Poping = !waiting_.empty();
  if (!Poping) return;
  const std::string stateName = std::move(waiting_.front());
  waiting_.pop_front();
  SetPop(stateName);
  const RoutineHandle next = GameHelper::Wait(PopTime, On<&PopViewComponent::Pop>(this));
  if (const Ref<Actor> actor = GetActor()) actor->AddWait(next);
}

void PopViewComponent::SetPop(const std::string& stateName) {
  const ActorBuffType state = ExtensionMethods::StateNamed(stateName);
  std::erase_if(shown_, [](const Shown& shown) { return !shown.Pop; });
  if (state != ActorBuffType::Null && std::ranges::count(shown_, state, &Shown::State) > 0) return;
  const Ref<Sprite> sprite = StaticDataUtils::Instance()->NumberFontData->GetPopSprite(stateName);
  const Ref<SceneObject> pop = Instantiate(CanvasPrefab, Root);
  Image& picture = *Instantiate(ImagePrefab, RowOf(*pop).GetTransform())->GetComponent<Image>();
  picture.GetTransform().SetLocalScale(Vector3::One * Size);
  picture.SetSprite(sprite);
  picture.SetNativeSize();
  const Ref<Label> name = picture.GetComponentInChildren<Label>(Inactive::Include);
  if (name && !named_.Pop && IsNew(stateName)) {
    named_ = {state, pop->GetTransform()};
    name->SetText(stateName);
    name->Owner().SetActive(true);
  }
  TakeAlong();
  shown_.push_back({state, pop->GetTransform()});
  PopAnim(pop, Beside());
}

void PopViewComponent::PopAnim(Ref<SceneObject> pop, Vector3 start) {
  const PopupStateSystem& style = *BattleUtils::ActorMgr->PopManager;
  Transform& place = pop->GetTransform();
  place.SetPosition(start);
  place.SetLocalScale(Vector3::One);
  pop->SetActive(true);
  pop->AddComponent<AutoDestroyComponent>();

  Eased(Tweens::PunchScale(place, Vector3::One, style.Duration), style.CurveScale);
  rise_ = Eased(Tweens::MoveBy(place, Vector3::Up * style.Hight, style.MoveDuration), style.CurveMove);
  Leave(pop, style.MoveDuration + (pop->GetComponentInChildren<Label>() ? ReadingTime : 0));
}

void PopViewComponent::OnLateFrame() {
  TakeAlong();
  EndReading();
}

// On the actor's other side where the screen ends beside it.
Vector3 PopViewComponent::Beside() const {
  const Vector3 actor = GetTransform().Position();
  const Ref<Camera> camera = Camera::Main();
  const bool isAtTheEdge = camera && camera->WorldToViewportPoint(actor).x > RightmostShare;
  return actor + Vector3{isAtTheEdge ? -Offset.x : Offset.x, Offset.y, Offset.z};
}

void PopViewComponent::TakeAlong() {
  const Vector3 last = std::exchange(place_, GetTransform().Position());
  for (const Shown& shown : shown_) {
    if (shown.Pop) shown.Pop->SetPosition(shown.Pop->Position() + place_ - last);
  }
}

void PopViewComponent::EndReading() {
  const Ref<Actor> actor = GetActor();
  if (!named_.Pop || named_.State == ActorBuffType::Null || rise_ || !actor || actor->HasBuff(named_.State)) return;
  const Ref<Transform> pop = std::exchange(named_, {}).Pop;
  Tweens::Kill(pop);
  Leave(pop->Owner(), 0);
}

DESCRIBE(PopupStateSystem) {
  using T = PopupStateSystem;
  type.Inherits<Component>()
      .Fields<&T::RootPrefab, &T::PopPrefab, &T::p_Offset, &T::size, &T::mPopCD, &T::CurveFade, &T::CurveScale,
              &T::CurveMove, &T::Duration, &T::MoveDuration, &T::Hight>()
      .Properties<&T::Root>()
      .Methods<&T::AddPop, &T::ActorPopHandle>();
}

DESCRIBE(PopViewComponent) {
  using T = PopViewComponent;
  type.Inherits<Component>()
      .State<&T::CanvasPrefab, &T::ImagePrefab, &T::Root, &T::PopTime, &T::Offset, &T::Size, &T::Poping>()
      .Property<&T::GetActor>("Actor")
      .Methods<&T::Init, &T::AddPop, &T::Pop, &T::SetPop, &T::PopAnim>();
}
