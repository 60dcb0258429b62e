/*
 * Tests the bundle update and the version check against a local test server. Bundles are published
 * as a name with its bytes, so a test can compare the folder on disk with what the server offers.
 * Update compares the server's list with the files and the record file, fetches what differs and
 * collects failures in Errors; Outdated makes the same comparison without fetching. The second
 * fixture feeds versions to the version manager and watches which of them reach the stored
 * preferences.
 */
#include "content/assets/BundleLoader.h"
#include "content/assets/OvarinSettings.h"
#include "content/update/download/BundleDownloader.h"
#include "content/update/download/VersionManageSystem.h"
#include "engine/base/system/Files.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "support/LineTest.h"

using namespace engine;
using namespace Morrowgate::basic::version;
using namespace Ovarin::AssetServer;
using namespace testing;
using Quillet::Http::Progress;
namespace Downloader = Vantrel::Network::BundleDownloader;
namespace fs = std::filesystem;

namespace {

class BundleUpdate : public LineTest {
 protected:
  BundleUpdate() {
    // The settings are set directly, so the updater works in this test's own folder.
    Ovarin::OvarinSettings::Current = Share(Ovarin::AssetBundleSettings{.bundleDirectory = Folder});
    OvarinAssetServer::SetServerUrl(Server.HttpAddr());
  }

  // False means that a bundle arrived but did not match the list, while a broken transfer throws.
  // In both cases the callback has put a message into Errors.
  bool Update() {
    return Await(OvarinAssetServer::DiffAndDownloadBundles(
        "1.0.0", nullptr, [this](const WebException& error) { Errors.push_back(error.what()); }));
  }
  static std::vector<std::string> Outdated() {
    std::vector<std::string> names;
    for (const auto& bundle : Await(OvarinAssetServer::DiffBundles("1.0.0"))) names.push_back(bundle->Name());
    return names;
  }
  // Each as "name=bytes".
  std::vector<std::string> Installed() const {
    std::vector<std::string> files;
    // The iterator throws if Folder does not exist, so something must have been written there
    // first. It gives no fixed order, hence the unordered matchers. A leftover partial download
    // would appear here too, so an exact match also shows that none remains.
    for (const fs::path& file : fs::recursive_directory_iterator(Folder)) {
      if (is_regular_file(file)) files.push_back(Format("{0}={1}", file.lexically_relative(Folder), Files::Read(file)));
    }
    return files;
  }

