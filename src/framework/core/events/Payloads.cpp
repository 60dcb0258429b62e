/*
 * Reads an actor's position from its transform, reached through Component.
 */
#include "framework/core/events/Payloads.h"

#include "engine/scene/Component.h"

using namespace engine;

Vector3 PositionOf(Ref<Actor> actor) { return actor.As<Component>()->GetTransform().Position(); }
