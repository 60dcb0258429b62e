#include "engine/assets/Assets.h"
#include "engine/render/textures/Sprite.h"
#include "engine/scene/Instantiate.h"
#include "framework/game/config/ChipConfig.h"
#include "framework/game/config/DemoConfig.h"
#include "framework/game/config/NumberFontData.h"
#include "framework/game/config/VideoSettingConfig.h"
#include "framework/game/effects/EffectConfig.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::Field;

namespace {

class SmallConfigAssets : public GameTest {
 protected:
  template <class T>
  static Ref<T> Read(const std::string& text) {
    Sandbox::AddContent({{"Tested.asset", text}, {"A.prefab", "Name: A"}, {"B.prefab", "Name: B"}});
    return Assets::Load<T>("Tested.asset");
  }
};

TEST_F(SmallConfigAssets, APartHasAllItsEffectsInOrder) {
  const auto config = Read<EffectConfig>(R"(
Class: EffectConfig
playerSuitEffects: [[Arm, Left, A.prefab], [Leg, Knee, A.prefab], [Arm, Right, B.prefab]])");
  const auto place = &PlayerSuitEffectData::effectChildPos;
  EXPECT_THAT(config->GetPlayerPartEffect("Arm"), ElementsAre(Field(place, "Left"), Field(place, "Right")));
  EXPECT_TRUE(config->GetPlayerPartEffect("arm").empty());
}

TEST_F(SmallConfigAssets, AChipsTemplateIsTheFirstOfItsName) {
  const auto config = Read<ChipConfig>("{Class: ChipConfig, ChipEffectConfig: [[Orb, A.prefab], [Orb, B.prefab]]}");
  EXPECT_EQ(config->GetPrefab("Orb")->Name(), "A");
  EXPECT_FALSE(config->GetPrefab("orb"));
}

TEST_F(SmallConfigAssets, AnUnknownFilmIsAnEmptyRecord) {
  const auto config = Read<VideoSettingConfig>("{Class: VideoSettingConfig, videoConfigs: [{name: A, IsLoop: true}]}");
  EXPECT_TRUE(config->GetConfig("A").IsLoop);
  EXPECT_EQ(config->GetConfig("B").name, "");
}

TEST_F(SmallConfigAssets, NumberSpritesComeFromTheAtlas) {
  Sandbox::AddContent({{"Assets/_Assets_HotFix/2DAssets/Atlas/Digits.spriteatlas.asset",
                        "{Class: SpriteAtlas, Sprites: {_p_Yellow_0: {}, _p_Yellow_1: {}, WhiteHp_sign: {}}}"}});
  const auto font =
      Read<NumberFontData>("{Class: NumberFontData, AtlasName: Digits, PopSpriteDatas: [[A, {}], [B, {}]]}");
  const auto digits = font->GetNumSpriteList({1, 0}, NumberFontType::Yellow);
  ASSERT_EQ(digits.size(), 2u);
  EXPECT_EQ(digits[0]->Name, "_p_Yellow_1");
  EXPECT_EQ(digits[1]->Name, "_p_Yellow_0");
  EXPECT_EQ(font->GetSignSprite(NumberFontType::WhiteHp)->Name, "WhiteHp_sign");
  EXPECT_EQ(font->GetPopSprite("B"), font->PopSpriteDatas[1].Sprite);
  EXPECT_EQ(font->GetPopSprite("C"), font->PopSpriteDatas[0].Sprite);
}

TEST_F(SmallConfigAssets, TuningValuesBecomeTheGamesAtWake) {
  Sandbox::AddContent({{"Tuning.prefab", "Components: [{DemoDataProperty: {Config: {RollDistance: 11}}}]"}});
  Instantiate(Assets::Load<SceneObject>("Tuning.prefab"));
  EXPECT_EQ(DemoDataProperty::RollSpeed, 11);
  EXPECT_EQ(DemoDataProperty::AIPoundSpeed, 30);
}

}  // namespace
