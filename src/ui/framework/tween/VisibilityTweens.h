#pragma once
// Animations with settings of their own, which follow their element's showing and hiding, in game time.
#include "engine/base/math/Curve.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

class AnimCurveObject;

namespace engine {
class RectTransform;
}

DESCRIBED_ENUM(DoTweenVisible, None, LocalMove, LocalMoveX, LocalMoveY, LocalMoveZ, LocalScale, LocalScaleX,
               LocalScaleY, LocalScaleZ, DoFade);

// Each time it is enabled, jumps to the whole start value and runs to the end value, or to one axis of that.
class UIDoTweenVisible : public engine::Component {
 public:
  DoTweenVisible CurDoTweenType = DoTweenVisible::None;
  float Duration = 0, Delay = 0;
  float StartAlpha = 0, EndAlpha = 0;
  engine::Vector3 StartPos, EndPos, StartScale, EndScale, StartRotate, EndRotate;
  engine::Ease EaseType = engine::Ease::Unset;  // unset: the curve
  engine::Ref<AnimCurveObject> EaseCurveObj;
  int LoopTimes = 0;
  engine::LoopType CurLoopType{};
  bool AutoKill = true;
  bool KillAtDisable = true;

  engine::Tween CurTween;

  float _Duration() const { return Duration; }
  float _Delay() const { return Delay; }
  float _StartAlpha() const { return StartAlpha; }
  float _EndAlpha() const { return EndAlpha; }
  engine::Vector3 _StartPos() const { return StartPos; }
  engine::Vector3 _EndPos() const { return EndPos; }
  engine::Vector3 _StartScale() const { return StartScale; }
  engine::Vector3 _EndScale() const { return EndScale; }
  engine::Vector3 _StartRotate() const { return StartRotate; }
  engine::Vector3 _EndRotate() const { return EndRotate; }
  engine::Ease _EaseType() const { return EaseType; }
  engine::Ref<AnimCurveObject> _EaseCurveObj() const { return EaseCurveObj; }
  int _LoopTimes() const { return LoopTimes; }
  engine::LoopType _CurLoopType() const { return CurLoopType; }
  bool _AutoKill() const { return AutoKill; }
  bool _KillAtDisable() const { return KillAtDisable; }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Tween StartStep();
  engine::Tween MainTween();
  void Run();

  DESCRIBED(UIDoTweenVisible)
};

DESCRIBED_ENUM(DoTweenVisable, LocalMove, LocalMoveX, LocalMoveY, LocalMoveZ, LocalScale, LocalScaleX, LocalScaleY,
               LocalScaleZ);

// Only holds settings. With AutoKill, its transform's tweens end when it is disabled.
class UIDoTweenVisable : public engine::Component {
 public:
  DoTweenVisable CurDoTweenType{};
  float Duration = 0, StartPos = 0, EndPos = 0, StartScale = 0, EndScale = 0;
  engine::Vector3 StartRotate, EndRotate;
  engine::Ease EaseType{};
  bool AutoKill = false;

  float _Duration() const { return Duration; }
  float _StartPos() const { return StartPos; }
  float _EndPos() const { return EndPos; }
  float _StartScale() const { return StartScale; }
  float _EndScale() const { return EndScale; }
  engine::Vector3 _StartRotate() const { return StartRotate; }
  engine::Vector3 _EndRotate() const { return EndRotate; }
  engine::Ease _EaseType() const { return EaseType; }
  bool _AutoKill() const { return AutoKill; }

 protected:
  void OnDisable() override;

  DESCRIBED(UIDoTweenVisable)
};

// Moves its rect from where it woke to a target, and puts it back when disabled.
class CurveTweener : public engine::Component {
 public:
  engine::Curve animationCurve;  // the ease; its last key gives the duration
  bool PlayAutomatically = false;
  bool Form = false;  // from the target instead
  float DelayTime = 0;
  engine::Vector3 targetPosition, initPosition;  // anchored

  void Play();
  // From wherever it is. Throws std::out_of_range for a curve without keys.
  void PlayOnDotween();

 protected:
  void OnWake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  engine::Ref<engine::RectTransform> rect_;

  DESCRIBED(CurveTweener)
};
