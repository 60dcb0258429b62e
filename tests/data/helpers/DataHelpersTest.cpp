#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "data/design/equipment/ArmorTables.h"
#include "data/design/equipment/EquipTables.h"
#include "data/helpers/ConfiguredEffects.h"
#include "data/helpers/TableLookups.h"
#include "engine/assets/Assets.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/render/textures/Sprite.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/effects/EffectSystem.h"
#include "net/game/messages/player/PlayerInfo.h"
#include "support/EngineTest.h"

using namespace engine;
using Internet::Data::PlayerInfo;
using Internet::Data::QUALITY;

class ConfiguredEffects : public GameTest {
 protected:
  ConfiguredEffects() {
    Sandbox::AddContent({{"Still.prefab", "Name: Still"},
                         {"Cross.prefab", "Name: Cross"},
                         {"Moving.prefab", "Components: [ParticleSystem]"},
                         {"Effects.asset", R"(
Class: EffectConfig
moveCircleEffect: Moving.prefab
DropEffectList: [[GREEN, Still.prefab], [RED, Cross.prefab]])"}});
    StaticDataUtils::Instance()->EffectConfigData = Assets::Load<EffectConfig>("Effects.asset");
  }
};

TEST_F(ConfiguredEffects, GlowsAreChosenByQuality) {
  EXPECT_EQ(GameHelper::GetDropItemEffect(QUALITY::RED)->Name(), "Cross");
  EXPECT_EQ(GameHelper::GetDropItemEffect(QUALITY::BLUE)->Name(), "Still");
  EXPECT_TRUE(GameHelper::GetNumber(NumberFontType::White, -1).empty());
}

TEST_F(ConfiguredEffects, TheMovingCircleLiesOnTheGroundForItsTime) {
  GameHelper::PlayMoveCircleEffect({1, 9, 2}, 3, 2);
  const Ref<SceneObject> circle = EffectSystem::Instance().ListEffect().at(0);
  Advance(1.9f);
  EXPECT_THAT(circle->GetTransform().Position(), IsNear({1, 0.2f, 2}));
  EXPECT_THAT(circle->GetTransform().LocalScale(), IsNear({3, 3, 3}));
  EXPECT_EQ(circle->GetComponent<ParticleSystem>()->Particles().front().Lifetime, 2);
  Advance(0.2f);
  EXPECT_FALSE(circle->ActiveSelf());
}

using ArmorPictures = GameTest;

TEST_F(ArmorPictures, AnOwnedArmorHasTheLargeFormOfItsIcon) {
  Await(Vantrel::Data::DataManager::AutoReader());
  const auto tables = GameHelper::VantrelDataIns();
  const auto armor = *tables->ArmorConfig->begin();
  tables->ResourceConfig->GetInfo(armor->Name)->IconName = "plate_01";
  Sandbox::AddContent({{"Assets/_Assets_HotFix/2DAssets/Icon/plate_02.png.asset", "Class: Sprite"}});
  Shared<PlayerInfo> record;
  record.Ensure().PlayerBag.Ensure().Armors.Ensure()[5].Ensure().Code = armor->Id;
  PlayerModel::SetServerRecord(record);
  EXPECT_EQ(GameUIHelper::GetArmorIconBig(5)->Name, "plate_02");
  EXPECT_THROW(GameUIHelper::GetArmorIconBig(6), KeyNotFound);
}
