#include "framework/game/screens/ScreenHelpers.h"

#include "../Staging.h"
#include "engine/lua/Lua.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/materials/Material.h"
#include "engine/render/textures/Texture.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/RawImage.h"
#include "engine/ui/text/Label.h"
#include "framework/game/screens/GameUIHelper.h"
#include "framework/game/time/GameSpeed.h"
#include "support/Pointing.h"
#include "ui/framework/overlay/GuideMask.h"
#include "ui/framework/overlay/SceneLoader.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;
using Internet::Data::QUALITY;
using testing::ElementsAre;

class ScreenHelpers : public GameTest {
 protected:
  ScreenHelpers() {
    Sandbox::AddContent({{"Next.scene", "Objects: [{Name: Arrived, Tag: MainCamera, Components: [Camera]}]"}});
    Ok->OnClick.Add([this] { ++Clicks; });
  }

  Ref<SceneObject> Input = Staged("Components: [PointerDispatcher]");
  Ref<SceneObject> Ui = Staged(R"(
Components: [Canvas, PointerRaycaster, UISystem: {m_uiCanvas: ., m_uiCam: ./Camera}]
Children:
  - {Name: Camera, Components: [Camera: {IsOverlay: true}]}
  - {Name: Mask, Components: [Image: {Material: {Shader: UI}}]}
  - {Name: Marker, Components: [RectTransform]}
  - Name: Page
    Components: [RectTransform: {Position: [100, 200]}]
    Children:
      - {Name: Off, Components: [Button: {Interactable: false}]}
      - {Name: Ok, Components: [Image, Button, RectTransform: {Position: [10, 0], Size: [80, 40]}]})");
  Ref<Button> Ok = ChildOf(Ui, "Page/Ok").GetComponent<Button>();
  int Clicks = 0;
};

TEST_F(ScreenHelpers, AScriptLocksAScreenAndGivesEachControlItsFlagBack) {
  Lua::Run("root = Types.GameHelper.GetUISystem(); assert(root.m_uiCanvas)", "t");
  Lua::Globals().Set("ui", Ui);
  Lua::Run("flags = Types.GameHelper.DisableAllUIInter(ui)", "t");
  EXPECT_FALSE(Ok->Interactable());
  Lua::Run("Types.GameHelper.ResumeAllUIInter(flags)", "t");
  EXPECT_TRUE(Ok->Interactable());
  EXPECT_FALSE(ChildOf(Ui, "Page/Off").GetComponent<Button>()->Interactable());
}

TEST_F(ScreenHelpers, ChildrenGoAtTheEndOfTheFrameOrAtOnce) {
  Transform& page = ChildOf(Ui, "Page").GetTransform();
  std::vector<int> left;
  GameHelper::ClearParentChilds(page, [&] { left.push_back(page.ChildCount()); });
  Step();
  left.push_back(page.ChildCount());
  GameHelper::ClearParentChildsImmediate(Ui->GetTransform(), [&] { left.push_back(Ui->GetTransform().ChildCount()); });
  EXPECT_THAT(left, ElementsAre(2, 0, 0));
}

TEST_F(ScreenHelpers, TheGuidesHoleLiesOverItsElement) {
  SceneObject &mask = ChildOf(Ui, "Mask"), &marker = ChildOf(Ui, "Marker");
  const Ref<Material> shared = mask.GetComponent<Graphic>()->GetMaterial();
  const auto value = [&](const char* name) { return mask.GetComponent<Graphic>()->GetMaterial()->GetVector(name); };
  GameHelper::SetMaskSizePosition(mask, marker, "Page/Ok", 30.0f, {1, 2}, "0.5");
  Advance(0.6f);
  EXPECT_EQ(value("_Silder").x, 30);
  EXPECT_EQ(value("_Center"), (Vector4{111, 202}));

  GameHelper::SetMaskSizePosition(mask, marker, "Page/Ok", Vector2{3, 4}, {1, 2}, "0");
  EXPECT_EQ(std::pair(value("_Width").x, value("_Height").x), std::pair(41.0f, 22.0f));
  EXPECT_EQ(value("_Center"), (Vector4{113, 204}));
  GameHelper::ClearGuideMask(mask);
  EXPECT_EQ(value("_Width").x + value("_Silder").x, 0);
  EXPECT_FALSE(shared->HasProperty("_Center"));
}

TEST_F(ScreenHelpers, TheOverlayCoversTheScreenAndFadesThroughAPause) {
  Application::Settings().ScreenWidth = 1440;
  Application::Settings().ScreenHeight = 3200;
  GameHelper::GamePause();
  SceneLoader::FadeIn();
  RawImage& picture = *SceneLoader::FadeImage;
  EXPECT_EQ(picture.GetTexture()->Name, "loading");
  EXPECT_NEAR(picture.GetRectTransform().Size().y, 2560, 0.01);
  EXPECT_NEAR(picture.GetTransform().LocalScale().x, 1.25f, 1e-4);
  Step(51);
  EXPECT_EQ(picture.Alpha(), 1);

  SceneLoader::Load("Next");
  EXPECT_EQ(Time::Scale(), 1);
  Step(2);
  EXPECT_TRUE(Scenes::Find("Arrived"));
  EXPECT_THAT(Camera::Main()->Stack, ElementsAre(GameHelper::GetUISystem()->m_uiCam));
  SceneLoader::FadeIn();
  EXPECT_EQ(picture.GetTexture()->Name, "loading_01");
}

TEST_F(ScreenHelpers, TapsWaitForTheLastOfTwoFadesOut) {
  SceneLoader::FadeOut();
  Advance(0.5f);
  SceneLoader::FadeOut().OnComplete([] {});
  Advance(0.7f);
  Pointing::Click(*Ok);
  EXPECT_EQ(Clicks, 0);
  Advance(0.5f);
  Pointing::Click(*Ok);
  EXPECT_EQ(Clicks, 1);
}

TEST_F(ScreenHelpers, AFadeOutlivesTheScenesInput) {
  SceneLoader::FadeOut();
  SceneLoader::Load("Next");
  Advance(1.1f);
  EXPECT_FALSE(Input);
  EXPECT_EQ(SceneLoader::FadeImage->Alpha(), 0);
}

TEST_F(ScreenHelpers, GradesAndQualitiesHaveTheirLooks) {
  using namespace GameUIHelper;
  EXPECT_EQ(GetQualityTextColor(QUALITY::WHITE).a, 0);
  EXPECT_EQ(GetQualityTextColor(QUALITY::ORANGE), Color::FromBytes(232, 160, 55));
  EXPECT_EQ(GetQualityIconString(QUALITY::RED) + GetQualityIconString(QUALITY{0}), "red");
  EXPECT_EQ(GetStarTextColorHex(1) + GetStarTextColorHex(4) + GetStarIcon(-1), "A934FB048AC8");
  const auto label = Staged("Components: [Label]")->GetComponent<Label>();
  SetStarText(label, 3, 0);
  EXPECT_EQ(label->GetText(), "传说");
  SetStarText(label, 2, 2);
  EXPECT_EQ(label->GetText(), "史诗+2");
  EXPECT_EQ(label->GetColor().ToHex(), "FF8A0D");
}
