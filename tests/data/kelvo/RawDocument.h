#pragma once
// Document bytes made by hand, apart from the library's writer.
#include "data/kelvo/document/bytes/GzipUtilities.h"

namespace RawDocument {

namespace Gzip = Torvane::IO::Kelvo::Utilities::GzipUtilities;

inline const std::string Magic = "vwrx84017356";

// Each part ends with a '/' in place of the separator.
inline std::string Parts(std::string_view text) {
  std::string parts;
  for (const char c : text) parts += c == '/' ? std::string("\a\a") : std::string(1, c);
  return parts;
}

inline std::string Header(const std::string& name, const std::string& size) {
  return std::string(64 - name.size(), '\b') + name + std::string(32 - size.size(), '\b') + size;
}

inline std::string Record(const std::string& name, std::string_view parts) {
  const std::string blob = Gzip::Compress(Parts(parts));
  return Header(name, std::to_string(blob.size())) + blob;
}

inline std::string File(const std::string& records) { return Gzip::Compress(Magic + records); }

}  // namespace RawDocument
