#include "data/kelvo/document/bytes/GzipUtilities.h"

#define ZLIB_CONST
#include <zlib.h>

#include <algorithm>
#include <limits>
#include <memory>

namespace Torvane::IO::Kelvo::Utilities {
namespace {

constexpr int GzipWindow = MAX_WBITS + 16;
constexpr int DefaultMemoryLevel = 8;
constexpr size_t LargestStream = std::numeric_limits<int32_t>::max();

// Design data packs to about a tenth, very repetitive tables to a hundredth.
constexpr size_t BudgetOfAnyFile = 4 << 20;
constexpr size_t BudgetPerByte = 256;

using StreamCloser = std::unique_ptr<z_stream, int (*)(z_stream*)>;

z_stream StreamOver(std::string_view bytes) {
  if (bytes.size() > LargestStream) throw GzipError("gzip data is too large");
  return {.next_in = reinterpret_cast<const Bytef*>(bytes.data()), .avail_in = static_cast<uInt>(bytes.size())};
}

void WriteInto(z_stream& stream, std::string& bytes) {
  stream.next_out = reinterpret_cast<Bytef*>(bytes.data()) + stream.total_out;
  stream.avail_out = static_cast<uInt>(bytes.size() - stream.total_out);
}

// The unpacked size that a stream's last four bytes claim.
size_t ClaimedSize(std::string_view bytes) {
  size_t size = 0;
  for (size_t i = 1; i <= 4 && i <= bytes.size(); ++i) size = size << 8 | static_cast<uint8_t>(bytes[bytes.size() - i]);
  return size;
}

}  // namespace

UnpackBudget::UnpackBudget(size_t packedSize)
    : left_(std::min(BudgetOfAnyFile + packedSize * BudgetPerByte, LargestStream)) {}

void UnpackBudget::Spend(size_t bytes) {
  size_t left = left_;
  do {
    if (bytes > left) throw GzipError("gzip data unpacks to more than its size justifies");
  } while (!left_.compare_exchange_weak(left, left - bytes));
}

std::string GzipUtilities::Compress(std::string_view bytes) {
  z_stream stream = StreamOver(bytes);
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindow, DefaultMemoryLevel, Z_DEFAULT_STRATEGY) !=
      Z_OK) {
    throw std::bad_alloc();
  }
  const StreamCloser closer(&stream, &deflateEnd);
  std::string packed(deflateBound(&stream, bytes.size()), '\0');
  WriteInto(stream, packed);
  if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw GzipError("gzip data could not be written");
  packed.resize(stream.total_out);
  return packed;
}

std::string GzipUtilities::Decompress(std::string_view bytes, UnpackBudget& budget) {
  z_stream stream = StreamOver(bytes);
  if (inflateInit2(&stream, GzipWindow) != Z_OK) throw std::bad_alloc();
  const StreamCloser closer(&stream, &inflateEnd);

  std::string unpacked;
  // The claim is right unless the stream is damaged or followed by other bytes.
  size_t more = ClaimedSize(bytes) + 1;
  if (more > std::min(bytes.size() * BudgetPerByte, budget.Left())) more = bytes.size() + 1;
  for (;; more = std::clamp<size_t>(budget.Left(), 1, unpacked.size())) {
    budget.Spend(more);
    unpacked.resize(unpacked.size() + more);
    WriteInto(stream, unpacked);
    const int outcome = inflate(&stream, Z_FINISH);
    if (outcome == Z_STREAM_END) break;
    if (outcome != Z_BUF_ERROR) throw GzipError(std::string("gzip data is damaged: ") + (stream.msg ? stream.msg : ""));
    if (stream.avail_out > 0) throw GzipError("gzip data ends too early");
  }
  unpacked.resize(stream.total_out);
  return unpacked;
}

std::string GzipUtilities::Decompress(std::string_view bytes) {
  UnpackBudget budget(bytes.size());
  return Decompress(bytes, budget);
}

}  // namespace Torvane::IO::Kelvo::Utilities
