#include "app/Launcher.h"

#include "app/GameStart.h"
#include "battle/flow/BattlePreCacheSystem.h"
#include "content/update/download/OvarinAssetServer.h"
#include "engine/base/system/Random.h"
#include "engine/base/types/Describe.h"
#include "engine/preferences/Preferences.h"
#include "engine/scene/Application.h"
#include "net/game/connection/Client.h"
#include "net/game/connection/YemtSDKFun.h"
#include "scripting/lua/CallLuaSystem.h"
#include "server/LocalServer.h"
#include "ui/screens/start/UIServerCanvasView.h"

using namespace engine;
namespace AssetServer = Ovarin::AssetServer::OvarinAssetServer;

Task<> Launcher::Open(std::string scene) {
  if (scene == "S_Start" && Options.Offline) scene = "S_Main";
  if (scene == "S_Start") co_await PrepareOnline();
  if (scene == "S_Main" || scene == "S_DemoBattle") co_await PrepareOffline();
  const Shared<SceneLoad> load = Scenes::Load(scene);
  co_await load->Done;
}

Task<> Launcher::PrepareOnline() {
  if (!Options.Server) {
    Server::Settings settings{Application::Settings().PersistentDataPath / "accounts", Options.Account};
    // So that a seeded game is dealt the same rooms and offers.
    settings.Seed = Random::Aside().Range(0, std::numeric_limits<int32_t>::max());
    const auto starting = Server::LocalServer::Start(settings);
    server_ = co_await starting;
  }
  const Options::Address address =
      Options.Server ? *Options.Server : Options::Address{"127.0.0.1", server_->Port(), server_->Port()};
  const Ref<Net::Client> client = Net::Client::Instance();
  client->SetHttpHostIp(address.Host, address.HttpPort);
  client->socketPort = address.SocketPort;
  client->useTls = address.UsesTls;
  // No other server can check the signature of the SDK's stand-in.
  client->IsSDKLogin = !Options.Server;
  if (AssetServer::ServerUrl().empty()) AssetServer::SetServerUrl(client->HttpAddress());
  const std::string signature = Options.Server ? "" : server_->Signature();
  YemtSDKFun::Instance()->Api = std::make_unique<StandInYemtApi>(Options.Account, signature);
  UIServerCanvasView::KeepsLog = Options.Log;
  if (Options.Server) Preferences::SetString(UIServerCanvasView::AccountKey, Options.Account);
}

Task<> Launcher::PrepareOffline() {
  Net::Client::Instance()->SetIsSkip(true);
  StartFlow::InitServices();
  const Task<bool> start = GameStart::Run();
  const bool started = co_await start;
  if (!started) throw std::runtime_error("The game cannot be played without its data.");
  Morrowgate::Battle::BattlePreCacheSystem::Instance().Init();
  StartFlow::BringUpInterface();
  CallLuaSystem::Instance().Init();
}

DESCRIBE(Launcher) {}
