#pragma once
#include "engine/assets/Asset.h"
#include "engine/scene/Component.h"

// Keeps a decoration in motion: it spins, and swings away from its place along a curve.
class Drifter : public engine::Component {
 public:
  engine::Vector3 Spin;   // degrees a second
  engine::Vector3 Swing;  // the offset where the curve is 1
  engine::Ref<engine::CurveAsset> Rhythm;

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  engine::Vector3 home_;

  DESCRIBED(Drifter)
};
