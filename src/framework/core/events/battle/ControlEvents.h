/*
 * Declares the events that carry camera settings, shakes and the player's stick and button input
 * to listeners. Each is a plain value derived from GameEvent, filled once by its constructor, and
 * the click event has no data at all.
 */
#pragma once
// The battle's camera and input.
#include "framework/core/GameEvent.h"

struct CameraShakeEvent : GameEvent {
  float ShakeValue = 0;

  CameraShakeEvent() = default;
  explicit CameraShakeEvent(float shakeValue) : ShakeValue(shakeValue) {}

  DESCRIBED(CameraShakeEvent)
};

// The shake setting changed; this is the stored value times 10.
struct UpdateCameraShakeEvent : GameEvent {
  float shake = 0;

  UpdateCameraShakeEvent() = default;
  explicit UpdateCameraShakeEvent(float shake) : shake(shake) {}

  DESCRIBED(UpdateCameraShakeEvent)
};

// The camera's settings changed.
struct UpdateCameraEvent : GameEvent {
  float rotation = 0;
  float distance = 0;

  UpdateCameraEvent() = default;
  // Distance comes first although rotation is declared first: UpdateCameraEvent(5, 30) gives
  // distance 5 and rotation 30. Both are floats, so the compiler won't notice a swap.
  UpdateCameraEvent(float distance, float rotation) : rotation(rotation), distance(distance) {}

  DESCRIBED(UpdateCameraEvent)
};

struct JoyStickUpEvent : GameEvent {
  float TouchTime = 0;

  JoyStickUpEvent() = default;
  explicit JoyStickUpEvent(float touchTime) : TouchTime(touchTime) {}

  DESCRIBED(JoyStickUpEvent)
};

struct BattleRushButtonClickedEvent : GameEvent {
  DESCRIBED(BattleRushButtonClickedEvent)
};

struct BattleRushButtonStateEvent : GameEvent {
  bool IsEnable = false;

  BattleRushButtonStateEvent() = default;
  explicit BattleRushButtonStateEvent(bool isEnable) : IsEnable(isEnable) {}

  DESCRIBED(BattleRushButtonStateEvent)
};
