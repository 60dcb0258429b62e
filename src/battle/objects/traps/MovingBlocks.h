#pragma once
// Pieces of a room that move by themselves, and go on when it is won. Times are in seconds.
#include "engine/scene/Component.h"
#include "engine/tween/Ease.h"

class MovingBlock : public engine::Component {
 public:
  float moveTime;
  float startDelay;

 protected:
  MovingBlock(float time, float delay) : moveTime(time), startDelay(delay) {}

  void OnStart() override;
  virtual void Move() = 0;

  DESCRIBED(MovingBlock)
};

// Turns like a clock's hand.
class BlockClock : public MovingBlock {
 public:
  int num = -1;  // times; -1 is without end
  float angle = 360;
  float direction = -1;

  BlockClock() : MovingBlock(10, 0) {}

 protected:
  void Move() override;

  DESCRIBED(BlockClock)
};

// Goes to and fro between two heights: the first is the world's, the second its parent's.
class BlockUpAndDown : public MovingBlock {
 public:
  float startYPos = 0, endYPos = -0.7f;
  engine::Ease Ease = engine::Ease::Linear;  // it moves evenly whatever this is

  BlockUpAndDown() : MovingBlock(1.6f, 1) {}

 protected:
  void Move() override;

  DESCRIBED(BlockUpAndDown)
};

// Screws itself into the floor, once.
class DownSink : public MovingBlock {
 public:
  float startYPos = 0, endYPos = -3.25f;

  DownSink() : MovingBlock(1, 1) {}

 protected:
  void Move() override;

  DESCRIBED(DownSink)
};
