#include "engine/audio/Audio.h"

#include "engine/audio/AudioListener.h"
#include "engine/audio/AudioPlayer.h"
#include "engine/audio/OpenAlOutput.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Loop.h"

namespace engine::Audio {
namespace {

std::unique_ptr<AudioOutput> device;

void Update() {
  AudioPlayer::AdvanceAll();
  if (device) device->Present(Playing());
}

}  // namespace

std::vector<Sound> Playing() { return AudioPlayer::AllSounds(AudioListener::Current()); }

void PlayAt(Ref<AudioClip> clip, Vector3 position, float volume, Ref<AudioMixerGroup> output) {
  const Ref<SceneObject> object = SceneObject::Create("One-shot sound");
  object->GetTransform().SetPosition(position);
  const Ref<AudioPlayer> player = object->AddComponent<AudioPlayer>();
  player->Output = output;
  player->Spatial = true;
  player->PlayOneShot(clip, volume);
  player->StartRoutine([](Ref<AudioPlayer> player) -> Routine {
    while (player->IsPlaying()) co_await NextFrame();
    player->Owner().Destroy();
  }(player));
}

void SetOutput(std::unique_ptr<AudioOutput> output) { device = std::move(output); }

AT_STAGE(StartAudio, Stage::Engine) {
  Loop::Add(Loop::Phase::Cameras, &Update, 1000);  // when the listener has found its place
  if (!Application::Settings().Headless) device = OpenAlOutput::Open();
}

AT_STAGE(StopAudio, Stage::EngineShutdown) { device.reset(); }

DESCRIBE_NAMESPACE(Audio) { type.Methods<&PlayAt>().Defaults({1.0f, nullptr}); }

}  // namespace engine::Audio
