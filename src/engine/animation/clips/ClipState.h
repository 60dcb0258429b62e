#pragma once
#include "engine/animation/clips/Pose.h"

namespace engine {

namespace detail {
class ClipMixer;
}

// One clip on one player. What is set here before it plays holds when it does.
class ClipState {
 public:
  ClipState(std::string name, Ref<AnimationClip> clip) : Wrap(clip->Wrap), name_(std::move(name)), clip_(clip) {}

  WrapMode Wrap;
  int Layer = 0;  // a higher one covers the lower ones

  const std::string& Name() const { return name_; }
  Ref<AnimationClip> Clip() const { return clip_; }
  float Length() const { return clip_ ? clip_->Length() : 0; }
  bool IsPlaying() const { return playing_; }

  // Seconds played; it goes on beyond the length, and is 0 again when the clip stops. A jump raises no events.
  float Time() const { return static_cast<float>(time_); }
  void SetTime(float seconds);
  // In lengths.
  float NormalizedTime() const { return Length() > 0 ? Time() / Length() : 0; }
  void SetNormalizedTime(float lengths) { SetTime(lengths * Length()); }
  // Below 0 it plays backwards.
  float Speed() const { return speed_; }
  void SetSpeed(float speed);
  float Weight() const { return weight_; }
  // Ends a fade.
  void SetWeight(float weight);

 private:
  friend class detail::ClipMixer;

  bool Accepts(float value, const char* what) const;
  bool Repeats() const { return Wrap == WrapMode::Loop || Wrap == WrapMode::PingPong; }
  void Stop();
  void FadeTo(float weight, float seconds, bool thenStop);
  // Adds the events that it passes.
  void Advance(float seconds, std::vector<ClipEvent>& events);
  void ListEvents(double from, double to, std::vector<ClipEvent>& events) const;
  double Laps() const;
  // Of the player's time, until the end of this lap.
  float SecondsLeft() const;
  float TimeInClip() const;

  std::string name_;
  Ref<AnimationClip> clip_;
  detail::Pose::Binding binding_;
  double time_ = 0, laps_ = 0;
  float speed_ = 1, weight_ = 0;
  float wantedWeight_ = 0, fadeRate_ = 0;
  bool playing_ = false, fadingOut_ = false;
  bool placed_ = true;   // an event at this very time is still to come
  bool lapped_ = false;  // in the last step

  DESCRIBED(ClipState)
};

}  // namespace engine
