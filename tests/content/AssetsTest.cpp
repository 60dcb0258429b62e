#include <fstream>
#include <random>

#include "content/assets/BundleLoader.h"
#include "content/assets/OvarinBundleDescription.h"
#include "content/assets/OvarinLoader.h"
#include "content/assets/OvarinMLAPI.h"
#include "content/assets/OvarinResource.h"
#include "content/assets/OvarinScene.h"
#include "content/assets/OvarinSettings.h"
#include "content/assets/records/HashUtilities.h"
#include "content/assets/records/OvarinExceptions.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"
#include "framework/ashgrove/bundles/AssetBundleManager.h"
#include "framework/ashgrove/bundles/BundleActions.h"
#include "framework/game/resources/Resources.h"
#include "support/EngineTest.h"
#include "tools/pack/BundlePacker.h"

using namespace engine;
using namespace Ovarin;
using Ashgrove::Data::AssetBundleManager;
using Ovarin::Core::BundleLoader;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::SizeIs,
    testing::StartsWith, testing::StrEq, testing::ThrowsMessage;
namespace fs = std::filesystem;

namespace {

std::string Bytes(std::string_view fields) { return Text::Replace(fields, "|", "\a"); }
std::string Hot(const std::string& path) { return "Assets/_Assets_HotFix/" + path; }

using ManifestTest = EngineTest;

TEST_F(ManifestTest, TheFileIsSixFieldsARecord) {
  const std::string bytes = Bytes("g1|Assets/UI/a.png||ui|0|0|g2|场景/S.scene|S||1|1|");
  OvarinManifest manifest;
  manifest.LoadFromBinary(bytes);
  EXPECT_EQ(manifest.GetAssetByGuid("g1")->BundleName, "ui");
  EXPECT_EQ(manifest.GetAsset("场景/S.scene")->GetScenePath(), "场景/S");
  EXPECT_EQ(OvarinMLAPI::EncodeManifest(manifest), bytes);
  EXPECT_THAT(manifest.GetAllAssetsAtDirectory("Assets/UI"), ElementsAre("Assets/UI/a.png"));
  EXPECT_THAT(manifest.GetAllAssetsAtDirectory("Assets"), IsEmpty());
  EXPECT_THAT(manifest.Serialize(), StartsWith("- Address: Assets/UI/a.png\n  Guid: g1\n  Location: BundlePackage\n"));
  EXPECT_FALSE(Await(manifest.GetAssetAsync("assets/ui/a.png")));

  EXPECT_THROW(manifest.LoadFromBinary(Bytes("g|a|||0|x|")), FormatError);
  EXPECT_THROW(Await(manifest.LoadFromFileAsync("/nowhere")), FileError);
  EXPECT_THROW(manifest.LoadFromFile("/dev/zero"), OvarinException);
  ASSERT_EQ(manifest.Assets->AssetList.size(), 2);
  for (const char* guid : {"", "g\a"}) {
    manifest.Assets->AssetList[0]->SetGuid(guid);
    EXPECT_THROW(OvarinMLAPI::EncodeManifest(manifest), OvarinException);
  }
}

TEST_F(ManifestTest, RepeatedAndUnfinishedRecordsAreDropped) {
  const AssetDictionary assets =
      OvarinMLAPI::DecodeManifest(Bytes("1|a|||true|7|2|a|||0|0|1|b|||0|0|2|c|||0|0|3|d|||0|0"));
  EXPECT_THAT(assets.PathIndex.Keys(), ElementsAre("a", "c"));
  EXPECT_FALSE(assets.GetAsset("a")->IsScene);
  EXPECT_EQ(static_cast<int>(assets.GetAsset("a")->Location), 7);
}

TEST_F(ManifestTest, BundleRecordsAreYaml) {
  OvarinBundleDescription written, read;
  written.Add(Share(OvarinBundleInfo("\\ui\\main", "null", "0f", 5'000'000'000)));
  Await(written.SaveToFileAsync(App.UserFolder() / "list"));
  EXPECT_EQ(written.SaveToText(), "- Name: ui/main\n  AssetHash: \"null\"\n  FileHash: 0f\n  Size: 5000000000\n");
  Await(read.ReadFromFileAsync(App.UserFolder() / "list"));
  for (const char* bad : {"- Nome: a", "- Size: x", "Name: a", "- [a]", "- {"})
    EXPECT_ANY_THROW(read.ReadFromText(bad));
  EXPECT_EQ(read.SaveToText(), written.SaveToText());
  read.ReadFromText(OvarinBundleDescription().SaveToText());
  EXPECT_FALSE(read.Get("ui/main"));
}

// Content of its own, packed into the user's folder, which is where the phone reads its bundles.
class BundlesTest : public EngineTest {
 protected:
  BundlesTest() {
    Put("Prefab/Item/Coin.prefab", "Template: " + Hot("Prefab/Base/Drop.prefab"));
    Put("Prefab/Base/Drop.prefab", "{Tag: Packed, Children: [{Template: " + Hot("Prefab/Far/Glow.prefab") + "}]}");
    Put("Prefab/Far/Glow.prefab", "Tag: Glow  # seen in " + Hot("Prefab/Item/Coin.prefab"));
    Put("Notes/Hello.txt.asset", "{Class: TextAsset, Text: hello}");
    Put("Rooms/Cave.scene", "Objects: [{Name: Bat}]");
    Files::Write(Content / "Resources/Ashgrove/Config.json", "{}");
    Pack();
    Application::Settings().Platform = "Android";
  }

  void Put(const std::string& path, const std::string& text) { Files::Write(Content / Hot(path), text); }
  std::vector<std::string> Pack() { return BundlePacker::Pack(Content, Packages); }
  static Ref<SceneObject> Coin() { return GameHelper::LoadResource<SceneObject>(ResourceType::DropItem, "Coin"); }

  const fs::path Content = App.UserFolder() / "demo", Packages = App.UserFolder() / "Packages";
};

TEST_F(BundlesTest, OnlyWhatChangedIsPackedAgain) {
  EXPECT_THAT(Pack(), IsEmpty());
  Put("Notes/Hello.txt.asset", "{Class: TextAsset, Text: hi}");
  EXPECT_THAT(Pack(), ElementsAre("Notes.bundle"));
  Files::Write(Packages / "Rooms.bundle", "damaged");
  fs::remove_all(Content / Hot("Notes"));
  EXPECT_THAT(Pack(), ElementsAre("Rooms.bundle", "Packages", "manifest.ovarin"));
  EXPECT_FALSE(exists(Packages / "Notes.bundle"));

  OvarinSettings::Load();
  const OvarinBundleDescription list(
      Share(Json::Read<OvarinBundleDescription::List>(Files::Read(Packages / "list.json"))));
  EXPECT_EQ(std::ranges::count_if(list, [&](const auto& entry) { return list.Verify(entry->Name()); }), 6);
  Files::Write(Packages / "Rooms.bundle", "abc");
  EXPECT_FALSE(list.Verify("Rooms.bundle"));
  EXPECT_EQ(Await(HashUtilities::GetMD5Async(Packages / "Rooms.bundle")), "900150983cd24fb0d6963f7d28e17f72");
}

TEST_F(BundlesTest, WithAManifestResourcesComeFromTheirBundles) {
  Assets::Mount(AssetSource::InMemory({{Hot("Prefab/Item/Coin.prefab"), "Tag: Loose"}}), Assets::Rank::Loose);
  EXPECT_EQ(Coin()->Tag(), "Loose");
  Await(OvarinLoader::Init());
  EXPECT_EQ(BundleLoader::I()->Owner().Name(), "[Ovarin Singleton]Ovarin.Core.BundleLoader");
  EXPECT_THAT(GameHelper::ResourceAddresses(ResourceType::DropItem), testing::Contains(Hot("Prefab/Item/Coin.prefab")));
  EXPECT_FALSE(BundleLoader::HasBundleLoaded());

  const Ref<SceneObject> coin = Coin();
  EXPECT_EQ(coin->Tag(), "Packed");
  EXPECT_EQ(OvarinResource::Get(Hot("Prefab/Item/Coin.prefab"))->Load<SceneObject>(), coin);
  EXPECT_FALSE(OvarinMLAPI::IsLoaded("Notes.bundle"));
  OvarinMLAPI::UnloadBundleOfAsset(Hot("Prefab/Item/Coin.prefab"), true);
  EXPECT_FALSE(coin);
  EXPECT_TRUE(OvarinMLAPI::IsLoaded("Prefab/Far.bundle"));
  EXPECT_EQ(Coin()->Tag(), "Packed");
}

TEST_F(BundlesTest, HandlesLoadByKind) {
  Await(OvarinLoader::Init());
  const std::string note = Hot("Notes/Hello.txt");
  const OvarinLinker link{OvarinResource::Manifest()->GetAsset(note)->Guid};
  EXPECT_EQ(Await(Await(link.ToAssetAsync())->LoadAsync<TextAsset>())->Text, "hello");
  EXPECT_FALSE(link.ToAsset()->Load<SceneObject>());
  EXPECT_THROW(Await(link.ToAsset()->LoadAsync<SceneObject>()), OvarinException);
  EXPECT_TRUE(OvarinResource::Get("Resources/Ashgrove/Config.json")->Load<TextAsset>());
  EXPECT_THROW(OvarinResource::Get(note)->LoadAsScene(LoadMode::Single), LoadAssetAsSceneException);
  EXPECT_THROW(OvarinResource::Get(Hot("Rooms/Cave.scene"))->Load(), LoadSceneAsAssetException);
  EXPECT_THROW(Await(OvarinResource::GetAsync("nothing")), AssetNotFoundException);
}

TEST_F(BundlesTest, ASceneWaitsForItsCallbackOrShowsByItself) {
  Await(OvarinLoader::Init());
  std::vector<double> progress;
  Ovarin::Scenes::LoadSceneEventArg last;
  const Task<> loading =
      OvarinResource::Get(Hot("Rooms/Cave.scene"))->LoadAsSceneAsync(LoadMode::Single, [&](auto load) {
        progress.push_back(load.Progress());
        last = load;
      });
  ASSERT_TRUE(Sandbox::StepUntil([&] { return progress.size() == 2; }));
  Step(5);
  EXPECT_THAT(progress, ElementsAre(0, 1));
  EXPECT_FALSE(engine::Scenes::Find("Bat"));
  last.ShowScene();
  Await(loading);
  EXPECT_TRUE(engine::Scenes::Find("Bat"));

  Await(Ovarin::Scenes::Scene::I()->LoadAsync("Cave", LoadMode::Additive));
  EXPECT_EQ(engine::Scenes::All().size(), 2);
  EXPECT_ANY_THROW(Await(Ovarin::Scenes::Scene::I()->LoadAsync("Nowhere", LoadMode::Single)));
}

TEST_F(BundlesTest, AFailedBundleStaysEmptyUntilAllAreReleased) {
  Await(OvarinLoader::Init());
  Files::Write(Packages / "Prefab/Item.bundle", "no ZIP");
  EXPECT_FALSE(Coin());
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("no ZIP file"), HasSubstr("could not be opened")));
  Pack();
  OvarinMLAPI::Unload("Prefab/Item.bundle", true);
  EXPECT_THROW(OvarinResource::Get(Hot("Prefab/Item/Coin.prefab"))->Load(), OvarinException);
  OvarinResource::UnloadBundles(true);
  EXPECT_TRUE(Coin());
  for (const char* name : {"", "../Packages/Notes.bundle", "/etc/passwd"})
    EXPECT_THROW(OvarinMLAPI::Load(name), FileError);
}

TEST_F(BundlesTest, OpensThatOverlapGiveOneBundle) {
  Await(OvarinLoader::Init());
  const auto first = OvarinMLAPI::LoadAsync("Prefab/Item.bundle"),
             second = OvarinMLAPI::LoadAsync("Prefab/Item.bundle");
  const auto third = OvarinMLAPI::LoadAsync("Notes.bundle");
  const Shared<AssetBundle> notes = OvarinMLAPI::Load("Notes.bundle");
  EXPECT_EQ(Await(first), Await(second));
  EXPECT_EQ(Await(third), notes);
  EXPECT_TRUE(OvarinMLAPI::IsLoaded("Prefab/Far.bundle"));
  EXPECT_TRUE(Await(OvarinMLAPI::LoadAssetAsync("Notes.bundle", "Hello.txt")));
}

TEST_F(BundlesTest, StartUpNeedsSettingsAndTheAssetManifestOnly) {
  fs::remove(Packages / "Packages");
  Await(OvarinLoader::Init());
  EXPECT_THAT(Logged.TakeInfos(), Contains(StartsWith("Cannot load bundle manifest.")));
  EXPECT_THROW(OvarinMLAPI::Load("Notes.bundle"), OvarinException);
  const fs::path manifest = Packages / "manifest.ovarin";
  for (const int lost : {1, 2}) {
    fs::resize_file(manifest, fs::file_size(manifest) - lost);
    EXPECT_THAT([] { Await(OvarinLoader::Init()); }, ThrowsMessage<FormatError>(HasSubstr("cut off")));
  }
  fs::remove(manifest);
  EXPECT_THROW(Await(OvarinLoader::Init()), FileError);
  EXPECT_THROW(OvarinResource::Get(Hot("Notes/Hello.txt")), AssetNotFoundException);
  Application::Settings().Platform = "PS5";
  EXPECT_THAT([] { OvarinSettings::Load(); },
              ThrowsMessage<SettingsNotFoundException>(StrEq("<b>[Ovarin]</b> Ovarin settings for PS5 not found")));
  EXPECT_EQ(OvarinSettings::Current->platform, OvarinPlatform::Android);
}

TEST_F(BundlesTest, MutatedManifestsFailOrServe) {
  const std::pair<fs::path, std::string> sound[] = {
      {Packages / "manifest.ovarin", Files::Read(Packages / "manifest.ovarin")},
      {Packages / "Packages", Files::Read(Packages / "Packages")}};
  std::mt19937 random(14);
  int refused = 0, served = 0;
  for (int round = 0; round < 300; ++round) {
    const auto& [file, original] = sound[round % 4 == 3];
    std::string bytes = original;
    for (int edits = 1 + random() % 6; edits > 0 && !bytes.empty(); --edits) {
      const size_t at = random() % bytes.size();
      const std::string pieces[] = {"", "\a", "../", std::string(1, '\0'), std::string(1, static_cast<char>(random()))};
      bytes.replace(at, random() % 16 == 0 ? bytes.size() : random() % 2, pieces[random() % std::size(pieces)]);
    }
    std::ofstream(file, std::ios::binary) << bytes;
    try {
      Await(OvarinLoader::Init());
      for (const auto& record : OvarinResource::Manifest()->Assets->AssetList)
        served += !!Assets::Load<Object>(record->Address);
    } catch (const FormatError&) {
      ++refused;
    }
    OvarinResource::UnloadBundles(true);
    std::ofstream(file, std::ios::binary) << original;
  }
  Logged.TakeErrors();
  EXPECT_GT(refused, 10);
  EXPECT_GT(served, 100);
  Await(OvarinLoader::Init());
  EXPECT_EQ(Coin()->Tag(), "Packed");
}

TEST_F(BundlesTest, TheFrameworksManagerOpensABundleAfterItsDependencies) {
  Application::Settings().StreamingAssetsPath = App.UserFolder();
  EXPECT_TRUE(AssetBundleManager::I()->Load("Prefab/Base.bundle"));
  EXPECT_TRUE(AssetBundleManager::I()->IsLoaded("Prefab/Far.bundle"));
}

TEST_F(BundlesTest, TheFrameworksManagerForgetsFailuresAndNeedsNoManifest) {
  Application::Settings().StreamingAssetsPath = App.UserFolder();
  AssetBundleManager::EmulateInEditor = true;
  const Ref<AssetBundleManager> manager = AssetBundleManager::I();
  EXPECT_TRUE(manager->Load("Prefab/Base.bundle"));
  EXPECT_FALSE(manager->IsLoaded("Prefab/Far.bundle"));
  EXPECT_THROW(Await(manager->LoadAsync("Missing")), FileError);
  EXPECT_FALSE(manager->IsLoaded("Missing"));
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(1));

  AssetBundleManager::EmulateInEditor = false;
  manager->Init();
  SceneObject::Create("Loader")->AddComponent<Ashgrove::Data::Action::BundleLoader>([](auto& loader) {
    loader.is_concurrent = false;
    loader.bundle_names = {"NULL", "Prefab/Item.bundle"};
  });
  Step();
  EXPECT_EQ(Await(manager->LoadAsset("Prefab/Item.bundle", "Coin.prefab")).As<SceneObject>()->Tag(), "Packed");
  EXPECT_THROW(Await(manager->LoadAsset("Prefab/Item.bundle", "Gem.prefab")), FileError);
}

TEST_F(BundlesTest, TheCopierNeverSpoilsAFile) {
  const fs::path user = App.UserFolder();
  Application::Settings().StreamingAssetsPath = Content;
  for (const char* name : {"a", "sub/b"}) Files::Write(Content / name, "new");
  for (const char* name : {"a", "gone"}) Files::Write(user / name, "old");
  int finished = 0;
  const auto make = [&](bool overWrite) {
    return SceneObject::Create("Copier")->AddComponent<Ashgrove::Data::Action::FileCopier>([&](auto& copier) {
      copier.runOnAwake = false;
      copier.overWrite = overWrite;
      copier.fileNames = {"a", "sub/b", "gone"};
      copier.onFinish.Add([&] { ++finished; });
    });
  };
  const auto gentle = make(false), forceful = make(true);
  Await(gentle->DoCopy());
  EXPECT_EQ(Files::Read(user / "a") + Files::Read(user / "sub/b"), "oldnew");
  EXPECT_THROW(Await(forceful->DoCopy()), FileError);
  EXPECT_EQ(Files::Read(user / "a") + Files::Read(user / "gone"), "newold");
  for (const fs::path& name : {user / "a", fs::path("sub/../../a")}) {
    forceful->fileNames = {name};
    EXPECT_THAT([&] { Await(forceful->DoCopy()); }, ThrowsMessage<FileError>(HasSubstr("leads out"))) << name;
  }
  Step();
  EXPECT_EQ(finished, 1);
  EXPECT_TRUE(!gentle && forceful);
}

using ShippedBundlesTest = GameTest;

TEST_F(ShippedBundlesTest, EveryAssetLoadsFromWhatTheBuildPacked) {
  const std::vector<std::string> loose = Assets::List(GameHelper::basePath);
  Await(OvarinLoader::Init());
  for (const std::string& address : loose) {
    const auto record = OvarinResource::Manifest()->GetAsset(address);
    EXPECT_TRUE(Assets::Load<Object>(address) && OvarinMLAPI::IsLoaded(record->BundleName)) << address;
  }
  EXPECT_GT(loose.size(), 100);
}

}  // namespace
