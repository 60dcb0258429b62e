#pragma once
#include <string>
#include <vector>

// The publisher's SDK as the bridge sees it. A call that has an answer names a scene object and one of its methods as
// its two arguments, and the SDK later sends that message with one text.
class YemtApi {
 public:
  virtual ~YemtApi() = default;
  virtual void Call(const std::string& method, const std::vector<std::string>& arguments) = 0;
};

// Answers in the SDK's place, a frame later: it logs anybody in, as "account|time|signature", and drops the role
// reports. Only a server of our own takes its signature.
class StandInYemtApi : public YemtApi {
 public:
  explicit StandInYemtApi(std::string account = "local", std::string signature = "fake")
      : account_(std::move(account)), signature_(std::move(signature)) {}

  void Call(const std::string& method, const std::vector<std::string>& arguments) override;

 private:
  std::string account_, signature_;
  std::vector<std::string> logoutListener_;
};
