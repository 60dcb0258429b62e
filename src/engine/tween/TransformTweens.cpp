/*
 * Builds the motions of a Transform, each written once as a template over an Aspect, which says
 * whether position, rotation or scale is meant and in which space. Straight motions between two
 * values go to the builders Property, PartOf and To. The others go through Planned, whose
 * PlannedTween reads the start value in Begin and then maps each weight to a value in Apply. The
 * public functions pick the aspect and the template, and values that AcceptsTweenValue turns down
 * in the templates give an empty Tween.
 */
#include "engine/tween/TransformTweens.h"

#include "engine/base/types/Describe.h"
#include "engine/tween/detail/Course.h"

namespace engine::Tweens {
namespace {

using detail::AcceptsTweenValue;
using detail::Course;

// The accessors are compile-time constants, so a template that takes an Aspect needs no run-time
// choice between world and local.
template <auto Getter, auto Setter>
struct Aspect {
  static constexpr auto Get = Getter;
  static constexpr auto Set = Setter;
};
using WorldPosition = Aspect<&Transform::Position, &Transform::SetPosition>;
using LocalPosition = Aspect<&Transform::LocalPosition, &Transform::SetLocalPosition>;
using WorldRotation = Aspect<&Transform::Rotation, &Transform::SetRotation>;
using LocalRotation = Aspect<&Transform::LocalRotation, &Transform::SetLocalRotation>;
using LocalScale = Aspect<&Transform::LocalScale, &Transform::SetLocalScale>;

// A motion that is more than a straight line between two values. It is planned when the delay has passed.
class PlannedTween final : public detail::RunningTween {
 public:
  using Motion = std::function<void(float weight)>;

  PlannedTween(std::function<Motion()> plan, Ease ease) : RunningTween(ease), plan_(std::move(plan)) {}

 private:
  // Has to come before the first Apply, since calling an empty motion_ would throw. Planning here
  // and not in the constructor lets the motion start from wherever the target has got to by then.
  void Begin() override { motion_ = plan_(); }
  void Apply(float weight) override { motion_(weight); }

