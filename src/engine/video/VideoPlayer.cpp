#include "engine/video/VideoPlayer.h"

#include "engine/audio/AudioPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Application.h"
#include "engine/scene/ComponentChecks.h"
#include "engine/scene/loop/Loop.h"

namespace engine {
namespace {

constexpr double Tolerance = detail::GameClock::Tolerance;

std::vector<Ref<VideoPlayer>> busy;  // from Prepare to Stop

}  // namespace

// Here and not in a hook, since a player that never woke may have one.
VideoPlayer::~VideoPlayer() {
  if (ownTexture_) ownTexture_->Destroy();
}

void VideoPlayer::SetClip(Ref<VideoClip> clip) {
  Stop();
  clip_ = clip;
}

void VideoPlayer::Prepare() {
  if (!preparingFor_) preparingFor_ = 0;
  if (std::ranges::find(busy, Ref(this)) == busy.end()) busy.emplace_back(this);
}

void VideoPlayer::Play() {
  if (!IsSwitchedOn(*this)) return Log::Warning("The video player \"{0}\" is disabled", Owner().Path());
  if (!prepared_) Prepare();
  if (ended_) SetFrame(0);
  if (!std::exchange(playing_, true)) placed_ = true;
}

void VideoPlayer::Pause() {
  StopSound();
  playing_ = false;
}

void VideoPlayer::Stop() {
  Pause();
  std::erase(busy, Ref(this));
  decoder_.reset();
  preparingFor_.reset();
  prepared_ = ended_ = false;
  shownFrame_ = -1;
  time_ = 0;
}

int VideoPlayer::Frame() const {
  if (!clip_) return 0;
  const VideoFormat format = clip_->GetFormat();
  return std::max(std::min(Truncate((time_ + Tolerance) * format.FrameRate), format.FrameCount - 1), 0);
}

void VideoPlayer::SetFrame(int frame) {
  if (!(Length() > 0)) return;
  const VideoFormat format = clip_->GetFormat();
  time_ = Clamp(frame, 0, format.FrameCount - 1) / static_cast<double>(format.FrameRate);
  ended_ = false;
  placed_ = true;
}

Ref<Texture> VideoPlayer::Output() { return TargetTexture ? Ref<Texture>(TargetTexture) : OwnTexture(); }

Ref<Texture> VideoPlayer::OwnTexture() {
  if (!ownTexture_) {
    ownTexture_ = Texture::Create(Picture(1, 1));
    ownTexture_->Filter = TextureFilter::Bilinear;
  }
  return ownTexture_;
}

void VideoPlayer::AdvanceAll() {
  std::erase_if(busy, std::logical_not());
  for (const Ref<VideoPlayer>& player : std::vector(busy)) {
    if (!player) continue;
    VideoPlayer& running = *player;
    try {
      running.Advance();
    } catch (const std::exception& error) {
      running.Fail(error.what());
    }
  }
}

void VideoPlayer::Advance() {
  if (preparingFor_) GoOnPreparing();
  if (!prepared_) return;
  if (!clip_) throw std::runtime_error("the clip is gone");
  if (playing_) MoveOn();
  if (prepared_ && (playing_ || shownFrame_ >= 0)) Show();
}

void VideoPlayer::GoOnPreparing() {
  if (!clip_) throw std::runtime_error("there is no clip");
  if (!(Length() > 0)) throw std::runtime_error("the clip has no frames or no frame rate");
  if (!decoder_) decoder_ = clip_->Open();
  if (!decoder_->Frame(Frame())) {
    *preparingFor_ += Time::RealDelta();
    if (*preparingFor_ >= TimeOut) throw std::runtime_error(Format("not prepared after {0} s", TimeOut));
    return;
  }
  preparingFor_.reset();
  prepared_ = true;
  Guard(Prepared);
}

void VideoPlayer::MoveOn() {
  if (std::exchange(placed_, false)) return StartSound();
  time_ += Time::RealDelta();
  const double length = Length();
  if (time_ < length - Tolerance) return;
  if (Loop) {
    time_ = std::fmod(std::max(time_, length), length);
    StartSound();
  } else {
    time_ = length;
    ended_ = true;
    Pause();
  }
  Guard(EndReached);
}

void VideoPlayer::Show() {
  const int frame = Frame();
  const Ref<Texture> output = Output();
  if (frame == shownFrame_ && output == shownIn_) return;
  const Picture* picture = decoder_->Frame(frame);
  if (!picture) return;
  OwnTexture()->SetPixels(*picture);
  if (TargetTexture) Graphics::Blit(ownTexture_, TargetTexture);
  shownFrame_ = frame;
  shownIn_ = output;
  Guard([&] { FrameShown(frame); });
}

void VideoPlayer::StartSound() {
  if (!clip_->Sound) return;
  if (!Speaker) Speaker = Owner().AddComponent<AudioPlayer>([](AudioPlayer& added) { added.PlayOnEnable = false; });
  Speaker->Clip = clip_->Sound;
  Speaker->Play();
  Speaker->SetTime(Time());
}

void VideoPlayer::StopSound() {
  if (IsPlaying() && Speaker && clip_ && clip_->Sound) Speaker->Stop();
}

void VideoPlayer::Fail(const std::string& message) {
  Stop();
  if (Failed.IsEmpty() && IsAlive()) Log::Error("The video of \"{0}\" cannot be played: {1}", Owner().Path(), message);
  Guard([&] { Failed(message); });
}

void VideoPlayer::OnEnable() {
  if (PlayOnEnable && clip_) Play();
}

void VideoPlayer::OnDisable() { Stop(); }

AT_STAGE(RunVideos, Stage::Engine) { Loop::Add(Loop::Phase::Animation, &VideoPlayer::AdvanceAll, 1); }
AT_STAGE(ForgetVideos, Stage::EngineShutdown) { busy.clear(); }

DESCRIBE(VideoPlayer) {
  using P = VideoPlayer;
  type.Inherits<Component>()
      .Field<&P::clip_, &P::SetClip>("Clip")
      .Fields<&P::TargetTexture, &P::Speaker, &P::PlayOnEnable, &P::Loop, &P::TimeOut>()
      .State<&P::Prepared, &P::Failed, &P::FrameShown, &P::EndReached>()
      .Properties<&P::IsPrepared, &P::IsPlaying, &P::Time, &P::Length, &P::Output>()
      .Property<&P::Frame, &P::SetFrame>()
      .Methods<&P::Prepare, &P::Play, &P::Pause, &P::Stop>();
}

}  // namespace engine
