#include "support/server/StandInAssets.h"

#include "content/assets/records/HashUtilities.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"

using namespace engine;
using Ovarin::OvarinBundleInfo;

static const std::string FilePath = "asset/file/";

StandInAssets::StandInAssets(StandInAccounts& accounts, std::function<std::string()> httpAddr) {
  accounts.On("asset/geturl", [httpAddr](const Quillet::Form& form) {
    return HttpAnswer{httpAddr() + FilePath + form.ValueOr("bundleName")};
  });
}

void StandInAssets::Publish(const std::string& name, std::string bytes) {
  const std::string hash = Ovarin::HashUtilities::GetMD5OfBytes(bytes);
  const std::lock_guard lock(mutex_);
  list_.Set(name, OvarinBundleInfo(name, hash, hash, std::ssize(bytes)));
  files_[name] = std::move(bytes);
}

void StandInAssets::PublishFolder(const std::filesystem::path& folder) {
  const std::lock_guard lock(mutex_);
  for (const auto& bundle : Json::Read<std::vector<OvarinBundleInfo>>(Files::Read(folder / "list.json"))) {
    list_.Set(bundle.Name(), bundle);
    files_[bundle.Name()] = Files::Read(folder / bundle.Name());
  }
}

void StandInAssets::Answer(std::string path, std::optional<HttpAnswer> answer) {
  const std::lock_guard lock(mutex_);
  answers_[path] = std::move(answer);
}

void StandInAssets::ForgetAnswers() {
  const std::lock_guard lock(mutex_);
  answers_.clear();
}

std::vector<std::string> StandInAssets::TakeFetched() {
  const std::lock_guard lock(mutex_);
  return std::exchange(fetched_, {});
}

std::optional<HttpAnswer> StandInAssets::Serve(std::string_view target) {
  const std::string path(target.substr(1));
  const std::lock_guard lock(mutex_);
  if (answers_.contains(path)) return answers_[path];
  if (path.starts_with("asset/list/")) return HttpAnswer{Json::Write(list_.Values())};
  const auto file = path.starts_with(FilePath) ? files_.find(path.substr(FilePath.size())) : files_.end();
  if (file == files_.end()) return HttpAnswer{"404 page not found", 404};
  fetched_.push_back(file->first);
  return HttpAnswer{file->second};
}
