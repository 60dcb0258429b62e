#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// Files by address: a '/'-separated path such as "Assets/Prefab/Door.prefab". Reading is safe from any thread.
class AssetSource {
 public:
  virtual ~AssetSource() = default;

  virtual bool Contains(std::string_view address) const = 0;
  // Throws FileError.
  virtual std::string Read(std::string_view address) const = 0;
  // In the source's own order.
  virtual std::vector<std::string> Addresses() const = 0;
  virtual std::vector<std::string> AddressesThatBegin(std::string_view prefix) const;
  // Where a file that it contains is really kept. A catalogue of other sources opens that one here, on the main thread,
  // or throws.
  virtual const AssetSource& HolderOf(std::string_view /*address*/) const { return *this; }

  // Both throw FileError. A folder's files are those that it holds at this moment, in the order of their addresses.
  static std::shared_ptr<AssetSource> OpenFolder(const std::filesystem::path& folder);
  // An ordinary ZIP file.
  static std::shared_ptr<AssetSource> OpenBundle(const std::filesystem::path& file);
  static std::shared_ptr<AssetSource> InMemory(std::map<std::string, std::string, std::less<>> files);
};

// "a/b.png.asset" stands in for "a/b.png" and is known by that address, but "a/b.asset" is itself.
inline constexpr std::string_view DescribedEnding = ".asset";
std::string PublicAddress(const std::string& file);

// Packs all files of a source as a bundle.
void WriteBundle(const AssetSource& source, const std::filesystem::path& file);

}  // namespace engine
