#pragma once
#include "engine/base/math/Quaternion.h"

// A transform's local position, rotation and scale.
struct TRAN_PRS {
  engine::Vector3 pos;
  engine::Quaternion rot;
  engine::Vector3 siz;

  DESCRIBED(TRAN_PRS)
};
