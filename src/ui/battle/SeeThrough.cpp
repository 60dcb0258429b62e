#include "ui/battle/SeeThrough.h"

#include "battle/actors/PlayerActor.h"
#include "battle/flow/queries/BattleQueries.h"
#include "engine/base/types/Describe.h"
#include "engine/render/cameras/Camera.h"
#include "engine/ui/ScreenPoints.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"

using namespace engine;

namespace {

constexpr float MechaHeight = 4.9f, MechaReach = 0.8f;  // with its bar and number

}  // namespace

void SeeThrough::OnWake() { group_ = Owner().GetOrAddComponent<CanvasGroup>(); }

void SeeThrough::OnFrame() {
  const float wanted = WantedAlpha(), step = Time::Delta() / FadeTime;
  if (group_->Alpha() != wanted) group_->SetAlpha(Clamp(wanted, group_->Alpha() - step, group_->Alpha() + step));
}

float SeeThrough::WantedAlpha() const {
  if (GivesWayTo && GivesWayTo->ActiveInHierarchy()) return 0;
  return CoversMecha() ? LeastAlpha : 1;
}

bool SeeThrough::CoversMecha() const {
  const Ref<PlayerActor> player = GameHelper::Player();
  const Ref<Camera> eye = Camera::Main();
  if (!player || !eye) return false;
  const Vector3 feet = player->GetTransform().Position(), side = Vector3::Right * MechaReach;
  const Vector2 low = ScreenPoints::FromWorld(feet - side, eye);
  const Vector2 high = ScreenPoints::FromWorld(feet + side + Vector3::Up * MechaHeight, eye);
  const auto [lowerLeft, upperLeft, upperRight, lowerRight] = GetRectTransform().WorldCorners();
  const Ref<Camera> camera = Canvas::Of(*this)->EventCamera();
  const Vector2 from = ScreenPoints::FromWorld(lowerLeft, camera), to = ScreenPoints::FromWorld(upperRight, camera);
  return low.x < to.x && high.x > from.x && low.y < to.y && high.y > from.y;
}

DESCRIBE(SeeThrough) {
  using S = SeeThrough;
  type.Inherits<RectComponent>().Fields<&S::LeastAlpha, &S::FadeTime, &S::GivesWayTo>();
}
