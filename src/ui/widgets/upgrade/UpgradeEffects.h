#pragma once
#include "framework/core/Holder.h"

namespace engine {
class CanvasGroup;
class Label;
class LineLayout;
}  // namespace engine
struct UIUpdateEvent;

// A label that tells a combat effectiveness and its gain, and fades.
class PropUpEffect : public engine::Component {
 public:
  engine::Ref<engine::Label> textCE, textDeltaCE;
  engine::Ref<engine::LineLayout> laytoutGroup;
  engine::Ref<engine::CanvasGroup> canvasGroup;
  float delta = 0.5f;  // alpha a second
  float alpha = 1;
  float time = 0;

  // A copy of the template under the node, in place of those before it. It goes when it has faded.
  static void Show(engine::Ref<engine::SceneObject> prefab, engine::Ref<engine::SceneObject> node, float CE,
                   float deltaCE);
  void UpdateData(float CE, float deltaCE);

 protected:
  void OnEnable() override;
  void OnFrame() override;

  DESCRIBED(PropUpEffect)
};

// In the showcase: plays an effect whenever a slot or a weapon's star was upgraded.
class LevelUpEffectActor : public Holder<> {
 public:
  engine::Ref<engine::SceneObject> effect, effectBreak;

 protected:
  void OnStart() override;

 private:
  void UIUpdateEventHandler(const UIUpdateEvent& e);

  DESCRIBED(LevelUpEffectActor)
};
