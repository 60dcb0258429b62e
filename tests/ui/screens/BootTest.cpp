#include "app/Options.h"
#include "data/player/PlayerData.h"
#include "engine/base/text/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/graphics/Image.h"
#include "engine/ui/text/Label.h"
#include "framework/core/MonoEventManager.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "framework/game/config/PlotConfig.h"
#include "net/game/Data.h"
#include "net/game/connection/Client.h"
#include "net/game/connection/YemtSDKFun.h"
#include "net/protocol/transport/io/Timer.h"
#include "scripting/lua/ScriptsManager.h"
#include "support/EngineTest.h"
#include "support/HomeRoad.h"
#include "support/Layouts.h"
#include "support/Pointing.h"
#include "support/ScriptContent.h"
#include "support/server/StandInGame.h"
#include "ui/screens/hub/UIMainCtrl.h"
#include "ui/screens/hub/UIRenameWindowView.h"
#include "ui/screens/start/Plots.h"
#include "ui/screens/start/UIStartCtrl.h"
#include "ui/widgets/popups/Windows.h"

using namespace engine;
using testing::AllOf, testing::Contains, testing::ContainsRegex, testing::Each, testing::ElementsAre,
    testing::HasSubstr, testing::IsEmpty, testing::Not, testing::StartsWith;
using namespace HomeRoad;
namespace Messages = Internet::Data;

class BootTest : public GameTest {
 protected:
  static Options With(std::vector<std::string> words) { return Options::Parse(words); }
  static Options At(int port) { return With({"--server", Format("127.0.0.1:{0}:{0}", port)}); }

  // Gives the warning's text, and presses its button after `mend`.
  static std::string TryAgain(const std::function<void()>& mend = [] {}) {
    PlayUntil([] { return Scenes::FindFirst<UIWarnWindowView>() != nullptr; });
    const Ref<UIWarnWindowView> window = Scenes::FindFirst<UIWarnWindowView>();
    Advance(0.5f);
    const std::string reason = window->Text_Content->GetText();
    EXPECT_THAT(Layouts::TextFaults(window->Owner()), IsEmpty());
    mend();
    Pointing::Click(*window->Btn_Confirm);
    Advance(0.5f);
    return reason;
  }
};

TEST_F(BootTest, ANewPlayerIsAskedForANameOnceAndEachAccountHasItsRecord) {
  GoHome();
  EXPECT_THAT(Logged.TakeInfos(), Contains("Home: 晨星, level 1"));
  const std::string device = PlayerModel::LocalRecord()->deviceInfo;
  EXPECT_THAT(device, Not(IsEmpty()));

  for (const std::string account : {"local", "other"}) {
    App.Restart();
    Launch(With({"--account", account}));
    PressStart();
    EXPECT_EQ(AwaitHub()->view->renameWindowView->IsActiveAndEnabled(), account == "other");
    EXPECT_EQ(std::ranges::count(Logged.TakeInfos(), "Home: 晨星, level 1"), account == "local");
    EXPECT_EQ(PlayerModel::LocalRecord()->deviceInfo, device);
  }
}

