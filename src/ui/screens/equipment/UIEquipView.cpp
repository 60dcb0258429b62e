#include "ui/screens/equipment/UIEquipView.h"

#include "data/player/PlayerData.h"
#include "engine/assets/Palette.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/UIUpdateEvent.h"
#include "framework/game/account/PlayerModel.h"
#include "game/progress/GameDataHelper.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "ui/framework/screen/ScrolledRows.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/screens/equipment/EquipCells.h"
#include "ui/screens/equipment/PlayerProps.h"
#include "ui/widgets/armor/ArmorDetailsInfo.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/upgrade/UpgradeEffects.h"
#include "ui/widgets/weapons/WeaponDetailsInfo.h"

using namespace engine;
using namespace GameDataHelper;
using ExtensionMethods::OpenObjClickedClose;
using Internet::Data::EQUIP_TYPE;

namespace {

constexpr size_t BagCellsAtOnce = 48;

template <class T>
std::string TextOf(T value, std::initializer_list<const char*> textsFromOne, const char* complaint) {
  const size_t index = static_cast<size_t>(value) - 1;
  if (index >= textsFromOne.size()) throw std::out_of_range(Format("{0}{1}", complaint, value));
  return textsFromOne.begin()[index];
}

UIEquipQualityData LookOf(const EquipResData& piece) {
  return ItemLooks::OfQuality(static_cast<Internet::Data::QUALITY>(piece.quality));
}

Ref<Sprite> GradeOf(const EquipResData& piece) {
  return piece.part == PartType::Weapon ? nullptr : ItemLooks::GradeIcon(piece.rank);
}

// Without a record, a piece's id is its row's.
int CodeOf(int64_t armorId) {
  const auto armor = RecordView::Current().Armors().ValueOr(armorId);
  return armor ? armor->Code : static_cast<int>(armorId);
}

void ShowDots(EquipIconItem& slot, PartType part, int64_t id) {
  const bool isWeapon = part == PartType::Weapon;
  slot.ShowReddot(isWeapon ? CanWeaponSlotUpgrade() || CanWeaponStarUpgrade(id)
                           : CanArmorSlotUpgrade(static_cast<EQUIP_TYPE>(part)) || CanArmorReform(id));
  slot.ShowReddotChange(isWeapon ? HasMorePowerfulWeapon(id) : HasMorePowerfulArmorToPuton(id));
}

// The "%" of a name goes behind its value.
std::pair<std::string, std::string> Worded(const std::string& name, float value) {
  const std::string plain = Text::Replace(name, "%", "");
  return {plain, name.empty() ? "" : ToString(value) + (plain == name ? "" : "%")};
}

}  // namespace

void UIEquipView::Init() {
  if (!mapPartToIconItem.empty()) return;
  for (const MapPartTpyeToEquipItem& slot : characterEquip) {
    mapPartToIconItem.TryAdd(slot.partType, slot.iconItem);
    wired_.OnClick(slot.iconItem->iconData.button, [this, slot] { OpenSlot(*slot.iconItem, slot.partType); });
  }
  wired_.OnClick(characterProp, On<&UIEquipView::OnClickPropDetails>(this));
  Widgets::SetActive(equipedInfoObj, false);
  Widgets::SetActive(bagItemInfoObj, false);
}

void UIEquipView::OnStart() {
  HudView::OnStart();
  wired_.Listen(On<&UIEquipView::UIUpdateEventHandler>(this));
}

void UIEquipView::OnDisable() {
  if (WeaponDetailsInfo) WeaponDetailsInfo->Owner().SetActive(false);
  if (ArmorDetailsInfo) ArmorDetailsInfo->Owner().SetActive(false);
  if (propBoard && propBoard->page) propBoard->page->SetActive(false);
  for (const Object& window : {WeaponCompareWindow, WeaponListWindow, ArmorCompareWindow, ArmorListWindow}) {
    if (window) window->SetActive(false);
  }
}

void UIEquipView::Refresh(const Args& args) {
  HudView::Refresh(args);
  RefreshPlayerEquip();
  RefreshBagEquip();
  PropList->Refresh({});
  currentCE = CalcPlayerCE();
  Widgets::SetText(textCE, Format("{0:F0}", currentCE));
}

void UIEquipView::RefreshPlayerEquip() {
  for (const auto& [part, id] : EquipSystem::Instance().CurrentEquipped) {
    const EquipResData piece = EquipSystem::Instance().GetEquipResData(id);
    const UIEquipQualityData look = LookOf(piece);
    EquipIconItem& slot = *mapPartToIconItem.At(piece.part);
    slot.iconData.id = id;
    slot.SetLevelBg(look.levelBg);
    if (piece.part != PartType::Weapon) {
      slot.SetGradeBg(look.gradeBg);
      slot.iconData.equipCode = CodeOf(id);
    }
    slot.Set(piece.icon, look.icon, GradeOf(piece), piece.part);
    slot.SetLevel(GetEquipLevel(piece.part));
    ShowDots(slot, piece.part, id);
  }
}

void UIEquipView::RefreshBagEquip() {
  const auto show = [this](EquipIconItem& cell, int64_t id) {
    const EquipSystem& equipment = EquipSystem::Instance();
    const EquipResData piece = equipment.GetEquipResData(id);
    const bool worn = equipment.CurrentEquipped.ValueOr(piece.part) == id;
    cell.iconData.id = id;
    cell.Set(piece.part, piece.icon, LookOf(piece).icon, GradeOf(piece));
    cell.SetEquipTip(worn);
    cell.iconData.button->OnClick.Add({this, [=, this] { worn ? OpenEquippedInfo(id) : OpenBagItemInfo(id); }});
  };
  ScrolledRows::Fill<EquipIconItem>(equipBag, EquipSystem::Instance().CurrentBag, BagCellsAtOnce, show);
}

