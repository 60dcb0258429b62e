#pragma once
#include "engine/scene/Component.h"
#include "engine/video/VideoClip.h"

namespace engine {

class AudioPlayer;
class RenderTexture;
class Texture;

// Plays a clip into a texture, by real time. It prepares also while it is inactive; being disabled stops it. Notices
// come from the frame loop, never from inside a call, and an exception in one is logged.
class VideoPlayer : public Component {
 public:
  Ref<RenderTexture> TargetTexture;  // the picture is stretched over it; see Output
  Ref<AudioPlayer> Speaker;          // for the clip's sound; without one, the player adds one to its object
  bool PlayOnEnable = false;
  bool Loop = false;
  float TimeOut = 10;  // seconds after which a preparation has failed

  Signal<> Prepared;
  Signal<const std::string&> Failed;  // the player has stopped; without a listener, the message is logged
  Signal<int> FrameShown;
  Signal<> EndReached;  // at each loop; without one, the player rests on its last frame

  ~VideoPlayer() override;

  Ref<VideoClip> Clip() const { return clip_; }
  // Stops first.
  void SetClip(Ref<VideoClip> clip);

  // Opens the clip and fetches the first frame, so that Play shows it at once. A player that is prepared already only
  // raises the notice again.
  void Prepare();
  // Prepares first where it must. After the end, from the start.
  void Play();
  void Pause();
  // Lets go of what was prepared.
  void Stop();
  bool IsPrepared() const { return prepared_; }
  bool IsPlaying() const { return prepared_ && playing_; }

  // From 0. It may be set before playing.
  int Frame() const;
  void SetFrame(int frame);
  // In seconds.
  float Time() const { return static_cast<float>(time_); }
  float Length() const { return clip_ ? clip_->Length() : 0; }
  // What to show: the target, or else a texture of the player's own, which takes the clip's size.
  Ref<Texture> Output();

  // The frame loop's side.
  static void AdvanceAll();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Advance();
  void GoOnPreparing();
  void MoveOn();
  Ref<Texture> OwnTexture();
  void Show();
  void StartSound();
  void StopSound();
  void Fail(const std::string& message);

  Ref<VideoClip> clip_;
  std::unique_ptr<VideoDecoder> decoder_;
  Ref<Texture> ownTexture_;
  Ref<Texture> shownIn_;
  int shownFrame_ = -1;
  double time_ = 0;
  std::optional<float> preparingFor_;  // seconds
  bool prepared_ = false, playing_ = false, ended_ = false;
  bool placed_ = true;  // the frame at time_ is shown before the time moves on

  DESCRIBED(VideoPlayer)
};

}  // namespace engine
