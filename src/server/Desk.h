#pragma once
#include <functional>

#include "engine/base/system/DateTime.h"
#include "engine/base/system/Random.h"
#include "net/protocol/message/QuilletSerializable.h"
#include "server/AccountFile.h"

namespace Vantrel::Data {
class VantrelData;
}

namespace Server {

struct Account;
struct Turn;

struct Settings {
  std::filesystem::path Folder;  // of the accounts' files
  std::string Account = "local";
  std::function<engine::DateTime()> Clock = &engine::DateTime::Now;
  uint64_t Seed = engine::DateTime::Now().Ticks();
};

// Serves one account by the rules, and knows no sockets. Each change works on a copy of the account, and counts once it
// is in the file; only what the clock changes may wait for that, since the next start would find it again. For one
// thread at a time.
class Desk {
 public:
  struct Outcome {
    std::vector<Quillet::MessagePtr> Pushes;  // to be sent first
    Quillet::MessagePtr Answer;               // the error, for a refusal
  };

  // The tables must be its own. Throws FileError when the account is in use, cannot be read, does not fit the tables,
  // or is new and cannot be written; the file then stays as it is.
  Desk(Settings settings, engine::Shared<Vantrel::Data::VantrelData> tables);

  Outcome Serve(const Quillet::QuilletSerializable& request);
  // Time is settled at a login and by this, never by another request: screens that wait for an answer would take its
  // pushes for it.
  std::vector<Quillet::MessagePtr> SettleTime();
  // For tests and tools. Gives the pushes.
  std::vector<Quillet::MessagePtr> Edit(const std::function<void(const Turn&)>& change);

  Account Current() const;

  // Whether a repeated start or report counts once. No client may rely on that; it is for the player's sake.
  bool ForgivesRepeats = true;

 private:
  enum class By { Player, Clock };

  Outcome Change(By cause, const std::function<Quillet::MessagePtr(const Turn&)>& rule);
  void Save(By cause, std::string account);

  const Settings settings_;
  const engine::Shared<Vantrel::Data::VantrelData> tables_;
  const AccountFile file_;
  engine::RandomSource random_;
  const Quillet::MessagePtr isNotSaved_;
  std::string account_;
};

}  // namespace Server
