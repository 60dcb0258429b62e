#pragma once
#include "content/update/download/OvarinAssetServer.h"

namespace Vantrel::Network {

template <class T>
struct NetworkResult {
  bool Status = false;
  T Data;
};

// The bundle update as the loading view sees it. All callbacks run on the main thread.
namespace BundleDownloader {

using Ovarin::AssetServer::OvarinAssetServer::Bundle;
using Ovarin::AssetServer::OvarinAssetServer::Bundles;
using Ovarin::AssetServer::OvarinAssetServer::ErrorHandler;
// The speed is in bytes a second; the index counts the bundles that are finished.
using ProgressHandler =
    engine::Callback<const Bundle&, const Quillet::Http::Progress&, int64_t /*speed*/, int /*index*/>;

// Never fails: the status is false, and the reason is logged.
engine::Task<NetworkResult<Bundles>> GetDownloadList(std::string version);
// Fetches them one after the other and then installs all. It ends with one call of `onError` or of `onFinish`, unless
// the application quits first.
void DownloadBundle(std::string version, Bundles bundles, ProgressHandler onProgress, ErrorHandler onError,
                    engine::Callback<> onFinish);

}  // namespace BundleDownloader
}  // namespace Vantrel::Network
