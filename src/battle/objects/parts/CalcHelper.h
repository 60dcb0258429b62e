#pragma once

namespace CalcHelper {

// With a chance of `criRate` percent, `cri` percent of the value; else the value.
float CalcCritAtk(int value, float cri, float criRate);

}  // namespace CalcHelper
