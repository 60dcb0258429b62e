#include "battle/core/IFireOption.h"

#include "engine/base/types/Describe.h"

DESCRIBE(IFireOption) { type.Methods<&IFireOption::FireBegin, &IFireOption::FireShut>(); }
