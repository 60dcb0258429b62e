#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/types/Described.h"

namespace Ovarin::Cryption {

// The setting that the writer and every reader of a container must share. It scrambles and protects nothing.
struct CryptorKeys {
  static constexpr std::string_view Address = "Resources/Ovarin/CryptorKeys.json";

  std::vector<int32_t> KEY_NUM;  // 62 ascending bucket numbers, the last of them 255
  std::string PadText;           // 16 bytes

  // The application names its data folder when it starts; a tool does so itself.
  static void UseContent(const std::filesystem::path& folder);
  // Read on first use, on any thread. Throws when the file is missing or breaks the rules above.
  static CryptorKeys Current();

  // The key table's position of that number, or else the greatest entry below it, or else the first.
  int32_t GetClosestKeyNumber(int32_t number) const;

  DESCRIBED(CryptorKeys)
};

}  // namespace Ovarin::Cryption