void UIEquipView::OpenSlot(const EquipIconItem& slot, PartType part) {
  const int64_t id = slot.iconData.id;
  const RecordView record = RecordView::Current();
  // The starting piece that stands in an empty slot is in no bag.
  if (PlayerModel::IsNet() && part == PartType::Weapon && record.Weapons().Contains(id)) {
    OpenObjClickedClose(WeaponDetailsInfo->Owner(), [&] { WeaponDetailsInfo->Set(id); });
  } else if (PlayerModel::IsNet() && record.Armors().Contains(id)) {
    OpenObjClickedClose(ArmorDetailsInfo->Owner(), [&] { ArmorDetailsInfo->Set(id); });
  } else {
    OpenEquippedInfo(id);
  }
}

void UIEquipView::OpenEquippedInfo(int64_t id) {
  OpenObjClickedClose(equipedInfoObj);
  SetEquipBoardInfo(equipedInfo, id, true);
}

void UIEquipView::OpenBagItemInfo(int64_t id) {
  const EquipSystem& equipment = EquipSystem::Instance();
  const PartType part = equipment.GetPartType(id, PlayerModel::IsNet());
  OpenObjClickedClose(bagItemInfoObj);
  SetEquipBoardInfo(bagItemInfo.at(0), equipment.GetSamePartEquipped(id, PlayerModel::IsNet()), true);
  SetEquipBoardInfo(bagItemInfo.at(1), id, false);
  const Ref<Button> replace = bagItemInfo[1]->replace;
  // The server would refuse without a word.
  replace->SetInteractable(!PlayerModel::IsNet() ||
                           RecordView::Current().Level() >= equipment.GetEquipResData(id).reqLv);
  replacing_.Release();
  replacing_.OnClick(replace, [this, part, id] { OnClickedReplaceEquip(part, id); });
}

void UIEquipView::OnClickedReplaceEquip(PartType part, int64_t id) {
  replacing_.Release();
  EquipSystem::Instance().ResetEquip(part, id, PlayerModel::IsNet());
  Widgets::SetActive(bagItemInfoObj, false);
}

void UIEquipView::OnClickPropDetails() { propBoard->Refresh({}); }

void UIEquipView::SetEquipBoardInfo(Ref<EquipInfoBoard> equippedBoard, int64_t eqid, bool isEquipped) {
  const EquipResData piece = EquipSystem::Instance().GetEquipResData(eqid);
  const EquipPropData props = EquipSystem::Instance().GetEquipPropData(eqid);
  const bool isGraded = piece.part != PartType::Weapon;
  equippedBoard->SetBase(piece.part, piece.icon, LookOf(piece).icon, isGraded ? GetIconRankText(piece.rank) : "",
                         piece.name, GetPartText(piece.part), piece.reqLv, GetQualityText(piece.quality), isEquipped);
  if (const Ref<Label> needed = equippedBoard->reqLv)
    needed->SetColor(Palette::Of(piece.reqLv > PlayerData::LocalLevel() ? "Danger" : "Lesser"));
  const auto main = Worded(props.mainName, props.mainValue), sub = Worded(props.subName, props.subValue);
  equippedBoard->SetProp(main.first, main.second, sub.first, sub.second);
}

std::string UIEquipView::GetIconRankText(int rank) {
  return TextOf(rank, {"一阶", "二阶", "三阶", "四阶", "五阶", "六阶", "七阶", "八阶", "九阶", "十阶"},
                "无该阶级类型装备：");
}

std::string UIEquipView::GetPartText(PartType p) {
  return TextOf(p, {"武器", "身躯", "手臂", "腿部", "头饰"}, "无该部位类型装备：");
}

std::string UIEquipView::GetQualityText(EquipQuality q) {
  return TextOf(q, {"普通", "稀有", "超凡", "史诗", "传说", "神话"}, "无该质量类型装备：");
}

void UIEquipView::UIUpdateEventHandler(const UIUpdateEvent& e) {
  if (e.type != UIEventType::oEquipUpdate) return;
  const float before = currentCE;
  Refresh({});
  if (currentCE > before) PropUpEffect::Show(propUpEffectPrefab, propUpEffectNode, before, currentCE - before);
}

DESCRIBE(MapPartTpyeToEquipItem) {
  type.Fields<&MapPartTpyeToEquipItem::partType, &MapPartTpyeToEquipItem::iconItem>();
}

DESCRIBE(UIEquipView) {
  using V = UIEquipView;
  type.Inherits<HudView>()
      .Fields<&V::characterEquip, &V::equipBag, &V::equipedInfoObj, &V::bagItemInfoObj, &V::equipedInfo,
              &V::bagItemInfo, &V::characterProp, &V::propBoard, &V::PropList, &V::WeaponDetailsInfo,
              &V::ArmorDetailsInfo, &V::WeaponCompareWindow, &V::WeaponListWindow, &V::ArmorCompareWindow,
              &V::ArmorListWindow, &V::textCE, &V::propUpEffectNode, &V::propUpEffectPrefab>()
      .Methods<&V::RefreshPlayerEquip, &V::RefreshBagEquip, &V::OpenEquippedInfo, &V::OpenBagItemInfo,
               &V::OnClickedReplaceEquip, &V::OnClickPropDetails, &V::SetEquipBoardInfo, &V::GetIconRankText,
               &V::GetPartText, &V::GetQualityText>();
}
