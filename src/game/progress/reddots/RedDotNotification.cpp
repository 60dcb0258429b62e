/*
 * Lets a notification change between its two kinds of state code, and describes the interface and
 * the class with their constructors.
 */
#include "game/progress/reddots/RedDotNotification.h"

#include "engine/base/types/Describe.h"

using namespace engine;

// The script code stays stored; the flag alone decides in which map RedPointNode looks.
void RedDotNotification::SetStateCode(::StateCode code) {
  code_ = code;
  isScriptCode_ = false;
}

void RedDotNotification::SetStateCodeLua(::StateCodeLua code) {
  scriptCode_ = std::move(code);
  isScriptCode_ = true;
}

DESCRIBE(IRedDotNotification) {
  using T = IRedDotNotification;
  type.Property<&T::Body, &T::SetBody>()
      .Property<&T::IsOn, &T::SetIsOn>()
      .Property<&T::StateCode, &T::SetStateCode>()
      .Property<&T::StateCodeLua, &T::SetStateCodeLua>();
}

DESCRIBE(RedDotNotification) {
  // With the code alone given, the news is "off" and has no body.
  type.Inherits<IRedDotNotification>()
      .Constructor<::StateCode, bool, Optional<Args>>()
      .Defaults({false, nullptr})
      .Constructor<::StateCodeLua, bool, Optional<Args>>()
      .Defaults({false, nullptr});
}
