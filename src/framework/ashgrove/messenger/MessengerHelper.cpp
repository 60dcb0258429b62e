/*
 * Subscribes an object's marked methods to the Messenger and unsubscribes them again.
 * FindMessenger pairs each event name with a function bound to the object; the caller must keep
 * that list, because RemoveMessenger takes out just the pairs it is given.
 */
#include "framework/ashgrove/messenger/MessengerHelper.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/messenger/Messenger.h"
#include "framework/ashgrove/utility/ReflectUtilities.h"

using namespace engine;

namespace Ashgrove::Common::Helper::MessengerHelper {

Events FindMessenger(Polymorphic& object) {
  const Instance target = engine::detail::MostDerivedOf(object);
  Events events;
  Utility::ReflectUtilities::FindAttributeInMethods<MessengerEventAttribute>(
      object, [&](const MethodInfo& method, const MessengerEventAttribute& event) {
        events.emplace_back(event.Name, MessengerFunction(target, method));
      });
  for (const auto& [name, function] : events) Messenger::I()->Listen(name, function);
  return events;
}

void RemoveMessenger(const Events& events) {
  // Without a Messenger there is nothing to remove from.
  const Ref<Messenger> messenger = Messenger::Existing();
  if (!messenger) return;
  for (const auto& [name, function] : events) messenger->Remove(name, function);
}

}  // namespace Ashgrove::Common::Helper::MessengerHelper
