#include "support/server/StandInGame.h"

#include "net/game/Data.h"

using namespace Internet::Data;
using engine::Share;
using SamplePlayer::Blank;

namespace {

template <class T, class... Kinds>
concept OneOf = (std::same_as<T, Kinds> || ...);

template <class K, class V>
V& Find(const MapOf<K, Shared<V>>& map, const std::type_identity_t<K>& key,
        const Quillet::QuilletServerError& refusal) {
  return map->Contains(key) ? *map->At(key) : throw refusal;
}

CommonResp Ok() {
  CommonResp answer;
  answer.OK = true;
  return answer;
}

// One Serve for each request. It gives the answer or throws the refusal.
class GameRules {
 public:
  StandInWorld World;
  std::vector<UpdateBag> BagChanges;  // to be pushed

  // The player

  PlayerInfo Serve(const GetPlayerInfo&) {
    Player().PlayerTime->LastLogin = DateTime::Now();
    return Player();
  }
  PlayerTime Serve(const GetPlayerTime&) { return *Player().PlayerTime; }
  PlayerBase Serve(const ChangeNickname& request) {
    if (request.Nickname.value_or("").empty()) throw Data::ERR_NAME_ILLEGAL;
    Player().PlayerBase->Nickname = request.Nickname;
    return *Player().PlayerBase;
  }
  CommonResp Serve(const PlayerPurchaseStamina& request) { return GiveStamina(request.Num); }
  CommonResp Serve(const SaveData& request) {
    World.CloudSave.Set(request.Key.value_or(""), request.Value.value_or(""));
    return Ok();
  }
  GetSaveData Serve(const LoadData& request) {
    auto answer = Blank<GetSaveData>();
    for (const Text& key : request.Key ? *request.Key : std::vector<Text>()) {
      SaveData& saved = answer.Values->emplace_back().Ensure();
      saved.Key = key;
      saved.Value = World.CloudSave.ValueOr(key.value_or(""));
    }
    return answer;
  }
  PlayerRecharge Serve(const UpgradeRecharge&) {
    ++Player().PlayerRecharge->Level;
    return *Player().PlayerRecharge;
  }
  PlayerGift Serve(const UpgradePlayerGift& request) {
    ++(*Player().PlayerGift->Gifts)[request.ID];
    return *Player().PlayerGift;
  }
  // What leaves no trace in the record.
  template <OneOf<InstancePurchase, StopBattle, ContinueBattle, InsertRankRecord, PurchaseVoucher> R>
  CommonResp Serve(const R&) {
    return Ok();
  }
  template <OneOf<GetAvailableArmorChrome, GetAchievement, GetRankPage> R>
  AnswerTo<R> Serve(const R&) {
    return Blank<AnswerTo<R>>();
  }

  // Chapters and battles

