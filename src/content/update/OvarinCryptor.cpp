#include "content/update/OvarinCryptor.h"

#include <algorithm>

#include "content/update/AES.h"
#include "data/kelvo/document/bytes/GzipUtilities.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

using namespace engine;
namespace Gzip = Torvane::IO::Kelvo::Utilities::GzipUtilities;
using Torvane::IO::Kelvo::Utilities::UnpackBudget;

namespace Ovarin::Cryption {
namespace {

constexpr size_t BlockSize = 8, KeySize = 16, LengthDigits = 32, BucketDigits = 3;
constexpr char Separator = 7, Pad = 8, StoredLineBreak = 12;
// The budget of a file of this size, 68 MB, holds the longest text with its header.
constexpr size_t BudgetedSize = 256 << 10;

// The first two hexadecimal digits of the block's FNV-1a hash.
int BucketOf(std::string_view block) {
  uint32_t hash = 2166136261;
  for (const uint8_t byte : block) hash = (hash ^ byte) * 16777619;
  while (hash > 255) hash >>= 4;
  return static_cast<int>(hash);
}

std::string Digits(size_t number, size_t count) {
  const std::string digits = std::to_string(number);
  return std::string(count - digits.size(), '0') + digits;
}

}  // namespace

std::string_view OvarinByteList::Slice(size_t length) {
  const std::string_view slice = Bytes().substr(0, length);
  if (slice.size() < length) throw std::out_of_range("a part of the container ends too early");
  used_ += length;
  return slice;
}

std::string OvarinCryptor::Encrypt(std::string_view content) {
  if (content.size() > LongestText) throw std::length_error("the text is too long for a container");
  if (content.find(Separator) != content.npos) throw std::invalid_argument("a container cannot hold U+0007");
  std::string text = Text::Replace(content, "\r\n", "\n");
  std::ranges::replace(text, '\n', StoredLineBreak);
  text.append(-text.size() % BlockSize, Pad);

  Build();
  for (size_t at = 0; at < text.size(); at += BlockSize) {
    const std::string_view block = std::string_view(text).substr(at, BlockSize);
    GetBucket(order_.emplace_back(BucketOf(block))).AddRange(block);
  }
  return ToBytes();
}

std::string OvarinCryptor::Decrypt(std::string_view bytes) {
  FromBytes(bytes);
  std::string text;
  for (const int bucket : order_) text += GetBucket(bucket).Slice(BlockSize);
  std::ranges::replace(text, StoredLineBreak, '\n');
  std::erase(text, Pad);
  return text;
}

void OvarinCryptor::Build() {
  buckets_.fill({});
  order_.clear();
}

OvarinByteList& OvarinCryptor::GetBucket(int id) {
  if (id < 0 || id >= std::ssize(buckets_)) throw std::out_of_range("Cryption exception when getting hash bucket.");
  return buckets_[id];
}

std::string OvarinCryptor::GetHeaderEncryptKey() const {
  std::string key;
  for (const int32_t bucket : keys_.KEY_NUM) key += buckets_.at(bucket).Bytes().substr(0, 1);
  return (key + keys_.PadText).substr(0, KeySize);
}

std::string OvarinCryptor::ToBytes() const {
  std::string order;
  for (const int bucket : order_) order += Digits(bucket, BucketDigits);
  const std::string header = AES::Encrypt(order, GetHeaderEncryptKey());

  std::string inner = Digits(header.size(), LengthDigits) + header;
  for (const OvarinByteList& bucket : buckets_) inner.append(bucket.Bytes()).append(2, Separator);
  return Compress(inner);
}

void OvarinCryptor::FromBytes(std::string_view bytes) {
  Build();
  OvarinByteList inner;
  inner.AddRange(Decompress(bytes));
  const std::string_view header = inner.Slice(Parse<uint32_t>(inner.Slice(LengthDigits)));
  Split(inner.Bytes());

  OvarinByteList order;
  order.AddRange(AES::Decrypt(header, GetHeaderEncryptKey()));
  while (!order.Bytes().empty()) order_.push_back(Parse<int>(order.Slice(BucketDigits)));
}

// A lone 7 is dropped, and zeros between two 7s do not keep them apart.
void OvarinCryptor::Split(std::string_view sections) {
  size_t bucket = 0;
  bool afterSeparator = false;
  for (const char& byte : sections) {
    if (byte != Separator) {
      buckets_[bucket].AddRange({&byte, 1});
      afterSeparator &= byte == 0;
    } else if (!afterSeparator) {
      afterSeparator = true;
    } else {
      afterSeparator = false;
      if (++bucket == buckets_.size()) return;
    }
  }
  throw std::out_of_range("the container has too few buckets");
}

std::string OvarinCryptor::Compress(std::string_view bytes) const {
  std::string packed = Gzip::Compress(bytes);
  const int size = static_cast<int>(packed.size());
  return packed.insert(GetInsertPosition(size, size % 256), 1,
                       static_cast<char>(keys_.GetClosestKeyNumber(size % 256)));
}

std::string OvarinCryptor::Decompress(std::string_view bytes) {
  std::string packed(bytes);
  if (!packed.empty()) packed.erase((packed.size() - 1) % 256, 1);
  UnpackBudget budget(BudgetedSize);
  return Gzip::Decompress(packed, budget);
}

int OvarinCryptor::GetInsertPosition(int arrayLength, int position) {
  return position <= 0 || arrayLength <= 0 ? 0 : (position - 1) % arrayLength + 1;
}

}  // namespace Ovarin::Cryption