  std::function<Motion()> plan_;
  Motion motion_;
};

// `plan(start)` gives the function from a weight to the aspect's value.
template <class A, class Plan>
Tween Planned(Transform& target, float duration, Plan plan, Ease ease = Ease::Unset) {
  const auto begin = [&target, plan]() -> PlannedTween::Motion {
    // The lambda is mutable because a plan may return a function with state of its own, as Added
    // does. The target is held by bare reference, so this must not run once it is gone.
    return [&target, valueAt = plan((target.*A::Get)())](float weight) mutable { (target.*A::Set)(valueAt(weight)); };
  };
  return PlannedTween::Start(new PlannedTween(begin, ease), target, duration);
}

template <class A>
Tween Whole(const Ref<Transform>& target, Vector3 end, float duration) {
  return Property<A::Get, A::Set>(target, end, duration);
}

template <class A>
Tween Axis(const Ref<Transform>& target, float Vector3::*axis, float end, float duration) {
  return PartOf<A::Get, A::Set>(target, axis, end, duration);
}

template <class A>
Tween Added(Transform& target, Vector3 offset, float duration) {
  if (!AcceptsTweenValue(offset)) return {};
  return Planned<A>(target, duration, [&target, offset](Vector3) {
    return [&target, offset, done = 0.0f](float weight) mutable {
      // Adds only the share gained since the last step to the value as it is now, so other motions
      // of the same target add up with this one. With an offset of 10, weights 0.3 and then 0.5
      // add 3 and then 2; a falling weight takes the difference back.
      return (target.*A::Get)() + offset * (weight - std::exchange(done, weight));
    };
  });
}

template <class A>
Tween Along(Transform& target, std::vector<Vector3> points, float duration, PathType type) {
  if (!std::ranges::all_of(points, &AcceptsTweenValue<Vector3>)) return {};
  return Planned<A>(target, duration, [points = std::move(points), type](Vector3 start) {
    std::vector<Vector3> all = points;
    // The path leads from the place where the target is when the motion begins, so the caller's
    // points need not contain it.
    all.insert(all.begin(), start);
    return std::bind_front(&Course::At, Course::Through(all, type == PathType::Smooth));
  });
}

template <class A>
Tween Turned(Transform& target, Vector3 end, float duration, RotateMode mode) {
  if (!AcceptsTweenValue(end)) return {};
  if (mode == RotateMode::WorldAxisAdd || mode == RotateMode::LocalAxisAdd) {
    return Planned<A>(target, duration, [=](Quaternion start) {
      return [=](float weight) {
        // The angles are scaled before they become a quaternion, so turns beyond 360 degrees
        // survive: 720 at weight 0.25 is a half turn. Slerp between two rotations would lose them.
        const Quaternion turn = Quaternion::Euler(end * weight);
        // On the left of the start the turn goes about the outer axes, which for a local rotation
        // are the parent's; on the right it goes about the target's own.
        return mode == RotateMode::WorldAxisAdd ? turn * start : start * turn;
      };
    });
  }
  const auto get = [&target, end, mode] {
    const Vector3 now = (target.*A::Get)().EulerAngles();
    if (mode == RotateMode::Beyond360) return now;
    // Restates each start angle as the end plus the short way back to it. From 350 to 10 the start
    // becomes -10, so the target turns 20 degrees forwards; with Beyond360 it would turn 340
    // backwards.
    return end + Vector3{DeltaAngle(end.x, now.x), DeltaAngle(end.y, now.y), DeltaAngle(end.z, now.z)};
  };
  const auto set = [&target](Vector3 degrees) { (target.*A::Set)(Quaternion::Euler(degrees)); };
  return To(get, set, end, duration, target);
}

template <class A>
Tween Arc(Transform& target, Quaternion end, float duration) {
  if (!AcceptsTweenValue(Vector4{end.x, end.y, end.z, end.w})) return {};
  return Planned<A>(target, duration, [end](Quaternion start) {
    // Weight 1 gives the end itself, so that no rounding in Slerp is left over.
    return [=](float weight) { return weight == 1 ? end : Slerp(start, end, weight); };
  });
}

int SwingCount(int vibrations, float duration) {
  // Vibrations are counted per second. 10 of them over 0.35 s give 3 swings; over 0.1 s they give
  // 1, which is raised to 2. The upper bound keeps a long duration from building an enormous
  // course.
  return Clamp(Truncate(static_cast<float>(vibrations) * duration), 2, 10'000);
}

template <class A>
Tween Swung(Transform& target, const Course& offsets, float duration, bool snap) {
  const auto plan = [=](Vector3 start) {
    return [=](float weight) {
      // The offset is added to the fixed start and not to the present value, so whatever else
      // moves this aspect meanwhile is overwritten.
      const Vector3 point = start + offsets.At(weight);
      // The start itself is never rounded: a target that began at 0.4 returns to 0.4 and not to 0.
      if (!snap || point == start) return point;
      return Vector3{std::round(point.x), std::round(point.y), std::round(point.z)};
    };
  };
  // The course already holds the shape of the swings, so the default ease would only distort their
  // timing.
  return Planned<A>(target, duration, plan, Ease::Linear);
}

template <class A>
Tween Punched(Transform& target, Vector3 punch, float duration, int vibrations, float elasticity, bool snap) {
  // A NaN or an infinity in either factor carries over into the product, so one test sees both.
  if (!AcceptsTweenValue(punch * elasticity)) return {};
  return Swung<A>(target, Course::Punch(punch, SwingCount(vibrations, duration), elasticity), duration, snap);
}

}  // namespace

Tween Move(Ref<Transform> target, Vector3 end, float duration) { return Whole<WorldPosition>(target, end, duration); }

Tween MoveX(Ref<Transform> target, float end, float duration) {
  return Axis<WorldPosition>(target, &Vector3::x, end, duration);
}

Tween MoveY(Ref<Transform> target, float end, float duration) {
  return Axis<WorldPosition>(target, &Vector3::y, end, duration);
}

Tween MoveZ(Ref<Transform> target, float end, float duration) {
  return Axis<WorldPosition>(target, &Vector3::z, end, duration);
}

Tween LocalMove(Ref<Transform> target, Vector3 end, float duration) {
  return Whole<LocalPosition>(target, end, duration);
}

Tween LocalMoveX(Ref<Transform> target, float end, float duration) {
  return Axis<LocalPosition>(target, &Vector3::x, end, duration);
}

Tween LocalMoveY(Ref<Transform> target, float end, float duration) {
  return Axis<LocalPosition>(target, &Vector3::y, end, duration);
}

Tween LocalMoveZ(Ref<Transform> target, float end, float duration) {
  return Axis<LocalPosition>(target, &Vector3::z, end, duration);
}

Tween MoveBy(Ref<Transform> target, Vector3 offset, float duration) {
  // Two of these on one target add up, while two Moves would each write the whole position.
  return Added<WorldPosition>(*target, offset, duration);
}

Tween LocalMoveBy(Ref<Transform> target, Vector3 offset, float duration) {
  return Added<LocalPosition>(*target, offset, duration);
}

Tween Path(Ref<Transform> target, std::vector<Vector3> points, float duration, PathType type) {
  return Along<WorldPosition>(*target, std::move(points), duration, type);
}

Tween LocalPath(Ref<Transform> target, std::vector<Vector3> points, float duration, PathType type) {
  return Along<LocalPosition>(*target, std::move(points), duration, type);
}

Tween Rotate(Ref<Transform> target, Vector3 degrees, float duration, RotateMode mode) {
  return Turned<WorldRotation>(*target, degrees, duration, mode);
}

Tween LocalRotate(Ref<Transform> target, Vector3 degrees, float duration, RotateMode mode) {
  return Turned<LocalRotation>(*target, degrees, duration, mode);
}

Tween RotateTo(Ref<Transform> target, Quaternion end, float duration) {
  return Arc<WorldRotation>(*target, end, duration);
}

Tween LocalRotateTo(Ref<Transform> target, Quaternion end, float duration) {
  return Arc<LocalRotation>(*target, end, duration);
}

Tween Scale(Ref<Transform> target, Vector3 end, float duration) { return Whole<LocalScale>(target, end, duration); }
// One number stands for all three axes.
Tween Scale(Ref<Transform> target, float end, float duration) { return Scale(target, Vector3::One * end, duration); }

Tween ScaleX(Ref<Transform> target, float end, float duration) {
  return Axis<LocalScale>(target, &Vector3::x, end, duration);
}

Tween ScaleY(Ref<Transform> target, float end, float duration) {
  return Axis<LocalScale>(target, &Vector3::y, end, duration);
}

Tween ScaleZ(Ref<Transform> target, float end, float duration) {
  return Axis<LocalScale>(target, &Vector3::z, end, duration);
}

Tween PunchPosition(Ref<Transform> target, Vector3 punch, float duration, int vibrations, float elasticity, bool snap) {
  return Punched<LocalPosition>(*target, punch, duration, vibrations, elasticity, snap);
}

Tween PunchScale(Ref<Transform> target, Vector3 punch, float duration, int vibrations, float elasticity) {
  // Never snapped, since whole numbers are far too coarse for a scale.
  return Punched<LocalScale>(*target, punch, duration, vibrations, elasticity, false);
}

Tween ShakePosition(Ref<Transform> target, float duration, float strength, int vibrations, float randomness, bool snap,
                    bool fadeOut) {
  if (!AcceptsTweenValue(Vector2{strength, randomness})) return {};
  // The offsets are computed at the call, while the start that they are added to is read only when
  // the motion begins. The sign of the randomness does not matter.
  const Course offsets = Course::Shake(strength, SwingCount(vibrations, duration), std::abs(randomness), fadeOut);
  return Swung<LocalPosition>(*target, offsets, duration, snap);
}

DESCRIBE_NAMESPACE(Tweens) {
  type.Methods<&Move, &MoveX, &MoveY, &MoveZ, &LocalMove, &LocalMoveX, &LocalMoveY, &LocalMoveZ, &MoveBy, &LocalMoveBy,
               &RotateTo, &LocalRotateTo, &ScaleX, &ScaleY, &ScaleZ>();
  // Scale has two forms, so each is chosen by its signature; the other names here are unique and
  // need no cast.
  type.Method<Overload<Tween(Ref<Transform>, Vector3, float)>(&Scale)>("Scale");
  type.Method<Overload<Tween(Ref<Transform>, float, float)>(&Scale)>("Scale");
  type.Methods<&Path>().Defaults({PathType::Linear});
  type.Methods<&LocalPath>().Defaults({PathType::Linear});
  type.Methods<&Rotate>().Defaults({RotateMode::Shortest});
  type.Methods<&LocalRotate>().Defaults({RotateMode::Shortest});
  // Defaults fill the last parameters in order: here vibrations, elasticity and snap.
  type.Methods<&PunchPosition>().Defaults({10, 1.0f, false});
  type.Methods<&PunchScale>().Defaults({10, 1.0f});
  // Only the target and the duration remain to be given; strength, vibrations, randomness, snap
  // and fadeOut have defaults.
  type.Methods<&ShakePosition>().Defaults({1.0f, 10, 90.0f, false, true});
}

}  // namespace engine::Tweens
