/*
 * Prepares a configured clip on the object's VideoPlayer and plays it into a temporary texture.
 * The state normally goes from stop through preparing and prepared to playing, and Play is
 * accepted only in prepared. Preparation ends through one of three ways: the player's Prepared
 * signal, its Failed signal or the timer, the last two meeting in Fail. ResetVideoPlayer undoes
 * the preparation but keeps the texture, which ReleaseRt gives back.
 */
#include "content/services/VideoPlayerExtend.h"

#include "data/config/StaticDataUtils.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/RenderTexture.h"
#include "engine/ui/graphics/RawImage.h"
#include "engine/video/VideoPlayer.h"
#include "framework/game/time/TimedCallbacks.h"

using namespace engine;

namespace Morrowgate::Tools::VideoManager {
namespace {

using State = VideoPlayerState;

constexpr float PreparationSeconds = 5;

}  // namespace

Ref<VideoPlayer> VideoPlayerExtend::VideoPlayer() {
  if (!player_) player_ = GetComponent<engine::VideoPlayer>();
  if (!player_) player_ = Owner().AddComponent<engine::VideoPlayer>();
  return player_;
}

float VideoPlayerExtend::GetClipTime() const { return player_ ? player_->Length() : 0; }

// A call that is refused, for a clip already prepared or an empty name, only logs and calls
// neither handler.
void VideoPlayerExtend::PreloadVideoPlayer(const std::string& pConfigName, bool IsForceReload, Callback<> errorHandler,
                                           Callback<> preparedHandler) {
  if (VideoPlayerState == State::prepared && !IsForceReload)
    return Log::Error("【VideoPlayer Error】:  Current VideoPlayer has Prepared");
  if (pConfigName.empty()) return Log::Error("【VideoPlayer Error】:  Null ConfigName");
  if (IsForceReload) ResetVideoPlayer();

  // The handlers must be stored after the reset above, which clears both.
  preparedCall_ = std::move(preparedHandler);
  erroredCall_ = std::move(errorHandler);
  Config = StaticDataUtils::Instance()->videoSettingConfig->GetConfig(pConfigName);
  engine::VideoPlayer& player = *VideoPlayer();
  if (Config.clip) player.SetClip(Config.clip);
  player.Loop = Config.IsLoop;
  // Connected before Prepare, so that no result can arrive unheard.
  player.Failed.Add(On<&VideoPlayerExtend::OnError>(this));
  player.Prepared.Add(On<&VideoPlayerExtend::OnPrepared>(this));
  player.Prepare();
  VideoPlayerState = State::preparing;
  timeOut_ = GameHelper::Wait(PreparationSeconds, On<&VideoPlayerExtend::Fail>(this), timeOut_);
}

void VideoPlayerExtend::OnPrepared() {
  // Otherwise the timer would later run Fail on a player that is ready or already playing.
  timeOut_.Stop();
  VideoPlayerState = State::prepared;
  preparedCall_();
}

void VideoPlayerExtend::OnError(const std::string& message) {
  Log::Error("【VideoPlayer Error】: " + message);
  Fail();
}

void VideoPlayerExtend::Fail() {
  // The reset clears erroredCall_ and sets the state to stop, so the handler is copied first and
  // Error is set afterwards. Calling it last lets it start another preload without having that
  // state overwritten.
  const Callback<> errored = erroredCall_;
  ResetVideoPlayer();
  VideoPlayerState = State::Error;
  errored();
}

void VideoPlayerExtend::Play() {
  if (!player_ || VideoPlayerState != State::prepared) return Log::Error("【VideoPlayer Error】:  Play Failed");
  player_->TargetTexture = GetTempRT();
  player_->Play();
  VideoPlayerState = State::playing;
}

void VideoPlayerExtend::PlayFromFirstFrame() {
  if (VideoPlayerState != State::playing) return;
  // The true gives back the old texture and takes another, so the last picture of the previous run
  // is not carried on by this player.
  player_->TargetTexture = GetTempRT(true);
  player_->SetFrame(1);
  player_->Play();
}

void VideoPlayerExtend::Pause() {
  // As the state does not change, Stop and PlayFromFirstFrame still work on a paused film, while
  // Play is refused.
  if (VideoPlayerState == State::playing) player_->Pause();
}

void VideoPlayerExtend::Stop() {
  if (VideoPlayerState != State::playing) return Log::Error("【VideoPlayer Error】:  Stop Failed");
  ResetVideoPlayer();
}

// Removes the connections that PreloadVideoPlayer made, so the next preload does not have its
// handlers called twice. Without a player only the timer is stopped, and the state stays as it is.
void VideoPlayerExtend::ResetVideoPlayer() {
  timeOut_.Stop();
  if (!player_) return;
  preparedCall_ = erroredCall_ = nullptr;
  player_->Failed.Remove(On<&VideoPlayerExtend::OnError>(this));
  player_->Prepared.Remove(On<&VideoPlayerExtend::OnPrepared>(this));
  player_->SetClip(nullptr);
  player_->PlayOnEnable = player_->Loop = false;
  VideoPlayerState = State::stop;
}

// The size comes from the player's clip, so one must be set when a texture is needed. A texture
// already held is returned as it is unless a reset is asked for.
Ref<RenderTexture> VideoPlayerExtend::GetTempRT(bool IsFourceReset) {
  if (IsFourceReset) ReleaseRt();
  if (!texture_) {
    const Ref<VideoClip> clip = VideoPlayer()->Clip();
    texture_ = RenderTexture::GetTemporary(clip->Width(), clip->Height());
  }
  return texture_;
}

void VideoPlayerExtend::ReleaseRt() {
  // The texture's next user must not get this film drawn into it.
  if (player_ && player_->TargetTexture == texture_) player_->TargetTexture = nullptr;
  // The member is emptied in the same step, so Rt gives none from here on.
  RenderTexture::ReleaseTemporary(std::exchange(texture_, nullptr));
}

void VideoPlayerExtend::OnDisable() {
  // The reset below does not release the texture, so it is done here.
  ReleaseRt();
  ResetVideoPlayer();
}

DESCRIBE(VideoPlayerExtend) {
  using P = VideoPlayerExtend;
  type.Inherits<Component>()
      .Fields<&P::targetRawImage>()
      .State<&P::Config, &P::VideoPlayerState>()
      .Properties<&P::VideoPlayer, &P::Rt>()
      .Methods<&P::GetClipTime, &P::Play, &P::PlayFromFirstFrame, &P::Pause, &P::Stop, &P::ResetVideoPlayer,
               &P::ReleaseRt, &P::GetTempRT>()
      .Defaults({false})
      .Methods<&P::PreloadVideoPlayer>()
      .Defaults({false, nullptr, nullptr});
}

}  // namespace Morrowgate::Tools::VideoManager
