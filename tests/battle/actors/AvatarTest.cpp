#include "app/StartedGameTest.h"
#include "battle/actors/avatar/ActorAnimation.h"
#include "battle/actors/avatar/ActorAvatarBuilder.h"
#include "battle/actors/avatar/BoneBinders.h"
#include "battle/actors/avatar/MainMenuActor.h"
#include "data/player/ActorPartStaticData.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/springs/SpringBones.h"
#include "engine/assets/Assets.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/loop/Loop.h"
#include "framework/core/events/battle/ActorEvents.h"
#include "framework/game/effects/EffectConfig.h"
#include "framework/game/looks/AvatarUtils.h"
#include "framework/game/resources/Resources.h"
#include "support/Pointing.h"

using namespace engine;

namespace {

class Avatar : public StartedGameTest {
 protected:
  void SetUp() override {
    StartedGameTest::SetUp();
    menu = Instantiate(Assets::Load<SceneObject>("Assets/_Assets_HotFix/Prefab/Battle/MainMenuActor.prefab"))
               ->GetComponent<MainMenuActor>();
    Step();
  }

  Ref<Transform> Node(const std::string& name) const {
    return AvatarUtils::FindChildRecursion(menu->Avatar->GetTransform(), name);
  }

  static void EquipBody(const std::string& model) {
    const Shared<ActorPart> part = Player().GetEquipedActorPartByType(PartType::Body)->Clone();
    part->ItemID = StaticDataUtils::GetNewItemID();
    part->SetPrefab(GameHelper::LoadPlayerPart(model));
    EventManager::QueueEvent(ActorRefreshEvent(Player().AddActorPartToBag(part)));
    Step();
  }

  Ref<MainMenuActor> menu;
};

TEST_F(Avatar, AllPartsShareOneSkeleton) {
  const auto skins = menu->GetComponentsInChildren<SkinnedMeshRenderer>();
  ASSERT_EQ(skins.size(), 3u);
  for (const Ref<SkinnedMeshRenderer>& skin : skins) {
    for (const Ref<Transform>& bone : skin->Bones) EXPECT_TRUE(bone->IsChildOf(*Node("Bip001")));
  }
  EXPECT_EQ(Node("Armor_Cadet_Head")->Parent(), Node("Bip001 Head"));
  EXPECT_EQ(menu->Avatar->GetComponent<ActorAnimation>()->weapon->GetTransform().Parent(), Node("Bip001 R Hand"));
}

TEST_F(Avatar, NewArmorIsShownOffBeforeItsEffectComes) {
  const Ref<SceneObject> glow = Hub().EffectConfigData->fireSprintEffect;
  Hub().EffectConfigData->playerSuitEffects = {{"Armor_Patrol_Body", "Nowhere", glow, {}},
                                               {"Armor_Patrol_Body", "Wing", glow, {}}};
  const Ref<ClipPlayer> clips = menu->Avatar->GetComponent<ClipPlayer>();
  const Ref<ActorAnimation> animation = menu->Avatar->GetComponent<ActorAnimation>();
  EquipBody("Armor_Patrol_Body");
  Advance(0.5f);
  EXPECT_THAT(Logged.TakeErrors(), testing::ElementsAre("特效装载错误！ 未找到指定子节点 Nowhere 的对象，请检查！"));
  EXPECT_FALSE(Node("Armor_Cadet_Body"));
  EXPECT_EQ(Node("Wing")->Parent(), Node("Bip001 Spine"));
  EXPECT_TRUE(clips->IsPlaying("Mecha_ShowBody"));
  EXPECT_FALSE(animation->weapon->ActiveSelf());
  Advance(1.5f);
  EXPECT_TRUE(clips->IsPlaying("Mecha_Show"));
  EXPECT_TRUE(animation->weapon->ActiveSelf());
  EXPECT_FALSE(Node(glow->Name()));
  Advance(1.5f);
  EXPECT_TRUE(clips->IsPlaying("Mecha_Idle"));
  EXPECT_TRUE(Node(glow->Name()));

  // Two changes in a row leave neither the first one's effect nor its delay.
  EquipBody("Armor_Patrol_Body");
  EquipBody("Armor_Cadet_Body");
  Advance(4);
  EXPECT_FALSE(Node("Wing") || Node(glow->Name()));
  EXPECT_EQ(menu->Builder->effectShowDelay, 0.6f);
}

TEST_F(Avatar, ADragTurnsItOnlyWhenAllowed) {
  Pointing::Drag({300, 500}, {400, 500});
  EXPECT_THAT(menu->Avatar->GetTransform().Forward(), IsNear(Vector3::Forward));
  menu->EnableDragRotate(true);
  Pointing::Drag({300, 500}, {400, 500});
  EXPECT_NEAR(menu->Avatar->GetTransform().EulerAngles().y, 300, 0.1f);
}

TEST_F(Avatar, TheAerialSwingsAndComesToRestAtAnyFrameRate) {
  const Ref<Transform> aerial = Node("Aerial");
  for (const float frame : {0.005f, 0.02f, 0.25f}) {
    for (float time = 0; time < 2; time += frame) Loop::Step(frame);
    const Quaternion rest = aerial->LocalRotation();
    menu->GetTransform().Translate({1, 0, 0});
    Loop::Step(frame);
    EXPECT_THAT(Angle(rest, aerial->LocalRotation()), testing::AllOf(testing::Gt(2), testing::Lt(37))) << frame;
    for (float time = 0; time < 2; time += frame) Loop::Step(frame);
    EXPECT_LT(Angle(rest, aerial->LocalRotation()), 2) << frame;
  }
}

}  // namespace
