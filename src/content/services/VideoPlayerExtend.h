#pragma once
#include "engine/scene/Component.h"
#include "framework/game/config/VideoSettingConfig.h"

namespace engine {
class RawImage;
class RenderTexture;
class VideoPlayer;
}  // namespace engine

namespace Morrowgate::Tools::VideoManager {

DESCRIBED_ENUM(VideoPlayerState, preparing, prepared, playing, stop, Error);

// Plays a clip of the VideoSettingConfig into a texture of the clip's size. Being disabled resets it.
class VideoPlayerExtend : public engine::Component {
 public:
  VideoConfig Config;                            // of the clip prepared last
  engine::Ref<engine::RawImage> targetRawImage;  // for its user
  VideoManager::VideoPlayerState VideoPlayerState = VideoManager::VideoPlayerState::stop;

  // That of its object; added when there is none.
  engine::Ref<engine::VideoPlayer> VideoPlayer();
  // None until it plays.
  engine::Ref<engine::RenderTexture> Rt() const { return texture_; }
  // In seconds.
  float GetClipTime() const;

  // One of the two handlers is called later. A clip that is not ready within five seconds has failed.
  void PreloadVideoPlayer(const std::string& pConfigName, bool IsForceReload = false,
                          engine::Callback<> errorHandler = nullptr, engine::Callback<> preparedHandler = nullptr);
  void Play();
  // Into a new texture.
  void PlayFromFirstFrame();
  // The state stays `playing`.
  void Pause();
  void Stop();
  void ResetVideoPlayer();

  engine::Ref<engine::RenderTexture> GetTempRT(bool IsFourceReset = false);
  void ReleaseRt();

 protected:
  void OnWake() override { VideoPlayer(); }
  void OnDisable() override;

 private:
  void OnPrepared();
  void OnError(const std::string& message);
  void Fail();

  engine::Ref<engine::VideoPlayer> player_;
  engine::Ref<engine::RenderTexture> texture_;
  engine::Callback<> preparedCall_, erroredCall_;
  engine::RoutineHandle timeOut_;

  DESCRIBED(VideoPlayerExtend)
};

}  // namespace Morrowgate::Tools::VideoManager
