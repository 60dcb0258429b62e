/*
 * Runs the content services on small assets written inside the tests and checks what a player
 * would see: label texts, scene objects, active effects, video players. Content is added or tables
 * are written first, then the service loads them, and the test steps the game before it looks.
 * Stored settings pass through Preferences, so several tests write a preference and reload, or
 * restart the app, to see it return. The video tests add a second fixture whose settings hold one
 * clip that plays and one that yields no frame.
 */
#include "content/services/Localization.h"
#include "content/services/QualitySettingController.h"
#include "content/services/SceneSwitcher.h"
#include "content/services/TextDatabase.h"
#include "content/services/VideoPlayerExtend.h"
#include "content/services/VideoSystem.h"
#include "data/config/StaticDataUtils.h"
#include "engine/assets/Assets.h"
#include "engine/base/system/Files.h"
#include "engine/preferences/Preferences.h"
#include "engine/render/cameras/Camera.h"
#include "engine/render/device/RecordingDevice.h"
#include "engine/render/post/Volume.h"
#include "engine/render/textures/RenderTexture.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/text/Label.h"
#include "engine/video/VideoPlayer.h"
#include "support/EngineTest.h"
#include "tools/pack/TableText.h"

using namespace engine;
using testing::ElementsAre, testing::EndsWith;
using namespace Ashgrove::Data::I18n;
using namespace Morrowgate::basic::Quality;
using namespace Morrowgate::Tools::VideoManager;

