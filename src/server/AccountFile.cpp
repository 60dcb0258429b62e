#include "server/AccountFile.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <system_error>

#include "engine/base/Log.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Format.h"

using namespace engine;

namespace Server {

AccountFile::AccountFile(const std::filesystem::path& folder, const std::string& name)
    : path_(folder / (name + ".json")) {
  constexpr std::string_view Separators("/\\|\0", 4);  // of paths, and of the parts of a login
  if (name.empty() || name.find_first_of(Separators) != name.npos)
    throw FileError(Format("\"{0}\" cannot be the name of an account", name));
  Files::MakeFolder(folder);
  // The file itself is replaced by every write, so another one carries the lock.
  lock_ = open((folder / (name + ".lock")).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (lock_ < 0) {
    const std::string reason = std::generic_category().message(errno);
    throw FileError(Format("cannot keep the account \"{0}\" in {1}: {2}", name, folder.string(), reason));
  }
  if (flock(lock_, LOCK_EX | LOCK_NB) == 0) {
    Files::RemoveUnfinished(path_);
  } else if (errno == EWOULDBLOCK) {
    close(lock_);
    throw FileError(Format("the account \"{0}\" is in use by another game", name));
  } else {
    Log::Warning("The account \"{0}\" is not kept from other games: {1}", name, std::generic_category().message(errno));
  }
}

AccountFile::~AccountFile() { close(lock_); }

std::optional<std::string> AccountFile::Read() const {
  return std::filesystem::exists(path_) ? std::optional(Files::Read(path_)) : std::nullopt;
}

void AccountFile::Write(std::string_view text) const { Files::Write(path_, text, Files::Readers::OwnerOnly); }

}  // namespace Server
