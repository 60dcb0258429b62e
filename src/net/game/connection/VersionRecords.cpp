#include "net/game/connection/VersionRecords.h"

#include "engine/base/types/Describe.h"

namespace Morrowgate::basic::version {

DESCRIBE(Version) { type.Fields<&Version::Major, &Version::Minor, &Version::Revision>(); }
DESCRIBE(VersionInfo) {
  type.Fields<&VersionInfo::AssetsVersion, &VersionInfo::DataVersion, &VersionInfo::ClientVersion>();
}
DESCRIBE(DBVersionInfo) {
  type.Fields<&DBVersionInfo::UpdateMinVersion, &DBVersionInfo::LoginMinVersion, &DBVersionInfo::LatestVersion>();
}

}  // namespace Morrowgate::basic::version
