/*
 * Places a chapter's model, marks it as current or selected, plays its unlocking and turns a press
 * and release into a chapter click. Place creates the model, Init gives it its chapter, and Set
 * then prepares the label and effects, in that order. Later changes arrive as events: a chapter
 * selection moves the marks, while the click and close events set and clear the flag that blocks
 * input on every node at once.
 */
#include "ui/screens/map/ChapterNode.h"

#include "data/config/GameBaseData.h"
#include "data/config/StaticDataUtils.h"
#include "engine/animation/animator/Animator.h"
#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/render/renderers/Renderer.h"
#include "engine/scene/Instantiate.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/chapters/ChapterSystem.h"
#include "ui/screens/map/ChapterLabels.h"
#include "ui/screens/map/DragableObj.h"

using namespace engine;

namespace {

constexpr float EffectHeight = 0.1f;
constexpr float UnlockEffectTime = 3.5f;

const EffectConfig& Effects() { return *StaticDataUtils::Instance()->EffectConfigData; }
const GameBaseData& Models() { return *StaticDataUtils::Instance()->GameBaseData; }

}  // namespace

Ref<ChapterNode> ChapterNode::Place(int chapterId, int newUnlockChapterId, Ref<Transform> anchor) {
  // The newly unlocked chapter still gets the plain model, because ShowUnlock brings in the lit
  // one later.
  const bool isLit = ChapterSystem::Instance().IsChapterUnLocked(chapterId) && chapterId != newUnlockChapterId;
  const Object model =
      isLit ? Models().GetChapterNodeData(chapterId).unlockModelEffect : Models().GetChapterNode(chapterId);
  return Instantiate(model, anchor)->GetOrAddComponent<ChapterNode>();
}

void ChapterNode::OnWake() {
  m_Animator = GetComponent<Animator>();
  held_.Listen<ChapterWinCloseEvent>([this](const auto&) { isChapterWinActived = false; });
  // The event's chapter isn't compared with this one, so a click on one node blocks the others
  // too.
  held_.Listen<ChapterNodeClickedEvent>([this](const auto&) { isChapterWinActived = true; });
  held_.Listen<UIUpdateEvent>([this](const UIUpdateEvent& event) {
    if (event.type != UIEventType::iChapterSelected) return;
    // An id below 1 means that the current chapter may have changed; a positive id is the chapter
    // to mark as selected.
    event.intParam1 < 1 ? SetCurrent() : SetSelect(event.intParam1);
  });
}

// The label isn't stored: on the fixed map, the map itself fills it.
void ChapterNode::Init(int chapterId, int idx, Shared<ChapterResData> data, Ref<ChapterNodeInfo>) {
  ChapterId = chapterId;
  Idx = idx;
  Data = std::move(data);
  const Ref<BoxCollider> box = Owner().GetOrAddComponent<BoxCollider>();
  box->SetSize(Vector3::One);
  box->SetCenter(Vector3::Zero);
}

void ChapterNode::Init(int chapterId, int idx, Shared<ChapterResData> data, Ref<ChapterNodeInfoNew> info) {
  // The typed empty reference picks the other overload; a bare null would fit both.
  Init(chapterId, idx, std::move(data), Ref<ChapterNodeInfo>());
  Infonew = info;
  // Registered last, when the id, index and label are already in place.
  if (const Ref<DragableObj> map = DragableObj::Instance()) map->Register(this);
}

bool ChapterNode::IsUnLock() const { return ChapterSystem::Instance().IsChapterUnLocked(ChapterId); }

void ChapterNode::Set() {
  SetBaseInfo();
  InitUnlockEffect();
  if (IsUnLock()) SetCurrent();
}

void ChapterNode::SetBaseInfo() {
  if (Infonew) Infonew->Set(ChapterId, Idx);
}

// Made ahead of time and kept inactive, because ShowUnlock uses it without a check.
void ChapterNode::InitUnlockEffect() {
  chapterUnlockEffect = Beside(Effects().chapterUnlockEffect, EffectHeight);
  chapterUnlockEffect->SetActive(false);
}

