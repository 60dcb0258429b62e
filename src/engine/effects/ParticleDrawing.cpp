/*
 * Turns the living particles into squares, streaks or meshes for the draw queue, and computes
 * bounds that enclose them. Both parts take a particle's size from SizeOf, so a change to it
 * reaches the bounds as well. Particles are stored in the system's own space or in world space,
 * and ToWorldSpace brings either to the world. A change to how far a look reaches in Draw needs
 * the same change in WorldBounds.
 */
#include "engine/effects/ParticleSystem.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/materials/Material.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/render/renderers/DrawQueue.h"
#include "engine/render/textures/Texture.h"

namespace engine {
namespace {

// A curve without keys leaves the size as it is.
float Factor(const Curve& curve, float life) { return curve.Keys.empty() ? 1 : curve.Evaluate(life); }

// `right` and `up` reach from its centre to its edges.
void AddSquare(Triangles& triangles, Vector3 centre, Vector3 right, Vector3 up, Color tint) {
  const Vector3 normal = Cross(up, right).Normalized();
  triangles.AddQuad({centre - right - up, {0, 0}, tint, normal}, {centre - right + up, {0, 1}, tint, normal},
                    {centre + right + up, {1, 1}, tint, normal}, {centre + right - up, {1, 0}, tint, normal});
}

}  // namespace

Vector3 ParticleSystem::SizeOf(const Particle& particle) const {
  // Move keeps only particles younger than their Lifetime, so this does not divide by zero.
  const float life = particle.Age / particle.Lifetime;
  const Vector3 byAxis{Factor(SizeOverLifeX, life), Factor(SizeOverLifeY, life), Factor(SizeOverLifeZ, life)};
  // A size of (2, 1, 1) with 0.5 on the x curve becomes (1, 1, 1), and a common factor of 3 makes
  // it (3, 3, 3).
  return Scale(particle.Size, byAxis) * Factor(SizeOverLife, life);
}

Bounds ParticleSystem::WorldBounds() const {
  if (particles_.empty()) return {GetTransform().Position(), {}};
  Vector3 least = particles_[0].Position, most = least;
  float largest = 0, fastest = 0;
  for (const Particle& particle : particles_) {
    const auto [x, y, z] = particle.Position;
    least = {std::min(least.x, x), std::min(least.y, y), std::min(least.z, z)};
    most = {std::max(most.x, x), std::max(most.y, y), std::max(most.z, z)};
    // Squared lengths are compared, so that one root after the loop is enough.
    largest = std::max(largest, SizeOf(particle).SqrMagnitude());
    fastest = std::max(fastest, particle.Velocity.SqrMagnitude());
  }
  // Half the diagonal covers a square at any rotation: a size of 3 by 4 reaches 2.5 from its
  // centre.
  float reach = std::sqrt(largest) / 2;
  // The tail may point anywhere, so the longest one is added on every side.
  if (Look == ParticleLook::Streak) reach += std::sqrt(fastest) * StreakSeconds;
  if (Look == ParticleLook::Mesh && Mesh) {
    // From its pivot, a mesh reaches at most the distance to its centre plus half its diagonal.
    // The factor is twice that, since reach is already half the size.
    reach *= Mesh->GetBounds().Size.Magnitude() + 2 * Mesh->GetBounds().Center.Magnitude();
  }
  // In world space the scale went into each particle's size at its birth, so applying it here
  // would count it twice.
  if (Space == engine::Space::Self) {
    const Vector3 scale = GetTransform().WorldScale();
    reach *= std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
  }
  Bounds bounds = ToWorld(Bounds::Between(least, most), ToWorldSpace());
  // Size spans both sides of the box, hence twice the reach.
  bounds.Size += Vector3::One * (2 * reach);
  return bounds;
}

void ParticleSystem::Draw(DrawQueue& queue) {
  if (particles_.empty() || (Look == ParticleLook::Mesh && !Mesh)) return;
  const Matrix4 toWorld = ToWorldSpace();
  const Vector3 scale = Space == engine::Space::Self ? GetTransform().WorldScale() : Vector3::One;
  const Quaternion view = queue.GetCamera().GetTransform().Rotation();
  const Texture* dot = MaterialAt(0).MainTexture() ? nullptr : &Texture::SoftDot();
  // Null stands for the mesh look from here on; the other looks share one list of triangles.
  Triangles* triangles = Look == ParticleLook::Mesh ? nullptr : &queue.AddTriangles(MaterialAt(0), dot);

  for (const Particle& particle : particles_) {
    const Color tint = StartColor * Evaluate(ColorOverLife, particle.Age / particle.Lifetime);
    const Vector3 centre = toWorld.MultiplyPoint(particle.Position), size = SizeOf(particle);
    const Vector3 half = Scale(size, scale) / 2;
    const Vector3 tail =
        Look == ParticleLook::Streak ? toWorld.MultiplyVector(particle.Velocity) * StreakSeconds : Vector3();
    // This is zero without a tail, and also when the tail runs along the view, where no width can
    // be derived from it.
    const Vector3 across = Cross(tail, view * Vector3::Forward).Normalized();

    if (Look == ParticleLook::Mesh || Look == ParticleLook::Flat) {
      // Size applies first, then the turn about the up axis, then the place, all within the
      // system's space. Flat squares therefore lie in its xz plane and do not face the camera.
      const Matrix4 pose =
          toWorld * Matrix4::Compose(particle.Position, Quaternion::AngleAxis(particle.Rotation, Vector3::Up), size);
      if (triangles) {
        AddSquare(*triangles, centre, pose.MultiplyVector(Vector3::Right / 2),
                  pose.MultiplyVector(Vector3::Forward / 2), tint);
      } else {
        for (int slot = 0; slot < Mesh->SlotCount(); ++slot) queue.AddMesh(*Mesh, slot, MaterialAt(slot), pose, tint);
      }
    } else if (across != Vector3::Zero) {
      // The streak runs from half a size ahead of the particle to half a size behind the tail's
      // end. With a tail of 1 and half.y of 0.1, its centre lies 0.5 behind the particle and it
      // reaches 0.6 each way, so from 0.1 ahead to 1.1 behind.
      AddSquare(*triangles, centre - tail / 2, across * half.x, tail / 2 + tail.Normalized() * half.y, tint);
    } else {
      // Also a streak that rests or flies straight at the camera.
      const Quaternion facing = view * Quaternion::AngleAxis(-particle.Rotation, Vector3::Forward);
      AddSquare(*triangles, centre, facing * Vector3::Right * half.x, facing * Vector3::Up * half.y, tint);
    }
  }
}

}  // namespace engine
