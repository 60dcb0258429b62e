#include "RenderTest.h"
#include "engine/render/materials/Material.h"
#include "engine/render/meshes/Mesh.h"
#include "engine/render/renderers/MeshRenderer.h"
#include "engine/render/text/Font.h"
#include "engine/render/textures/RenderTexture.h"
#include "engine/render/textures/Sprite.h"

using namespace engine;
using testing::ElementsAre, testing::HasSubstr;

using RenderAssets = RenderTest;

TEST_F(RenderAssets, PngFilesKeepTheirPixelsTheRightWayUp) {
  Picture picture(3, 2, Color::Red);
  picture.Set(2, 0, Color::Green);
  Sandbox::AddContent({{"a.png", picture.EncodePng()}});

  const Ref<Sprite> sprite = Assets::Load<Sprite>("a.png");
  EXPECT_EQ(sprite->Size(), (Vector2{3, 2}));
  EXPECT_EQ(sprite->Texture, Assets::Load<Texture>("a.png"));
  EXPECT_EQ(sprite->Texture->Pixels().At(2, 0), Color::Green);
  EXPECT_EQ(sprite->Texture->Pixels().At(2, 1), Color::Red);
}

TEST_F(RenderAssets, TextPaintsTexturesAndAtlasesNameTheirSprites) {
  Sandbox::AddContent({{"Icons.spriteatlas.asset", R"(
Class: SpriteAtlas
Sprites:
  ring: {Texture: {Width: 32, Height: 32, Paint: [{Shape: Ellipse, Color: red, Stroke: 4}]}, Area: [16, 0, 16, 32]})"}});

  const Ref<Sprite> ring = Assets::Load<Sprite>("Icons.spriteatlas#ring");
  EXPECT_EQ(ring->Name, "ring");
  EXPECT_EQ(ring->Uv(), (Rect{0.5f, 0, 0.5f, 1}));
  const Picture& pixels = ring->Texture->Pixels();
  EXPECT_EQ(pixels.At(2, 16), Color::Red);
  EXPECT_EQ(pixels.At(16, 16).a, 0);
  EXPECT_EQ(pixels.At(1, 1).a, 0);
  EXPECT_FALSE(Assets::Load<Sprite>("Icons.spriteatlas#other"));
}

TEST_F(RenderAssets, BrokenContentIsOneLineAndStillLoads) {
  const std::string png = Picture(64, 64, Color::Red).EncodePng();
  const std::map<std::string, std::string, std::less<>> files = {
      {"Words.png", "no picture"},
      {"Cut.png", png.substr(0, png.size() / 2)},
      {"Empty.jpg", ""},
      {"Words.ttf", "no font"},
      {"Huge.png.asset", "{Class: Texture, Width: 100000}"},
      {"Flat.asset", "{Class: Sprite, PixelsPerUnit: 0}"},
      {"Torn.asset", "{Class: Mesh, Positions: [[0, 0, 0]], Indices: [0, 0, 7]}"}};
  Sandbox::AddContent(files);
  for (const auto& [address, bytes] : files) {
    EXPECT_TRUE(Assets::Load<Asset>(address)) << address;
    EXPECT_TRUE(Assets::Load<Asset>(address)) << address;
    EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr(address.substr(0, address.find('.')))));
  }
}

TEST_F(RenderAssets, ShapesAreClosedAndFaceOutwards) {
  const std::pair<MeshShape, float> volumes[] = {{MeshShape::Box, 1},
                                                 {MeshShape::Sphere, Pi / 6},
                                                 {MeshShape::Cylinder, Pi / 2},
                                                 {MeshShape::Capsule, Pi * 5 / 12}};
  for (const auto& [shape, expected] : volumes) {
    const Mesh& mesh = *Mesh::Of(shape);
    float volume = 0;
    for (size_t i = 0; i < mesh.Indices.size(); i += 3) {
      const auto corner = [&](int k) { return mesh.Positions[mesh.Indices[i + k]]; };
      const Vector3 front = Cross(corner(1) - corner(0), corner(2) - corner(0));
      ASSERT_GT(Dot(front, mesh.Normals[mesh.Indices[i]]), 0) << mesh.Name;
      volume += Dot(front, corner(0)) / 6;
    }
    EXPECT_NEAR(volume, expected, expected * 0.04f) << mesh.Name;
  }
}