void ChapterNode::SetCurrent() {
  Mark(nodeCurrentFx, ChapterId == ChapterSystem::Instance().currentChapterIdMain(), Effects().chapterNodeCurrentEffect,
       Effects().chapterNodeCurrentEffect_Hard);
}

void ChapterNode::SetSelect(int chapterId) {
  Mark(nodeSelectedFx, ChapterId == chapterId, Effects().chapterNodeSelectedEffect,
       Effects().chapterNodeSelectedEffect_Hard);
}

// Creates the effect the first time it has to be shown and reuses it afterwards, so a node that is
// never marked makes none. The effect is the caller's member, passed by reference, which is how a
// const method can fill it.
void ChapterNode::Mark(Object& effect, bool shown, Object normal, Object hard) const {
  if (shown && !effect) effect = Beside(Data->difficulty == ChapterMaps::Normal ? normal : hard, EffectHeight);
  if (effect) effect->SetActive(shown);
  // Started again at each showing, after SetActive has turned the object on.
  if (shown) ExtensionMethods::StartAllEffect(effect);
}

void ChapterNode::ShowUnlock() {
  chapterUnlockEffect->SetActive(true);
  ExtensionMethods::StartAllEffect(chapterUnlockEffect);
  // A repeated unlocking replaces the lit model instead of stacking a second one.
  if (chapterUnlockModelEffect) chapterUnlockModelEffect->Destroy();
  chapterUnlockModelEffect = Beside(Models().GetChapterNodeData(ChapterId).unlockModelEffect, 0);
  GameHelper::Wait(UnlockEffectTime, {this, [this] { chapterUnlockEffect->SetActive(false); }});
}

// The copy is a sibling of the node, so the node's own movement or scaling doesn't carry it along.
// It also has to be removed through the anchor, as ChapterScrollUnit does when it clears an
// anchor's children.
Ref<SceneObject> ChapterNode::Beside(Object prefab, float height) const {
  const Object copy = Instantiate(prefab, GetTransform().Parent());
  copy->GetTransform().SetLocalPosition({0, height, 0});
  return copy;
}

void ChapterNode::Trigger(std::string_view name) {
  // A model without an Animator just skips the zoom.
  if (m_Animator) m_Animator->SetTrigger(name);
}

void ChapterNode::OnMouseDown() {
  if (IsUnLock() && !isChapterWinActived) SwitchToZoomIn();
  if (Input::TouchCount() > 0 && !Input::IsPointerOverUi()) mousePos = Input::Touches().back().Position;
}

void ChapterNode::OnMouseUp() {
  if (isChapterWinActived) return;
  // Zooms out before the drag test, so a node that was pressed and then dragged doesn't stay
  // enlarged.
  if (IsUnLock()) SwitchToZoomOut();
  // Any difference from the pressed position counts as a drag. Without touches, as with a mouse,
  // it is never one.
  const bool wasDrag = Input::TouchCount() > 0 && Input::Touches().back().Position != mousePos;
  if (wasDrag || Input::IsPointerOverUi()) return;
  Log::Info("章节ID{0}节点 选中！", ChapterId);
  if (IsUnLock()) EventManager::QueueEvent(ChapterNodeClickedEvent(ChapterId));
}

void ChapterMaps::Paint(SceneObject& object, Ref<Material> material) {
  // Inactive renderers are included because ResetAlllines paints lines that may still be switched
  // off.
  for (const Ref<Renderer>& renderer : object.GetComponentsInChildren<Renderer>(Inactive::Include))
    std::ranges::fill(renderer->SharedMaterials, material);
}

DESCRIBE(ChapterNode) {
  using T = ChapterNode;
  type.Inherits<Component>()
      .State<&T::ChapterId, &T::Idx, &T::Data, &T::Infonew>()
      .Properties<&T::IsUnLock>()
      .Methods<Overload<void(int, int, Shared<ChapterResData>, Ref<ChapterNodeInfo>)>(&T::Init),
               Overload<void(int, int, Shared<ChapterResData>, Ref<ChapterNodeInfoNew>)>(&T::Init), &T::Set,
               &T::SetBaseInfo, &T::InitUnlockEffect, &T::SetCurrent, &T::SetSelect, &T::ShowUnlock, &T::SwitchToZoomIn,
               &T::SwitchToZoomOut>();
}
