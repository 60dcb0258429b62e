#pragma once
#include "engine/base/Ref.h"

class FireBase;

// Gives a device's flamethrower its reach, its fan in degrees and its hits a second. Other weapon systems are ignored.
void TuneFlame(engine::Ref<FireBase> fire, float range, float angle, float atkSpeed);
