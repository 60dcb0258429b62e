#pragma once
#include "ui/framework/screen/HudView.h"

class RewardItemInfo;

namespace engine {
class Canvas;
class RectTransform;
}  // namespace engine

namespace Internet::Data {
struct Armor;
struct BioChip;
struct ItemAddInfo;
}  // namespace Internet::Data

namespace Vantrel::Data::Model {
struct ItemData;
}

struct ArmorGroup {
  engine::Shared<Internet::Data::Armor> First;
  int Count = 0;

  DESCRIBED(ArmorGroup)
};

// The pop-up with what the player has just gained. New weapons are presented first, one after the other, and each
// gets its cell when the player has left its page.
class UIRewardView : public HudView {
 public:
  using Armors = std::vector<engine::Shared<Internet::Data::Armor>>;

  engine::Ref<engine::SceneObject> Prefab_RewardItem;
  engine::Ref<engine::Transform> Bar_Up, Bar_Down;  // decoration
  engine::Ref<engine::RectTransform> Panel_Mid;
  engine::Ref<engine::Transform> Root_Reward;
  engine::Shared<Internet::Data::ItemAddInfo> rewardList;
  engine::Ref<engine::Canvas> rootCanvas;

  // With fragments in the place of each weapon and chip that the player had already.
  static Internet::Data::ItemAddInfo AsReceived(Internet::Data::ItemAddInfo gains);
  void Show(engine::Shared<Internet::Data::ItemAddInfo> gains);
  // Anything but an ItemAddInfo opens an empty page.
  void Refresh(const engine::Args& args) override;

  void CreatReward(const Vantrel::Data::Model::ItemData& item, int count);
  void CreatReward(const Internet::Data::Armor& armor, int count = 1);
  void CreatReward(const Internet::Data::BioChip& chip);
  void CreatReward(int weaponCode);
  // Those of one name and quality are a group.
  static std::vector<ArmorGroup> GetArmorSuperposedList(const Armors& armors);

 private:
  RewardItemInfo& NewCell();
  void ListGains();
  void PresentWeapon(size_t index);

  DESCRIBED(UIRewardView)
};
