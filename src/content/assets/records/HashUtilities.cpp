/*
 * Computes MD5 digests with OpenSSL, for bytes in memory or for a file read in pieces. Both ways
 * feed an Md5 object and take its text at the end; the asynchronous form runs the file version in
 * the background.
 */
#include "content/assets/records/HashUtilities.h"

#include <openssl/evp.h>

#include <fstream>

#include "engine/base/async/Threads.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Format.h"

using namespace engine;

namespace Ovarin::HashUtilities {
namespace {

// Good for one digest: the constructor starts it and Finish ends it, so nothing may be added after
// Finish.
class Md5 {
 public:
  Md5() { Check(context_ && EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr)); }

  void Add(std::string_view bytes) { Check(EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size())); }

  std::string Finish() {
    unsigned char digest[16];
    Check(EVP_DigestFinal_ex(context_.get(), digest, nullptr));
    std::string text;
    // The high half of the byte comes first: 0xA7 gives "a7".
    for (const unsigned char byte : digest) text += {Digits[byte >> 4], Digits[byte & 15]};
    return text;
  }

 private:
  static constexpr const char* Digits = "0123456789abcdef";

  static void Check(bool succeeded) {
    if (!succeeded) throw std::runtime_error("MD5 is not available");
  }

  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_{EVP_MD_CTX_new(), &EVP_MD_CTX_free};
};

}  // namespace

std::string GetMD5OfBytes(std::string_view bytes) {
  Md5 hash;
  hash.Add(bytes);
  return hash.Finish();
}

std::string GetMD5(const std::filesystem::path& file) {
  Md5 hash;
  std::ifstream stream(file, std::ios::binary);
  for (std::string piece(1 << 18, '\0'); stream;) {
    stream.read(piece.data(), std::ssize(piece));
    // The last read usually fills only part of the buffer, so gcount gives the length to hash. For
    // an empty file it is 0.
    hash.Add({piece.data(), static_cast<size_t>(stream.gcount())});
  }
  // The loop also ends when the file did not open or a read failed. Only the end-of-file flag
  // shows that the whole file was hashed.
  if (!stream.eof()) throw FileError(Format("cannot read {0}", file));
  return hash.Finish();
}

Task<std::string> GetMD5Async(std::filesystem::path file) {
  return InBackground([file = std::move(file)] { return GetMD5(file); });
}

}  // namespace Ovarin::HashUtilities
