/*
 * Turns shown meshes and colliders into world triangles for building a navigation mesh. Collect
 * goes through the enabled markers, and each adds either its shown mesh or its colliders. Both
 * ways lead through FromMesh, which places the vertices and keeps the front of each face in front.
 */
#include "engine/navigation/NavSource.h"

#include "engine/base/types/Describe.h"
#include "engine/physics/Collider.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/scene/Scenes.h"

namespace engine {

NavSource NavSource::FromMesh(const Mesh& mesh, const Matrix4& toWorld) {
  NavSource source;
  for (const Vector3 vertex : mesh.Positions) source.Vertices.push_back(toWorld.MultiplyPoint(vertex));
  source.Indices.assign(mesh.Indices.begin(), mesh.Indices.end());
  // A mirror image turns the faces inside out.
  const Vector3 forward = Cross(toWorld.MultiplyVector(Vector3::Right), toWorld.MultiplyVector(Vector3::Up));
  // Scaling x by -1 makes this product negative, while mirroring two axes is a plain turn and
  // leaves it positive. Reversing the whole list turns every triangle round and keeps its three
  // indices together: 0 1 2 3 4 5 becomes 5 4 3 2 1 0.
  if (Dot(forward, toWorld.MultiplyVector(Vector3::Forward)) < 0) std::ranges::reverse(source.Indices);
  return source;
}

NavSource NavSource::FromCollider(const Collider& collider) {
  const ColliderShape shape = collider.Shape();
  const Vector3 center = collider.WorldCenter();
  const Quaternion rotation = collider.GetTransform().Rotation();
  const auto placed = [&](const Mesh& mesh, Vector3 scale) {
    return FromMesh(mesh, Matrix4::Compose(center, rotation, scale));
  };

  if (const auto* box = std::get_if<ColliderShape::Box>(&shape.Form))
    return placed(*Mesh::Of(MeshShape::Box), box->Extents * 2);
  if (const auto* mesh = std::get_if<ColliderShape::Triangles>(&shape.Form)) {
    // A collider without a mesh gives a source without triangles.
    return mesh->Source ? placed(*mesh->Source, mesh->Scale) : NavSource{};
  }
  // A capsule is a sphere whose halves are pulled apart. The sphere's poles lie on its y axis.
  const auto& round = std::get<ColliderShape::Round>(shape.Form);
  // A plain sphere has no Reach, and a zero vector has no direction to normalize, so any axis will
  // do.
  const Vector3 axis = round.Reach == Vector3::Zero ? Vector3::Up : (rotation * round.Reach).Normalized();
  // Built around the origin, so that the product with the axis below is the height above the
  // middle. The centre is added after the pull.
  NavSource source =
      FromMesh(*Mesh::Of(MeshShape::Sphere),
               Matrix4::Compose({}, Quaternion::FromToRotation(Vector3::Up, axis), Vector3::One * round.Radius * 2));
  for (Vector3& vertex : source.Vertices) {
    const float height = Dot(vertex, axis);
    // With a radius of 0.5 and a Reach of length 1, the poles move from 0.5 and -0.5 to 1.5 and
    // -1.5. Vertices within 0.005 of the middle stay, since rounding alone would decide which way
    // they go.
    if (std::abs(height) > round.Radius * 0.01f) vertex += axis * std::copysign(round.Reach.Magnitude(), height);
    vertex += center;
  }
  return source;
}

std::vector<NavSource> NavSourceMarker::Collect() {
  std::vector<NavSource> sources;
  for (const Ref<NavSourceMarker>& marker : Scenes::FindAll<NavSourceMarker>()) {
    if (marker->IsActiveAndEnabled()) marker->AddSourcesTo(sources);
  }
  return sources;
}

void NavSourceMarker::AddSourcesTo(std::vector<NavSource>& sources) const {
  // The conversions leave Walkable at true, so the marker's own value is set on the stored source.
  const auto add = [&](NavSource source) { sources.emplace_back(std::move(source)).Walkable = Walkable; };
  // A null renderer, whether by choice or because there is none, leads on to the colliders.
  const Ref<MeshRenderer> renderer = UseColliders ? nullptr : GetComponent<MeshRenderer>();
  if (renderer) return add(NavSource::FromMesh(renderer->ShownMesh(), GetTransform().LocalToWorld()));
  for (const Ref<Collider>& collider : GetComponents<Collider>()) {
    if (collider->Enabled() && !collider->IsTrigger()) add(NavSource::FromCollider(*collider));
  }
}

DESCRIBE(NavSource) { type.Fields<&NavSource::Vertices, &NavSource::Indices, &NavSource::Walkable>(); }

DESCRIBE(NavSourceMarker) {
  type.Inherits<Component>()
      .Fields<&NavSourceMarker::Walkable, &NavSourceMarker::UseColliders>()
      .Methods<&NavSourceMarker::Collect>();
}

}  // namespace engine
