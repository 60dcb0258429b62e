/*
 * Follows instances of one template through a pool: preloading, going out, being parked again,
 * recycling, trimming and removal. Register puts the template into the pool that the fixture
 * creates, and Counts then sums up how many instances are out and how many parked. Game time is
 * advanced by hand, since preloading, trimming and the return of finished particles run on it. The
 * remaining tests cover name clashes, scene loads and templates from bundles.
 */
#include "KitTest.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/lua/Lua.h"
#include "engine/scene/Instantiate.h"
#include "framework/ashgrove/bundles/AssetBundleManager.h"
#include "framework/ashgrove/interactive/ParticlePlayer.h"
#include "framework/ashgrove/pool/PrefabPoolManager.h"

using namespace engine;
using namespace Ashgrove::Common;
using Ashgrove::Interactive::ParticlePlayer;
using testing::ElementsAre;
using testing::ThrowsMessage;

namespace {

class PrefabPoolTest : public KitTest {
 protected:
  // Has to come before Spawn and Counts, as it fills List and the pool's entry for Crate.
  void Register(int count, float interval = 0, bool fifo = false, int trimAfter = 0,
                const std::string& yaml = "Tag: X") {
    Sandbox::AddContent({{"Crate.prefab", yaml}});
    PrefabPoolHelper::AddToPool(Assets::Load<SceneObject>("Crate.prefab"), "Main", count, interval, fifo, trimAfter, 1);
    List = Pool->DicPoolList.At("Crate");
  }

  std::vector<Ref<SceneObject>> Spawn(int count) {
    std::vector<Ref<SceneObject>> spawned;
    for (int i = 0; i < count; ++i) spawned.push_back(Pool->Spawn("Crate"));
    return spawned;
  }

  std::string Counts() const {
    return Format("{0} out, {1} parked", List->ListActive().size(), List->ListDeactive().size());
  }

  // Created with true, which lets the pool survive the scene load in one of the tests.
  Ref<PrefabPool> Pool = PrefabPoolManager::I()->CreatePrefabPool("Main", true);
  Ref<PrefabList> List;
};

TEST_F(PrefabPoolTest, PreloadsOverTimeAndKeepsOneInReserve) {
  Register(10, 0.1f);
  EXPECT_EQ(Counts(), "0 out, 1 parked");
  // One instance was there at once, and the other nine follow at intervals of 0.1 seconds.
  Advance(1.1f);
  const PrefabList::Instances preloaded = List->ListDeactive();
  EXPECT_EQ(Spawn(10), preloaded);
  // Taking the last parked instance makes a new one, so one is always left over here.
  EXPECT_EQ(Counts(), "10 out, 1 parked");
}

TEST_F(PrefabPoolTest, APoolThatWouldPreloadItselfIsRefused) {
  const auto preloading = [](const char* pool, const char* file) {
    return Format("Components: [PrefabPool: {{poolName: {0}, preloadPrefabs: [[{1}, 2]]}}]", pool, file);
  };
  // Hens would preload Egg, whose own pool preloads Hen, and so on without end. The refusal breaks
  // that circle.
  Sandbox::AddContent(
      {{"Hen.prefab", preloading("Hens", "Egg.prefab")}, {"Egg.prefab", preloading("Eggs", "Hen.prefab")}});
  Instantiate(Assets::Load<SceneObject>("Hen.prefab"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("The pool Hens cannot hold Egg, which would make that pool again"));
}

TEST_F(PrefabPoolTest, PlacesAnInstanceAndParksItAgain) {
  Register(2);
  Pool->OnSpawn.Add([&](Ref<SceneObject> crate) { Heard.push_back("out " + crate->Path()); });
  Pool->OnDespawn.Add([&](Ref<SceneObject> crate) { Heard.push_back("in " + crate->Path()); });
  const Ref<Transform> shelf = Make<Transform>("{Position: [10, 0, 0], Scale: [2, 2, 2]}");
  const Ref<SceneObject> crate = Pool->Spawn("Crate", {1, 0, 0}, Vector3{0, 90, 0}, Vector3::One, shelf);
  // The shelf doubles the local offset of 1, and the turn by 90 degrees points forward along x,
  // where it is doubled too: 10 + 2 + 2 = 14.
  EXPECT_THAT(crate->GetTransform().TransformPoint(Vector3::Forward), IsNear({14, 0, 0}));
  EXPECT_TRUE(crate->ActiveSelf());

  Pool->Despawn(crate);
  // The second Despawn warns but still raises OnDespawn, whereas an object foreign to the pool
  // only brings a warning.
  Pool->Despawn(crate);
  Pool->Despawn(shelf->Owner());
  EXPECT_FALSE(crate->ActiveSelf());
  const std::string parked = "in Pool-Main-Prefabs/Prefab-Crate-List/Crate";
  EXPECT_THAT(Heard, ElementsAre("out Made1/Crate", parked, parked));
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("Crate not find in poolList or it has already been deactived",
                                                 "Made1 not find in MemoryPoolBase"));
}

TEST_F(PrefabPoolTest, AFifoListKeepsRecyclingItsOldest) {
  Register(3, 0, true);
  const auto spawned = Spawn(4);
  // One of the three stays parked, so the third spawn takes back spawned[0], and so does the
  // fourth. Each reuse brings a warning.
  EXPECT_THAT(spawned, ElementsAre(spawned[0], testing::Ne(spawned[0]), spawned[0], spawned[0]));
  EXPECT_EQ(Counts(), "2 out, 1 parked");
  EXPECT_EQ(Logged.TakeWarnings(),
            std::vector<std::string>(2, "Crate not find in poolList or it has already been actived"));

  spawned[0]->DestroyNow();
  spawned[1]->DestroyNow();
  EXPECT_FALSE(Pool->Spawn("Crate"));
}

TEST_F(PrefabPoolTest, TrimsTheParkedAfterTheLastSpawn) {
  Register(2, 0, false, 5);
  auto spawned = Spawn(5);
  Advance(4);
  spawned.push_back(Pool->Spawn("Crate"));
  for (const Ref<SceneObject>& crate : spawned) Pool->Despawn(crate);
  // The clock starts at the last spawn, so 4.5 seconds is still short of 5. The seven are the six
  // returned and the one in reserve. Two are gone by 6.5 seconds, and trimming ends at the
  // registered count of 2.
  Advance(4.5f);
  EXPECT_EQ(Counts(), "0 out, 7 parked");
  Advance(2);
  EXPECT_EQ(Counts(), "0 out, 5 parked");
  EXPECT_FALSE(spawned.back());
  Advance(10);
  EXPECT_EQ(Counts(), "0 out, 2 parked");
  EXPECT_EQ(Pool->InvertedIndex.size(), 2u);
}

TEST_F(PrefabPoolTest, RemovingATemplateLeavesNothingOfItEvenWhileItPreloads) {
  Register(50, 0.1f);
  Spawn(3)[1]->DestroyNow();
  Pool->RemoveObjectList("Crate");
  // Long enough for some twenty more preloads, had they gone on.
  Advance(2);
  EXPECT_EQ(List->PrefabListRoot()->ChildCount(), 0);
  EXPECT_TRUE(Pool->InvertedIndex.empty());
  // The short form warns and returns empty, while the form with a placement throws.
  EXPECT_FALSE(Pool->Spawn<Transform>("Crate"));
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("PoolItem Crate have not registed!"));
  EXPECT_THAT([&] { Pool->Spawn<Transform>("Crate", {}, Quaternion::Identity, Vector3::One, nullptr); },
              ThrowsMessage<std::runtime_error>("Error spawn Crate from pool Main."));
}

