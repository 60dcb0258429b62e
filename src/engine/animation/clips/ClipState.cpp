#include "engine/animation/clips/ClipState.h"

#include "engine/base/types/Describe.h"

namespace engine {
namespace {

constexpr double Tolerance = detail::GameClock::Tolerance;
// Of a very short clip, a long frame raises the events of only so many laps.
constexpr int MostLapsInStep = 16;

}  // namespace

bool ClipState::Accepts(float value, const char* what) const {
  if (!std::isfinite(value)) Log::Error("The {0} given to the clip \"{1}\" is not finite", what, name_);
  return std::isfinite(value);
}

void ClipState::SetTime(float seconds) {
  if (!Accepts(seconds, "time")) return;
  // One that is put where it has come to by itself has raised the events of that moment.
  placed_ = placed_ || std::abs(seconds - time_) > Tolerance;
  time_ = seconds;
  laps_ = speed_ < 0 ? Laps() : std::min(laps_, Laps());
}

void ClipState::SetSpeed(float speed) {
  if (Accepts(speed, "speed")) speed_ = speed;
}

void ClipState::SetWeight(float weight) { FadeTo(weight, 0, false); }

void ClipState::Stop() {
  playing_ = lapped_ = false;
  placed_ = true;
  time_ = laps_ = 0;
  SetWeight(0);
}

void ClipState::FadeTo(float weight, float seconds, bool thenStop) {
  if (!Accepts(weight, "weight")) return;
  weight = Clamp01(weight);
  if (!(seconds > 0)) weight_ = weight;
  // Asking again for a fade that is under way must not slow it down.
  const float rate = weight == weight_ ? 0 : std::abs(weight - weight_) / seconds;
  fadeRate_ = weight == wantedWeight_ && weight != weight_ ? std::max(fadeRate_, rate) : rate;
  wantedWeight_ = weight;
  fadingOut_ = thenStop;
}

double ClipState::Laps() const {
  const double length = Length();
  if (Repeats()) return length > 0 ? std::floor((time_ + Tolerance) / length) : 0;
  return speed_ < 0 ? time_ <= Tolerance : time_ >= length - Tolerance;
}

float ClipState::SecondsLeft() const {
  if (lapped_ || Length() == 0) return 0;
  const float time = Repeats() ? Repeat(Time(), Length()) : TimeInClip();
  const float left = speed_ < 0 ? time : Length() - time;
  return left == 0 ? 0 : speed_ == 0 ? INFINITY : left / std::abs(speed_);
}

float ClipState::TimeInClip() const {
  const float length = Length();
  if (!Repeats() || length == 0) return Clamp(Time(), 0.0f, length);
  const auto time = static_cast<float>(std::fmod(time_, 2.0 * length));
  return Wrap == WrapMode::Loop ? Repeat(time, length) : PingPong(time, length);
}

void ClipState::Advance(float seconds, std::vector<ClipEvent>& events) {
  const bool arrives = std::abs(wantedWeight_ - weight_) <= fadeRate_ * (seconds + Tolerance);
  weight_ = arrives ? wantedWeight_ : MoveTowards(weight_, wantedWeight_, fadeRate_ * seconds);

  const double from = time_;
  time_ += static_cast<double>(seconds) * speed_;
  if (time_ != from) {
    if (weight_ > 0) ListEvents(from, time_, events);
    placed_ = false;
  }
  const double before = std::exchange(laps_, Laps());
  lapped_ = Repeats() ? laps_ != before : laps_ > before;
}

void ClipState::ListEvents(double from, double to, std::vector<ClipEvent>& events) const {
  if (clip_->Events.empty()) return;
  const double length = Length(), direction = to > from ? 1 : -1, way = std::abs(to - from) + Tolerance;
  const double period = !Repeats() ? 0 : Wrap == WrapMode::Loop ? length : 2 * length;

  std::vector<std::pair<double, const ClipEvent*>> passed;  // by their distance from the start of the step
  const auto visit = [&](const ClipEvent& event, double time) {
    double distance = (time - from) * direction;
    if (placed_ && std::abs(distance) <= Tolerance) passed.emplace_back(0, &event);
    if (period > 0) distance -= period * (std::ceil((distance - Tolerance) / period) - 1);
    for (int lap = 0; lap < (period > 0 ? MostLapsInStep : 1); ++lap, distance += period) {
      if (distance > Tolerance && distance <= way) passed.emplace_back(distance, &event);
    }
  };
  for (const ClipEvent& event : clip_->Events) {
    const double time = std::min<double>(event.Time, length);
    visit(event, time);
    if (Wrap == WrapMode::PingPong && time > 0 && time < length) visit(event, period - time);
  }
  std::ranges::sort(passed);
  for (const auto& [distance, event] : passed) events.push_back(*event);
}

DESCRIBE(ClipState) {
  using S = ClipState;
  type.State<&S::Wrap, &S::Layer>()
      .Properties<&S::Name, &S::Clip, &S::Length, &S::IsPlaying>()
      .Property<&S::Time, &S::SetTime>()
      .Property<&S::NormalizedTime, &S::SetNormalizedTime>()
      .Property<&S::Speed, &S::SetSpeed>()
      .Property<&S::Weight, &S::SetWeight>();
}

}  // namespace engine
