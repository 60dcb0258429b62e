#include "ui/framework/screen/HudBase.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/canvas/Canvas.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/screen/ControlLock.h"
#include "ui/framework/screen/HudHelper.h"

using namespace engine;

namespace {

constexpr int FirstSortingOrder = 100;
constexpr float LoadingEndTime = 0.5f;

}  // namespace

void HudBase::OnWake() {
  Canvas = engine::Canvas::Of(*this);
  HudView = GetComponent<::HudView>();
  if (!Canvas) return Log::Error("The screen \"{0}\" stands on no canvas", Owner().Path());
  HudHelper::SetTextBaseOverflowMode(Canvas);
  if (NeedCameraReset && HudHelper::PutOnInterfaceCamera(Canvas))
    Canvas->SortingOrder = HudQueueIndex + FirstSortingOrder;
}

void HudBase::OnEnable() { Enter(On<&HudBase::AddListeners>(this)); }

void HudBase::OnDisable() {
  entry_.OnComplete(nullptr).Complete();
  StopListening();
}

void HudBase::StopListening() {
  wired_.Release();
  RemoveListeners();
}

void HudBase::Enter(Callback<> complete) {
  if (!Widgets::IsSet(Root)) return complete();
  entry_ = HudHelper::FadeIn(Root, std::move(complete));
}

void HudBase::Shift(Ref<SceneObject> obj, Transition way, Callback<> complete) { way(obj, std::move(complete)); }

void HudBase::Shift(Ref<SceneObject> outobj, Ref<SceneObject> inobj, Callback<> complete) {
  if (!outobj) return ShiftNoFadeOut(outobj, inobj, std::move(complete));
  auto swap = [=, lock = BeginShift()]() mutable { Swap(outobj, inobj, std::move(lock), complete); };
  fadeOut_ = HudHelper::FadeOut(outobj, std::move(swap));
}

void HudBase::ShiftNoFadeOut(Ref<SceneObject> outobj, Ref<SceneObject> inobj, Callback<> complete) {
  Swap(outobj, inobj, BeginShift(), std::move(complete));
}

// The lock travels in the fades' notices, so the controls are free again also when a fade is killed or loses its page.
std::shared_ptr<ControlLock> HudBase::BeginShift() {
  // An earlier switch must not bring up its page after this one has taken it away.
  fadeOut_.Complete();
  std::shared_ptr<ControlLock> lock = lock_.lock();
  if (!lock) lock_ = lock = std::make_shared<ControlLock>();
  if (Canvas) lock->Add(Canvas->Owner());
  return lock;
}

void HudBase::Swap(Ref<SceneObject> outobj, Ref<SceneObject> inobj, std::shared_ptr<ControlLock> lock,
                   Callback<> complete) {
  auto finish = [lock = std::move(lock), complete]() mutable {
    lock.reset();
    complete();
  };
  if (outobj) outobj->SetActive(false);
  if (!inobj) return finish();
  inobj->SetActive(true);
  HudHelper::FadeIn(inobj, std::move(finish));
}

void HudBase::ExitTo(const std::string& sceneName) {
  const auto load = [sceneName] {
    AsyncSceneLoader::Instance()->AsyncLoadCallBack(sceneName, nullptr, true, LoadingEndTime);
  };
  if (!Widgets::IsSet(Root)) return load();
  HudHelper::FadeOut(Root, load);
}

DESCRIBE(HudBase) {
  using H = HudBase;
  using Object = Ref<SceneObject>;
  type.Inherits<Component>()
      .Fields<&H::Root, &H::NeedCameraReset, &H::HudQueueIndex>()
      .State<&H::Canvas, &H::HudView>()
      .Properties<&H::IsShifting>()
      .Methods<&H::InitState, &H::AddListeners, &H::RemoveListeners, &H::Enter, &H::ShiftNoFadeOut, &H::ExitTo>()
      .Method<Overload<void(Object, Object, Callback<>)>(&H::Shift)>("Shift");
}
