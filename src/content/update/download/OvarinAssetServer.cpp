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
#include "net/protocol/transport/Escapes.h"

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

// One that cannot be read is not. A list may leave the sizes out.
bool IsIntact(const OvarinBundleInfo& bundle, const fs::path& file) {
  try {
    return fs::is_regular_file(file) && (bundle.Size() == 0 || std::cmp_equal(fs::file_size(file), bundle.Size())) &&
           HashUtilities::GetMD5(file) == bundle.FileHash();
  } catch (const FileError&) {
    return false;
  }
}

Bundles Outdated(const OvarinBundleDescription& server, const OvarinBundleDescription& local, const fs::path& folder) {
  Dictionary<std::string, Bundle> installed;
  for (const Bundle& bundle : local) installed.TryAdd(bundle->Name(), bundle);
  const auto isCurrent = [&](const OvarinBundleInfo& bundle) {
    const Bundle own = installed.ValueOr(bundle.Name());
    const fs::path file = folder / bundle.Name();
    return own && own->AssetHash() == bundle.AssetHash() && IsIntact(*own, file);
  };
  Bundles outdated;
  std::ranges::copy_if(server, back_inserter(outdated), [&](const Bundle& bundle) { return !isCurrent(*bundle); });
  return outdated;
}

fs::path BundleFolder() { return OvarinSettings::Current->BundleDirectoryPath(); }
fs::path Beside(const fs::path& place) { return place.string().append(TemporaryEnding); }

// A download on its way. Nothing is left of it unless it was found intact.
struct Arrival {
  explicit Arrival(fs::path file) : File(std::move(file)) {}
  ~Arrival() {
    std::error_code ignored;
    if (!Stays && fs::is_regular_file(File, ignored)) fs::remove(File, ignored);
  }

  const fs::path File;
  bool Stays = false;
};

void Record(const Bundle& bundle) {
  const std::lock_guard lock(recordMutex);
  OvarinBundleDescription installed = LoadBundleRecordFile();
  installed.Remove(installed.Get(bundle->Name()));
  installed.Add(bundle);
  WriteBundleRecordFile(installed);
}

bool IsInside(const std::string& path, const std::string& folder) { return path.starts_with(folder + '/'); }

// Removes installed bundles whose names have made way for this one: no list has both a file and a folder of one name.
void MakeWayFor(const std::string& name, const fs::path& folder) {
  if (!fs::is_directory(folder / name) && fs::is_directory((folder / name).parent_path())) return;
  const std::lock_guard lock(recordMutex);
  OvarinBundleDescription installed = LoadBundleRecordFile();
  for (const Bundle& old : Bundles(installed.begin(), installed.end())) {
    if (!IsInside(name, old->Name()) && !IsInside(old->Name(), name)) continue;
    CheckName(old->Name());
    fs::path place = folder / old->Name();
    if (fs::is_regular_file(place)) fs::remove(place);
    std::error_code isInUse;
    while ((place = place.parent_path()) != folder && fs::remove(place, isInUse)) continue;
    installed.Remove(old);
    WriteBundleRecordFile(installed);
  }
}

// On a worker, which is also the one to let go of a refused file.
bool Check(const Bundle& bundle, std::shared_ptr<Arrival> arrival) {
  Workers::RunAll(2, [&](size_t job) {
    job == 0 ? void(arrival->Stays = IsIntact(*bundle, arrival->File)) : Files::Flush(arrival->File);
  });
  return arrival->Stays;
}

Task<bool> Fetch(std::string version, Bundle bundle, Http::ProgressHandler onProgress) {
  CheckName(bundle->Name());
  const fs::path folder = BundleFolder(), place = folder / bundle->Name(), file = Beside(place);
  const Task<bool> looking = InBackground([=] {
    MakeWayFor(bundle->Name(), folder);
    return IsIntact(*bundle, file);
  });
  const bool isThere = co_await looking;
  if (isThere) co_return true;

  auto arrival = std::make_shared<Arrival>(file);
  const Task<std::string> asking = GetDownloadUrl({version, bundle->Name()});
  const std::string url = co_await asking;
  fs::create_directories(place.parent_path());
  if (fs::is_directory(place))
    throw fs::filesystem_error("a folder stands there", place, std::make_error_code(std::errc::is_a_directory));
  const Task<> transfer = Http::Download(url, file, bundle->Size() > 0 ? bundle->Size() : LargestBundle, onProgress);
  co_await transfer;
  const Task<bool> checking =
      InBackground([bundle, arrival = std::move(arrival)]() mutable { return Check(bundle, std::move(arrival)); });
  co_return co_await checking;
}

