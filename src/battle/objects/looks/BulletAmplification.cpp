#include "battle/objects/looks/BulletAmplification.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/TransformTweens.h"
#include "framework/core/events/battle/FlowEvents.h"

using namespace engine;

namespace {
constexpr float GrowthTime = 10;
}

void BulletAmplification::OnWake() { held_.Listen(On<&BulletAmplification::OnRecycled>(this)); }

void BulletAmplification::OnEnable() {
  OriginalSize = Vector3::One * initSize;
  if (AmplificationPerSecond == 1) return;
  growth_ = Tweens::Scale(GetTransform(), OriginalSize * std::pow(AmplificationPerSecond, GrowthTime), GrowthTime);
}

void BulletAmplification::OnRecycled(const ObjectRecycledEvent& event) {
  if (event.obj == &Owner()) Shrink();
}

void BulletAmplification::Shrink() {
  growth_.Kill();
  GetTransform().SetLocalScale(OriginalSize);
}

DESCRIBE(BulletAmplification) {
  using T = BulletAmplification;
  type.Inherits<Component>().Fields<&T::initSize, &T::AmplificationPerSecond>().State<&T::OriginalSize>();
}
