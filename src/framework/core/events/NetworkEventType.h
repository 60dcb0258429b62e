#pragma once
#include "engine/base/types/Described.h"

// The kinds of request. Scripts rely on the numbers.
DESCRIBED_ENUM(NetworkEventType, httpGetServerList, httpGetServerAddress, GetChapterState, LoadIn, BattleStart,
               EnterLevel, BattleEnd, BattleClear, ReplaceEquip, LoadBioChip, UnloadBioChip, UnlockBioChipSlot,
               ReplaceBioChip, UpgradeBipChip, AddItem, RemoveItem, GetBuffList, PushSelectBuff, GetDailyWeapon,
               GetDailyWeaponLua, SaveData, LoadData, ReceiveTimeOverflow, ReceiveStaminaOverflow, RequestGetYieldStat,
               ChangeNickName, RequestChapterReward, EndlessSave, EndlessResetSave, EndlessGetRank,
               RequestSetChallengeHinsate, RequestSetBioChipHinsate, GetNightmareBossInfo, NightMareGetRank,
               GetRandomBuff, UpgradeSlot, UpgradeWeaponStar, UsingItem, ArmorReform, ArmorTuning, ArmorTuningConfirm,
               DecomposeArmor, Gacha, GetMissionReward, GetMissionAllReward, GetMissionIntegral, Sign, GetSignBoxReward,
               ReplaceEquipLua, ReqMailDetail, ReqGetMailReward, ReqGetAllMailRewards, ReqDeleteMail, BuyProp,
               RefreshStoreCount, GetStoreState, ReqUpgradeRecharge, ReqUpgradePlayerGift, ReqSetWeaponHintState,
               ReqSetTechnologyHintState, ReqOffTechHitUnLickTips, ReqSetNewBioChipHintState);
