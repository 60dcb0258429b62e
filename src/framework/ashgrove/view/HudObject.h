#pragma once
#include "framework/ashgrove/pool/PrefabPoolObject.h"

namespace Ashgrove::View::Hud {

class HudHost;

// A marker on the screen that belongs to an object in the world.
class IHudObject {
 public:
  virtual ~IHudObject() = default;

  virtual engine::Ref<engine::SceneObject> GetSceneObject() const = 0;
  virtual void Bind(engine::Ref<HudHost> host) = 0;
  virtual void Show() = 0;
  virtual void Hide() = 0;
  // What Hide sets going.
  virtual engine::Routine HideDelay() = 0;

  DESCRIBED(IHudObject)
};

// The pooled marker: it follows its host until it is back in its pool, `despawnDelay` seconds after Hide.
class HudObject : public Common::PrefabPoolObjectBase, public IHudObject {
 public:
  float despawnDelay = 0;

  engine::Ref<engine::SceneObject> GetSceneObject() const override { return OwnerIfAny(); }
  void Bind(engine::Ref<HudHost> host) override;
  // Takes a pending Hide back.
  void Show() override { hiding_.Stop(); }
  void Hide() override;
  engine::Routine HideDelay() override;
  void OnSpawn() override { hiding_.Stop(); }

  // Its pixel; without a host, the screen's corner.
  virtual engine::Vector2 ToUIPosition() const;

 protected:
  void OnLateFrame() override;

 private:
  engine::Ref<HudHost> host_;
  engine::Vector2 offset_;
  engine::RoutineHandle hiding_;

  DESCRIBED(HudObject)
};

}  // namespace Ashgrove::View::Hud
