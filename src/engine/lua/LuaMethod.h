#pragma once
#include "engine/lua/LuaValues.h"

namespace engine {

// A function together with the table that it is called on, for calls in every frame: all that a call needs lies here.
// Without either of them it does nothing.
class LuaMethod {
 public:
  LuaMethod() = default;
  LuaMethod(LuaFunction function, LuaTable self);

  // Throws LuaError.
  void operator()() const;

 private:
  int functionReference_ = 0;
  int selfReference_ = 0;
  std::weak_ptr<const void> home_;
  LuaFunction function_;
  LuaTable self_;
};

}  // namespace engine
