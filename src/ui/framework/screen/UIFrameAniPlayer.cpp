#include "ui/framework/screen/UIFrameAniPlayer.h"

#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"

using namespace engine;

void UIFrameAniPlayer::OnWake() {
  image_ = GetComponent<Image>();
  Rewind();
  play_state = State::idle;
  isplay_ = false;
  tickTime_ = 1 / frame_number;
  if (!image_) return Log::Warning("Image为空，请添加Image组件！！！");
  if (sprit_arr.empty()) return Log::Warning("sprite数组为0，请给sprite数组添加元素！！！");
  ShowPicture();
  isplay_ = Play_Awake;
}

void UIFrameAniPlayer::OnFrame() {
  if (!isplay_ || !image_ || sprit_arr.empty()) return;
  if (play_state == State::idle) Rewind();
  if (play_state == State::pause) sinceTick_ = 0;
  play_state = State::playing;

  sinceTick_ += condition == PlayState::once ? Time::RealDelta() : Time::FixedStep;
  if (sinceTick_ < tickTime_) return;
  sinceTick_ = 0;
  if (condition == PlayState::once) {
    TickOnce();
  } else if (++index >= std::ssize(sprit_arr)) {
    Rewind();
  }
  ShowPicture();
}

void UIFrameAniPlayer::TickOnce() {
  const bool begun = ++ticks_ >= DelayFrame;
  image_->SetRendererAlpha(begun ? 1 : 0);
  if (!begun || ++index < std::ssize(sprit_arr)) return;
  Rewind();
  isplay_ = false;
  play_state = State::idle;
  onCompleteEvent();
}

void UIFrameAniPlayer::Pause() {
  isplay_ = false;
  play_state = State::pause;
}

void UIFrameAniPlayer::Stop() {
  isplay_ = false;
  play_state = State::idle;
  Rewind();
  if (!image_) return Log::Warning("Image为空，请赋值");
  image_->SetRendererAlpha(1);
  ShowPicture();
}

void UIFrameAniPlayer::Replay() {
  Rewind();
  isplay_ = true;
  play_state = State::playing;
}

void UIFrameAniPlayer::Rewind() {
  index = ticks_ = 0;
  sinceTick_ = 0;
}

void UIFrameAniPlayer::ShowPicture() {
  if (image_ && index >= 0 && index < std::ssize(sprit_arr)) image_->SetSprite(sprit_arr[index]);
}

DESCRIBE(UIFrameAniPlayer) {
  using P = UIFrameAniPlayer;
  type.Inherits<Component>()
      .Fields<&P::condition, &P::Play_Awake, &P::frame_number, &P::sprit_arr, &P::DelayFrame>()
      .State<&P::play_state, &P::index, &P::onCompleteEvent>()
      .Methods<&P::Play, &P::Pause, &P::Stop, &P::Replay>();
}
