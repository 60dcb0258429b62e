#include "ui/widgets/items/ItemIconInfo.h"

#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "data/helpers/TableLookups.h"
#include "engine/base/types/Describe.h"
#include "engine/render/textures/Sprite.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Slider.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/events/NetworkEvent.h"
#include "framework/game/values/Cells.h"
#include "game/progress/RecordView.h"
#include "game/progress/equipment/SupplyQueries.h"
#include "game/progress/equipment/WeaponQueries.h"
#include "game/progress/reddots/RedDotNotification.h"
#include "game/progress/reddots/RedPointConst.h"
#include "game/progress/reddots/RedPointNode.h"
#include "game/progress/reddots/RedPointSystem.h"
#include "net/game/messages/equipment/ArmorMessages.h"
#include "ui/widgets/items/ItemLooks.h"

using namespace engine;
using namespace Vantrel::Data::Model;
using Vantrel::Data::LocalData;
using Vantrel::Data::Table::ItemTable;

namespace {

bool IsFragment(const ItemData& item) { return item.ItemType == "碎片"; }

// Chip coins come by the hundred, and nothing else can be done with them.
int UsesAtOnce(int itemId) {
  constexpr int Most = 999;  // the server's own limit
  const bool isCoin = LocalData().ItemConfig->GetItemTag(itemId) == ItemTable::ItemTag::ChipCoin;
  return isCoin ? std::clamp(RecordView::Current().ItemCount(itemId), 1, Most) : 1;
}

// What fragments of an item make.
struct Wholes {
  explicit Wholes(int itemId)
      : Chest(GameDataHelper::GetChestFragmentDataByFragmentId(itemId)),
        Weapon(GameDataHelper::GetWeaponFragmentDataByFragmentId(itemId)),
        Chip(GameDataHelper::GetChipFragmentDataByFragmentId(itemId)) {}

  bool IsOwnedOrNone() const {
    return (!Chest && !Weapon && !Chip) || (Weapon && GameDataHelper::HaveWeapon(Weapon->WeaponId)) ||
           (Chip && GameDataHelper::HaveChipOfFragment(Chip->FragmentId));
  }
  int Needed() const {
    return std::max({Chest ? Chest->ChipCount : 0, Weapon ? Weapon->Quantity : 0, Chip ? Chip->SynthesisQuantity : 0});
  }

  Shared<ChestChipData> Chest;
  Shared<WeaponFragmentsData> Weapon;
  Shared<ChipFragmentsData> Chip;
};

}  // namespace

void ItemIconInfo::Init() {
  if (use) wired_.OnClick(use, On<&ItemIconInfo::Use>(this));
}

void ItemIconInfo::Use() {
  GetTransform().Parent()->Parent()->Owner().SetActive(false);
  NetworkEvent request(NetworkEventType::UsingItem);
  request.strParm = ToString(_itemData->ItemID);
  request.intParam1 = UsesAtOnce(_itemData->ItemID);
  EventManager::QueueEvent(std::move(request));
}

void ItemIconInfo::AddRedDotInvokeCall() {
  HudView::AddRedDotInvokeCall();
  RedPointSystem::Instance()->SetRedPointNodeCallBack(RedPointConst::Main_PlayerBagItem,
                                                      On<&ItemIconInfo::OnBagItemRedDotFlushHandler>(this));
}

void ItemIconInfo::RemoveRedDotInvokeCall() {
  HudView::RemoveRedDotInvokeCall();
  if (const Ref<RedPointSystem> dots = RedPointSystem::Existing()) {
    dots->RemoveRedPointNodeCallBack(RedPointConst::Main_PlayerBagItem,
                                     On<&ItemIconInfo::OnBagItemRedDotFlushHandler>(this));
  }
}

void ItemIconInfo::OnBagItemRedDotFlushHandler(Shared<RedPointNode> node, Shared<IRedDotNotification> notification) {
  if (!IsNeedRedDot || !RedDot || !_itemData || !notification) return;
  const Args body = notification->Body().value_or(Args{});
  const auto usable = body.empty() ? std::nullopt : body[0].TryAs<std::vector<int>>();
  if (usable) RedDot->SetActive(node->pointNum >= 1 && std::ranges::count(*usable, _itemData->ItemID) > 0);
}

