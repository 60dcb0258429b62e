/*
 * Packs and unpacks gzip streams, and holds the unpacked volume to a limit that follows from the
 * packed size. Compress and Store differ only in the level they give to Pack. Decompress charges
 * its buffer to an UnpackBudget before growing it, so one budget passed to several calls bounds
 * their sum.
 */
#include "data/kelvo/document/bytes/GzipUtilities.h"

#include <libdeflate.h>

#include <algorithm>
#include <limits>
#include <memory>

namespace Torvane::IO::Kelvo::Utilities {
namespace {

constexpr int CompressionLevel = 6;
constexpr size_t LargestStream = std::numeric_limits<int32_t>::max();

// Design data packs to about a tenth, very repetitive tables to a hundredth.
constexpr size_t BudgetOfAnyFile = 4 << 20;
constexpr size_t BudgetPerByte = 256;

// The unpacked size that a stream's last four bytes claim.
size_t ClaimedSize(std::string_view bytes) {
  // The field is little-endian, so walking back from the end meets the highest byte first: 10 01
  // 00 00 in hex gives 272. Input shorter than four bytes is read as far as it goes.
  size_t size = 0;
  for (size_t i = 1; i <= 4 && i <= bytes.size(); ++i) size = size << 8 | static_cast<uint8_t>(bytes[bytes.size() - i]);
  return size;
}

std::string Pack(std::string_view bytes, int level) {
  const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> packer(
      libdeflate_alloc_compressor(level), &libdeflate_free_compressor);
  if (!packer) throw std::bad_alloc();
  std::string packed(libdeflate_gzip_compress_bound(packer.get(), bytes.size()), '\0');
  packed.resize(libdeflate_gzip_compress(packer.get(), bytes.data(), bytes.size(), packed.data(), packed.size()));
  return packed;
}

}  // namespace

// A file of 1000 bytes may unpack to 4194304 + 256000 = 4450304 bytes.
UnpackBudget::UnpackBudget(size_t packedSize)
    : left_(std::min(BudgetOfAnyFile + packedSize * BudgetPerByte, LargestStream)) {}

void UnpackBudget::Spend(size_t bytes) {
  size_t left = left_;
  // A failed exchange reloads left, so the test runs again on the new value and concurrent callers
  // cannot push the budget below zero.
  do {
    if (bytes > left) throw GzipError("gzip data unpacks to more than its size justifies");
  } while (!left_.compare_exchange_weak(left, left - bytes));
}

std::string GzipUtilities::Compress(std::string_view bytes) { return Pack(bytes, CompressionLevel); }

std::string GzipUtilities::Store(std::string_view bytes) { return Pack(bytes, 0); }

std::string GzipUtilities::Decompress(std::string_view bytes, UnpackBudget& budget) {
  const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> unpacker(
      libdeflate_alloc_decompressor(), &libdeflate_free_decompressor);
  if (!unpacker) throw std::bad_alloc();

  std::string unpacked;
  // The claim is right unless the stream is damaged or followed by other bytes.
  size_t more = ClaimedSize(bytes) + 1;
  // A claim beyond 256 times the packed size, or beyond what is left, is not believed; the buffer
  // then starts near the packed size.
  if (more > std::min(bytes.size() * BudgetPerByte, budget.Left())) more = bytes.size() + 1;
  // Each try unpacks from the beginning into the larger buffer, and only the growth is charged.
  // The buffer doubles while the budget allows: 101, 202, 404 for a disbelieved stream of 100
  // bytes. With nothing left, the clamp still asks for one byte, so that Spend throws and the loop
  // ends.
  for (;; more = std::clamp<size_t>(budget.Left(), 1, unpacked.size())) {
    budget.Spend(more);
    unpacked.resize(unpacked.size() + more);
    size_t size = 0;
    const libdeflate_result outcome =
        libdeflate_gzip_decompress(unpacker.get(), bytes.data(), bytes.size(), unpacked.data(), unpacked.size(), &size);
    if (outcome == LIBDEFLATE_INSUFFICIENT_SPACE) continue;
    if (outcome != LIBDEFLATE_SUCCESS) throw GzipError("gzip data is damaged or ends too early");
    unpacked.resize(size);
    return unpacked;
  }
}

std::string GzipUtilities::Decompress(std::string_view bytes) {
  UnpackBudget budget(bytes.size());
  return Decompress(bytes, budget);
}

}  // namespace Torvane::IO::Kelvo::Utilities
