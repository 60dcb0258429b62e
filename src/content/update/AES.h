#pragma once
#include <string>
#include <string_view>

// With a key of 16 bytes, in ECB mode, padded as PKCS#7 says. An empty argument throws std::invalid_argument, and data
// that does not decrypt std::runtime_error.
namespace Ovarin::Cryption::AES {

std::string Encrypt(std::string_view plainData, std::string_view key);
std::string Decrypt(std::string_view cipherData, std::string_view key);

}  // namespace Ovarin::Cryption::AES
