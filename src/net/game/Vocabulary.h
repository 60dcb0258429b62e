#pragma once
// What the game server can be asked, what it says unasked, and how it refuses. A line here is all that a new request,
// push or error needs besides its message.

// X(request, answer)
#define GAME_REQUESTS(X)                                                          \
  X(GetPlayerInfo, PlayerInfo)                                                    \
  X(PlayerPurchaseStamina, CommonResp)                                            \
  X(GetPlayerTime, PlayerTime)                                                    \
  X(GetChapterState, ChapterState)                                                \
  X(EnterChapter, ChapterInfo)                                                    \
  X(BattleEnd, BattleResult)                                                      \
  X(EnterLevel, LevelInfo)                                                        \
  X(InstancePurchase, CommonResp)                                                 \
  X(GetChapterLevelReward, GetChapterLevelRewardResp)                             \
  X(SetBattleArchive, BattleArchive)                                              \
  X(ClearBattleArchive, CommonResp)                                               \
  X(BattleClear, ChapterState)                                                    \
  X(StopBattle, CommonResp)                                                       \
  X(ContinueBattle, CommonResp)                                                   \
  X(GetRankPage, RankPage)                                                        \
  X(InsertRankRecord, CommonResp)                                                 \
  X(GetNightmareBossInfo, BossFightInfo)                                          \
  X(GetWeaponForInstance, Weapon)                                                 \
  X(GetBuffList, BuffList)                                                        \
  X(PushBuff, RespPushBuff)                                                       \
  X(PickPushBuff, BuffList)                                                       \
  X(WeaponRankUp, Weapon)                                                         \
  X(UsingWeaponFragment, Weapon)                                                  \
  X(PromoteWeaponPotential, WeaponSlotStat)                                       \
  X(GetArmorTuningProp, ArmorTuningProp)                                          \
  X(SetArmorTuningProp, Armor)                                                    \
  X(ArmorRemold, Armor)                                                           \
  X(ChargeArmorSlot, ArmorSlotCharge)                                             \
  X(GetAvailableArmorChrome, ArmorChromes)                                        \
  X(OnArmorChrome, Armor)                                                         \
  X(OffArmorChrome, Armor)                                                        \
  X(DecomposeArmor, ItemAddInfo)                                                  \
  X(DigestStaminaDrug, CommonResp)                                                \
  X(UnwrapChest, ItemAddInfo)                                                     \
  X(UseLevelUpItem, CommonResp)                                                   \
  X(UseChestDebris, ItemAddInfo)                                                  \
  X(BioChipDebrisExchange, ItemAddInfo)                                           \
  X(UseBioChipExchangeCard, ItemAddInfo)                                          \
  X(GetYieldStat, YieldStat)                                                      \
  X(SettleOverFlowedRecoverStaminaYield, SettleOverFlowedRecoverStaminaYieldResp) \
  X(SettleTimePersistYield, SettleTimePersistYieldResp)                           \
  X(SaveData, CommonResp)                                                         \
  X(LoadData, GetSaveData)                                                        \
  X(ChangeNickname, PlayerBase)                                                   \
  X(GetGachaState, PlayerGacha)                                                   \
  X(GachaSpin, GachaSpinResp)                                                     \
  X(PurchaseVoucher, CommonResp)                                                  \
  X(GetMissionState, MissionState)                                                \
  X(GetMissionReward, ItemAddInfo)                                                \
  X(GetMissionIntegralReward, ItemAddInfo)                                        \
  X(GetMissionDetail, Mission)                                                    \
  X(GetAvailableMissionReward, ItemAddInfo)                                       \
  X(GetAchievement, Achievement)                                                  \
  X(GetSignState, SignState)                                                      \
  X(SignAndGetReward, SignAndGetRewardResp)                                       \
  X(GetSignStageReward, GetSignStageRewardResp)                                   \
  X(Trade, ItemAddInfo)                                                           \
  X(RefreshStore, CommonResp)                                                     \
  X(GetStoreState, StoreState)                                                    \
  X(GetMailReward, ItemAddInfo)                                                   \
  X(GetMailDetail, MailDetail)                                                    \
  X(GetMailState, MailState)                                                      \
  X(GetAllMailRewards, ItemAddInfo)                                               \
  X(DeleteMail, CommonResp)                                                       \
  X(UpgradeRecharge, PlayerRecharge)                                              \
  X(UpgradePlayerGift, PlayerGift)                                                \
  X(IncreBioChipStarNum, BioChip)                                                 \
  X(UsingBioChipFragment, BioChip)                                                \
  X(ReplaceEquip, PlayerSlots)                                                    \
  X(InstallBioChip, PlayerSlots)                                                  \
  X(LoadSubBioChip, PlayerSlots)                                                  \
  X(UpgradeSlot, PlayerSlots)                                                     \
  X(UnlockBioChipSlot, PlayerSlots)                                               \
  X(UnloadBioChip, PlayerSlots)                                                   \
  X(SetChallengeHintState, ChallengeHintState)                                    \
  X(SetBioChipMainSlotHintState, BioChipMainSlotHintState)                        \
  X(SetNewWeaponHintState, NewWeaponHintState)                                    \
  X(SetTechHintState, UnlockTechHintState)                                        \
  X(OffTechHintUnlockTips, UnlockTechHintState)                                   \
  X(SetNewBioChipHintState, NewBioChipHintState)

