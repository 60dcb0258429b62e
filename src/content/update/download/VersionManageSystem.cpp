/*
 * Compares the version on record in this device with three thresholds from the game server and
 * sums the result up as one status. The local version comes from the player preferences or else
 * from the config, the server's from one awaited request. CheckVersion works on both records and
 * the config's filters, so all three must be in place before it runs.
 */
#include "content/update/download/VersionManageSystem.h"

#include "engine/assets/Assets.h"
#include "engine/base/json/Json.h"
#include "engine/base/types/Describe.h"
#include "framework/game/account/PlayerPrefsMgr.h"
#include "net/game/connection/Client.h"

using namespace engine;

namespace Morrowgate::basic::version {
namespace {

// Devices keep their record under exactly this spelling; another key would no longer find it.
constexpr const char* PreferenceKey = "LocalVesionFile";

void LogError(const std::string& text) { Log::Error("[VersionManageSystem] Error: " + text); }

// Logs only a JsonError and rethrows the same object, so a caller can still catch it by type, as
// ReadLocalVersionFile does. Anything else passes through unlogged.
template <class F>
auto LoggingFailure(const std::string& failure, F convert) {
  try {
    return convert();
  } catch (const JsonError&) {
    LogError(failure);
    throw;
  }
}

std::string TextOf(Version version) { return Format("{0}.{1}.{2}", version.Major, version.Minor, version.Revision); }

}  // namespace

void VersionManageSystem::Init() {
  Config = Assets::LoadResource<VersionManageSystemConfig>("Config/VersionManageSystemConfig");
  if (!Config) LogError("None VersionManageSystemConfig Found!");
}

void VersionManageSystem::ReadLocalVersionFile() {
  const std::string stored = PlayerPrefsMgr::GetStringWithoutSpecialKey(PreferenceKey);
  try {
    LocalVesionFile = stored.empty() ? Config->PackageInitialVersion : JsonToVersionInfo(stored);
  } catch (const JsonError&) {
    // JsonToVersionInfo has logged the failure by now. It ends here, so an unreadable record does
    // not stop the start-up.
    LocalVesionFile = Config->PackageInitialVersion;
  }
}

void VersionManageSystem::WriteLocalVersionFile() {
  if (status_ != VersionStatus::Latest) return;
  // Taken whole: components that the filter left out of the comparison get the server's numbers
  // too.
  LocalVesionFile = ServerVesionFile.LatestVersion;
  PlayerPrefsMgr::SetStringWithoutSpecialKey(PreferenceKey, VersionInfoToJson(LocalVesionFile));
}

void VersionManageSystem::ClearLocalVersionFile() { PlayerPrefsMgr::SetStringWithoutSpecialKey(PreferenceKey, ""); }

Task<> VersionManageSystem::CheckServerVersion() {
  const Task<Shared<DBVersionInfo>> request = Net::Client::Instance()->FindVersionInfo();
  const Shared<DBVersionInfo> record = co_await request;
  // Thrown before anything is assigned, so the earlier server record and status survive such an
  // answer.
  if (!record) throw std::runtime_error("the server's answer holds no version record");
  UpdateServerVersionFile(*record);
  CheckVersion();
}

// The order matters, as a client can fail several tests at once and the gravest result must win.
// Say the filters look at assets alone and the device has 1.2.0, with thresholds of 1.0.0 for the
// app, 1.3.0 for the latest and 1.2.0 for the login: the first test passes, the second fails, the
// third passes, giving AccessLogin. With a login threshold of 1.3.0 it is UnAccessLogin.
VersionStatus VersionManageSystem::CheckVersion() {
  if (!CheckClientAppVersion()) return status_ = VersionStatus::NeedDownLoadNewApp;
  if (CheckLatestVersion()) return status_ = VersionStatus::Latest;
  return status_ = CheckLoginAccessVersion() ? VersionStatus::AccessLogin : VersionStatus::UnAccessLogin;
}

bool VersionManageSystem::CheckClientAppVersion() const {
  return CheckTargetVersion(LocalVesionFile, ServerVesionFile.UpdateMinVersion, Config->UpdateAppVersionInfo);
}

bool VersionManageSystem::CheckLatestVersion() const {
  return CheckTargetVersion(LocalVesionFile, ServerVesionFile.LatestVersion, Config->LatestVersionInfo);
}

bool VersionManageSystem::CheckLoginAccessVersion() const {
  return CheckTargetVersion(LocalVesionFile, ServerVesionFile.LoginMinVersion, Config->LoginMinVersionInfo);
}

// A component whose flag is off counts as passed, so a filter with no flag set accepts any
// version. Those that are on must all reach the server's; a newer local one passes as well.
bool VersionManageSystem::CheckTargetVersion(const VersionInfo& local, const VersionInfo& server,
                                             VersionDiffFilter diffFilter) {
  return (!diffFilter.Asset || CheckSingleVersionIfo(local.AssetsVersion, server.AssetsVersion)) &&
         (!diffFilter.Data || CheckSingleVersionIfo(local.DataVersion, server.DataVersion)) &&
         (!diffFilter.Client || CheckSingleVersionIfo(local.ClientVersion, server.ClientVersion));
}

std::string VersionManageSystem::GetServerVersionStr() const {
  return TextOf(ServerVesionFile.LatestVersion.AssetsVersion);
}

std::string VersionManageSystem::GetLocalVersionStr() const { return TextOf(LocalVesionFile.AssetsVersion); }

std::string VersionManageSystem::VersionInfoToJson(const VersionInfo& info) {
  return LoggingFailure("VersionInfoToJson Failed", [&] { return Json::Write(info); });
}

VersionInfo VersionManageSystem::JsonToVersionInfo(const std::string& json) {
  return LoggingFailure("JsonToVersionInfo Failed :" + json, [&] { return Json::Read<VersionInfo>(json); });
}

DBVersionInfo VersionManageSystem::JsonToDBVersionInfo(const std::string& json) {
  return LoggingFailure("JsonToDBVersionInfo Failed :" + json, [&] { return Json::Read<DBVersionInfo>(json); });
}

DESCRIBE(VersionDiffFilter) {
  type.Fields<&VersionDiffFilter::Asset, &VersionDiffFilter::Data, &VersionDiffFilter::Client>();
}

DESCRIBE(VersionManageSystemConfig) {
  using C = VersionManageSystemConfig;
  type.Inherits<Asset>()
      .Fields<&C::UpdateAppVersionInfo, &C::LoginMinVersionInfo, &C::LatestVersionInfo, &C::PackageInitialVersion>();
}

DESCRIBE(VersionManageSystem) {
  using V = VersionManageSystem;
  type.State<&V::Config, &V::LocalVesionFile, &V::ServerVesionFile>()
      .Properties<&V::versionStatus>()
      .Methods<&V::Init, &V::ReadLocalVersionFile, &V::WriteLocalVersionFile, &V::ClearLocalVersionFile,
               &V::CheckServerVersion, &V::UpdateServerVersionFile, &V::CheckVersion, &V::CheckClientAppVersion,
               &V::CheckLatestVersion, &V::CheckLoginAccessVersion, &V::CheckTargetVersion, &V::CheckSingleVersionIfo,
               &V::GetServerVersionStr, &V::GetLocalVersionStr, &V::VersionInfoToJson, &V::JsonToVersionInfo,
               &V::JsonToDBVersionInfo>();
}

}  // namespace Morrowgate::basic::version
