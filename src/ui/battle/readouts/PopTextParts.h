#pragma once
// What an effect adds to a pop's object. Both stay on it in the pool.
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "framework/game/config/NumberFontData.h"

namespace engine {
class CanvasGroup;
}

struct PopupConfig;

// Fills the pop's row with digits.
class PopTextFontDefault : public engine::Component {
 public:
  NumberFontType p_NumberFontType = NumberFontType::White;
  engine::Ref<engine::SceneObject> p_NumberObj;
  int p_Num = 0;

  void Init(NumberFontType font, engine::Ref<engine::SceneObject> numberObj, int number);
  // Pooled digits, centred and turned towards the camera. A 0 leaves the row empty, and a heal begins with its sign.
  void DoPopFont();
  // The pop's first image takes the picture, and its row's layout places new digits.
  void DoPopImageFont(engine::Ref<engine::Sprite> picture);

  DESCRIBED(PopTextFontDefault)
};

// Moves the pop, in game time.
class PopTextAniFont : public engine::Component {
 public:
  engine::Vector3 p_Offset, p_StartPos;
  engine::Shared<PopupConfig> Config;
  bool p_IsOutOfBound = false;  // its start was pinned to the screen's top or side
  engine::Callback<> OnGone;    // once, when it is parked or destroyed

  void Init(engine::Vector3 offset, engine::Vector3 startPos, engine::Shared<PopupConfig> config);
  // With one of the configuration's offsets, if there is one, and on the screen.
  engine::Vector3 P_StartPos();
  engine::Vector3 OffsetStartPos(engine::Vector3 position);

  // A number grows, holds and leaves, and is then parked. Growing and holding are its stage.
  void DoPopTextAni();
  bool IsStage() const { return isStage_; }
  void OutStage();
  // A number with a picture, which is then destroyed.
  void DoPopImageTextAni();

 protected:
  void OnDisable() override;

 private:
  engine::Vector3 NumberStart();
  void InStage();
  void EndStage();
  engine::Tween Sink(std::initializer_list<engine::Ref<engine::CanvasGroup>> parts);
  engine::Tween Jump(std::initializer_list<engine::Ref<engine::CanvasGroup>> parts);

  bool isPinned_ = false;  // to any of the screen's edges
  bool isStage_ = false;
  engine::Tween growth_;
  engine::RoutineHandle hold_;

  DESCRIBED(PopTextAniFont)
};
