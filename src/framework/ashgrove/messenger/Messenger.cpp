/*
 * Maps event names to handlers, each a list of functions of one type, and calls them
 * synchronously. Call goes through CallExactly, which checks every function first, and then shares
 * CallDynamic with callers that want looser matching. The functions at the end give scripts the
 * same operations.
 */
#include "framework/ashgrove/messenger/Messenger.h"

#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Common {
namespace {

bool CheckType(const MessengerHandler& handler, const MessengerFunction& function, LogLevel level) {
  // With no typed function held yet, `held` falls back to `given` and any type passes. A script's
  // function has an empty name and also passes. "Action<int>" against a held "Action<string>" is
  // logged and refused.
  const std::string given = function.TypeName(), held = handler.HandlerType().value_or(given);
  if (given.empty() || given == held) return true;
  Log::Write(level,
             Format("Messenger Instance type {0} is different from type {1} in {2}!", given, held, handler.Name));
  return false;
}

}  // namespace

void Messenger::Listen(const std::string& name, const MessengerFunction& function) {
  MessengerHandler& handler = handlers_[name].Ensure();
  handler.Name = name;
  if (!function || !CheckType(handler, function, LogLevel::Warning)) return;
  if (std::ranges::count(handler.Handler, function) > 0)
    return Log::Warning("Messenger Instance of {0} named {1} has already been added!", function.TargetClass(), name);
  handler.Handler.push_back(function);
}

void Messenger::Remove(const std::string& name, const MessengerFunction& function) {
  const Shared<MessengerHandler> handler = GetHandler(name);
  if (!handler || !CheckType(*handler, function, LogLevel::Error)) return;
  if (std::erase(handler->Handler, function) == 0)
    return Log::Error("Cannot find messenger Instance of {0} in {1} !", function.TargetClass(), name);
  // Dropping the emptied name also lets it take functions of another type later.
  if (handler->Handler.empty()) handlers_.Remove(name);
}

void Messenger::Remove(const std::string& name) {
  // GetHandler shares the handler itself, so it is cleared too: whoever still holds it then sees
  // no functions.
  if (const Shared<MessengerHandler> handler = GetHandler(name)) handler->Handler.clear();
  handlers_.Remove(name);
}

std::vector<MessengerFunction> Messenger::FunctionsOf(const std::string& name) const {
  const Shared<MessengerHandler> handler = GetHandler(name);
  return handler ? handler->Handler : std::vector<MessengerFunction>();
}

void Messenger::CallExactly(const std::string& name, const Args& arguments) const {
  const auto fits = [&](const MessengerFunction& function) { return function.TakesExactly(arguments); };
  // All or nothing: a single function that does not fit keeps the others from being called as
  // well.
  if (std::ranges::all_of(FunctionsOf(name), fits)) CallDynamic(name, arguments);
}

void Messenger::CallDynamic(const std::string& name, const Args& arguments) const {
  // Runs over a snapshot: a function added during the call waits for the next one, and a removed
  // one is still called unless it borrows its target. An exception ends the round, and the
  // remaining functions are not reached.
  for (const MessengerFunction& function : FunctionsOf(name)) {
    // An earlier function may have let go of its target.
    if (function.BorrowsTarget() && std::ranges::count(FunctionsOf(name), function) == 0) continue;
    function.Invoke(arguments);
  }
}

namespace ForScripts {

void Listen(Messenger& self, const std::string& name, const LuaFunction& function) { self.Listen(name, function); }
void Remove(Messenger& self, const std::string& name, const LuaFunction& function) { self.Remove(name, function); }
void RemoveAll(Messenger& self, const std::string& name) { self.Remove(name); }

// Each number of arguments needs its own instance, since a pack cannot be bound as such; those
// described below go from none to five.
template <class... Values>
void CallWith(const Messenger& self, const std::string& name, Values... arguments) {
  self.Call(name, arguments...);
}

}  // namespace ForScripts

DESCRIBE(Messenger) {
  type.Properties<&Messenger::AllHandlers>().Methods<&Messenger::CallDynamic, &Messenger::GetHandler>();
}

DESCRIBE_NAMESPACE(Ashgrove::Common::MessengerCalls) {
  using namespace ForScripts;
  type.Extensions<&Listen, &Remove>()
      .Extension<&RemoveAll>("Remove")
      .Extension<&CallWith<Value, Value, Value, Value, Value>>("Call")
      .Extension<&CallWith<Value, Value, Value, Value>>("Call")
      .Extension<&CallWith<Value, Value, Value>>("Call")
      .Extension<&CallWith<Value, Value>>("Call")
      .Extension<&CallWith<Value>>("Call")
      .Extension<&CallWith<>>("Call");
}

}  // namespace Ashgrove::Common
