#include "ui/widgets/items/ItemDetailWindow.h"

#include "data/design/DataManager.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/helpers/TableLookups.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/values/Cells.h"
#include "game/progress/equipment/WeaponQueries.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;
using Vantrel::Data::LocalData;

void ItemDetailWindow::OnEnable() {
  if (Btn_Back) wired_.OnClick(Btn_Back, [this] { ExtensionMethods::ExitObj(Owner()); });
}

void ItemDetailWindow::UpdateItem(int itemId) {
  if (itemTitle_) textTitle->SetText(*std::exchange(itemTitle_, std::nullopt));
  const auto item = LocalData().ItemConfig->GetInfo(itemId);
  if (!item) return;
  Widgets::SetSprite(qualityFrame, ItemLooks::OfQuality(GameHelper::GetItemQuality(item->ItemQuality)).icon);
  Widgets::SetIcon(icon, item->Icon);
  Widgets::SetText(textName, item->ItemName);
  Widgets::SetText(textType, item->ItemType);
  Widgets::SetText(textDesc, item->ItemDescription);
}

void ItemDetailWindow::UpdateWeapon(int weaponId) {
  if (!itemTitle_) itemTitle_ = textTitle->GetText();
  textTitle->SetText("武器详情");
  const auto weapon = LocalData().WeaponConfig->GetInfo(weaponId);
  if (!weapon) return;
  Widgets::SetSprite(qualityFrame, ItemLooks::OfQuality(Internet::Data::QUALITY{weapon->Quality}).icon);
  Widgets::SetSprite(icon, GameUIHelper::GetPieceIcon(weapon->Name));
  Widgets::SetText(textName, weapon->Name);
  Widgets::SetText(textType, GameDataHelper::GetWeaponTypeName(Internet::Data::WEAPON_TYPE{weapon->Type}));
  Widgets::SetText(textDesc, LocalData().WeaponConfig->GetWeaponDesc(weaponId));
}

DESCRIBE(ItemDetailWindow) {
  using V = ItemDetailWindow;
  type.Inherits<Component>()
      .Fields<&V::qualityFrame, &V::icon, &V::textName, &V::textType, &V::textCount, &V::Btn_Back, &V::textDesc,
              &V::textTitle>()
      .Methods<&V::UpdateItem, &V::UpdateWeapon>();
}
