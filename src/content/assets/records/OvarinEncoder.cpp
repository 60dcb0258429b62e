/*
 * Writes the asset records to the manifest format and reads them back. Encoding turns a record
 * into six texts, each ended by the separator; decoding cuts at the separators, gathers six texts
 * at a time and registers the record they make. Streams and files are read into memory first, up
 * to a limit, and then take the same decoding path.
 */
#include "content/assets/records/OvarinEncoder.h"

#include <array>
#include <chrono>
#include <fstream>

#include "content/assets/records/OvarinExceptions.h"
#include "engine/base/Log.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Parse.h"
#include "engine/base/text/Text.h"

using namespace engine;

namespace Ovarin {
namespace {

using Steady = std::chrono::steady_clock;
using Fields = std::array<std::string, 6>;

double MillisecondsSince(Steady::time_point start) {
  return std::chrono::duration<double, std::milli>(Steady::now() - start).count();
}

// The order here is the order in the file. RecordOf unpacks by the same positions, so the two have
// to change together.
Fields FieldsOf(const AssetManifest& record) {
  return {record.Guid,
          record.Address,
          record.ResourcePath,
          record.BundleName,
          record.IsScene ? "1" : "0",
          ToString(static_cast<int32_t>(record.Location))};
}

// Empties the texts by moving them out. The caller can reuse the array because it assigns all six
// again before the next call.
AssetManifest RecordOf(Fields& fields) {
  auto& [guid, address, resourcePath, bundleName, isScene, location] = fields;
  AssetManifest record(std::move(address), static_cast<AssetLocation>(Parse<int32_t>(location)));
  record.SetGuid(std::move(guid));
  record.SetResourcePath(std::move(resourcePath));
  record.SetBundle(std::move(bundleName));
  // The constructor has guessed this from the ending of the address; the flag in the file
  // overrides it.
  record.IsScene = isScene == "1";
  return record;
}

std::string AsText(std::string_view bytes) {
  // Plain ASCII is already valid UTF-8 and is copied as it is, which spares it the decoding and
  // encoding.
  const bool isAscii = std::ranges::all_of(bytes, [](unsigned char byte) { return byte < 0x80; });
  return isAscii ? std::string(bytes) : Text::Encode(Text::Decode(bytes));
}

// A little beyond the largest size at most.
std::string ReadAll(std::istream& stream) {
  std::string bytes;
  // Stops once the limit is passed, at most one piece of 64 KiB beyond it. The excess is kept, so
  // that DecodeManifest sees a size above LargestFile and throws, without a huge file being read
  // whole.
  for (std::string piece(1 << 16, '\0'); stream && bytes.size() <= OvarinEncoder::LargestFile;) {
    stream.read(piece.data(), std::ssize(piece));
    bytes.append(piece.data(), stream.gcount());
  }
  // Reaching the end sets the fail flag as well, so only the bad flag tells of a real read error.
  if (stream.bad()) throw FileError("cannot read the manifest");
  return bytes;
}

}  // namespace

std::string OvarinEncoder::EncodeManifest(const AssetDictionary& assets) const {
  const Steady::time_point start = Steady::now();
  std::string bytes;
  for (const AssetDictionary::Record& record : assets.AssetList) {
    if (record->Guid.empty()) throw OvarinException(record->Address + " has no guid.");
    for (const std::string& field : FieldsOf(*record)) {
      // A separator inside a text would split it in two and shift the fields after it when the
      // file is read.
      if (field.find(BYTE_SEPARATOR) != std::string::npos)
        throw OvarinException(record->Address + " has the separator in one of its texts.");
      (bytes += field) += BYTE_SEPARATOR;
    }
  }
  Log::Info("<b>[Ovarin]</b> Encoding manifest in : {0}ms", MillisecondsSince(start));
  return bytes;
}

AssetDictionary OvarinEncoder::DecodeManifest(std::string_view bytes) const {
  if (bytes.size() > LargestFile) throw OvarinException("The manifest is too large.");
  const Steady::time_point start = Steady::now();
  AssetDictionary assets;
  Fields fields;
  for (size_t count = 0, end; (end = bytes.find(BYTE_SEPARATOR)) != std::string_view::npos;) {
    // The running count modulo 6 picks the slot: the first text goes to slot 0, and after the
    // sixth the count is 6, which completes a record. The separator cannot fall within a
    // character, since UTF-8 uses only bytes from 0x80 up in its longer sequences.
    fields[count++ % fields.size()] = AsText(bytes.substr(0, end));
    bytes.remove_prefix(end + 1);
    if (count % fields.size() == 0) assets.RegistAsset(Share(RecordOf(fields)));
  }
  Log::Info("<b>[Ovarin]</b> Decoding manifest in : {0}ms", MillisecondsSince(start));
  return assets;
}

AssetDictionary OvarinEncoder::DecodeManifest(std::istream& stream) const { return DecodeManifest(ReadAll(stream)); }

AssetDictionary OvarinEncoder::DecodeFile(const std::string& path) const {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw FileError("cannot find or read the manifest " + path);
  const std::string bytes = ReadAll(file);
  AssetDictionary assets = DecodeManifest(bytes);
  // DecodeManifest drops an unfinished record silently, so the separators are counted here. With
  // 13 of them, two records are complete and one text is left over. The last byte is tested too,
  // for text that follows the final separator. An empty file passes and gives no records.
  const size_t fields = std::ranges::count(bytes, BYTE_SEPARATOR);
  if (fields % Fields().size() != 0 || (!bytes.empty() && bytes.back() != BYTE_SEPARATOR))
    throw FormatError(Format("the manifest {0} is cut off", path));
  return assets;
}

}  // namespace Ovarin
