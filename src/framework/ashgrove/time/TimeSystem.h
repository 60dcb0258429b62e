#pragma once
#include "engine/scene/Component.h"

namespace Ashgrove::TimeSystem {

inline namespace Core {

// Something with a time scale of its own.
class ITimeHandler {
 public:
  virtual ~ITimeHandler() = default;

  virtual engine::Ref<engine::SceneObject> BindedObject() const = 0;
  virtual float TimeScale() const = 0;
  virtual void SetTimeScale(float scale) = 0;
  virtual void OnTimeScaleChanged() = 0;
  virtual void ResetTimeScale() = 0;

  DESCRIBED(ITimeHandler)
};

// A handler that is registered while it is enabled. A subclass that overrides OnEnable or OnDisable calls the base's.
class TimeController : public engine::Component, public ITimeHandler {
 public:
  engine::Ref<engine::SceneObject> BindedObject() const override { return OwnerIfAny(); }
  float TimeScale() const override { return timescale_; }
  // Calls OnTimeScaleChanged when the value differs.
  void SetTimeScale(float scale) override;
  void ResetTimeScale() override { SetTimeScale(1); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  float timescale_ = 1;

  DESCRIBED(TimeController)
};

}  // namespace Core

// The handlers, in the order of their registration.
namespace TimeSystemManager {

void Register(engine::Ref<ITimeHandler> handler);
void Unregister(engine::Ref<ITimeHandler> handler);
std::vector<engine::Ref<ITimeHandler>> TimeSystems();
// Those that are nearer than `distance`.
std::vector<engine::Ref<ITimeHandler>> GetInRange(engine::Vector3 center, float distance);

}  // namespace TimeSystemManager
}  // namespace Ashgrove::TimeSystem
