/*
 * Describes the marker components to the type system, with Mark's value both as a field and as a
 * property.
 */
#include "battle/objects/parts/Mark.h"

#include "engine/base/types/Describe.h"

DESCRIBE(Mark) { type.Inherits<Component>().Fields<&Mark::type>().Property<&Mark::Type, &Mark::SetType>(); }

DESCRIBE(Missile) { type.Inherits<Component>(); }