  ChapterState Serve(const GetChapterState&) { return Chapters(); }
  ChapterInfo Serve(const EnterChapter& request) {
    if (!World.LevelsByChapter.Contains(request.ChapterId)) throw Data::ERR_UNLOCK_CHAPTER;
    if (!request.ContinueProgress) EndRun();
    Chapters().CurrentChapterId = request.ChapterId;
    auto answer = Blank<ChapterInfo>();
    answer.ChapterState = Player().ChapterState;
    return answer;
  }
  LevelInfo Serve(const EnterLevel& request) {
    auto level = Blank<LevelInfo>();
    level.LevelIdx = request.LevelIdx > 0 ? request.LevelIdx : Chapters().CurrentLevelIdx;
    CheckIndex(level.LevelIdx, Levels().size());
    level.LevelId = Chapters().CurrentLevelId = Levels()[level.LevelIdx];
    Chapters().CurrentLevelIdx = level.LevelIdx;
    return level;
  }
  BattleResult Serve(const BattleEnd& request) {
    ChapterState& state = Chapters();
    int32_t& progress = (*state.ChapterProgress)[state.CurrentChapterId];
    if (request.Succeed) progress = std::max(progress, state.CurrentLevelIdx++);  // the start room is none
    state.CurrentClientBattleStats = request.ClientBattleStats;

    auto result = Blank<BattleResult>();
    const bool won = std::cmp_greater_equal(state.CurrentLevelIdx, Levels().size());
    result.ChapterFinished = won || !request.Succeed;
    result.IsFirstComplete = won && std::ranges::count(*state.CompleteChapterIds, state.CurrentChapterId) == 0;
    if (won) *result.Drops = Reward();
    if (result.IsFirstComplete) state.CompleteChapterIds->push_back(state.CurrentChapterId);
    if (result.ChapterFinished) EndRun();
    result.ChapterState = Player().ChapterState;
    result.BossFightInfo = Player().BossFightInfo;
    result.PlayerLevel = Player().PlayerBase->Level;
    return result;
  }
  ChapterState Serve(const BattleClear&) {
    EndRun();
    return Chapters();
  }
  GetChapterLevelRewardResp Serve(const GetChapterLevelReward& request) {
    (*Chapters().ChapterRewardLevelNode)[request.ChapterId].Ensure().Map.Ensure().Set(request.LevelIdx, true);
    GetChapterLevelRewardResp answer;
    answer.ChapterState = Player().ChapterState;
    answer.Reward = Share(Reward());
    return answer;
  }
  BattleArchive Serve(const SetBattleArchive& request) {
    BattleArchive& archive = (*Chapters().BattleArchives)[Chapters().CurrentChapterId].Ensure();
    archive.CourseId = Chapters().CurrentChapterId;
    archive.LevelIdx = Chapters().CurrentLevelIdx;
    archive.LevelId = Chapters().CurrentLevelId;
    archive.BuffsOwned = Share(*Chapters().BuffsOwned);
    archive.WeaponId = Slots().EquipSlots->At(EQUIP_TYPE::WEAPON);
    archive.ClientBattleStats = request.ClientBattleStats;
    return archive;
  }
  CommonResp Serve(const ClearBattleArchive& request) {
    return Chapters().BattleArchives->Remove(request.CourseId) ? Ok() : throw Data::ERR_ARCHIVE_NOT_FOUND;
  }
  BossFightInfo Serve(const GetNightmareBossInfo&) { return *Player().BossFightInfo; }
  Weapon Serve(const GetWeaponForInstance&) { return *SamplePlayer::NewWeapon(++lastId_); }
  BuffList Serve(const GetBuffList& request) { return Offer(request.BuffListLen); }
  BuffList Serve(const PickPushBuff&) { return Offer(1); }
  RespPushBuff Serve(const PushBuff& request) {
    ++(*Chapters().BuffsOwned)[request.BuffId];
    return Blank<RespPushBuff>();
  }

  // Equipment

  Weapon Serve(const WeaponRankUp& request) {
    Weapon& weapon = Find(Bag().Weapons, request.GainId, Data::ERR_ITEM_NOT_FOUND);
    ++weapon.StarLevel;
    return weapon;
  }
  Weapon Serve(const UsingWeaponFragment&) {
    return *Give(SamplePlayer::NewWeapon(++lastId_), Bag().Weapons, &ItemAddInfo::Weapons);
  }
  WeaponSlotStat Serve(const PromoteWeaponPotential& request) {
    ++(*Slots().WeaponSlotStat->PotentialLevel)[request.SerialNum];
    return *Slots().WeaponSlotStat;
  }
  ArmorTuningProp Serve(const GetArmorTuningProp& request) {
    ArmorTuningProp proposal;
    proposal.Id = request.Id;
    proposal.Props = OwnArmor(request.Id).MainProps;
    return proposal;
  }
  Armor Serve(const SetArmorTuningProp& request) {
    Armor& armor = OwnArmor(request.Id);
    armor.SubProps = armor.MainProps;
    return armor;
  }
  Armor Serve(const ArmorRemold& request) {
    ++OwnArmor(request.Id).QualityLevel;
    return OwnArmor(request.Id);
  }
  Armor Serve(const OnArmorChrome& request) {
    OwnArmor(request.ArmorId).Chromes->emplace_back().Ensure().Id = request.ArmorChromeId;
    return OwnArmor(request.ArmorId);
  }
  Armor Serve(const OffArmorChrome& request) {
    auto& chromes = *OwnArmor(request.ArmorId).Chromes;
    CheckIndex(request.ArmorChromeSlotIndex, chromes.size());
    chromes.erase(chromes.begin() + request.ArmorChromeSlotIndex);
    return OwnArmor(request.ArmorId);
  }
  ArmorSlotCharge Serve(const ChargeArmorSlot& request) {
    ArmorSlotStat& stat = Find(Slots().ArmorSlotStats, request.ArmorSlot, Data::ERR_INVALID_PARAMS);
    ++stat.ChargeLevel;
    ArmorSlotCharge answer;
    answer.ArmorSlotStat = Share(stat);
    answer.Result = true;
    return answer;
  }
  ItemAddInfo Serve(const DecomposeArmor& request) {
    if (!request.ArmorIds) throw Data::ERR_INVALID_PARAMS;
    for (const int64_t id : *request.ArmorIds) OwnArmor(id);
    for (const int64_t id : *request.ArmorIds) Bag().Armors->Remove(id);
    NewBagChange().Remove->Armors = request.ArmorIds;
    return Reward();
  }
  BioChip Serve(const IncreBioChipStarNum& request) {
    ++OwnChip(request.Id).StarNum;
    return OwnChip(request.Id);
  }
  BioChip Serve(const UsingBioChipFragment&) {
    return *Give(SamplePlayer::NewBioChip(++lastId_), Bag().BioChips, &ItemAddInfo::BioChips);
  }

