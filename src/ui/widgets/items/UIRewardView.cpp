#include "ui/widgets/items/UIRewardView.h"

#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/pointer/PointerRaycaster.h"
#include "framework/game/screens/ScreenHelpers.h"
#include "framework/game/time/TimedCallbacks.h"
#include "game/progress/RecordView.h"
#include "net/game/messages/equipment/BagMessages.h"
#include "net/game/messages/equipment/BioChipMessages.h"
#include "net/game/messages/equipment/WeaponMessages.h"
#include "ui/framework/tween/ExitObj.h"
#include "ui/widgets/items/RewardItemInfo.h"
#include "ui/widgets/popups/HudPopHelper.h"

using namespace engine;
using namespace Internet::Data;
using Vantrel::Data::Model::ItemData;

namespace {

template <class Piece>
void ExchangeOwned(ListOf<Shared<Piece>>& pieces, Dictionary<int, int>& items) {
  std::vector<Shared<Piece>> received;
  for (const Shared<Piece>& piece : OrEmpty(pieces)) {
    if (piece->DebrisTransform) {
      items[piece->DebrisId] += piece->DebrisTransformNum;
    } else {
      received.push_back(piece);
    }
  }
  pieces = Share(std::move(received));
}

}  // namespace

ItemAddInfo UIRewardView::AsReceived(ItemAddInfo gains) {
  gains.Items = Share(OrEmpty(gains.Items));
  ExchangeOwned(gains.Weapons, *gains.Items);
  ExchangeOwned(gains.BioChips, *gains.Items);
  return gains;
}

void UIRewardView::Refresh(const Args& args) {
  HudView::Refresh(args);
  Show(args.empty() ? nullptr : args[0].TryAs<Shared<ItemAddInfo>>().value_or(nullptr));
}

void UIRewardView::Show(Shared<ItemAddInfo> gains) {
  ExtensionMethods::OpenObjClickedClose(Owner());
  rewardList = gains ? Share(AsReceived(*gains)) : nullptr;
  rootCanvas = Owner().GetOrAddComponent<Canvas>();
  rootCanvas->SetOverridesSorting(true);
  rootCanvas->SortingLayer = SortingLayer::Named("Pop");
  Owner().GetOrAddComponent<PointerRaycaster>();
  GameHelper::ClearParentChilds(Root_Reward);
  if (rewardList) ListGains();
  GameHelper::WaitFrame(1, {this, [this] {
                              if (Panel_Mid) Layout::RebuildNow(*Panel_Mid);
                            }});
}

void UIRewardView::ListGains() {
  for (const auto& [id, count] : OrEmpty(rewardList->Items)) {
    if (const auto item = Vantrel::Data::LocalData().ItemConfig->GetInfo(id)) {
      CreatReward(*item, count);
    } else {
      Log::Warning("The gained item {0} has no row", id);
    }
  }
  for (const auto& [armor, count] : GetArmorSuperposedList(OrEmpty(rewardList->Armors))) CreatReward(*armor, count);
  PresentWeapon(0);
  for (const auto& chip : OrEmpty(rewardList->BioChips)) CreatReward(*chip);
}

void UIRewardView::PresentWeapon(size_t index) {
  const auto& weapons = OrEmpty(rewardList->Weapons);
  if (index >= weapons.size()) return;
  const Callback<> afterBack(this, [this, index, presented = rewardList] {
    if (presented != rewardList) return;
    GetComponent<CloseGuard>()->Begin();  // the weapon's page hid it
    CreatReward(presented->Weapons->at(index)->Code);
    PresentWeapon(index + 1);
  });
  HudPopHelper::Instance()->PopWeaponRewardPgae(weapons[index], afterBack);
}

RewardItemInfo& UIRewardView::NewCell() {
  const Ref<SceneObject> cell = Instantiate(Prefab_RewardItem, Root_Reward);
  cell->SetActive(true);
  return *cell->GetComponent<RewardItemInfo>();
}

void UIRewardView::CreatReward(const ItemData& item, int count) { NewCell().SetItem(item, count, false, false); }

void UIRewardView::CreatReward(const Armor& armor, int count) { NewCell().SetArmor(armor, false, count); }

void UIRewardView::CreatReward(const BioChip& chip) { NewCell().SetChip(chip); }

void UIRewardView::CreatReward(int weaponCode) { NewCell().SetWeapon(weaponCode, false); }

std::vector<ArmorGroup> UIRewardView::GetArmorSuperposedList(const Armors& armors) {
  std::vector<ArmorGroup> groups;
  for (const Shared<Armor>& armor : armors) {
    const auto group = std::ranges::find_if(groups, [&](const ArmorGroup& other) {
      return other.First->Name == armor->Name && other.First->Quality == armor->Quality;
    });
    ++(group != groups.end() ? *group : groups.emplace_back(armor)).Count;
  }
  return groups;
}

DESCRIBE(ArmorGroup) { type.Fields<&ArmorGroup::First, &ArmorGroup::Count>(); }

DESCRIBE(UIRewardView) {
  using V = UIRewardView;
  type.Inherits<HudView>()
      .Fields<&V::Prefab_RewardItem, &V::Bar_Up, &V::Bar_Down, &V::Panel_Mid, &V::Root_Reward>()
      .State<&V::rewardList, &V::rootCanvas>()
      .Methods<Overload<void(const ItemData&, int)>(&V::CreatReward), Overload<void(const BioChip&)>(&V::CreatReward),
               Overload<void(int)>(&V::CreatReward), &V::GetArmorSuperposedList>();
  type.Methods<Overload<void(const Armor&, int)>(&V::CreatReward)>().Defaults({1});
}
