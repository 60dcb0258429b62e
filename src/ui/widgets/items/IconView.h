#pragma once
#include "engine/tween/Tween.h"
#include "ui/framework/screen/HudView.h"

// An icon that can be chosen; in the whole program at most one is.
class IconView : public HudView {
 public:
  static inline engine::Ref<IconView> CurSelectIcon;

  engine::Ref<engine::Image> Icon, LvIcon;
  engine::Ref<engine::SceneObject> SelectIcon, EquipingIcon;
  engine::Ref<engine::Button> Button;
  bool bCloned = false;  // then it destroys itself when it is disabled
  bool bSelected = false;
  engine::Tween Blink;

  // A click turns the selection over, and the action hears the new one.
  void AddBtListener(engine::Callback<bool> action);
  void SetSelect();
  // Leaves none selected, also when this one was not.
  void SetDeSelect();
  void SetInteractable() { SetInUse(false); }
  void SetDeInteractable() { SetInUse(true); }
  void SetIcon(engine::Ref<engine::Sprite> icon, engine::Ref<engine::Sprite> lvIcon);
  engine::Ref<IconView> Clone();
  // StopBlink reaches the tween only when the caller keeps it in Blink.
  engine::Tween PlayBlink();
  void StopBlink() { Blink.Kill(); }

 protected:
  void OnDisable() override;

 private:
  void SetInUse(bool inUse);

  DESCRIBED(IconView)
};

// Holds a sprite: a blank one when it was given none.
class IconSprite : public engine::Component {
 public:
  engine::Ref<engine::Sprite> Icon;

 protected:
  void OnWake() override;

  DESCRIBED(IconSprite)
};
