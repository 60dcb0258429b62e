#pragma once
#include "engine/base/math/Color.h"
#include "engine/scene/loop/Time.h"
#include "engine/tween/Tween.h"
#include "framework/game/looks/ShaderBase.h"

// The hit flash: a coat of one colour over the first renderer at or below its object.
class SolidTransparentCtrl : public ShaderBase {
 public:
  engine::Color transparentColor = engine::Color::White;
  float fadeInTime = 0.1f;
  float fadeOutTime = 0.2f;
  float restTime = 0.3f;                // from one hit's flash to the next, so that a beam's victim keeps its colours
  engine::Color nullColor{1, 1, 1, 0};  // the coat between flashes
  engine::Ref<engine::Material> instanceMat;

  std::string ShaderPath() const override { return "Brannik/SolidTransparentShader"; }
  // Always from nullColor.
  void FadeIn(engine::Callback<> complete = nullptr);
  void FadeOut(engine::Callback<> complete = nullptr);
  bool IsResting() const { return engine::Time::Now() < restsUntil_; }

 protected:
  void OnWake() override;

 private:
  engine::Tween fadeIn_, fadeOut_;
  float restsUntil_ = 0;

  DESCRIBED(SolidTransparentCtrl)
};
