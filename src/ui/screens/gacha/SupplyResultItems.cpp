#include "ui/screens/gacha/SupplyResultItems.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/items/ItemTables.h"
#include "data/helpers/TableLookups.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/graphics/Image.h"
#include "framework/game/screens/GameUIHelper.h"
#include "framework/game/values/Cells.h"
#include "game/progress/RecordView.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "ui/screens/chips/UIChipItem.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;
using namespace Internet::Data;
using Vantrel::Data::LocalData;

void SupplyResultItemArmor::UpdateData(const Armor& armor, bool isShowEffect) {
  // The answer may come before the push that puts it into the bag.
  const bool isInBag = RecordView::Current().Armors().Contains(armor.Id);
  Widgets::SetSprite(icon, isInBag ? GameUIHelper::GetArmorIconBig(armor.Id) : GameUIHelper::GetPieceIcon(*armor.Name));
  for (int quality = 0; quality < std::ssize(effects); ++quality) {
    if (effects[quality]) effects[quality]->SetActive(isShowEffect && QUALITY{quality} == armor.Quality);
  }
  ItemLooks::ShowNeededLevel(reqLv, armor.ReqLv);
}

void SupplyResultItemChipFrag::UpdateData(int chipFragId, bool isShowEffect) {
  if (const auto item = LocalData().ItemConfig->GetInfo(chipFragId)) {
    const QUALITY quality = GameHelper::GetItemQuality(item->ItemQuality);
    Widgets::SetActive(iconChipFrag, true);
    Widgets::SetIcon(iconChipFrag, "chipfrag_" + GameUIHelper::GetQualityIconString(quality));
  }
  BioChip chip;
  chip.Code = GameDataHelper::GetChipIdFromChipFragmentId(chipFragId);
  const auto row = LocalData().ChipDatas->GetInfo(chip.Code);
  if (!row) return;
  chip.Quality = GameHelper::GetItemQuality(row->Quality);
  Widgets::SetActive(chipItem, true);
  chipItem->Show(Share(std::move(chip)), isShowEffect ? ChipItemShowType::Gacha : ChipItemShowType::GachaNoEffect);
}

DESCRIBE(SupplyResultItemArmor) {
  using T = SupplyResultItemArmor;
  type.Inherits<Component>().Fields<&T::icon, &T::effects, &T::reqLv>().Methods<&T::UpdateData>();
}

DESCRIBE(SupplyResultItemChipFrag) {
  using T = SupplyResultItemChipFrag;
  type.Inherits<Component>().Fields<&T::iconChipFrag, &T::chipItem>().Methods<&T::UpdateData>();
}
