#include "framework/game/resources/Resources.h"

#include "framework/game/resources/ResourcesHelp.h"
#include "support/EngineTest.h"

using namespace engine;

class ResourcesTest : public EngineTest {
 protected:
  ResourcesTest() {
    const std::string root = GameHelper::basePath + '/', text = "Class: TextAsset";
    App.AddContent({{root + "2DAssets/Icon/icon_buff_temporary.png.asset", "{Class: Texture, Width: 2, Height: 2}"},
                    {root + "2DAssets/Atlas/Hud.spriteatlas.asset", "{Class: SpriteAtlas, Sprites: {gold: {}}}"},
                    {root + "2DAssets/UIImporter/Prefab/DefaultUI.prefab", "Tag: Screen"},
                    {root + "2DAssets/Movies/TrialA.mp4.asset", text},
                    {root + "2DAssets/Movies/TrialNotes.txt", ""},
                    {root + "Audio/Both.mp3.asset", text + "\nText: second"},
                    {root + "Audio/Both.wav.asset", text + "\nText: first"},
                    {root + "Audio/Late.mp3.asset", text}});
  }
};

TEST_F(ResourcesTest, EndingsAreTriedInOrderAndWhatIsMissingIsNone) {
  EXPECT_EQ(GameHelper::LoadResource<TextAsset>(ResourceType::Audio, "Both")->Text, "first");
  EXPECT_TRUE(GameHelper::LoadResource<TextAsset>(ResourceType::Audio, "Late"));
  EXPECT_FALSE(GameHelper::LoadAudioClip("Never"));
  EXPECT_FALSE(GameHelper::LoadResource<Object>(ResourceType{18}, "Both"));

  const auto movies = GameHelper::ResourceAddresses(ResourceType::Movies);
  EXPECT_THAT(movies, testing::Contains(testing::EndsWith("/TrialA.mp4")));
  EXPECT_THAT(movies, testing::Each(testing::EndsWith(".mp4")));
}

TEST_F(ResourcesTest, AnEmptyNameGivesTheKindsPlaceholder) {
  EXPECT_EQ(GameHelper::LoadIconSprite("")->Size(), (Vector2{2, 2}));
  EXPECT_EQ(GameHelper::LoadUiPrefab("")->Name(), "DefaultUI");
  EXPECT_FALSE(GameHelper::LoadPlayerPart(""));
}

TEST_F(ResourcesTest, SpritesComeOutOfAtlases) {
  EXPECT_TRUE(ResourcesHelp::LoadSprite("Hud", "gold", AtlasTypeDef::UI));
  EXPECT_FALSE(ResourcesHelp::LoadSprite("Hud", "lead", AtlasTypeDef::UI));
  EXPECT_EQ(ResourcesHelp::LoadSprite("Gone", "", AtlasTypeDef::UI), GameHelper::LoadIconSprite(""));
  EXPECT_THROW(ResourcesHelp::LoadSprite("Gone", "gold", AtlasTypeDef::UI), std::runtime_error);
}
