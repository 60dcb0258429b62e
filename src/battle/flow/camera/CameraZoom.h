#pragma once
#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

class CameraLineCtrl;
struct FSMBattleStateChangeEvent;
struct FSMLevelStartEvent;

// The fields of these names of a CameraLineCtrl.
struct CameraZoomConfig {
  float CameraFOV = 47.3f;
  float CameraRx = 42.55f;
  float BeforeOffse = 0, AfterOffse = 0, LeftOffse = 0, RightOffse = 0;

  DESCRIBED(CameraZoomConfig)
};

// Widens the view of the CameraLineCtrl beside it when a large room begins, and narrows it again for the next load.
class CameraZoom : public Holder<> {
 public:
  float Length = 0, Width = 0;    // a room is large from this size on
  float Time = 1;                 // seconds that the widening takes
  CameraZoomConfig zoom1, zoom2;  // near and far

  engine::Ref<CameraLineCtrl> LineCtrl() const;
  // At once, and gradually.
  void Init(const CameraZoomConfig& config);
  void Change(const CameraZoomConfig& config);

 protected:
  void OnStart() override;

 private:
  void OnLevelStart(const FSMLevelStartEvent& event);
  void OnBattleStateChange(const FSMBattleStateChangeEvent& event);
  CameraZoomConfig Tilted(CameraZoomConfig config) const;

  float tilt_ = 0;  // the pitch that the player has set, from the near setting's

  DESCRIBED(CameraZoom)
};
