#include "../Staging.h"
#include "engine/render/materials/Material.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "framework/game/looks/AvatarUtils.h"
#include "framework/game/looks/ModelLooks.h"
#include "framework/game/looks/SolidTransparentCtrl.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

using ModelLooks = GameTest;

TEST_F(ModelLooks, ValuesReachTheMeshesOwnMaterialsOnly) {
  const auto original = TemplateFrom(R"(
Components: [MeshRenderer: {Materials: [{Values: {_Emission: [0.5, 0.5, 0.5, 1]}}, {Shader: Unlit}]}]
Children: [{Name: Sparks, Components: [ParticleSystem: {Materials: [{Shader: Lit}]}]}, {Name: Bare, Components: [MeshRenderer]}])");
  const auto model = Instantiate(original);
  const auto material = [](SceneObject& object) { return object.GetComponent<Renderer>()->SharedMaterial(); };
  for (int call = 0; call < 2; ++call) GameHelper::SetAvatarIntensity(model->GetTransform(), 1);
  EXPECT_EQ(material(*model)->GetColor("_Emission"), (Color{2, 2, 2, 4}));
  EXPECT_EQ(material(*original)->GetColor("_Emission").r, 0.5f);

  bool ended = false;
  GameHelper::SetShaderPropertyAnimation(model->GetTransform(), "_OutlineWidth", 3, 5, 1, [&] { ended = true; });
  EXPECT_EQ(material(*model)->GetFloat("_OutlineWidth"), 3);
  Advance(1.1f);
  EXPECT_TRUE(ended);
  EXPECT_EQ(material(ChildOf(model, "Bare"))->GetFloat("_OutlineWidth"), 5);
  EXPECT_EQ(material(ChildOf(model, "Sparks"))->GetFloat("_OutlineWidth"), 0);
}

TEST_F(ModelLooks, AHitFlashesACoatOverTheModelsOwnSurface) {
  const auto model = Staged("Components: [MeshRenderer, SolidTransparentCtrl: {transparentColor: red}]");
  const auto& materials = model->GetComponent<Renderer>()->SharedMaterials;
  ASSERT_EQ(materials.size(), 2u);
  EXPECT_EQ(materials[0]->GetShader().Name, "Lit");
  EXPECT_EQ(materials[1]->MainColor().a, 0);
  GameHelper::ShowSolidColor(model);
  Advance(0.1f);
  EXPECT_GT(materials[1]->MainColor().a, 0.8f);
  Advance(0.3f);
  EXPECT_EQ(materials[1]->MainColor().a, 0);
}

TEST_F(ModelLooks, TheVictimOfABeamKeepsItsColours) {
  const auto model = Staged("Components: [MeshRenderer, SolidTransparentCtrl: {fadeInTime: 0.03, fadeOutTime: 0.12}]");
  const auto& coat = model->GetComponent<Renderer>()->SharedMaterials.at(1);
  int coated = 0;
  for (int frame = 0; frame < 60; ++frame) {
    GameHelper::ShowSolidColor(model);
    Step();
    coated += coat->MainColor().a > 0.1f;
  }
  EXPECT_GT(coated, 15);
  EXPECT_LT(coated, 35);
}

class SharedSkeleton : public GameTest {
 protected:
  Ref<SceneObject> Body = Staged("Children: [{Name: Hip, Position: [0, 1, 0], Children: [{Name: Arm}]}, {Name: Arm}]");
};

TEST_F(SharedSkeleton, APartTakesTheBodysBonesAndAddsThoseItLacks) {
  const auto skin = Staged(R"(
Components: [SkinnedMeshRenderer: {Bones: [./Hip, ./Hip/Arm, ./Hip/Mast/Flag], RootBone: ./Hip}]
Children: [{Name: Hip, Children: [{Name: Arm}, {Name: Mast, Children: [{Name: Flag, Position: [0, 3, 0]}]}]}])")
                        ->GetComponent<SkinnedMeshRenderer>();
  AvatarUtils::ShareSkeletonInstanceWith(skin, Body);
  Transform& rig = Body->GetTransform();
  EXPECT_THAT(skin->Bones, ElementsAre(rig.Find("Hip"), rig.Find("Hip/Arm"), rig.Find("Hip/Mast/Flag")));
  EXPECT_EQ(skin->RootBone, rig.Find("Hip"));
  EXPECT_THAT(skin->Bones[2]->Position(), IsNear({0, 3, 0}));
  EXPECT_THAT(Logged.TakeInfos(), testing::Contains("cannot find bone:Flag"));
}

TEST_F(SharedSkeleton, AForeignChainHangsOnTheBodyItself) {
  const auto part = Staged("Children: [{Name: Tail}]");
  const auto bone = AvatarUtils::MergeNewBoneToTarget(ChildOf(part, "Tail"), Body);
  EXPECT_EQ(bone->Path(), Body->Name() + '/' + part->Name() + "/Tail");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("shares no bone")));
}

TEST_F(SharedSkeleton, AThingHangsOnItsBoneOrElseOnNothing) {
  const auto gun = SceneObject::Create("Gun");
  AvatarUtils::AttachGameObjectToSkeleton(gun, Body, "Arm", false);
  EXPECT_THAT(gun->GetTransform().Position(), IsNear({0, 1, 0}));
  AvatarUtils::AttachGameObjectToSkeleton(gun, Body, "Wing", true);
  EXPECT_FALSE(gun->GetTransform().Parent());
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("装载错误！ 未找到指定子节点 Wing 的对象，请检查！"));
}
