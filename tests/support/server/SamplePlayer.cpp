/*
 * Builds player records whose parts agree with each other, filled in on top of what Blank
 * supplies. NewPlayer makes the bag first, then Equip enters its pieces in the slots by id and
 * marks them as worn, so bag and slots have to be changed together. The values set here depend on
 * the arguments alone, except for the times, which follow the current clock.
 */
#include "support/server/SamplePlayer.h"

#include "engine/base/text/Format.h"

using namespace std::chrono_literals;
using namespace Internet::Data;
using engine::Share;

namespace SamplePlayer {
namespace {

constexpr int32_t FirstChapter = 1101;
constexpr int64_t FirstBagId = 9'007'199'254'740'993;  // beyond what a double holds exactly
constexpr EQUIP_TYPE ArmorParts[] = {EQUIP_TYPE::BODY, EQUIP_TYPE::ARM, EQUIP_TYPE::LEG, EQUIP_TYPE::HEADDRESS};

// Prop i gets type 2i - 1 and base value 12.5i: two props are type 1 with 12.5 and type 3 with 25.
ListOf<Shared<PropInfo>> NewProps(int count) {
  ListOf<Shared<PropInfo>> props;
  for (int i = 1; i <= count; ++i) {
    PropInfo& prop = props.Ensure().emplace_back().Ensure();
    prop.PropType = 2 * i - 1;  // life, attack; the even ones are percentages
    prop.BaseValue = 12.5f * static_cast<float>(i);
    prop.UpgradeValue = 0.15f;
  }
  return props;
}

template <class T>
Shared<T> NewPiece(int64_t id, int32_t code, std::string name, QUALITY quality) {
  const Shared<T> piece = Share(Blank<T>());
  piece->Id = id;
  piece->Code = code;
  piece->Name = std::move(name);
  piece->Quality = quality;
  return piece;
}

void OpenFirstChapter(ChapterState& state) {
  state.CurrentChapterId = FirstChapter;
  state.CurrentMainChapterDifficulty = 1;
  *state.CurrentMainChapterId = *state.CurrentMaxMainChapterId = {{1, FirstChapter}};
  *state.UnlockChapterIds = {FirstChapter};
  *state.ChapterProgress = {{FirstChapter, 0}};
  state.SpecifiedWeapon = nullptr;
}

void Equip(PlayerSlots& slots, PlayerBag& bag) {
  // TryAdd refuses a slot that is taken, so one piece for each slot is marked as worn. A bag of
  // ten has armors for BODY, ARM, LEG, HEADDRESS, BODY and ARM, and two of them stay off.
  for (const auto& [id, weapon] : *bag.Weapons) weapon->IsEquiped = slots.EquipSlots->TryAdd(EQUIP_TYPE::WEAPON, id);
  for (const auto& [id, armor] : *bag.Armors) armor->IsEquiped = slots.EquipSlots->TryAdd(armor->ArmorType, id);
  for (const EQUIP_TYPE part : ArmorParts) {
    ArmorSlotStat& stat = (*slots.ArmorSlotStats)[part].Ensure();
    stat.ArmorSlotType = part;
    stat.SlotLevel = 1;
  }
  slots.WeaponSlotStat->SlotLevel = slots.MaxArmorSlotLevel = 1;
  *slots.MainBioChipSlots = *slots.SubBioChipSlots = {-1};
}

void SetTimes(PlayerTime& time) {
  const DateTime now = DateTime::Now();
  time.CreatedAt = time.LastLogout = now - 24h;
  time.LastLogin = time.LastStaminaUpdate = now;
  // Counted from the start of today, not from `now`: at 15:00 the next day's update is nine hours
  // off.
  time.NextDayUpdate = time.InstanceCntUpdate = now.Date() + 24h;
  time.NextWeekUpdate = time.NightmareBossRewardUpdate = now.Date() + 7 * 24h;
}

}  // namespace

Shared<Weapon> NewWeapon(int64_t id) {
  const auto weapon = NewPiece<Weapon>(id, 100001, "晨星步枪", QUALITY::GREEN);
  weapon->WeaponType = WEAPON_TYPE::RIFLE;
  weapon->StarLevel = 1;
  weapon->MainProps = NewProps(2);
  for (const auto& [kind, row] :
       {std::pair{SKILL_TYPE::ACTIVE, 1011}, {SKILL_TYPE::CHARGE, 1021}, {SKILL_TYPE::PASSIVE, 1031}}) {
    Skill& skill = (*weapon->Skills)[kind].Ensure();
    skill.Id = row;
    skill.SkillType = kind;
    skill.SkillLevel = 1;
    skill.Activated = true;
  }
  return weapon;
}

Shared<Armor> NewArmor(int64_t id, EQUIP_TYPE part) {
  constexpr std::array Names{"学徒胸甲", "学徒臂甲", "学徒腿甲", "学徒头盔"};
  // Index and code rest on the enum's values: BODY gives 0 and 201001. Names has to follow the
  // same order, and at() throws for a part outside its four entries.
  const int32_t index = static_cast<int32_t>(part) - static_cast<int32_t>(EQUIP_TYPE::BODY);
  const auto armor = NewPiece<Armor>(id, 201001 + index, Names.at(index), QUALITY::WHITE);
  armor->ArmorType = part;
  armor->InitialQuality = armor->Quality;
  armor->Grade = armor->ReqLv = 1;
  armor->MainProps = NewProps(1);
  armor->SubProps = NewProps(2);
  return armor;
}

Shared<BioChip> NewBioChip(int64_t id) {
  const auto chip = NewPiece<BioChip>(id, 300001, "活性装甲", QUALITY::GREEN);
  chip->StarNum = 1;
  chip->Props = NewProps(1);
  return chip;
}

PlayerBag NewBag(int pieces) {
  auto bag = Blank<PlayerBag>();
  for (int i = 0; i < pieces; ++i) {
    const int64_t id = FirstBagId + i;
    // Goes by the last digit of i: 0 is a weapon, 1 to 6 are armors, 7 to 9 are chips. Twelve
    // pieces are two weapons, seven armors and three chips.
    if (i % 10 == 0) {
      bag.Weapons->Add(id, NewWeapon(id));
    } else if (i % 10 <= 6) {
      // The number of armors so far picks the part, so the rotation runs on across the tens: the
      // seventh armor is a LEG, as 6 % 4 is 2.
      bag.Armors->Add(id, NewArmor(id, ArmorParts[bag.Armors->size() % std::size(ArmorParts)]));
    } else {
      bag.BioChips->Add(id, NewBioChip(id));
    }
  }
  const auto idOf = [](ITEM_TYPE item) { return static_cast<int32_t>(item); };
  *bag.Items = {{idOf(ITEM_TYPE::COIN), 5000}, {idOf(ITEM_TYPE::STAMINA), 60}, {idOf(ITEM_TYPE::DIAMOND), 300}};
  return bag;
}

PlayerInfo NewPlayer(int pieces) {
  auto player = Blank<PlayerInfo>();
  player.Id = 1002;
  player.IdB64 = engine::ToString(player.Id);
  player.GameId = "vq";
  player.ServerId = 1;
  player.PlayerBase->Nickname = "Pilot";
  player.PlayerBase->Level = 1;
  *player.PlayerBag = NewBag(std::max(pieces, 10));
  // Needs the filled bag, whose minimum of ten pieces ensures a weapon and an armor for each part.
  Equip(*player.PlayerSlots, *player.PlayerBag);
  OpenFirstChapter(*player.ChapterState);
  SetTimes(*player.PlayerTime);
  // Has to follow SetTimes, which sets LastLogin.
  player.YieldStat->PersistOriginTime = player.PlayerTime->LastLogin;
  player.SignState->CycleSeq = 1;
  player.SignState->MaxDayCount = 7;
  *player.HintState->BioChipMainSlotHintState->Data = {false};
  for (const MISSION_TYPE kind : {MISSION_TYPE::MAIN, MISSION_TYPE::DAILY, MISSION_TYPE::WEEKLY}) {
    player.MissionState->MissionIntegrals->Add(kind, Share(Blank<MissionIntegral>()));
  }
  return player;
}

}  // namespace SamplePlayer
