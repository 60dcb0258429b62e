#pragma once
// What the server does with a request, and with time. No rule names a push: what differs afterwards is pushed.
#include "server/rules/Turn.h"

// The requests that have a rule.
// clang-format off
#define RULED_REQUESTS(X) \
  X(GetPlayerInfo) X(GetChapterState) X(GetYieldStat) X(SaveData) X(LoadData) X(ChangeNickname) \
  X(SetChallengeHintState) X(SetBioChipMainSlotHintState) \
  X(EnterChapter) X(EnterLevel) X(BattleEnd) X(BattleClear) X(GetBuffList) X(PickPushBuff) X(PushBuff) \
  X(GetChapterLevelReward) X(SetBattleArchive) X(ClearBattleArchive) X(GetRankPage) X(GetNightmareBossInfo) \
  X(GetWeaponForInstance) \
  X(ReplaceEquip) X(UpgradeSlot) X(WeaponRankUp) X(ArmorRemold) X(GetArmorTuningProp) X(SetArmorTuningProp) \
  X(DecomposeArmor) X(InstallBioChip) X(UnloadBioChip) X(IncreBioChipStarNum) \
  X(UsingWeaponFragment) X(UsingBioChipFragment) X(DigestStaminaDrug) X(UnwrapChest) X(UseLevelUpItem) \
  X(BioChipDebrisExchange) X(UseBioChipExchangeCard) \
  X(GachaSpin) X(GetMissionReward) X(GetMissionIntegralReward) X(SignAndGetReward) X(GetSignStageReward) \
  X(SettleTimePersistYield) X(SettleOverFlowedRecoverStaminaYield)

// Those of the systems that stay closed: mail, the stores, charging and technology.
#define CLOSED_REQUESTS(X) \
  X(GetMailState) X(GetMailDetail) X(GetMailReward) X(GetAllMailRewards) X(DeleteMail) \
  X(GetStoreState) X(RefreshStore) X(Trade) X(UpgradeRecharge) X(UpgradePlayerGift)
// clang-format on

namespace Server {

#define DECLARE_RULE(Request) AnswerTo<Request> Serve(const Turn& turn, const Request& request);
RULED_REQUESTS(DECLARE_RULE)
#undef DECLARE_RULE

constexpr std::chrono::hours DayBegins{5};

// Fills an empty account, but for what TakeInNewContent brings.
void BeginAccount(const Turn& turn);
// A newer version of the game may have added chapters, their rewards and main missions, and may ask more experience for
// the level that was reached.
void TakeInNewContent(const Turn& turn);
// Somebody may have edited the file: brings its whole numbers to where the rules can count on from them.
void BoundNumbers(Account& account);
// Stamina, and the renewals of the day and the week, up to now.
void SettleTime(const Turn& turn);
// What follows from the rest of the record: the level, what it opens, and the resonances.
void Derive(const Turn& turn);

// What the rules of one subject ask of another's.
Shared<Weapon> NewWeapon(const Turn& turn, int code);
Shared<Armor> NewArmor(const Turn& turn, int code);
Shared<BioChip> NewChip(const Turn& turn, int code);
void Wear(const Turn& turn, int64_t bagId);
void DeriveResonances(const Turn& turn);
void BeginChapters(const Turn& turn);
// Those whose condition is met, with what the record lacks of any chapter.
void OpenChapters(const Turn& turn);
void CloseBoards(const Turn& turn);
void RenewMissions(const Turn& turn, MISSION_TYPE type);
void RenewDailyRewards(const Turn& turn);

}  // namespace Server
