#pragma once
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

namespace engine {

struct FileError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Whole files, from any thread. Failures are FileErrors that name the file.
namespace Files {

enum class Readers { Anyone, OwnerOnly };

std::string Read(const std::filesystem::path& path);
// Writes beside the file, flushes and renames: the file holds either its old or its new bytes. Makes missing folders. A
// symbolic link stays, and the file that it names is written. A file that anyone may read keeps the rights it has.
void Write(const std::filesystem::path& path, std::string_view bytes, Readers readers = Readers::Anyone);
// Removes what a program that was killed in Write has left beside the file, and nothing else.
void RemoveUnfinished(const std::filesystem::path& path);
// With those above it, where they are missing.
void MakeFolder(const std::filesystem::path& path);
// Returns when what was written to the file in another way is on the disk.
void Flush(const std::filesystem::path& path);

// Whether a '/'-separated path stays below the folder it is relative to.
bool StaysInside(std::string_view relativePath);

}  // namespace Files
}  // namespace engine
