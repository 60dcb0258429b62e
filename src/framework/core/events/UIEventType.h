#pragma once
#include "engine/base/types/Described.h"

// The kinds of change and answer that screens are told of. Scripts rely on the numbers.
DESCRIBED_ENUM(UIEventType, OnServerListFlush, OnServerAddressFlush, OnAnnounceMentFlush, OnSuccessLogin, iExpUp, iLvUp,
               iCoinUp, iChapterSelected, onChapterModeSwitch, npc3In1, npc2Pool1, npcWorkBench, npcWeapon, npcSprint,
               npcBuffrepeater, oMasteryUpdate, oChipUpgrade, oEquipUpdate, oOutResourceUpdate, OnUsingBoxItem,
               OnUsingChipCoin, OnUsingEnergyItem, OnEndlessResetSave, OnEndlessRankUpdate, getRewardItem,
               OnGetChapterReward, oPlayerBaseInfoUpdate, oPlayerTimeInfoUpdate, oPlayerSlotInfoUpdate, OnUpgradeSlot,
               OnUpgradeWeaponStar, OnUsingWeaponFragment, OnUsingChipFragment, OnArmorReform, OnArmorTuning,
               OnArmorTuningConfirm, OnDecomposeArmor, OnGacha, OnGetMissionReward, OnGetMissionRewardAll,
               OnGetMissionIntegral, OnGachaStateUpdate, OnChapterStateUpdate, OnMissionUpdate, OnMissionStateUpdate,
               OnSign, OnSignBoxReward, OnSignStateUpdate, OnBusinessModControlUpdate, OnYieldStatUpdate,
               OnGetHangUpReward, OnGetEnegryOverflowReward, OnGetDailyWeaponLua, OnMailUpdate, OnGetMailDetail,
               OnGetMailReward, OnGetMailAllRewards, OnNightMareBossFlush, OnNightMareRankUpdate, OnEventStoreState,
               OnEventTransaction, OnGetTransaction, OnRefreshStore, OnGetStoreState, OnBossSpawn, OnRspUpgradeRecharge,
               OnRspUpgradePlayerGift, OnEventUnlockTechs, OnBattleClear, OnPlayLotteryAnimComplete, OnPlayLotteryAnim,
               OnSkipLotteryAnim, OnOutSideUpdate, OnUpdatePlayerBase, OnPauseUpdatePlayerBase, OnInMainUI,
               OnGetWeaponHitState, OnEventNewWeaponHitState, OnResonanceUp, OnRenameSucess,
               OnRspSetTechnologyHintState, OnNewBioChipHintState, OnRefreshRoleMenu, OnCloseBattlePause,
               OnEventPlayerCount);
