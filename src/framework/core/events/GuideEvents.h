#pragma once
// The tutorial guide.
#include "framework/core/events/Payloads.h"

struct StartUIGuide : GameEvent {
  int GuideId = 0;

  StartUIGuide() = default;
  explicit StartUIGuide(int guideId) : GuideId(guideId) {}

  DESCRIBED(StartUIGuide)
};

struct EndUIGuide : GameEvent {
  int GuideId = 0;

  EndUIGuide() = default;
  explicit EndUIGuide(int guideId) : GuideId(guideId) {}

  DESCRIBED(EndUIGuide)
};

// Check for a guide step on the screen of this class.
struct CheckUIGuide : GameEvent {
  std::string className;

  CheckUIGuide() = default;
  explicit CheckUIGuide(std::string className) : className(std::move(className)) {}

  DESCRIBED(CheckUIGuide)
};

struct CheckUIGuideById : GameEvent {
  int guideId = 0;

  CheckUIGuideById() = default;
  explicit CheckUIGuideById(int guideId) : guideId(guideId) {}

  DESCRIBED(CheckUIGuideById)
};

struct GuideTriggerEvent : GameEvent {
  int GuideId = 0;
  bool isEnter = false;

  GuideTriggerEvent() = default;
  GuideTriggerEvent(int guideId, bool isEnter) : GuideId(guideId), isEnter(isEnter) {}

  DESCRIBED(GuideTriggerEvent)
};

struct GuideVideoCompleteEvent : GameEvent {
  int GuideId = 0;

  GuideVideoCompleteEvent() = default;
  explicit GuideVideoCompleteEvent(int guideId) : GuideId(guideId) {}

  DESCRIBED(GuideVideoCompleteEvent)
};

// Enables or disables the rush button.
struct GuideSetBtnRush : GameEvent {
  bool state = false;

  GuideSetBtnRush() = default;
  explicit GuideSetBtnRush(bool state) : state(state) {}

  DESCRIBED(GuideSetBtnRush)
};

struct GuideBuffSelectEvent : GameEvent {
  int buffId = 0;

  GuideBuffSelectEvent() = default;
  explicit GuideBuffSelectEvent(int buffId) : buffId(buffId) {}

  DESCRIBED(GuideBuffSelectEvent)
};

// Whether the running battle is a guide battle.
struct IfGuideInGame : GameEvent {
  bool isGuide = false;

  IfGuideInGame() = default;
  explicit IfGuideInGame(bool isGuide) : isGuide(isGuide) {}

  DESCRIBED(IfGuideInGame)
};

// Show that step over the image; with autoNext it goes on without a tap.
struct ShowMainSceneGuide : GameEvent {
  int idx = 0;
  engine::Ref<engine::Image> target;
  bool autoNext = false;

  ShowMainSceneGuide() = default;
  ShowMainSceneGuide(int idx, bool autoNext, engine::Ref<engine::Image> target)
      : idx(idx), target(target), autoNext(autoNext) {}

  DESCRIBED(ShowMainSceneGuide)
};
