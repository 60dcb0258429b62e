#pragma once
#include <map>
#include <mutex>

#include "net/protocol/client/AccountRecords.h"
#include "net/protocol/transport/Http.h"
#include "server/wire/ServerWire.h"

struct HttpCall {
  std::string Path;  // "api/login"
  Quillet::Form Fields;
};

// The stand-in server's account API. Left alone, it registers users, checks and renews their tokens and keeps their
// avatars, takes any SDK signature, and names 1.0.0 as the latest assets; a path that it does not know is answered with
// "404 page not found". For any thread.
class StandInAccounts {
 public:
  // Runs on the server's thread. No answer leaves the caller waiting.
  using Handler = std::function<std::optional<HttpAnswer>(const Quillet::Form&)>;

  void On(std::string path, Handler handler);
  void Answer(std::string path, HttpAnswer answer);
  // The tokens given out so far, but not the refresh tokens.
  void ExpireTokens();

  std::vector<HttpCall> Calls() const;
  std::vector<std::string> Paths() const;

  std::optional<HttpAnswer> Serve(std::string_view target, std::string_view contentType, std::string_view body);

 private:
  struct Grant {
    int64_t UserId;
    bool IsRefresh;
    bool HasExpired = false;
  };

  HttpAnswer ServeByDefault(const HttpCall& call);
  HttpAnswer ServeUser(const HttpCall& call, int64_t userId);
  HttpAnswer LogIn(const std::string& name);
  HttpAnswer NewTokens(int64_t userId);

  mutable std::mutex mutex_;
  std::map<std::string, Handler> handlers_;
  std::vector<HttpCall> calls_;
  std::map<std::string, Grant> grants_;
  std::map<std::string, int64_t> usersByName_;
  std::map<int64_t, Quillet::RespRegAvatar> avatars_;
  int64_t lastId_ = 1000;
};
