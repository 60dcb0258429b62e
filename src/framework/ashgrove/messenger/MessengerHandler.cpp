/*
 * Wraps described methods, callbacks and script functions in one callable that can be compared,
 * named by type and invoked with run-time values. The first two both end up as a MethodInfo with a
 * target, so they share one calling path; scripts are called untyped.
 */
#include "framework/ashgrove/messenger/MessengerHandler.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Common::inline Internal {

// The identity holds the address of the given description, not of the copy, so two wrappers of one
// method compare equal. It reads `owner_`, which must therefore stay declared before `identity_`.
MessengerFunction::MessengerFunction(Instance target, const MethodInfo& method)
    : method_(std::make_shared<MethodInfo>(method)),
      target_(target),
      owner_(static_cast<Object*>(target.Type->CastTo(Object::StaticType(), target.Address))),
      identity_{&method, target.Address, owner_.InstanceId()} {}

MessengerFunction::MessengerFunction(const CallbackIdentity& identity, Value callback)
    : target_(callback.Target()), callback_(std::move(callback)), identity_(identity) {
  // An unset callback leaves `method_` empty, so the wrapper tests false and Listen ignores it.
  if (!target_.Type->Function->IsSet(target_.Address)) return;
  // As a method of the callback, it takes its arguments by the rules of every other described call.
  MethodInfo call{target_.Type->Signature, "the messenger's function"};
  // Stores the operations pointer itself in the bytes of `Target`; the thunk receives those bytes
  // and reads the pointer back.
  std::memcpy(call.Target, &target_.Type->Function, sizeof(FunctionOperations*));
  call.Thunk = [](const void* operations, void* self, void* const* arguments, void* result) {
    (*static_cast<const FunctionOperations* const*>(operations))->Invoke(self, arguments, result);
  };
  method_ = std::make_shared<MethodInfo>(std::move(call));
}

bool MessengerFunction::operator==(const MessengerFunction& other) const {
  return script_ && other.script_ ? script_ == other.script_ : identity_ == other.identity_;
}

std::string MessengerFunction::TypeName() const {
  if (!method_) return {};
  std::vector<std::string> names;
  for (const ParameterInfo& parameter : method_->Parameters) names.push_back(parameter.Type->FullName);
  // Two parameters int and string give "Action<int, string>", none gives "Action". The return type
  // is not part of the name.
  return names.empty() ? "Action" : "Action<" + Text::Join(names, ", ") + '>';
}

std::string MessengerFunction::TargetClass() const {
  // Looks the owner up by id and names its run-time type; without one the target's static type has
  // to do.
  if (const Object* owner = identity_.OwnerId ? Object::FromInstanceId(identity_.OwnerId) : nullptr)
    return owner->GetType().FullName;
  return target_ ? target_.Type->FullName : TypeOf<LuaFunction>().FullName;
}

bool MessengerFunction::TakesExactly(std::span<const Value> arguments) const {
  const auto isOfType = [](const Value& argument, const ParameterInfo& parameter) {
    const TypeInfo* type = argument.Type();
    // An object travels as a Ref, also to a function that takes the object itself.
    return type == parameter.Type || (type && type->Kind == Kind::Ref && type->Element == parameter.Type);
  };
  // The counts must match too, and nothing is converted: an int does not fit a float parameter.
  return !method_ || std::ranges::equal(arguments, method_->Parameters, isOfType);
}

void MessengerFunction::Invoke(std::span<const Value> arguments) const {
  if (script_) script_.CallUntyped(arguments);
  // A destroyed owner is skipped silently, so a listener that was never removed does no harm to
  // the call.
  if (method_ && !owner_.WasDestroyed()) Call(*method_, target_.Address, arguments);
}

std::optional<std::string> MessengerHandler::HandlerType() const {
  // The first typed function speaks for all, since Listen refuses other types. Scripts before it
  // are passed over.
  for (const MessengerFunction& function : Handler) {
    if (std::string name = function.TypeName(); !name.empty()) return name;
  }
  return std::nullopt;
}

DESCRIBE(MessengerFunction) { type.Properties<&MessengerFunction::TypeName, &MessengerFunction::TargetClass>(); }

DESCRIBE(MessengerHandler) {
  type.State<&MessengerHandler::Name, &MessengerHandler::Handler>()
      .Properties<&MessengerHandler::Count, &MessengerHandler::HandlerType>()
      .Method<(&MessengerHandler::operator[])>("Indexer");
}

}  // namespace Ashgrove::Common::inline Internal
