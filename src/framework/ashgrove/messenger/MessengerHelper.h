#pragma once
#include "framework/ashgrove/messenger/MessengerHandler.h"

namespace Ashgrove::Common {

inline namespace Attribute {

// Marks a method as a listener: type.Methods<&Board::OnScored>().With(MessengerEventAttribute{"Scored"}).
struct MessengerEventAttribute {
  std::string Name;
};

struct [[deprecated(
    "MessengerHandlerAttribute is obsolete, use MessengerEventAttribute instead.")]] MessengerHandlerAttribute {
  std::string Name;
};

}  // namespace Attribute

namespace Helper::MessengerHelper {

using Events = std::vector<std::pair<std::string, MessengerFunction>>;

// Lets each marked method of the object listen, and gives the list of them.
Events FindMessenger(engine::Polymorphic& object);
void RemoveMessenger(const Events& events);

}  // namespace Helper::MessengerHelper
}  // namespace Ashgrove::Common
