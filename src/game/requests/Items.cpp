// The bag: gains, losses and the use of items. A use changes the bag only by the push that comes with its answer.
#include "data/design/DataManager.h"
#include "data/design/items/ItemTables.h"
#include "engine/base/text/Parse.h"
#include "game/requests/LostAnswer.h"

using namespace Requests;
using Vantrel::Data::LocalData;
using ItemTag = Vantrel::Data::Table::ItemTable::ItemTag;

namespace {

template <class Piece>
void Put(const ListOf<Shared<Piece>>& gained, MapOf<int64_t, Shared<Piece>>& owned) {
  for (const Shared<Piece>& piece : OrEmpty(gained)) owned.Ensure().Set(piece->Id, piece);
}

template <class Piece>
void TakeOut(const ListOf<int64_t>& lost, MapOf<int64_t, Shared<Piece>>& owned) {
  for (const int64_t id : OrEmpty(lost)) owned.Ensure().Remove(id);
}

// Wraps as the counters' 32 bits do.
int Sum(int count, int64_t change) { return static_cast<int>(count + change); }

template <class Request>
Request Using(const NetworkEvent& e, int id) {
  return With<&Request::Id, &Request::Count>(id, e.intParam1);
}

void OnUsingEnergyItem(const NetworkEvent& e, int id) {
  AskOnce(e, Using<DigestStaminaDrug>(e, id), Shown(e, Warned()), ItemsLeft(id), ThatItWorked,
          [](auto) { Tell(UIEventType::OnUsingEnergyItem); });
}

void OnUsingWeaponFrag(const NetworkEvent& e, int id) {
  AskOnce(e, With<&UsingWeaponFragment::FragmentId>(id), Told(UIEventType::OnUsingWeaponFragment), ItemsLeft(id),
          TheNewOne(&ItemAddInfo::Weapons),
          [](auto weapon) { Tell<&UIUpdateEvent::weapon>(UIEventType::OnUsingWeaponFragment, weapon); });
}

void OnUsingChipFrag(const NetworkEvent& e, int id) {
  AskOnce(e, With<&UsingBioChipFragment::FragmentId>(id), Told(UIEventType::OnUsingChipFragment), ItemsLeft(id),
          TheNewOne(&ItemAddInfo::BioChips), [](auto chip) {
            Tell<&UIUpdateEvent::chip>(UIEventType::OnUsingChipFragment, chip);
            ItemAddInfo gain;
            gain.BioChips.Ensure().push_back(chip);
            Tell<&UIUpdateEvent::chip, &UIUpdateEvent::itemAddInfo>(UIEventType::getRewardItem, chip,
                                                                    engine::Share(gain));
          });
}

void OnUsingBoxItem(const NetworkEvent& e, int id) {
  AskOnce(e, Using<UnwrapChest>(e, id), Shown(e, Warned()), ItemsLeft(id), &Aftermath::Gain, [](auto gain) {
    Gain(UIEventType::getRewardItem)(gain);
    Tell(UIEventType::OnUsingBoxItem);
  });
}

void OnUsingLevelUpItem(const NetworkEvent& e, int id) {
  AskOnce(e, Using<UseLevelUpItem>(e, id), Shown(e, Warned()), ItemsLeft(id), ThatItWorked, [](auto answer) {
    if (answer->OK) Tell(UIEventType::OnUsingBoxItem);
  });
}

void OnUsingBoxChip(const NetworkEvent& e, int id) {
  AskOnce(e, Using<UseBioChipExchangeCard>(e, id), Shown(e, Warned()), ItemsLeft(id), &Aftermath::Gain,
          Gain(UIEventType::getRewardItem));
}

void OnUsingChipCoinExchangeChipFrag(const NetworkEvent& e, int id) {
  AskOnce(e, Using<BioChipDebrisExchange>(e, id), Shown(e, Warned()), ItemsLeft(id), &Aftermath::Gain, [](auto gain) {
    Gain(UIEventType::getRewardItem)(gain);
    Tell(UIEventType::OnUsingChipCoin);
  });
}

}  // namespace

void GameData::OnItemAdd(const NetworkEvent& e) {
  auto& bag = *Record().PlayerBag;
  const ItemAddInfo& gain = OrEmpty(e.addInfo);
  Put(gain.Armors, bag.Armors);
  Put(gain.Weapons, bag.Weapons);
  Put(gain.BioChips, bag.BioChips);
  for (const auto& [id, count] : OrEmpty(gain.Items)) {
    const auto row = LocalData().ItemConfig->GetInfo(id);
    if (row && row->NotInBag == 0) bag.Items.Ensure().Set(id, Sum(OrEmpty(bag.Items).ValueOr(id), count));
  }
  if (e.needUpdateBag) Instance()->UpdateNetBagInfo();
}

void GameData::OnItemRemove(const NetworkEvent& e) {
  auto& bag = *Record().PlayerBag;
  const ItemRemoveInfo& loss = OrEmpty(e.removeInfo);
  TakeOut(loss.Armors, bag.Armors);
  TakeOut(loss.Weapons, bag.Weapons);
  TakeOut(loss.BioChips, bag.BioChips);
  for (const auto& [id, count] : OrEmpty(loss.Items)) {
    int* const held = bag.Items.Ensure().Find(id);
    if (held && (*held = Sum(*held, -int64_t{count})) < 0)
      engine::Log::Error("ID为{0}的可堆叠物体数量小于0 请检查！！", id);
  }
  if (e.needUpdateBag) Instance()->UpdateNetBagInfo();
}

void GameData::OnUsingItem(const NetworkEvent& e) {
  const int id = engine::Parse<int>(e.strParm.value_or(""));
  switch (LocalData().ItemConfig->GetItemTag(id)) {
    case ItemTag::StaminaDrug:
      return OnUsingEnergyItem(e, id);
    case ItemTag::WeaponFragment:
      return OnUsingWeaponFrag(e, id);
    case ItemTag::BioChipFragment:
      return OnUsingChipFrag(e, id);
    case ItemTag::Chest:
      return OnUsingBoxItem(e, id);
    case ItemTag::LevelItem:
      return OnUsingLevelUpItem(e, id);
    case ItemTag::ChipExchange:
      return OnUsingBoxChip(e, id);
    case ItemTag::ChipCoin:
      return OnUsingChipCoinExchangeChipFrag(e, id);
    default:
      return;
  }
}
