/*
 * Checks a video player's preparation, timing, looping, failures and sound. The fixture gives it a
 * clip of three coloured frames, red, green and blue at 10 a second, and writes its callbacks into
 * Notices in the order they come. Tests control the player, let time pass with Step() or
 * Advance(), and compare the notices and the pixels shown. One test decodes a real MP4 file
 * instead.
 */
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/system/Files.h"
#include "engine/render/Graphics.h"
#include "engine/video/VideoPlayer.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

struct StalledClip : VideoClip {
  struct Decoder : VideoDecoder {
    // Null means that no picture is ready. As it stays so, preparing this clip can end only by
    // running out of time.
    const Picture* Frame(int) override { return nullptr; }
  };
  VideoFormat GetFormat() const override { return {4, 4, 10, 10}; }
  std::unique_ptr<VideoDecoder> Open() const override { return std::make_unique<Decoder>(); }
};

class VideoTest : public EngineTest {
 protected:
  VideoTest() {
    Sandbox::AddContent({{"Lights.mp4.asset", R"(
Class: FrameSequence
FrameRate: 10
Frames: [{Paint: [{Color: "#F00"}]}, {Paint: [{Color: "#0F0"}]}, {Paint: [{Color: "#00F"}]}])"}});
    Player->SetClip(Assets::Load<VideoClip>("Lights.mp4"));
    Player->Prepared.Add([this] { Notices.push_back("prepared"); });
    Player->FrameShown.Add([this](int frame) { Notices.push_back(ToString(frame)); });
    Player->EndReached.Add([this] { Notices.push_back("end"); });
    Player->Failed.Add([this](const std::string& message) { Notices.push_back(message); });
  }

  Color Shown(int y = 0) const { return Player->Output()->Pixels().At(1, y); }

  // Initialised before the constructor's body runs, which already sets the clip and adds the
  // listeners.
  Ref<VideoPlayer> Player = SceneObject::Create("Screen")->AddComponent<VideoPlayer>();
  std::vector<std::string> Notices;
};

TEST_F(VideoTest, PlaysByRealTimeAndRestsOnTheLastFrame) {
  // Game time stands still, so frames can advance by real time alone.
  Time::SetScale(0);
  Player->Play();
  // Play() calls no listener itself; notices come with the steps that follow.
  EXPECT_THAT(Notices, IsEmpty());
  Step(6);
  EXPECT_EQ(Shown(), Color::Green);
  Step(20);
  EXPECT_THAT(Notices, ElementsAre("prepared", "0", "1", "2", "end"));
  EXPECT_FALSE(Player->IsPlaying());
  // The picture stays after the end, and the player has stopped by itself.
  EXPECT_EQ(Shown(), Color::Blue);
}

TEST_F(VideoTest, PreparesWhileInactiveAndLoopsIntoATarget) {
  Player->Owner().SetActive(false);
  Player->Prepare();
  Step();
  Player->Owner().SetActive(true);
  EXPECT_TRUE(Player->IsPrepared());

  ASSERT_TRUE(Graphics::DrawOffScreen());
  Player->TargetTexture = RenderTexture::Create(8, 8);
  Player->Loop = true;
  // Starting on the last frame brings the end at once, so the notices show the jump back to frame
  // 0.
  Player->SetFrame(2);
  Player->Play();
  Step(6);
  EXPECT_THAT(Notices, ElementsAre("prepared", "2", "end", "0"));
  EXPECT_EQ(Player->TargetTexture->Read().At(0, 0), Color::Red);
  // The test created this texture and also has to destroy it.
  Player->TargetTexture->Destroy();
}

TEST_F(VideoTest, APreparationFailsWithoutAClipOrAfterItsTime) {
  Player->SetClip(nullptr);
  Player->Prepare();
  Step();
  Player->SetClip(New<StalledClip>());
  Player->TimeOut = 5;
  Player->Play();
  Advance(4.9f);
  // The one notice is the missing clip; at 4.9 s the limit of 5 has not been reached.
  EXPECT_THAT(Notices, SizeIs(1));
  Advance(1);
  EXPECT_THAT(Notices, ElementsAre("there is no clip", "not prepared after 5 s"));
  Player->Clip()->Destroy();
}

TEST_F(VideoTest, ANoticeMayDestroyThePlayer) {
  // Runs after the fixture's own EndReached listener and destroys the player while it is still
  // notifying.
  Player->EndReached.Add([this] { Player->Owner().DestroyNow(); });
  Player->Play();
  Step(20);
  EXPECT_FALSE(Player);
}

// Ramp.mp4: 30 frames at 10 a second, with a tone. Red is 8/255 times the frame's number, and the top half is green.
TEST_F(VideoTest, DecodesAnMp4WithItsSound) {
  const std::string file = Files::Read(Application::Settings().DataPath / "../tests/engine/video/Ramp.mp4");
  std::string flat = file;
  constexpr size_t WidthInSample = 28;
  // In the sample entry, the width is a two-byte field 28 bytes after the start of "avc1". The
  // search begins at "stsd" because the same four letters may stand earlier, among the file's
  // brands. Replacing two bytes by two keeps every offset in the file valid.
  flat.replace(flat.find("avc1", flat.find("stsd")) + WidthInSample, 2, 2, '\0');
  Sandbox::AddContent({{"Ramp.mp4", file}, {"Cut.mp4", file.substr(0, 500)}, {"Flat.mp4", flat}});
  for (const char* name : {"Cut.mp4", "Flat.mp4"}) {
    // A broken file gives a null clip and a single error that names it.
    EXPECT_FALSE(Assets::Load<VideoClip>(name));
    EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr(name)));
  }

  Player->SetClip(Assets::Load<VideoClip>("Ramp.mp4"));
  EXPECT_EQ(Player->Clip()->FrameCount(), 30);
  Player->Play();
  // Goes to the next frame, skips ahead, reaches the last and then goes backwards, so a decoder
  // that can only move forward would fail.
  for (const int frame : {0, 1, 4, 29, 12, 0}) {
    Player->SetFrame(frame);
    Step();
    // Neighbouring frames differ by 8, so a tolerance below 4 accepts just the right one: frame 12
    // must lie between 92.1 and 99.9.
    EXPECT_NEAR(Shown().r * 255, frame * 8, 3.9) << frame;
    EXPECT_NEAR(Audio::Playing().at(0).Time, frame / 10.0, 1e-4);
  }
  EXPECT_LT(Shown(0).g, 0.1f);
  // Rows count from the bottom, so 31 lies in the green upper half.
  EXPECT_GT(Shown(31).g, 0.9f);
  const Samples sound = Player->Clip()->Sound->GetDecoder()();
  // The values of two channels alternate, hence the division by 2. Thirty frames at 10 a second
  // last 3 s.
  EXPECT_NEAR(sound.Values.size() / 2.0 / sound.Rate, 3, 0.2);
  EXPECT_GT(std::ranges::max(sound.Values), 2000);
  Player->Stop();
  EXPECT_THAT(Audio::Playing(), IsEmpty());
}

}  // namespace
