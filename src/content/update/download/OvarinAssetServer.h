#pragma once
#include "content/assets/OvarinBundleDescription.h"
#include "engine/assets/Asset.h"
#include "net/protocol/transport/Http.h"

namespace Ovarin::AssetServer {

// The built-in resource "Ovarin/AssetServerProfile".
class OvarinServerProfile : public engine::Asset {
 public:
  std::string baseUrl;  // with https, the server's certificate is checked; empty for the game server's

  DESCRIBED(OvarinServerProfile)
};

struct BundleUriRequest {
  std::string Version;
  std::string Name;
};

// An answer whose status is no success: "404 - " and its text.
struct HttpException : std::runtime_error {
  HttpException(int status, const std::string& text);
};

// Why a bundle was not installed.
struct WebException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Brings the device's bundles up to a version that the asset server lists. Each is fetched beside the old one and
// checked. When all are there, they are renamed and recorded: so the old files serve until then, those of two versions
// do not mix, and a killed update goes on where it was.
namespace OvarinAssetServer {

using Bundle = OvarinBundleDescription::Record;
using Bundles = OvarinBundleDescription::List;
using ErrorHandler = engine::Callback<const WebException&>;

// The first request does so by itself.
void LoadProfile();
void SetServerUrl(std::string url);
const std::string& ServerUrl();
std::string GetUrl(std::string_view path);

// The record of what is installed, for any thread. One that is missing or unreadable counts as empty.
std::filesystem::path OvarinBundleRecordFilePath();
OvarinBundleDescription LoadBundleRecordFile();
void WriteBundleRecordFile(const OvarinBundleDescription& description);
engine::Task<OvarinBundleDescription> GetLocalBundleInfo();

// Fails for a list with a name that is no file inside the bundle folder.
engine::Task<OvarinBundleDescription> GetServerBundleInfo(std::string version);
engine::Task<std::string> GetDownloadUrl(BundleUriRequest info);
// Those of the server's bundles that the device lacks, has with another asset hash, or has damaged, in the server's
// order.
engine::Task<Bundles> DiffBundles(std::string version);

// False for a file of the wrong size or MD5; any other mishap fails the task. `onError` hears of both first. One that
// an earlier run has fetched is not fetched again. Where an older bundle's name stands in the way, as a folder of this
// one or as a file in its place, that bundle goes.
engine::Task<bool> FetchBundle(std::string version, Bundle bundle, Quillet::Http::ProgressHandler onProgress,
                               ErrorHandler onError);
// Those that were fetched.
engine::Task<> InstallBundles(Bundles bundles, ErrorHandler onError);

// Both steps, with the same outcomes: for one bundle, and for all that are outdated.
engine::Task<bool> DownloadBundle(std::string version, Bundle bundle, Quillet::Http::ProgressHandler onProgress,
                                  ErrorHandler onError);
engine::Task<bool> DiffAndDownloadBundles(std::string version, Quillet::Http::ProgressHandler onProgress,
                                          ErrorHandler onError);

}  // namespace OvarinAssetServer
}  // namespace Ovarin::AssetServer
