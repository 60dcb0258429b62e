#include "battle/objects/looks/Variations.h"

#include "engine/audio/AudioPlayer.h"
#include "engine/base/types/Describe.h"
#include "framework/game/extensions/Containers.h"

using namespace engine;

void RandomSetActive::OnEnable() {
  if (!randomObjPoll.empty()) ExtensionMethods::SelectOne(randomObjPoll)->SetActive(true);
}

void RandomSetActive::HideAll() {
  for (const Ref<SceneObject>& member : randomObjPoll) {
    if (member) member->SetActive(false);
  }
}

void AudioRandomSampling::OnFrame() {
  constexpr int MostDraws = 7;
  if (loopPlay || audioClips.empty()) return;
  const Ref<AudioPlayer> player = GetComponent<AudioPlayer>();
  if (!player || player->IsPlaying()) return;
  lastClip = player->Clip;
  for (int draw = 0; draw < MostDraws; ++draw) {
    randomResult = audioClips[draws_.Range(0, static_cast<int>(audioClips.size()))];
    if (randomResult != lastClip) break;
  }
  player->Clip = randomResult;
  player->Play();
}

DESCRIBE(RandomSetActive) { type.Inherits<Component>().Fields<&RandomSetActive::randomObjPoll>(); }

DESCRIBE(AudioRandomSampling) {
  using T = AudioRandomSampling;
  type.Inherits<Component>().Fields<&T::audioClips, &T::loopPlay>().State<&T::lastClip, &T::randomResult>();
}
