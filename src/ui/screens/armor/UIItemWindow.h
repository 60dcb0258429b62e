#pragma once
#include "ui/widgets/upgrade/UpgradeParts.h"

class ArmorDetailInfoBoard;
class ArmorIconItemInBag;
class NewWeaponDlg;
class UIArmorDecomposeWindow;
struct UIUpdateEvent;

namespace Vantrel::Data::Model {
struct ItemData;
}

// The bag's tabs; Chip is that of the fragments.
DESCRIBED_ENUM(ItemIconType, Other, Chip, Armor);

// The bag. Its object has a ToggleSelectBt, whose tabs call the three handlers; each fills its grid anew.
class UIItemWindow : public ErrorBoxView {
 public:
  using Object = engine::Ref<engine::SceneObject>;

  static inline const std::string TypeOther = "其他", TypeChip = "碎片";  // as the item table has them

  engine::Ref<engine::Transform> list, listArmor;
  Object item_fragmentNode, armorNode;
  Object details;  // with an ItemIconInfo below it
  engine::Ref<engine::Transform> activeTab, inactiveTab;
  engine::Ref<NewWeaponDlg> newWeaponDlg;
  engine::Ref<engine::Label> textNothing;
  engine::Ref<ArmorDetailInfoBoard> armorDetail;  // its parent is the pop-up
  engine::Ref<engine::Button> btnDecompose;
  engine::Ref<UIArmorDecomposeWindow> armorDecomposeWindow;

  void Init() override;
  void Refresh(const engine::Args& args) override;
  void StateCodeUpdate() override;

  void OnItemSelected() { OnSelected(ItemIconType::Other); }
  void OnChipSelected() { OnSelected(ItemIconType::Chip); }
  void OnArmorSelected() { OnSelected(ItemIconType::Armor); }
  // Opens the window too.
  void SetItems(ItemIconType type);
  void ItemDetailsAction(engine::Shared<Vantrel::Data::Model::ItemData> item);
  void ArmorDetailsAction(int64_t armorId);
  void UIUpdateEventHandler(const UIUpdateEvent& e);

 private:
  void OnSelected(ItemIconType type);
  void SetTogglePos();
  void ListItems();
  void SetTypeItem(const std::string& typeText, const std::string& nothing);
  void SetTypeArmor();
  void ShowNothing(bool isEmpty, const std::string& text);
  void OpenDecomposition();

  ItemIconType shown_ = ItemIconType::Other;

  DESCRIBED(UIItemWindow)
};
