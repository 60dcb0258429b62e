#include <thread>

#include "../Soak.h"
#include "GameProcess.h"
#include "Standing.h"
#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Application.h"
#include "server/rules/Account.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

using Steady = std::chrono::steady_clock;
using Span = std::chrono::duration<float>;

fs::path Home() { return Application::Settings().PersistentDataPath; }
fs::path UserFolder() { return Home() / "morrowgate/victim"; }
fs::path AccountPath() { return UserFolder() / "accounts/local.json"; }
fs::path Packed() { return Application::Settings().StreamingAssetsPath / "Packages"; }
fs::path Downloaded() { return UserFolder() / "Packages"; }

std::vector<fs::path> BundleNames() {
  std::vector<fs::path> names;
  for (const fs::directory_entry& entry : fs::recursive_directory_iterator(Packed())) {
    if (entry.is_regular_file() && entry.path().filename() != "list.json")
      names.push_back(entry.path().lexically_relative(Packed()));
  }
  std::ranges::sort(names);
  return names;
}

bool HasArrived(const fs::path& name) {
  std::error_code absent;
  return fs::file_size(Downloaded() / name, absent) == fs::file_size(Packed() / name);
}

// A save is written beside the account before it takes its place.
int SavesBegun() {
  const auto isSave = [](const fs::directory_entry& entry) { return entry.path().stem() == AccountPath().filename(); };
  return static_cast<int>(std::ranges::count_if(fs::directory_iterator(AccountPath().parent_path()), isSave));
}

std::vector<Standing> Reports(const GameProcess& game) {
  std::vector<Standing> reports;
  for (const std::string& line : game.Lines()) {
    if (line.starts_with(Standing::Prefix))
      reports.push_back(Json::Read<Standing>(line.substr(Standing::Prefix.size())));
  }
  return reports;
}

}  // namespace

// Starts the game again and again, as the platform that downloads its bundles, and kills it. The start after each kill
// must reach the hub with whole bundles and with all that the server had confirmed, and be able to begin a battle.
class KillsTrial : public Soak {
 protected:
  Routine Play() override {
    for (; kills_ < Count(UsualCount) && Errors() == 0; ++kills_) {
      try {
        if (kills_ % NewPlayerEvery == 0) ForgetPlayer();
        PlayAndKill();
        StartAgain();
      } catch (const std::exception& error) {
        Log::Error("Seed {0}, kill {1}: {2}", Seed(), kills_ + 1, error.what());
        PassOnOutput();
      }
      co_await NextFrame();
    }
  }

  std::string Summary() const override {
    return Format(
        "{0} survived: {1} before the login, {2} of those with bundles missing; {3} inside a save; {4} in a battle",
        kills_, beforeLogin_, inUpdate_, inSave_, inBattle_);
  }

 private:
  static constexpr int UsualCount = 50, NewPlayerEvery = 9;
  static constexpr float LongestPlay = 3, LongestDelay = 0.002f;  // real seconds

  void ForgetPlayer() {
    fs::remove_all(UserFolder());
    confirmed_ = {};
  }

  void Start(std::vector<std::string> arguments) {
    arguments.insert(arguments.end(), {"--headless", "--fast", "--platform", "Android", "--scene", "soak-victim",
                                       "--seed", ToString(random_.Range(1, 1000000))});
    game_.emplace(Home(), arguments);
  }

  void PlayAndKill() {
    using K = KillsTrial;
    static constexpr std::array Moments{&K::AwaitUpdate, &K::AwaitSave, &K::AwaitPlay,  &K::AwaitBoot,
                                        &K::AwaitSave,   &K::AwaitPlay, &K::AwaitUpdate};
    const auto moment = Moments[kills_ % Moments.size()];
    if (moment == &K::AwaitUpdate) OutdateBundles();
    const int savesLeftOver = fs::exists(AccountPath()) ? SavesBegun() : 0;
    Start({"--count", "1000000"});
    (this->*moment)();
    if (!game_->Kill()) throw std::runtime_error("the game ended by itself");

    const auto isError = [](const std::string& line) { return line.starts_with("[e"); };
    if (std::ranges::any_of(game_->Lines(), isError)) throw std::runtime_error("the game logged an error");
    const std::vector<Standing> reports = Reports(*game_);
    if (!reports.empty()) confirmed_ = reports.back();
    beforeLogin_ += reports.empty();
    inBattle_ += !reports.empty() && confirmed_.IsInBattle;
    inUpdate_ += !std::ranges::all_of(bundles_, &HasArrived);
    inSave_ += fs::exists(AccountPath()) && SavesBegun() > savesLeftOver;
  }

  // Some are of an older version, and the others new.
  void OutdateBundles() {
    fs::remove(UserFolder() / "ovarin.d");
    for (const fs::path& name : bundles_) {
      fs::remove(Downloaded() / name);
      if (kills_ % NewPlayerEvery != 0 && random_.Range(0, 2) == 0) Files::Write(Downloaded() / name, "older");
    }
  }

  void Sleep(float longest) { std::this_thread::sleep_for(Span(random_.Range(0.0f, longest))); }
  void AwaitLogin() {
    game_->Await("the hub", [this] { return !Reports(*game_).empty(); });
  }

  void AwaitBoot() { Sleep(bootTime_); }

  void AwaitUpdate() {
    const int count = random_.Range(1, static_cast<int>(bundles_.size()));
    game_->Await("the download", [&] { return std::ranges::count_if(bundles_, &HasArrived) >= count; });
    Sleep(LongestDelay);
  }

  void AwaitPlay() {
    AwaitLogin();
    Sleep(LongestPlay);
  }

  void AwaitSave() {
    AwaitPlay();
    int before = SavesBegun();
    game_->Await("a save", [&] {
      const int now = SavesBegun();
      return now > std::exchange(before, now);
    });
  }

  // The file may be ahead of the last report, and then says what has become of the goods.
  void StartAgain() {
    std::optional<Server::Account> saved;
    if (fs::exists(AccountPath())) saved = Json::Read<Server::Account>(Files::Read(AccountPath()));

    const Steady::time_point begin = Steady::now();
    Start({});
    AwaitLogin();
    bootTime_ = Span(Steady::now() - begin).count();
    game_->AwaitEnd();

    const Standing found = Reports(*game_).front();
    Standing::Require(found.Lasting, confirmed_.Lasting, "the last report");
    if (saved) Standing::Require(found.Goods, Standing::Of(saved->Record, 0).Goods, "the account's file");
    for (const fs::path& name : bundles_) {
      if (Files::Read(Downloaded() / name) != Files::Read(Packed() / name))
        throw std::runtime_error(Format("the bundle {0} is not the server's", name));
    }
    confirmed_ = found;
  }

  void PassOnOutput() const {
    for (const std::string& line : game_ ? game_->Lines() : std::vector<std::string>()) {
      if (!line.starts_with(Standing::Prefix)) std::puts(("  " + line).c_str());
    }
  }

  const std::vector<fs::path> bundles_ = BundleNames();
  RandomSource random_{Seed()};
  std::optional<GameProcess> game_;
  Standing confirmed_;
  float bootTime_ = 0;  // of the last start
  int kills_ = 0, beforeLogin_ = 0, inUpdate_ = 0, inSave_ = 0, inBattle_ = 0;

  DESCRIBED(KillsTrial)
};

DESCRIBE(KillsTrial) { type.Inherits<Soak>(); }
