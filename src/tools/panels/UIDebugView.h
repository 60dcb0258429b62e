#pragma once
#include "engine/scene/Component.h"

// Switches parts of the home scene off and on again, to look behind the menu or to learn what they cost. It goes by its
// own records, whatever others have switched meanwhile.
class UIDebugView : public engine::Component {
 public:
  struct ObjState {
    engine::Ref<engine::SceneObject> target;
    bool active = false;

    void Toggle();
  };

  engine::Ref<engine::SceneObject> chapv;         // the chapter view
  engine::Ref<engine::SceneObject> mainc, mains;  // the menu's canvas and the 3D world, found at the start

  // Records those three afresh. Until then their switches do nothing.
  void Open();
  void HideMainCanvas() { mainCanvas.Toggle(); }
  void HideMainScene() { mainScene.Toggle(); }
  void HideChapterView() { chapterView.Toggle(); }
  void HideAll();
  // Of several avatars, only the last comes back.
  void HidePlayer();
  // Each takes the objects that are active at its first call, and never others.
  void HideAllLight();
  void HideAllAfterEffect();
  void HideAllParticles();

 protected:
  void OnStart() override;

 private:
  ObjState mainCanvas, mainScene, chapterView;
  std::optional<ObjState> player;
  std::vector<ObjState> lights, affterEffect, particles;

  DESCRIBED(UIDebugView)
};
