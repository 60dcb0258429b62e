#pragma once
// The tween tables, one for each kind of effect. Row i of a table's timings goes with row i of its values.
#include <string>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/base/math/Vector.h"
#include "engine/tween/Tween.h"

class AnimCurveObject;

// Seconds of real time. Both delays count from the play.
struct MainUIDotweenConfig {
  std::string descripts;
  float duration = 0;
  float DelayBeforeTime = 0;  // until the element jumps to its start value
  float DelayInsideTime = 0;  // until it moves
  bool IsLoop = false;        // has no effect: LoopTimes decides
  int LoopTimes = 0;
  engine::LoopType loopType{};
  engine::Ease easeType{};
  bool IsDefineCurve = false;  // the curve takes the ease's place
  engine::Ref<AnimCurveObject> curveObj;

  DESCRIBED(MainUIDotweenConfig)
};

class UIDotweenConfig : public engine::Asset {
 public:
  std::vector<MainUIDotweenConfig> UIConfig;

  // False until the game's configuration is loaded. Until then elements open and close at once.
  static bool AreLoaded();
  // By its place in StaticDataUtils' ListUIDotweenConfig. Throws std::out_of_range.
  static engine::Ref<UIDotweenConfig> At(int number);

 protected:
  UIDotweenConfig() = default;

  DESCRIBED(UIDotweenConfig)
};

// A row of values for an element that comes from that far away to where it stands.
template <class T>
struct TweenOffset {
  using Value = T;

  std::string descripts;
  T mStartConfig{};

  template <class Row>
  static void DescribeInherited(engine::TypeBuilder<Row>& type) {
    type.template Fields<&Row::descripts, &Row::mStartConfig>();
  }
};

// One for an element that goes from one value to another.
template <class T>
struct TweenSpan : TweenOffset<T> {
  T mEndConfig{};

  template <class Row>
  static void DescribeInherited(engine::TypeBuilder<Row>& type) {
    type.template Fields<&Row::descripts, &Row::mStartConfig, &Row::mEndConfig>();
  }
};

// Content writes Rows under the name that the table's description gives it.
#define UI_TWEEN_TABLE(number, Table, RowClass, Values) \
  struct RowClass : Values {                            \
    DESCRIBED(RowClass)                                 \
  };                                                    \
  class Table : public UIDotweenConfig {                \
   public:                                              \
    static constexpr int Number = number;               \
    using Row = RowClass;                               \
    std::vector<Row> Rows;                              \
    DESCRIBED(Table)                                    \
  }

UI_TWEEN_TABLE(0, UIDotweenLocalMoveConfig, ExtendUIDotweenLocalMoveConfig, TweenSpan<engine::Vector3>);
UI_TWEEN_TABLE(1, UIDotweenFadeConfig, ExtendUIDotweenFadeConfig, TweenSpan<float>);
UI_TWEEN_TABLE(2, UIDotweenScaleConfig, ExtendUIDotweenScaleConfig, TweenSpan<engine::Vector3>);
UI_TWEEN_TABLE(3, UIDotweenLocalRotateConfig, ExtendUIDotweenLocalRotateConfig, TweenSpan<engine::Vector3>);
UI_TWEEN_TABLE(4, UIDotweenLocalMoveXConfig, ExtendUIDotweenLocalMoveXConfig, TweenSpan<float>);
UI_TWEEN_TABLE(5, UIDotweenLocalMoveYConfig, ExtendUIDotweenLocalMoveYConfig, TweenSpan<float>);
UI_TWEEN_TABLE(6, UIDotweenLocalMoveZConfig, ExtendUIDotweenLocalMoveZConfig, TweenSpan<float>);
UI_TWEEN_TABLE(7, UIDotweenLocalMoveXFromConfig, ExtendUIDotweenLocalMoveXFromConfig, TweenOffset<float>);
UI_TWEEN_TABLE(8, UIDotweenLocalMoveYFromConfig, ExtendUIDotweenLocalMoveYFromConfig, TweenOffset<float>);
UI_TWEEN_TABLE(9, UIDotweenLocalMoveZFromConfig, ExtendUIDotweenLocalMoveZFromConfig, TweenOffset<float>);
UI_TWEEN_TABLE(10, UIDotweenLocalPosFromConfig, ExtendUIDotweenLocalPosFromConfig, TweenOffset<engine::Vector3>);

#undef UI_TWEEN_TABLE
