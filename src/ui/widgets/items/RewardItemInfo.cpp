#include "ui/widgets/items/RewardItemInfo.h"

#include "data/design/DataManager.h"
#include "data/design/chips/ChipTables.h"
#include "data/design/equipment/WeaponTables.h"
#include "data/design/items/ItemTables.h"
#include "data/helpers/TableLookups.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/values/Cells.h"
#include "game/progress/equipment/ArmorQueries.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "ui/widgets/items/ItemLooks.h"
#include "ui/widgets/popups/HudPopHelper.h"

using namespace engine;
using namespace Internet::Data;
using namespace Vantrel::Data::Model;
using Vantrel::Data::LocalData;

namespace {

constexpr int HiddenItems[] = {2, 6, 7, 401001, 401002, 401003, 101002};
constexpr float ArmorIconScale = 0.8f;

}  // namespace

void RewardItemInfo::OnStart() {
  if (btnClick) wired_.OnClick(btnClick, On<&RewardItemInfo::OnClicked>(this));
}

void RewardItemInfo::SetItem(const ItemData& item, int count) {
  if (std::ranges::count(HiddenItems, item.ItemID) > 0) return Owner().Destroy();
  FillItem(item);
  ShowCount(count);
}

void RewardItemInfo::SetItem(const ItemData& item, int count, bool IsShowName, bool IsRecieved) {
  FillItem(item);
  ShowCount(count);
  ShowMarks(IsShowName, IsRecieved);
}

void RewardItemInfo::SetItem(int itemId, int count) {
  if (const auto item = LocalData().ItemConfig->GetInfo(itemId)) SetItem(*item, count);
}

void RewardItemInfo::SetItem(int itemId, int count, bool IsShowName, bool IsRecieved) {
  if (const auto item = LocalData().ItemConfig->GetInfo(itemId)) SetItem(*item, count, IsShowName, IsRecieved);
}

void RewardItemInfo::SetItemView(const ItemData& item, const std::string& view, bool IsShowName, bool IsRecieved) {
  FillItem(item);
  Widgets::SetText(Text_count, view);
  ShowMarks(IsShowName, IsRecieved);
}

void RewardItemInfo::SetArmor(const Armor& armor) {
  FillArmor(armor.Code, armor.Quality, armor.Grade, *armor.Name);
  itemInstanceId = armor.Id;
}

void RewardItemInfo::SetArmor(const Armor& armor, bool IsShowName) {
  SetArmor(armor);
  Widgets::SetActive(Text_name, IsShowName);
}

void RewardItemInfo::SetArmor(const Armor& armor, bool IsShowName, int count) {
  SetArmor(armor, IsShowName);
  ShowCount(count);
}

void RewardItemInfo::SetArmor(Shared<ArmorData> armor, bool IsShowName) {
  FillArmor(armor->Id, QUALITY{GameDataHelper::GetQualityByColorText(armor->Quality)}, armor->Rank, armor->Name);
  Widgets::SetActive(Text_name, IsShowName);
  showarmor = std::move(armor);
  IsArmor = true;
}

void RewardItemInfo::SetWeapon(int id, bool IsRecieved) {
  if (const auto weapon = LocalData().WeaponConfig->GetInfo(id)) SetWeapon(*weapon, 1, false);
  Widgets::SetActive(Root_Recieved, IsRecieved);
}

void RewardItemInfo::SetWeapon(const WeaponData& weapon, int count, bool isShowName) {
  Fill(WeaponPiece, weapon.Id, QUALITY{weapon.Quality}, GameUIHelper::GetPieceIcon(weapon.Name));
  Widgets::SetText(Text_name, weapon.Name);
  ShowCount(count);
  ShowMarks(isShowName, false);
}

void RewardItemInfo::SetChip(const BioChip& chip) {
  const auto row = LocalData().ChipDatas->GetInfo(chip.Code);
  Fill(ItemOrChip, chip.Code, chip.Quality, GameHelper::LoadIconSprite(row ? row->Icon : ""));
  Widgets::SetText(Text_name, chip.Name.value_or(""));
  CheckItemCount(1);
  ShowMarks(true, false);
}

