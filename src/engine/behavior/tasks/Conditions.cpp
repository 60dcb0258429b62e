/*
 * Describes the fields of the conditions and holds the random draw of Chance.
 */
#include "engine/behavior/tasks/Conditions.h"

#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"

namespace engine::Tasks {

// From 1 upwards it succeeds without a draw, whatever number the generator could return.
TaskStatus Chance::OnTick() { return SucceedIf(*Probability >= 1 || Random::Value() < *Probability); }

DESCRIBE(IsTrue) { type.Inherits<ConditionalTask>().Fields<&IsTrue::Flag>(); }
DESCRIBE(IsLess) { type.Inherits<ConditionalTask>().Fields<&IsLess::Number, &IsLess::Than>(); }
DESCRIBE(HasObject) { type.Inherits<ConditionalTask>().Fields<&HasObject::Object>(); }
DESCRIBE(Chance) { type.Inherits<ConditionalTask>().Fields<&Chance::Probability>(); }

}  // namespace engine::Tasks
