#pragma once
// The versions that the server names and the client keeps. The fields' names are the JSON keys.
#include <compare>

#include "engine/base/types/Described.h"

namespace Morrowgate::basic::version {

struct Version {
  int32_t Major = 0;
  int32_t Minor = 0;
  int32_t Revision = 0;

  auto operator<=>(const Version&) const = default;

  DESCRIBED(Version)
};

struct VersionInfo {
  Version AssetsVersion;
  Version DataVersion;
  Version ClientVersion;

  bool operator==(const VersionInfo&) const = default;

  DESCRIBED(VersionInfo)
};

struct DBVersionInfo {
  VersionInfo UpdateMinVersion;  // below it, a new application is needed
  VersionInfo LoginMinVersion;   // the lowest that may log in without being up to date
  VersionInfo LatestVersion;

  bool operator==(const DBVersionInfo&) const = default;

  DESCRIBED(DBVersionInfo)
};

}  // namespace Morrowgate::basic::version