TEST_F(BootTest, TheScenesLeaveNoReferenceUnset) {
  EXPECT_THAT(Layouts::UnsetReferences(
                  "Scenes/S_Start.scene",
                  {"GameLoader.loadView", "Drifter.Rhythm", "UIPlotCanvasView.defaultPlot",
                   "UIPlotCanvasView.spinePlot", "UIPlotCanvasView.Btn_NextPlot", "UIPlotCanvasView.VP_BeginComic"}),
              IsEmpty());
  const std::vector<std::string> unset = Layouts::UnsetReferences(
      "Scenes/S_Main.scene",
      {"Drifter.Rhythm", "MainMenuActor.AvatarTransformOrg", "ActorAvatarBuilder.AvatarTransform", "Guide.target",
       "Guide.canvas", "EventPermeate.target", "ItemDetailWindow.textCount", "ItemDetailWindow.Btn_Back",
       "LuaBehaviour.presets", "LuaBehaviour.viewmodel",
       // Only a list's rows have these.
       "ArmorBaseInfo.equip", "ArmorBaseInfo.btnCompare", "ArmorBaseInfo.reqLv", "WeaponBaseInfo.equip",
       "EquipInfoBoard.replace",
       // The bag's cells have some of these, and its panel the others.
       "ItemIconInfo.RedDot", "ItemIconInfo.bt", "ItemIconInfo.imageCountBg", "ItemIconInfo.nick", "ItemIconInfo.type",
       "ItemIconInfo.describe", "ItemIconInfo.use", "ItemIconInfo.fragNumText",
       // Our layouts do without these.
       "ArmorBaseInfo.imageEvaluateBg", "ArmorBaseInfo.spEvaluateBgs", "WeaponBaseInfo.imageEvaluateBg",
       "WeaponBaseInfo.spEvaluateBgs", "WeaponBaseInfo.btnCompare", "WeaponBaseInfo.weaponTypeIcon",
       "WeaponDetailsInfo.Text_Descibe", "ArmorDetailInfoBoard.Btn_Close", "ArmorDetailInfoBoard.slotPropInfo",
       "EquipInfoBoard.powerUp", "EquipInfoBoard.resolve", "StarItem.starText", "ArmorItem.imageRankBg",
       "MasteryInfoBoard.levelUp", "ArmorIconItemInBag.equippedIcon", "DropDownEx.root",
       "UIEventInfiltrate.InfiltrateScrollList", "UIChapterView.dropView",
       // A rank's rewards are not claimed.
       "EndlessItemIcon.mRewardView"});
  EXPECT_EQ(Text::Join(unset, "\n"), "");
}

TEST_F(BootTest, AnAbsentServerIsAWindowThatTriesAgain) {
  const int closedPort = StandInServer().Port();
  Launch(At(closedPort));
  PressStart();
  EXPECT_THAT(TryAgain(), StartsWith("启动失败"));
  EXPECT_THAT(TryAgain(), StartsWith("启动失败"));
  EXPECT_THAT(Logged.TakeErrors(), Contains(StartsWith("Start-up failed: ")).Times(3));
}

TEST_F(BootTest, AScriptThatFailsOnTheWayIsAWindowThatTriesAgain) {
  const auto lay = [](const std::string& code) { AddLuaScripts({{"Boot.lua", code}}); };
  const std::string sound = Ashgrove::Scripts::Lua::LuaManager::I()->Get("Boot.lua")->Content;
  const std::string listener = "function on.SDKLoginCallBackEvent(event)";
  const std::string slip = listener + " if not _G.slipped then _G.slipped = true; error('a slip') end";
  lay("return function( end");
  Launch();
  PressStart();
  EXPECT_THAT(TryAgain([&] { lay(Text::Replace(sound, listener, slip)); }),
              AllOf(StartsWith("启动失败"), HasSubstr("Boot")));
  EXPECT_THAT(TryAgain(), HasSubstr("a slip"));
  EXPECT_TRUE(AwaitHub()->IsListening());
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(StartsWith("Start-up failed"), HasSubstr("a slip")));
}

TEST_F(BootTest, AStartThatFailsAtTheDevicesNameDoesNotLogIn) {
  struct NamelessApi : StandInYemtApi {
    int Logins = 0;

    void Call(const std::string& method, const std::vector<std::string>& arguments) override {
      if (method == "GenerateUUID") throw std::runtime_error("no name");
      Logins += method == "Login";
      StandInYemtApi::Call(method, arguments);
    }
  };
  Launch();
  auto api = std::make_unique<NamelessApi>();
  const NamelessApi& sdk = *api;
  YemtSDKFun::Instance()->Api = std::move(api);
  PressStart();
  PlayUntil([] { return Scenes::FindFirst<UIWarnWindowView>() != nullptr; });
  Advance(2);
  EXPECT_EQ(sdk.Logins, 0);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("no name")));
}

