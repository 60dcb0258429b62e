/*
 * Turns requests to the publisher's SDK into named calls with text arguments and routes the
 * answers back. Ask passes this object's name and the name of an answer method; the SDK later
 * sends its text to that method, which checks it against SUCESS or ERROR and runs the callback
 * that the request stored. An operation has one callback slot, so a second request before the
 * first answer replaces the first callback. Role reports go another way: Report joins the fields
 * into one text and waits for no answer.
 */
#include "net/game/connection/YemtSDKFun.h"

#include "engine/base/text/Text.h"
#include "engine/base/types/Describe.h"
#include "framework/core/EventManager.h"
#include "framework/core/events/ConnectionEvents.h"
#include "framework/game/account/PlayerModel.h"
#include "net/game/messages/player/PlayerInfo.h"

using namespace engine;

void YemtSDKFun::YemtLogin(TextCallback callback) {
  onLogin_ = std::move(callback);
  Ask("Login", "YemtLoginBack");
}

void YemtSDKFun::YemtLoginBack(const std::string& answer) {
  // A failure is told twice, by the queued event and by the callback, which must check for ERROR
  // before it splits the text.
  if (answer == ERROR) EventManager::QueueEvent(SDKLoginCallBackEvent(false));
  onLogin_(answer);
}

void YemtSDKFun::YemtLogoutListener(Callback<> callback) {
  onLoggedOut_ = std::move(callback);
  Ask("LogoutListener", "YemtLogoutListenerBack");
}

void YemtSDKFun::YemtLogoutListenerBack(const std::string& answer) {
  // The callback stays stored, so one registration serves repeated logouts; other answers are
  // ignored.
  if (answer == SUCESS) onLoggedOut_();
}

void YemtSDKFun::YemtLogout(Callback<> callback) {
  onLogoutAnswer_ = std::move(callback);
  Ask("LogOut", "YemtLogoutBack");
}

void YemtSDKFun::YemtLogoutBack(const std::string& answer) {
  // The callback is passed as a copy and stored again, so the line below still has one to run.
  if (answer == ERROR) YemtLogout(onLogoutAnswer_);
  onLogoutAnswer_();
}

void YemtSDKFun::GenerateUUID(TextCallback callback) {
  onDeviceId_ = std::move(callback);
  Ask("GenerateUUID", "GenerateUUIDBack");
}

void YemtSDKFun::GenerateUUIDBack(const std::string& answer) {
  // Unlike a failed login, a failure here does not reach the callback.
  if (answer != ERROR) onDeviceId_(answer);
}

void YemtSDKFun::YemtGetRealNameInfo() { Ask("GetRealNameInFo", "YemtGetRealNameInfoBack"); }
void YemtSDKFun::YemtNeedRequirePermission() { Ask("NeedRequirePermission", "YemtNeedRequirePermissionBack"); }
void YemtSDKFun::YemtOpenUserCenter() { Api->Call("OpenUserCenter", {}); }
void YemtSDKFun::YemtOpenCustomerService() { Api->Call("OpenCustomerService", {}); }

void YemtSDKFun::Ask(const std::string& method, const std::string& answerMethod) {
  Api->Call(method, {Owner().Name(), answerMethod});
}

void YemtSDKFun::YemtRoleCreate(const YemtRole& role) { Report("RoleCreate", "YemtRoleCreate", role); }
void YemtSDKFun::YemtRoleLogin(const YemtRole& role) { Report("RoleLogin", "YemtRoleLogin", role); }
void YemtSDKFun::YemtRoleLevelUp(const YemtRole& role) { Report("RoleLevelUp", "RoleLevelUp", role); }

void YemtSDKFun::Report(const std::string& method, std::string_view logName, const YemtRole& role) {
  // The position gives each value its meaning, so the order must stay. The eleventh comes from the
  // server's record, not from the role.
  const std::string values[] = {role.str_0, role.str_1, role.str_2, role.str_3, role.str_4,      role.str_5,
                                role.str_6, role.str_7, role.str_8, role.str_9, RoleCreateTime()};
  const std::string text = Text::Join(values, INTERVAL);
  Log::Info("[YemtSDK] Log:  {0}  RoleInfoStr: {1}", logName, text);
  Api->Call(method, {text});
}

std::string YemtSDKFun::RoleCreateTime() {
  const Shared<Internet::Data::PlayerInfo> player = PlayerModel::ServerRecord();
  // The time is worked out once per player id; PlayerTime is read only on the first request.
  if (const std::string* known = createTimes_.Find(player->Id)) return *known;
  const DateTime created = player->PlayerTime->CreatedAt;
  // Only a local time is shifted; any other kind is taken as universal already.
  const DateTime universal = created.Kind() == DateTimeKind::Local ? created.ToUniversalTime() : created;
  // Whole seconds: midnight UTC on 2 January 1970 gives 86400.
  const int64_t seconds = (universal - DateTime::UnixEpoch()) / std::chrono::seconds(1);
  return createTimes_.Add(player->Id, ToString(static_cast<int32_t>(seconds)));
}

DESCRIBE(YemtRole) {
  using R = YemtRole;
  type.Fields<&R::str_0, &R::str_1, &R::str_2, &R::str_3, &R::str_4, &R::str_5, &R::str_6, &R::str_7, &R::str_8,
              &R::str_9>();
}

// Ask hands out the answer methods' names as plain text, so renaming one means changing its string
// too.
DESCRIBE(YemtSDKFun) {
  using Y = YemtSDKFun;
  type.Properties<&Y::RoleCreateTime>()
      .Methods<&Y::YemtLogin, &Y::YemtLogoutListener, &Y::YemtLogout, &Y::GenerateUUID, &Y::YemtGetRealNameInfo,
               &Y::YemtNeedRequirePermission, &Y::YemtOpenUserCenter, &Y::YemtOpenCustomerService, &Y::YemtRoleCreate,
               &Y::YemtRoleLogin, &Y::YemtRoleLevelUp, &Y::YemtLoginBack, &Y::YemtLogoutListenerBack,
               &Y::YemtLogoutBack, &Y::GenerateUUIDBack, &Y::YemtGetRealNameInfoBack,
               &Y::YemtNeedRequirePermissionBack>();
}