Task<> Install(Bundles bundles) {
  const Task<> installing = InBackground([bundles, folder = BundleFolder()] {
    for (const Bundle& bundle : bundles) {
      fs::rename(Beside(folder / bundle->Name()), folder / bundle->Name());
      Record(bundle);
    }
  });
  co_await installing;
  // After a return to the login the old files may still be open. What was loaded from them stays.
  for (const Bundle& bundle : bundles) Core::BundleLoader::I()->Unload(bundle->Name(), false);
}

Task<bool> DownloadAll(std::string version, Bundles bundles, Http::ProgressHandler onProgress, ErrorHandler onError) {
  for (const Bundle& bundle : bundles) {
    const Task<bool> fetching = FetchBundle(version, bundle, onProgress, onError);
    const bool isIntact = co_await fetching;
    if (!isIntact) co_return false;
  }
  const Task<> installing = InstallBundles(bundles, onError);
  co_await installing;
  co_return true;
}

template <class T>
Task<T> ReportingErrors(Task<T> step, std::string subject, ErrorHandler onError) {
  try {
    co_return co_await step;
  } catch (const std::exception& error) {
    onError(WebException(Format("{0}: {1}", subject, error.what())));
    throw;
  }
}

}  // namespace

void LoadProfile() { profile = Assets::LoadResource<OvarinServerProfile>("Ovarin/AssetServerProfile"); }
void SetServerUrl(std::string url) { Profile().baseUrl = std::move(url); }
const std::string& ServerUrl() { return Profile().baseUrl; }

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
  std::set<fs::path> names;
  for (const Bundle& bundle : *listed) {
    CheckName(bundle->Name());
    names.insert(bundle->Name());
  }
  for (const fs::path& name : names) {
    for (fs::path folder = name.parent_path(); !folder.empty(); folder = folder.parent_path()) {
      if (names.contains(folder)) throw FormatError(Format("the bundle {0} cannot hold {1}", folder, name));
    }
  }
  co_return OvarinBundleDescription(listed);
}

Task<std::string> GetDownloadUrl(BundleUriRequest info) {
  const Quillet::Form form{{"bundleName", info.Name}, {"version", info.Version}};
  const Task<std::string> call = BodyOfSuccess(Http::PostForm(GetUrl("asset/geturl"), form));
  const std::string answer = co_await call;
  const std::string url = Http::EscapeUrl(Text::Trim(answer));
  if (!Http::IsUrl(url)) throw FormatError("the asset server's answer is no http or https address");
  co_return url;
}

Task<Bundles> DiffBundles(std::string version) {
  const Task<OvarinBundleDescription> listing = GetServerBundleInfo(version);
  const OvarinBundleDescription server = co_await listing;
  const Task<OvarinBundleDescription> reading = GetLocalBundleInfo();
  const OvarinBundleDescription local = co_await reading;
  const Task<Bundles> comparing =
      InBackground([server, local, folder = BundleFolder()] { return Outdated(server, local, folder); });
  co_return co_await comparing;
}

Task<bool> FetchBundle(std::string version, Bundle bundle, Http::ProgressHandler onProgress, ErrorHandler onError) {
  const Task<bool> fetching = ReportingErrors(Fetch(version, bundle, onProgress), bundle->Name(), onError);
  const bool isIntact = co_await fetching;
  if (isIntact) co_return true;
  const WebException mismatch(Format("{0}: the file does not have the listed size and MD5", bundle->Name()));
  Log::Warning(mismatch.what());
  onError(mismatch);
  co_return false;
}

Task<> InstallBundles(Bundles bundles, ErrorHandler onError) {
  return ReportingErrors(Install(std::move(bundles)), "The update was not installed", std::move(onError));
}

Task<bool> DownloadBundle(std::string version, Bundle bundle, Http::ProgressHandler onProgress, ErrorHandler onError) {
  return DownloadAll(std::move(version), {std::move(bundle)}, std::move(onProgress), std::move(onError));
}

Task<bool> DiffAndDownloadBundles(std::string version, Http::ProgressHandler onProgress, ErrorHandler onError) {
  const Task<Bundles> comparing = DiffBundles(version);
  const Bundles outdated = co_await comparing;
  const Task<bool> downloading = DownloadAll(version, outdated, onProgress, onError);
  co_return co_await downloading;
}

}  // namespace OvarinAssetServer
}  // namespace Ovarin::AssetServer