// A server that misbehaves at one step of the boot, and is well again when the player tries anew.
class BadServerTest : public BootTest {
 protected:
  void TearDown() override {
    Logged.TakeErrors();
    Application::Shutdown();  // while its server is still there to take the last usage points
  }

  void Boot(const std::string& platform = "Linux") {
    Application::Settings().Platform = platform;
    Server.Bundles().PublishFolder(Application::Settings().StreamingAssetsPath / "Packages");
    Quillet::NetClock::Hold();
    Launch(At(Server.Port()));
    PressStart();
  }
  // Lets the line's time pass for as long as no window shows.
  static std::string WaitOutAndTryAgain(const std::function<void()>& mend) {
    PlayUntil([] {
      if (Scenes::FindFirst<UIWarnWindowView>()) return true;
      if (Net::Client::Instance()->IsConnected() && !ClockHold::AnyExists()) return false;
      Quillet::NetClock::Advance(std::chrono::milliseconds(100));
      return false;
    });
    return TryAgain(mend);
  }
  void AnswerVersions(const std::string& more) {
    const std::string versions = R"({"versionInfo":{"LatestVersion":{"AssetsVersion":{"Major":1}})" + more + "}}";
    Server.Accounts().Answer("api/versioninfo", HttpAnswer::Data(versions));
  }
  void Post(const std::string& path, const std::optional<HttpAnswer>& answer) {
    Server.Accounts().On(path, [answer](const Quillet::Form&) { return answer; });
  }
  void ExpectHub() {
    Logged.TakeErrors();
    EXPECT_TRUE(AwaitHub()->IsListening());
    EXPECT_TRUE(Net::Client::Instance()->IsConnected());
    EXPECT_THAT(Logged.TakeErrors(), Each(StartsWith("[Quillet]")));
  }

  const std::vector<std::optional<HttpAnswer>> BadReplies = {
      HttpAnswer{"<html>"},    HttpAnswer{"", 500},       HttpAnswer::Raw("nonsense\r\n\r\n"),
      HttpAnswer::Data("[1]"), HttpAnswer::Refusal(2001), std::nullopt};
  StandInGame Server;
};

TEST_F(BadServerTest, EachRefusedStepOfTheLoginCanBeTriedAgain) {
  Server.Refuse<Messages::GetPlayerInfo>(2001);
  Server.Refuse<Messages::LoadData>(2001);
  Launch(At(Server.Port()));
  PressStart();
  EXPECT_THAT(TryAgain([&] { Server.Answer<Messages::GetPlayerInfo>(SamplePlayer::NewPlayer()); }), HasSubstr("角色"));
  EXPECT_THAT(TryAgain([&] { Server.Answer<Messages::LoadData>(Messages::AnswerTo<Messages::LoadData>()); }),
              HasSubstr("角色"));
  EXPECT_TRUE(AwaitHub()->IsListening());
  EXPECT_THAT(Logged.TakeErrors(), Contains(StartsWith("登录错误")).Times(1));
}

TEST_F(BadServerTest, AtTheVersionCheck) {
  Post("api/versioninfo", HttpAnswer{"{}"});
  Boot();
  for (const auto& reply : BadReplies)
    EXPECT_THAT(WaitOutAndTryAgain([&] { Post("api/versioninfo", reply); }), StartsWith("启动失败"));
  EXPECT_THAT(WaitOutAndTryAgain([&] { AnswerVersions(R"(,"UpdateMinVersion":{"AssetsVersion":{"Major":1}})"); }),
              StartsWith("启动失败"));
  EXPECT_THAT(TryAgain([&] { AnswerVersions(""); }), HasSubstr("版本过低"));
  ExpectHub();
}

