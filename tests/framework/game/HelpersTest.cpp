#include "engine/lua/Lua.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/extensions/Containers.h"
#include "framework/game/extensions/Hierarchy.h"
#include "framework/game/extensions/Numbers.h"
#include "framework/game/extensions/Tags.h"
#include "framework/game/extensions/Transforms.h"
#include "framework/game/values/Cells.h"
#include "framework/game/values/Chance.h"
#include "framework/game/values/Geometry.h"
#include "framework/game/values/TypeLookups.h"
#include "support/EngineTest.h"

using namespace engine;
using namespace ExtensionMethods;
using namespace GameHelper;
using testing::ElementsAre;
using testing::IsEmpty;

using GameHelpersTest = EngineTest;

TEST_F(GameHelpersTest, CellsSkipWhatIsNoNumber) {
  EXPECT_THAT(Text1Split("1|x|3"), ElementsAre(1, 3));
  EXPECT_THAT(Text1SplitF(""), IsEmpty());
  EXPECT_THAT(Text2Split("a|1;2"), ElementsAre(IsEmpty(), ElementsAre(1, 2)));
  EXPECT_THAT(Text3Split("1,2;3|4"),
              ElementsAre(ElementsAre(ElementsAre(1, 2), ElementsAre(3)), ElementsAre(ElementsAre(4))));
}

TEST_F(GameHelpersTest, ReadsChineseWords) {
  const std::pair<const char*, int> numerals[] = {{"九", 9},      {"十", 10},   {"十五", 15}, {"五十", 50},
                                                  {"九十九", 99}, {"一百", -1}, {"", -1}};
  for (const auto& [text, number] : numerals) EXPECT_EQ(CNToNumber(text), number) << text;
  EXPECT_EQ(GetItemQuality("橙"), Internet::Data::QUALITY::ORANGE);
  EXPECT_THROW(GetItemQuality("黑"), std::runtime_error);
  EXPECT_THAT(RegexMatch("加【甲】和【乙丙】", "(?<=【)[^】]+"), ElementsAre("甲", "乙丙"));
}

TEST_F(GameHelpersTest, ComputesRoundingsRootsAndArcs) {
  const std::pair<float, int> roundings[] = {{0.5f, 1}, {-2.5f, -3}, {1.49f, 1}, {0.49999997f, 1}};
  for (const auto& [value, rounded] : roundings) EXPECT_EQ(FloorHalfToInt(value), rounded) << value;
  EXPECT_THAT(CalQuadraticEquation(1, -2, 1), ElementsAre(1));
  EXPECT_THAT(CalQuadraticEquation(1, 0, -4), ElementsAre(2, -2));
  EXPECT_THAT(CalQuadraticEquation(1, 0, 4), IsEmpty());
  EXPECT_THAT(Parabola({}, {4, 0, 0}, 2, 0.5f), IsNear({2, 2, 0}));
  EXPECT_THAT(Parabola({}, {4, 0, 0}, 2, 1.5f), IsNear({4, -6, 0}));
  EXPECT_THAT(GetV3FromV2(RotateByPos({2, 1}, {1, 1}, Pi / 2)), IsNear({1, 0, 2}));
  EXPECT_TRUE(IsVaild({INFINITY, 0, INFINITY}) && !IsVaild({INFINITY, -INFINITY, INFINITY}));
}

TEST_F(GameHelpersTest, AWeightedPickGoesByTheRunningTotal) {
  const std::pair<double, char> draws[] = {{0, 'a'}, {0.2, 'b'}, {0.3, 'c'}, {1, 'c'}};
  for (const auto& [fraction, key] : draws) {
    Random::Replace([fraction] { return fraction; });
    EXPECT_EQ(MapWeightSelectOne<char>({{'a', 0}, {'b', 1}, {'c', 3}}), key) << fraction;
  }
  EXPECT_THROW(MapWeightSelectOne<int>({}), std::runtime_error);
}

