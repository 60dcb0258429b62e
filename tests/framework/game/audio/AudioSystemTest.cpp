#include "framework/game/audio/AudioSystem.h"

#include "../Staging.h"
#include "engine/audio/Audio.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioOutput.h"
#include "engine/audio/AudioPlayer.h"
#include "engine/audio/OpenAlOutput.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/battle/FlowEvents.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "framework/game/audio/nodes/AudioNode.h"
#include "framework/game/effects/EffectOperations.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/time/CoroutineSystem.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

const std::string ConfigAddress = "Assets/_Assets_HotFix/Config/Others/AudioNodeConfig.asset";
const std::string ConfigHead = "Class: AudioNodeConfig\nAudioMixer: Assets/_Assets_HotFix/Audio/GameMixer.asset\n";

std::string Heard() {
  std::vector<std::string> names;
  for (const Sound& sound : Audio::Playing()) names.push_back(sound.Clip->Name);
  return Text::Join(names, " ");
}

float Gain() { return Audio::Playing().at(0).Gain; }
float GainOf(float decibels) { return std::pow(10.0f, decibels / 20); }

// Every clip lasts one second.
class GameAudio : public GameTest {
 protected:
  GameAudio() {
    for (const char* name : {"BSE_A", "BSE_B", "BGM_A", "BGM_B", "Plain"}) {
      Sandbox::AddContent(
          {{Format("Assets/_Assets_HotFix/Audio/{0}.wav.asset", name), "{Class: ToneClip, Tones: [[440, 1]]}"}});
    }
    Sandbox::AddContent({{ConfigAddress, ConfigHead + R"(
audioBGMDatas: [{audioNode: 遭遇BOSS, clipName: BGM_B}]
audioSEDatas: [[玩家冲刺, [BSE_A]], [激光A开火循环, [BSE_A, BSE_B]]])"}});
    Sounds.Init();
  }

  Ref<AudioPlayer> Play(Callback<> onEnd = nullptr, int limit = -1) {
    return Sounds.PlaySE(AudioType::Battle, "BSE_A", {}, onEnd, limit);
  }
  static Ref<AudioNode> Node(const std::string& components) {
    return Staged("Components: [" + components + "]")->GetComponent<AudioNode>();
  }

  AudioSystem& Sounds = *AudioSystem::Instance();
  GameSettings& Settings = *GameSettings::Instance();
};

TEST_F(GameAudio, SoundsAndMusicFollowTheirOwnSettings) {
  Play();
  EXPECT_NEAR(Gain(), GainOf(-2.326f), 1e-3);
  Settings.SetSEVolume(0);
  EXPECT_NEAR(Gain(), GainOf(-48), 1e-5);
  Settings.SetSEMute(true);
  EXPECT_FALSE(Play());
  Advance(1.1f);

  Sounds.PlayBGM("BGM_A");
  Settings.SetBGMVolume(0.3f);
  EXPECT_NEAR(Gain(), GainOf(-12.55f), 1e-3);
  Sounds.SetMaindBEx(0.5f);
  EXPECT_NEAR(Gain(), GainOf(-42.55f), 1e-4);
  Settings.SetBGMMute(true);
  EXPECT_EQ(Gain(), 0);
}

TEST_F(GameAudio, MusicFadesOutBeforeTheLatestPieceBegins) {
  Sounds.PlayBGM("BGM_A");
  const float full = Gain();
  Sounds.PlayBGM("BGM_A");
  Advance(0.2f);
  Sounds.PlayBGM("BGM_B");
  Advance(0.4f);
  EXPECT_EQ(Heard(), "BGM_A");
  EXPECT_LT(Gain(), full / 100);
  Advance(3);
  EXPECT_EQ(Heard(), "BGM_B");
  EXPECT_EQ(Gain(), full);

  Sounds.PlayBGM("BGM_A");
  Advance(0.4f);
  Sounds.StopBGM();
  Advance(1);
  EXPECT_EQ(Heard(), "");
  Sounds.PlayBGM("BGM_A");
  EXPECT_EQ(Gain(), full);
}

TEST_F(GameAudio, APieceThatPlaysAsASoundGivesWayToMusic) {
  int ends = 0;
  Sounds.PlaySE(AudioType::Bonus, "BGM_A", {}, [&] { ++ends; });
  Play();
  Sounds.PlayPiece(BGMNode::遭遇BOSS);
  EXPECT_EQ(Heard(), "BGM_B BSE_A");
  Advance(1.1f);
  EXPECT_EQ(ends, 0);
}

TEST_F(GameAudio, ALimitLetsOneMoreCopyPlayAndThePlayersAreUsedAgain) {
  const int players = Sounds.GetTransform().ChildCount();
  for (int round = 0; round < 2; ++round) {
    EXPECT_TRUE(Play(nullptr, 2) && Play(nullptr, 2) && Play(nullptr, 2));
    EXPECT_FALSE(Play(nullptr, 2));
    Advance(1.1f);
  }
  EXPECT_EQ(Sounds.GetTransform().ChildCount(), players + 2);
  EXPECT_FALSE(Sounds.PlaySE(AudioType::BGM, "BGM_A"));
}

TEST_F(GameAudio, SoundsEndThoughTheBattleIsClearedMeanwhile) {
  int ends = 0;
  for (int copy = 0; copy < 2; ++copy) Play([&] { ++ends; }, 1);
  EventManager::TriggerEvent(BattleClearEvent());
  CoroutineSystem::Instance()->KillAll();
  EXPECT_TRUE(Sounds.MapNameToAudioData().empty());
  Advance(1.1f);
  EXPECT_EQ(ends, 2);
  EXPECT_TRUE(Play(nullptr, 1));
}

TEST_F(GameAudio, TheCrowdOfPlayersThatABattleNeededGoesWithIt) {
  const int players = Sounds.GetTransform().ChildCount();
  for (int copy = 0; copy < 4; ++copy) Play();
  EventManager::TriggerEvent(BattleClearEvent());
  Advance(1.1f);
  EXPECT_EQ(Sounds.GetTransform().ChildCount(), players);
  EXPECT_TRUE(Play() && Play());
}

TEST_F(GameAudio, AStoppedSoundsEndSparesThePlayersNextSound) {
  std::string ends;
  const Ref<AudioPlayer> player = Play([&] { ends += "first"; });
  Advance(0.6f);
  Sounds.StopSE(AudioType::Battle, player);
  ASSERT_EQ(Play([&] { ends += "second"; }), player);
  Advance(0.6f);
  EXPECT_EQ(Heard() + ends, "BSE_A");
  Advance(0.6f);
  EXPECT_EQ(Heard() + ends, "second");
}

TEST_F(GameAudio, AClipThatCannotBePlayedIsReportedAndTakesNoPlayer) {
  const int players = Sounds.GetTransform().ChildCount();
  EXPECT_FALSE(Sounds.PlaySE(AudioType::Battle, "Plain") || Sounds.PlaySE(AudioType::Battle, "BSE_Gone"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("no label"), HasSubstr("missing")));
  Play();
  EXPECT_EQ(Sounds.GetTransform().ChildCount(), players);
  EXPECT_EQ(AudioLable::TypeOfClip("SSE_BGM_x"), AudioType::BGM);
}

TEST_F(GameAudio, NodesPlayOnTheirTrigger) {
  using Act = void (*)(SceneObject&);
  const std::pair<std::string, Act> cases[] = {
      {"Button, AudioSENode: {triggerType: OnClick", [](SceneObject& o) { o.GetComponent<Button>()->OnClick(); }},
      {"Toggle, AudioSENode: {triggerType: OnClick", [](SceneObject& o) { o.GetComponent<Toggle>()->SetIsOn(true); }},
      {"AudioSENode: {triggerType: OnDisable", [](SceneObject& o) { o.SetActive(false); }},
      {"ParticleSystem, AudioSENodeNew: {triggerType: Effect",
       [](SceneObject& o) { ExtensionMethods::StartAllEffect(o); }},
      {"AudioSENode: {Delay: 0.5", [](SceneObject&) { Sandbox::Advance(0.6f); }},
  };
  for (const auto& [components, act] : cases) {
    const Ref<AudioNode> node = Node(components + ", node: 玩家冲刺}");
    EXPECT_EQ(Heard(), "") << components;
    act(node->Owner());
    EXPECT_EQ(Heard(), "BSE_A") << components;
    Advance(1.1f);
  }
  Node("AudioSENode, AudioBGMNode, AudioBGMNode: {node: 遭遇BOSS}");
  EXPECT_EQ(Heard(), "BGM_B");
}

TEST_F(GameAudio, ASoundDrawsNoneOfTheNumbersThatABattleDraws) {
  Random::Replace([]() -> double { throw std::logic_error("drawn from"); });
  Random::Aside() = Random::Source();
  Node("AudioSENode: {node: 激光A开火循环}, AudioSELoopNode: {node: 激光A开火循环}");
  EXPECT_NE(Heard(), "");
}

TEST_F(GameAudio, ANodeThatSoundsWhenDisabledSurvivesTheQuit) {
  Node("AudioSENode: {triggerType: OnDisable, node: 玩家冲刺}");
}

TEST_F(GameAudio, ChainsPlayTheirClipsInTurn) {
  const std::pair<const char*, const char*> cases[] = {
      {"AudioSEQueueNode: {node: 激光A开火循环}", "BSE_A,BSE_B,,"},
      {"AudioSEQueueLoopNode: {node: 激光A开火循环}", "BSE_A,BSE_B,BSE_B,"},
      {"AudioSELoopNode: {node: 玩家冲刺, loopDelay: 1}", ",BSE_A,BSE_A,"},
  };
  for (const auto& [component, expected] : cases) {
    const Ref<AudioNode> node = Node(component);
    std::string heard;
    for (int clip = 0; clip < 3; ++clip, Advance(1.1f)) heard += Heard() + ',';
    EXPECT_EQ(heard, expected);
    node->Stop();
    EXPECT_EQ(Heard(), "") << component;
  }
}

TEST_F(GameAudio, ALoopOutlastsDisablingUnlessToldOtherwiseButNotDestruction) {
  Node("AudioSELoopNode: {node: 玩家冲刺, isStopOnDisable: true}")->Owner().SetActive(false);
  const Ref<AudioNode> lasting = Node("AudioSELoopNode: {node: 玩家冲刺, loopDelay: 0.5}");
  lasting->Play();
  lasting->Owner().SetActive(false);
  Advance(2);
  EXPECT_EQ(Heard(), "BSE_A");
  lasting->Owner().Destroy();
  Advance(1.1f);
  EXPECT_EQ(Heard(), "");
}

TEST_F(GameAudio, ALoopIsHeardOnceTheSoundsAreSwitchedOn) {
  Settings.SetSEMute(true);
  Node("AudioSELoopNode: {node: 玩家冲刺}");
  Advance(2);
  EXPECT_EQ(Heard(), "");
  Settings.SetSEMute(false);
  Advance(1.1f);
  EXPECT_EQ(Heard(), "BSE_A");
}

TEST_F(GameAudio, ALoopNeedsAClipBesidesItsHead) {
  Node("AudioSEQueueLoopNode: {node: 玩家冲刺}");
  EXPECT_THAT(Logged.TakeErrors(),
              ElementsAre("音频节点玩家冲刺 样本数量 不足以播放循环音效 ，请检查音频节点配置文件！"));
  EXPECT_EQ(Heard(), "");
}

using GameAudioSetUp = GameTest;

TEST_F(GameAudioSetUp, FaultyEntriesAreReportedAndTheRestIsRead) {
  Sandbox::AddContent({{ConfigAddress, ConfigHead + "audioSEDatas: [[空], [空], [Nonsense], [抽卡_防具开箱机械声]]"}});
  const auto& sounds = AudioSystem::Instance()->Init()->MapSENodeToData();
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre("音频配置文件 SE节点类型重复  空", HasSubstr("Nonsense")));
  EXPECT_THAT(sounds.Keys(), ElementsAre(SENode{42}, SENode{201}));
}

TEST_F(GameAudioSetUp, WithoutAMixerTheGameIsSilent) {
  Sandbox::AddContent({{ConfigAddress, "Class: AudioNodeConfig"}});
  AudioSystem::Instance()->Init()->PlayBGM("BGM_Hangar");
  EXPECT_FALSE(AudioSystem::Instance()->PlaySE(AudioType::System, "SSE_Click"));
  EXPECT_THAT(Logged.TakeErrors(), ElementsAre(HasSubstr("AudioNodeConfig")));
  EXPECT_EQ(Heard(), "");
}

TEST_F(GameAudioSetUp, TheShippedConfigurationNamesOnlyClipsThatExist) {
  AudioSystem& audio = *AudioSystem::Instance()->Init();
  audio.InitAudioResData();
  const auto& clips = audio.MapNameToAudioData();
  EXPECT_EQ(audio.MapBGMNodeToData().size(), 6u);
  for (const auto& [node, piece] : audio.MapBGMNodeToData())
    EXPECT_TRUE(clips.Contains(piece.clipName)) << piece.clipName;
  for (const auto& [node, sound] : audio.MapSENodeToData()) {
    for (const std::string& name : sound.clipNames) EXPECT_TRUE(clips.Contains(name)) << name;
  }
}

// As the loudness of what small speakers play, which is little below 200 Hz.
float Loudness(const Samples& samples) {
  const float share = std::exp(-2 * Pi * 200 / static_cast<float>(samples.Rate));
  float passed = 0, last = 0;
  double sum = 0;
  for (size_t i = 0; i < samples.Values.size(); i += samples.Channels) {
    const float value = static_cast<float>(samples.Values[i]) / 32768;
    passed = share * (passed + value - std::exchange(last, value));
    sum += passed * passed;
  }
  return static_cast<float>(std::sqrt(sum * samples.Channels / static_cast<double>(samples.Values.size())));
}

TEST_F(GameAudioSetUp, TheShippedMusicIsLongAndABossIsTheLoudest) {
  float before = 0.02f;
  for (const char* name : {"BGM_Hangar", "BGM_Battle", "BGM_Boss"}) {
    const Ref<AudioClip> piece = GameHelper::LoadAudioClip(name);
    const Samples samples = piece->GetDecoder()();
    EXPECT_GE(piece->Length(), 55) << name;
    EXPECT_LT(std::ranges::max(samples.Values), 30000) << name << " would be clipped under the sounds";
    EXPECT_GT(Loudness(samples), std::exchange(before, Loudness(samples) * 1.05f)) << name;
  }
}

TEST_F(GameAudioSetUp, ThePlayersHitsAreHeardOverTheBossTheme) {
  const float theme = Loudness(GameHelper::LoadAudioClip("BGM_Boss")->GetDecoder()());
  for (const std::string& name :
       AudioSystem::Instance()->Init()->MapSENodeToData().At(SENode::突击步枪子弹命中).clipNames) {
    Samples hit = GameHelper::LoadAudioClip(name)->GetDecoder()();
    hit.Values.resize(hit.Rate * 3 / 100);
    EXPECT_GT(Loudness(hit), 2 * theme) << name;
  }
}

TEST_F(GameAudioSetUp, ABeamSoundsWithoutAGap) {
  AudioSystem::Instance()->Init();
  auto output = OpenAlOutput::OpenRecorder();
  ASSERT_TRUE(output);
  OpenAlOutput& recorder = *output;
  Audio::SetOutput(std::move(output));
  for (const char* node : {"激光A开火循环", "喷射器A开火循环"}) {
    const Ref<SceneObject> weapon = Staged(std::string("Components: [AudioSELoopNode: {node: ") + node + "}]");
    std::vector<float> heard;
    for (int frame = 0; frame < 400; ++frame) {
      Step();
      heard.push_back(Loudness(recorder.Record(Sandbox::FrameTime)));
    }
    heard.erase(heard.begin(), heard.begin() + 5);
    EXPECT_GT(std::ranges::min(heard), 0.3f * std::ranges::max(heard)) << node;
    weapon->Destroy();
    Advance(6);
  }
}

TEST_F(GameAudioSetUp, SettingsHaveDefaultsAndSurviveARestart) {
  const auto all = [] {
    GameSettings& s = *GameSettings::Instance();
    return std::tuple(s.IsBGMMute(), s.IsSEMute(), s.GetBGMVolume(), s.GetSEVolume(), s.GetBattleRushSensitivity(),
                      s.GetBattleRushButtonOn(), s.GetBattleSkillIconPos(), s.GetBattleCameraD(), s.GetBattleCameraR());
  };
  EXPECT_EQ(all(), std::tuple(false, false, 0.8f, 0.8f, 1.0f, false, 0, -1.0f, -1.0f));
  GameSettings& settings = *GameSettings::Instance();
  settings.SetBGMMute(true);
  settings.SetBGMVolume(0.1f);
  settings.SetSEVolume(1);
  settings.SetBattleRushSensitivity(2);
  settings.SetBattleRushButtonOn(true);
  settings.SetBattleSkillIconPos(2);
  settings.SetBattleCameraD(0.25f);
  settings.SetBattleCameraR(0.5f);
  App.Restart();
  EXPECT_EQ(all(), std::tuple(true, false, 0.1f, 1.0f, 2.0f, true, 2, 0.25f, 0.5f));
  AudioSystem::Instance()->Init()->PlayBGM("BGM_Hangar");
  EXPECT_EQ(Gain(), 0);
  EXPECT_FLOAT_EQ(AudioSystem::Instance()->bgmdB(), -24);

  PlayerPrefsMgr::SetInt("SEMute", 1);
  EXPECT_FALSE(GameSettings::Instance()->IsSEMute());
  EXPECT_TRUE(GameSettings::Instance()->Init()->IsSEMute());
}

}  // namespace
