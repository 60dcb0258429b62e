#include "engine/base/system/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <system_error>

#include "engine/base/system/Random.h"
#include "engine/base/text/Format.h"

namespace engine::Files {
namespace {

struct Descriptor {
  int Number;
  ~Descriptor() {
    if (Number >= 0) close(Number);
  }
};

FileError Failure(const char* action, const std::filesystem::path& path, int reason = errno) {
  return FileError(Format("cannot {0} {1}: {2}", action, path, std::generic_category().message(reason)));
}

// The file that a symbolic link names, which need not be there yet.
std::filesystem::path FollowLinks(std::filesystem::path path) {
  constexpr int MostLinks = 40;  // as many as the system follows
  std::error_code ignored;
  for (int i = 0; i < MostLinks && is_symlink(path, ignored); ++i)
    path = path.parent_path() / read_symlink(path, ignored);
  return path;
}

// Before the random part in the name of a file that Write has not finished.
constexpr std::string_view UnfinishedMark = ".unfinished-";

bool WriteAll(int file, std::string_view bytes) {
  while (!bytes.empty()) {
    const ssize_t written = write(file, bytes.data(), bytes.size());
    if (written < 0 && errno != EINTR) return false;
    if (written > 0) bytes.remove_prefix(written);
  }
  return true;
}

}  // namespace

std::string Read(const std::filesystem::path& path) {
  const Descriptor file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
  struct stat status {};
  if (file.Number < 0 || fstat(file.Number, &status) != 0) throw Failure("read", path);

  std::string bytes(status.st_size + 1, '\0');
  size_t size = 0;
  for (;;) {
    if (size == bytes.size()) bytes.resize(size * 2);
    const ssize_t count = read(file.Number, bytes.data() + size, bytes.size() - size);
    if (count == 0) break;
    if (count < 0 && errno != EINTR) throw Failure("read", path);
    if (count > 0) size += count;
  }
  bytes.resize(size);
  return bytes;
}

void Write(const std::filesystem::path& path, std::string_view bytes, Readers readers) {
  if (path.has_parent_path()) MakeFolder(path.parent_path());

  const std::filesystem::path place = FollowLinks(path);
  const std::string temporary = Format("{0}{1}{2}", place.string(), UnfinishedMark, Random::NewGuid());
  const mode_t mode = readers == Readers::OwnerOnly ? 0600 : 0666;  // less the user's umask
  const Descriptor file{open(temporary.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode)};
  if (file.Number < 0) throw Failure("write", path);
  struct stat replaced {};
  if (readers == Readers::Anyone && stat(place.c_str(), &replaced) == 0) fchmod(file.Number, replaced.st_mode & 0777);
  flock(file.Number, LOCK_EX | LOCK_NB);  // so that another game's RemoveUnfinished leaves it alone
  if (!WriteAll(file.Number, bytes) || fsync(file.Number) != 0 || rename(temporary.c_str(), place.c_str()) != 0) {
    const FileError error = Failure("write", path);
    unlink(temporary.c_str());
    throw error;
  }
}

void RemoveUnfinished(const std::filesystem::path& path) {
  const std::filesystem::path place = FollowLinks(path);
  std::error_code ignored;
  for (const auto& entry : std::filesystem::directory_iterator(place.parent_path(), ignored)) {
    const std::filesystem::path& left = entry.path();
    if (left.stem() != place.filename() || !left.extension().string().starts_with(UnfinishedMark)) continue;
    const Descriptor file{open(left.c_str(), O_RDWR | O_CLOEXEC)};
    if (file.Number >= 0 && flock(file.Number, LOCK_EX | LOCK_NB) == 0) remove(left, ignored);
  }
}

void MakeFolder(const std::filesystem::path& path) {
  std::error_code failure;
  std::filesystem::create_directories(path, failure);
  if (failure) throw Failure("make the folder", path, failure.value());
}

void Flush(const std::filesystem::path& path) {
  const Descriptor file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
  if (file.Number < 0 || fsync(file.Number) != 0) throw Failure("write", path);
}

bool StaysInside(std::string_view relativePath) {
  const std::filesystem::path path = std::filesystem::path(relativePath).lexically_normal();
  return !path.empty() && path.is_relative() && *path.begin() != ".." &&
         relativePath.find('\0') == std::string_view::npos;
}

}  // namespace engine::Files