void ItemIconInfo::SetActive(bool active) {
  Widgets::SetActive(rank, active);
  Widgets::SetActive(icon, active);
  Widgets::SetActive(count, active);
  if (imageCountBg) Widgets::SetActive(imageCountBg, active);
  Widgets::SetActive(newTip, false);
}

void ItemIconInfo::SetNull() {
  SetActive(false);
  bt->OnClick.Clear();
}

void ItemIconInfo::SetItem(Item item, int amount) {
  const UIEquipQualityData look = ItemLooks::OfQuality(GameHelper::GetItemQuality(item->ItemQuality));
  Widgets::SetSprite(rank, look.icon);
  Widgets::SetIcon(icon, item->Icon);
  Widgets::SetText(count, amount);
  SetActive(true);
  Widgets::SetActive(count, amount > 1);
  if (imageCountBg) imageCountBg->SetSprite(look.levelBg);
  _itemData = item;
  Widgets::SetActive(iconfragment, IsFragment(*item));
  if (IsFragment(*item)) ShowFragments(amount);
}

void ItemIconInfo::ShowFragments(int amount) {
  const bool owned = GetIsFragOwn(_itemData, amount);
  const int needed = LocalData().ItemConfig->GetFragCount(_itemData->ItemID);
  Widgets::SetActive(Panel_FragCount, !owned);
  Widgets::SetActive(count, owned);
  if (imageCountBg) Widgets::SetActive(imageCountBg, owned);
  Widgets::SetText(Text_FragCount, Format("{0}/{1}", amount, needed));
  Slider_FragProgress->SetValue(amount >= needed ? 1 : static_cast<float>(amount) / static_cast<float>(needed));
}

void ItemIconInfo::SetArmor(const Internet::Data::Armor& armor) {
  Widgets::SetSprite(rank, ItemLooks::OfQuality(armor.Quality).icon);
  Widgets::SetSprite(icon, GameUIHelper::GetPieceIcon(*armor.Name));
  SetActive(true);
  Widgets::SetActive(count, false);
}

void ItemIconInfo::SetItemDetails(Item item, int amount) {
  SetItem(item, amount);
  Widgets::SetActive(Panel_FragCount, false);
  Widgets::SetText(nick, item->ItemName);
  Widgets::SetText(type, item->ItemType);
  Widgets::SetText(count, Format("数量： {0}", amount));
  Widgets::SetActive(count, true);
  Widgets::SetText(describe, item->ItemDescription);
  CheckUse(item, amount);
}

void ItemIconInfo::SetArmorDetails(const Internet::Data::Armor& armor) {
  SetArmor(armor);
  Widgets::SetText(nick, *armor.Name);
  Widgets::SetText(type, "防具");
  Widgets::SetText(describe, "（测试用）这里是防具的描述");
  if (use) Widgets::SetActive(use, false);
}

void ItemIconInfo::CheckUse(Item item, int amount) {
  Widgets::SetActive(fragNumText, false);
  if (use) Widgets::SetActive(use, GetUseable(item, amount));
}

bool ItemIconInfo::GetUseable(Item item, int amount) {
  if (item->ItemUse != 1) return false;
  if (!IsFragment(*item)) return true;
  const Wholes wholes(item->ItemID);
  return !wholes.IsOwnedOrNone() && amount >= wholes.Needed();
}

bool ItemIconInfo::GetIsFragOwn(Item item, int) { return IsFragment(*item) && Wholes(item->ItemID).IsOwnedOrNone(); }

DESCRIBE(ItemIconInfo) {
  using V = ItemIconInfo;
  type.Inherits<HudView>()
      .Fields<&V::RedDot, &V::Panel_FragCount, &V::Slider_FragProgress, &V::Text_FragCount, &V::rank, &V::icon,
              &V::iconfragment, &V::newTip, &V::count, &V::nick, &V::type, &V::describe, &V::bt, &V::use,
              &V::fragNumText, &V::imageCountBg>()
      .State<&V::IsNeedRedDot>()
      .Methods<&V::SetActive, &V::SetNull, &V::SetItem, &V::SetArmor, &V::SetItemDetails, &V::SetArmorDetails,
               &V::CheckUse, &V::GetUseable, &V::GetIsFragOwn>();
}