TEST_F(RenderAssets, OwnMaterialsAreCopiedOnceAndEndWithTheirRenderer) {
  Sandbox::AddContent({{"Steel.asset", "{Class: Material, Values: {_Color: red, _Silder: 2}}"}});
  Add("- {Name: A, Active: false, Components: [MeshRenderer: {Materials: [Steel.asset, Steel.asset]}]}");
  const Ref<Material> shared = Assets::Load<Material>("Steel.asset"), own = Get<Renderer>("A").OwnMaterial();

  EXPECT_THAT(Get<Renderer>("A").SharedMaterials, ElementsAre(own, shared));
  EXPECT_EQ(Get<Renderer>("A").OwnMaterials().front(), own);
  EXPECT_EQ(own->Name, "Steel (Instance)");
  own->SetMainColor(Color::Green * 3);
  EXPECT_EQ(shared->MainColor(), Color::Red);
  EXPECT_EQ(own->MainColor().g, 3);
  EXPECT_EQ(own->GetFloat("_Silder"), 2);

  const Ref<Renderer> twin = Instantiate(Ref(&Get<Renderer>("A")));
  twin->Owner().SetActive(true);
  Get("A").Owner().Destroy();
  Step();
  EXPECT_EQ(twin->SharedMaterial()->MainColor().g, 3);
  EXPECT_FALSE(own);
  EXPECT_TRUE(shared);
}

TEST_F(RenderAssets, MaterialsKnowWhichValuesTheyHave) {
  const Ref<Material> material = Material::Create(Shader::Find("Lit"));
  EXPECT_TRUE(material->HasProperty("_OutlineWidth"));
  EXPECT_FALSE(material->HasProperty("_int"));
  EXPECT_EQ(material->GetFloat("_int"), 0);
  material->SetFloat("_Gloss", NAN);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("_int"), HasSubstr("_Gloss")));
  EXPECT_EQ(material->GetFloat("_Gloss"), 0.3f);
  EXPECT_FALSE(Shader::Find("../Nowhere"));
}

TEST_F(RenderAssets, TemporaryTexturesAreUsedAgainAndEndWhenTheyRest) {
  const auto first = RenderTexture::GetTemporary(8, 8), second = RenderTexture::GetTemporary(8, 8);
  EXPECT_NE(first, second);
  RenderTexture::ReleaseTemporary(first);
  EXPECT_NE(RenderTexture::GetTemporary(8, 8, TargetFormat::Hdr), first);
  EXPECT_EQ(RenderTexture::GetTemporary(8, 8), first);
  RenderTexture::ReleaseTemporary(first);
  Advance(1);
  EXPECT_FALSE(first);
  EXPECT_TRUE(second);
}

TEST_F(RenderAssets, OnlyTemporaryTexturesThatEachFrameUsesStay) {
  const auto use = [](int width) {
    const Ref<RenderTexture> texture = RenderTexture::GetTemporary(width, 8);
    RenderTexture::ReleaseTemporary(texture);
    return texture;
  };
  const Ref<RenderTexture> steady = use(100);
  std::vector<Ref<RenderTexture>> passing;
  for (int width = 1; width <= 20; ++width) {
    passing.push_back(use(width));
    EXPECT_EQ(use(100), steady);
    Step();
  }
  EXPECT_LE(std::erase_if(passing, [](const auto& texture) { return !!texture; }), 2);
}

TEST_F(RenderAssets, FontsMeasureChineseAndOutlinesGrowAllRound) {
  Font& font = *Font::Default();
  EXPECT_NEAR(font.Advance(U'机', 40), 40, 1);
  EXPECT_LT(font.Advance(U'i', 40), font.Advance(U'W', 40) / 2);
  EXPECT_FALSE(font.GetGlyph(U' ', {40}).Page);

  const Rect plain = font.GetGlyph(U'机', {40}).Area, outlined = font.GetGlyph(U'机', {.Size = 40, .Outline = 3}).Area;
  EXPECT_NEAR(outlined.Width, plain.Width + 6, 1);
  EXPECT_LT(Distance(outlined.Center(), plain.Center()), 1);
}

TEST_F(RenderAssets, GlyphsThatPileUpAreDroppedBetweenFrames) {
  const int generation = Font::Generation();
  const Glyph first = Font::Default()->GetGlyph(U'机', {512});
  for (char32_t character = U'一'; character < U'一' + 60; ++character) Font::Default()->GetGlyph(character, {512});
  EXPECT_TRUE(first.Page);
  Step();
  EXPECT_NE(Font::Generation(), generation);
  EXPECT_FALSE(first.Page);
  EXPECT_TRUE(Font::Default()->GetGlyph(U'机', {512}).Page);
}
