/*
 * Drives six view settings of the CameraLineCtrl on the same object between a near and a far
 * configuration. Leaving the LevelLoadEnd state applies zoom1 at once through Init, and a level
 * start in a large room blends to zoom2 through Change. Both end in Blend, and both first kill the
 * tween filed under this component, so that two never write the same fields.
 */
#include "battle/flow/camera/CameraZoom.h"

#include "battle/flow/BattleUtils.h"
#include "battle/flow/PTBattleMgr.h"
#include "battle/flow/camera/CameraLineCtrl.h"
#include "battle/flow/rooms/PTRoomCtrl.h"
#include "engine/base/types/Describe.h"
#include "engine/tween/Tweens.h"
#include "framework/core/events/battle/ControlEvents.h"
#include "framework/core/events/battle/FlowEvents.h"

using namespace engine;

namespace {

// Blend and Change both go through this table, so a new setting takes effect only once it has a
// pair here.
constexpr std::pair<float CameraZoomConfig::*, float CameraLineCtrl::*> Settings[] = {
    {&CameraZoomConfig::CameraFOV, &CameraLineCtrl::CameraFOV},
    {&CameraZoomConfig::CameraRx, &CameraLineCtrl::CameraRx},
    {&CameraZoomConfig::BeforeOffse, &CameraLineCtrl::BeforeOffse},
    {&CameraZoomConfig::AfterOffse, &CameraLineCtrl::AfterOffse},
    {&CameraZoomConfig::LeftOffse, &CameraLineCtrl::LeftOffse},
    {&CameraZoomConfig::RightOffse, &CameraLineCtrl::RightOffse},
};

void Blend(CameraLineCtrl& line, const CameraZoomConfig& from, const CameraZoomConfig& to, float share) {
  for (const auto& [setting, field] : Settings) line.*field = std::lerp(from.*setting, to.*setting, share);
  // Called after all the fields are written, so that the line never works with a half-blended set.
  line.UpdateConfig();
}

}  // namespace

Ref<CameraLineCtrl> CameraZoom::LineCtrl() const { return GetComponent<CameraLineCtrl>(); }

void CameraZoom::OnStart() {
  held_.Listen(On<&CameraZoom::OnLevelStart>(this));
  held_.Listen(On<&CameraZoom::OnBattleStateChange>(this));
  // With zoom1.CameraRx at 42.55 a rotation of 45 is kept as 2.45, which Tilted adds to near and
  // far alike. It shows from the next Init or Change on.
  held_.Listen<UpdateCameraEvent>([this](const UpdateCameraEvent& event) { tilt_ = event.rotation - zoom1.CameraRx; });
}

CameraZoomConfig CameraZoom::Tilted(CameraZoomConfig config) const {
  config.CameraRx += tilt_;
  return config;
}

void CameraZoom::Init(const CameraZoomConfig& config) {
  Tweens::Kill(this);
  // With the same configuration at both ends the share makes no difference.
  Blend(*LineCtrl(), config, config, 1);
}

void CameraZoom::Change(const CameraZoomConfig& config) {
  CameraZoomConfig from;
  // Starts from what the line holds now and not from zoom1, so a blend that interrupts another
  // goes on without a jump.
  for (const auto& [setting, field] : Settings) from.*setting = *LineCtrl().*field;
  Tweens::Kill(this);
  Tweens::Between(
      0, 1, Time, [this, from, config](float share) { Blend(*LineCtrl(), from, config, share); }, this);
}

void CameraZoom::OnLevelStart(const FSMLevelStartEvent&) {
  const Ref<PTRoomCtrl> room = BattleUtils::BattleMgr->CurRoomCtrl;
  // Both sizes must be reached. With Length and Width left at 0 any room counts as large.
  if (room && room->roomLength >= Length && room->roomWidth >= Width) Change(Tilted(zoom2));
}

void CameraZoom::OnBattleStateChange(const FSMBattleStateChangeEvent& event) {
  if (event.lastState == FSMBattleState::LevelLoadEnd) Init(Tilted(zoom1));
}

DESCRIBE(CameraZoomConfig) {
  using T = CameraZoomConfig;
  type.Fields<&T::CameraFOV, &T::CameraRx, &T::BeforeOffse, &T::AfterOffse, &T::LeftOffse, &T::RightOffse>();
}

DESCRIBE(CameraZoom) {
  using T = CameraZoom;
  type.Inherits<Component>()
      .Fields<&T::Length, &T::Width, &T::Time, &T::zoom1, &T::zoom2>()
      .Properties<&T::LineCtrl>()
      .Methods<&T::Init, &T::Change>();
}
