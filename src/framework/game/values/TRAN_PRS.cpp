#include "framework/game/values/TRAN_PRS.h"

#include "engine/base/types/Describe.h"

using namespace engine;

DESCRIBE(TRAN_PRS) {
  type.Fields<&TRAN_PRS::pos, &TRAN_PRS::rot, &TRAN_PRS::siz>().Constructor<Vector3, Quaternion, Vector3>();
}
