#pragma once
#include <string>
#include <vector>

namespace GameHelper {

extern std::vector<std::string> Array_preName;
extern std::vector<std::string> Array_afterName;

// From the name table, in whose rows either part may be empty.
void InitRandNameList();
// A part that repeats the last name's is drawn once more. Throws when there is no prefix or no suffix.
std::string GetRandomName();

}  // namespace GameHelper
