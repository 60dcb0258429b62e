#pragma once
#include "engine/ui/pointer/PointerEvent.h"
#include "ui/framework/controls/AudioControls.h"
#include "ui/framework/screen/Wired.h"

class UIBattleCtrl;

// Tells of the drags of the slider beside it. Each Add replaces the callback that was set before.
class SliderEvent : public engine::Component, public engine::IDragHandler {
 public:
  engine::Callback<> EndDragCallBack, StartDragCallBack, DragCallBack;

  void AddStartDragListener(engine::Callback<> callback) { StartDragCallBack = std::move(callback); }
  void AddDragListener(engine::Callback<> callback) { DragCallBack = std::move(callback); }
  void AddEndDragListener(engine::Callback<> callback) { EndDragCallBack = std::move(callback); }
  void RemoveAllListener() { EndDragCallBack = StartDragCallBack = DragCallBack = nullptr; }

  void OnBeginDrag(const engine::PointerEvent&) override { StartDragCallBack(); }
  void OnDrag(const engine::PointerEvent&) override { DragCallBack(); }
  void OnEndDrag(const engine::PointerEvent&) override { EndDragCallBack(); }

 protected:
  void OnDestroy() override { RemoveAllListener(); }

  DESCRIBED(SliderEvent)
};

// The pause page's settings. A second after the sounds' slider is let go, a sound tells how loud they are now.
class BattleSettingsDlg : public AudioControls {
 public:
  engine::Ref<engine::Button> btnPlaySettings;
  engine::Ref<engine::Button> btnCameraSettings;  // the canvas wires it
  engine::Ref<engine::SceneObject> dlgPlaySettings;

  void PlayFeedBackSE();

 protected:
  void OnStart() override;

 private:
  void OpenPlaySettings();
  engine::Routine Preview();

  engine::RoutineHandle preview_;

  DESCRIBED(BattleSettingsDlg)
};

// How the player dashes, and on which side the skill's button is. The canvas follows at once.
class BattlePlaySettingsDlg : public Wired<> {
 public:
  engine::Ref<engine::Slider> sliderRush;
  engine::Ref<engine::Label> textRushRatio;
  engine::Ref<engine::Toggle> toggleRushBtnOn, toggleRushBtnOff, toggleSkillIconLeft, toggleSkillIconRight;
  engine::Ref<UIBattleCtrl> battleCtrl;
  engine::Ref<engine::Label> textLeft, textRight;

  // Shows the stored settings. Whoever opens the dialog calls it.
  void UpdateData();
  // 0 is on the right.
  void SetSkillIconPos(int iPos);

 protected:
  void OnStart() override;

 private:
  void WireRushButton(const engine::Ref<engine::Toggle>& toggle, bool shown);
  void WireSide(const engine::Ref<engine::Toggle>& toggle, engine::Ref<engine::Label> label, int side);
  void ShowSensitivity();

  DESCRIBED(BattlePlaySettingsDlg)
};