void RewardItemInfo::Fill(int type, int code, QUALITY quality, Ref<Sprite> icon) {
  const UIEquipQualityData look = ItemLooks::OfQuality(quality);
  Widgets::SetSprite(Img_quality, look.icon);
  Widgets::SetSprite(Img_quality_Count, look.levelBg);
  Widgets::SetSprite(Img_icon, icon);
  if (type == ArmorPiece) {
    Widgets::SetSprite(Img_rank, look.gradeBg);
  } else {
    Widgets::SetActive(Img_rank, false);
    Widgets::SetActive(Img_rankdetail, false);
  }
  itemType = type;
  itemCode = code;
  IsArmor = false;
}

void RewardItemInfo::FillItem(const ItemData& item) {
  Fill(ItemOrChip, item.ItemID, GameHelper::GetItemQuality(item.ItemQuality), GameHelper::LoadIconSprite(item.Icon));
  Widgets::SetText(Text_name, item.ItemName);
}

void RewardItemInfo::FillArmor(int code, QUALITY quality, int grade, const std::string& name) {
  Fill(ArmorPiece, code, quality, GameUIHelper::GetPieceIcon(name));
  Widgets::SetSprite(Img_rankdetail, ItemLooks::GradeIcon(grade));
  Widgets::SetText(Text_name, name);
  Img_icon->GetTransform().SetLocalScale(Vector3::One * ArmorIconScale);
  CheckItemCount(1);
}

void RewardItemInfo::ShowCount(int count) {
  Widgets::SetText(Text_count, count);
  CheckItemCount(count);
}

void RewardItemInfo::ShowMarks(bool name, bool received) {
  Widgets::SetActive(Text_name, name);
  Widgets::SetActive(Root_Recieved, received);
}

void RewardItemInfo::CheckItemCount(int count) { Widgets::SetActive(Text_count, count > 1); }

void RewardItemInfo::SetCountColor(Color color) { Text_count->SetColor(color); }

void RewardItemInfo::SetCountNotEnoughColor() {
  SetCountColor(Color::FromBytes(242, 68, 28));
  Text_count->SetOutlineColor(Color::White);
}

void RewardItemInfo::SetCountDefaultColor() {
  SetCountColor(Color::White);
  Text_count->SetOutlineColor(Color::FromBytes(64, 85, 112));
}

void RewardItemInfo::InitClickShowDetail() {
  wired_.Release();
  wired_.OnClick(btnClick, [this] { HudPopHelper::Instance()->PopItemDetail(itemCode); });
}

void RewardItemInfo::OnClicked() {
  if (IsArmor) return HudPopHelper::Instance()->PopArmorPreview(showarmor);
  clickHandler(this, {itemType, itemCode, itemInstanceId});
}

DESCRIBE(RewardItemClickData) {
  using T = RewardItemClickData;
  type.Fields<&T::itemType, &T::itemCode, &T::itemInstanceId>();
}

DESCRIBE(RewardItemInfo) {
  using T = RewardItemInfo;
  type.Inherits<Component>()
      .Fields<&T::Img_quality, &T::Img_quality_Count, &T::Img_rankdetail, &T::Img_rank, &T::Img_icon, &T::Text_count,
              &T::Text_name, &T::Root_Recieved, &T::btnClick>()
      .State<&T::itemType, &T::itemCode, &T::itemInstanceId, &T::IsArmor, &T::showarmor, &T::clickHandler>()
      .Methods<Overload<void(const ItemData&, int)>(&T::SetItem),
               Overload<void(const ItemData&, int, bool, bool)>(&T::SetItem), Overload<void(int, int)>(&T::SetItem),
               Overload<void(int, int, bool, bool)>(&T::SetItem), Overload<void(const Armor&)>(&T::SetArmor),
               Overload<void(const Armor&, bool)>(&T::SetArmor), Overload<void(const Armor&, bool, int)>(&T::SetArmor),
               Overload<void(Shared<ArmorData>, bool)>(&T::SetArmor), Overload<void(int, bool)>(&T::SetWeapon),
               Overload<void(const WeaponData&, int, bool)>(&T::SetWeapon)>()
      .Methods<&T::SetItemView, &T::SetChip, &T::CheckItemCount, &T::SetCountColor, &T::SetCountNotEnoughColor,
               &T::SetCountDefaultColor, &T::InitClickShowDetail>();
}
