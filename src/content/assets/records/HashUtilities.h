#pragma once
#include <filesystem>
#include <string>

#include "engine/base/async/Task.h"

// MD5 as 32 lower-case hexadecimal digits.
namespace Ovarin::HashUtilities {

std::string GetMD5OfBytes(std::string_view bytes);
// Reads the file piece by piece, on any thread. Throws FileError.
std::string GetMD5(const std::filesystem::path& file);
engine::Task<std::string> GetMD5Async(std::filesystem::path file);

}  // namespace Ovarin::HashUtilities
