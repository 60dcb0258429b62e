/*
 * Draws random numbers and texts from one Mersenne Twister that all functions here share. The
 * texts pick each character with the integer overload, so every call moves the same sequence on.
 */
#include "framework/ashgrove/utility/Utilities.h"

#include <random>

#include "engine/base/system/DateTime.h"
#include "engine/base/system/Random.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ashgrove::Utility::Utilities {
namespace {

// Created and seeded at the first draw, then kept for the rest of the run.
std::mt19937& Generator() {
  static std::mt19937 generator(Random::Aside().Range(0, INT32_MAX));
  return generator;
}

}  // namespace

std::string GetRandomString(int length, bool useNum, bool useLow, bool useUpp, bool useSpe, std::string_view custom) {
  // Decoded to code points, so a character of several bytes is drawn whole and length counts
  // characters, not bytes. A repeated one is likelier: "aab" alone gives a in two of three draws.
  std::u32string pool = Text::Decode(custom);
  if (useNum) pool += U"0123456789";
  if (useLow) pool += U"abcdefghijklmnopqrstuvwxyz";
  if (useUpp) pool += U"ABCDEFGHIJKLMNOPQRSTUVWXYZ";
  if (useSpe) pool += UR"(!"#$%&'()*+,-./:;<=>?@[\]^_`{|}~)";
  // A length of 0 or less needs no pool and gives an empty text.
  if (pool.empty() && length > 0) throw std::invalid_argument("a random text needs characters to draw from");

  std::string text;
  for (int i = 0; i < length; ++i) Text::Append(text, pool[GetRandomNumber(0, static_cast<int>(pool.size()) - 1)]);
  return text;
}

std::string GetTickWithRandString(bool longTick, int randStringLength) {
  // Cut to 32 bits, the ticks can come out negative: 0x180000000 becomes -2147483648.
  const int64_t ticks = DateTime::Now().Ticks();
  return Format("{0}#0x{1}", longTick ? ticks : static_cast<int32_t>(ticks),
                GetRandomString(randStringLength, true, false, false, false, "ABCDEF"));
}

int GetRandomNumber(int min, int max) {
  // The distribution requires min <= max, so this check must precede it.
  if (min > max) throw std::out_of_range("no random number lies in that range");
  return std::uniform_int_distribution(min, max)(Generator());
}

double GetRandomNumber(double min, double max) {
  // Scales a draw from 0 up to 1: for 2 to 6, a draw of 0.25 gives 3.
  return (max - min) * std::uniform_real_distribution()(Generator()) + min + std::numeric_limits<double>::denorm_min();
}

// The conversion to double selects the overload above; with floats this would call itself.
float GetRandomNumber(float min, float max) { return static_cast<float>(GetRandomNumber(double{min}, double{max})); }

DESCRIBE_NAMESPACE(Ashgrove::Utility::Utilities) {
  type.Methods<&GetRandomString, &GetTickWithRandString>()
      .Method<Overload<int(int, int)>(&GetRandomNumber)>("GetRandomNumber")
      .Method<Overload<double(double, double)>(&GetRandomNumber)>("GetRandomNumber");
}

}  // namespace Ashgrove::Utility::Utilities
