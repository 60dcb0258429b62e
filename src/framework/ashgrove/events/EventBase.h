#pragma once
// The framework's own events, wired in scenes: emitters raise event ids, and containers receive them. They have nothing
// to do with the game's event bus.
#include "engine/scene/Component.h"

namespace Ashgrove::Events {

inline namespace Attribute {

// The id that a class of containers receives: type.Attribute(EventNameAttribute{"Open the gate", "gate.open"}).
struct EventNameAttribute {
  std::string Name;
  std::string Id;
};

}  // namespace Attribute

inline namespace Core {

struct EventArgument {
  std::vector<std::string> TargetGuids;  // empty: all containers of the id
  std::vector<std::string> Arguments;

  DESCRIBED(EventArgument)
};

class EventBase : public engine::Component {
 public:
  std::string guid;

  DESCRIBED(EventBase)
};

// Registered from its waking to its destruction. A subclass that overrides those hooks calls the base's.
class EventContainer : public EventBase {
 public:
  virtual void Execute(const std::vector<std::string>& args) = 0;

 protected:
  void OnWake() override;
  void OnDestroy() override;

  DESCRIBED(EventContainer)
};

}  // namespace Core
}  // namespace Ashgrove::Events