namespace {

class ContentServicesTest : public GameTest {
 protected:
  static Ref<SceneObject> Make(const std::string& text) {
    Sandbox::AddContent({{"Made.prefab", text}});
    return Instantiate(Assets::Load<SceneObject>("Made.prefab"));
  }
  // The localized texts, by the names of their files.
  void WriteTexts(std::initializer_list<std::pair<const char*, const char*>> tables) const {
    // The streaming folder is pointed at the user folder, so the Language.klv written below is the
    // one that Reload finds.
    Application::Settings().StreamingAssetsPath = App.UserFolder();
    Torvane::IO::Kelvo::KelvoDocument document;
    for (const auto& [file, text] : tables) TableText::AddTo(document, file, text);
    Files::Write(App.UserFolder() / "Language.klv", document.GetBytes());
  }
};

TEST_F(ContentServicesTest, ALabelFollowsTheLanguage) {
  // With no tables loaded, Get returns the key itself.
  EXPECT_EQ(Localization::Get("Common.Back"), "Common.Back");
  WriteTexts({{"Common.tsv", "Key\tzh-CN\ten\nText\tText\tText\nNone\tNone\tNone\nBack\t返回\tBack\n"}});
  // The table has no fr column, so the label created after this reload shows the zh-CN text
  // instead.
  Preferences::SetString("Morrowgate.Ashgrove.Data.I18n.Lang", "fr");
  Await(Localization::Reload());
  // The middle part of the key is dropped in the lookup: Common.any.Back finds Back in the table
  // Common.
  const Ref<Label> label = Make("Components: [Label, Localize: {key: Common.any.Back}]")->GetComponent<Label>();
  Step();
  EXPECT_EQ(label->GetText(), "返回");

  int changes = 0;
  Localization::OnLanguageChanged().Add([&] { ++changes; });
  Preferences::SetString(Localization::LanguageKey(), "en");
  Await(Localization::Reload());
  // The reload with en and these three calls raise the event once in total, and the blank and
  // empty names leave English in place.
  for (const char* language : {"en", " ", ""}) Localization::SetLanguage(language);
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(label->GetText(), "Back");
  EXPECT_EQ(Localization::Get("Word"), "Word");
  // Unlike the stored fr above, a language set by hand gets no replacement, so the label falls
  // back to its shortened key.
  Localization::SetLanguage("fr");
  EXPECT_EQ(label->GetText(), "Common.Back");
  EXPECT_ANY_THROW(Localization::Data->Tables.At("Common")->RemoveInfo("Back"));
}

TEST_F(ContentServicesTest, ATableWithoutAKnownLanguageFailsTheReadAndKeepsThoseBeforeIt) {
  Application::Settings().StreamingAssetsPath = App.UserFolder();
  // No Language.klv has been written yet, so the read fails with its own exception type.
  EXPECT_THROW(Await(Localization::Reload()), Ashgrove::Exceptions::DatabaseIOException);
  // The key k stands twice in A and the later row wins. B has just a de column, which makes the
  // whole reload throw, yet A was read before it and stays usable. The sum below is therefore
  // "later" from A and the bare key "B.k".
  WriteTexts({{"A.tsv", "Key\ten\nText\tText\nNone\tNone\nk\tfirst\nk\tlater\n"},
              {"B.tsv", "Key\tde\nText\tText\nNone\tNone\nk\tx\n"}});
  EXPECT_ANY_THROW(Await(Localization::Reload()));
  Localization::SetLanguage("en");
  EXPECT_EQ(Localization::Get("A.k") + Localization::Get("B.k"), "laterB.k");
}

TEST_F(ContentServicesTest, TheSwitcherShowsNoSceneByItself) {
  Sandbox::AddContent({{"Cave.scene", "Objects: [{Name: Bat}]"}});
  std::vector<Ashgrove::Scenes::Internal::LoadSceneEventArg> reports;
  // The load ends in one report with IsDone set, and Bat stays out of the game until ShowScene is
  // called on that report.
  Ashgrove::Scenes::Scene::SwithToAsync("Cave", [&](auto load) { reports.push_back(load); });
  Step(5);
  ASSERT_EQ(reports.size(), 1);
  EXPECT_TRUE(reports[0].IsDone() && !Scenes::Find("Bat"));
  reports[0].ShowScene();
  // With a null callback nobody calls ShowScene for this second load, so the count of scenes stays
  // at one.
  Ashgrove::Scenes::Scene::AddAsync("Cave", nullptr);
  Step(5);
  EXPECT_TRUE(Scenes::Find("Bat"));
  EXPECT_EQ(Scenes::All().size(), 1);
}

TEST_F(ContentServicesTest, LowerQualityDrawsLess) {
  const RecordingDevice& device = RecordingDevice::Install();
  const Ref<QualityManager> quality = QualityManager::Instance();
  // The level chosen before Init survives it: Low is stored as 3.
  quality->UpdateQualitySetting(QualityLevel::Low);
  quality->Init();
  EXPECT_EQ(Preferences::GetInt("QualityLevel"), 3);
  EXPECT_EQ(Application::Settings().TargetFrameRate, 60);

  // The controller lists Grain under Mid, and FilmGrain is the effect that goes off at that level.
  const Ref<Volume> volume = Make(R"(
Tag: MainCamera
Components:
  - Camera
  - Volume: {Effects: [{Class: Bloom}, {Class: Vignette}, {Class: FilmGrain}]}
  - QualitySettingController: {QualityPPSettings: [[Mid, [Grain]]]})")
                                 ->GetComponent<Volume>();
  const auto active = [&] {
    std::string names;
    for (const auto& effect : volume->Effects) names += effect->Active ? effect->Name() : "";
    return names;
  };
  const std::pair<QualityLevel, const char*> levels[] = {
      {QualityLevel::High, "BloomVignetteFilmGrain"}, {QualityLevel::Mid, "BloomVignette"}, {QualityLevel::Low, ""}};
  // The area of the targets of all passes in the last frame measures the cost of a level. Since
  // before starts at INT_MAX, High passes with nearly any count; exchange then keeps each count as
  // the bound that the next level must stay strictly below.
  for (int before = INT_MAX; const auto& [level, effects] : levels) {
    quality->UpdateQualitySetting(level);
    Step(2);
    EXPECT_EQ(active(), effects);
    int pixels = 0;
    for (const auto& pass : device.LastFrame) pixels += pass.Target->Width() * pass.Target->Height();
    EXPECT_LT(pixels, std::exchange(before, pixels));
  }
  EXPECT_FALSE(Camera::Main()->PostProcessing);
  // Adding an option and then running UpdateAllPPQualityCtrl brings back that one effect while the
  // level stays Low.
  quality->AddPPOption("Bloom");
  quality->UpdateAllPPQualityCtrl();
  EXPECT_EQ(active(), "Bloom");

  FrameLimitController::Instance().SetFrameLimitType(FrameLimitType::Limit30);
  // After the restart the level and the frame limit must come back from storage, so the manager is
  // asked for again, and 30 replaces the 60 seen earlier.
  App.Restart();
  EXPECT_EQ(QualityManager::Instance()->Init()->CurQualityLevel(), QualityLevel::Low);
  EXPECT_EQ(Application::Settings().TargetFrameRate, 30);
}

class VideoPoolTest : public ContentServicesTest {
 protected:
  // The decoder has no picture for any frame, so a player that prepares this clip waits until its
  // time limit runs out.
  struct StuckClip : VideoClip {
    struct Decoder : VideoDecoder {
      const Picture* Frame(int) override { return nullptr; }
    };
    VideoFormat GetFormat() const override { return {4, 4, 10, 10}; }
    std::unique_ptr<VideoDecoder> Open() const override { return std::make_unique<Decoder>(); }
  };

