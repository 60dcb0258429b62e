/*
 * Checks the helpers for geometry, random values, text conversion and screen captures, each by
 * results worked out by hand. Where chance is involved, a test either replaces the random source
 * or draws so often that the outcome is practically certain.
 */
#include "framework/ashgrove/utility/Utilities.h"

#include "engine/base/system/Files.h"
#include "engine/lua/Lua.h"
#include "engine/render/Graphics.h"
#include "engine/render/cameras/Camera.h"
#include "framework/ashgrove/utility/CaptureUtilities.h"
#include "framework/ashgrove/utility/TypeUtilities.h"
#include "framework/ashgrove/utility/VectorUtilities.h"
#include "framework/ashgrove/utility/WeightedRandom.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace Ashgrove;
using namespace Ashgrove::Utility;

using KitUtilitiesTest = EngineTest;

TEST_F(KitUtilitiesTest, PolygonsHaveACentroidAndAnAreaInEitherOrientation) {
  std::vector<Vector3> corners{{1, 5, 0}, {4, 0, 0}, {1, 0, 6}};
  // The second turn runs the corners the other way round. Height is dropped: x is (1 + 4 + 1) / 3
  // = 2 and z is 6 / 3 = 2, and the area is 3 * 6 / 2 = 9, with no minus sign in either order.
  for (int turn = 0; turn < 2; ++turn, std::ranges::reverse(corners)) {
    EXPECT_THAT(VectorUtilities::GetGravityPoint(corners), IsNear({2, 0, 2}));
    EXPECT_FLOAT_EQ(VectorUtilities::CalcSpace(corners), 9);
  }
  EXPECT_TRUE(std::isnan(VectorUtilities::GetGravityPoint({}).x));
  // A script gets the area as a second result, here 2 * 3 / 2 = 3.
  const Args results = Lua::Run("return Types.VectorUtilities.GetGravityPoint({{0,0,0}, {2,0,0}, {0,0,3}})", "area");
  EXPECT_EQ(results.at(1).ToString(), "3");
}

TEST_F(KitUtilitiesTest, PointsOnLinesArcsAndCircles) {
  using namespace VectorUtilities;
  EXPECT_THAT(ProjectPointLine({1, 7, 0}, {}, {4, 0, 0}), IsNear({1, 0, 0}));
  // The foot of the perpendicular would be at x 9, so the result stops at the end of the segment.
  EXPECT_THAT(ProjectPointLine({9, 7, 0}, {}, {4, 0, 0}), IsNear({4, 0, 0}));
  EXPECT_THAT(ProjectPointLine({9, 7, 0}, Vector3::One, Vector3::One), IsNear(Vector3::One));
  // Past the end the straight part stays at {4, 1} while the arc falls on: 4 * 1 * (1.5 - 2.25) =
  // -3, and 1 - 3 = -2.
  EXPECT_EQ(GetParabolaPoint(Vector2{0, 0}, Vector2{4, 1}, 1, 1.5f), (Vector2{4, -2}));

  Random::Replace([] { return 0.25; });
  // The point lies on the rim, 2 from the centre, in the plane at right angles to the given
  // direction.
  EXPECT_THAT(GetRandomPointInCirle(Vector3::One, 2, Direction::ZReverse), IsNear({1, 3, 1}));
  EXPECT_THAT(GetRandomPointInCirle(Vector3::One, 2, Direction::XPositive), IsNear({1, 3, 1}));
  EXPECT_THAT(GetRandomPointInCirle(Vector3::One, 2, Direction::YPositive), IsNear({1, 1, 3}));
}

TEST_F(KitUtilitiesTest, RandomTextsUseTheirWholePool) {
  using namespace Utilities;
  const auto distinct = [](const std::string& text) { return std::set(text.begin(), text.end()).size(); };
  EXPECT_EQ(distinct(GetRandomString(2000, true, false, false, false, "")), 10u);
  EXPECT_EQ(distinct(GetRandomString(9000, true, true, true, true, "")), 94u);
  // The length counts characters, not bytes: this one takes several bytes in UTF-8.
  EXPECT_EQ(GetRandomString(2, false, false, false, false, "机"), "机机");
  EXPECT_THROW(GetRandomString(1, false, false, false, false, ""), std::invalid_argument);
  EXPECT_THAT(GetTickWithRandString(false, 4), testing::MatchesRegex("-?[0-9]{1,10}#0x[0-9A-F]{4}"));
  EXPECT_EQ(GetRandomNumber(INT32_MAX, INT32_MAX), INT32_MAX);
}

TEST_F(KitUtilitiesTest, WeightsGiveTheChances) {
  Common::WeightedRandom<char> picker;
  // Remove has to take out both entries of 'x', and a weight of 0 is never drawn. That leaves 1
  // and 3 of 4, so 'a' is expected in 4000 / 4 = 1000 draws.
  picker.Add(0, 'n').Add(5, 'x').Add(1, 'a').Add(3, 'b').Add(5, 'x').Remove('x');
  std::map<char, int> drawn;
  for (int i = 0; i < 4000; ++i) ++drawn[picker.GetResult()];
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_NEAR(drawn['a'], 1000, 100);
  EXPECT_THROW(Common::WeightedRandom<int>().GetResult(), std::out_of_range);
}

TEST_F(KitUtilitiesTest, OnlyAnAbsentTextCountsAsZero) {
  EXPECT_EQ(TypeUtilities::ToInt(std::nullopt), 0);
  EXPECT_THROW(TypeUtilities::ToInt(""), FormatError);
  EXPECT_EQ(TypeUtilities::ToEnum<Direction>("YReverse"), Direction::YReverse);
  EXPECT_THROW(TypeUtilities::ToEnum<Direction>("yreverse"), std::invalid_argument);
}

TEST_F(KitUtilitiesTest, CapturesShowTheCamerasViewAndStayInTheUsersFolder) {
  ASSERT_TRUE(Graphics::DrawOffScreen());
  const Ref<Camera> camera = SceneObject::Create("Camera")->AddComponent<Camera>();
  camera->Background = {1, 0, 0};
  const Ref<Texture> texture = CaptureUtilities::CaptureScreen(camera, 8, 4);
  EXPECT_EQ(texture->Size(), (Vector2{8, 4}));
  EXPECT_EQ(texture->Pixels().At(3, 3).r, 1);
  // The capture must not leave the camera drawing into its texture.
  EXPECT_FALSE(camera->Target);
  texture->Destroy();

  const std::filesystem::path file = Application::Settings().PersistentDataPath / "shots/a.png";
  CaptureUtilities::CaptureScreenAndSave(file, camera);
  EXPECT_EQ(Picture::Decode(Files::Read(file)).Width(), Application::Settings().ScreenWidth);
  // Both paths lead out of the persistent data folder, whichever overload is called.
  EXPECT_THROW(CaptureUtilities::CaptureScreenAndSave("../a.png", camera), FileError);
  EXPECT_THROW(CaptureUtilities::CaptureScreenAndSave("/a.png", 1), FileError);
}
