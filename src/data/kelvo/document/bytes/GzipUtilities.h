#pragma once
#include <atomic>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Torvane::IO::Kelvo::Utilities {

struct GzipError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// How many bytes may be unpacked from one file, however its streams are nested. Threads may share it.
class UnpackBudget {
 public:
  explicit UnpackBudget(size_t packedSize);
  // For bytes that were unpacked within a budget before.
  static UnpackBudget ForCheckedData() { return UnpackBudget(INT32_MAX); }

  size_t Left() const { return left_; }
  // Throws GzipError when that many are not left.
  void Spend(size_t bytes);

 private:
  std::atomic<size_t> left_;
};

namespace GzipUtilities {

std::string Compress(std::string_view bytes);
// A gzip stream that holds the bytes as they are: for those that are packed already.
std::string Store(std::string_view bytes);
// Of one gzip member. Throws GzipError when it is damaged or unpacks to more than the budget.
std::string Decompress(std::string_view bytes, UnpackBudget& budget);
std::string Decompress(std::string_view bytes);

}  // namespace GzipUtilities
}  // namespace Torvane::IO::Kelvo::Utilities
