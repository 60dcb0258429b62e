/*
 * Answers account requests from memory. Serve records each call, then prefers a handler set by On
 * or Answer over ServeByDefault, which hands out tokens and passes requests with a valid one to
 * ServeUser. The state is guarded by mutex_; the private methods take no lock, since Serve holds
 * it when it calls them.
 */
#include "support/server/StandInAccounts.h"

#include "engine/base/json/Json.h"
#include "engine/base/text/Format.h"
#include "net/protocol/message/QuilletGlobal.h"
#include "server/wire/Formats.h"

using namespace engine;
using namespace Quillet;
using namespace Quillet::QuilletGlobal;

void StandInAccounts::On(std::string path, Handler handler) {
  const std::lock_guard lock(mutex_);
  handlers_[path] = std::move(handler);
}

void StandInAccounts::Answer(std::string path, HttpAnswer answer) {
  On(std::move(path), [answer](const Form&) { return answer; });
}

void StandInAccounts::ExpireTokens() {
  const std::lock_guard lock(mutex_);
  // Tokens made later start unexpired, so a renewal with the refresh token gives a working one
  // again.
  for (auto& [token, grant] : grants_) grant.HasExpired = !grant.IsRefresh;
}

std::vector<HttpCall> StandInAccounts::Calls() const {
  const std::lock_guard lock(mutex_);
  return calls_;
}

std::vector<std::string> StandInAccounts::Paths() const {
  std::vector<std::string> paths;
  // Calls takes the lock and returns a copy; locking here as well would deadlock, as the mutex is
  // not recursive.
  for (const HttpCall& call : Calls()) paths.push_back(call.Path);
  return paths;
}

std::optional<HttpAnswer> StandInAccounts::Serve(std::string_view target, std::string_view contentType,
                                                 std::string_view body) {
  // Drops the leading slash, so "/api/login" is looked up as "api/login"; the target must not be
  // empty.
  const HttpCall call{std::string(target.substr(1)), ReadForm(contentType, body)};
  std::unique_lock lock(mutex_);
  calls_.push_back(call);
  if (!handlers_.contains(call.Path)) return ServeByDefault(call);
  // Copied and run without the lock, so that a handler may itself call On or Calls, and may be
  // replaced while it runs.
  const Handler handler = handlers_[call.Path];
  lock.unlock();
  return handler(call.Fields);
}

HttpAnswer StandInAccounts::ServeByDefault(const HttpCall& call) {
  if (call.Path == "api/register") return NewTokens(++lastId_);
  if (call.Path == "api/loginsimple") return LogIn(call.Fields.ValueOr("username"));
  if (call.Path == "api/yemtlogin") return LogIn(call.Fields.ValueOr("uid"));
  if (call.Path == "api/versioninfo")
    return HttpAnswer::Data(R"({"versionInfo":{"LatestVersion":{"AssetsVersion":{"Major":1}}}})");
  if (call.Path == "api/announcement") return HttpAnswer::Data(R"({"announcement":"欢迎"})");
  if (call.Path == "api/clientlog") return HttpAnswer::Data("{}");
  if (!call.Fields.Contains("auth")) return HttpAnswer::NotFound();

  const auto grant = grants_.find(call.Fields.At("auth"));
  // A refresh token is good for api/renew alone and a plain token for the other paths; a mix-up is
  // answered like an unknown token.
  if (grant == grants_.end() || grant->second.IsRefresh != (call.Path == "api/renew"))
    return HttpAnswer::Refusal(ERR_TOKEN_VALIDATE.Code);
  return grant->second.HasExpired ? HttpAnswer::Refusal(ERR_TOKEN_EXPIRED.Code) : ServeUser(call, grant->second.UserId);
}

HttpAnswer StandInAccounts::ServeUser(const HttpCall& call, int64_t userId) {
  if (call.Path == "api/login" || call.Path == "api/renew") return NewTokens(userId);
  if (call.Path == "api/registeravatar") {
    if (avatars_.contains(userId)) return HttpAnswer::Refusal(ERR_GAME_ACC_ALREADY_EXIST.Code);
    avatars_[userId] = {++lastId_, call.Fields.ValueOr("serverId"), call.Fields.ValueOr("gameId")};
  } else if (call.Path != "api/getavatar") {
    return HttpAnswer::NotFound();
  }
  return avatars_.contains(userId) ? HttpAnswer::Data(Json::Write(avatars_[userId]))
                                   : HttpAnswer::Refusal(ERR_GAME_ACC_NOT_FIND.Code);
}

HttpAnswer StandInAccounts::LogIn(const std::string& name) {
  // A known name keeps its id, yet the counter moves on each time: a first login gets 1001, a
  // second by the same name 1001 again, and the next new name 1003.
  return NewTokens(usersByName_.try_emplace(name, ++lastId_).first->second);
}

HttpAnswer StandInAccounts::NewTokens(int64_t userId) {
  // Each call adds two grants and none is removed, so the numbers do not repeat: 0, 2, 4.
  const RespUserToken tokens{userId, Format("token-{0}", grants_.size()), Format("refresh-{0}", grants_.size())};
  grants_[tokens.token] = {userId, false};
  grants_[tokens.refreshToken] = {userId, true};
  return HttpAnswer::Data(Json::Write(tokens));
}
