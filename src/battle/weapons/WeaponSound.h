#pragma once
#include "engine/base/math/Vector.h"
#include "framework/game/audio/AudioNodeNames.h"
#include "framework/game/audio/AudioType.h"

// One of the sound's clips, drawn at random. A sound that is not configured is silent.
void PlayWeaponSound(SENode sound, AudioType type, engine::Vector3 position);
