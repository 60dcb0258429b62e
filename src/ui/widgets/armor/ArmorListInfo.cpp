#include "ui/widgets/armor/ArmorListInfo.h"

#include "data/player/PlayerData.h"
#include "engine/base/types/Describe.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/graphics/Image.h"
#include "framework/core/events/GuideEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/equipment/EquipSystem.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "net/game/messages/equipment/SlotMessages.h"
#include "ui/framework/screen/ScrolledRows.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/armor/ArmorDetailsInfo.h"

using namespace engine;
using namespace Internet::Data;

namespace {

constexpr int ChoiceGuideStep = 4;
constexpr size_t RowsAtOnce = 20;

void PutOn(EQUIP_TYPE type, int64_t id) {
  EquipSystem::Instance().ResetEquip(static_cast<PartType>(type), id, PlayerModel::IsNet());
}

}  // namespace

void ArmorListInfo::SetEquipped(int64_t id) {
  equippedOne->Set(id);
  idOfArmorNow = id;
  ExtensionMethods::OpenObjClickedClose(Owner());
}

void ArmorListInfo::SetList(EQUIP_TYPE type) {
  const RecordView record = RecordView::Current();
  const int64_t worn = OrEmpty(record.Slots().EquipSlots).At(type);
  const std::vector<int64_t> others = PieceHeader::Ranked(record.Armors(), [&](const Armor& armor) {
    return armor.ArmorType == type && armor.Id != worn ? std::optional(GameDataHelper::CalcArmorCE(armor))
                                                       : std::nullopt;
  });

  Widgets::SetActive(objNull, others.empty());
  list->GetComponentInParent<ScrollView>(Inactive::Include)->SetNormalizedPosition({0, 1});
  const auto canWear = [&](int64_t id) { return record.Armors().At(id)->ReqLv <= PlayerData::LocalLevel(); };
  const auto best = std::ranges::find_if(others, canWear);
  const int64_t advised = best == others.end() ? 0 : *best;
  ScrolledRows::Fill<ArmorBaseInfo>(list, others, RowsAtOnce, [=, this](ArmorBaseInfo& row, int64_t id) {
    row.Set(id);
    row.equip->OnClick.Add({this, [=, this] { OnClickedWeaponItem(type, id); }});
    row.btnCompare->OnClick.Add({this, [=, this] { Compare(type, id); }});
    if (id == advised) {
      EventManager::QueueEvent(ShowMainSceneGuide(ChoiceGuideStep, true, row.equip->GetComponent<Image>()));
    }
  });
}

void ArmorListInfo::OnClickedWeaponItem(EQUIP_TYPE type, int64_t id) {
  PutOn(type, id);
  Owner().SetActive(false);
}

void ArmorListInfo::Compare(EQUIP_TYPE type, int64_t id) {
  ExtensionMethods::OpenObjClickedClose(armorCompare);
  if (const Ref<ArmorCompare> compare = armorCompare->GetComponent<ArmorCompare>()) {
    compare->Init(type, idOfArmorNow, id);
  }
}

void ArmorCompare::Init(EQUIP_TYPE type, int64_t idOfArmorNow, int64_t idOfArmorToCompare) {
  armorInfoNow->Set(idOfArmorNow);
  armorInfoToCompare->Set(idOfArmorToCompare, idOfArmorNow);
  wired_.Release();
  wired_.OnClick(btnPuton, [=, this] {
    PutOn(type, idOfArmorToCompare);
    Owner().SetActive(false);
    Widgets::SetActive(armorList, false);
  });
}

DESCRIBE(ArmorListInfo) {
  using V = ArmorListInfo;
  type.Inherits<Component>()
      .Fields<&V::equippedOne, &V::list, &V::objNull, &V::armorCompare>()
      .State<&V::idOfArmorNow>()
      .Methods<&V::SetEquipped, &V::SetList, &V::OnClickedWeaponItem>();
}

DESCRIBE(ArmorCompare) {
  using V = ArmorCompare;
  type.Inherits<Component>().Fields<&V::armorInfoNow, &V::armorInfoToCompare, &V::btnPuton, &V::armorList>();
  type.Methods<&V::Init>();
}
