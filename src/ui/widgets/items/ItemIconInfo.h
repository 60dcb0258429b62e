#pragma once
#include "ui/framework/screen/HudView.h"

class IRedDotNotification;
class RedPointNode;

namespace Internet::Data {
struct Armor;
}

namespace Vantrel::Data::Model {
struct ItemData;
}

// An item's cell in the bag; and in the bag's detail panel also its name, description and use button.
class ItemIconInfo : public HudView {
 public:
  using Item = engine::Shared<Vantrel::Data::Model::ItemData>;

  engine::Ref<engine::SceneObject> RedDot;  // may be absent, like `use` and `imageCountBg`
  engine::Ref<engine::SceneObject> Panel_FragCount;
  engine::Ref<engine::Slider> Slider_FragProgress;
  engine::Ref<engine::Label> Text_FragCount;
  engine::Ref<engine::Image> rank, icon, iconfragment, newTip;
  engine::Ref<engine::Label> count, nick, type, describe;
  engine::Ref<engine::Button> bt;   // the bag wires it
  engine::Ref<engine::Button> use;  // hides the object two levels above this one
  engine::Ref<engine::Label> fragNumText;
  engine::Ref<engine::Image> imageCountBg;
  bool IsNeedRedDot = false;

  void Init() override;
  // {true} lets the cell show that its item can be used.
  void Refresh(const engine::Args& args) override { Unpack(args, &ItemIconInfo::NeedRedDot); }
  void AddRedDotInvokeCall() override;
  void RemoveRedDotInvokeCall() override;

  void SetActive(bool active);
  void SetNull();
  void SetItem(Item item, int amount);
  void SetArmor(const Internet::Data::Armor& armor);
  void SetItemDetails(Item item, int amount);
  void SetArmorDetails(const Internet::Data::Armor& armor);
  void CheckUse(Item item, int amount);

  static bool GetUseable(Item item, int amount);
  // Whether it is a fragment of a weapon or chip that the player has, or of nothing at all.
  static bool GetIsFragOwn(Item item, int amount);

  void OnBagItemRedDotFlushHandler(engine::Shared<RedPointNode> node, engine::Shared<IRedDotNotification> notification);

 private:
  void NeedRedDot(bool needed) { IsNeedRedDot = needed; }
  void ShowFragments(int amount);
  void Use();

  Item _itemData;

  DESCRIBED(ItemIconInfo)
};
