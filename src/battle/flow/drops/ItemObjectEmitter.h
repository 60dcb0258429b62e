#pragma once
#include "engine/base/Nullable.h"
#include "engine/scene/Component.h"
#include "engine/tween/Ease.h"

namespace Internet::Data {
struct ItemAddInfo;
}

namespace Vantrel::Data::Model {
struct ItemData;
}

class HoleItem;
struct Hole;

// Into how many pieces an amount is split, when it is large enough.
struct EmitterRandConfig {
  int Min_Value = 4, Max_Value = 6;

  DESCRIBED(EmitterRandConfig)
};

// Makes loot visible: pieces that fall to the floor, where the player collects them. Without a position they come from
// its own.
class ItemObjectEmitter : public engine::Component {
 public:
  using Row = engine::Shared<Vantrel::Data::Model::ItemData>;
  using Origin = engine::Optional<engine::Vector3>;

  float Distance = 1.5f;  // kept for content, like `ease`: the flight follows GameBaseData's curves
  float time = 0.5f;      // of the flight
  float height = 1.5f;    // at which it begins
  engine::Ease ease = engine::Ease::Linear;
  EmitterRandConfig RandConfig;

  // A drop's armors and items, in its own amounts; `count` has no effect. What the tables lack is logged and left out.
  void EmitterHandle(engine::Shared<Internet::Data::ItemAddInfo> dropItem, Origin pos = {}, int count = 1);
  // As its model, or as its icon.
  void Emitter(Row item, Origin pos, int count, bool isModelDrop);
  // One icon that is a timed pickup.
  engine::Ref<HoleItem> HoleEmitter(Row item, Origin pos, engine::Shared<Hole> hole);

  DESCRIBED(ItemObjectEmitter)
};
