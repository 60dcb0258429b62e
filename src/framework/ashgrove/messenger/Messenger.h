#pragma once
#include "engine/base/Dictionary.h"
#include "framework/ashgrove/common/SingletonBases.h"
#include "framework/ashgrove/messenger/MessengerHandler.h"

namespace Ashgrove::Common {

// Calls by event name, at once. All functions of one name have the same parameter types.
//
//   Messenger::I()->Listen("Scored", On<&Board::OnScored>(this));
//   Messenger::I()->Call("Scored", 3, "left");
class Messenger : public Singleton::DCLSingletonBase<Messenger> {
 public:
  using Handlers = engine::Dictionary<std::string, engine::Shared<MessengerHandler>>;

  // A function of another type, or one that is there already, is refused with a warning.
  void Listen(const std::string& name, const MessengerFunction& function);
  // One that the name's handler does not hold is a logged error.
  void Remove(const std::string& name, const MessengerFunction& function);
  void Remove(const std::string& name);

  // Calls nothing unless the arguments have exactly the functions' types.
  template <class... Arguments>
  void Call(const std::string& name, const Arguments&... arguments) const {
    CallExactly(name, {engine::Value(arguments)...});
  }
  // Matches the arguments at run time, and throws when they don't fit.
  void CallDynamic(const std::string& name, const engine::Args& arguments) const;

  engine::Shared<MessengerHandler> GetHandler(const std::string& name) const { return handlers_.ValueOr(name); }
  Handlers AllHandlers() const { return handlers_; }

 private:
  void CallExactly(const std::string& name, const engine::Args& arguments) const;
  // A copy, so that a function may listen and remove.
  std::vector<MessengerFunction> FunctionsOf(const std::string& name) const;

  Handlers handlers_;

  DESCRIBED(Messenger)
};

}  // namespace Ashgrove::Common
