#pragma once
#include "data/config/base/BattleConfig.h"
#include "data/config/base/ChapterLooks.h"
#include "data/config/base/CurveData.h"
#include "data/config/base/CustomFormatSerialize.h"
#include "data/config/base/UIStaticData.h"
#include "engine/assets/Asset.h"

// A skeletal animation of the screens.
struct SpineDataConfig {
  std::string name;
  std::string path;
  std::string StartAniName;
  bool StartAniIsLoop = false;

  DESCRIBED(SpineDataConfig)
};

// What the screens and the battle need besides the design tables. Unless it says otherwise, a look-up throws when the
// asset has no such entry: one by a number std::out_of_range, the others an error that names what is missing.
class GameBaseData : public engine::Asset {
 public:
  using Template = engine::Ref<engine::SceneObject>;
  using Picture = engine::Ref<engine::Sprite>;

  ::UIStaticData UIStaticData;
  ::BattleConfig BattleConfig;
  ::CurveData CurveData;
  std::vector<Template> PrefabPool;
  DropStaticData DropItemData;
  std::vector<ChapterDoorData> ChapterDoor;
  std::vector<ChapterNodeData> ChapterNode;
  std::vector<CustomFormatSerialize> CustomFormat;
  StaticChapterConfig chapterConfig;
  std::vector<SpineDataConfig> spineConfig;
  engine::Ref<engine::Material> SkeletonGraphicDefault;

  // For an unknown name, a logged error and an empty record.
  SpineDataConfig GetSpineData(const std::string& configName) const;
  Template GetPoolPrefabByName(const std::string& name) const;

  Template GetLevelDoor(int chapterID, LevelType type) const;
  // In the endless mode, where the level's row names the doors.
  Template GetLevelDoor(int chapterID, int idx, LevelType type) const;
  // Difficulty 2 is the hard one.
  engine::Ref<engine::Material> GetChapterLockModelMat(int type) const;
  Template GetChapterNode(int chapterID) const;
  Template GetChapterDotNode(int chapterID) const;
  Picture GetChapterIcon(int chapterID) const { return GetChapterNodeData(chapterID).icon; }
  ChapterNodeData GetChapterNodeData(int chapterId) const;

  UIEquipQualityData GetEquipQualityIcon(Internet::Data::QUALITY equipQuality) const;
  Picture GetArmorGradeIcon(int grade) const;
  std::string GetDropItemRarityTextColor(int rarity) const;

  // None for a buff type other than 4 to 7.
  Picture GetBuffWeaponTypeIcon(int buffType) const;
  Picture GetBuffWeaponTypeIconOutLine(Internet::Data::WEAPON_TYPE weaponType) const;
  std::string GetBuffRarityTextColor(int rarity) const;
  Picture GetBuffRarityFrame(int buffRarity) const;

  // An empty record when there is none.
  UIChipQualityAsset GetChipAssetByQuality(Internet::Data::QUALITY quality) const;
  // The last entry of that type, or else the first of all, or none.
  Picture GetChipSlotTypeSprite(ChipSlotType pType) const;
  Picture GetChipQualitySprite(int chipQuality) const;
  Picture GetChipQualityStarSprite(int chipQuality) const;
  Picture GetChipQualityFontSprite(int chipQuality) const;

  // For an unknown name the icon named "Null", or none.
  Picture GetStateIcon(const std::string& name) const;
  Picture GetStateTypeIcon(StateType type) const;

  DESCRIBED(GameBaseData)
};