TEST_F(PrefabPoolTest, AKeptPoolSurvivesALoadAndPassesOverDestroyedInstances) {
  Register(3);
  List->ListDeactive().front()->DestroyNow();
  Sandbox::AddContent({{"Empty.scene", "Objects: []"}});
  Await(Scenes::Load("Empty")->Done);
  Lua::Run(R"(Types.PrefabPoolManager.I:GetPrefabPool("Main"):Spawn("Crate"))", "pool");
  // Three, less the destroyed one that Spawn passes over, less the one now out.
  EXPECT_EQ(Counts(), "1 out, 1 parked");
}

TEST_F(PrefabPoolTest, ARefusedPoolTakesTheNameWithItWhenItGoes) {
  const Ref<PrefabPool> second = PrefabPoolManager::I()->CreatePrefabPool("Main", false);
  EXPECT_EQ(PrefabPoolManager::I()->GetPrefabPool("Main"), Pool);
  // The refused pool unregisters the name they share, so Pool can no longer be found by it
  // although it lives on.
  second->DestroyNow();
  EXPECT_FALSE(PrefabPoolManager::I()->GetPrefabPool("Main"));
  EXPECT_THAT(Logged.TakeErrors(),
              ElementsAre("A pool_base named Main has already been registed", "No PrefabPool named Main registed"));
}

TEST_F(PrefabPoolTest, OnlyTemplatesAreTakenFromABundle) {
  Application::Settings().StreamingAssetsPath = App.UserFolder();
  WriteBundle(*AssetSource::InMemory({{"props/Crate.prefab", "Tag: X"}}), App.UserFolder() / "Packages/props");
  WriteBundle(*AssetSource::InMemory({{"Note.txt", "no template"}}), App.UserFolder() / "Packages/notes");
  for (const char* bundle : {"notes", "props"}) Ashgrove::Data::AssetBundleManager::I()->Load(bundle);
  // The notes bundle has no such template and adds nothing, without a warning. The second props
  // finds the name taken.
  for (const char* bundle : {"notes", "props", "props"})
    Pool->AddObjectListFromBundle(bundle, "Crate", 1, 0, false, 0, 0);
  EXPECT_THAT(Pool->DicPoolList.Keys(), ElementsAre("Crate"));
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("PoolObject name = Crate has already registed"));
}

std::string Sparks(bool loop) {
  // Doubled braces come out of Format as single ones. PlayOnEnable is off, so the start is left to
  // the ParticlePlayer.
  return Format(R"(
Components: [ParticlePlayer: {{playOnSpawn: true}}]
Children: [{{Components: [ParticleSystem: {{Loop: {0}, Duration: 1, StartLifetime: 0.5, PlayOnEnable: false}}]}}])",
                loop ? "true" : "false");
}

TEST_F(PrefabPoolTest, FinishedParticlesGoBackToTheirPoolOrAreDestroyed) {
  Register(2, 0, false, 0, Sparks(false));
  const Ref<ParticlePlayer> pooled = Pool->Spawn<ParticlePlayer>("Crate");
  const Ref<SceneObject> alone = Make(Sparks(false)), looping = Make(Sparks(true));
  // Emission ends after 1 second, but the last particles live 0.5 longer, so at 1.2 the effect
  // still counts as playing. At 2.2 it is over, except for the looping one.
  Advance(1.2f);
  EXPECT_TRUE(pooled->GetComponentInChildren<ParticleSystem>()->IsPlaying());
  EXPECT_TRUE(alone);
  Advance(1);
  EXPECT_EQ(Counts(), "0 out, 2 parked");
  EXPECT_FALSE(alone);
  EXPECT_TRUE(looping);
}

}  // namespace
