/*
 * Builds the entry for one bundle file with its name in a uniform form, and describes the private
 * fields under the names that its JSON uses.
 */
#include "content/assets/records/OvarinBundleInfo.h"

#include "content/assets/OvarinUtilities.h"
#include "engine/base/types/Describe.h"

namespace Ovarin {

OvarinBundleInfo::OvarinBundleInfo(std::string_view relativePath, std::string assetHash, std::string fileHash,
                                   int64_t size)
    : name_(PathUtilities::ReplacePathSeparator(std::string(relativePath))),
      assetHash_(std::move(assetHash)),
      fileHash_(std::move(fileHash)),
      size_(size) {
  if (name_.starts_with('/')) name_.erase(0, 1);
}

DESCRIBE(OvarinBundleInfo) {
  using I = OvarinBundleInfo;
  type.Field<&I::name_>("name")
      .Field<&I::assetHash_>("assetHash")
      .Field<&I::fileHash_>("fileHash")
      .Field<&I::size_>("size")
      .Properties<&I::Name, &I::AssetHash, &I::FileHash, &I::Size>();
}

}  // namespace Ovarin
