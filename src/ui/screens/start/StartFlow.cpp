#include "ui/screens/start/StartFlow.h"

#include "content/services/Localization.h"
#include "content/services/QualityManager.h"
#include "content/services/VideoSystem.h"
#include "content/update/download/VersionManageSystem.h"
#include "engine/base/types/Describe.h"
#include "engine/scene/Instantiate.h"
#include "engine/ui/controls/entry/Dropdown.h"
#include "framework/core/MonoEventManager.h"
#include "framework/game/account/GameSettings.h"
#include "framework/game/resources/Resources.h"
#include "framework/game/state/GameState.h"
#include "game/GameData.h"
#include "game/GameLoader.h"
#include "game/NetworkEventUIMaskManager.h"
#include "net/game/connection/BehaviorPointMGR.h"
#include "net/game/connection/Client.h"
#include "net/game/connection/LocalSaveData.h"
#include "net/game/connection/ReconnectManager.h"
#include "ui/framework/overlay/AsyncSceneLoader.h"
#include "ui/framework/overlay/UILoadingView.h"
#include "ui/framework/screen/UISystem.h"

using namespace engine;

namespace {

Ref<SceneObject> MakeKept(const std::string& name) {
  const Ref<SceneObject> object = Instantiate(GameHelper::LoadUiSystemPrefab(name));
  object->KeepAcrossScenes();
  return object;
}

// The screens read the player for as long as they live.
Task<> ForgetPlayerAfter(Shared<SceneLoad> load) {
  co_await load->Done;
  if (const Ref<GameData> model = GameData::Existing()) model->ClearData();
}

}  // namespace

std::string StartFlow::ChooseServer(const Dropdown& choice, ServerTable& servers) {
  const Ref<Net::Client> client = Net::Client::Instance();
  for (const std::string& name : choice.Options()) {
    if (!servers.Contains(name)) servers.Add(name, client->host);
  }
  const std::string host = servers.At(choice.ChosenText());
  client->SetHostIp(host);
  client->SetHttpHostIp(host, client->httpPort);
  return Brannik::LocalSaveData::serverIp = host;
}

void StartFlow::InitServices() {
  Morrowgate::basic::version::VersionManageSystem::Instance().Init();
  Morrowgate::Tools::VideoManager::VideoSystem::Instance()->Init();
  GameHelper::IsGameFirstStart = true;
  MonoEventManager::Instance()->Init();
  Morrowgate::basic::Quality::QualityManager::Instance()->Init();
  GameSettings::Instance()->Init();
  BehaviorPointMGR::Instance()->Init();
  using namespace Ashgrove::Data::I18n;
  if (!Localization::Data) Localization::Reload().Detach();
}

void StartFlow::ResetLineWatchers() {
  ReconnectManager::Instance()->UnInit();
  ReconnectManager::Instance()->Init();
  NetworkEventUIMaskManager::Instance()->UnInit();
  NetworkEventUIMaskManager::Instance()->Init();
}

void StartFlow::BringUpInterface() {
  if (GameHelper::m_UISystem) return GameHelper::m_UISystem->RefreshUICam();
  MakeKept("UISystem");
  AsyncSceneLoader::Instance()->SetLoadView(MakeKept("LoadingView")->GetComponent<UILoadingView>());
}

void KeptInterface::OnWake() {
  StartFlow::BringUpInterface();
  if (gameLoader) gameLoader->loadView = AsyncSceneLoader::Instance()->loadView;
}

DESCRIBE(KeptInterface) { type.Inherits<Component>().Fields<&KeptInterface::gameLoader>(); }

namespace GameHelper {

void BackToLogin() {
  ReconnectManager::Instance()->UnInit();
  if (Net::Client::Instance()->IsConnected()) Net::Client::Instance()->Disconnect();
  ForgetPlayerAfter(Scenes::Load("S_Start")).Detach();
}

DESCRIBE_NAMESPACE(GameHelper) { type.Methods<&BackToLogin>(); }

}  // namespace GameHelper
