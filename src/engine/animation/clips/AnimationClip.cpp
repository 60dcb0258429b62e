/*
 * Gives a clip its length and, on loading, drops the events and tracks that cannot be played.
 * AddEvent applies the same time check to events from a file and to later ones.
 */
#include "engine/animation/clips/AnimationClip.h"

#include "engine/animation/clips/AnimatedProperty.h"
#include "engine/base/Log.h"
#include "engine/base/types/Describe.h"

namespace engine {
namespace {

// NaN fails the first comparison and infinity the second test.
bool IsTime(float seconds) { return seconds >= 0 && std::isfinite(seconds); }

bool IsSound(const Curve& curve) {
  const auto isSound = [](const Keyframe& key) { return IsTime(key.Time) && std::isfinite(key.Value); };
  // Keys may share a time, but none may come before its predecessor.
  return !curve.Keys.empty() && std::ranges::all_of(curve.Keys, isSound) &&
         std::ranges::is_sorted(curve.Keys, {}, &Keyframe::Time);
}

}  // namespace

float AnimationClip::Length() const {
  // A set Duration wins even over later keys: with 0.5 and a last key at 0.6, the length is 0.5.
  if (Duration > 0) return Duration;
  float length = 0;
  for (const ClipTrack& track : Tracks) length = std::max(length, track.Curve.EndTime());
  // An event after the last key lengthens the clip: keys up to 0.6 and an event at 1 give 1. With
  // neither, it is 0.
  for (const ClipEvent& event : Events) length = std::max(length, event.Time);
  return length;
}

void AnimationClip::AddEvent(ClipEvent event) {
  if (!IsTime(event.Time)) return Log::Error("The clip \"{0}\" has no time {1} for an event", Name, event.Time);
  Events.push_back(std::move(event));
}

void AnimationClip::OnLoaded() {
  // The exchange hands the bad value to the message and leaves 0, so the length then follows from
  // the keys and events.
  if (!IsTime(Duration)) Log::Error("The clip \"{0}\" cannot last {1} s", Name, std::exchange(Duration, 0));
  // Events is emptied first, because AddEvent appends to it while the old list is being walked.
  for (ClipEvent& event : std::exchange(Events, {})) AddEvent(std::move(event));
  std::erase_if(Tracks, [&](const ClipTrack& track) {
    // Parsed only to see whether it can be; the result is not kept.
    if (!AnimatedProperty::Parse(track.Property)) {
      Log::Error("The clip \"{0}\" cannot animate \"{1}\"", Name, track.Property);
    } else if (!IsSound(track.Curve)) {
      Log::Error("The clip \"{0}\" needs finite keys in order of time for \"{1}\"", Name, track.Property);
    } else {
      return false;
    }
    return true;
  });
}

DESCRIBE(ClipTrack) { type.Fields<&ClipTrack::Path, &ClipTrack::Property, &ClipTrack::Curve>(); }
DESCRIBE(ClipEvent) { type.Fields<&ClipEvent::Time, &ClipEvent::Method, &ClipEvent::Argument>(); }

DESCRIBE(AnimationClip) {
  using C = AnimationClip;
  type.Inherits<Asset>()
      .Fields<&C::Tracks, &C::Events, &C::Wrap, &C::Duration, &C::FrameRate>()
      .Properties<&C::Length>()
      .Methods<&C::AddEvent>();
}

}  // namespace engine
