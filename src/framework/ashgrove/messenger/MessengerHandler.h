#pragma once
#include "engine/base/types/Value.h"
#include "engine/lua/LuaValues.h"

namespace Ashgrove::Common::inline Internal {

// A listener with its parameter types, which are known only at run time. A script's function has no types and fits
// every call.
class MessengerFunction {
 public:
  MessengerFunction() = default;
  template <class... Parameters>
  MessengerFunction(engine::Callback<Parameters...> callback)
      : MessengerFunction(callback.Identity(), engine::Value(callback)) {}
  MessengerFunction(engine::LuaFunction script) : script_(std::move(script)) {}
  // A described method. A target that is not an Object must outlive the listening.
  MessengerFunction(engine::Instance target, const engine::MethodInfo& method);

  explicit operator bool() const { return method_ || script_; }
  // The same method of the same target, or copies of one function.
  bool operator==(const MessengerFunction& other) const;

  // A method whose target is no Object: nothing tells when that is gone.
  bool BorrowsTarget() const { return method_ && callback_.IsNone() && owner_.InstanceId() == 0; }

  // "Action<int, string>"; empty for a script's.
  std::string TypeName() const;
  std::string TargetClass() const;
  bool TakesExactly(std::span<const engine::Value> arguments) const;
  // Throws when the arguments don't fit.
  void Invoke(std::span<const engine::Value> arguments) const;

 private:
  MessengerFunction(const engine::CallbackIdentity& identity, engine::Value callback);

  std::shared_ptr<const engine::MethodInfo> method_;
  engine::Instance target_;
  engine::Ref<engine::Object> owner_;
  engine::Value callback_;  // keeps the target, when that is a Callback
  engine::CallbackIdentity identity_;
  engine::LuaFunction script_;

  DESCRIBED(MessengerFunction)
};

// The functions of one event name.
struct MessengerHandler {
  std::string Name;
  std::vector<MessengerFunction> Handler;

  int Count() const { return static_cast<int>(Handler.size()); }
  // The type that its functions share; none while it has no typed one.
  std::optional<std::string> HandlerType() const;
  // Throws std::out_of_range.
  MessengerFunction operator[](int index) const { return Handler.at(index); }

  DESCRIBED(MessengerHandler)
};

}  // namespace Ashgrove::Common::inline Internal
