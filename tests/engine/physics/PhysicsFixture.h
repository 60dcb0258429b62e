/*
 * Gives the physics tests two helpers: Place creates an object with one component on it, and
 * Launch adds a rigid body to a collider's object and sets it moving.
 */
#pragma once
#include "engine/physics/Physics.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/colliders/CapsuleCollider.h"
#include "engine/physics/colliders/MeshCollider.h"
#include "engine/physics/colliders/SphereCollider.h"
#include "support/EngineTest.h"

class PhysicsFixture : public EngineTest {
 protected:
  template <class T>
  static engine::Ref<T> Place(std::string_view name, engine::Vector3 position, engine::Vector3 scale = {1, 1, 1}) {
    const auto object = engine::SceneObject::Create(name);
    /* Place and size are set before the component is added, so a collider starts out where the
       test wants it. */
    object->GetTransform().SetPosition(position);
    object->GetTransform().SetLocalScale(scale);
    return object->AddComponent<T>();
  }

  static engine::Ref<engine::RigidBody> Launch(engine::Ref<engine::Collider> collider, engine::Vector3 velocity) {
    const auto body = collider->Owner().AddComponent<engine::RigidBody>();
    /* Without gravity a body keeps the velocity it was given until something touches it. */
    body->UseGravity = false;
    body->SetVelocity(velocity);
    return body;
  }
};
