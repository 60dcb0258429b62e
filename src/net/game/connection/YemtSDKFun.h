#pragma once
#include "framework/core/MonoSingleton.h"
#include "net/game/connection/YemtApi.h"

// A role as the publisher's back end keeps it. What a report does not set is sent as it stands here.
struct YemtRole {
  std::string str_0 = "1111";      // the player's id
  std::string str_1 = "盖世英雄";  // nickname
  std::string str_2 = "123456";    // the server's id
  std::string str_3 = "武将三国";
  std::string str_4 = "10";  // level
  std::string str_5 = "10";
  std::string str_6 = "111";  // the id as text
  std::string str_7 = "20";
  std::string str_8 = "30";  // how many of item 1
  std::string str_9 = "40";  // and of item 4

  DESCRIBED(YemtRole)
};

// The bridge to the publisher's SDK: login, device id, logout and role reports. Each operation keeps its latest
// callback.
class YemtSDKFun : public MonoSingleton<YemtSDKFun> {
 public:
  using TextCallback = engine::Callback<const std::string&>;

  static constexpr const char* SUCESS = "Sucess";
  static constexpr const char* ERROR = "Error";
  static constexpr const char* INTERVAL = ",";

  // The stand-in, until the application gives another.
  std::unique_ptr<YemtApi> Api = std::make_unique<StandInYemtApi>();

  // The callback gets "user id|time|signature", or ERROR after a failed login was queued.
  void YemtLogin(TextCallback callback);
  void YemtLogoutListener(engine::Callback<> callback);
  // Asks again for as long as the SDK refuses; the callback hears of every answer.
  void YemtLogout(engine::Callback<> callback);
  // The callback gets the device's id.
  void GenerateUUID(TextCallback callback);
  void YemtGetRealNameInfo();
  void YemtNeedRequirePermission();
  void YemtOpenUserCenter();
  void YemtOpenCustomerService();

  // The reports need the server's record of the player.
  void YemtRoleCreate(const YemtRole& role);
  void YemtRoleLogin(const YemtRole& role);
  void YemtRoleLevelUp(const YemtRole& role);
  // In seconds since 1970.
  std::string RoleCreateTime();

  // The SDK's answers.

  void YemtLoginBack(const std::string& answer);
  void YemtLogoutListenerBack(const std::string& answer);
  void YemtLogoutBack(const std::string& answer);
  void GenerateUUIDBack(const std::string& answer);
  void YemtGetRealNameInfoBack(const std::string&) {}
  void YemtNeedRequirePermissionBack(const std::string&) {}

 private:
  void Ask(const std::string& method, const std::string& answerMethod);
  void Report(const std::string& method, std::string_view logName, const YemtRole& role);

  engine::Dictionary<int64_t, std::string> createTimes_;  // by player id
  TextCallback onLogin_, onDeviceId_;
  engine::Callback<> onLoggedOut_, onLogoutAnswer_;

  DESCRIBED(YemtSDKFun)
};
