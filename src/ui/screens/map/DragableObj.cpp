#include "ui/screens/map/DragableObj.h"

#include "engine/base/types/Describe.h"
#include "engine/input/Input.h"
#include "framework/core/events/ScreenEvents.h"
#include "framework/game/extensions/Transforms.h"
#include "ui/screens/map/ChapterLabels.h"
#include "ui/screens/map/ChapterNode.h"

using namespace engine;

namespace {
Ref<DragableObj> latestHandle;
}

Ref<DragableObj> DragableObj::Instance() {
  if (!latestHandle) Log::Error("[DragableObj]  Instance Not Found!");
  return latestHandle;
}

void DragableObj::OnWake() {
  latestHandle = this;
  held_.Listen<ChapterNodeClickedEvent>([this](const auto&) { isInter = false; });
  held_.Listen<ChapterNodeDragIgnoreEvent>([this](const auto&) { isInter = false; });
  held_.Listen<ChapterWinCloseEvent>([this](const auto&) { isInter = true; });
}

void DragableObj::Register(Ref<ChapterNode> node) {
  const size_t index = std::ranges::find(detectObjs, node) - detectObjs.begin();
  if (index == detectObjs.size()) detectObjs.push_back(node);
  detectObjFlags.resize(detectObjs.size());
  detectObjFlags[index] = false;
}

void DragableObj::OnFixedStep() {
  if (isInter) {
    if (Input::TouchCount() != 1) return;
    if (Input::GetTouch(0).Phase == TouchPhase::Moved) Follow(Input::PointerPosition() - lastPos);
  }
  lastPos = Input::PointerPosition();
}

// Not every frame has a fixed step, and a drag must not count from where the last one ended.
void DragableObj::OnFrame() {
  if (Input::ButtonWentDown()) lastPos = Input::PointerPosition();
}

void DragableObj::Follow(Vector2 pixels) {
  const Vector3 way{axis == DragAxis::ZAxis ? 0 : pixels.x, 0, axis == DragAxis::XAxis ? 0 : pixels.y};
  GetTransform().Translate(way * dragSpeed * Time::Delta(), Space::World);
  ResetRange();
  CheckPos();
}

void DragableObj::ResetRange() { ExtensionMethods::ResetRange(GetTransform(), min, max); }

void DragableObj::CheckPos() {
  const Vector3 near = ShowLineDown->GetTransform().Position(), far = ShowLineUp->GetTransform().Position();
  for (size_t i = 0; i < std::min(detectObjs.size(), detectObjFlags.size()); ++i) {
    const Ref<ChapterNode> node = detectObjs[i];
    if (!node) continue;
    const bool inBand = ExtensionMethods::CheckInBound(node->GetTransform(), near, far);
    if (inBand != detectObjFlags[i]) inBand ? node->Infonew->Show() : node->Infonew->Hide();
    detectObjFlags[i] = inBand;
  }
}

DESCRIBE(DragableObj) {
  using T = DragableObj;
  type.Inherits<Component>()
      .Fields<&T::axis, &T::dragSpeed, &T::ShowLineDown, &T::ShowLineUp>()
      .State<&T::min, &T::max, &T::isInter, &T::detectObjs>()
      .Properties<&T::Instance>()
      .Methods<&T::ResetRange, &T::CheckPos>();
}
