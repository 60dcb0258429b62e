#include "tools/levelgen/LevelGenerator.h"

#include "engine/assets/Assets.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "support/EngineTest.h"
#include "tools/levelgen/RandomService.h"
#include "tools/levelgen/Sandboxes.h"

using namespace Morrowgate::LevelGen;
using engine::Ref, engine::SceneObject;
using testing::Contains, testing::ElementsAre, testing::HasSubstr;

namespace {

class LevelGeneration : public GameTest {
 protected:
  static Ref<LevelGenerator> Grow(int seed, const std::function<void(LevelGenerator&)>& change = nullptr) {
    const auto level = Instantiate(engine::Assets::Load<LevelGenerator>("LevelGen/Generator.prefab"));
    level->Seed = seed;
    if (change) change(*level);
    Step(2);
    return level;
  }
  static Section& Piece(const std::string& name) {
    return *engine::Assets::Load<Section>("LevelGen/" + name + ".prefab");
  }
  template <class T>
  static std::vector<Ref<T>> All(Ref<LevelGenerator> level) {
    return level->GetComponentsInChildren<T>();
  }
};

}  // namespace

TEST_F(LevelGeneration, EveryLevelKeepsItsLimitsAndIsClosed) {
  for (int seed = 1; seed <= 12; ++seed) {
    SCOPED_TRACE(seed);
    const Ref<LevelGenerator> level = Grow(seed);
    EXPECT_LE(level->CreatedTags.size(), 30u);
    EXPECT_LE(std::ranges::count(level->CreatedTags, "vault"), 2);
    const auto sections = All<Section>(level);
    for (const Ref<Section>& section : sections) {
      EXPECT_LE(section->order, 7);
      const auto hangsOnIt = [&](const Ref<Section>& other) {
        return std::ranges::count(other->LastSections, section);
      };
      const auto next = std::ranges::count_if(sections, hangsOnIt);
      EXPECT_EQ(next + std::ssize(section->DeadEnds), section->ExitsCount);
      EXPECT_TRUE(next > 0 || section->SectionType == SectionType::Room);
      engine::Bounds floor = section->Bounds->Colliders()[0]->WorldBounds();
      floor.Size = floor.Size * 0.99f;
      for (const Ref<Section>& other : sections)
        EXPECT_EQ(floor.Intersects(other->Bounds->Colliders()[0]->WorldBounds()), other == section);
    }
    for (const Ref<Door>& door : All<Door>(level)) EXPECT_FALSE(door->Tag1s == door->Tag2s);
    level->DeactivateBounds();
  }
}

TEST_F(LevelGeneration, TheLoggedSeedGivesTheLevelAgain) {
  const Ref<LevelGenerator> first = Grow(0);
  EXPECT_THAT(Logged.TakeInfos(), Contains("MapGenSeed:" + engine::ToString(first->Seed)));
  EXPECT_NE(Grow(0)->CreatedIdxs, first->CreatedIdxs);
  const Ref<LevelGenerator> again = Grow(first->Seed);
  EXPECT_EQ(again->CreatedIdxs, first->CreatedIdxs);
  EXPECT_EQ(again->CreatedTags, first->CreatedTags);
}

TEST_F(LevelGeneration, CorridorsThatLeadNowhereAreTakenBackToTheirRoom) {
  Piece("Corridor").CreatesTags = {"corridor"};
  const Ref<LevelGenerator> level = Grow(1, [](LevelGenerator& generator) {
    generator.Sections = {Piece("Start"), Piece("Corridor")};
    generator.MaxAllowedOrder = 3;
  });
  EXPECT_THAT(level->CreatedIdxs, ElementsAre(0, 1, 2, 0, 3, 4, 0, 5, 6));
  ASSERT_EQ(All<Section>(level).size(), 1u);
  EXPECT_EQ(All<Section>(level)[0]->Owner().Name(), "Start_0");
  EXPECT_THAT(All<Section>(level)[0]->BranchIdx, ElementsAre(0, 3, 6));
  EXPECT_EQ(All<DeadEnd>(level).size(), 3u);
  EXPECT_TRUE(All<Door>(level).empty());
}

TEST_F(LevelGeneration, ARuleForcesItsTagOnceHalfOfTheLevelStands) {
  Piece("Start").CreatesTags = {"room", "vault"};
  Piece("Room").CreatesTags = {};
  Piece("Start").Exits->ExitSpots()[0]->SetLocalPosition({0, 0, 20});
  for (int seed = 1; seed <= 5; ++seed) {
    const Ref<LevelGenerator> level = Grow(seed, [](LevelGenerator& generator) {
      generator.MaxLevelSize = 3;
      generator.SpecialRules = {{"vault", 2, 2}};
    });
    ASSERT_EQ(level->CreatedTags.size(), 3u);
    EXPECT_EQ(level->CreatedTags[2], "vault");
  }
}

TEST_F(LevelGeneration, BadSettingsStopIt) {
  const auto twice = Grow(1, [](LevelGenerator& generator) { generator.SpecialRules = {{"vault"}, {"vault"}}; });
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("Duplicate tag in special rule declaration")));
  EXPECT_TRUE(All<Section>(twice).empty());
  Grow(1, [](LevelGenerator& generator) { generator.InitialSectionTags = {"attic"}; });
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("nothing to pick")));
}

TEST_F(LevelGeneration, KeysAreDrawnByTheirWeights) {
  WeightedSectionList list({{3, "often"}, {1, "seldom"}, {0, "never"}, {9, "removed"}});
  list.RemoveItem("removed");
  engine::Dictionary<std::string, int> drawn;
  for (int i = 0; i < 1000; ++i) ++drawn[list.GetItem().Key];
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_NEAR(drawn["often"], 750, 60);
}

TEST_F(LevelGeneration, TenLevelsStandSideBySide) {
  SceneObject::Create("Row")->AddComponent<TESTLEVELCLONE>()->LevelGenerator =
      Grow(1, [](LevelGenerator& generator) { generator.MaxLevelSize = 4; });
  Advance(4);
  const Ref<SceneObject> last = engine::Scenes::Find("9");
  EXPECT_THAT(last->GetTransform().Position(), IsNear({2880, 0, 0}));
  EXPECT_TRUE(last->GetComponentInChildren<Section>());
}

TEST_F(LevelGeneration, TheScriptSandboxCallsItsFunction) {
  const Ref<LuaTestRunner> runner = SceneObject::Create("Runner")->AddComponent<LuaTestRunner>();
  runner->Call();
  runner->Init();
  runner->Call();
  EXPECT_EQ(runner->table.Get<int>("count"), 9);
}
