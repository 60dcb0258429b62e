// Bundles are ZIP files: stored or deflated entries, no encryption, below 4 GB.
#include <zlib.h>

#include "engine/assets/sources/AssetSource.h"
#include "engine/base/Dictionary.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Format.h"

namespace engine {
namespace {

constexpr std::string_view LocalMark("PK\3\4"), DirectoryMark("PK\1\2"), EndMark("PK\5\6");
constexpr size_t LocalSize = 30, DirectorySize = 46, EndSize = 22;
constexpr uint16_t Stored = 0, Deflated = 8, EncryptedFlag = 1, Utf8Flag = 0x800;
constexpr size_t BestRatio = 1032;  // deflate cannot shrink anything further
constexpr size_t LargestEntry = 256 << 20;

uint32_t Checksum(std::string_view bytes) {
  return static_cast<uint32_t>(crc32_z(0, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size()));
}

z_stream StreamBetween(std::string_view from, std::string& to) {
  return {.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(from.data())),
          .avail_in = static_cast<uInt>(from.size()),
          .next_out = reinterpret_cast<Bytef*>(to.data()),
          .avail_out = static_cast<uInt>(to.size())};
}

class BundleSource : public AssetSource {
 public:
  explicit BundleSource(const std::filesystem::path& file) : name_(file.string()), bytes_(Files::Read(file)) {
    const size_t end = bytes_.size() < EndSize ? std::string::npos : bytes_.rfind(EndMark, bytes_.size() - EndSize);
    if (end == std::string::npos) throw Broken("it is no ZIP file");
    size_t at = Number(end + 16, 4);
    for (size_t count = Number(end + 10, 2); count > 0; --count) {
      if (Slice(at, 4) != DirectoryMark) throw Broken("its directory is damaged");
      const std::string address(Slice(at + DirectorySize, Number(at + 28, 2)));
      if (!Files::StaysInside(address)) throw Broken("the name " + address + " leads out of it");
      if (!address.ends_with('/')) entries_.Set(address, at);
      at += DirectorySize + address.size() + Number(at + 30, 2) + Number(at + 32, 2);
    }
  }

  bool Contains(std::string_view address) const override { return entries_.Contains(std::string(address)); }
  std::vector<std::string> Addresses() const override { return entries_.Keys(); }

  std::string Read(std::string_view address) const override {
    const size_t* entry = entries_.Find(std::string(address));
    if (!entry) throw Broken(Format("it has no file {0}", address));
    const size_t method = Number(*entry + 10, 2);
    if ((Number(*entry + 8, 2) & EncryptedFlag) || (method != Stored && method != Deflated)) {
      throw Broken(Format("{0} is packed in a way that is not supported", address));
    }
    if (Number(*entry + 24, 4) > LargestEntry) throw Broken(Format("{0} is too large", address));
    const size_t local = Number(*entry + 42, 4);
    const std::string_view packed =
        Slice(local + LocalSize + Number(local + 26, 2) + Number(local + 28, 2), Number(*entry + 20, 4));
    std::optional<std::string> content =
        method == Stored ? std::string(packed) : Inflate(packed, Number(*entry + 24, 4));
    if (!content || Checksum(*content) != Number(*entry + 16, 4)) throw Broken(Format("{0} is damaged", address));
    return std::move(*content);
  }

 private:
  FileError Broken(std::string_view problem) const {
    return FileError(Format("cannot read the bundle {0}: {1}", name_, problem));
  }

  std::string_view Slice(size_t at, size_t size) const {
    if (at > bytes_.size() || size > bytes_.size() - at) throw Broken("it is cut short");
    return std::string_view(bytes_).substr(at, size);
  }

  size_t Number(size_t at, size_t width) const {
    size_t number = 0;
    for (size_t shift = 0; const char byte : Slice(at, width))
      number |= size_t{static_cast<uint8_t>(byte)} << 8 * shift++;
    return number;
  }

  static std::optional<std::string> Inflate(std::string_view packed, size_t size) {
    if (size > packed.size() * BestRatio) return std::nullopt;
    std::string content(size, '\0');
    z_stream stream = StreamBetween(packed, content);
    const bool whole = inflateInit2(&stream, -MAX_WBITS) == Z_OK && inflate(&stream, Z_FINISH) == Z_STREAM_END &&
                       stream.avail_out == 0;
    inflateEnd(&stream);
    return whole ? std::optional(std::move(content)) : std::nullopt;
  }

  std::string name_;
  std::string bytes_;
  Dictionary<std::string, size_t> entries_;  // where each stands in the directory
};

std::string Deflate(std::string_view content) {
  std::string packed(compressBound(content.size()), '\0');
  z_stream stream = StreamBetween(content, packed);
  const bool whole =
      deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY) == Z_OK &&
      deflate(&stream, Z_FINISH) == Z_STREAM_END;
  deflateEnd(&stream);
  if (!whole) throw FileError("cannot pack a bundle's file");
  packed.resize(stream.total_out);
  return packed;
}

std::string Bytes(size_t number, size_t width) {
  if (number >> 8 * width != 0) throw FileError("the bundle is too large");
  std::string bytes;
  for (size_t i = 0; i < width; ++i) bytes += static_cast<char>(number >> 8 * i);
  return bytes;
}

}  // namespace

std::shared_ptr<AssetSource> AssetSource::OpenBundle(const std::filesystem::path& file) {
  return std::make_shared<BundleSource>(file);
}

void WriteBundle(const AssetSource& source, const std::filesystem::path& file) {
  constexpr size_t Version = 20;
  constexpr size_t FirstDay = 0x21;  // one date for all, so that the same content gives the same bundle
  const std::vector<std::string> addresses = source.Addresses();
  std::string entries, directory;
  for (const std::string& address : addresses) {
    const std::string content = source.Read(address);
    if (content.size() > LargestEntry) throw FileError(Format("{0} is too large for a bundle", address));
    const std::string packed = Deflate(content);
    const std::string header = Bytes(Version, 2) + Bytes(Utf8Flag, 2) + Bytes(Deflated, 2) + Bytes(0, 2) +
                               Bytes(FirstDay, 2) + Bytes(Checksum(content), 4) + Bytes(packed.size(), 4) +
                               Bytes(content.size(), 4) + Bytes(address.size(), 2) + Bytes(0, 2);
    directory += std::string(DirectoryMark) + Bytes(Version, 2) + header + std::string(10, '\0') +
                 Bytes(entries.size(), 4) + address;
    entries += std::string(LocalMark) + header + address + packed;
  }
  const std::string count = Bytes(addresses.size(), 2);
  Files::Write(file, entries + directory + std::string(EndMark) + Bytes(0, 4) + count + count +
                         Bytes(directory.size(), 4) + Bytes(entries.size(), 4) + Bytes(0, 2));
}

}  // namespace engine
