#pragma once
#include <filesystem>

#include "content/assets/records/OvarinBundleInfo.h"
#include "support/server/StandInAccounts.h"

// The stand-in server's asset service. It has one list of bundles, which it gives for every version. For any thread.
//
//   GET  asset/list/VERSION    the list
//   POST asset/geturl          a bundle's address
//   GET  asset/file/NAME       its bytes
class StandInAssets {
 public:
  // Takes over the accounts' "asset/geturl". `httpAddr` gives the server's own address.
  StandInAssets(StandInAccounts& accounts, std::function<std::string()> httpAddr);

  // In place of one of that name. Both its hashes are the MD5 of the bytes.
  void Publish(const std::string& name, std::string bytes);
  // The files that the folder's "list.json" names, in its order.
  void PublishFolder(const std::filesystem::path& folder);
  // In place of what a GET of that path would get. None leaves the caller waiting.
  void Answer(std::string path, std::optional<HttpAnswer> answer);
  void ForgetAnswers();

  // The names of the bundles that were fetched since the last time.
  std::vector<std::string> TakeFetched();

  std::optional<HttpAnswer> Serve(std::string_view target);

 private:
  std::mutex mutex_;
  engine::Dictionary<std::string, Ovarin::OvarinBundleInfo> list_;
  std::map<std::string, std::string> files_;
  std::map<std::string, std::optional<HttpAnswer>> answers_;
  std::vector<std::string> fetched_;
};
