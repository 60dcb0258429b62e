#pragma once
#include <memory>

#include "engine/base/text/Parse.h"
#include "engine/scene/Component.h"
#include "ui/framework/tween/UIDotweenConfig.h"

// One animation of one property of an element, in real time, by a row of its kind's table. Effects are Shared, and an
// editor owns them.
class UIDotweenEffectBase : public std::enable_shared_from_this<UIDotweenEffectBase> {
 public:
  enum class Property { Position, X, Y, Z, Alpha, Scale, Rotation };

  engine::Ref<engine::SceneObject> mTarget;
  int ConfigIndex = 0;

  // What Init has loaded.
  engine::Ref<UIDotweenConfig> configData;
  MainUIDotweenConfig Timing;
  engine::Tween mCurTween;
  // Only the end of an exit run is reported.
  bool IsExit = false;
  engine::Callback<> OnExitCallEditor;

  virtual ~UIDotweenEffectBase() = default;

  // The row in use: the table's last in place of one beyond it.
  int configIndex() const;
  // Reads the row, and stops the last run without completing it. Throws std::out_of_range.
  virtual void Init() = 0;
  // Puts the element at the start value that Init has read.
  void InitState();
  void Play();
  void OnDotComplete();

 protected:
  void ReadTiming(int table);
  // None for the alpha of an element that has both a canvas group and a graphic, or neither.
  engine::Tween Animate(Property property, float end, float seconds) const;
  engine::Tween Animate(Property property, engine::Vector3 end, float seconds) const;

 private:
  virtual engine::Tween StateTween() const = 0;
  virtual engine::Tween MainTween() const = 0;

  DESCRIBED(UIDotweenEffectBase)
};

// Content may write one as its row alone: DotFadeEffect: [0].
template <class Table, UIDotweenEffectBase::Property Animated>
class UIDotweenEffect : public UIDotweenEffectBase {
 public:
  typename Table::Row Values;

  void Init() override {
    ReadTiming(Table::Number);
    Values = configData.template As<Table>()->Rows.at(configIndex());
  }

  template <class Effect>
  static void DescribeInherited(engine::TypeBuilder<Effect>& type) {
    type.template Inherits<UIDotweenEffectBase>().template Text<&OfRow<Effect>>();
  }

 private:
  template <class Effect>
  static std::optional<Effect> OfRow(std::string_view text) {
    const std::optional<int> row = engine::TryParse<int>(text);
    std::optional<Effect> effect;
    if (row) effect.emplace().ConfigIndex = *row;
    return effect;
  }

  engine::Tween StateTween() const override { return Animate(Animated, Values.mStartConfig, 0); }
  engine::Tween MainTween() const override {
    if constexpr (requires { Values.mEndConfig; }) {
      return Animate(Animated, Values.mEndConfig, Timing.duration);
    } else {
      return Animate(Animated, Values.mStartConfig, Timing.duration).From(true);
    }
  }
};

#define UI_TWEEN_KIND(Effect, Table, property)                                            \
  class Effect : public UIDotweenEffect<Table, UIDotweenEffectBase::Property::property> { \
    DESCRIBED(Effect)                                                                     \
  }

UI_TWEEN_KIND(UIDotweenEffectLoclPos, UIDotweenLocalMoveConfig, Position);
UI_TWEEN_KIND(UIDotweenEffectFade, UIDotweenFadeConfig, Alpha);
UI_TWEEN_KIND(UIDotweenEffectScale, UIDotweenScaleConfig, Scale);
UI_TWEEN_KIND(UIDotweenEffectLocalRotate, UIDotweenLocalRotateConfig, Rotation);
UI_TWEEN_KIND(UIDotweenEffectLocalMoveX, UIDotweenLocalMoveXConfig, X);
UI_TWEEN_KIND(UIDotweenEffectLocalMoveY, UIDotweenLocalMoveYConfig, Y);
UI_TWEEN_KIND(UIDotweenEffectLocalMoveZ, UIDotweenLocalMoveZConfig, Z);
UI_TWEEN_KIND(UIDotweenLocalMoveXFrom, UIDotweenLocalMoveXFromConfig, X);
UI_TWEEN_KIND(UIDotweenLocalMoveYFrom, UIDotweenLocalMoveYFromConfig, Y);
UI_TWEEN_KIND(UIDotweenLocalMoveZFrom, UIDotweenLocalMoveZFromConfig, Z);
UI_TWEEN_KIND(UIDotweenLocalPosFrom, UIDotweenLocalPosFromConfig, Position);

#undef UI_TWEEN_KIND