  // Slots

  PlayerSlots Serve(const ReplaceEquip& request) {
    const EQUIP_TYPE part = Bag().Weapons->Contains(request.Id) ? EQUIP_TYPE::WEAPON : OwnArmor(request.Id).ArmorType;
    Slots().EquipSlots->Set(part, request.Id);
    for (const auto& [id, weapon] : *Bag().Weapons)
      weapon->IsEquiped = Slots().EquipSlots->ValueOr(EQUIP_TYPE::WEAPON) == id;
    for (const auto& [id, armor] : *Bag().Armors)
      armor->IsEquiped = Slots().EquipSlots->ValueOr(armor->ArmorType) == id;
    return Slots();
  }
  PlayerSlots Serve(const UpgradeSlot& request) {
    ++(request.EquipType == EQUIP_TYPE::WEAPON
           ? Slots().WeaponSlotStat->SlotLevel
           : Find(Slots().ArmorSlotStats, request.EquipType, Data::ERR_INVALID_PARAMS).SlotLevel);
    return Slots();
  }
  PlayerSlots Serve(const InstallBioChip& request) {
    return Install(request.Id, request.BioChipSlotType, request.SlotIndex);
  }
  PlayerSlots Serve(const LoadSubBioChip& request) {
    const std::vector<int64_t>& slots = ChipSlots(BIO_CHIP_SLOT_TYPE::SUB);
    const auto free = std::ranges::find(slots, -1);
    if (free == slots.end()) throw Data::ERR_BIO_CHIP_SLOT_FULL;
    return Install(request.Id, BIO_CHIP_SLOT_TYPE::SUB, static_cast<int32_t>(free - slots.begin()));
  }
  PlayerSlots Serve(const UnloadBioChip& request) {
    Unload(request.Id);
    return Slots();
  }
  PlayerSlots Serve(const UnlockBioChipSlot& request) {
    ChipSlots(request.BioChipSlotType).push_back(-1);
    return Slots();
  }

  // Items

  CommonResp Serve(const DigestStaminaDrug& request) {
    Use(request.Id, request.Count);
    return GiveStamina(request.Count);
  }
  CommonResp Serve(const UseLevelUpItem& request) {
    Use(request.Id, request.Count);
    return Ok();
  }
  template <OneOf<UnwrapChest, UseChestDebris, BioChipDebrisExchange, UseBioChipExchangeCard> R>
  ItemAddInfo Serve(const R& request) {
    Use(request.Id, request.Count);
    return Reward();
  }

  // Rewards

