#pragma once
#include "engine/scene/Component.h"

// Shifts the drawing order of the renderers at and below its object, by a thousand for each step of its layer.
class LayerSetting : public engine::Component {
 public:
  // From lowest to highest.
  DESCRIBED_ENUM(BattleLayer, 极低 = -2, 低, 默认, 高, 极高);

  BattleLayer Layer = BattleLayer::默认;
  BattleLayer CurLayer = BattleLayer::默认;  // what their orders hold already

  void SetLayer(BattleLayer layer);

 protected:
  void OnWake() override { SetLayer(Layer); }

  DESCRIBED(LayerSetting)
};
