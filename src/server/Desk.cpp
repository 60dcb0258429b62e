#include "server/Desk.h"

#include "engine/base/json/Json.h"
#include "engine/base/system/Files.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "server/Pushes.h"
#include "server/rules/Rules.h"

using engine::Share;
using Quillet::MessagePtr;
namespace Json = engine::Json;

namespace Server {
namespace {

MessagePtr Dispatch(const Turn& turn, const QuilletSerializable& request) {
#define APPLY_RULE(Request) \
  if (const auto* typed = dynamic_cast<const Request*>(&request)) return Share(Serve(turn, *typed));
  RULED_REQUESTS(APPLY_RULE)
#define REFUSE_AS_CLOSED(Request) \
  Require(!dynamic_cast<const Request*>(&request), Data::ERR_BUSINESS_MOD_IS_NOT_UNLOCK);
  CLOSED_REQUESTS(REFUSE_AS_CLOSED)
  throw Data::ERR_OPERATION_FORBIDDEN;
}

// The client has a refusal's text from its code, and no game server knows this one.
constexpr int IsNotSaved = 2050;
constexpr const char* IsNotSavedText = "进度无法保存，请检查磁盘空间";

void ReadAccount(const std::string& text, const std::filesystem::path& file, Account& account) {
  try {
    // The next change would lose what a newer version of the game has added.
    Json::Fill(text, account, Json::Unknown::Refused);
    BoundNumbers(account);
    if (!account.Record.PlayerBase) throw std::runtime_error("it has no player");
  } catch (const std::exception& error) {
    throw engine::FileError(
        engine::Format("{0} holds no account that this version of the game knows: {1}. If a newer version has written "
                       "it, update the game, or play another account with --account NAME",
                       file.string(), error.what()));
  }
}

}  // namespace

Desk::Desk(Settings settings, Shared<Vantrel::Data::VantrelData> tables)
    : settings_(std::move(settings)),
      tables_(std::move(tables)),
      file_(settings_.Folder, settings_.Account),
      random_(settings_.Seed),
      isNotSaved_(Quillet::QuilletGlobal::NewServerErrorMsg(IsNotSaved, IsNotSavedText)) {
  Account account;
  const Turn turn{account, *tables_, random_, settings_.Clock()};
  const std::optional<std::string> stored = file_.Read();
  if (stored) ReadAccount(*stored, file_.Path(), account);
  try {
    if (!stored) BeginAccount(turn);
    TakeInNewContent(turn);
    Derive(turn);
    Server::SettleTime(turn);
  } catch (const std::exception& error) {
    throw engine::FileError(engine::Format("the account and the design tables do not fit: {0}", error.what()));
  }
  account_ = stored.value_or("");
  Save(stored ? By::Clock : By::Player, Json::Write(account));
}

Account Desk::Current() const { return Json::Read<Account>(account_); }

void Desk::Save(By cause, std::string account) {
  if (account == account_) return;
  try {
    file_.Write(account);
  } catch (const engine::FileError& error) {
    if (cause == By::Player) throw;
    engine::Log::Warning("The account is played on, but {0}", error.what());
  }
  account_ = std::move(account);
}

Desk::Outcome Desk::Change(By cause, const std::function<MessagePtr(const Turn&)>& rule) {
  Account account = Current();
  const Turn turn{account, *tables_, random_, settings_.Clock(), ForgivesRepeats};
  const MessagePtr answer = rule(turn);
  Derive(turn);
  std::string text = Json::Write(account);
  if (text == account_) return {{}, answer};
  const Outcome outcome{PushesBetween(Current().Record, account.Record, answer.get()), answer};
  Save(cause, std::move(text));
  return outcome;
}

Desk::Outcome Desk::Serve(const QuilletSerializable& request) {
  const bool isLogin = dynamic_cast<const GetPlayerInfo*>(&request);
  try {
    return Change(isLogin ? By::Clock : By::Player, [&](const Turn& turn) {
      if (isLogin) Server::SettleTime(turn);
      return Dispatch(turn, request);
    });
  } catch (const Quillet::QuilletServerError& refusal) {
    return {{}, refusal.Clone()};
  } catch (const std::exception& error) {
    engine::Log::Error("The local server failed at {0}: {1}", request.GetType().Name, error.what());
    return {
        {},
        dynamic_cast<const engine::FileError*>(&error) ? isNotSaved_ : MessagePtr(Data::ERR_SYSTEM_INTERNAL.Clone())};
  }
}

std::vector<MessagePtr> Desk::SettleTime() {
  const auto settle = [](const Turn& turn) {
    Server::SettleTime(turn);
    return MessagePtr();
  };
  return Change(By::Clock, settle).Pushes;
}

std::vector<MessagePtr> Desk::Edit(const std::function<void(const Turn&)>& change) {
  const auto withoutAnswer = [&](const Turn& turn) {
    change(turn);
    return MessagePtr();
  };
  return Change(By::Player, withoutAnswer).Pushes;
}

}  // namespace Server
