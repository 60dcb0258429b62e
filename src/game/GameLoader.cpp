#include "game/GameLoader.h"

#include "data/config/StaticDataUtils.h"
#include "data/design/DataManager.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Scenes.h"
#include "game/RoleReport.h"
#include "game/requests/Exchange.h"
#include "net/game/connection/Client.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"

using namespace engine;

namespace {

void ReportRole(bool isNewAccount) {
  Log::Info("[YemtSDK] Log: Client Start Connect....");
  const YemtRole role = RoleOf(Requests::Record(), "");
  Log::Info("[YemtSDK] Log: Android PlayerInfo Init IsNewAccount:[{0}]", isNewAccount ? "True" : "False");
  if (isNewAccount) YemtSDKFun::Instance()->YemtRoleCreate(role);
  YemtSDKFun::Instance()->YemtRoleLogin(role);
}

}  // namespace

Task<> GameLoader::Init(Callback<>) {
  const Ref<UILoadingView> view = loadView;
  co_await Vantrel::Data::DataManager::AutoReader();
  StaticDataUtils::Instance()->Check();
  ScriptsStart = GameData::Instance()->InitData();
  AsyncSceneLoader::Instance()->SetLoadView(view);
}

Task<> GameLoader::StartConnect(bool IsNewAccount) {
  try {
    co_await Net::Client::Instance()->GameLogin();
    if (PlayerModel::IsNet() && !Net::Client::Instance()->IsConnected())
      throw std::runtime_error("the line to the game server did not open");
    const Shared<Internet::Data::PlayerInfo> record = co_await Net::Client::Instance()->GetPlayerInfo();
    GameData::Instance()->OnGameLoadIn(record, &OnGameLoadInHandler);
  } catch (const std::exception& error) {
    EventManager::QueueEvent(SocketLoginCallBackEvent(false));
    Log::Error("登录错误【{0}】", error.what());
    throw;
  }
  Guard([&] { ReportRole(IsNewAccount); }, "in the report of the role");
}

void GameLoader::OnGameLoadInHandler(bool flagsHaveCome) {
  const bool inStartScene = Scenes::Active().Name() == "S_Start";
  EventManager::QueueEvent(SocketLoginCallBackEvent(flagsHaveCome && inStartScene));
  if (!inStartScene) Log::Warning("登录错误【当前连接登录场景 不在Start场景中!】");
}

DESCRIBE(GameLoader) {
  using G = GameLoader;
  type.Inherits<Component>()
      .Fields<&G::loadView>()
      .State<&G::Instance>()
      .Methods<&G::StartConnect, &G::OnGameLoadInHandler, &G::Init>()
      .Defaults({nullptr});
}
