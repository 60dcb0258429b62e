/*
 * Answers look-ups in the lists of one configuration asset. An entry is found by the value of a
 * field, by a number that is turned into a position, or by an id in the entry's own id list.
 * Nothing is indexed or cached, so the searches walk their lists on each call. A miss ends in an
 * exception, a fallback or an empty result, depending on the method.
 */
#include "data/config/GameBaseData.h"

#include <ranges>

#include "data/design/DataManager.h"
#include "data/design/dungeons/EndlessTables.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/SceneObject.h"

using namespace engine;
using Internet::Data::QUALITY;

namespace {

// The three chip sprite lists start at this quality: 3 takes position 0 and 5 position 2, while 2
// throws.
constexpr int firstChipQuality = 3;

// Marked as not returning, so DoorOf and NodeOf can end in it without a result. The closing text,
// which asks to check the configuration, is appended after formatting.
template <class... Values>
[[noreturn]] void ThrowMissing(std::string_view what, const Values&... values) {
  throw std::runtime_error(Format(what, values...) + "请检查GameBaseData配置！");
}

// The first entry whose field has that value, or none.
template <class Entries, class Entry, class Field>
const Entry* Find(const Entries& entries, Field Entry::*field, const Field& value) {
  // The pointer leads to the element in the list itself, even through the reversed view that
  // GetChipSlotTypeSprite passes, so it outlives that temporary view. It holds until the list
  // changes.
  const auto found = std::ranges::find(entries, value, field);
  return found != entries.end() ? &*found : nullptr;
}

// In a list whose entries are numbered from `first`.
template <class Entry>
const Entry& Numbered(const std::vector<Entry>& entries, int64_t number, int first = 1) {
  // A number below `first` turns into a huge unsigned position, so at() throws for it as for one
  // past the end: 0 in a list numbered from 1 gives -1, which is out of range.
  return entries.at(number - first);
}

bool Lists(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

// Goes on after an entry that lists the id but lacks the type, so a chapter's doors may be spread
// over several entries. `listedId` is what is searched for; `chapterID` only goes into the error.
Ref<SceneObject> DoorOf(const std::vector<ChapterDoorData>& doors, int listedId, LevelType type, int chapterID) {
  for (const ChapterDoorData& entry : doors) {
    if (!Lists(entry.chapterIds, listedId)) continue;
    if (const LevelDoorData* door = Find(entry.levelDoor, &LevelDoorData::levelType, type)) return door->prefab;
  }
  ThrowMissing("不包含{0}章节ID，{1}关卡类型的传送门预制体，", chapterID, type);
}

// The first entry that lists the chapter wins. `wanted` tells the callers apart in the error text.
const ChapterNodeData& NodeOf(const std::vector<ChapterNodeData>& nodes, int chapterID, std::string_view wanted) {
  for (const ChapterNodeData& node : nodes) {
    if (Lists(node.chapterIds, chapterID)) return node;
  }
  ThrowMissing("不包含{0}章节ID的{1} ", chapterID, wanted);
}

}  // namespace

SpineDataConfig GameBaseData::GetSpineData(const std::string& configName) const {
  if (const SpineDataConfig* found = Find(spineConfig, &SpineDataConfig::name, configName)) return *found;
  Log::Error("获取SpineData数据失败{0}", configName);
  return {};
}

Ref<SceneObject> GameBaseData::GetPoolPrefabByName(const std::string& name) const {
  for (const Template prefab : PrefabPool) {
    // Empty slots in the pool are skipped before their name would be read.
    if (prefab && prefab->Name() == name) return prefab;
  }
  ThrowMissing("对象池中无该名字${0}$预制体,", name);
}

Ref<SceneObject> GameBaseData::GetLevelDoor(int chapterID, LevelType type) const {
  return DoorOf(ChapterDoor, chapterID, type, chapterID);
}

Ref<SceneObject> GameBaseData::GetLevelDoor(int chapterID, int idx, LevelType type) const {
  // The row's DoorType is matched against the doors' chapterIds in place of the chapter. If
  // chapter 9 has a row with DoorType 2, it gets the doors listed for 2, and a miss still reports
  // chapter 9.
  const int doorType = Vantrel::Data::LocalData().EndlessLevelOrderConfig->Get(chapterID, idx)->DoorType;
  return DoorOf(ChapterDoor, doorType, type, chapterID);
}

Ref<Material> GameBaseData::GetChapterLockModelMat(int type) const {
  const Ref<Material> material = type == 2 ? chapterConfig.chapterLockHardMat : chapterConfig.chapterLockNormalMat;
  if (!material) ThrowMissing("不包含难度{0}的关卡预制体材质球 ", type);
  return material;
}

Ref<SceneObject> GameBaseData::GetChapterNode(int chapterID) const {
  return NodeOf(ChapterNode, chapterID, "Node节点Prefab").node;
}

Ref<SceneObject> GameBaseData::GetChapterDotNode(int chapterID) const {
  return NodeOf(ChapterNode, chapterID, "全息投影 Node节点Prefab").dotnode;
}

// GetChapterIcon also comes through here, so its error is this one, which speaks of the icon.
ChapterNodeData GameBaseData::GetChapterNodeData(int chapterId) const {
  return NodeOf(ChapterNode, chapterId, "Node节点Icon");
}

UIEquipQualityData GameBaseData::GetEquipQualityIcon(QUALITY equipQuality) const {
  const auto* found = Find(UIStaticData.equipData.equipQualityDatas, &UIEquipQualityData::quality, equipQuality);
  if (!found) ThrowMissing("不包含{0}装备品质对应icon ", equipQuality);
  return *found;
}

Ref<Sprite> GameBaseData::GetArmorGradeIcon(int grade) const {
  return Numbered(UIStaticData.equipData.armorGradeIcons, grade);
}

std::string GameBaseData::GetDropItemRarityTextColor(int rarity) const {
  return Numbered(UIStaticData.battleData.RarityTextColor, rarity);
}

Ref<Sprite> GameBaseData::GetBuffWeaponTypeIcon(int buffType) const {
  // Type 4 takes position 0 and 7 position 3. Inside that range, a list that is too short still
  // throws.
  return buffType >= 4 && buffType <= 7 ? Numbered(UIStaticData.buffData.buffWeaponTypeIcon, buffType, 4) : nullptr;
}

Ref<Sprite> GameBaseData::GetBuffWeaponTypeIconOutLine(Internet::Data::WEAPON_TYPE weaponType) const {
  return Numbered(UIStaticData.buffData.buffWeaponTypeIconOutline, static_cast<int>(weaponType));
}

std::string GameBaseData::GetBuffRarityTextColor(int rarity) const {
  return Numbered(UIStaticData.buffData.buffRarityTextColor, rarity);
}

Ref<Sprite> GameBaseData::GetBuffRarityFrame(int buffRarity) const {
  return Numbered(UIStaticData.buffData.buffRarityFrame, buffRarity);
}

UIChipQualityAsset GameBaseData::GetChipAssetByQuality(QUALITY quality) const {
  const auto* found = Find(UIStaticData.chipData.uIChipQualityAssets, &UIChipQualityAsset::quality, quality);
  return found ? *found : UIChipQualityAsset();
}

Ref<Sprite> GameBaseData::GetChipSlotTypeSprite(ChipSlotType pType) const {
  const std::vector<UIChipSlotData>& slots = UIStaticData.chipData.uIChipSlotDatas;
  // Searched from the back, so a type listed twice gives its later sprite.
  if (const auto* last = Find(slots | std::views::reverse, &UIChipSlotData::type, pType)) return last->sprite;
  return slots.empty() ? nullptr : slots.front().sprite;
}

Ref<Sprite> GameBaseData::GetChipQualitySprite(int chipQuality) const {
  return Numbered(UIStaticData.chipData.chipQualitySprites, chipQuality, firstChipQuality);
}

Ref<Sprite> GameBaseData::GetChipQualityStarSprite(int chipQuality) const {
  return Numbered(UIStaticData.chipData.chipQualityStarSprites, chipQuality, firstChipQuality);
}

Ref<Sprite> GameBaseData::GetChipQualityFontSprite(int chipQuality) const {
  return Numbered(UIStaticData.chipData.chipQualityFontSprites, chipQuality, firstChipQuality);
}

Ref<Sprite> GameBaseData::GetStateIcon(const std::string& name) const {
  // The second round runs only when the name itself is not listed. An entry without an icon still
  // ends the search.
  for (const std::string& wanted : {name, std::string("Null")}) {
    if (const auto* found = Find(UIStaticData.battleData.BattleStateIcons, &BattleStateIcon::name, wanted)) {
      return found->icon;
    }
  }
  return nullptr;
}

Ref<Sprite> GameBaseData::GetStateTypeIcon(StateType type) const {
  const UIStaticBattleData& battle = UIStaticData.battleData;
  if (type == StateType::Disadvantageous) return battle.NegativeState;
  return type == StateType::Advantageous ? battle.NotNegativeState : battle.NeutralState;
}

DESCRIBE(SpineDataConfig) {
  using T = SpineDataConfig;
  type.Fields<&T::name, &T::path, &T::StartAniName, &T::StartAniIsLoop>();
}

DESCRIBE(GameBaseData) {
  using T = GameBaseData;
  // GetLevelDoor has to be picked by signature, since its bare name is ambiguous.
  type.Inherits<Asset>()
      .Fields<&T::UIStaticData, &T::BattleConfig, &T::CurveData, &T::PrefabPool, &T::DropItemData, &T::ChapterDoor,
              &T::ChapterNode, &T::CustomFormat, &T::chapterConfig, &T::spineConfig, &T::SkeletonGraphicDefault>()
      .Methods<&T::GetSpineData, &T::GetPoolPrefabByName, Overload<Template(int, LevelType) const>(&T::GetLevelDoor),
               Overload<Template(int, int, LevelType) const>(&T::GetLevelDoor), &T::GetChapterLockModelMat,
               &T::GetChapterNode, &T::GetChapterDotNode, &T::GetChapterIcon, &T::GetChapterNodeData,
               &T::GetEquipQualityIcon, &T::GetArmorGradeIcon, &T::GetDropItemRarityTextColor,
               &T::GetBuffWeaponTypeIcon, &T::GetBuffWeaponTypeIconOutLine, &T::GetBuffRarityTextColor,
               &T::GetBuffRarityFrame, &T::GetChipAssetByQuality, &T::GetChipSlotTypeSprite, &T::GetChipQualitySprite,
               &T::GetChipQualityStarSprite, &T::GetChipQualityFontSprite, &T::GetStateIcon, &T::GetStateTypeIcon>();
}