  const fs::path Folder = App.UserFolder() / "Packages";
  StandInAssets& Service = Server.Bundles();
  std::vector<std::string> Errors;
};

TEST_F(BundleUpdate, OnlyWhatIsMissingOrChangedIsFetched) {
  // Nothing is published yet, and an empty list counts as success.
  EXPECT_TRUE(Update());
  for (const char* name : {"a", "ui/b", "c"}) Service.Publish(name, name);
  Service.Publish("empty", "");
  EXPECT_TRUE(Update());
  EXPECT_THAT(Service.TakeFetched(), ElementsAre("a", "ui/b", "c", "empty"));
  EXPECT_THAT(Server.Accounts().Calls().front().Fields, ElementsAre(Pair("bundleName", "a"), Pair("version", "1.0.0")));
  EXPECT_THAT(Outdated(), IsEmpty());

  // Three disturbances at once: a has new bytes, c is gone, and an old partial file lies where c
  // will be downloaded. The other two bundles are unchanged and must not be fetched.
  Service.Publish("a", "new");
  fs::remove(Folder / "c");
  Files::Write(Folder / "c.ovarindownload", "left by a killed run");
  EXPECT_TRUE(Update());
  EXPECT_THAT(Service.TakeFetched(), ElementsAre("a", "c"));
  EXPECT_THAT(Installed(), UnorderedElementsAre("a=new", "ui/b=ui/b", "c=c", "empty="));
  // The count stays at four, so the new record of a has replaced the old one.
  EXPECT_THAT(OvarinAssetServer::LoadBundleRecordFile(),
              ResultOf([](auto& all) { return all.end() - all.begin(); }, 4));

  // Without a readable record none of the four files counts as installed, though they are all in
  // place. The next update writes the record anew.
  Files::Write(OvarinAssetServer::OvarinBundleRecordFilePath(), "damaged");
  EXPECT_THAT(Outdated(), SizeIs(4));
  EXPECT_TRUE(Update());
  EXPECT_THAT(Outdated(), IsEmpty());
}

TEST_F(BundleUpdate, ADamagedBundleIsFetchedAgain) {
  Service.Publish("a", "whole");
  ASSERT_TRUE(Update());
  // The first is shorter than "whole"; the second has the same five bytes in length and one other
  // letter, so comparing sizes alone would miss it.
  for (const char* damaged : {"who", "whale"}) {
    Files::Write(Folder / "a", damaged);
    EXPECT_TRUE(Update());
    EXPECT_THAT(Installed(), ElementsAre("a=whole"));
  }
}

TEST_F(BundleUpdate, ABundlesNameMayBecomeAFolderAndBack) {
  for (const char* name : {"ui", "fx/a", "fx/deep/b", "kept"}) Service.Publish(name, name);
  ASSERT_TRUE(Update());
  // On the second server ui turns from a file into a folder and fx from a folder into a file, so
  // the old bundles in the way have to go. The bundle kept is not in the new list and blocks
  // nothing, so it stays.
  StandInGame later;
  OvarinAssetServer::SetServerUrl(later.HttpAddr());
  for (const char* name : {"ui/deep/b", "ui/c", "fx"}) later.Bundles().Publish(name, name);
  EXPECT_TRUE(Update());
  EXPECT_THAT(Installed(), UnorderedElementsAre("ui/deep/b=ui/deep/b", "ui/c=ui/c", "fx=fx", "kept=kept"));
  EXPECT_THAT(Outdated(), IsEmpty());
}

TEST_F(BundleUpdate, AnAddressMayComeWithoutEscapes) {
  // Blanks, braces and bytes beyond ASCII are escaped, while ? = & # and an existing %20 pass
  // unchanged. A percent sign without two hex digits after it becomes %25, as in "50% ".
  const std::pair<const char*, const char*> cases[] = {{"http://h/a b?c=d&e#f", "http://h/a%20b?c=d&e#f"},
                                                       {"http://h/a%20b", "http://h/a%20b"},
                                                       {"http://h/50% {装}", "http://h/50%25%20%7B%E8%A3%85%7D"}};
  for (const auto& [answer, url] : cases) {
    Server.Accounts().Answer("asset/geturl", {answer});
    EXPECT_EQ(Await(OvarinAssetServer::GetDownloadUrl({"1.0.0", "a"})), url);
  }
}

TEST_F(BundleUpdate, ABadTransferLeavesTheOldBundleAndItsRecord) {
  Service.Publish("a", "old");
  ASSERT_TRUE(Update());
  const std::string record = Files::Read(OvarinAssetServer::OvarinBundleRecordFilePath());
  // From here the list promises the five bytes of "fresh", while "old" is installed.
  Service.Publish("a", "fresh");

  const std::string ok = "HTTP/1.1 200 OK\r\n";
  // The first two answers are complete transfers with wrong bytes or too few, which make Update
  // return false. The others fail as transfers: too many bytes, an error status, a body shorter
  // than its Content-Length, a mebibyte of body or header, a redirect to its own address, and no
  // HTTP at all.
  const std::pair<HttpAnswer, bool /*throws*/> cases[] = {
      {{"fr3sh"}, false},
      {{"fre"}, false},
      {{"fresh and more"}, true},
      {{"fresh", 500}, true},
      {HttpAnswer::Raw(ok + "Content-Length: 5\r\n\r\nfre"), true},
      {HttpAnswer::Raw(ok + "\r\n" + std::string(1 << 20, 'x')), true},
      {HttpAnswer::Raw(ok + "X: " + std::string(1 << 20, 'x')), true},
      {HttpAnswer::Raw("HTTP/1.1 302 Found\r\nLocation: /asset/file/a\r\nContent-Length: 0\r\n\r\n"), true},
      {HttpAnswer::Raw("nonsense\r\n\r\n"), true}};
  for (const auto& [answer, throws] : cases) {
    SCOPED_TRACE(answer.Body.substr(0, 60));
    Service.Answer("asset/file/a", answer);
    if (throws) {
      EXPECT_THROW(Update(), Quillet::HttpError);
    } else {
      EXPECT_FALSE(Update());
    }
    // The exchange empties Errors, so each case must add exactly one message of its own.
    EXPECT_THAT(std::exchange(Errors, {}), ElementsAre(StartsWith("a: ")));
    EXPECT_THAT(Installed(), ElementsAre("a=old"));
    EXPECT_EQ(Files::Read(OvarinAssetServer::OvarinBundleRecordFilePath()), record);
  }

  // The redirect has a body, which must not end up in the bundle. The mirror then sends chunks of
  // two and three bytes that join to "fresh".
  Service.Answer("asset/file/a", HttpAnswer::Raw("HTTP/1.1 307 Moved\r\nLocation: /mirror\r\n\r\nsee there"));
  Service.Answer("mirror", HttpAnswer::Raw(ok + "Transfer-Encoding: chunked\r\n\r\n2\r\nfr\r\n3\r\nesh\r\n0\r\n\r\n"));
  EXPECT_TRUE(Update());
  EXPECT_THAT(Installed(), ElementsAre("a=fresh"));
}

TEST_F(BundleUpdate, ABundleThatIsOpenMakesWayForItsSuccessor) {
  // The smallest valid zip file is the 22-byte end record alone, four bytes of signature and 18
  // zeros.
  const std::string emptyArchive = "PK\5\6" + std::string(18, '\0');
  Files::Write(Folder / "a", emptyArchive);
  const auto bundles = Ovarin::Core::BundleLoader::I();
  // The bundle is loaded when its successor arrives, and the update has to unload it, or the game
  // would go on using the old content.
  ASSERT_TRUE(bundles->LoadInternal("a"));
  Service.Publish("a", "new");
  EXPECT_TRUE(Update());
  EXPECT_FALSE(bundles->IsLoaded("a"));
}

TEST_F(BundleUpdate, ASilentServerEndsTheDownload) {
  Service.Publish("a", "bytes");
  // An empty optional makes the server accept the request and stay silent.
  Service.Answer("asset/file/a", std::nullopt);
  const Task<bool> update = OvarinAssetServer::DiffAndDownloadBundles("1.0.0", nullptr, nullptr);
  // The partial file shows that the download is under way, so the clock is not moved before there
  // is anything to time out.
  Until([&] { return exists(Folder / "a.ovarindownload"); });
  // Each pass moves the network clock by the whole time limit, so the test does not wait in real
  // time. The value of the comma expression is IsDone.
  Until([&] { return Quillet::NetClock::Advance(Quillet::Http::TimeLimit), update.IsDone(); });
  EXPECT_THROW(update.Result(), Quillet::HttpError);
  // The partial file is gone as well.
  EXPECT_THAT(Installed(), IsEmpty());
}

TEST_F(BundleUpdate, ABadListOrAddressIsRefusedAndNoFolderIsDeleted) {
  std::vector<std::string> lists = {
      "", "{}", "[null]", "[1]", R"([{"name":"a")", R"([{"name":"a","size":"big"}])", std::string(17 << 20, ' ')};
  // These names would mean the folder itself or a place outside it, hold a zero byte, end in a
  // slash, or clash with the suffix of partial downloads.
  for (const char* name :
       {"", ".", "..", "../x", "a/../../x", "/tmp/x", "a/", "a/..", "a\\u0000b", "a.ovarindownload"}) {
    // Doubled braces are literal ones to Format, so the name a/ gives [{"name":"a/"}].
    lists.push_back(Format(R"([{{"name":"{0}"}}])", name));
  }
  // One entry needs ui to be a folder and the other needs it to be a file, so no order of
  // installing could satisfy both.
  lists.push_back(R"([{"name":"ui/deep/b"},{"name":"ui"}])");
  for (const std::string& list : lists) {
    Service.Answer("asset/list/1.0.0", HttpAnswer{list});
    EXPECT_FALSE(Await(Downloader::GetDownloadList("1.0.0")).Status) << list.substr(0, 60);
  }
  Service.Answer("asset/list/1.0.0", HttpAnswer{"abc", 404});
  // GetDownloadList turns a failure into a false Status, whereas DiffBundles throws with the HTTP
  // status and the body.
  EXPECT_THAT([] { Outdated(); }, ThrowsMessage<HttpException>("404 - abc"));

  Service.ForgetAnswers();
  Service.Publish("ui", "file");
  // No record names ui/b, so it is not a bundle that the update may remove to make room for a file
  // called ui.
  Files::Write(Folder / "ui/b", "kept");
  EXPECT_THROW(Update(), fs::filesystem_error);
  // An address with a scheme other than HTTP is refused, even though the list itself was good.
  Server.Accounts().Answer("asset/geturl", {"file:///etc/passwd"});
  EXPECT_THROW(Update(), FormatError);
  EXPECT_THAT(Errors, SizeIs(2));
  EXPECT_THAT(Installed(), ElementsAre("ui/b=kept"));
}

TEST_F(BundleUpdate, TheDownloaderReportsProgressAndStopsAtAFailure) {
  for (const char* name : {"a", "b", "c"}) Service.Publish(name, std::string(300'000, name[0]));
  // The right size with the wrong bytes, so b fails after it has arrived in full.
  Service.Answer("asset/file/b", HttpAnswer{std::string(300'000, '?')});
  Advance(5);
  std::map<int, Progress> latest;
  int failures = 0, finishes = 0;
  // The download goes on after run returns, so callers wait on the counters.
  const auto run = [&] {
    const auto list = Await(Downloader::GetDownloadList("1.0.0"));
    Downloader::DownloadBundle(
        "1.0.0", list.Data,
        [&](auto&, const Progress& progress, int64_t speed, int index) {
          // On the first report of a bundle the speed equals the bytes received so far, give or
          // take rounding.
          if (!latest.contains(index)) {
            EXPECT_NEAR(speed, progress.BytesReceived, 1);
          }
          latest[index] = progress;
        },
        [&](auto&) { ++failures; }, [&] { ++finishes; });
  };
  run();
  Until([&] { return failures == 1; });
  // There are entries for a and b alone: the failure of b stopped the run before c started.
  EXPECT_THAT(latest, ElementsAre(Pair(0, FieldsAre(300'000, 300'000)), Key(1)));
  EXPECT_EQ(latest[1].ProgressPercentage(), 100);
  EXPECT_EQ(finishes, 0);
  // A bundle that has arrived is not put in place until the whole set is there.
  EXPECT_FALSE(exists(Folder / "a")) << "it would stand beside the old b and c";

  Service.ForgetAnswers();
  run();
  Until([&] { return finishes == 1; });
  EXPECT_THAT(Service.TakeFetched(), ElementsAre("a", "b", "c"));
}

class VersionCheck : public LineTest {
 protected:
  VersionCheck() {
    Versions.Init();
    Versions.ReadLocalVersionFile();
  }
  static std::string Stored() { return PlayerPrefsMgr::GetStringWithoutSpecialKey("LocalVesionFile"); }

  VersionManageSystem& Versions = VersionManageSystem::Instance();
};

TEST_F(VersionCheck, TheThresholdsDecideAndOnlyTheLatestIsStored) {
  // The three entries are the lowest version that needs no new app, the lowest that may log in,
  // and the latest. So 0.9.9 needs a new app, 1.2.2 may not log in, 1.2.3 may because the bound is
  // inclusive, and 2.0.0 lies past 1.3.0 and counts as latest.
  Versions.UpdateServerVersionFile({{{1, 0, 0}}, {{1, 2, 3}}, {{1, 3, 0}, {9, 8, 7}}});
  const std::pair<Version, VersionStatus> cases[] = {{{0, 9, 9}, VersionStatus::NeedDownLoadNewApp},
                                                     {{1, 2, 2}, VersionStatus::UnAccessLogin},
                                                     {{1, 2, 3}, VersionStatus::AccessLogin},
                                                     {{2, 0, 0}, VersionStatus::Latest}};
  for (const auto& [local, status] : cases) {
    // Checked before each case, this shows that the writes after the first three statuses stored
    // nothing.
    EXPECT_EQ(Stored(), "");
    Versions.LocalVesionFile.AssetsVersion = local;
    EXPECT_EQ(Versions.CheckVersion(), status);
    Versions.WriteLocalVersionFile();
  }
  // What is stored is the server's 1.3.0 with its data version, not the local 2.0.0 that was
  // compared.
  EXPECT_EQ(Stored(), R"({"AssetsVersion":{"Major":1,"Minor":3,"Revision":0},"DataVersion":{"Major":9,"Minor":8,)"
                      R"("Revision":7},"ClientVersion":{"Major":0,"Minor":0,"Revision":0}})");
  Versions.ReadLocalVersionFile();
  EXPECT_EQ(Versions.GetLocalVersionStr(), "1.3.0");

  // Text that does not parse resets the local version to 0.0.0 and logs one error.
  PlayerPrefsMgr::SetStringWithoutSpecialKey("LocalVesionFile", "{broken");
  Versions.ReadLocalVersionFile();
  EXPECT_EQ(Versions.GetLocalVersionStr(), "0.0.0");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("[VersionManageSystem] Error: JsonToVersionInfo Failed :{broken"));
}

TEST_F(VersionCheck, AnAnswerWithoutARecordIsAFailedCheck) {
  for (const char* data : {"{}", "null", R"({"versionInfo":null})", R"({"versionInfo":7})", "[]"}) {
    Server.Accounts().Answer("api/versioninfo", HttpAnswer::Data(data));
    EXPECT_ANY_THROW(Await(Versions.CheckServerVersion())) << data;
    // Writing after a failed check must store nothing, and the status keeps its initial value.
    Versions.WriteLocalVersionFile();
  }
  EXPECT_EQ(Versions.versionStatus(), VersionStatus{});
  EXPECT_EQ(Stored(), "");
  // The request below the check accepts the same empty object and returns a default record, so the
  // refusal is made in CheckServerVersion.
  Server.Accounts().Answer("api/versioninfo", HttpAnswer::Data("{}"));
  EXPECT_EQ(Await(Line()->GetVersionInfo()), DBVersionInfo());
}

}  // namespace
