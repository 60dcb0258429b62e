#include "app/StartedGameTest.h"
#include "data/config/GameBaseData.h"
#include "data/config/PlayerAnimationData.h"
#include "data/config/RedDotTreeMapData.h"
#include "data/design/DataManager.h"
#include "data/design/dungeons/EndlessTables.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/items/ItemTables.h"
#include "data/player/ActorPartStaticData.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/config/NumberFontData.h"
#include "framework/game/resources/Resources.h"

using namespace engine;
using Internet::Data::QUALITY;
using testing::Each, testing::ElementsAre, testing::IsTrue, testing::SizeIs, testing::StrEq, testing::ThrowsMessage;
using Vantrel::Data::LocalData;

class ConfigAssetsTest : public StartedGameTest {
 protected:
  static GameBaseData& Base() { return *Hub().GameBaseData; }
};

TEST_F(ConfigAssetsTest, AMissingEntryIsNamed) {
  Base().chapterConfig.chapterLockHardMat = nullptr;
  const std::pair<std::function<void()>, std::string> cases[] = {
      {[] { Base().GetPoolPrefabByName("Orb"); }, "对象池中无该名字$Orb$预制体,"},
      {[] { Base().GetLevelDoor(7, LevelType::Boss); }, "不包含7章节ID，Boss关卡类型的传送门预制体，"},
      {[] { Base().GetLevelDoor(4001, 0, LevelType::Boss); }, "不包含4001章节ID，Boss关卡类型的传送门预制体，"},
      {[] { Base().GetChapterLockModelMat(2); }, "不包含难度2的关卡预制体材质球 "},
      {[] { Base().GetChapterNode(7); }, "不包含7章节ID的Node节点Prefab "},
      {[] { Base().GetChapterDotNode(7); }, "不包含7章节ID的全息投影 Node节点Prefab "},
      {[] { Base().GetChapterNodeData(7); }, "不包含7章节ID的Node节点Icon "},
      {[] { Base().GetEquipQualityIcon(QUALITY::RED); }, "不包含RED装备品质对应icon "},
  };
  Base().ChapterDoor.clear();
  Base().UIStaticData.equipData.equipQualityDatas.pop_back();
  for (const auto& [call, text] : cases) {
    EXPECT_THAT(call, ThrowsMessage<std::runtime_error>(StrEq(text + "请检查GameBaseData配置！")));
  }
  EXPECT_EQ(Base().GetSpineData("Orb").name, "");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("获取SpineData数据失败Orb"));
}

TEST_F(ConfigAssetsTest, AWordThatTheTablesMisspellIsNamedWithItsRow) {
  LocalData().ArmorConfig->GetInfo(202001)->Part = "手臂";
  LocalData().ItemConfig->GetInfo(1)->ItemTag = "Gold";
  EXPECT_THAT([] { ActorPartStaticData().Load(); },
              ThrowsMessage<KeyNotFound>(StrEq("Armor, row 202001: the word \"手臂\" is not known")));
  EXPECT_THAT([] { LocalData().ItemConfig->GetItemTag(1); },
              ThrowsMessage<KeyNotFound>(StrEq("Item, row 1: the word \"Gold\" is not known")));
}

TEST_F(ConfigAssetsTest, ADoorMayStandInALaterEntry) {
  const Ref<SceneObject> normal = SceneObject::Create("Normal"), boss = SceneObject::Create("Boss");
  Base().ChapterDoor = {{"", {1, 0}, {{LevelType::Normal, normal}}},
                        {"", {2, 1}, {{LevelType::Normal, boss}, {LevelType::Boss, boss}}}};
  EXPECT_EQ(Base().GetLevelDoor(1, LevelType::Normal), normal);
  EXPECT_EQ(Base().GetLevelDoor(1, LevelType::Boss), boss);
  EXPECT_EQ(Base().GetLevelDoor(4001, 4, LevelType::Normal), normal);  // its row has door type 0
}

TEST_F(ConfigAssetsTest, PicturesAreFoundByNumberOrFallBack) {
  UIStaticData& ui = Base().UIStaticData;
  EXPECT_EQ(Base().GetChipQualitySprite(3), ui.chipData.chipQualitySprites[0]);
  EXPECT_THROW(Base().GetChipQualitySprite(2), std::out_of_range);
  EXPECT_THROW(Base().GetBuffRarityFrame(99), std::out_of_range);
  EXPECT_EQ(Base().GetBuffWeaponTypeIcon(7), ui.buffData.buffWeaponTypeIcon[3]);
  EXPECT_FALSE(Base().GetBuffWeaponTypeIcon(3) || Base().GetBuffWeaponTypeIcon(8));
  EXPECT_EQ(Base().GetChipAssetByQuality(QUALITY::WHITE).quality, QUALITY());
  EXPECT_TRUE(Base().GetStateIcon("unknown"));
  EXPECT_EQ(Base().GetStateIcon("unknown"), Base().GetStateIcon("Null"));

  auto& slots = ui.chipData.uIChipSlotDatas;
  slots[2].type = ChipSlotType::Terminal;
  EXPECT_EQ(Base().GetChipSlotTypeSprite(ChipSlotType::Terminal), slots[2].sprite);
  EXPECT_EQ(Base().GetChipSlotTypeSprite(ChipSlotType::Shape), slots[0].sprite);
  slots.clear();
  EXPECT_FALSE(Base().GetChipSlotTypeSprite(ChipSlotType::Shape));
}

