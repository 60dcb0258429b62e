#include "engine/base/system/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <system_error>

#include "engine/base/text/Format.h"

namespace engine::Files {
namespace {

struct Descriptor {
  int Number;
  ~Descriptor() {
    if (Number >= 0) close(Number);
  }
};

FileError Failure(const char* action, const std::filesystem::path& path) {
  const std::string reason = std::generic_category().message(errno);
  return FileError(Format("cannot {0} {1}: {2}", action, path, reason));
}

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
  std::error_code ignored;  // a folder that cannot be made shows when the file is opened
  std::filesystem::create_directories(path.parent_path(), ignored);

  std::string temporary = path.string() + ".XXXXXX";
  const Descriptor file{mkostemp(temporary.data(), O_CLOEXEC)};
  if (file.Number < 0) throw Failure("write", path);
  if (fchmod(file.Number, readers == Readers::OwnerOnly ? 0600 : 0644) != 0 || !WriteAll(file.Number, bytes) ||
      fsync(file.Number) != 0 || rename(temporary.c_str(), path.c_str()) != 0) {
    const FileError error = Failure("write", path);
    unlink(temporary.c_str());
    throw error;
  }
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
