#pragma once
#include <filesystem>
#include <optional>
#include <string>

namespace Server {

// One account's file, which no second game can open while this lives, unless its drive knows no locks. Failures are
// FileErrors.
class AccountFile {
 public:
  // The name must be a plain file name without "|".
  AccountFile(const std::filesystem::path& folder, const std::string& name);
  ~AccountFile();
  AccountFile(const AccountFile&) = delete;

  const std::filesystem::path& Path() const { return path_; }
  // None for an account that is new.
  std::optional<std::string> Read() const;
  void Write(std::string_view text) const;

 private:
  std::filesystem::path path_;
  int lock_ = -1;
};

}  // namespace Server
