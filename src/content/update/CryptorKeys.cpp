#include "content/update/CryptorKeys.h"

#include <algorithm>
#include <mutex>

#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Format.h"
#include "engine/base/types/Describe.h"

using namespace engine;

namespace Ovarin::Cryption {
namespace {

std::mutex mutex;
std::filesystem::path file;
std::optional<CryptorKeys> current;

CryptorKeys ReadKeys() {
  const auto keys = Json::Read<CryptorKeys>(Files::Read(file));
  const std::vector<int32_t>& table = keys.KEY_NUM;
  const bool ascends = std::ranges::adjacent_find(table, std::greater_equal()) == table.end();
  if (table.size() != 62 || !ascends || table.front() < 0 || table.back() != 255 || keys.PadText.size() != 16) {
    throw FormatError(Format("{0} needs 62 ascending numbers up to 255 and a pad text of 16 bytes", file));
  }
  return keys;
}

}  // namespace

void CryptorKeys::UseContent(const std::filesystem::path& folder) {
  const std::lock_guard lock(mutex);
  file = folder / Address;
  current.reset();
}

CryptorKeys CryptorKeys::Current() {
  const std::lock_guard lock(mutex);
  if (!current) current = ReadKeys();
  return *current;
}

int32_t CryptorKeys::GetClosestKeyNumber(int32_t number) const {
  const auto above = std::ranges::upper_bound(KEY_NUM, number);
  if (above == KEY_NUM.begin()) return KEY_NUM.front();
  return above[-1] == number ? static_cast<int32_t>(above - 1 - KEY_NUM.begin()) : above[-1];
}

DESCRIBE(CryptorKeys) { type.Fields<&CryptorKeys::KEY_NUM, &CryptorKeys::PadText>(); }

}  // namespace Ovarin::Cryption
