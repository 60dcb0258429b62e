#include "RenderTest.h"
#include "engine/base/system/Files.h"
#include "engine/render/Graphics.h"
#include "engine/render/materials/Material.h"
#include "engine/render/post/Volume.h"
#include "engine/render/renderers/SkinnedMeshRenderer.h"
#include "engine/render/text/Font.h"
#include "engine/ui/text/Label.h"

using namespace engine;
using testing::AllOf, testing::AssertionFailure, testing::AssertionResult, testing::AssertionSuccess,
    testing::HasSubstr, testing::UnorderedElementsAre;

namespace {

bool IsLike(Color a, Color b) { return Distance(Vector3{a.r, a.g, a.b}, Vector3{b.r, b.g, b.b}) < 0.06f; }

// What the real device draws, off screen.
class Pictures : public RenderTest {
 protected:
  void SetUp() override { ASSERT_TRUE(Graphics::DrawOffScreen()); }

  void Shoot() {
    Step();
    Shot = Graphics::GrabScreen();
  }
  AssertionResult Shows(int x, int y, Color color) const {
    if (IsLike(Shot.At(x, y), color)) return AssertionSuccess();
    return AssertionFailure() << "the pixel is #" << Shot.At(x, y).ToHex();
  }
  // The least rectangle around the pixels of a colour.
  Rect Extent(Color color) const {
    std::optional<Bounds> box;
    for (float y = 0; y < Shot.Height(); ++y) {
      for (float x = 0; x < Shot.Width(); ++x) {
        if (IsLike(Shot.At(x, y), color)) box ? box->Encapsulate({x, y}) : void(box = Bounds{{x, y}});
      }
    }
    return box ? Rect{box->Min().x, box->Min().y, box->Size.x + 1, box->Size.y + 1} : Rect{};
  }

  Picture Shot;
};

}  // namespace

TEST_F(Pictures, NearerThingsCoverAndBlendedOnesShowThrough) {
  Add(R"(
- {Position: [-2, 2, 0], Scale: [2, 2, 1], Components: [MeshRenderer: {Color: red, Materials: [{Shader: Unlit}]}]}
- {Position: [-2, 2, 3], Scale: [-4, 4, 1],
   Components: [MeshRenderer: {Shape: Quad, Color: "#0F0", Materials: [{Shader: Unlit}]}]}
- {Position: [2, 2, 0], Rotation: [0, 180, 0], Components: [MeshRenderer: {Shape: Quad}]}
- {Position: [2, -2, 0], Components: [MeshRenderer: {Color: "#FF000080", Materials: [{Shader: Unlit, Blend: Alpha}]}]})");
  Shoot();
  EXPECT_EQ(Extent(Color::Red), (Rect{20, 60, 20, 20}));
  EXPECT_EQ(Extent(Color::Green), (Rect{10, 50, 40, 40}));
  EXPECT_TRUE(Shows(70, 70, Color::Blue));
  EXPECT_TRUE(Shows(70, 30, {0.5f, 0, 0.5f}));
}

TEST_F(Pictures, LightFallsOnTheSideThatFacesItAndOutlinesSurround) {
  Add(R"(
- {Rotation: [0, 90, 0], Components: [Light]}
- Scale: [6, 6, 6]
  Components: [MeshRenderer: {Shape: Sphere, Materials: [{Values: {_OutlineWidth: 100, _OutlineColor: red}}]}])");
  Shoot();
  EXPECT_GT(Shot.At(28, 50).g, Shot.At(72, 50).g + 0.5f);
  EXPECT_NEAR(Extent(Color::Red).Width, 80, 2);
}

