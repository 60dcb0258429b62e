#include "battle/objects/looks/LayerSetting.h"

#include "engine/base/types/Describe.h"
#include "engine/render/renderers/Renderer.h"

using namespace engine;

void LayerSetting::SetLayer(BattleLayer layer) {
  const int steps = static_cast<int>(layer) - static_cast<int>(CurLayer);
  for (const Ref<Renderer>& renderer : GetComponentsInChildren<Renderer>()) {
    renderer->SortingLayer = SortingLayer::Named("Default");
    renderer->SortingOrder += steps * 1000;
  }
  Layer = CurLayer = layer;
}

DESCRIBE(LayerSetting) {
  type.Inherits<Component>()
      .Field<&LayerSetting::Layer, &LayerSetting::SetLayer>("Layer")
      .Fields<&LayerSetting::CurLayer>();
}