TEST_F(ConfigAssetsTest, InitRebuildsTheRedDotMap) {
  Hub().RedDotTreeMapData->TreeNodeConfig = {{"Mail"}, {"Mail", {StateCode::Sign_Available}}};
  Hub().Init();
  EXPECT_THAT(Hub().RedDotTreeMapData->MapTreeNodes.Keys(), ElementsAre("Mail"));
  EXPECT_THAT(Hub().RedDotTreeMapData->MapTreeNodes.At("Mail").StateCodeList, SizeIs(1));
}

TEST_F(ConfigAssetsTest, TheMechaGetsTheClipsOfItsWeapon) {
  const Ref<SceneObject> model = SceneObject::Create("Model");
  const Ref<ClipPlayer> player = model->AddComponent<ClipPlayer>();
  const Ref<PlayerAnimationData> data = model->AddComponent<PlayerAnimationData>();
  data->SetAnimationGroup();
  data->SetAnimationGroup();
  EXPECT_THAT(player->States(), SizeIs(5 + Hub().GetSkillAnimations().size()));
  EXPECT_EQ(player->GetClip("ANI_Attack_01")->Name, "Rifle_Attack");

  data->SetAnimationGroup({Hub().GetActorAnimations("Cann").front()});
  EXPECT_EQ(player->GetClip("ANI_Aim_01")->Name, "Cannon_Aim");
  EXPECT_EQ(player->GetClip("ANI_Attack_01")->Name, "Rifle_Attack");
  EXPECT_THAT([] { Hub().GetActorAnimations("Attack"); },
              ThrowsMessage<std::runtime_error>(StrEq("不存在该玩家动作组！Attack")));
}

TEST_F(ConfigAssetsTest, EveryShippedPartHasAModelAndEveryWeaponItsClips) {
  const Ref<SceneObject> armor = Instantiate(Player().GetEquipedActorPartByType(PartType::Body)->Prefab());
  for (const Shared<ActorPart>& part : Hub().ActorPartStaticData->StaticActorPartDatas) {
    SCOPED_TRACE(part->PrefabName);
    EXPECT_TRUE(part->Prefab());
    if (part->PartType != PartType::Weapon) continue;
    EXPECT_TRUE(GameHelper::LoadPlayerPart(part->PrefabName + "_Show"));
    Player().EquipPart(part->ItemID);
    AnimationClipList clips = Hub().GetActorAnimations(Player().GetActorAnimationName());
    EXPECT_THAT(clips, SizeIs(6));
    clips.push_back(Hub().ActorAnimationData->GetPowerSkillAnimationClip(Player().GetActorAnimationName()));
    for (const Ref<AnimationClip> clip : clips) {
      for (const ClipTrack& track : clip->Tracks) EXPECT_TRUE(armor->GetTransform().Find(track.Path)) << track.Path;
    }
  }
}

TEST_F(ConfigAssetsTest, TheShippedLooksCoverTheTables) {
  for (const auto& level : *LocalData().LevelOrderConfig) {
    EXPECT_TRUE(Base().GetChapterNode(level->ChapterId) && Base().GetChapterIcon(level->ChapterId));
    EXPECT_TRUE(Base().GetLevelDoor(level->ChapterId, LevelType::Boss));
  }
  for (const auto& level : *LocalData().EndlessLevelOrderConfig) {
    const Ref<SceneObject> normal = Base().GetLevelDoor(level->ChapterId, level->Idx, LevelType::Normal);
    EXPECT_TRUE(normal && normal != Base().GetLevelDoor(level->ChapterId, level->Idx, LevelType::Boss));
  }
  for (const auto& grade : *LocalData().ArmorGradeConfig) EXPECT_TRUE(Base().GetArmorGradeIcon(grade->Grade));
  for (int quality = 1; quality <= 6; ++quality) EXPECT_TRUE(Base().GetEquipQualityIcon(QUALITY(quality)).icon);
  for (int font = 0; font <= static_cast<int>(NumberFontType::Blue1); ++font) {
    EXPECT_THAT(Hub().NumberFontData->GetNumSpriteList({0, 9}, NumberFontType(font)), Each(IsTrue()));
    EXPECT_TRUE(Hub().NumberFontData->GetSignSprite(NumberFontType(font)));
  }
  EXPECT_TRUE(GameHelper::LoadIconSprite("") && GameHelper::LoadUiSprite("") && GameHelper::LoadUiPrefab(""));
}
