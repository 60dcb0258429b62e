#pragma once
#include <string>

#include "engine/base/types/Described.h"

namespace Ovarin {

// One file of the bundle folder. Its JSON, as in the asset server's list, has "name", "assetHash", "fileHash", "size".
class OvarinBundleInfo {
 public:
  OvarinBundleInfo() = default;
  // The name is `relativePath` with '/' for separators and without a leading one.
  OvarinBundleInfo(std::string_view relativePath, std::string assetHash, std::string fileHash, int64_t size);

  const std::string& Name() const { return name_; }
  // Changes with what the bundle holds.
  const std::string& AssetHash() const { return assetHash_; }
  // The file's MD5 in lower case.
  const std::string& FileHash() const { return fileHash_; }
  int64_t Size() const { return size_; }

 private:
  friend class OvarinBundleDescription;

  std::string name_;
  std::string assetHash_;
  std::string fileHash_;
  int64_t size_ = 0;

  DESCRIBED(OvarinBundleInfo)
};

}  // namespace Ovarin
