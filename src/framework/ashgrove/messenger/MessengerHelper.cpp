#include "framework/ashgrove/messenger/MessengerHelper.h"

#include "engine/base/types/Describe.h"
#include "framework/ashgrove/messenger/Messenger.h"

using namespace engine;

namespace Ashgrove::Common::Helper::MessengerHelper {

Events FindMessenger(Polymorphic& object) {
  const Instance target = engine::detail::MostDerivedOf(object);
  Events events;
  for (const MethodInfo& method : target.Type->Methods) {
    const auto* event = method.Attributes.Find<MessengerEventAttribute>();
    if (event && !method.IsStatic) events.emplace_back(event->Name, MessengerFunction(target, method));
  }
  for (const auto& [name, function] : events) Messenger::I()->Listen(name, function);
  return events;
}

void RemoveMessenger(const Events& events) {
  const Ref<Messenger> messenger = Messenger::Existing();
  if (!messenger) return;
  for (const auto& [name, function] : events) messenger->Remove(name, function);
}

}  // namespace Ashgrove::Common::Helper::MessengerHelper
