#include "content/update/download/OvarinAssetServer.h"

#include "content/assets/BundleLoader.h"
#include "content/assets/OvarinSettings.h"
#include "content/assets/records/HashUtilities.h"
#include "content/update/OvarinCryptor.h"
#include "engine/assets/Assets.h"
#include "engine/base/Log.h"
#include "engine/base/async/Threads.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"

using namespace engine;
namespace Http = Quillet::Http;
namespace fs = std::filesystem;
using Ovarin::Cryption::OvarinCryptor;

namespace Ovarin::AssetServer {

HttpException::HttpException(int status, const std::string& text)
    : std::runtime_error(Format("{0} - {1}", status, text)) {}

DESCRIBE(OvarinServerProfile) { type.Inherits<Asset>().Fields<&OvarinServerProfile::baseUrl>(); }

namespace OvarinAssetServer {
namespace {

constexpr std::string_view TemporaryEnding = ".ovarindownload";
constexpr int64_t LargestBundle = int64_t(4) << 30;  // of one whose size the list leaves out

constinit Ref<OvarinServerProfile> profile;
std::recursive_mutex recordMutex;

OvarinServerProfile& Profile() {
  if (!profile) LoadProfile();
  return *profile;
}

Task<std::string> BodyOfSuccess(Task<Http::Reply> call) {
  Http::Reply reply = co_await call;
  if (!reply.IsSuccess()) throw HttpException(reply.Status, reply.Body);
  co_return std::move(reply.Body);
}

void CheckName(const std::string& name) {
  const fs::path path = fs::path(name).lexically_normal();
  if (!Files::StaysInside(name) || path != name || !path.has_filename() || name == "." ||
      name.ends_with(TemporaryEnding)) {
    throw FormatError(Format("\"{0}\" is no name for a bundle", name));
  }
}

Bundles Outdated(const OvarinBundleDescription& server, const OvarinBundleDescription& local, const fs::path& folder) {
  Dictionary<std::string, std::string> assetHashes;
  for (const Bundle& bundle : local) assetHashes.TryAdd(bundle->Name(), bundle->AssetHash());
  Bundles outdated;
  for (const Bundle& bundle : server) {
    const std::string* const installed = assetHashes.Find(bundle->Name());
    if (!installed || *installed != bundle->AssetHash() || !fs::is_regular_file(folder / bundle->Name())) {
      outdated.push_back(bundle);
    }
  }
  return outdated;
}

// A download beside its final place. Nothing is left of it unless it was installed.
struct Arrival {
  explicit Arrival(fs::path place) : Place(std::move(place)), Temporary(Place.string().append(TemporaryEnding)) {}
  ~Arrival() {
    std::error_code ignored;
    if (fs::is_regular_file(Temporary, ignored)) fs::remove(Temporary, ignored);
  }

