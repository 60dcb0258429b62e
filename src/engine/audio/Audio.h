#pragma once
// Sound runs by the loop's real time, and the same with and without a device.
#include <memory>
#include <vector>

#include "engine/audio/AudioOutput.h"

namespace engine {

class AudioMixerGroup;

namespace Audio {

// What is heard now, by player and then in the order of starting. Muted sounds are there, paused ones are not.
std::vector<Sound> Playing();

// Plays a clip once at a place in the world, on a player that is made for it and goes with it.
void PlayAt(Ref<AudioClip> clip, Vector3 position, float volume = 1, Ref<AudioMixerGroup> output = nullptr);

// In place of the machine's device, which is opened at start-up unless the application is headless.
void SetOutput(std::unique_ptr<AudioOutput> output);

}  // namespace Audio
}  // namespace engine
