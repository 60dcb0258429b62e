#include "engine/audio/AudioListener.h"

#include "engine/base/types/Describe.h"
#include "engine/scene/Roster.h"

namespace engine {

using Listeners = detail::Roster<AudioListener>;

Ref<AudioListener> AudioListener::Current() { return Listeners::All().empty() ? nullptr : Listeners::All().back(); }
void AudioListener::OnEnable() { Listeners::Join(*this); }
void AudioListener::OnDisable() { Listeners::Leave(*this); }

DESCRIBE(AudioListener) { type.Inherits<Component>().Methods<&AudioListener::Current>(); }

}  // namespace engine