  YieldStat Serve(const GetYieldStat&) { return *Player().YieldStat; }
  SettleOverFlowedRecoverStaminaYieldResp Serve(const SettleOverFlowedRecoverStaminaYield&) {
    Player().YieldStat->OverFlowedRecoverStaminaPoints = 0;
    return Settled<SettleOverFlowedRecoverStaminaYieldResp>();
  }
  SettleTimePersistYieldResp Serve(const SettleTimePersistYield&) {
    Player().YieldStat->PersistOriginTime = DateTime::Now();
    return Settled<SettleTimePersistYieldResp>();
  }
  PlayerGacha Serve(const GetGachaState&) { return *Player().PlayerGacha; }
  GachaSpinResp Serve(const GachaSpin& request) {
    auto answer = Blank<GachaSpinResp>();
    answer.GachaPool = request.GachaPool;
    answer.GachaPattern = request.GachaPattern;
    for (int left = request.GachaPattern == GACHA_PATTERN::MUTIL ? 5 : 1; left > 0; --left) {
      ++(*Player().PlayerGacha->GachaSpinCount)[request.GachaPool];
      answer.Product->push_back(Share(Reward()));
      answer.ProductFlag->push_back(Share(Blank<ItemAddInfoFlag>()));
      answer.ProductFlag->back()->Items->Add(static_cast<int32_t>(ITEM_TYPE::COIN), false);
    }
    return answer;
  }
  MissionState Serve(const GetMissionState&) { return *Player().MissionState; }
  Mission Serve(const GetMissionDetail& request) {
    for (const auto& [id, mission] : *Player().MissionState->Missions) {
      if (mission->Key == request.MissionKey && mission->MissionType == request.MissionType) return *mission;
    }
    throw Data::ERR_MISSION_NOT_FOUND;
  }
  ItemAddInfo Serve(const GetMissionReward& request) {
    Mission& mission = Find(Player().MissionState->Missions, request.MissionId, Data::ERR_MISSION_NOT_FOUND);
    if (!mission.Finish) throw Data::ERR_MISSION_NOT_FINISH;
    return std::exchange(mission.Rewarded, true) ? throw Data::ERR_MISSION_REWARDED : Reward();
  }
  ItemAddInfo Serve(const GetMissionIntegralReward& request) {
    auto& taken =
        *Find(Player().MissionState->MissionIntegrals, request.MissionType, Data::ERR_INVALID_PARAMS).Rewarded;
    CheckIndex(request.RewardIdx, taken.size());
    if (taken[request.RewardIdx]) throw Data::ERR_MISSION_INTEGRAL_REWARDED;
    taken[request.RewardIdx] = true;
    return Reward();
  }
  ItemAddInfo Serve(const GetAvailableMissionReward& request) {
    for (const auto& [id, mission] : *Player().MissionState->Missions) {
      mission->Rewarded |= mission->Finish && mission->MissionType == request.MissionType;
    }
    return Reward();
  }
  SignState Serve(const GetSignState&) { return *Player().SignState; }
  SignAndGetRewardResp Serve(const SignAndGetReward&) {
    if (std::exchange(Player().SignState->Signed, true)) throw Data::ERR_CAN_NOT_SIGN;
    ++Player().SignState->DayCount;
    auto answer = Blank<SignAndGetRewardResp>();
    *answer.DailyBonus = Reward();
    answer.SignState = Player().SignState;
    return answer;
  }
  GetSignStageRewardResp Serve(const GetSignStageReward& request) {
    Player().SignState->StageRewardState->Set(request.StageDay, true);
    GetSignStageRewardResp answer;
    answer.ItemAddInfo = Share(Reward());
    answer.SignState = Player().SignState;
    return answer;
  }

  // Stores and mail

