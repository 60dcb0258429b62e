#include "tools/panels/UIDebugView.h"

#include "battle/objects/parts/Mark.h"
#include "engine/base/types/Describe.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/render/post/Volume.h"
#include "engine/render/renderers/Light.h"
#include "engine/scene/Scenes.h"
#include "tools/prototypes/canvases/MainCanvas.h"
#include "ui/screens/hub/UIMainCtrl.h"

using namespace engine;

namespace {

using ObjState = UIDebugView::ObjState;

template <class T>
Ref<SceneObject> FirstWith() {
  const Ref<T> found = Scenes::FindFirst<T>(Inactive::Include);
  return found ? &found->Owner() : nullptr;
}

ObjState RecordOf(Ref<SceneObject> object) { return {object, object && object->ActiveSelf()}; }

template <class T>
void ToggleAll(std::vector<ObjState>& records) {
  if (records.empty()) {
    for (const Ref<T>& found : Scenes::FindAll<T>()) records.push_back({found->Owner(), true});
  }
  for (ObjState& record : records) record.Toggle();
}

}  // namespace

void UIDebugView::ObjState::Toggle() {
  active = !active;
  if (target) target->SetActive(active);
}

void UIDebugView::OnStart() {
  mainc = FirstWith<UIMainCtrl>();
  mains = FirstWith<Prototype::MainViewObj>();
}

void UIDebugView::Open() {
  mainCanvas = RecordOf(mainc);
  mainScene = RecordOf(mains);
  chapterView = RecordOf(chapv);
}

void UIDebugView::HideAll() {
  HideMainCanvas();
  HideMainScene();
  HideChapterView();
}

void UIDebugView::HidePlayer() {
  if (player) return player->Toggle();
  for (const Ref<Mark>& mark : Scenes::FindAll<Mark>()) {
    if (mark->type != MarkType::MainScenePlayer) continue;
    player = {mark->Owner(), true};
    player->Toggle();
  }
}

void UIDebugView::HideAllLight() { ToggleAll<Light>(lights); }
void UIDebugView::HideAllAfterEffect() { ToggleAll<Volume>(affterEffect); }
void UIDebugView::HideAllParticles() { ToggleAll<ParticleSystem>(particles); }

DESCRIBE(UIDebugView) {
  using T = UIDebugView;
  type.Inherits<Component>()
      .Fields<&T::chapv>()
      .State<&T::mainc, &T::mains>()
      .Methods<&T::Open, &T::HideMainCanvas, &T::HideMainScene, &T::HideChapterView, &T::HideAll, &T::HidePlayer,
               &T::HideAllLight, &T::HideAllAfterEffect, &T::HideAllParticles>();
}
