#pragma once
#include <iosfwd>

#include "content/assets/records/AssetManifest.h"

namespace Ovarin {

// The ".ovarin" file: for each record its id, address, resource path, bundle name, "1" or "0" for a scene, and its
// location's number, each in UTF-8 and followed by the separator. For any thread.
class OvarinEncoder {
 public:
  static constexpr char BYTE_SEPARATOR = 7;
  static constexpr size_t LargestFile = 64 << 20;  // some 400,000 records

  // Throws OvarinException for a record without an id, or with the separator in a text.
  std::string EncodeManifest(const AssetDictionary& assets) const;
  // An unfinished last record is dropped. Throws FormatError for a location that is no number, and OvarinException
  // beyond the largest size.
  AssetDictionary DecodeManifest(std::string_view bytes) const;
  AssetDictionary DecodeManifest(std::istream& stream) const;
  // A file that ends within a record was cut off, and throws FormatError.
  AssetDictionary DecodeFile(const std::string& path) const;
};

}  // namespace Ovarin
