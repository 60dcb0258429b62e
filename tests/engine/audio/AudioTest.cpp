#include "engine/audio/Audio.h"

#include <AL/alc.h>
#include <AL/alext.h>
#include <dlfcn.h>
#include <sndfile.h>

#include "engine/assets/Assets.h"
#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioPlayer.h"
#include "engine/audio/OpenAlOutput.h"
#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"
#include "engine/scene/Instantiate.h"
#include "engine/scene/Scenes.h"
#include "support/EngineTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

bool isUnplugged = false;

template <class F>
F* RealCall(const char* name) {
  return reinterpret_cast<F*>(dlsym(RTLD_NEXT, name));
}

}  // namespace

// These stand before OpenAL's own, and tell the engine that its device was unplugged.
extern "C" {
void alcGetIntegerv(ALCdevice* device, ALCenum parameter, ALCsizei size, ALCint* values) {
  RealCall<decltype(alcGetIntegerv)>("alcGetIntegerv")(device, parameter, size, values);
  if (parameter == ALC_CONNECTED && isUnplugged) *values = ALC_FALSE;
}
ALCdevice* alcLoopbackOpenDeviceSOFT(const ALCchar* name) {
  return isUnplugged ? nullptr : RealCall<ALCdevice*(const ALCchar*)>("alcLoopbackOpenDeviceSOFT")(name);
}
}

namespace {

float Peak(const Samples& samples, int channel = 0) {
  int peak = 0;
  for (size_t i = channel; i < samples.Values.size(); i += samples.Channels) {
    peak = std::max(peak, std::abs(samples.Values[i]));
  }
  return static_cast<float>(peak) / 32768;
}

class AudioTest : public EngineTest {
 protected:
  AudioTest() {
    Sandbox::AddContent({
        {"Beep.wav.asset", "{Class: ToneClip, Decay: 0, Tones: [[440, 1, 0.5]]}"},
        {"Mixer.asset",
         "{Class: AudioMixer, Groups: [[Master, Main], [Master/BGM, Music, -20], [Master/Effect/System(UI)]]}"},
        {"Radio.prefab", "Components: [AudioPlayer: {Clip: Beep.wav, Output: 'Mixer.asset#Master/BGM'}]"},
    });
    Beep = Assets::Load<AudioClip>("Beep.wav");
    Mixer = Assets::Load<AudioMixer>("Mixer.asset");
    Player = Instantiate(Assets::Load<AudioPlayer>("Radio.prefab"));
  }

  static float Gain() { return Audio::Playing().at(0).Gain; }