  const fs::path Place, Temporary;
};

bool IsIntact(const OvarinBundleInfo& bundle, const fs::path& file) {
  const bool hasSize = bundle.Size() == 0 || std::cmp_equal(fs::file_size(file), bundle.Size());
  return hasSize && HashUtilities::GetMD5(file) == bundle.FileHash();
}

void Record(const Bundle& bundle) {
  const std::lock_guard lock(recordMutex);
  OvarinBundleDescription installed = LoadBundleRecordFile();
  installed.Remove(installed.Get(bundle->Name()));
  installed.Add(bundle);
  WriteBundleRecordFile(installed);
}

// On a worker, which is also the one to let go of a refused file.
bool Install(const Bundle& bundle, std::shared_ptr<Arrival> file) {
  bool intact = false;
  Workers::RunAll(2, [&](size_t job) {
    job == 0 ? void(intact = IsIntact(*bundle, file->Temporary)) : Files::Flush(file->Temporary);
  });
  if (!intact) return false;
  fs::rename(file->Temporary, file->Place);
  Record(bundle);
  return true;
}

Task<bool> FetchAndInstall(std::string version, Bundle bundle, Http::ProgressHandler onProgress) {
  CheckName(bundle->Name());
  auto file = std::make_shared<Arrival>(fs::path(OvarinSettings::Current->BundleDirectoryPath()) / bundle->Name());
  const Task<std::string> asking = GetDownloadUrl({version, bundle->Name()});
  const std::string url = co_await asking;

  fs::create_directories(file->Place.parent_path());
  const Task<> transfer =
      Http::Download(url, file->Temporary, bundle->Size() > 0 ? bundle->Size() : LargestBundle, onProgress);
  co_await transfer;
  const Task<bool> installing =
      InBackground([bundle, file = std::move(file)]() mutable { return Install(bundle, std::move(file)); });
  const bool installed = co_await installing;
  // After a return to the login the old file may still be open. What was loaded from it stays.
  if (installed) Core::BundleLoader::I()->Unload(bundle->Name(), false);
  co_return installed;
}

}  // namespace

void LoadProfile() { profile = Assets::LoadResource<OvarinServerProfile>("Ovarin/AssetServerProfile"); }
void SetServerUrl(std::string url) { Profile().baseUrl = std::move(url); }

std::string GetUrl(std::string_view path) {
  const std::string base = Text::Replace(Profile().baseUrl, "\\", "/");
  return base + (base.ends_with('/') ? "" : "/") + Text::Replace(path, "\\", "/");
}

fs::path OvarinBundleRecordFilePath() { return Application::Settings().PersistentDataPath / "ovarin.d"; }

OvarinBundleDescription LoadBundleRecordFile() {
  const std::lock_guard lock(recordMutex);
  OvarinBundleDescription installed;
  if (!fs::exists(OvarinBundleRecordFilePath())) WriteBundleRecordFile(installed);
  try {
    installed.ReadFromText(OvarinCryptor().Decrypt(Files::Read(OvarinBundleRecordFilePath())));
  } catch (const std::exception& error) {
    Log::Warning("{0} cannot be read and counts as empty: {1}", OvarinBundleRecordFilePath(), error.what());
  }
  return installed;
}

void WriteBundleRecordFile(const OvarinBundleDescription& description) {
  const std::lock_guard lock(recordMutex);
  const std::string text = description.SaveToText();
  Log::Info(text);
  Files::Write(OvarinBundleRecordFilePath(), OvarinCryptor().Encrypt(text));
}

Task<OvarinBundleDescription> GetLocalBundleInfo() { return InBackground(&LoadBundleRecordFile); }

Task<OvarinBundleDescription> GetServerBundleInfo(std::string version) {
  const Task<std::string> call = BodyOfSuccess(Http::Get(GetUrl("asset/list/" + version)));
  const std::string json = co_await call;
  const Shared<Bundles> listed = Share(Json::Read<Bundles>(json));
  for (const Bundle& bundle : *listed) CheckName(bundle->Name());
  co_return OvarinBundleDescription(listed);
}

Task<std::string> GetDownloadUrl(BundleUriRequest info) {
  const Quillet::Form form{{"bundleName", info.Name}, {"version", info.Version}};
  const Task<std::string> call = BodyOfSuccess(Http::PostForm(GetUrl("asset/geturl"), form));
  const std::string answer = co_await call;
  const std::string url = Text::Replace(Text::Trim(answer), " ", "%20");
  if (!Http::IsUrl(url)) throw FormatError("the asset server's answer is no http or https address");
  co_return url;
}

Task<Bundles> DiffBundles(std::string version) {
  const Task<OvarinBundleDescription> listing = GetServerBundleInfo(version);
  const OvarinBundleDescription server = co_await listing;
  const Task<OvarinBundleDescription> reading = GetLocalBundleInfo();
  const OvarinBundleDescription local = co_await reading;
  co_return Outdated(server, local, OvarinSettings::Current->BundleDirectoryPath());
}

Task<bool> DownloadBundle(std::string version, Bundle bundle, Http::ProgressHandler onProgress, ErrorHandler onError) {
  const Task<bool> installing = FetchAndInstall(version, bundle, onProgress);
  try {
    if (co_await installing) co_return true;
  } catch (const std::exception& error) {
    onError(WebException(Format("{0}: {1}", bundle->Name(), error.what())));
    throw;
  }
  const WebException mismatch(Format("{0}: the file does not have the listed size and MD5", bundle->Name()));
  Log::Warning(mismatch.what());
  onError(mismatch);
  co_return false;
}

Task<bool> DiffAndDownloadBundles(std::string version, Http::ProgressHandler onProgress, ErrorHandler onError) {
  const Task<Bundles> comparing = DiffBundles(version);
  const Bundles outdated = co_await comparing;
  for (const Bundle& bundle : outdated) {
    const Task<bool> download = DownloadBundle(version, bundle, onProgress, onError);
    const bool installed = co_await download;
    if (!installed) co_return false;
  }
  co_return true;
}

}  // namespace OvarinAssetServer
}  // namespace Ovarin::AssetServer
