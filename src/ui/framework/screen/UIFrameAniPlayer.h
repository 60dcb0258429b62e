#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Sprite;
}  // namespace engine

// A flip-book on its object's image. Played once it follows real time; a loop counts each frame as one fixed step.
class UIFrameAniPlayer : public engine::Component {
 public:
  DESCRIBED_ENUM(PlayState, once, loop);
  DESCRIBED_ENUM(State, idle, playing, pause);

  PlayState condition = PlayState::once;
  bool Play_Awake = false;
  float frame_number = 30;  // ticks a second
  std::vector<engine::Ref<engine::Sprite>> sprit_arr;
  int DelayFrame = 0;  // the tick of a single run that shows the second picture; until then nothing is seen

  State play_state = State::idle;
  int index = 0;
  engine::Callback<> onCompleteEvent;  // of a single run

  void Play() { isplay_ = true; }
  void Pause();
  // Back to the first picture.
  void Stop();
  void Replay();

 protected:
  void OnWake() override;
  void OnFrame() override;

 private:
  void Rewind();
  void TickOnce();
  void ShowPicture();

  engine::Ref<engine::Image> image_;
  int ticks_ = 0;
  float sinceTick_ = 0, tickTime_ = 0;
  bool isplay_ = false;

  DESCRIBED(UIFrameAniPlayer)
};