  Ref<AudioClip> Beep;
  Ref<AudioMixer> Mixer;
  Ref<AudioPlayer> Player;
};

TEST_F(AudioTest, PlaybackFollowsRealTime) {
  Time::SetScale(0);
  Step(20);
  Player->Pause();
  Step(100);
  EXPECT_THAT(Audio::Playing(), IsEmpty());
  Player->Resume();
  Step(29);
  EXPECT_NEAR(Player->Time(), 0.98f, 1e-4);
  Step();
  EXPECT_FALSE(Player->IsPlaying());

  Player->Loop = true;
  Player->Pitch = 2;
  Player->Play();
  Player->PlayOneShot(Beep);
  EXPECT_THAT(Audio::Playing(), SizeIs(2));
  Step(30);
  EXPECT_THAT(Audio::Playing(), SizeIs(1));
  EXPECT_NEAR(Player->Time(), 0.2f, 1e-4);
  Player->Owner().SetActive(false);
  EXPECT_FALSE(Player->IsPlaying());
}

TEST_F(AudioTest, LevelsMultiplyDownTheMixer) {
  EXPECT_NEAR(Gain(), 0.1f, 1e-5);
  Mixer->SetFloat("Main", 20);
  Player->Volume = 0.5f;
  EXPECT_NEAR(Gain(), 0.5f, 1e-5);
  EXPECT_NEAR(Mixer->FindGroup("Master/Effect/System(UI)")->Gain(), 10, 1e-4);
  Mixer->SetFloat("Music", -80);
  EXPECT_EQ(Gain(), 0);

  EXPECT_FALSE(Mixer->SetFloat("Music", NAN));
  EXPECT_FALSE(Mixer->SetFloat("", 0));
  EXPECT_THAT(Logged.TakeErrors(), SizeIs(2));
  EXPECT_EQ(Mixer->GetFloat("Music"), -80);
}

TEST_F(AudioTest, AOneShotAtAPlaceFadesWithDistanceAndTidiesUp) {
  Player->Stop();
  SceneObject::Create("Ears")->AddComponent<AudioListener>()->GetTransform().SetEulerAngles({0, 90, 0});
  Audio::PlayAt(Beep, {0, 0, 4}, 0.5f);
  EXPECT_NEAR(Gain(), 0.125f, 1e-5);
  EXPECT_THAT(Audio::Playing()[0].Direction, IsNear(Vector3::Left));
  Step(52);
  EXPECT_THAT(Scenes::FindAll<AudioPlayer>(), SizeIs(1));
}

TEST_F(AudioTest, SoundFilesAreRead) {
  const Samples tone = Beep->GetDecoder()();
  const std::pair<std::string, int> formats[] = {{"a.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16},
                                                 {"a.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS},
                                                 {"a.mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III}};
  for (const auto& [name, format] : formats) {
    SF_INFO info{.samplerate = tone.Rate, .channels = 1, .format = format};
    SNDFILE* file = sf_open((App.UserFolder() / name).c_str(), SFM_WRITE, &info);
    sf_write_short(file, tone.Values.data(), std::ssize(tone.Values));
    sf_close(file);
    Sandbox::AddContent({{name, Files::Read(App.UserFolder() / name)}});
    const Ref<AudioClip> clip = Assets::Load<AudioClip>(name);
    EXPECT_NEAR(clip->Length(), 1, 0.06) << name;
    EXPECT_NEAR(Peak(clip->GetDecoder()()), 0.5f, 0.05) << name;
  }
  Sandbox::AddContent({{"broken.wav", "RIFF and nothing more"}});
  EXPECT_FALSE(Assets::Load<AudioClip>("broken.wav"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("broken.wav")));
}

TEST_F(AudioTest, TheDevicePlaysWhatTheEngineSays) {
  auto output = OpenAlOutput::OpenRecorder();
  ASSERT_TRUE(output);
  const auto listen = [&recorder = *output] {
    Step();
    recorder.Record(0.05f);  // changes are faded in
    return recorder.Record(0.05f);
  };
  Audio::SetOutput(std::move(output));

  const float quiet = Peak(listen());
  Mixer->SetFloat("Music", 0);
  EXPECT_GT(quiet, 0.01f);
  EXPECT_NEAR(Peak(listen()) / quiet, 10, 0.2);

  SceneObject::Create("Ears")->AddComponent<AudioListener>()->GetTransform().SetPosition({-1, 0, 0});
  Player->Spatial = true;
  const Samples fromTheRight = listen();
  EXPECT_GT(Peak(fromTheRight, 1), 2 * Peak(fromTheRight, 0));

  Player->Stop();
  EXPECT_LT(Peak(listen(), 1), 0.001f);
}

TEST_F(AudioTest, ADeviceIsHeardWheneverItComes) {
  isUnplugged = true;
  auto output = OpenAlOutput::OpenRecorder();
  ASSERT_TRUE(output);
  OpenAlOutput& recorder = *output;
  Audio::SetOutput(std::move(output));
  Player->Loop = true;
  for (const char* warning : {"no sound device", "sound device is gone"}) {
    isUnplugged = true;
    Advance(5);
    EXPECT_THAT(Logged.TakeWarnings(), ElementsAre(HasSubstr(warning)));
    isUnplugged = false;
    Advance(2);
    recorder.Record(0.05f);
    EXPECT_GT(Peak(recorder.Record(0.05f)), 0.01f);
  }
}

// How often the wave goes up through 0 in that second of the left side.
int FrequencyAt(const Samples& samples, float second) {
  const auto at = [&](int frame) { return samples.Values[frame * samples.Channels]; };
  const int start = static_cast<int>(second * samples.Rate) + samples.Rate / 10;
  int rises = 0;
  for (int frame = start; frame < start + samples.Rate * 8 / 10; ++frame) rises += at(frame) < 0 && at(frame + 1) >= 0;
  return RoundHalfUp(rises / 0.8);
}

TEST_F(AudioTest, ASongPlaysItsNotesAndItsChords) {
  Sandbox::AddContent({{"Song.wav.asset", R"({Class: SongClip, Beat: 1, Sections: [Am, Eb7], Voices: [
    {Wave: Sine, Lowest: c4, Notes: [a4 _ f#4 . r R 1 2, bb4 3 4 5]}]})"}});
  const Ref<AudioClip> song = Assets::Load<AudioClip>("Song.wav");
  const Samples samples = song->GetDecoder()();
  EXPECT_EQ(song->Length(), 16);
  EXPECT_EQ(samples.Values.size(), 16u * samples.Rate * samples.Channels);
  // The last: bb4, and of eb4 g4 bb4 db5 counted from c#4 (the seventh) on, the third to the fifth.
  const int expected[] = {440, 440, 370, 0, 440, 880, 262, 330, 466, 392, 466, 554, 466, 392, 466, 554};
  for (int beat = 0; beat < 16; ++beat) EXPECT_NEAR(FrequencyAt(samples, beat), expected[beat], 3) << beat;
}

TEST_F(AudioTest, AMistakeInASongIsReportedAndItIsSilent) {
  const std::string cases[] = {"[H], Voices: [Notes: [c4]]", "[Cmaj], Voices: [Notes: [c4]]",
                               "[C], Voices: [Notes: [x]]",  "[C], Voices: [Notes: ['']]",
                               "[C], Voices: [Volume: 1]",   "[C], Beat: 0"};
  for (const std::string& song : cases) {
    static int count = 0;
    const std::string name = Format("Song{0}.wav", ++count);
    Sandbox::AddContent({{name + ".asset", "{Class: SongClip, Sections: " + song + "}"}});
    EXPECT_EQ(Assets::Load<AudioClip>(name)->Length(), 0) << song;
    EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr(name.substr(0, 5)))) << song;
  }
}

TEST_F(AudioTest, NoFrameWaitsForALongClip) {
  for (const char* name : {"A", "B"}) {
    Sandbox::AddContent({{Format("{0}.wav.asset", name),
                          "{Class: SongClip, Beat: 1, Sections: [C C], Voices: [{Notes: [c4 . . .]}]}"}});
  }
  auto output = OpenAlOutput::OpenRecorder();
  ASSERT_TRUE(output);
  OpenAlOutput& recorder = *output;
  Audio::SetOutput(std::move(output));
  Mixer->SetFloat("Music", 0);
  Player->Loop = true;
  const auto play = [&](const char* name) {
    Player->Clip = Assets::Load<AudioClip>(name);
    Player->Play();
    Step();
    recorder.Record(0.05f);  // changes are faded in
    EXPECT_LT(Peak(recorder.Record(0.05f)), 0.001f);
  };
  const auto finish = [&] {
    Workers::WaitUntilIdle();
    Step(60);
    return Peak(recorder.Record(0.5f));
  };
  play("A.wav");
  EXPECT_GT(finish(), 0.1f) << "it begins with its beginning, though that is late";
  play("B.wav");
  Player->Clip->Destroy();
  EXPECT_LT(finish(), 0.001f);
}

TEST_F(AudioTest, NoDeviceIsOneLineAndNoError) {
  setenv("ALSOFT_DRIVERS", "wave", 1);  // which cannot open without a file name
  Audio::SetOutput(OpenAlOutput::Open());
  Advance(5);
  EXPECT_THAT(Logged.TakeWarnings(), ElementsAre(HasSubstr("no sound device")));
}

}  // namespace
