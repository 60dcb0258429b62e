#include "content/update/download/BundleDownloader.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/scene/Application.h"
#include "engine/scene/loop/Time.h"

using namespace engine;
namespace AssetServer = Ovarin::AssetServer::OvarinAssetServer;
using Quillet::Http::Progress;

namespace Vantrel::Network::BundleDownloader {
namespace {

// A transfer's mean speed, worked out anew once a second.
class Speedometer {
 public:
  int64_t Read(int64_t bytes) {
    const float now = Time::Now();
    if (now - lastReading_ <= 1) return speed_;
    lastReading_ = now;
    return speed_ = static_cast<int64_t>(std::ceil(static_cast<float>(bytes) / (now - start_)));
  }

 private:
  float start_ = Time::Now() - 1;  // so that the first reading covers a second
  float lastReading_ = 0;
  int64_t speed_ = 0;
};

Task<> DownloadInTurn(std::string version, Bundles bundles, ProgressHandler onProgress, ErrorHandler onError,
                      Callback<> onFinish) {
  for (int index = 0; index < std::ssize(bundles); ++index) {
    if (Application::IsQuitting()) co_return;
    const Bundle bundle = bundles[index];
    const auto report = [bundle, index, onProgress, meter = Speedometer()](const Progress& progress) mutable {
      onProgress(bundle, progress, meter.Read(progress.BytesReceived), index);
    };
    const Task<bool> fetching = AssetServer::FetchBundle(version, bundle, report, onError);
    const bool isIntact = co_await fetching;
    if (!isIntact) co_return;
  }
  const Task<> installing = AssetServer::InstallBundles(bundles, onError);
  co_await installing;
  onFinish();
}

}  // namespace

Task<NetworkResult<Bundles>> GetDownloadList(std::string version) {
  NetworkResult<Bundles> result;
  const Task<Bundles> comparing = AssetServer::DiffBundles(version);
  try {
    result.Data = co_await comparing;
    result.Status = true;
  } catch (const std::exception& error) {
    Log::Warning("There is no list of the bundles of version {0}: {1}", version, error.what());
  }
  co_return result;
}

void DownloadBundle(std::string version, Bundles bundles, ProgressHandler onProgress, ErrorHandler onError,
                    Callback<> onFinish) {
  DownloadInTurn(std::move(version), std::move(bundles), onProgress, onError, onFinish).Detach();
}

}  // namespace Vantrel::Network::BundleDownloader
