#include "engine/assets/Assets.h"
#include "engine/audio/AudioPlayer.h"
#include "engine/base/types/Describe.h"
#include "engine/machine/StateMachine.h"
#include "engine/scene/Instantiate.h"
#include "engine/video/VideoPlayer.h"
#include "support/EngineTest.h"

namespace EarlyCallsTesting {

using namespace engine;

// Uses the components behind it, whose turn to be enabled has not come yet.
struct EarlyCaller : Component {
  void OnEnable() override {
    GetComponent<AudioPlayer>()->Play();
    GetComponent<VideoPlayer>()->Play();
    GetComponent<StateMachine>()->SendEvent("GO");
  }

  DESCRIBED(EarlyCaller)
};
DESCRIBE(EarlyCaller) { type.Inherits<Component>(); }

class EarlyCallsTest : public EngineTest {};

TEST_F(EarlyCallsTest, WhatANeighbourAsksWhileTheObjectIsActivatedCounts) {
  Sandbox::AddContent({{"Beep.wav.asset", "{Class: ToneClip, Tones: [[440, 1]]}"},
                       {"Film.mp4.asset", "{Class: FrameSequence, FrameRate: 1, Frames: [{Paint: [{Color: red}]}]}"},
                       {"Early.prefab", R"(
Components:
  - EarlyCaller
  - AudioPlayer: {Clip: Beep.wav, PlayOnEnable: false}
  - VideoPlayer: {Clip: Film.mp4}
  - StateMachine: {States: [{Name: Wait, Transitions: {GO: Run}}, {Name: Run}]})"}});
  const Ref<EarlyCaller> caller = Instantiate(Assets::Load<EarlyCaller>("Early.prefab"));
  for (int use = 0; use < 2; ++use) {
    Step();
    EXPECT_TRUE(caller->GetComponent<AudioPlayer>()->IsPlaying());
    EXPECT_TRUE(caller->GetComponent<VideoPlayer>()->IsPlaying());
    EXPECT_EQ(caller->GetComponent<StateMachine>()->ActiveStateName(), "Run");
    caller->Owner().SetActive(false);
    caller->Owner().SetActive(true);
  }
}

}  // namespace EarlyCallsTesting
