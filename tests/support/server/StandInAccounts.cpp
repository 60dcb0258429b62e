#include "support/server/StandInAccounts.h"

#include "engine/base/json/Json.h"
#include "engine/base/text/Format.h"
#include "engine/base/text/Text.h"
#include "net/protocol/message/QuilletGlobal.h"

using namespace engine;
using namespace Quillet;
using namespace Quillet::QuilletGlobal;

namespace {

std::string_view After(std::string_view text, std::string_view mark) {
  const size_t at = text.find(mark);
  if (at == text.npos) throw std::runtime_error("the post is no multipart form");
  return text.substr(at + mark.size());
}

Form ReadForm(std::string_view contentType, std::string_view body) {
  const std::string delimiter = Format("\r\n--{0}", After(contentType, "multipart/form-data; boundary="));
  const std::vector<std::string> parts = Text::Split(Format("\r\n{0}", body), delimiter);
  if (parts.back() != "--\r\n") throw std::runtime_error("the form does not end");
  Form form;
  for (size_t i = 1; i + 1 < parts.size(); ++i) {
    const std::string_view named = After(parts[i], "Content-Disposition: form-data; name=\"");
    form.Add(std::string(named.substr(0, named.find('"'))), std::string(After(named, "\r\n\r\n")));
  }
  return form;
}

}  // namespace

HttpAnswer StandInAccounts::Data(std::string_view json) { return {Format(R"({{"data":{0}}})", json)}; }

HttpAnswer StandInAccounts::Refusal(int32_t code, std::string text) {
  return {Json::Write(JsonObject{{"errcode", code}, {"text", text}})};
}

void StandInAccounts::On(std::string path, Handler handler) {
  const std::lock_guard lock(mutex_);
  handlers_[path] = std::move(handler);
}

void StandInAccounts::Answer(std::string path, HttpAnswer answer) {
  On(std::move(path), [answer](const Form&) { return answer; });
}

void StandInAccounts::ExpireTokens() {
  const std::lock_guard lock(mutex_);
  for (auto& [token, grant] : grants_) grant.HasExpired = !grant.IsRefresh;
}

std::vector<HttpCall> StandInAccounts::Calls() const {
  const std::lock_guard lock(mutex_);
  return calls_;
}

std::vector<std::string> StandInAccounts::Paths() const {
  std::vector<std::string> paths;
  for (const HttpCall& call : Calls()) paths.push_back(call.Path);
  return paths;
}

std::optional<HttpAnswer> StandInAccounts::Serve(std::string_view target, std::string_view contentType,
                                                 std::string_view body) {
  const HttpCall call{std::string(target.substr(1)), ReadForm(contentType, body)};
  std::unique_lock lock(mutex_);
  calls_.push_back(call);
  if (!handlers_.contains(call.Path)) return ServeByDefault(call);
  const Handler handler = handlers_[call.Path];
  lock.unlock();
  return handler(call.Fields);
}

HttpAnswer StandInAccounts::ServeByDefault(const HttpCall& call) {
  if (call.Path == "api/register") return NewTokens(++lastId_);
  if (call.Path == "api/loginsimple") return LogIn(call.Fields.ValueOr("username"));
  if (call.Path == "api/yemtlogin") return LogIn(call.Fields.ValueOr("uid"));
  if (call.Path == "api/versioninfo") return Data(R"({"versionInfo":{"LatestVersion":{"AssetsVersion":{"Major":1}}}})");
  if (call.Path == "api/announcement") return Data(R"({"announcement":"欢迎"})");
  if (call.Path == "api/clientlog") return Data("{}");
  if (!call.Fields.Contains("auth")) return {"404 page not found", 404};

  const auto grant = grants_.find(call.Fields.At("auth"));
  if (grant == grants_.end() || grant->second.IsRefresh != (call.Path == "api/renew"))
    return Refusal(ERR_TOKEN_VALIDATE.Code);
  return grant->second.HasExpired ? Refusal(ERR_TOKEN_EXPIRED.Code) : ServeUser(call, grant->second.UserId);
}

HttpAnswer StandInAccounts::ServeUser(const HttpCall& call, int64_t userId) {
  if (call.Path == "api/login" || call.Path == "api/renew") return NewTokens(userId);
  if (call.Path == "api/registeravatar") {
    if (avatars_.contains(userId)) return Refusal(ERR_GAME_ACC_ALREADY_EXIST.Code);
    avatars_[userId] = {++lastId_, call.Fields.ValueOr("serverId"), call.Fields.ValueOr("gameId")};
  } else if (call.Path != "api/getavatar") {
    return {"404 page not found", 404};
  }
  return avatars_.contains(userId) ? Data(Json::Write(avatars_[userId])) : Refusal(ERR_GAME_ACC_NOT_FIND.Code);
}

HttpAnswer StandInAccounts::LogIn(const std::string& name) {
  return NewTokens(usersByName_.try_emplace(name, ++lastId_).first->second);
}

HttpAnswer StandInAccounts::NewTokens(int64_t userId) {
  const RespUserToken tokens{userId, Format("token-{0}", grants_.size()), Format("refresh-{0}", grants_.size())};
  grants_[tokens.token] = {userId, false};
  grants_[tokens.refreshToken] = {userId, true};
  return Data(Json::Write(tokens));
}
