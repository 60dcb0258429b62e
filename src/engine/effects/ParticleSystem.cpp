// A system's runs and notices. ParticleMotion.cpp and ParticleDrawing.cpp hold the rest.
#include "engine/effects/ParticleSystem.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/ComponentChecks.h"

namespace engine {

// Visits this system and, if asked, those of the objects below it. Other systems on the same
// object are left out, so calls on one do not steer its neighbours.
template <class F>
void ParticleSystem::ForEachSystem(Descendants descendants, F visit) {
  if (descendants == Descendants::Skip || GetTransform().ChildCount() == 0) return visit(*this);
  for (const auto& system : GetComponentsInChildren<ParticleSystem>()) {
    if (system == this || &system->Owner() != &Owner()) visit(*system);
  }
}

void ParticleSystem::Play(Descendants descendants) {
  ForEachSystem(descendants, [](ParticleSystem& system) {
    if (!IsSwitchedOn(system)) return;
    // A paused or emitting system just goes on. One that has ceased to emit begins a new run, and
    // the particles still alive from the old one stay.
    const bool goesOn = system.emitting_ || system.IsPaused();
    system.paused_ = false;
    if (!goesOn) system.Begin();
  });
}

void ParticleSystem::Pause(Descendants descendants) {
  ForEachSystem(descendants, [](ParticleSystem& system) { system.paused_ = true; });
}

// Ends emission only; living particles move on until their time is up, since the pause is lifted
// as well.
void ParticleSystem::Stop(Descendants descendants) {
  ForEachSystem(descendants, [](ParticleSystem& system) {
    system.emitting_ = system.paused_ = false;
    // Remembers a stop that comes before OnEnable, which would otherwise start the system in spite
    // of it.
    system.stoppedWhileWaking_ = IsSwitchedOn(system) && !system.IsActiveAndEnabled();
  });
}

// Emission is not touched, so a playing system fills up again.
void ParticleSystem::Clear(Descendants descendants) {
  ForEachSystem(descendants, [](ParticleSystem& system) { system.particles_.clear(); });
}

void ParticleSystem::StopAndClear(Descendants descendants) {
  Stop(descendants);
  Clear(descendants);
}

void ParticleSystem::Simulate(float seconds, Descendants descendants) {
  // The check comes before any system is visited, so a refused call changes none of them.
  if (!IsSize(seconds)) {
    return Log::Error("The particles of {0} cannot move on by {1} s", Owner().Path(), seconds);
  }
  ForEachSystem(descendants, [&](ParticleSystem& system) {
    system.Advance(seconds);
    // Pausing keeps OnLateFrame from adding frame time to the simulated state. Hits are still
    // reported there, because ReportHits runs for paused systems too.
    system.paused_ = true;
  });
}

void ParticleSystem::Begin() {
  if (!HasSoundSettings()) {
    return Log::Error("The particles of {0} have a time, rate, speed or size that is negative or not finite",
                      Owner().Path());
  }
  // A Seed other than 0 repeats the same draws on each run. Otherwise the instance id fills the
  // high 32 bits and the run count the low ones, so runs and systems differ: id 5 in its first run
  // gives 5 * 2^32 + 1.
  random_ = RandomSource(Seed != 0 ? Seed : static_cast<uint64_t>(InstanceId()) << 32 | ++runs_);
  const bool warms = Loop && Prewarm;
  // A prewarmed system ignores StartDelay, as a negative time_ would use up part of the warming.
  time_ = warms ? 0 : -StartDelay;
  owed_ = 0;
  emitting_ = stopIsUnreported_ = true;
  // Needs time_, owed_ and emitting_ from above, since Advance does nothing for a stopped system.
  // One whole round is played at once.
  if (warms) Advance(Duration);
  // The object is often put in its place only after it was started.
  lastPosition_.reset();
}

bool ParticleSystem::HasSoundSettings() const {
  const auto isMeasure = [](float value) { return IsSize(value); };
  return std::ranges::all_of(std::array{Duration, StartDelay, Rate, Drag, StartLifetime.Least, StartLifetime.Most,
                                        StartSize.Least, StartSize.Most},
                             isMeasure) &&
         std::isfinite(StartSpeed.Least + StartSpeed.Most) && StartSizeByAxis.IsFinite() && Acceleration.IsFinite();
}

void ParticleSystem::OnEnable() {
  Renderer::OnEnable();
  // The exchange comes first so that the mark is cleared even when PlayOnEnable is off. Skip
  // leaves child systems to their own OnEnable.
  if (!std::exchange(stoppedWhileWaking_, false) && PlayOnEnable) Play(Descendants::Skip);
}

void ParticleSystem::OnDisable() {
  Renderer::OnDisable();
  particles_.clear();
  hit_.clear();
  // With stopIsUnreported_ cleared, disabling a system sends no stop notice.
  emitting_ = paused_ = stopIsUnreported_ = false;
}

// Reports follow the movement, so hits of this frame are told in the same frame, and before the
// notice that the system has stopped.
void ParticleSystem::OnLateFrame() {
  if (!paused_) Advance(Time::Delta());
  ReportHits();
  ReportStop();
}

// A listener may disable or destroy either object.
void ParticleSystem::ReportHits() {
  // The list is taken out first, so hits that listeners cause go into a fresh one and wait for the
  // next report.
  for (const Ref<SceneObject>& other : std::exchange(hit_, {})) {
    if (other && IsActiveAndEnabled()) Owner().Notify(&Component::OnParticleCollision, *other);
    if (other && OwnerIfAny()) other->Notify(&Component::OnParticleCollision, Owner());
  }
}

void ParticleSystem::ReportStop() {
  if (!stopIsUnreported_ || !IsStopped()) return;
  if (StopAction != ParticleStopAction::Notify) {
    stopIsUnreported_ = false;
    return;
  }
  bool allRest = true;
  // The notice waits for the systems below as well. Until they rest, the flag stays set and the
  // question is asked again each frame.
  ForEachSystem(Descendants::Include, [&](ParticleSystem& system) { allRest &= system.IsStopped(); });
  if (!allRest) return;
  // Cleared before the notice: a listener may call Play, and Begin then sets the flag for the new
  // run, which clearing it afterwards would undo.
  stopIsUnreported_ = false;
  Owner().Notify(&Component::OnParticlesStopped);
}

DESCRIBE(ParticleSystem) {
  using T = ParticleSystem;
  type.Inherits<Renderer>()
      .Fields<&T::Duration, &T::StartDelay, &T::Loop, &T::Prewarm, &T::PlayOnEnable, &T::StopAction, &T::Seed>()
      .Fields<&T::Rate, &T::Bursts, &T::MaxParticles, &T::Shape, &T::Space>()
      .Fields<&T::StartLifetime, &T::StartSpeed, &T::StartSize, &T::StartSizeByAxis, &T::StartRotation, &T::Spin,
              &T::StartColor>()
      .Fields<&T::SizeOverLife, &T::SizeOverLifeX, &T::SizeOverLifeY, &T::SizeOverLifeZ, &T::ColorOverLife,
              &T::Acceleration, &T::Drag, &T::Collision>()
      .Fields<&T::Look, &T::StreakSeconds, &T::Mesh>()
      .Properties<&T::IsPlaying, &T::IsPaused, &T::IsStopped, &T::IsEmitting, &T::PlaybackTime, &T::ParticleCount>();
  // Described calls that leave the argument out include the systems below, here and in the methods
  // that follow.
  type.Methods<&T::Play>().Defaults({Descendants::Include});
  type.Methods<&T::Pause>().Defaults({Descendants::Include});
  type.Methods<&T::Stop>().Defaults({Descendants::Include});
  type.Methods<&T::Clear>().Defaults({Descendants::Include});
  type.Methods<&T::StopAndClear>().Defaults({Descendants::Include});
  type.Methods<&T::Simulate>().Defaults({Descendants::Include});
}

}  // namespace engine
