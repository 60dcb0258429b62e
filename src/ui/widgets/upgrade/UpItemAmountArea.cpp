#include "ui/widgets/upgrade/UpItemAmountArea.h"

#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/ConnectionEvents.h"
#include "game/progress/RecordView.h"
#include "ui/framework/screen/Widgets.h"

using namespace engine;

void UpItemAmount::UpdateData(int itemId) {
  const auto item = Vantrel::Data::LocalData().ItemConfig->GetInfo(itemId);
  Owner().SetActive(item != nullptr);
  if (!item) return;
  Widgets::SetIcon(imageIcon, item->Icon);
  Widgets::SetText(textAmount, RecordView::Current().ItemCount(itemId));
}

void UpItemAmountArea::OnWake() { held_.Listen(On<&UpItemAmountArea::UpdateNetBagInfoHandler>(this)); }

void UpItemAmountArea::SetItems(std::vector<int> itemIdArray) {
  listItem = std::move(itemIdArray);
  Refresh();
}

void UpItemAmountArea::Refresh() {
  Widgets::FillRows<UpItemAmount>(content, listItem, [](UpItemAmount& cell, int id) { cell.UpdateData(id); });
}

DESCRIBE(UpItemAmount) {
  using V = UpItemAmount;
  type.Inherits<Component>().Fields<&V::imageIcon, &V::textAmount>().Methods<&V::UpdateData>();
}

DESCRIBE(UpItemAmountArea) {
  using V = UpItemAmountArea;
  type.Inherits<Component>().Fields<&V::content, &V::listItem>().Methods<&V::SetItems, &V::Refresh>();
}
