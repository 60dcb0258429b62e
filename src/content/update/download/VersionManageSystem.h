#pragma once
#include "engine/assets/Asset.h"
#include "engine/base/async/Task.h"
#include "framework/core/Singleton.h"
#include "net/game/connection/VersionRecords.h"

namespace Morrowgate::basic::version {

// Which components a comparison looks at.
struct VersionDiffFilter {
  bool Asset = false;
  bool Data = false;
  bool Client = false;

  DESCRIBED(VersionDiffFilter)
};

// The built-in resource "Config/VersionManageSystemConfig": a filter for each of the server's three thresholds.
class VersionManageSystemConfig : public engine::Asset {
 public:
  VersionDiffFilter UpdateAppVersionInfo;
  VersionDiffFilter LoginMinVersionInfo;
  VersionDiffFilter LatestVersionInfo;
  VersionInfo PackageInitialVersion;  // while no record is stored

  DESCRIBED(VersionManageSystemConfig)
};

// AccessLogin and UnAccessLogin: the bundles are behind, and the client may, or may not, log in without an update.
DESCRIBED_ENUM(VersionStatus, Latest = 1, NeedDownLoadNewApp, AccessLogin, UnAccessLogin);

// Decides at start-up whether this client may go on, must update its bundles, or is too old.
//
// The order: Init, ReadLocalVersionFile, CheckServerVersion, versionStatus, the bundles, WriteLocalVersionFile.
class VersionManageSystem : public Singleton<VersionManageSystem> {
 public:
  engine::Ref<VersionManageSystemConfig> Config;
  VersionInfo LocalVesionFile;
  DBVersionInfo ServerVesionFile;

  void Init();
  // 0 before the first check.
  VersionStatus versionStatus() const { return status_; }

  // The package's version when nothing readable is stored.
  void ReadLocalVersionFile();
  // Takes and stores the server's latest version, but only with the status Latest.
  void WriteLocalVersionFile();
  void ClearLocalVersionFile();

  // Fails, and changes nothing, when the request fails or its answer holds no record.
  engine::Task<> CheckServerVersion();
  void UpdateServerVersionFile(const DBVersionInfo& record) { ServerVesionFile = record; }
  VersionStatus CheckVersion();
  bool CheckClientAppVersion() const;
  bool CheckLatestVersion() const;
  bool CheckLoginAccessVersion() const;
  static bool CheckTargetVersion(const VersionInfo& local, const VersionInfo& server, VersionDiffFilter diffFilter);
  static bool CheckSingleVersionIfo(Version local, Version server) { return local >= server; }

  // "1.2.3", of the assets. The server's is the name under which it lists its bundles.
  std::string GetServerVersionStr() const;
  std::string GetLocalVersionStr() const;

  // Each logs a failure and throws it on.
  static std::string VersionInfoToJson(const VersionInfo& info);
  static VersionInfo JsonToVersionInfo(const std::string& json);
  static DBVersionInfo JsonToDBVersionInfo(const std::string& json);

 private:
  VersionStatus status_{};

  DESCRIBED(VersionManageSystem)
};

}  // namespace Morrowgate::basic::version
