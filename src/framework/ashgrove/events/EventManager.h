#pragma once
#include "engine/base/Dictionary.h"
#include "framework/ashgrove/common/SingletonBases.h"
#include "framework/ashgrove/events/EventEmitter.h"

namespace Ashgrove::Events {

// Routes event ids to containers. Registering twice, under a taken guid, or removing what is not registered is a logged
// error and changes nothing.
class EventManager : public Common::Singleton::DCLSingletonBase<EventManager> {
 public:
  // Makes the manager, or empties it. Runs by itself before the first scene.
  static void Init();

  // Both throw EventAttributeNotFoundException.
  void RegistContainer(EventContainer& container);
  void RemoveContainer(EventContainer& container);
  void RegistEmitter(EventEmitter& emitter);
  void RemoveEmitter(EventEmitter& emitter);

  // To the addressed containers of the id, in the order they registered. Throws without an id.
  void RaiseEvent(const std::optional<std::string>& id, const EventArgument& argument);

  engine::Ref<EventContainer> GetContainerById(const std::string& guid) const { return containers_.ValueOr(guid); }
  engine::Ref<EventEmitter> GetEmitterById(const std::string& guid) const { return emitters_.ValueOr(guid); }

 private:
  engine::Dictionary<std::string, std::vector<engine::Ref<EventContainer>>> receivers_;  // by event id
  engine::Dictionary<std::string, engine::Ref<EventContainer>> containers_;
  engine::Dictionary<std::string, engine::Ref<EventEmitter>> emitters_;

  DESCRIBED(EventManager)
};

}  // namespace Ashgrove::Events