TEST_F(Pictures, SlicedAndTiledSpritesKeepTheirBorder) {
  Sandbox::AddContent({{"Frame.png.asset", R"({Class: Texture, Width: 12, Height: 12, Filter: Point, PixelsPerUnit: 10,
      Border: [2, 2, 2, 2], Paint: [{Color: "#0F0"}, {Color: white, Area: [0, 0, 0.5, 1]}, {Color: red, Stroke: 2}]})"}});
  Add(R"(
- {Position: [0, 2, 0], Components: [SpriteRenderer: {Sprite: Frame.png, DrawMode: Sliced, Size: [8, 2]}]}
- {Position: [0, -2, 0], Components: [SpriteRenderer: {Sprite: Frame.png, DrawMode: Tiled, Size: [8, 2]}]})");
  Shoot();
  EXPECT_EQ(Extent(Color::Red), (Rect{10, 20, 80, 60}));
  EXPECT_EQ(Extent(Color::White), (Rect{12, 22, 76, 56}));
  EXPECT_TRUE(Shows(18, 70, Color::White));
  EXPECT_TRUE(Shows(18, 30, Color::Green));
}

TEST_F(Pictures, SkinnedMeshesFollowTheBonesTheyAreGiven) {
  Add(R"(
- {Name: Hip, Position: [-3, 0, 0]}
- {Name: Hand, Position: [300, 0, 0]}
- {Name: OtherHand, Position: [3, 3, 0]}
- Name: Body
  Position: [500, 0, 0]
  Components:
    - SkinnedMeshRenderer:
        {Bones: [../Hip, ../Hand], Materials: [{Shader: Unlit}], Mesh: {Pieces: [{Color: red}, {Bone: 1}]}})");
  Get<SkinnedMeshRenderer>("Body").Bones[1] = Get("OtherHand");
  Shoot();
  EXPECT_EQ(Extent(Color::Red), (Rect{15, 45, 10, 10}));
  EXPECT_EQ(Extent(Color::White), (Rect{75, 75, 10, 10}));
}

TEST_F(Pictures, ParticlesAndLinesShow) {
  Add(R"(
- Position: [-2, 0, 0]
  Components: [ParticleSystem: {Rate: 0, Bursts: [[0, 20]], StartSpeed: 0, StartSize: 2, StartColor: red}]
- Components: [LineRenderer: {Points: [[1, 2, 0], [4, 2, 0]]}])");
  Step(2);
  Shoot();
  EXPECT_TRUE(Extent(Color::Red).Contains({30, 50}));
  EXPECT_LT(Extent(Color::Red).Max().x, 55);
  EXPECT_NEAR(Extent(Color::White).Width, 30, 1);
}

TEST_F(Pictures, ChineseTextHasItsColoursAndItsOutline) {
  Add(R"(
- Components: [Canvas]
  Children:
    - Components:
        - Label: {Text: "机<color=#00FF00>甲</color>", FontSize: 40, Color: white, OutlineWidth: 3, OutlineColor: red})");
  Shoot();
  const Rect first = Extent(Color::White), second = Extent(Color::Green), outline = Extent(Color::Red);
  EXPECT_GT(first.Width, 30);
  EXPECT_GT(second.Height, 25);
  EXPECT_LT(first.Max().x, second.x);
  EXPECT_NEAR(outline.x, first.x - 3, 1.5f);
  EXPECT_NEAR(outline.Max().x, second.Max().x + 3, 1.5f);
  // The stroke down the middle of 甲, which the box for a missing character does not have.
  EXPECT_TRUE(Shows(Truncate(second.Center().x), Truncate(second.y + 3), Color::Green));
  EXPECT_TRUE(Shows(Truncate(second.x), Truncate(second.y), Color::Blue));
}

TEST_F(Pictures, NothingShowsOutsideItsMaskAndCanvasesKeepTheirOrder) {
  Add(R"(
- Components: [Canvas: {SortingLayer: Pop}]
  Children:
    - Components: [RectTransform: {Size: [40, 20]}, RectMask]
      Children: [{Name: Inner, Rotation: [0, 0, 30], Components: [RectTransform: {Size: [90, 90]}, Image: {Color: red}]}]
- Components: [Canvas: {SortingOrder: 999}]
  Children: [Components: [RectTransform: {Size: [60, 60]}, Image]])");
  Shoot();
  EXPECT_EQ(Extent(Color::Red), (Rect{30, 40, 40, 20}));
  EXPECT_EQ(Extent(Color::White), (Rect{20, 20, 60, 60}));
  Get<Graphic>("Inner").SetColor(Color::Green);
  Shoot();
  EXPECT_EQ(Extent(Color::Green), (Rect{30, 40, 40, 20}));
}

TEST_F(Pictures, EachWidgetOfAJoinedCallKeepsItsTexture) {
  std::string canvas = "- Components: [Canvas]\n  Children:\n";
  for (int i = 0; i < 10; ++i) {
    canvas += Format("  - Components: [RectTransform: {{Position: [{0}, 0], Size: [10, 10]}}, ", i * 10 - 45) +
              "Image: {Sprite: {Texture: {Paint: [Color: [" + ToString(i / 9.0f) + ", 1, 0]]}}}]\n";
  }
  Add(canvas);
  Shoot();
  for (int i = 0; i < 10; ++i) EXPECT_TRUE(Shows(i * 10 + 5, 50, {i / 9.0f, 1, 0})) << i;
}

TEST_F(Pictures, AStackedCameraDrawsItsCanvasOverTheScene) {
  Eye->CullingMask = LayerMask::Of({"Default"});
  Add(R"(
- {Position: [0, 0, -8], Scale: [6, 6, 1], Components: [MeshRenderer: {Color: red, Materials: [{Shader: Unlit}]}]}
- {Name: UiEye, Position: [0, 50, 0], Components: [Camera: {CullingMask: UI}]}
- Components: [Canvas: {Mode: Camera, Camera: ../UiEye}]
  Children: [Components: [RectTransform: {Position: [10, 0], Size: [20, 20]}, Image]])");
  Eye->AddToStack(Get<Camera>("UiEye"));
  Shoot();
  EXPECT_EQ(Extent(Color::Red), (Rect{20, 20, 60, 60}));
  EXPECT_EQ(Extent(Color::White), (Rect{50, 40, 20, 20}));
}

TEST_F(Pictures, ListenersDrawIntoTwoTargetsAndBlitWithAContentShader) {
  Sandbox::AddContent({{"Shaders/Hidden/Swap.asset", R"(
Class: Shader
Passes:
  - Fragment: vec4 Shade() { return vec4(0); }
  - Fragment: uniform float _Gain; vec4 Shade() { return texture(_MainTex, Uv).grba * _Gain; })"}});
  Add("- {Position: [0, 2, 0.5], Components: [MeshRenderer: {Color: red, Materials: [{Shader: Unlit}]}]}");
  const auto color = RenderTexture::Create(100, 100, TargetFormat::PackedHdr, true, 4);
  const auto depth = RenderTexture::Create(100, 100, TargetFormat::Rgba32, false, 4);
  const Ref<Material> swap = Material::Create("Hidden/Swap");
  swap->SetFloat("_Gain", 0.5f);
  Eye->BeforeRender.Add([&] { std::tie(Eye->Target, Eye->SecondTarget) = std::pair(color, depth); });
  Eye->AfterRender.Add([&] {
    Eye->Target = Eye->SecondTarget = nullptr;
    Graphics::Blit(color, color, swap, 1);
    Graphics::Blit(color, nullptr);
  });
  Shoot();
  EXPECT_EQ(Extent({0, 0.5f, 0}), (Rect{45, 65, 10, 10}));
  EXPECT_NEAR(depth->Read().At(50, 70).r, 0.49f, 0.01f);
}

TEST_F(Pictures, SeveralSamplesSmoothAnEdgeAlsoBeforeEffects) {
  Add(R"(
- {Position: [0.05, 0, 0], Components: [MeshRenderer: {Color: red, Materials: [{Shader: Unlit}]}]}
- {Components: [Volume: {Effects: [{Class: ColorAdjustments}]}]})");
  Eye->Target = RenderTexture::Create(100, 100, TargetFormat::Rgba32, true, 4);
  Step();
  Shot = Eye->Target->Read();
  EXPECT_TRUE(Shows(45, 50, {0.5f, 0, 0.5f}));
}

TEST_F(Pictures, ACameraDrawsOnDemandWithAnotherShaderAndAnothersDepth) {
  Add(R"(
- {Position: [-2, 0, -3], Scale: [4, 4, 1], Components: [MeshRenderer]}
- {Layer: Glow, Scale: [4, 2, 1], Components: [MeshRenderer: {Color: red}]}
- {Name: Second, Components: [Camera: {Enabled: false}]})");
  Eye->Target = RenderTexture::Create(100, 100, TargetFormat::Rgba32, true, 4);  // the borrower has one sample
  Step();
  Camera& second = Get<Camera>("Second");
  second.CopyFrom(*Eye);
  second.Clear = CameraClear::Nothing;
  second.CullingMask = LayerMask::Of({"Glow"});
  second.ReplacementShader = Shader::Find("Unlit");
  second.DepthTarget = std::exchange(second.Target, RenderTexture::Create(100, 100, TargetFormat::Rgba32, false));
  Graphics::ClearColor(second.Target, Color::Green);
  second.Render();
  Shot = second.Target->Read();
  EXPECT_EQ(Extent(Color::Red), (Rect{50, 40, 20, 20}));
  EXPECT_TRUE(Shows(40, 50, Color::Green));
}

TEST_F(Pictures, BloomSpreadsWhatIsBrightAndTheHigherVolumeCounts) {
  Add(R"(
- {Components: [MeshRenderer: {Color: [8, 0, 0], Materials: [{Shader: Unlit}]}]}
- {Components: [Volume: {Priority: 1, Effects: [{Class: Vignette, Color: white, Intensity: 1}]}]}
- {Name: Look, Components: [Volume: {Effects: [{Class: Bloom}, {Class: Vignette}]}]})");
  Shoot();
  EXPECT_GT(Shot.At(59, 50).r, 0.2f);
  EXPECT_TRUE(Shows(0, 0, Color::White));
  Get<Volume>("Look").Find("Bloom")->Active = false;
  Shoot();
  EXPECT_TRUE(Shows(59, 50, Color::Blue));
}

TEST_F(Pictures, WhatIsBrokenShowsAStandInAndIsReportedOnce) {
  Sandbox::AddContent({{"Shaders/Typo.asset", "{Class: Shader, Passes: [Fragment: 'vec4 Shade() { return tint; }']}"},
                       {"Broken.png", "\x89PNG and no more"}});
  Add(R"(
- {Position: [-3, 3, 0], Components: [MeshRenderer: {Materials: [{Shader: Nowhere}]}]}
- {Position: [3, 3, 0], Components: [MeshRenderer: {Materials: [{Shader: Typo}]}]}
- {Position: [0, -3, 0], Scale: [5, 5, 5], Components: [SpriteRenderer: {Sprite: Broken.png}]}
- {Components: [Canvas], Children: [{Name: Words, Components: [Label: {Text: ab, Color: white, FontSize: 30}]}]})");
  Get<Label>("Words").SetFont(Font::FromSystem("nowhere.ttf"));
  Step(2);
  Shoot();
  EXPECT_THAT(Logged.TakeErrors(),
              UnorderedElementsAre(HasSubstr("Nowhere"), AllOf(HasSubstr("Typo"), HasSubstr("tint")),
                                   HasSubstr("Broken.png"), HasSubstr("nowhere.ttf")));
  EXPECT_TRUE(Shows(20, 80, Color::Magenta));
  EXPECT_TRUE(Shows(80, 80, Color::Magenta));
  EXPECT_TRUE(Shows(38, 8, Color::Magenta));
  EXPECT_GT(Extent(Color::White).Width, 25);
}

TEST(PictureFiles, APngWhoseSizeAndDataDisagreeIsRefused) {
  constexpr size_t SizeAt = 16;
  const auto claiming = [](int side, std::string_view size) {
    return Picture(side, side).EncodePng().replace(SizeAt, size.size(), size);
  };
  using namespace std::literals;
  EXPECT_NO_THROW(Picture::Decode(claiming(1, "\0\0\0\1\0\0\0\1"sv)));
  EXPECT_THROW(Picture::Decode(claiming(64, "\0\0\0\1\0\0\0\1"sv)), std::runtime_error);
  EXPECT_THROW(Picture::Decode(claiming(1, "\0\0\x20\0\0\0\x20\0"sv)), std::runtime_error);
  EXPECT_THAT([&] { Picture::Decode(claiming(1, "\0\0\x20\1\0\0\0\1"sv)); },
              testing::ThrowsMessage<std::runtime_error>(HasSubstr("8193 x 1 pixels")));
}

TEST_F(Pictures, TheScreenMayShrinkToOnePixelAndGrowAgain) {
  Add(R"(
- {Scale: [4, 4, 4], Components: [MeshRenderer: {Color: red, Materials: [{Shader: Unlit}]}]}
- {Components: [Volume: {Effects: [{Class: Bloom}]}]}
- {Components: [Canvas, CanvasScaler], Children: [Components: [Label: {Text: 机甲, Color: red}]]})");
  SetScreen(1, 1);
  Shoot();
  EXPECT_TRUE(Shows(0, 0, Color::Red));
  SetScreen(50, 200);
  Shoot();
  EXPECT_EQ(Extent(Color::Red), (Rect{0, 60, 50, 80}));
}

TEST_F(Pictures, ScreenshotsAreFilesOfTheLastFrameOrLarger) {
  Add("- {Position: [0, 2, 0], Components: [MeshRenderer: {Color: red, Materials: [{Shader: Unlit}]}]}");
  Step();
  for (const float scale : {3, 1}) {
    Graphics::SaveScreenshot(App.UserFolder() / "shot.png", Truncate(scale));
    Shot = Picture::Decode(Files::Read(App.UserFolder() / "shot.png"));
    EXPECT_EQ(Extent(Color::Red), (Rect{45 * scale, 65 * scale, 10 * scale, 10 * scale}));
  }
  Shot = Graphics::GrabScreen({50, 60, 80, 20});
  EXPECT_EQ(Extent(Color::Red), (Rect{0, 5, 5, 10}));
  EXPECT_TRUE(Shows(79, 0, Color::Black));
}

TEST_F(Pictures, JoinedCanvasesInTheWorldKeepTheirPlacesTexturesAndFades) {
  for (int i = 0; i < 10; ++i) {
    Add(Format("- Position: [{0}, 0, 0]\n  Scale: [0.01, 0.01, 1]\n", i - 4.5f) +
        "  Components: [Canvas: {Mode: World}, CanvasGroup: {Alpha: " + (i == 3 ? "0.5" : "1") + "}]\n" +
        "  Children: [Components: [Image: {Sprite: {Texture: {Paint: [Color: [" + ToString(i / 9.0f) + ", 1, 0]]}}}]]");
  }
  Shoot();
  for (int i = 0; i < 10; ++i)
    EXPECT_TRUE(Shows(i * 10 + 5, 50, i == 3 ? Color{1 / 6.0f, 0.5f, 0.5f} : Color{i / 9.0f, 1, 0})) << i;
}

TEST_F(Pictures, AStackedCameraFindsTheScenesDepthBehindEffectsAndAtASmallerScale) {
  Eye->CullingMask = LayerMask::Of({"Default"});
  Add(R"(
- {Position: [-2, 0, -3], Scale: [4, 4, 1], Components: [MeshRenderer: {Color: "#0F0", Materials: [{Shader: Unlit}]}]}
- {Layer: Glow, Scale: [4, 2, 1], Components: [MeshRenderer: {Color: red, Materials: [{Shader: Unlit}]}]}
- {Name: Second, Position: [0, 0, -10],
   Components: [Camera: {Orthographic: true, FarClipPlane: 20, CullingMask: Glow, Clear: Nothing}]}
- {Components: [Volume: {Effects: [{Class: ColorAdjustments}]}]})");
  Eye->AddToStack(Get<Camera>("Second"));
  for (const auto& [effects, scale] : {std::pair(true, 1.0f), {true, 0.5f}, {false, 0.5f}}) {
    Eye->PostProcessing = effects;
    Graphics::SetSceneScale(scale);
    Shoot();
    EXPECT_EQ(Extent(Color::Red), (Rect{50, 40, 20, 20})) << effects << scale;
    EXPECT_TRUE(Shows(30, 50, Color::Green));
    EXPECT_EQ(static_cast<bool>(Shows(10, 50, Color::Green)), scale == 1);  // a stretched edge is soft
  }
}