TEST_F(BadServerTest, AtTheDownload) {
  const std::string list = "asset/list/1.0.0", sounds = "asset/file/Audio.bundle";
  const auto only = [&](const std::string& path, const std::optional<HttpAnswer>& answer) {
    return [=, this] { Server.Bundles().ForgetAnswers(), Server.Bundles().Answer(path, answer); };
  };
  only(list, HttpAnswer{"<html>"})();
  Boot("Android");
  EXPECT_THAT(TryAgain(only(sounds, HttpAnswer::NotFound())), HasSubstr("维护"));
  EXPECT_THAT(TryAgain(only(sounds, HttpAnswer{"other bytes"})), HasSubstr("Audio.bundle"));
  EXPECT_THAT(TryAgain([&] { AnswerVersions(R"(,"LoginMinVersion":{"AssetsVersion":{"Major":1}})"); }),
              HasSubstr("MD5"));
  EXPECT_THAT(TryAgain([&] { Server.Bundles().ForgetAnswers(); }), HasSubstr("维护"));
  ExpectHub();
}

TEST_F(BadServerTest, AtTheAccountsLogin) {
  Post("api/loginsimple", HttpAnswer::NotFound());
  Boot();
  for (const auto& reply : BadReplies)
    EXPECT_THAT(WaitOutAndTryAgain([&] { Post("api/loginsimple", reply); }), StartsWith("账号登录失败"));
  WaitOutAndTryAgain([&] { Post("api/loginsimple", HttpAnswer::Data(R"({"id":1,"token":"t"})")); });
  ExpectHub();
}

TEST_F(BadServerTest, AtTheHandshake) {
  Server.Refuse<Quillet::HandShake>(2001);
  Boot();
  const std::function<void()> next[] = {
      [&] { Server.Ignore<Quillet::HandShake>(); }, [&] { Server.Answer<Quillet::HandShake>(Quillet::HandShake()); },
      [&] { Server.On<Quillet::HandShake>([](const auto& greeting) { return greeting; }); }};
  for (const auto& change : next) EXPECT_THAT(WaitOutAndTryAgain(change), HasSubstr("角色"));
  ExpectHub();
}

TEST_F(BadServerTest, AtTheRecordAndTheFlags) {
  using Messages::GetPlayerInfo, Messages::LoadData;
  const auto garble = [this](const StandInServer::Arrival&) { return Server.SendRaw("nonsense"), nullptr; };
  Server.Answer<GetPlayerInfo>(Messages::PlayerInfo());
  Boot();
  const std::function<void()> next[] = {
      [&] { Server.Answer<GetPlayerInfo>(Messages::CommonResp()); },
      [&] { Server.On(GetPlayerInfo().MsgId(), garble); }, [&] { Server.Ignore<GetPlayerInfo>(); },
      [&] { Server.Answer<GetPlayerInfo>(SamplePlayer::NewPlayer()), Server.Ignore<LoadData>(); },
      [&] { Server.Answer<LoadData>(Messages::AnswerTo<LoadData>()); }};
  for (const auto& change : next) EXPECT_THAT(WaitOutAndTryAgain(change), HasSubstr("角色"));
  ExpectHub();
}

TEST_F(BootTest, OfflineTheHubShowsTheLocalRecordAndLocksWhatNeedsAServer) {
  Launch(With({"--offline"}));
  const Ref<UIMainView> view = AwaitHub()->view;
  EXPECT_THAT(Logged.TakeInfos(), Contains("Home: TestPlayer, level 1"));
  EXPECT_FALSE(view->renameWindowView->IsActiveAndEnabled());
  EXPECT_TRUE(view->bag_lock->IsUsable() && view->battle->IsUsable());
}

TEST_F(BootTest, TheDevelopersScreenLogsInOrSkips) {
  StandInGame server;
  MonoEventManager::Instance()->Init();
  Net::Client::Instance()->httpPort = server.Port();
  Launch(With({"--scene", "boot-developer"}));
  Advance(0.5f);
  const Ref<UIStartCtrl> screen = Scenes::FindFirst<UIStartCtrl>();
  Pointing::Click(*screen->view->Btn_Announcement);
  Advance(0.5f);
  EXPECT_TRUE(Scenes::Find("UIAnnouncementWindow"));
  screen->OnSkipClicked();
  EXPECT_FALSE(PlayerModel::IsNet() || screen->view->loadIn->Interactable());
}

