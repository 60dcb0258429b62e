/*
 * Carries out a bound call by looking its method up by name on every run, so a name that fits
 * nothing shows only then, as an exception.
 */
#include "engine/base/types/BindableEvent.h"

#include "engine/base/types/Describe.h"

namespace engine {

void BoundCall::Run(std::span<const Value> eventArguments) const {
  if (!Target) return;
  const Instance self = Object::StaticType().Resolve(Target.Get());
  std::span<const Value> arguments = Argument.Type() ? std::span(&Argument, 1) : eventArguments;
  const MethodInfo* method = FindMethod(*self.Type, Method, arguments);
  // A method without parameters can be bound to any event: the values are dropped when nothing
  // accepts them.
  if (!method) {
    arguments = {};
    method = FindMethod(*self.Type, Method, arguments);
  }
  if (!method)
    throw std::invalid_argument(Format("{0} has no method {1} that fits the event", self.Type->Name, Method));
  Call(*method, self.Address, arguments);
}

DESCRIBE(BoundCall) { type.Fields<&BoundCall::Target, &BoundCall::Method, &BoundCall::Argument>(); }

}  // namespace engine
