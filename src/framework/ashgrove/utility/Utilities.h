#pragma once
#include <string>

// Random texts and numbers from a generator of their own, which leaves the game's shared one alone.
namespace Ashgrove::Utility::Utilities {

// Drawn from `custom` and the chosen ones of digits, lower case, upper case and punctuation. Throws
// std::invalid_argument when there is nothing to draw from.
std::string GetRandomString(int length, bool useNum, bool useLow, bool useUpp, bool useSpe, std::string_view custom);
// The local clock's ticks, all of them or their low 32 bits, then "#0x" and random hexadecimal digits.
std::string GetTickWithRandString(bool longTick, int randStringLength);

// Both ends are included. Throws std::out_of_range when `min` is above `max`.
int GetRandomNumber(int min, int max);
double GetRandomNumber(double min, double max);
float GetRandomNumber(float min, float max);

}  // namespace Ashgrove::Utility::Utilities
