#include "content/update/AES.h"

#include <openssl/err.h>
#include <openssl/evp.h>

#include <memory>
#include <stdexcept>

namespace Ovarin::Cryption::AES {
namespace {

constexpr size_t BlockSize = 16;
enum class Direction { Decrypt, Encrypt };

const uint8_t* BytesOf(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

std::string Transform(std::string_view data, std::string_view key, Direction direction) {
  if (key.size() != BlockSize) throw std::invalid_argument("key is missing or not 16 bytes long");
  if (data.size() > INT32_MAX - BlockSize) throw std::length_error("too much data for AES in one piece");
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                               &EVP_CIPHER_CTX_free);
  std::string result(data.size() + BlockSize, '\0');
  auto* const out = reinterpret_cast<uint8_t*>(result.data());
  int size = 0, tail = 0;
  if (!cipher ||
      !EVP_CipherInit_ex(cipher.get(), EVP_aes_128_ecb(), nullptr, BytesOf(key), nullptr,
                         direction == Direction::Encrypt) ||
      !EVP_CipherUpdate(cipher.get(), out, &size, BytesOf(data), static_cast<int>(data.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), out + size, &tail)) {
    ERR_clear_error();
    throw std::runtime_error("the data does not fit the AES key");
  }
  result.resize(size + tail);
  return result;
}

}  // namespace

std::string Encrypt(std::string_view plainData, std::string_view key) {
  if (plainData.empty()) throw std::invalid_argument("plainData is missing");
  return Transform(plainData, key, Direction::Encrypt);
}

std::string Decrypt(std::string_view cipherData, std::string_view key) {
  if (cipherData.empty()) throw std::invalid_argument("cipherData is missing");
  return Transform(cipherData, key, Direction::Decrypt);
}

}  // namespace Ovarin::Cryption::AES