// X(message)
#define GAME_PUSHES(X)        \
  X(PlayerSlots)              \
  X(EquipSlotLevelResonance)  \
  X(ArmorEquipResonance)      \
  X(UpdateBag)                \
  X(ChapterState)             \
  X(BossFightInfo)            \
  X(PlayerInfo)               \
  X(PlayerBase)               \
  X(PlayerLevelUp)            \
  X(PlayerUpdateStamina)      \
  X(PlayerTime)               \
  X(PlayerCount)              \
  X(PlayerGacha)              \
  X(YieldStat)                \
  X(Mission)                  \
  X(MissionState)             \
  X(SignState)                \
  X(BusinessModControl)       \
  X(ChallengeHintState)       \
  X(BioChipMainSlotHintState) \
  X(NewWeaponHintState)       \
  X(UnlockTechHintState)      \
  X(NewBioChipHintState)      \
  X(StoreState)               \
  X(Transaction)              \
  X(Mail)                     \
  X(MailState)                \
  X(PlayerGift)               \
  X(UnlockTechs)

// X(name, code, text)
#define GAME_ERRORS(X)                                                             \
  X(ERR_DATA_VERIFY_FAILED, 2000, "数据验证失败")                                  \
  X(ERR_OPERATION_FORBIDDEN, 2001, "操作禁止")                                     \
  X(ERR_INDEX_OUT_OF_RANGE, 2002, "数组索引越界")                                  \
  X(ERR_INVALID_PARAMS, 2003, "无效的参数")                                        \
  X(ERR_SYSTEM_INTERNAL, 2004, "系统内部错误")                                     \
  X(ERR_CONFIG_NOT_FOUND, 2005, "配置不存在")                                      \
  X(ERR_NAME_EXIST, 2021, "昵称已存在")                                            \
  X(ERR_NAME_ILLEGAL, 2022, "昵称非法")                                            \
  X(ERR_NOT_ENOUGH_ITEM, 2100, "没有足够的物品")                                   \
  X(ERR_ITEM_NOT_FOUND, 2101, "物品未找到")                                        \
  X(ERR_NOT_ENOUGH_STAMINA, 2102, "体力不足")                                      \
  X(ERR_UNLOCK_CHAPTER, 2103, "章节未解锁")                                        \
  X(ERR_COIN_NOT_ENOUGH, 2104, "金币不足")                                         \
  X(ERR_GRADE_QUALITY_LIMITED, 2105, "品阶品质限制")                               \
  X(ERR_MAX_ARMOR_CHARGE_LEVEL, 2106, "最大防具充能等级")                          \
  X(ERR_INVALID_ITEM, 2107, "无效的物品")                                          \
  X(ERR_NOT_ENOUGH_POTENTIAL_POINTS, 2108, "潜能点不足")                           \
  X(ERR_MAX_POTENTIAL_LEVEL, 2109, "最大潜能等级")                                 \
  X(ERR_MAX_WEAPON_STAR, 2110, "最大武器星阶")                                     \
  X(ERR_NEED_PURCHASE, 2111, "需要购买")                                           \
  X(ERR_OVER_PURCHASE_LIMIT, 2112, "达到购买上限")                                 \
  X(ERR_OUT_OF_TIME_RANGE, 2113, "超出时间范围")                                   \
  X(ERR_SAME_GROUP_WEAPON_NOT_FOUND, 2114, "未找到同组武器")                       \
  X(ERR_DIAMOND_NOT_ENOUGH, 2115, "钻石不足")                                      \
  X(ERR_VOUCHER_NOT_ENOUGH, 2116, "抽奖券不足")                                    \
  X(ERR_ARMOR_DECOMPOSE_LIMIT, 2117, "防具分解次数达到上限")                       \
  X(ERR_MAX_RECHARGE_SYSTEM_LEVEL, 2118, "最大充能系统等级")                       \
  X(ERR_BIO_CHIP_SLOT_FULL, 2200, "芯片槽位已满")                                  \
  X(ERR_DUPLICATE_BIO_CHIP_TYPE, 2201, "出现相同的芯片")                           \
  X(ERR_PLAYER_LEVEL_LIMITED, 2202, "玩家等级限制")                                \
  X(ERR_MAX_BIO_CHIP_STAR_NUM, 2203, "芯片已满星")                                 \
  X(ERR_MAX_BIO_CHIP_SLOT_NUM, 2204, "最大副芯片槽位数")                           \
  X(ERR_BIO_CHIP_NOT_HOLD, 2205, "芯片未持有")                                     \
  X(ERR_BIO_CHIP_STARABLE, 2206, "芯片可升星")                                     \
  X(ERR_BIO_CHIP_ON_SLOT_INVALID, 2207, "芯片所在槽位不合法")                      \
  X(ERR_YIELD_IS_NOT_UNLOCK, 2300, "收益未解锁")                                   \
  X(ERR_TIME_PERSIST_YIELD_NOT_VALID, 2301, "时间留存收益不可领取")                \
  X(ERR_OVER_FLOWED_RECOVER_STAMINA_YIELD_NOT_VALID, 2302, "体力溢出收益不可领取") \
  X(ERR_MISSION_NOT_FOUND, 2400, "任务未找到")                                     \
  X(ERR_MISSION_NOT_FINISH, 2401, "任务未完成")                                    \
  X(ERR_MISSION_REWARDED, 2402, "任务奖励已领取")                                  \
  X(ERR_MISSION_INTEGRAL_NOT_SATISFIED, 2403, "任务积分未达到")                    \
  X(ERR_MISSION_INTEGRAL_REWARDED, 2404, "任务积分奖励已领取")                     \
  X(ERR_CAN_NOT_SIGN, 2500, "无法签到")                                            \
  X(ERR_BUSINESS_MOD_IS_NOT_UNLOCK, 2600, "业务模块未解锁")                        \
  X(ERR_ARCHIVE_NOT_FOUND, 2700, "存档未找到")                                     \
  X(ERR_TRANSACTION_OVER_FLOW, 2800, "交易溢出")                                   \
  X(ERR_CURRENCY_NOT_ENOUGH, 2801, "货币不足")                                     \
  X(ERR_MAIL_NOT_CLAIMED, 2900, "邮件未领取")                                      \
  X(ERR_MAIL_EXPIRED, 2901, "邮件已过期")                                          \
  X(ERR_ACTIVITY_INFO_UN_MATCH, 3000, "活动数据不匹配")                            \
  X(ERR_GIFT_NOT_UNLOCK, 3100, "天赋未解锁")                                       \
  X(ERR_GIFT_MAX_LEVEL, 3101, "天赋已满级")                                        \
  X(ERR_GIFT_NOT_FOUND, 3102, "天赋配置不存在")
