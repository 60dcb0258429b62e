#pragma once
#include "battle/objects/traps/Trap.h"
#include "engine/tween/Tween.h"
#include "framework/core/Holder.h"

// A platform or a barrier that moves between two points: from its start on, or once the room's trigger monsters are
// dead.
class SpriteMove : public Holder<Trap> {
 public:
  // Where it goes when it is closed: to its start, to its end, or nowhere.
  DESCRIBED_ENUM(home, 开始位置, 结束位置, 不做动作);

  bool isEventTrigger = false;
  bool isLocal = false;
  engine::Vector3 startPos, endPos;
  engine::Quaternion startQuat;
  float moveSpeed = 2;  // without any it stands still
  float startDelay = 1;
  engine::Ease Ease = engine::Ease::Linear;
  int loops = -1;  // ways there or back; -1 is without end
  home Home = home::不做动作;
  engine::Tween Tween;

  void Move();
  void OnClose() override;

 protected:
  void OnWake() override;
  void OnStart() override;

  DESCRIBED(SpriteMove)
};
