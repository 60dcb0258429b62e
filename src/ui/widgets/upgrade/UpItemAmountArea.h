#pragma once
#include "framework/core/Holder.h"

namespace engine {
class Image;
class Label;
}  // namespace engine
struct UpdateNetBagInfoEvent;

// How many of an item the player has. Hidden for an unknown one.
class UpItemAmount : public engine::Component {
 public:
  engine::Ref<engine::Image> imageIcon;
  engine::Ref<engine::Label> textAmount;

  void UpdateData(int itemId);

  DESCRIBED(UpItemAmount)
};

// A row of them, which follows the bag.
class UpItemAmountArea : public Holder<> {
 public:
  engine::Ref<engine::Transform> content;  // its first child is the template
  std::vector<int> listItem;

  void SetItems(std::vector<int> itemIdArray);
  void Refresh();
  void UpdateNetBagInfoHandler(const UpdateNetBagInfoEvent&) { Refresh(); }

 protected:
  void OnWake() override;
  void OnStart() override { Refresh(); }

  DESCRIBED(UpItemAmountArea)
};
