#pragma once
#include "engine/base/Callback.h"
#include "framework/core/Singleton.h"

struct BattleRushButtonClickedEvent;
struct JoyStickUpEvent;

// The listeners of the player's input task, kept where the player's clean-up finds them.
class EventDelegate : public Singleton<EventDelegate> {
 public:
  engine::Callback<const JoyStickUpEvent&> JoyStickUpHandler;
  engine::Callback<const BattleRushButtonClickedEvent&> battleRushButtonClickedHandler;
};