  StoreState Serve(const GetStoreState& request) { return StoreOf(request.StoreId); }
  CommonResp Serve(const RefreshStore& request) {
    ++StoreOf(request.StoreId).SelfRefreshCount;
    return Ok();
  }
  ItemAddInfo Serve(const Trade& request) {
    Find(StoreOf(request.StoreId).Transactions, request.TransactionId, Data::ERR_CONFIG_NOT_FOUND);
    return Reward();
  }
  MailState Serve(const GetMailState&) { return *Player().MailState; }
  MailDetail Serve(const GetMailDetail& request) {
    const Mail& mail = OwnMail(request.MailId);
    MailDetail detail;
    detail.Title = detail.Content = mail.Title;
    detail.Reward = mail.Reward;
    detail.CreatedAt = mail.CreatedAt;
    return detail;
  }
  ItemAddInfo Serve(const GetMailReward& request) {
    return std::exchange(OwnMail(request.MailId).Rewarded, true) ? throw Data::ERR_OPERATION_FORBIDDEN : Reward();
  }
  ItemAddInfo Serve(const GetAllMailRewards&) {
    for (const auto& [id, mail] : *Player().MailState->Mails) mail->Rewarded = true;
    return Reward();
  }
  CommonResp Serve(const DeleteMail& request) {
    if (!OwnMail(request.MailId).Rewarded) throw Data::ERR_MAIL_NOT_CLAIMED;
    Player().MailState->Mails->Remove(*request.MailId);
    return Ok();
  }

  // Hints

  ChallengeHintState Serve(const SetChallengeHintState& request) {
    return Dismiss(*Hints().ChallengeHintState, request.Key);
  }
  NewWeaponHintState Serve(const SetNewWeaponHintState& request) {
    return Dismiss(*Hints().NewWeaponHintState, request.Id);
  }
  NewBioChipHintState Serve(const SetNewBioChipHintState& request) {
    return Dismiss(*Hints().NewBioChipHintState, request.Id);
  }
  UnlockTechHintState Serve(const SetTechHintState& request) {
    return Dismiss(*Hints().UnlockTechHintState, request.Key);
  }
  UnlockTechHintState Serve(const OffTechHintUnlockTips&) {
    Hints().UnlockTechHintState->Tips = false;
    return *Hints().UnlockTechHintState;
  }
  BioChipMainSlotHintState Serve(const SetBioChipMainSlotHintState&) {
    std::vector<bool>& marks = *Hints().BioChipMainSlotHintState->Data;
    marks.assign(marks.size(), false);
    return *Hints().BioChipMainSlotHintState;
  }

 private:
  PlayerInfo& Player() { return World.Player; }
  PlayerBag& Bag() { return *Player().PlayerBag; }
  PlayerSlots& Slots() { return *Player().PlayerSlots; }
  ChapterState& Chapters() { return *Player().ChapterState; }
  HintState& Hints() { return *Player().HintState; }
  Armor& OwnArmor(int64_t id) { return Find(Bag().Armors, id, Data::ERR_ITEM_NOT_FOUND); }
  BioChip& OwnChip(int64_t id) { return Find(Bag().BioChips, id, Data::ERR_BIO_CHIP_NOT_HOLD); }
  Mail& OwnMail(const Text& id) { return Find(Player().MailState->Mails, id.value_or(""), Data::ERR_INVALID_PARAMS); }
  const std::vector<int32_t>& Levels() { return World.LevelsByChapter[Chapters().CurrentChapterId]; }

  static void CheckIndex(int32_t index, size_t size) {
    if (index < 0 || std::cmp_greater_equal(index, size)) throw Data::ERR_INDEX_OUT_OF_RANGE;
  }

  void EndRun() {
    Chapters().CurrentLevelIdx = Chapters().CurrentLevelId = 0;
    Chapters().BuffsOwned->Clear();
    Chapters().CurrentClientBattleStats = Blank<ChapterState>().CurrentClientBattleStats;
  }

  BuffList Offer(int32_t count) const {
    BuffList offer;
    offer.Buffs = Share(World.Buffs);
    offer.Buffs->resize(std::min<size_t>(count, World.Buffs.size()));
    return offer;
  }

