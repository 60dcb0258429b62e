#include "engine/audio/AudioListener.h"

#include "engine/base/types/Describe.h"

namespace engine {
namespace {

std::vector<AudioListener*> listeners;

}  // namespace

Ref<AudioListener> AudioListener::Current() { return listeners.empty() ? nullptr : listeners.back(); }
void AudioListener::OnEnable() { listeners.push_back(this); }
void AudioListener::OnDisable() { std::erase(listeners, this); }

DESCRIBE(AudioListener) { type.Inherits<Component>().Methods<&AudioListener::Current>(); }

}  // namespace engine
