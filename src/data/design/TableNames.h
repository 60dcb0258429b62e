#pragma once
// The tables of the design database, by the headers that define them.

namespace Vantrel::Data::Table {

// properties/PropertyTables.h
class PropTypeTable;
class InitPropTable;
class RoleTechnologyTable;
class RoleTechnologyCosumeTable;
class RoleChargingTable;

// equipment/ArmorTables.h
class ArmorTable;
class ArmorGradeTable;
class ArmorQualityTable;
class ArmorMainPropertyTable;
class ArmorSubPropTable;
class ArmorReformExpendTable;
class ArmorTuningExpendTable;
class ArmorDecomposeTable;

// equipment/EquipTables.h
class ResourceTable;
class ArmorResonanceTable;
class EquipResonanceTable;

// equipment/WeaponTables.h
class WeapomTable;
class WeaponUpTable;
class WeaponStarTable;
class WeaponStarReqLevelTable;
class WeaponSkillTable;
class SkillTable;
class WeaponFragmentsTable;

// chapters/ChapterTables.h
class ChapterTable;
class LevelTable;
class LevelOrderTable;
class MonsterTable;

// chapters/ChallengeTables.h
class ChallengeTable;
class ChallengeGroupTable;

// dungeons/WeaponDungeonTables.h
class WeaponFragmentDungeonTable;
class WeaponPuzzleDiffTable;
class WeaponPuzzleLevelOrederTable;
class WeaponPuzzleLevelTable;

// dungeons/EndlessTables.h
class EndlessModeConfigTable;
class EndlessLevelConfigTable;
class EndlessLevelOrderTable;
class EndlessBonusRankTable;
class EndlessSkipLevelTable;

// dungeons/NightmareTables.h
class NightmareBossDifficultTable;
class NightmareBossBattlePhaseTable;
class NightmareBossLevelTable;
class NightmareBossLevelOrderTable;
class NightmareBossRankRewardTable;
class NightmareBossBattleBeforeExpTable;

// progress/TaskTables.h
class TaskTable;
class TaskPointRewardTable;
class SignRewardTable;

// progress/GuideTables.h
class GuideTotalTable;
class GuideStepTable;

// progress/SystemTables.h
class SystemOpenTable;
class BusinessModTable;

// settings/SettingTables.h
class GameConfigTable;
class TimeTable;
class RandNameTable;
class LocalizationTable;

// chips/ChipTables.h
class ChipTable;
class ChipStarTable;
class ChipSlotTable;
class ChipFusionTable;
class MasteryTable;

// chips/FragmentTables.h
class ChipPuzzleTable;
class ChipFragmentsTable;
class ChipExchangeTable;
class ChestFragmentsTable;

// items/ItemTables.h
class ItemTable;
class ItemSkipTable;
class RewardGroupTable;
class RewardWeightTable;

// items/SupplyTables.h
class LotteryPreviewTable;
class LotteryWeightTable;
class VoucherCostTable;
class ShopTable;
class ShopTimeTable;

// buffs/BuffTables.h
class BuffBaseTable;
class BuffOutSideTable;
class InsideGrowExpTable;

// buffs/BuffWeightTables.h
class BuffWeightTableAttack;
class BuffWeightTableHeal;
class BuffWeightTableA;
class BuffWeightTableWPChallenge;

}  // namespace Vantrel::Data::Table
