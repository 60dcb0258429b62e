#pragma once
#include <string>

#include "engine/base/Callback.h"

namespace GameHelper {

// One row of the name table; either part may be empty.
struct NameParts {
  std::string Prefix;
  std::string Suffix;
};

extern std::vector<std::string> Array_preName;
extern std::vector<std::string> Array_afterName;

// The data layer says where the rows come from; it lasts until the application shuts down.
void SetNamePartsSource(engine::Function<std::vector<NameParts>()> source);

void InitRandNameList();
// A part that repeats the last name's is drawn once more. Throws when there is no prefix or no suffix.
std::string GetRandomName();

}  // namespace GameHelper
