#pragma once
// The large cells of what was drawn. A whole chip has the chips' own.
#include "ui/framework/screen/Widgets.h"

class UIChipItem;

namespace Internet::Data {
struct Armor;
}

class SupplyResultItemArmor : public engine::Component {
 public:
  engine::Ref<engine::Image> icon;
  std::vector<engine::Ref<engine::SceneObject>> effects;  // by quality; one without an effect shows none
  engine::Ref<engine::Label> reqLv;                       // while the player may not wear it

  void UpdateData(const Internet::Data::Armor& armor, bool isShowEffect);

  DESCRIBED(SupplyResultItemArmor)
};

// The chip that the fragment belongs to, with a badge.
class SupplyResultItemChipFrag : public engine::Component {
 public:
  engine::Ref<engine::Image> iconChipFrag;
  engine::Ref<UIChipItem> chipItem;

  void UpdateData(int chipFragId, bool isShowEffect);

  DESCRIBED(SupplyResultItemChipFrag)
};
