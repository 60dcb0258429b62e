#include "ui/framework/overlay/EventPermeate.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;

namespace {

bool IsUnderPointer(Ref<SceneObject> object, const PointerEvent& event) {
  return std::ranges::count(PointerRaycaster::HitsAt(event.Position), object, &PointerHit::Target) > 0;
}

}  // namespace

void EventPermeate::Pass(PointerEventKind kind, const PointerEvent& event) {
  if (target != &Owner() && IsUnderPointer(target, event)) PointerEvents::Send(target, kind, event);
}

void EventExecute::SetObjName(const std::string& name) {
  isMask = name.empty() || name == maskName || name == emptymaskName;
  objName = isMask ? maskName : name;
}

void EventExecute::OnPointerClick(const PointerEvent& event) {
  if (!needExcute) return;
  if (!uiCanvasTrs) uiCanvasTrs = GameHelper::GetUISystem()->m_uiCanvas->GetTransform();
  const Ref<Transform> found = uiCanvasTrs->Find(objName);
  if (!found) return Log::Error("错误! 找不到物体: {0}", objName);
  const Ref<SceneObject> target = found->Owner();
  if (!IsUnderPointer(target, event)) return;
  // The script may set up its next step.
  const bool passes = !isMask && target != &Owner();
  func();
  if (passes && target) PointerEvents::Send(target, PointerEventKind::Click, event);
}

DESCRIBE(EventPermeate) { type.Inherits<Component>().Fields<&EventPermeate::target>(); }

DESCRIBE(EventExecute) {
  using E = EventExecute;
  type.Inherits<Component>()
      .Fields<&E::objName, &E::maskName, &E::emptymaskName, &E::needExcute, &E::uiCanvasTrs, &E::isMask>()
      .State<&E::func>()
      .Methods<&E::SetObjName>();
}

namespace GameHelper {

void SetExcuteObj(Ref<SceneObject> obj, const std::string& ObjName, Callback<> func, bool needExcute) {
  if (!obj) return Log::Error("错误！设置遮罩物体为空");
  const Ref<EventExecute> mask = obj->GetComponent<EventExecute>();
  if (!mask) return;
  mask->needExcute = needExcute;
  mask->SetObjName(ObjName);
  mask->func = std::move(func);
}

DESCRIBE_NAMESPACE(GameHelper) { type.Methods<&SetExcuteObj>(); }

}  // namespace GameHelper
