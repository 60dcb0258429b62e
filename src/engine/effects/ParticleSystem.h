#pragma once
#include "engine/base/math/Curve.h"
#include "engine/base/system/Random.h"
#include "engine/effects/ParticleSettings.h"
#include "engine/render/renderers/Renderer.h"

namespace engine {

class Mesh;

// Notify: the object's components get OnParticlesStopped in the frame in which this system and all below it have come
// to rest, by themselves or after Stop. Never inside a call, and not when the system was disabled or played again.
DESCRIBED_ENUM(ParticleStopAction, Nothing, Notify);

// A square that faces the camera, the same drawn out along its way, one that lies in the xz plane, or a mesh.
// A square whose material has no texture shows a soft dot.
DESCRIBED_ENUM(ParticleLook, Billboard, Streak, Flat, Mesh);

// Whether an operation also reaches the systems on active descendants.
DESCRIBED_ENUM(Descendants, Include, Skip);

// In the space of its system.
struct Particle {
  Vector3 Position;
  Vector3 Velocity;
  Vector3 Size;  // at birth
  float Rotation = 0, Spin = 0;
  float Age = 0, Lifetime = 0;
};

// Emits, moves and draws particles, in game time and whether or not anything sees them. Settings may change at any
// moment; the first particles of a run are born late in the frame, so they follow what is set right after Play.
// Disabling it stops it and removes its particles.
//
//   - ParticleSystem:
//       {Duration: 0.3, Loop: false, Rate: 0, Bursts: [[0, 30]], Shape: {Form: Sphere}, StartSpeed: [2, 6],
//        StartLifetime: 0.5, StartSize: 0.2, ColorOverLife: [[0, yellow], [1, "#FF000000"]], Look: Streak}
class ParticleSystem : public Renderer {
 public:
  float Duration = 1;  // of one round of emission
  float StartDelay = 0;
  bool Loop = true;
  bool Prewarm = false;  // a loop begins as if it had run one round
  bool PlayOnEnable = true;
  ParticleStopAction StopAction = ParticleStopAction::Nothing;
  int Seed = 0;  // 0: each run differs. The game's own generator is never drawn from.

  float Rate = 10;  // particles a second
  std::vector<ParticleBurst> Bursts;
  int MaxParticles = 1000;
  EmitterShape Shape;
  engine::Space Space = engine::Space::Self;  // in World, particles stay behind when the object moves

  FloatRange StartLifetime = 1;
  FloatRange StartSpeed = 1;
  FloatRange StartSize = 1;
  Vector3 StartSizeByAxis = Vector3::One;  // times StartSize
  FloatRange StartRotation;                // degrees, about the axis that it faces along; a mesh turns about y
  FloatRange Spin;                         // degrees a second
  Color StartColor = Color::White;

  // Factors over a life from 0 to 1. Without keys they are 1.
  Curve SizeOverLife, SizeOverLifeX, SizeOverLifeY, SizeOverLifeZ;
  std::vector<ColorKey> ColorOverLife;
  Vector3 Acceleration;  // in the world
  float Drag = 0;        // 1 leaves about a third of the speed after a second
  ParticleCollision Collision;

  ParticleLook Look = ParticleLook::Billboard;
  float StreakSeconds = 0.05f;  // a streak reaches back to where its particle was that long ago
  Ref<engine::Mesh> Mesh;

  // Resumes, or begins a run unless it is emitting. Nothing happens to a system that is disabled or inactive.
  void Play(Descendants descendants = Descendants::Include);
  void Pause(Descendants descendants = Descendants::Include);
  // Ends the emission; the particles live on.
  void Stop(Descendants descendants = Descendants::Include);
  void Clear(Descendants descendants = Descendants::Include);
  void StopAndClear(Descendants descendants = Descendants::Include);
  // Moves a run on by hand, whatever the time scale is, and leaves it paused.
  void Simulate(float seconds, Descendants descendants = Descendants::Include);

  // A run lasts until the emission has ended and the last particle is gone.
  bool IsPlaying() const { return !IsStopped() && !paused_; }
  bool IsPaused() const { return !IsStopped() && paused_; }
  bool IsStopped() const { return !emitting_ && particles_.empty(); }
  bool IsEmitting() const { return emitting_; }
  // Within the current round.
  float PlaybackTime() const { return static_cast<float>(std::max(time_, 0.0)); }
  int ParticleCount() const { return static_cast<int>(particles_.size()); }
  std::span<const Particle> Particles() const { return particles_; }

  Bounds WorldBounds() const override;
  void Draw(DrawQueue& queue) override;

 protected:
  std::string_view DefaultShader() const override { return "Particle"; }
  void OnEnable() override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  template <class F>
  void ForEachSystem(Descendants descendants, F visit);
  void Begin();
  bool HasSoundSettings() const;
  void Advance(float seconds);
  void Emit(float seconds, float ago, Vector3 objectVelocity);
  void Spawn(float age, Vector3 offset);
  // False when the particle has ended.
  bool Move(Particle& particle, float seconds);
  bool Collide(Particle& particle, Vector3 from);
  void ReportHits();
  void ReportStop();

  Matrix4 ToWorldSpace() const { return Space == engine::Space::Self ? GetTransform().LocalToWorld() : Matrix4(); }
  Vector3 SizeOf(const Particle& particle) const;

  std::vector<Particle> particles_;  // oldest first
  std::vector<Ref<SceneObject>> hit_;
  RandomSource random_{0};
  std::optional<Vector3> lastPosition_;
  Vector3 acceleration_;  // in the particles' space
  double time_ = 0;       // below 0 during the delay
  double owed_ = 0;       // the fraction of a particle that the rate has gathered
  uint32_t runs_ = 0;
  bool emitting_ = false;
  bool paused_ = false;
  bool stopIsUnreported_ = false;
  bool stoppedWhileWaking_ = false;

  DESCRIBED(ParticleSystem)
};

}  // namespace engine
