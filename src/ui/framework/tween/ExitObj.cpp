#include "ui/framework/tween/ExitObj.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/controls/Button.h"
#include "ui/framework/tween/UIDotweenConfig.h"
#include "ui/framework/tween/UIDotweenEditor.h"

using namespace engine;

namespace {
float HeightOf(const Component& panel) { return RectTransform::Of(panel)->GetRect().Height; }
}  // namespace

void CloseGuard::Begin() {
  seenSince_ = Sight::Now();
  Lock(true);
}

// What has opened since may have waited behind it, though not behind a mere note.
void CloseGuard::OnDisable() {
  Lock(false);
  for (const Ref<CloseGuard>& other : Scenes::FindAll<CloseGuard>()) {
    if (other.Get() == this || other->seenSince_ < seenSince_) continue;
    if (HeightOf(*this) > HeightOf(*other) / 2) other->Begin();
  }
}

void CloseGuard::OnFrame() {
  if (isLocked_ && Sight::Now() - seenSince_ >= Seconds) Lock(false);
}

void CloseGuard::Lock(bool lock) {
  const Ref<Button> button = GetComponent<Button>();
  if (button && std::exchange(isLocked_, lock) != lock) lock ? button->Lock() : button->Unlock();
}

namespace ExtensionMethods {

void ExitObj(Ref<SceneObject> obj, Callback<> pExitEndCall) {
  if (UIDotweenConfig::AreLoaded()) {
    const Ref<UIDotweenManager> manager = obj->GetComponent<UIDotweenManager>();
    if (manager && obj->HasTag(ExitManagerTag)) return manager->Exit(std::move(pExitEndCall));
    const Ref<UIDotweenEditor> editor = UIDotweenEditor::Of(*obj, UIDotweenType::Exit);
    if (editor && obj->HasTag(ExitCollectorTag)) return editor->Exit(std::move(pExitEndCall));
  }
  obj->SetActive(false);
  pExitEndCall();
}

Ref<Button> PanelButton(SceneObject& panel) {
  Ref<Button> button = panel.GetComponent<Button>();
  if (!button) {
    button = panel.AddComponent<Button>();
    button->SetTints({Color::White, Color::White, Color::White, Color::White, Color::White});
  }
  panel.GetOrAddComponent<CloseGuard>();
  return button;
}

void OpenObjClickedClose(Ref<SceneObject> obj, Callback<> afterOpenAction, Callback<> closeClickedAction) {
  obj->SetActive(true);
  Guard(afterOpenAction);  // what cannot be filled can still be closed
  const Ref<Button> button = PanelButton(*obj);
  button->OnClick.Clear();
  button->OnClick.Add([=] {
    closeClickedAction();
    if (button) button->OnClick.Clear();
    if (obj) ExitObj(obj);
  });
}

DESCRIBE_NAMESPACE(ExtensionMethods) {
  type.Extensions<&ExitObj>().Defaults({nullptr});
  type.Extensions<&OpenObjClickedClose>().Defaults({nullptr, nullptr});
}

}  // namespace ExtensionMethods

DESCRIBE(CloseGuard) { type.Inherits<Component>().Fields<&CloseGuard::Seconds>(); }
