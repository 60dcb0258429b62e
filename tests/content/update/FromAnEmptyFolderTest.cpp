/*
 * Takes a device that starts with no content through one long run: version check, download, use of
 * the content, login and a lost connection. The fixture packs a copy of the shipped content with
 * two added files and publishes the packages on the test server, so reading those two files back
 * proves that the download worked. The steps build on each other: FetchBundles takes the version
 * that CheckVersion returns, and UseContent reads what FetchBundles installed.
 */
#include "content/assets/OvarinLoader.h"
#include "content/assets/OvarinResource.h"
#include "content/assets/OvarinScene.h"
#include "content/assets/OvarinSettings.h"
#include "content/services/Localization.h"
#include "content/update/download/BundleDownloader.h"
#include "content/update/download/VersionManageSystem.h"
#include "engine/base/system/Files.h"
#include "framework/core/events/NetworkEvent.h"
#include "net/game/Data.h"
#include "net/game/connection/ReconnectManager.h"
#include "support/LineTest.h"
#include "tools/pack/BundlePacker.h"

using namespace engine;
using namespace Morrowgate::basic::version;
using namespace Ovarin;
using namespace testing;
using Internet::Data::CommonResp;
using Internet::Data::SaveData;
namespace Downloader = Vantrel::Network::BundleDownloader;
namespace Localization = Ashgrove::Data::I18n::Localization;

namespace {

const std::string Note = "Assets/_Assets_HotFix/Notes/Hello.txt", Cave = "Assets/_Assets_HotFix/Rooms/Cave.scene";

// The server has the shipped content, and two files that the device can have only from there.
class FromAnEmptyFolder : public LineTest {
 protected:
  FromAnEmptyFolder() {
    const std::filesystem::path content = Studio.Path() / "content";
    // canonical resolves a symbolic link at DataPath, and the two extra files go into the copy,
    // which leaves the shipped content unchanged.
    copy(canonical(Application::Settings().DataPath), content, std::filesystem::copy_options::recursive);
    Files::Write(content / Note, "hello");
    Files::Write(content / Cave, "Objects: [{Name: Bat}]");
    Published = BundlePacker::Pack(content, Studio.Path() / "Packages");
    Server.Bundles().PublishFolder(Studio.Path() / "Packages");

    Application::Settings().Platform = "Android";
    AssetServer::OvarinAssetServer::SetServerUrl(Line()->HttpAddress());
  }

  static std::string CheckVersion() {
    VersionManageSystem& versions = VersionManageSystem::Instance();
    versions.Init();
    // The local version is read before the server is asked, because the status comes from
    // comparing the two.
    versions.ReadLocalVersionFile();
    Await(versions.CheckServerVersion());
    EXPECT_EQ(versions.versionStatus(), VersionStatus::AccessLogin);
    return versions.GetServerVersionStr();
  }

  void FetchBundles(const std::string& version) {
    OvarinSettings::Load();
    const Downloader::Bundles list = Await(Downloader::GetDownloadList(version)).Data;
    // Sized before the download starts, because the progress callback writes by index. A bundle
    // that reports nothing stays at 0 and fails the check for 100.
    std::vector<int> percentages(list.size());
    bool finished = false;
    Downloader::DownloadBundle(
        version, list,
        [&](auto&, auto& progress, int64_t, int index) { percentages[index] = progress.ProgressPercentage(); }, nullptr,
        [&] { finished = true; });
    // The callbacks hold references to locals of this function, so it has to wait here until the
    // last one has run.
    Until([&] { return finished; });
    EXPECT_THAT(percentages, Each(100));

    const OvarinBundleDescription installed = AssetServer::OvarinAssetServer::LoadBundleRecordFile();
    // What was fetched must be among the packed names. The list must also be longer than ten, or
    // the loop below could pass by checking next to nothing.
    ASSERT_THAT(Published, IsSupersetOf(Server.Bundles().TakeFetched()));
    ASSERT_GT(list.size(), 10u);
    for (const auto& bundle : list) EXPECT_TRUE(installed.Verify(bundle->Name())) << bundle->Name();
    // Asked again with everything installed, the list succeeds and is empty.
    EXPECT_THAT(Await(Downloader::GetDownloadList(version)), FieldsAre(true, IsEmpty()));
  }

  static void UseContent() {
    Await(OvarinLoader::Init());
    EXPECT_EQ(OvarinResource::Get(Note)->Load<TextAsset>()->Text, "hello");

    double progress = 0;
    Await(OvarinResource::Get(Cave)->LoadAsSceneAsync(LoadMode::Single, [&](Ovarin::Scenes::LoadSceneEventArg load) {
      progress = load.Progress();
      // The callback shows the scene itself once progress reaches 1, which puts Bat into the game.
      if (progress == 1) load.ShowScene();
    }));
    EXPECT_EQ(progress, 1);
    EXPECT_TRUE(engine::Scenes::Find("Bat"));

    Await(Localization::Reload());
    Localization::SetLanguage("en");
    EXPECT_EQ(Localization::Get("Guide.接下来去关卡中试试效果吧！"), "Now try it in a battle!");
  }

  // The first line swallows the request; the second one answers it.
  void LoseTheLine() {
    Server.On(SaveData().MsgId(),
              [](const StandInServer::Arrival& request) { return request.Line == 1 ? nullptr : Share(CommonResp()); });
    std::vector<Task<Shared<CommonResp>>> requests;
    // Each event becomes one request whose task is kept, so a second entry in requests means that
    // the event was raised again.
    EventManager::AddListener<NetworkEvent>([&](const NetworkEvent& event) {
      SaveData message;
      message.Key = event.saveKey;
      message.Value = event.saveValue;
      requests.push_back(Internet::Data::Data::RequestSaveData(message));
    });
    ReconnectManager::Instance()->Init();
    EventManager::QueueEvent(NetworkEvent::SaveData("HasRenamed", "Passed"));
    // The server must hold the request before time is moved on, so that the timeout hits one that
    // was really sent.
    Until([&] { return Server.Last<SaveData>() != nullptr; });

    LetRequestsTimeOut();
    EXPECT_THROW(Await(requests[0]), Quillet::QuilletNetworkError);
    Until([&] { return requests.size() == 2; }, Sandbox::FrameTime);
    EXPECT_TRUE(Await(requests.at(1)));
    EXPECT_THAT(Server.Arrivals<SaveData>(), ElementsAre(FieldsAre(1, _, _), FieldsAre(2, _, _)));
    EXPECT_EQ(*Server.Last<SaveData>()->Key, "HasRenamed");
    EXPECT_THAT(Logged.TakeErrors(), Each(HasSubstr("[Quillet]")));
  }

  TemporaryFolder Studio;
  std::vector<std::string> Published;
};

TEST_F(FromAnEmptyFolder, TheGameUpdatesLogsInAndOutlivesALostLine) {
  // A failed ASSERT leaves just the function it stands in, so this wrapper is needed to end the
  // test too.
  ASSERT_NO_FATAL_FAILURE(FetchBundles(CheckVersion()));
  UseContent();
  ASSERT_NO_FATAL_FAILURE(LogIn());
  EXPECT_TRUE(Await(Line()->GetPlayerInfo()));
  LoseTheLine();
}

}  // namespace
