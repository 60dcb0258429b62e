// The components of the trial scene "kit".
#include "engine/base/types/Describe.h"
#include "engine/effects/LineRenderer.h"
#include "engine/input/InputFeed.h"
#include "engine/scene/Application.h"
#include "engine/ui/text/Label.h"
#include "framework/ashgrove/input/Joystick.h"
#include "framework/ashgrove/pool/PrefabPool.h"
#include "framework/ashgrove/regions/Area.h"
#include "framework/ashgrove/view/HudHost.h"

using namespace engine;
using namespace Ashgrove;

namespace KitTrial {

// Goes where the stick pushes it, under its marker, and tells of the areas on its way.
class StickRunner : public Component {
 public:
  float Speed = 4;
  Vector3 Reach;  // from the middle of the floor
  Ref<Label> Status;

  void Steer(Vector2 offset) {
    const Vector3 next = GetTransform().Position() + Vector3{offset.x, 0, offset.y} * (Speed * Time::Delta());
    GetTransform().SetPosition(Max(-Reach, Min(Reach, next)));
  }

  void OnAreaEnter(Ref<Common::Area> area) { Report("entered", *area); }
  void OnAreaExit(Ref<Common::Area> area) { Report("left", *area); }

 protected:
  void OnStart() override { marker_ = GetComponent<View::Hud::HudHost>()->Show()->GetSceneObject(); }

 private:
  void Report(const char* verb, const Common::Area& area) const {
    Status->SetText(Format("{0} {1} {2}", Owner().Name(), verb, area.AreaName));
    const Vector3 pixel = marker_->GetTransform().Position();
    Log::Info("{0}; its marker is at pixel {1:F0}, {2:F0}", Status->GetText(), pixel.x, pixel.y);
  }

  Ref<SceneObject> marker_;

  DESCRIBED(StickRunner)
};

DESCRIBE(StickRunner) {
  using R = StickRunner;
  type.Inherits<Component>()
      .Fields<&R::Speed, &R::Reach, &R::Status>()
      .Methods<&R::Steer, &R::OnAreaEnter, &R::OnAreaExit>();
}

// Leaves pooled crumbs along its way, which go back after a while, and shows how the pool stands.
class CrumbTrail : public Component {
 public:
  Ref<Common::PrefabPool> Pool;
  Ref<Label> Status;
  float Spacing = 0.5f;
  float Lifetime = 1.2f;

 protected:
  void OnStart() override {
    list_ = Pool->DicPoolList.At("Crumb");
    last_ = GetTransform().Position();
  }

  void OnFrame() override {
    if (Distance(last_, GetTransform().Position()) >= Spacing) StartRoutine(Drop());
    Status->SetText(Format("Pool: {0} out, {1} parked", list_->ListActive().size(), list_->ListDeactive().size()));
  }

 private:
  Routine Drop() {
    last_ = GetTransform().Position();
    const Ref<SceneObject> crumb = Pool->Spawn("Crumb", last_, Quaternion::Identity, Vector3::One * 0.25f, nullptr);
    ++dropped_;
    co_await Seconds(Lifetime);
    Pool->Despawn(crumb);
    if (list_->ListActive().empty())
      Log::Info("The pool is full again: {0} crumbs served {1} spawns", list_->ListDeactive().size(), dropped_);
  }

  Ref<Common::PrefabList> list_;
  Vector3 last_;
  int dropped_ = 0;

  DESCRIBED(CrumbTrail)
};

DESCRIBE(CrumbTrail) {
  using T = CrumbTrail;
  type.Inherits<Component>().Fields<&T::Pool, &T::Status, &T::Spacing, &T::Lifetime>();
}

// Draws the rim of the area on its object.
class AreaRim : public Component {
 protected:
  void OnStart() override {
    const std::vector<Vector2> corners = GetComponent<Common::Area>()->Shape().Corners;
    std::vector<Vector3> points;
    for (const Vector2 corner : corners) points.push_back({corner.x, 0.03f, corner.y});
    points.push_back(points.at(0));
    GetComponent<LineRenderer>()->SetPoints(points);
  }

  DESCRIBED(AreaRim)
};

DESCRIBE(AreaRim) { type.Inherits<Component>().Requires<LineRenderer>(); }

// Where there is no screen, a finger that takes the stick on its object and pushes it one way after another.
class StandInThumb : public Component {
 public:
  std::vector<Vector2> Pushes;  // in pixels
  float SecondsEach = 1;

 protected:
  void OnStart() override {
    if (Application::Settings().Headless) StartRoutine(Play());
  }

 private:
  Routine Play() {
    co_await NextFrame();  // the layout
    const Vector2 knob = GetComponent<UI::Control::Joystick>()->handle->Position().XY();
    InputFeed::TouchDown(0, knob);
    for (const Vector2 push : Pushes) {
      InputFeed::TouchMove(0, knob + push);
      co_await Seconds(SecondsEach);
    }
    InputFeed::TouchUp(0, knob);
  }

  DESCRIBED(StandInThumb)
};

DESCRIBE(StandInThumb) { type.Inherits<Component>().Fields<&StandInThumb::Pushes, &StandInThumb::SecondsEach>(); }

}  // namespace KitTrial
