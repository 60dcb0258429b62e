#pragma once
#include "ui/framework/screen/Wired.h"

// Tells what an item or a weapon is. An id that its table lacks changes nothing but the title.
class ItemDetailWindow : public Wired<> {
 public:
  engine::Ref<engine::Image> qualityFrame, icon;
  engine::Ref<engine::Label> textName, textType, textCount;  // the last is left to its layout
  engine::Ref<engine::Button> Btn_Back;                      // may be absent
  engine::Ref<engine::Label> textDesc, textTitle;

  void UpdateItem(int itemId);
  void UpdateWeapon(int weaponId);

 protected:
  void OnEnable() override;
  void OnDisable() override { wired_.Release(); }

 private:
  std::optional<std::string> itemTitle_;  // the layout's, while a weapon's stands in its place

  DESCRIBED(ItemDetailWindow)
};