TEST_F(BootTest, TheCommandLineNamesAServerByHostAndPorts) {
  const Options::Address given = *With({"--server", "example.test:80:81"}).Server;
  EXPECT_EQ(std::tie(given.Host, given.HttpPort, given.SocketPort), std::tuple("example.test", 80, 81));
  EXPECT_EQ(With({"--server", "example.test"}).Server->SocketPort, 19999);
  const Options::Address secure = *With({"--server", "https://example.test:443:444"}).Server;
  EXPECT_TRUE(secure.UsesTls && secure.Host == "example.test" && secure.SocketPort == 444);
  for (const char* address : {"", "https://", ":1:2", "host:1", "host:0:1", "host:1:65536", "host:a:b"})
    EXPECT_THROW(With({"--server", address}), std::invalid_argument) << address;
  EXPECT_THROW(With({"--offline", "--server", "host"}), std::invalid_argument);
}

class PlotTest : public GameTest {
 protected:
  PlotTest() {
    MonoEventManager::Instance()->Init();
    EventManager::AddListener<BehaviorPointEvent>([this](const auto& point) { Ends += point.id == 102; });
  }

  int Ends = 0;
};

TEST_F(PlotTest, AClickFinishesAComicsPageOrTurnsIt) {
  Sandbox::AddContent({{"Comic.prefab", R"(
Components:
  - DefaultPlot: {mTargetImgBuff: [./A, ./B], configdata: {comic: [UI/Art/Arm.png, UI/Art/Leg.png]}}
Children: [{Name: A, Components: [Image]}, {Name: B, Components: [Image]}])"}});
  DefaultPlot& plot = *Layouts::Show("Comic.prefab")->GetComponent<DefaultPlot>();
  const auto& [first, second] = plot.mTargetImgBuff;
  plot.Play();
  Advance(0.3f);
  plot.OnClickNextPage();
  EXPECT_EQ(second->GetSprite(), plot.configdata->comic[0]);
  EXPECT_EQ(first->GetColor().a, 0);
  plot.OnClickNextPage();
  Advance(0.7f);
  EXPECT_EQ(first->GetSprite(), plot.configdata->comic[1]);
  EXPECT_EQ(std::pair(first->GetColor().a, second->GetColor().a), std::pair(1.0f, 0.0f));
  plot.OnClickNextPage();
  plot.OnClickNextPage();
  Step();
  EXPECT_EQ(Ends, 1);
}

TEST_F(PlotTest, AnAnimationEndsAtAClickAndGoesOnByItselfWhenItShould) {
  Sandbox::AddContent({{"Rig.prefab", "Children: [{Name: Arm}]"}, {"Story.prefab", R"(
Components:
  - SkeletonPlayer
  - SpinePlot:
      skeletonGraphic: .
      Text_NextPage: ./Hint
      configdata:
        skeletonDataAsset:
          Rig: Rig.prefab
          Animations:
            - {Name: Wave, Tracks: [{Path: Arm, Property: Rotation.z, Curve: {Keys: [[0, 0], [2, 40]]}}]}
            - {Name: Bow, Tracks: [{Path: Arm, Property: Rotation.z, Curve: {Keys: [[0, 0], [1, 9]]}}]}
            - {Name: Go, Tracks: [{Path: Arm, Property: Rotation.z, Curve: {Keys: [[0, 0], [1, 5]]}}]}
Children: [{Name: Hint}])"}});
  SpinePlot& plot = *Layouts::Show("Story.prefab")->GetComponent<SpinePlot>();
  plot.Play();
  Advance(0.2f);
  EXPECT_FALSE(plot.Text_NextPage->ActiveSelf());
  plot.OnClickNextPage();
  Step(2);
  EXPECT_TRUE(plot.Text_NextPage->ActiveSelf());
  EXPECT_EQ(plot.curPageAniName(), "Bow");

  plot.IsAutoPlay = true;
  plot.OnClickNextPage();
  Advance(1.5f);
  EXPECT_EQ(Ends, 0);
  Advance(1);
  EXPECT_EQ(Ends, 1);
}