  VideoPoolTest() {
    Sandbox::AddContent({{"Videos.asset", R"(
Class: VideoSettingConfig
videoConfigs: [{name: Intro, IsLoop: true, clip: {Class: FrameSequence, Frames: [{Width: 8, Height: 6}]}}])"}});
    // The variable refers to the object just put into StaticDataUtils, so adding Stuck to it also
    // adds it to the settings that the services read.
    const auto videos = StaticDataUtils::Instance()->videoSettingConfig =
        Assets::Load<VideoSettingConfig>("Videos.asset");
    videos->videoConfigs.push_back({"Stuck", New<StuckClip>()});
  }
};

TEST_F(VideoPoolTest, PreparedPlayersGoOutAndComeBack) {
  const Ref<VideoSystem> system = VideoSystem::Instance();
  // The name given twice prepares two players. Neither is ready at once, so the first request
  // returns null with a warning, and Advance(6) gives them time.
  system->PreloadVideoPlayer(std::vector<std::string>{"Intro", "Intro"});
  EXPECT_FALSE(system->GetVideoPlayer("Intro"));
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre("【VideoSystem Error】:  None VideoPlayer: Intro has been Preload"));
  Advance(6);
  const Ref<VideoPlayerExtend> player = system->GetVideoPlayer("Intro");
  // Stopping a player that is not playing and preloading one that is prepared each log an error,
  // and neither keeps it from playing afterwards.
  player->Stop();
  player->PreloadVideoPlayer("Intro");
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(EndsWith("Stop Failed"), EndsWith("has Prepared")));
  player->Play();
  Advance(1);
  EXPECT_TRUE(player->VideoPlayer()->IsPlaying());
  EXPECT_EQ(player->Rt()->Width(), 8);

  system->RecycleVideoPlayer("Intro", player);
  Step();
  EXPECT_FALSE(player->Rt());
  // The recycled player queues behind the other one prepared at the start, so it comes out second.
  EXPECT_NE(system->GetVideoPlayer("Intro"), player);
  EXPECT_EQ(system->GetVideoPlayer("Intro"), player);
}

TEST_F(VideoPoolTest, AMissingOrStuckClipEndsInOneError) {
  const Ref<VideoPlayerExtend> player = Make("Components: [VideoPlayerExtend]")->GetComponent<VideoPlayerExtend>();
  int errors = 0;
  player->PreloadVideoPlayer("Missing", false, [&] { ++errors; });
  // This runs beyond the time limit for preparing, so a second report caused by that limit would
  // show in the count.
  Advance(6);
  EXPECT_EQ(errors, 1);
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("【VideoPlayer Error】: there is no clip"));

  player->PreloadVideoPlayer("Stuck", false, [&] { ++errors; });
  // The limit lies between 4.9 and 5.1: the player is still preparing at the first and has
  // reported its error by the second.
  Advance(4.9f);
  EXPECT_EQ(player->VideoPlayerState, VideoPlayerState::preparing);
  Advance(0.2f);
  EXPECT_EQ(errors, 2);

  player->PreloadVideoPlayer("Stuck");
  // The reset comes during preparation, and after more than twice the limit the state is still
  // stop.
  player->ResetVideoPlayer();
  Advance(11);
  EXPECT_EQ(player->VideoPlayerState, VideoPlayerState::stop);
}

}  // namespace
