#include "engine/assets/sources/AssetSource.h"

#include "engine/base/system/Files.h"

namespace engine {
namespace {

using FileMap = std::map<std::string, std::string, std::less<>>;

class MemorySource : public AssetSource {
 public:
  explicit MemorySource(FileMap files) : files_(std::move(files)) {}

  bool Contains(std::string_view address) const override { return files_.contains(address); }

  std::string Read(std::string_view address) const override {
    const auto found = files_.find(address);
    return found != files_.end() ? found->second : throw FileError("there is no file " + std::string(address));
  }

  std::vector<std::string> Addresses() const override {
    std::vector<std::string> addresses;
    for (const auto& [address, content] : files_) addresses.push_back(address);
    return addresses;
  }

 private:
  FileMap files_;
};

// Holds each file's path in place of its bytes, so no address can lead out of the folder.
class FolderSource : public MemorySource {
 public:
  using MemorySource::MemorySource;
  std::string Read(std::string_view address) const override { return Files::Read(MemorySource::Read(address)); }
};

}  // namespace

std::string PublicAddress(const std::string& file) {
  const std::filesystem::path path(file);
  const bool standsIn = path.extension() == DescribedEnding && path.stem().has_extension();
  return standsIn ? file.substr(0, file.size() - DescribedEnding.size()) : file;
}

std::vector<std::string> AssetSource::AddressesThatBegin(std::string_view prefix) const {
  std::vector<std::string> addresses = Addresses();
  std::erase_if(addresses, [&](const std::string& address) { return !address.starts_with(prefix); });
  return addresses;
}

std::shared_ptr<AssetSource> AssetSource::OpenFolder(const std::filesystem::path& folder) {
  FileMap paths;
  try {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (entry.is_regular_file())
        paths.emplace(entry.path().lexically_relative(folder).generic_string(), entry.path().string());
    }
  } catch (const std::filesystem::filesystem_error& error) {
    throw FileError("cannot read the folder " + folder.string() + ": " + error.code().message());
  }
  return std::make_shared<FolderSource>(std::move(paths));
}

std::shared_ptr<AssetSource> AssetSource::InMemory(FileMap files) {
  return std::make_shared<MemorySource>(std::move(files));
}

}  // namespace engine
