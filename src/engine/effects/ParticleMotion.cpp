/*
 * Moves particles, gives birth to new ones and finds what they hit. Advance cuts the time into
 * short steps; in each, the old particles move first and Emit then adds the new ones. Spawn passes
 * a newborn through Move for the part of the step it has already lived, so both kinds follow the
 * same motion and collisions. Advance must set acceleration_ before either happens. Collide only
 * collects the objects in hit_, and they are notified later in the frame.
 */
#include "engine/effects/ParticleSystem.h"
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"

namespace engine {
namespace {

constexpr float LongestStep = 0.05f;
constexpr int MostSteps = 400;  // beyond that they grow
// Keeps the loop in Emit moving on even with a Duration of 0.
constexpr double ShortestRound = 0.01;
constexpr double Tolerance = detail::GameClock::Tolerance;
constexpr float Clearance = 0.001f;  // keeps a bounced particle outside the collider

// A system that is scaled to nothing has no inverse, and gives zero.
Vector3 ToLocalVector(const Matrix4& toWorld, Vector3 vector) { return toWorld.Inverse().MultiplyVector(vector); }

}  // namespace

void ParticleSystem::Advance(float seconds) {
  if (IsStopped() || seconds <= 0) return;
  const Vector3 position = GetTransform().Position();
  // The first call after a start has no last position and counts as no movement.
  const Vector3 way = position - std::exchange(lastPosition_, position).value_or(position);
  acceleration_ = Acceleration == Vector3::Zero ? Vector3::Zero : ToLocalVector(ToWorldSpace(), Acceleration);

  // 0.12 s gives 3 steps of 0.04 s. 30 s would need 600, so it gets 400 steps of 0.075 s.
  const int steps = Clamp(CeilToInt(seconds / LongestStep), 1, MostSteps);
  const float step = seconds / steps;
  for (int i = 1; i <= steps; ++i) {
    size_t kept = 0;
    for (Particle& particle : particles_) {
      // Survivors close up towards the front in their old order.
      if (Move(particle, step)) particles_[kept++] = particle;
    }
    // The dead leave before Emit, which makes room under MaxParticles, and newborns are not moved
    // a second time in this step.
    particles_.resize(kept);
    Emit(step, (steps - i) * step, way / seconds);
  }
}

// Each particle is born at its own moment of the step, and where the object was then, so that a stream is even at any
// frame rate. The step ends `ago` seconds before the object has reached its present place.
void ParticleSystem::Emit(float seconds, float ago, Vector3 objectVelocity) {
  const double round = Duration > ShortestRound ? Duration : ShortestRound;
  // Limits one call to 400 rounds, which is 4 s of the shortest round.
  double left = std::min<double>(seconds, round * MostSteps);
  const auto spawn = [&](double after) {
    // `after` counts from the start of the current span, and `left` still includes that span. With
    // 0.05 s left, a birth after 0.02 s gives an age of 0.03 s. For this reason `left` may shrink
    // only after the span's births.
    const auto age = static_cast<float>(std::max(left - after, 0.0));
    Spawn(age, objectVelocity * -(age + ago));
  };

  while (emitting_ && left > 0) {
    // A span ends at the end of the start delay, of the round or of the step, whichever comes
    // first. With time_ at -0.02 and 0.05 s left, 0.02 s pass without births and the other 0.03 s
    // emit.
    const double span = std::min(left, time_ < 0 ? -time_ : std::max(round - time_, 0.0));
    if (time_ >= 0) {
      for (const ParticleBurst& burst : Bursts) {
        // The end is excluded, so a burst on the border of two spans fires only in the later one.
        if (burst.Time < time_ || burst.Time >= time_ + span) continue;
        for (int i = std::min(burst.Count, MaxParticles); i > 0; --i) spawn(burst.Time - time_);
      }
      if (Rate > 0 && std::isfinite(Rate)) {
        // owed_ carries the fraction over. Rate 10, a span of 0.25 s and 0.3 owed make 2.8: two
        // births, after 0.07 s and 0.17 s, and 0.8 stays owed. The tolerance lets a total just
        // short of a whole number count as that number.
        const double total = owed_ + Rate * span, due = std::floor(total + Tolerance);
        for (int i = 1; i <= std::min<double>(due, MaxParticles); ++i) spawn((i - owed_) / Rate);
        owed_ = total - due;
      }
    }
    time_ += span;
    left -= span;
    if (time_ < round - Tolerance) continue;
    emitting_ = Loop;
    if (Loop) time_ = 0;
  }
}

void ParticleSystem::Spawn(float age, Vector3 offset) {
  if (ParticleCount() >= MaxParticles) return;
  const Ray start = Shape.Draw(random_);
  Particle particle{.Position = start.Origin,
                    .Velocity = start.Direction * StartSpeed.Draw(random_),
                    .Size = StartSizeByAxis * StartSize.Draw(random_),
                    .Rotation = StartRotation.Draw(random_),
                    .Spin = Spin.Draw(random_),
                    .Lifetime = StartLifetime.Draw(random_)};
  // From here a world-space particle no longer follows the object. In Self space it keeps local
  // values and moves along with it.
  if (Space == engine::Space::World) {
    const Matrix4& pose = GetTransform().LocalToWorld();
    particle.Position = pose.MultiplyPoint(particle.Position) + offset;
    particle.Velocity = pose.MultiplyVector(particle.Velocity);
    particle.Size = Scale(particle.Size, GetTransform().WorldScale());
  }
  // One whose lifetime is over before the step ends is never added.
  if (Move(particle, age)) particles_.push_back(particle);
}

bool ParticleSystem::Move(Particle& particle, float seconds) {
  particle.Age += seconds;
  // Written as a negation so that NaN ends the particle too.
  if (!(particle.Age < particle.Lifetime - Tolerance)) return false;
  const Vector3 from = particle.Position, before = particle.Velocity;
  particle.Velocity += acceleration_ * seconds;
  // The exponential makes the loss of speed independent of how the time is cut into steps.
  if (Drag > 0) particle.Velocity *= std::exp(-Drag * seconds);
  // The mean of the old and new velocity is exact for constant acceleration without drag: from
  // rest, 10 for 0.1 s gives speed 1 and a way of 0.05.
  particle.Position += (before + particle.Velocity) * (seconds / 2);
  particle.Rotation += particle.Spin * seconds;
  if (!particle.Position.IsFinite()) return false;
  return Collision.Layers == LayerMask::Nothing || Collide(particle, from);
}

bool ParticleSystem::Collide(Particle& particle, Vector3 from) {
  const Matrix4 toWorld = ToWorldSpace();
  const Ray way{toWorld.MultiplyPoint(from), toWorld.MultiplyVector(particle.Position - from)};
  // The first hit that is not a skipped trigger settles the step; the rest of the way after a
  // bounce is dropped.
  for (const RaycastHit& hit : Physics::RaycastAll(way, way.Direction.Magnitude(), Collision.Layers)) {
    if (hit.Collider->IsTrigger() && !Collision.HitsTriggers) continue;
    // A collider of a body stands for the object of that body.
    const Ref<RigidBody> body = hit.Collider->AttachedBody();
    const Ref<SceneObject> other = body ? body->Owner() : hit.Owner();
    // However many particles hit an object, it is listed once.
    if (std::ranges::find(hit_, other) == hit_.end()) hit_.push_back(other);
    if (!Collision.Bounce) return false;
    const Vector3 velocity = Reflect(toWorld.MultiplyVector(particle.Velocity), hit.Normal) * *Collision.Bounce;
    particle.Position = toWorld.Inverse().MultiplyPoint(hit.Point + hit.Normal * Clearance);
    particle.Velocity = ToLocalVector(toWorld, velocity);
    break;
  }
  return true;
}

}  // namespace engine