  std::vector<int64_t>& ChipSlots(BIO_CHIP_SLOT_TYPE kind) {
    return kind == BIO_CHIP_SLOT_TYPE::MAIN ? *Slots().MainBioChipSlots : *Slots().SubBioChipSlots;
  }
  void Unload(int64_t chipId) {
    BioChip& chip = OwnChip(chipId);
    if (chip.OnSlot != 0) ChipSlots(BIO_CHIP_SLOT_TYPE{chip.OnSlot}).at(chip.OnSlotIdx) = -1;
    chip.OnSlot = chip.OnSlotIdx = 0;
  }
  PlayerSlots Install(int64_t chipId, BIO_CHIP_SLOT_TYPE kind, int32_t index) {
    std::vector<int64_t>& slots = ChipSlots(kind);
    CheckIndex(index, slots.size());
    Unload(chipId);
    if (slots[index] != -1) Unload(slots[index]);
    slots[index] = chipId;
    OwnChip(chipId).OnSlot = static_cast<int32_t>(kind);
    OwnChip(chipId).OnSlotIdx = index;
    return Slots();
  }

  UpdateBag& NewBagChange() { return BagChanges.emplace_back(Blank<UpdateBag>()); }
  template <class T>
  Shared<T> Give(Shared<T> piece, const MapOf<int64_t, Shared<T>>& owned, ListOf<Shared<T>> ItemAddInfo::*gained) {
    ((*NewBagChange().Add).*gained)->push_back(piece);
    return owned->Add(piece->Id, piece);
  }
  ItemAddInfo Give(ITEM_TYPE item, int32_t count) {
    ItemAddInfo& gain = *NewBagChange().Add;
    gain.Items->Add(static_cast<int32_t>(item), count);
    (*Bag().Items)[static_cast<int32_t>(item)] += count;
    return gain;
  }
  ItemAddInfo Reward() { return Give(ITEM_TYPE::COIN, World.RewardCoins); }
  CommonResp GiveStamina(int32_t points) {
    Give(ITEM_TYPE::STAMINA, points);
    return Ok();
  }
  void Use(int32_t itemId, int32_t count) {
    if (count < 1) throw Data::ERR_INVALID_PARAMS;
    if (Bag().Items->ValueOr(itemId) < count) throw Data::ERR_NOT_ENOUGH_ITEM;
    Bag().Items->At(itemId) -= count;
    NewBagChange().Remove->Items->Add(itemId, count);
  }

  template <class Answer>
  Answer Settled() {
    Answer answer;
    answer.ItemAddInfo = Share(Reward());
    answer.YieldStat = Player().YieldStat;
    return answer;
  }

  StoreState& StoreOf(int32_t id) {
    Shared<StoreState>& store = (*Player().Store->StoreStates)[id];
    if (!store) store = Share(Blank<StoreState>());
    store->Id = id;
    return *store;
  }

  template <class Marks>
  static Marks Dismiss(Marks& marks, auto key) {
    marks.Data->Set(key, false);
    return marks;
  }

  int64_t lastId_ = 7'000'000'000;
};

// An answer shares parts with the world, and is encoded when the world is no longer locked.
Quillet::MessagePtr DeepCopy(const QuilletSerializable& message) {
  const Quillet::MessagePtr copy = QuilletSerializable::GetTypeInterface(message.MsgId());
  copy->UnmarshalJson(message.MarshalJson());
  return copy;
}

}  // namespace

struct StandInGame::State {
  std::mutex Mutex;
  GameRules Rules;
};

StandInGame::StandInGame() : state_(std::make_shared<State>()) {
  using Serve = Quillet::MessagePtr (*)(GameRules&, const QuilletSerializable&);
#define RULE(Name, Answer)                                                    \
  {Name().MsgId(), [](GameRules& rules, const QuilletSerializable& request) { \
     return DeepCopy(Answer(rules.Serve(static_cast<const Name&>(request)))); \
   }},
  const std::pair<uint16_t, Serve> rules[] = {GAME_REQUESTS(RULE)};

  for (const auto& [id, serve] : rules) {
    On(id, [server = static_cast<StandInServer*>(this), state = state_, serve](const Arrival& arrival) {
      const std::lock_guard lock(state->Mutex);
      const Quillet::MessagePtr answer = serve(state->Rules, *arrival.Message);
      for (const UpdateBag& change : std::exchange(state->Rules.BagChanges, {})) server->Push(change);
      return answer;
    });
  }
}

void StandInGame::WithWorld(const std::function<void(StandInWorld&)>& use) {
  const std::lock_guard lock(state_->Mutex);
  use(state_->Rules.World);
}
