#pragma once
#include <array>

#include "content/update/CryptorKeys.h"

namespace Ovarin::Cryption {

// Bytes that grow at the end and are used up from the front.
class OvarinByteList {
 public:
  void AddRange(std::string_view bytes) { bytes_ += bytes; }
  std::string_view Bytes() const { return std::string_view(bytes_).substr(used_); }
  // Takes that many off the front. Throws std::out_of_range when there are fewer.
  std::string_view Slice(size_t length);

 private:
  std::string bytes_;
  size_t used_ = 0;
};

// Turns a text into a scrambled container and back, on any thread. Keep no secret in one.
//
// The text's blocks of 8 bytes are dealt into 256 buckets. A container is a gzip stream, with one byte slipped in, of
//   the header's length as 32 digits,
//   the header: each block's bucket as 3 digits, encrypted under a key that is gathered from the buckets,
//   each bucket's bytes, followed by the bytes 7 and 7.
class OvarinCryptor {
 public:
  static constexpr size_t LongestText = 32 << 20;

  explicit OvarinCryptor(CryptorKeys keys = CryptorKeys::Current()) : keys_(std::move(keys)) {}

  // CR LF and form feeds read back as LF, and backspaces are lost. Throws for an empty text, one with U+0007, and one
  // beyond the longest.
  std::string Encrypt(std::string_view content);
  // Throws the error of the step at which damaged bytes break.
  std::string Decrypt(std::string_view bytes);

  // The steps of these two.

  void Build();
  OvarinByteList& GetBucket(int id);
  std::string GetHeaderEncryptKey() const;
  std::string ToBytes() const;
  void FromBytes(std::string_view bytes);
  std::string Compress(std::string_view bytes) const;
  static std::string Decompress(std::string_view bytes);
  static int GetInsertPosition(int arrayLength, int position);

 private:
  // Gives the sections to the buckets.
  void Split(std::string_view sections);

  CryptorKeys keys_;
  std::array<OvarinByteList, 256> buckets_;
  std::vector<int> order_;  // each block's bucket
};

}  // namespace Ovarin::Cryption
