#include "ui/widgets/armor/ArmorDetailsInfo.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/GuideEvents.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "game/progress/properties/CombatEffectiveness.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "ui/widgets/armor/ArmorListInfo.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;
using namespace Internet::Data;

namespace {

constexpr int GuideStep = 3;

const Armor& BagArmor(int64_t id) { return *RecordView::Current().Armors().At(id); }

}  // namespace

void ArmorBaseInfo::Set(int64_t _id) {
  id = _id;
  Set(BagArmor(id));
}

void ArmorBaseInfo::Set(const Armor& armor) {
  ShowPiece(*armor.Name, armor.Quality, GameDataHelper::CalcArmorCE(armor));
  ShowQuality(aname, armor.Quality, armor.QualityLevel, !OrEmpty(armor.RemoldItems).empty());
  Widgets::SetText(aname, *armor.Name);
  Widgets::SetText(qualityLevel, Format("Lv.{0}", armor.QualityLevel));
  Widgets::SetSprite(imageRankBg, ItemLooks::OfQuality(armor.Quality).gradeBg);
  Widgets::SetSprite(grade, ItemLooks::GradeIcon(armor.Grade));
  const bool graded = !GameDataHelper::IsOriginalArmor(armor.Code);
  Widgets::SetActive(imageRankBg, graded);
  Widgets::SetActive(grade, graded);
  SetLvInfo(armor);
}

void ArmorBaseInfo::SetLvInfo(const Armor& armor) {
  if (reqLv && equip) equip->SetInteractable(ItemLooks::ShowNeededLevel(reqLv, armor.ReqLv));
}

void ArmorPropInfo::SetMain(int64_t id) { SetMain(BagArmor(id)); }

void ArmorPropInfo::SetMain(const Armor& armor) { Fill(OrEmpty(armor.MainProps), armor.ArmorType); }

void ArmorPropInfo::SetMain(int64_t idToCompare, int64_t idNow) {
  const Armor& worn = BagArmor(idNow);
  Fill(OrEmpty(BagArmor(idToCompare).MainProps), worn.ArmorType, &OrEmpty(worn.MainProps));
}

void ArmorPropInfo::SetSub(int64_t id) { SetSub(BagArmor(id)); }

void ArmorPropInfo::SetSub(const Armor& armor) { Fill(OrEmpty(armor.SubProps), std::nullopt); }

void ArmorPropInfo::SetSub(int64_t idToCompare, int64_t idNow) {
  Fill(OrEmpty(BagArmor(idToCompare).SubProps), std::nullopt, &OrEmpty(BagArmor(idNow).SubProps));
}

void ArmorPropInfo::Set(const PropInfo& item, Ref<SceneObject> x, int compareResult) {
  FillRow(*Instantiate(x, parent), item.PropType, item.BaseValue, compareResult);
}

void ArmorDetailInfoBoard::Set(int64_t id) {
  baseInfo->id = id;
  Set(BagArmor(id));
}

void ArmorDetailInfoBoard::Set(const Armor& armor) {
  baseInfo->Set(armor);
  mainPropInfo->SetMain(armor);
  subPropInfo->SetSub(armor);
}

void ArmorDetailInfoBoard::Set(int64_t idToCompare, int64_t idNow) {
  baseInfo->Set(idToCompare);
  mainPropInfo->SetMain(idToCompare, idNow);
  subPropInfo->SetSub(idToCompare, idNow);
}

void ArmorDetailsInfo::OnEnable() { EventManager::QueueEvent(ShowMainSceneGuide(GuideStep, false, nullptr)); }

void ArmorDetailsInfo::Set(int64_t id) {
  using namespace GameDataHelper;
  armorDetailInfo->Set(id);
  Widgets::SetActive(redDotUpgrade, CanArmorSlotUpgrade(BagArmor(id).ArmorType) || CanArmorReform(id));
  Widgets::SetActive(redDotChange, HasMorePowerfulArmorToPuton(id));
  wired_.Release();
  wired_.OnClick(change, [this, id] { OnClickedChange(id); });
  currentArmorId = id;
}

void ArmorDetailsInfo::OnClickedChange(int64_t id) {
  if (armorList) {
    armorList->SetActive(true);
    if (const Ref<ArmorListInfo> list = armorList->GetComponent<ArmorListInfo>()) {
      list->SetEquipped(id);
      list->SetList(BagArmor(id).ArmorType);
    }
  }
  Owner().SetActive(false);
}

DESCRIBE(ArmorBaseInfo) {
  using V = ArmorBaseInfo;
  type.Inherits<PieceHeader>()
      .Fields<&V::grade, &V::imageRankBg, &V::qualityLevel, &V::aname, &V::reqLv>()
      .Methods<Overload<void(int64_t)>(&V::Set), Overload<void(const Armor&)>(&V::Set), &V::SetLvInfo>();
}

DESCRIBE(ArmorPropInfo) {
  using V = ArmorPropInfo;
  type.Inherits<PropList>()
      .Methods<Overload<void(int64_t)>(&V::SetMain), Overload<void(const Armor&)>(&V::SetMain),
               Overload<void(int64_t, int64_t)>(&V::SetMain), Overload<void(int64_t)>(&V::SetSub),
               Overload<void(const Armor&)>(&V::SetSub), Overload<void(int64_t, int64_t)>(&V::SetSub),
               Overload<void(int64_t)>(&V::SetSlot), Overload<void(const Armor&)>(&V::SetSlot)>();
  type.Methods<&V::Set>().Defaults({0});
}

DESCRIBE(ArmorDetailInfoBoard) {
  using V = ArmorDetailInfoBoard;
  type.Inherits<Component>()
      .Fields<&V::baseInfo, &V::mainPropInfo, &V::subPropInfo, &V::slotPropInfo, &V::Btn_Close>()
      .Methods<Overload<void(int64_t)>(&V::Set), Overload<void(const Armor&)>(&V::Set),
               Overload<void(int64_t, int64_t)>(&V::Set)>();
}

DESCRIBE(ArmorDetailsInfo) {
  using V = ArmorDetailsInfo;
  type.Inherits<Component>()
      .Fields<&V::armorDetailInfo, &V::redDotUpgrade, &V::redDotChange, &V::change, &V::armorList>()
      .State<&V::currentArmorId>()
      .Methods<Overload<void(int64_t)>(&V::Set), Overload<void(const Armor&)>(&V::Set), &V::OnClickedChange>();
}
