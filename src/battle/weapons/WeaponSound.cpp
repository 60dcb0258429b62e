#include "battle/weapons/WeaponSound.h"

#include "framework/game/audio/AudioSystem.h"

using namespace engine;

void PlayWeaponSound(SENode sound, AudioType type, Vector3 position) {
  const Ref<AudioSystem> audio = AudioSystem::Existing();
  const AudioSEData* data = audio && sound != SENode::空 ? audio->MapSENodeToData().Find(sound) : nullptr;
  if (!data || data->clipNames.empty()) return;
  audio->PlaySE(type, audio->DrawClip(data->clipNames), position, nullptr, data->maxPlayingCount);
}