TEST_F(GameHelpersTest, LooksIntoDescriptions) {
  EXPECT_EQ(GetEnumIdx<EquipQuality>(EnumLength<EquipQuality>() - 1), EquipQuality::Red);
  EXPECT_THROW(GetEnumPos<EquipQuality>(7), std::runtime_error);
  EXPECT_THAT(GetChildTypes(TypeOf<GameEventBase>()), ElementsAre(&TypeOf<GameEvent>()));
  const GameEvent& event = DetectColliderChange();
  EXPECT_THAT(GetFieldInfo<std::string>(event), ElementsAre(GetFieldInfo(event, "_DetectorName")));
  EXPECT_FALSE(GetPropertyInfo(event, "_DetectorName"));
}

TEST_F(GameHelpersTest, WorksOnMaps) {
  Dictionary<int, int> map{{1, 5}, {4, 6}};
  AddOrAddValue(map, 2, 6);
  RemoveOrMinusValue(map, 3, 1);
  EXPECT_EQ(NewId(map), 3);
  EXPECT_EQ(Index(map, 2), 2);
  EXPECT_THROW(Index(map, 3), std::out_of_range);
  EXPECT_THROW(Index(map, 4), std::runtime_error);
  EXPECT_THAT(Converse(map), IsEmpty());
  EXPECT_EQ(Logged.TakeErrors().size(), 1);
  RemoveOrMinusValue(map, 2, 6);
  EXPECT_EQ(Converse(map).At(0), 2);
}

TEST_F(GameHelpersTest, TagsAndKindsMapOntoEachOther) {
  for (const Enumerator& kind : TypeOf<ObjectType>().Enumerators) {
    EXPECT_EQ(GetTagType(kind.Name == "Bullet" ? "Bullets" : kind.Name), ObjectType{kind.Number});
  }
  EXPECT_EQ(GetTagType("Bullet"), ObjectType::Undefined);
  EXPECT_EQ(GetTagType(ObjectType::Trap), "Trap");
  EXPECT_EQ(GetTagType(ObjectType::Flame), "Undefined");
}

TEST_F(GameHelpersTest, TurnsAndBoundsATransform) {
  Transform& turret = SceneObject::Create("Turret")->GetTransform();
  Transform& target = SceneObject::Create("Target")->GetTransform();
  turret.SetEulerAngles({30, 20, 0});
  target.SetPosition({-5, 9, 0});
  LookAtXZ(turret, target);
  EXPECT_THAT(turret.EulerAngles(), IsNear({30, 270, 0}, 0.01f));
  EXPECT_TRUE(CheckInBound(target, {0, 0, 0}, {1, 1, 1}));
  ResetRange(target, {-1, -1, -1}, {1, 1, 1});
  EXPECT_THAT(target.Position(), IsNear({-1, 1, 0}));
}

TEST_F(GameHelpersTest, WalksAndShowsChildren) {
  const auto under = [](Ref<SceneObject> parent) { return SceneObject::Create("Cell", parent->GetTransform()); };
  const Ref<SceneObject> page = SceneObject::Create("Page"), list = under(page), a = under(list), b = under(list),
                         icon = under(b);
  EXPECT_THAT(ShowChildrenCount(list, 3), IsEmpty());
  EXPECT_THAT(GetAllChildren(list, false, false), ElementsAre(a, b, icon));
  EXPECT_THAT(ShowChildrenCount(list, 1), ElementsAre(a));
  EXPECT_THAT(GetAllParentsAndChildren(list, true), ElementsAre(page, list, a));
  EXPECT_THAT(GetAllChildren(list, false, true), ElementsAre(a, b, icon));

  Lua::Globals().Set("list", list);
  Lua::Run(R"(
    list.Transform:CloneChild0(function(cell) assert(cell.ActiveSelf and cell.Transform:GetParentIdx() == 0) end)
    ids = {1, 5000000000}
    assert(Types.GameHelper.ConvertToList_long(nil, "ids")[2] == 5000000000))",
           "list");
  Step();
  EXPECT_TRUE(!a->ActiveSelf() && !b);
}
