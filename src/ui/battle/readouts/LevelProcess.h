#pragma once
#include <span>

#include "engine/scene/Component.h"
#include "framework/core/Holder.h"

namespace engine {
class Image;
class Label;
class Sprite;
}  // namespace engine

struct EnterRoomEvent;
struct LevelOrderResData;

// The way between rooms. It hangs down from its place, and is as many rooms long as its vertical scale.
class LevelProcessBar : public engine::Component {
 public:
  static constexpr int Ahead = 0, Current = 1, Behind = 2;

  engine::Ref<engine::Image> imageBar;
  engine::Ref<engine::Sprite> spBarFront, spBarCurrent, spBarBehind;

  void UpdateBar(int kind);

  DESCRIBED(LevelProcessBar)
};

class LevelProcessLevel : public engine::Component {
 public:
  static constexpr int Passed = -1, Current = 0;

  engine::Ref<engine::Image> imageLevel;
  engine::Ref<engine::Sprite> spLevelNormal, spLevelBoss, spLevelEvent, spLevelCurrent, spLevelPassed;

  // A room that is still ahead has the number of its LevelType.
  void UpdateLevel(int kind);

  DESCRIBED(LevelProcessLevel)
};

class LevelProcessLevelNum : public engine::Component {
 public:
  engine::Ref<engine::Label> textLevelNum;

  // An endless run shows no total.
  void UpdateData(int current, int total);

  DESCRIBED(LevelProcessLevelNum)
};

// The column that shows where the player stands in the run, with the later rooms above. A nightmare has no rooms, and
// so no column.
class LevelProcess : public Holder<> {
 public:
  static constexpr float BAR_UNIT_HEIGHT = 100;

  engine::Ref<LevelProcessBar> barPrefab;
  engine::Ref<LevelProcessLevel> levelPrefab;
  engine::Ref<LevelProcessLevelNum> levelNum1Prefab, levelNum2Prefab;  // of the two views

  // The block of ten rooms that holds this one, and a little later the second view.
  void UpdateProcess(const EnterRoomEvent&);
  // From this room to the next event or boss.
  void UpdateProcess2();

 protected:
  void OnStart() override;

 private:
  // Gives the row of the current room, whose place among the rooms is `current`.
  int Draw(std::span<const LevelOrderResData> rooms, int current);
  void AddBar(int kind, int row, int length);
  void AddLabel(engine::Ref<LevelProcessLevelNum> model, engine::Vector3 position, int total);

  engine::RoutineHandle shortView_;

  DESCRIBED(LevelProcess)
};
